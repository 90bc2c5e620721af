// What reaches the game from around it: its name, the phone's messages, and services that fail.
#include "base/files.h"
#include "engine/phone/local.h"
#include "game/connection/connection.h"
#include "game/offers/yodo1.h"
#include "game/shell/services.h"
#include "game/shell/translations.h"
#include "game/start.h"
#include "game/state/player.h"
#include "game/store/in_app_shopping_manager.h"
#include "tests/support/analytics.h"
#include "tests/support/player.h"

#include <gmock/gmock.h>

// The tests reach the game by the ways its surroundings do: settings, text tables, files laid into
// an inbox folder, a cut connection, services that throw and an exit in mid-frame. They look for
// the effect on the far side, in the server's records, the analytics, the log or the answers to a
// purchase. Player brings the game up, and free functions such as ads() and shopping() then speak
// to that running game. What has to differ from the start is set before start() or between
// endGame() and startGame().
TEST(Outside, one_setting_names_the_game_in_every_text) {
    Player player({.language = "de", .start = false});
    player.settings.name = "Lotto";
    player.start();
    // The placeholder in capitals gives the name in capitals, the small one gives it as it was
    // set.
    EXPECT_EQ(translated("ARE YOU ENJOYING {GAME}?"), "GEFÄLLT DIR LOTTO?");
    EXPECT_EQ(withGameName("{game} Support"), "Lotto Support");
    // A name written out in a table would not follow the setting.
    for (const auto& file : listFolder("data/texts"))
        EXPECT_THAT(*readFile("data/texts/" + file), Not(testing::ContainsRegex("Pellory|PELLORY"))) << file;
}

TEST(Outside, no_text_addresses_the_player_formally) {
    // The pronouns need a separator on both sides, so that parts of longer words don't count. The
    // possessive stems need one in front only, because endings follow them, and the last piece, an
    // ending of polite imperatives, counts anywhere.
    constexpr auto formally = "[\t (](Вы|вы|вас|вам|Vous|vous|Votre|votre|vos|usted|Ihnen)[\t .,!?]|[\t (](Ваш|ваш)|йте";
    for (const auto& file : listFolder("data/texts")) {
        const auto table = *readFile("data/texts/" + file);
        for (const auto& row : splitString(table, "\n")) EXPECT_THAT(row, Not(testing::ContainsRegex(formally)));
    }
}

TEST(Outside, a_link_in_the_inbox_invites_a_player_on_an_iphone) {
    Player player({.platform = "ios"});
    player.toLobby();
    const auto host = player.account().uid();
    // The link lies in the other device's inbox before that device is taken up, so it is already
    // waiting there.
    const auto inbox = player.home().parent_path() / "friend/inbox";
    std::filesystem::create_directories(inbox);
    writeFile(inbox / "link", "https://pellory.example/invite?by=" + host + "\n");
    player.takeDevice("friend");
    // The proof is the server's record of the host, not anything on the friend's screen.
    player.until([&] { return whole(player.server().player(host)->extra(), "invite_given") > 0; });
    // A link left lying there could be read a second time.
    EXPECT_TRUE(listFolder(inbox).empty());
}

TEST(Outside, notifications_in_the_inbox_are_delivered_once) {
    Player player;
    std::vector<std::string> heard;
    const auto hear = [&](const Record& message) { heard.push_back(text(message, "type")); };
    config.registerNotification({.remote = hear, .local = hear});
    config.onInAppMessage = [&](const std::string& type, const std::string&) { heard.push_back(type); };
    for (const char* name : {"push", "local", "inapp"}) writeFile(player.home() / "inbox" / name, Record{{"type", name}}.dump());
    player.wait(1100ms);
    // The list must match exactly, so a message delivered twice would show as a fourth entry.
    EXPECT_THAT(heard, testing::ElementsAre("push", "local", "inapp"));
}

TEST(Outside, a_lost_connection_is_reported_with_the_player) {
    Player player;
    player.toLobby();
    const auto uid = player.account().uid();
    player.server().disconnectEverybody();
    player.wait(200ms);
    EXPECT_EQ(logged("msg_disconnect", "uid").at(0), uid);
}

TEST(Outside, a_connection_that_never_opens_is_reported_with_the_player_if_one_is_known) {
    Player player({.online = false});
    ::player().setLocalID("SunnyOtter42");
    connection().defaultCallbacks({.connectNow = true});
    player.wait(1s);
    // Nobody has logged in, so the ID set locally is the one there is to report. Without an event,
    // at(0) throws and the test fails too.
    EXPECT_EQ(logged("msg_error", "uid").at(0), "SunnyOtter42");
}

TEST(Outside, the_game_does_without_a_store_and_ads_that_do_not_start) {
    // Just init fails. The rest is inherited, so the refusals below come from the failed start.
    struct BrokenStore : LocalStore {
        void init(Listener) override { throw std::runtime_error("no billing"); }
    };
    struct BrokenAds : LocalAds {
        void init(std::function<void(Event)>) override { throw std::runtime_error("no plug-in"); }
    };
    Player player;
    player.engine->scenes.clear();
    player.wait(1s); // the usual ones have said all
    endGame();
    player.engine->phone->store = std::make_unique<BrokenStore>();
    player.engine->phone->ads = std::make_unique<BrokenAds>();
    std::string log;
    Scope listening;
    // The capture sets the new listener at once, and closing the scope puts the former one back.
    // The scope is declared after the string, so it closes before the string is gone.
    listening.onClose([before = setLogListener([&](std::string_view line) { log += line; })] { setLogListener(before); });
    startGame();
    player.toLobby();
    EXPECT_THAT(log, testing::HasSubstr("WARNING : Class could not be loaded : ADMOB no plug-in"));
    EXPECT_THAT(log, testing::HasSubstr("no billing"));
    EXPECT_EQ(::player().getShopDetails().size(), 43u);

    std::optional<Goods::Outcome> bought;
    std::optional<Video> video;
    shopping().purchase({.purchaseId = "tokens1", .purchaseType = "tokenpack1"}).then([&](const Goods& goods) {
        bought = goods.outcome;
    });
    ads().showRewardVideo().then([&](Video result) { video = result; });
    // Both answers are there without a wait, so a screen that asks is not left hanging.
    EXPECT_EQ(bought, Goods::refused);
    EXPECT_EQ(video, Video::notReady);
    // Without ads these must be finished at once, or whoever waits for their end would never go
    // on.
    EXPECT_TRUE(ads().showInterstitial().ready());
    EXPECT_TRUE(ads().show().ready());
}

TEST(Outside, a_service_that_screens_need_ends_the_start_with_its_name) {
    struct Broken {
        Broken() { throw std::runtime_error("no table"); }
    };
    std::shared_ptr<Broken> place;
    // The constructor's own message doesn't say which service failed, so load has to add the name.
    EXPECT_THAT([&] { load(service("TRANSLATIONS", "texts"), place); },
                testing::ThrowsMessage<std::runtime_error>(testing::HasSubstr("TRANSLATIONS")));
}

TEST(Outside, a_display_that_goes_away_ends_the_game_in_the_middle_of_a_frame) {
    // The child process runs the test from its beginning instead of going on from a plain fork,
    // which matters where threads may be running.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    const auto play = [] {
        Player player;
        player.toLobby();
        player.engine->timers.after(1ms, [&] {
            // std::exit doesn't unwind the stack, so the player's destructor never runs and the
            // folders have to go by hand. Static objects are still destroyed, in the middle of a
            // frame, and that must not crash: a crash would not give code 3.
            for (const auto& folder : {player.home().parent_path(), player.engine->path}) std::filesystem::remove_all(folder);
            std::exit(3); // as the display's library does
        });
        player.wait(1s);
    };
    EXPECT_EXIT(play(), testing::ExitedWithCode(3), "");
}
