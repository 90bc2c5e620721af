// The ground that every screen stands on: start, texts, queues, events.
#include "base/log_channels.h"
#include "base/preferences.h"
#include "engine/device.h"
#include "engine/phone.h"
#include "engine/phone/local.h"
#include "game/kit/audio_manager.h"
#include "game/kit/game_logs.h"
#include "game/shell/config.h"
#include "game/shell/firebase.h"
#include "game/shell/plural.h"
#include "game/shell/price_list.h"
#include "game/shell/regional.h"
#include "game/shell/stack.h"
#include "game/shell/system_event_handler.h"
#include "game/shell/translations.h"
#include "game/start.h"
#include "game/state/player.h"
#include "tests/support/analytics.h"
#include "tests/support/quiet_engine.h"

#include <gtest/gtest.h>

namespace {
// The tests run the game on an engine whose time moves only when they step it, so timers, queues
// and reports happen in known frames. The engine is a member, so it exists before the
// constructor's startGame and outlives the destructor's endGame. In between, config.classes and
// player() lead to the objects of this one game. A typical test sets a language, a profile or a
// timer, steps if needed, and reads the text or the last analytics event that comes of it.
class Shell : public testing::Test {
protected:
    Shell() {
        startGame();
        engine.scenes.clear(); // the loading scene would ask the network
    }
    ~Shell() override { endGame(); }
    void pass(Millis time) {
        // Time is rounded up to whole frames: pass(100ms) makes four steps, which are 120 ms.
        for (; time > 0ms; time -= 30ms) engine.step(30ms);
    }
    QuietEngine engine;
};
} // namespace

TEST_F(Shell, has_prices_before_the_store_answers) {
    EXPECT_EQ(player().getShopDetails().size(), 43u);
    EXPECT_EQ(startPrices(true).size(), 44u);
    // An empty answer from the store still leaves a list of the game's own prices.
    EXPECT_EQ(pricesFromStore(Record::array(), false).size(), 42u);
    const Record products{{{"productIdentifier", "tokens1"}, {"localizedPrice", "0,89 €"}, {"priceAmountMicros", 890000}},
                          {{"productIdentifier", "remove_ads"}, {"localizedPrice", "4,99 €"}}};
    const auto android = pricesFromStore(products, false), ios = pricesFromStore(products, true);
    // On Android the first product keeps the game's own price text and takes just the amount from
    // the store, while iOS shows the store's text. The second product shows the store's text on
    // Android too.
    EXPECT_EQ(android[0]["price"], "$0.99");
    EXPECT_EQ(android[0]["value"], 890000);
    EXPECT_EQ(android[1]["price"], "4,99 €");
    EXPECT_EQ(ios[0]["price"], "0,89 €");
}

TEST_F(Shell, reports_what_went_wrong_and_goes_on) {
    // One letter more than a piece holds. The first piece takes 100, and the second begins six
    // before that cut, at 94, so it has 101 - 94 = 7 letters.
    engine.timers.after(1ms, [] { throw std::runtime_error(std::string(101, 'x')); });
    pass(60ms);
    auto event = lastLogged("custom_error");
    EXPECT_EQ(text(event, "error1").size(), 100u);
    EXPECT_EQ(text(event, "error2").size(), 7u); // repeats the end of the piece before
    EXPECT_FALSE(event.contains("error3"));
    std::string thai;
    for (int i = 0; i < 60; ++i) thai += "ก"; // three bytes each: no piece may end inside one
    config.reportUnhandled(thai);
    event = lastLogged("custom_error");
    EXPECT_EQ(text(event, "error1"), thai); // letters count, not bytes
    // 120 letters are too many for one piece. The cut falls at 99 bytes, the last end of a letter
    // within 100. The next piece starts six bytes earlier, at 93, which is again the start of a
    // letter. Its 267 bytes stay whole, because they are just 89 letters.
    config.reportUnhandled(thai + thai);
    event = lastLogged("custom_error");
    EXPECT_EQ(text(event, "error1"), thai.substr(0, 99));
    EXPECT_EQ(text(event, "error2"), (thai + thai).substr(93));
}

TEST_F(Shell, speaks_the_players_language) {
    auto& translations = *config.classes.translations;
    // The region matters for Spanish and Portuguese: es_MX and es_ES get different texts, and
    // Portuguese is given to Brazil, while Portugal and Angola get English. An unknown or empty
    // locale gets English too.
    for (auto [locale, language] : {std::pair{"en_US", "en"},
                                    {"de_AT", "de"},
                                    {"es_MX", "es_latin"},
                                    {"es_ES", "es"},
                                    {"pt_BR", "pt"},
                                    {"pt_PT", "en"},
                                    {"pt_AO", "en"},
                                    {"zh_CN", "en"},
                                    {"", "en"}})
        EXPECT_EQ(Translations::getSystemLang(locale), language) << locale;
    // A language that the game doesn't have is not taken over when set by hand either.
    translations.setCurrentLang("zh");
    EXPECT_EQ(translations.newLang(), "en");
    translations.setCurrentLang("de");
    EXPECT_EQ(engine.preferences->get("curLang"), "de");
    EXPECT_EQ(translations.find("COME AND COLLECT YOUR DAILY REWARD"), "Hol dir deine Tagesbelohnung");
    // findConfirm hands back the very words that find translates, so one can't take the place of
    // the other.
    EXPECT_EQ(translations.findConfirm("COME AND COLLECT YOUR DAILY REWARD"), "COME AND COLLECT YOUR DAILY REWARD");
    EXPECT_EQ(translations.find("Anna_1"), "Anna_1");
    clearMissingThings();
    // The words are written in small letters here and in capitals above, and both find the same
    // translation.
    const auto text = stage().text("Come and collect your Daily Reward", {.size = 50});
    EXPECT_EQ(text->content(), "Hol dir deine Tagesbelohnung");
    // German text shrinks to four fifths: 50 becomes 40.
    EXPECT_FLOAT_EQ(text->size(), 40); // German words are longer
}

TEST_F(Shell, does_one_job_after_the_other) {
    Stack queue;
    std::string told;
    Stack::Done first;
    queue.execute([&](auto done) { told += "a", first = done; });
    queue.execute([&](auto done) { told += "b", done(); });
    queue.execute([&](auto) { told += "c"; }, 500ms); // never ends by itself
    queue.execute([&](auto) { told += "d"; });
    // The first job has kept its done and not called it, so the other three wait.
    EXPECT_EQ(told, "a");
    first();
    // The first call ends "a", then "b" runs and ends at once, and "c" begins. If the second call
    // counted, it would end "c" and start "d" too early.
    first(); // once
    EXPECT_EQ(told, "abc");
    // Longer than the 500 ms that "c" was given, so the queue ends it and goes on to "d".
    pass(600ms);
    EXPECT_EQ(told, "abcd");
    // "d" never says that it is done and has no limit, so the queue would stay busy without this.
    queue.clear();
    int ran = 0; // a long line behind one job: they must not start from within each other
    queue.execute([&](auto done) { first = done; });
    for (int i = 0; i < 100'000; ++i) queue.execute([&](auto done) { ++ran, done(); });
    EXPECT_EQ(ran, 0);
    first();
    EXPECT_EQ(ran, 100'000);
    EXPECT_TRUE(queue.idle());
}

TEST_F(Shell, waits_for_steady_frames) {
    int called = 0;
    config.callAtGoodFrame([&] { ++called; });
    // Thirty frames of 30 ms are not enough, and forty are.
    pass(900ms);
    EXPECT_EQ(called, 0);
    pass(300ms);
    EXPECT_EQ(called, 1);
    config.callAtGoodFrame([&] { ++called; });
    // Such frames are far from steady, but the call must not be put off for good: it is still
    // waiting after nine of them and has come after eleven.
    for (int i = 0; i < 9; ++i) engine.step(1s); // the game hardly moves
    EXPECT_EQ(called, 1);
    for (int i = 0; i < 2; ++i) engine.step(1s);
    EXPECT_EQ(called, 2);
}

TEST_F(Shell, reminds_of_the_daily_bonus_when_the_player_leaves) {
    auto& reminder = local<LocalNotifications>(engine.phone->notifications).reminder;
    const double now = engine.clock.utc();
    int paused = 0, resumed = 0;
    config.classes.systemEventHandler->setPause([&] { ++paused; });
    config.classes.systemEventHandler->setResume([&] { ++resumed; });
    const auto leave = [&](double spinIn) {
        // Forgotten before each leaving, so that the result speaks of this one alone.
        reminder.reset();
        // The timer holds a moment in UTC seconds, so the distance is added to now.
        player().setExtraData({{"daily_spin_timer", now + spinIn}});
        engine.suspend();
        engine.resume();
        return reminder.has_value();
    };
    // The cases are a spin one hour ahead, which brings no reminder, one that has been due for an
    // hour, which does, and one 90,000 seconds or 25 hours ahead, which does as well.
    EXPECT_FALSE(leave(3600));
    EXPECT_TRUE(leave(-3600));
    config.classes.translations->setNewLang("de");
    EXPECT_TRUE(leave(90'000));
    EXPECT_EQ(reminder->body, "Hol dir deine Tagesbelohnung");
    // A pause handler is used up by its first call, while the resume handler stays. The player
    // left three times.
    EXPECT_EQ(paused, 1);  // once
    EXPECT_EQ(resumed, 3); // every time
    for (const char* name : {"on_pause", "on_resume"}) EXPECT_EQ(logged(name).size(), 3u) << name;

    // The handler replaces itself while it runs and then reads its own string. If the replacement
    // destroyed it at once, that string would be gone. The 99 letters and the one pause before
    // make 100.
    config.classes.systemEventHandler->setPause([&, own = std::string(99, 'x')] { // it lasts, though it is replaced
        config.classes.systemEventHandler->setPause([] {});
        paused += static_cast<int>(own.size());
    });
    engine.suspend();
    EXPECT_EQ(paused, 100);
}

TEST_F(Shell, tells_analytics_about_rounds) {
    player().setProfileData({{"credits", 40}, {"coins", 7}, {"level", 3}, {"power_ups", {1, 2}}});
    player().setLocalID("u1");
    GameLogs& log = *config.classes.gameLog;
    log.logCardSelect(true, 4, 2);
    // The level comes from the profile and the uid from the local ID, and numbers travel as text.
    EXPECT_EQ(lastLogged("tour_cards_choosen"), (Record{{"dayId", "1"}, {"level", "3"}, {"cards", "4"}, {"uid", "u1"}}));
    log.logDaub(true, "g1");
    EXPECT_EQ(lastLogged("tour_daubbed"),
              (Record{{"dayId", "1"}, {"gid", "g1"}, {"type", "0"}, {"auto", "false"}, {"instantWin", "false"}, {"uid", "u1"}}));
    log.logGameEndDetails(true, 4, 1, 0);
    // The event must exist first, for a missing one has no tokens either.
    EXPECT_FALSE(lastLogged("tour_game_end_details").empty() || lastLogged("tour_game_end_details").contains("tokens"));
    player().setDailyTourData({{"gameMode", {1, 1}}});
    log.logGameStarted(true, 1);
    EXPECT_EQ(lastLogged("tour_game_started")["paidOrFree"], "paid");
    log.logGameEnd(true, {{"xp", 5}});
    EXPECT_EQ(lastLogged("tour_game_end")["xp"], "5");
    // Asked before the next call, which does send this event.
    EXPECT_TRUE(lastLogged("game_end_testing").is_null());
    log.logGameEnd(false, {{"dayId", 9}, {"xp", 10}, {"cityname", "Atlantis"}});
    // The day given by the caller is taken, but the city's name is not: it is replaced by the name
    // of the city where the player is.
    EXPECT_EQ(lastLogged("game_end")["dayId"], "9");
    EXPECT_EQ(lastLogged("game_end")["cityname"], "London");
    EXPECT_EQ(lastLogged("game_end_testing")["tokens"], "40");
    // The file's name decides, and the second argument is the answer when the name tells nothing.
    for (auto [file, kind] : {std::pair{"cash_token.png", "token"}, {"pack_1.png", "power"}, {"photo.png", "other"}})
        EXPECT_EQ(GameLogs::parseAdsLog(file, "other"), kind);
}

TEST_F(Shell, reports_words_and_sounds_that_it_does_not_have) {
    engine.preferences->set("sound", true);
    config.classes.translations->setNewLang("de");
    clearMissingThings();
    // Just the last one is missing. "Continue" has a German text, "Weiter" is one already, and
    // numbers, prices and empty texts need none.
    for (const char* words : {"Continue", "Weiter", "x3", "$0.99", "", "Nobody wrote this"}) stage().text(words);
    stage().text("Anna", {.translate = false});
    playSound(sounds::BUTTON_SUB);
    playSound("gong");
    EXPECT_EQ(missingThings(), (std::vector<std::string>{"text Nobody wrote this", "sound gong"}));
    // Both were missing on purpose and must not turn up for whoever asks next.
    clearMissingThings();
}

TEST_F(Shell, words_after_a_number_take_its_form) {
    // French uses the singular for 0, English doesn't. In Russian 21 goes with 1, but 11 and 112
    // take the form of 5, so the last two digits have to be looked at and not just the last one.
    const std::tuple<const char*, int, const char*> cases[]{{"en", 1, "player"},   {"en", 0, "players"},   {"fr", 1, "joueur"},
                                                            {"fr", 2, "joueurs"},  {"fr", 0, "joueur"},    {"ru", 1, "игрок"},
                                                            {"ru", 4, "игрока"},   {"ru", 5, "игроков"},   {"ru", 21, "игрок"},
                                                            {"ru", 11, "игроков"}, {"ru", 112, "игроков"}, {"ru", 0, "игроков"}};
    for (const auto& [language, count, words] : cases) {
        config.classes.translations->setNewLang(language);
        EXPECT_EQ(counted("players", count), words) << language << " " << count;
    }
}

TEST_F(Shell, numbers_and_dates_follow_the_language) {
    // The Russian separator is a narrow space at which no line may break. Latin American Spanish
    // groups with commas, unlike German and Portuguese with their points.
    const std::tuple<const char*, const char*, const char*> cases[]{
        {"en", "-1,234,567", "03 Apr\n 2018"},           {"de", "-1.234.567", "3. Apr.\n 2018"},
        {"ru", "-1\u202F234\u202F567", "3 апр.\n 2018"}, {"ja", "-1,234,567", "2018年\n 4月3日"},
        {"es_latin", "-1,234,567", "3 abr\n 2018"},      {"pt", "-1.234.567", "3 de abr.\n 2018"}};
    for (const auto& [language, number, date] : cases) {
        config.classes.translations->setNewLang(language);
        EXPECT_EQ(grouped(-1234567), number) << language;
        EXPECT_EQ(grouped(999), "999") << language;
        EXPECT_EQ(shortDate(2018, 4, 3), date) << language;
    }
    // The loop has left Portuguese behind.
    config.classes.translations->setNewLang("en");
    EXPECT_EQ(shortDate(2026, 9, 23), "23 Sep\n 2026");
}
