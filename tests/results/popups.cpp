// What follows the reward screen: new cities, the league, the question how the game is, and the tournament's rounds.
#include "base/preferences.h"
#include "engine/phone.h"
#include "engine/phone/local.h"
#include "game/connection/round_end.h"
#include "game/kit/texture_manager.h"
#include "game/results/rate_popup.h"
#include "game/results/result_sharing.h"
#include "game/results/tournament_result_ui.h"
#include "game/results/unlock_and_level_up.h"
#include "game/results/weekly_challenge.h"
#include "game/state/player.h"
#include "tests/results/ended_round.h"
#include "tests/support/analytics.h"
#include "tests/support/player.h"

#include <gtest/gtest.h>

#include <set>

namespace {
// A player in the lobby with the popups run directly, without a round before them. open() turns a
// reward record into an UnlockAndLevelUp and starts run() in the scope. The tests then drive the
// screen with until, tap and wait, and an answer in next tells them that the chain is over and how
// it ended. Members are destroyed in reverse order, so the scope with its task goes before the
// popups which that task works on; keep scope below popups.
struct InTheLobby : Player {
    explicit InTheLobby(PlayerOptions options = {}) : Player(std::move(options)) { toLobby(); }

    // The popups for such a record, from the city that the player plays in.
    void open(const Record& reward) {
        // Emptied first, because a test may open popups twice and must not take the earlier answer
        // for the new one.
        next.reset();
        popups = std::make_unique<UnlockAndLevelUp>(nullptr, RoundResult(takeRoundEnd(reward)));
        scope.start(run());
    }
    // The last child of the stage lies in front, and the first child of that window is its veil.
    // So a window must be open, and it must have been built in that order.
    float veil() { return stage().child(stage().count() - 1).as<Group>()->child(0)->alpha; } // of the window in front
    // The answer is stored only after createUnlockUI has finished, so next stays empty while a
    // popup still waits for a tap.
    Task run() { next = co_await popups->createUnlockUI(); }
    std::optional<AfterRound> next;
    std::unique_ptr<UnlockAndLevelUp> popups;
    Scope scope;
};
} // namespace

TEST(NewCity, offers_to_stay_while_there_is_something_to_build) {
    struct {
        // The second number is put in as the building data of the active city and decides what is
        // offered. With 13 the player can stay, with 0 the way on is "Continue to New city", and
        // with -1 there is a plain "Continue".
        int unlocked, buildings;
        const char *seen, *tap; // nothing to tap: it goes on by itself
        // In each case exactly one of the two is true: the player either moves on or stays.
        bool newCity, stay;
    } cases[]{{3, 13, "3", "Stay & Complete", false, true},
              {3, 0, "5", "Continue to New city", true, false},
              {3, -1, "Continue", "Continue", true, false},
              {1, 0, "New City!", nullptr, true, false}};
    for (const auto& c : cases) {
        // The local variable hides the function of the same name, so the game's own state needs
        // the leading :: throughout these tests. Cities count from 1 and their building data from
        // 0, hence the minus one below.
        InTheLobby player;
        ::player().setUnLockedCities(c.unlocked);
        ::player().getCityBuildingData()[static_cast<size_t>(::player().getActiveCity() - 1)] = c.buildings;
        // The record is two cities ahead of the player, yet only one is expected to open: 3
        // becomes 4, and 1 becomes 2.
        player.open({{"cities", c.unlocked + 2}});
        player.until(c.seen);
        if (c.tap) {
            player.until(c.tap);
            player.wait(300ms);
            player.tap(c.tap);
        }
        player.until([&] { return player.next.has_value(); });
        EXPECT_EQ(player.next->newCity, c.newCity);
        EXPECT_EQ(player.next->stay, c.stay);
        EXPECT_EQ(::player().getUnLockedCities(), c.unlocked + 1);
    }
}

TEST(NewCity, leads_back_to_the_tournament_without_a_choice) {
    InTheLobby player;
    ::player().setUnLockedCities(3);
    player.open({{"cities", 4}, {"tour", true}, {"tourGames", 1}});
    player.until("New City!");
    // Time enough for a choice to appear if there were one; checked at once, its absence would
    // prove little.
    player.wait(3s);
    EXPECT_FALSE(player.sees("Continue to New city") || player.sees("Stay & Complete"));
    player.tap("Continue");
    player.until([&] { return player.next.has_value(); });
    EXPECT_TRUE(player.next->newCity);
}

TEST(Celebrations, share_what_is_true) {
    InTheLobby player;
    auto& sharing = local<LocalSharing>(player.engine->phone->sharing);
    player.open({{"cr", {{"token", 25}}}});
    player.until("Continue");
    player.wait(500ms);
    player.tap("Continue");
    player.until([&] { return player.next.has_value(); });
    // ASSERT ends the test on any other count, since the next lines read the first entry.
    ASSERT_EQ(sharing.shared.size(), 1u);
    EXPECT_NE(sharing.shared[0].find("London"), std::string::npos);
    EXPECT_EQ(sharing.shared[0].find("new city"), std::string::npos) << "a collection opens none";
    EXPECT_NE(leagueText(7, 3, 1).find("I won 7 Bingos this week"), std::string::npos);
}

TEST(Celebrations, tell_analytics_what_the_player_had_before_each_of_them) {
    InTheLobby player;
    ::player().getCityBuildingData()[0] = -1;
    player.open({{"lr", {{{"credits", 10}, {"coins", 200}, {"powerUps", {{"1", 2}, {"4", 1}}}}}},
                 {"cr", {{"token", 25}}},
                 {"cities", 2},
                 {"present", {{"level", 2}, {"tokens", 135}, {"coins", 1200}, {"powerUps", {8, 0, 0, 0, 0, 0, 0, 0, 0, 0}}}}});
    // The weak pointer doesn't keep the sheet alive, so it can show later whether the popups have
    // let go of it.
    const std::weak_ptr<Sheet> sheet = config.libs.textureManager->getTexture(art::cityUnlock.key);
    // The condition acts as well as asks: each time it is called it taps a "Continue" that is in
    // sight, until the whole chain has answered.
    player.until([&] {
        if (player.sees("Continue")) player.tap("Continue");
        return player.next.has_value();
    });
    EXPECT_TRUE(sheet.expired());
    const auto told = [](const char* name) {
        const Record event = lastLogged(name);
        return std::vector{whole(event, "tokens"), whole(event, "cash"), whole(event, "powerUps"), whole(event, "levelpowerups")};
    };
    // "present" is what the player has after everything was paid, and the events count back from
    // there. Before the level that is 135 - 25 - 10 = 100 tokens, 1200 - 200 = 1000 cash and 8 - 3
    // = 5 power-ups. Before the collection only its 25 tokens are still to come, so 110. The new
    // city pays nothing and sees the full amounts.
    EXPECT_EQ(told("cityLevelComplete"), (std::vector{100, 1000, 5, 2}));
    EXPECT_EQ(told("cityCollectionComplete"), (std::vector{110, 1200, 8, 0}));
    EXPECT_EQ(told("unLockNewCity"), (std::vector{135, 1200, 8, 0}));

    player.open({{"cr", Record::object()}}); // nothing to celebrate
    // Asked without any wait: with nothing to show, the task has to run to its end inside open().
    EXPECT_TRUE(player.next);
}

TEST(Celebrations, darken_the_screen_as_they_zoom_in_and_take_every_touch) {
    InTheLobby player;
    player.wait(3s); // for the clouds
    player.open({{"cr", {{"token", 25}}}});
    // The button lies under the celebration. The tap also catches the veil on its way, past 0.05
    // but short of 0.4, before it comes to rest at 0.5.
    player.tap("MENU");
    EXPECT_GT(player.veil(), 0.05f);
    EXPECT_LT(player.veil(), 0.4f);
    player.wait(500ms);
    EXPECT_FLOAT_EQ(player.veil(), 0.5f);
    // "Support" is a row of the side menu, so its absence shows that the celebration took the
    // touch.
    EXPECT_FALSE(player.sees("Support"));
}

TEST(Celebrations, have_an_offer_only_between_a_level_and_a_new_city) {
    for (const bool collection : {false, true}) {
        InTheLobby player;
        Record reward{{"lr", {{{"credits", 10}, {"coins", 200}}}}, {"cities", 2}};
        if (collection) reward["cr"] = {{"token", 25}};
        player.open(reward);
        player.until([&] {
            if (!player.all("Continue").empty()) player.tap("Continue");
            return player.next.has_value();
        });
        // One offer when the new city follows the level directly, none when a collection is
        // celebrated as well.
        EXPECT_EQ(player.offersAsked("after_level_up"), collection ? 0 : 1);
    }
}

TEST(RateTheGame, is_asked_now_and_then_until_the_player_has_answered) {
    InTheLobby player;
    const auto asked = [&](int played, const Record& reward) {
        // Both preferences are written before each try, so that what an earlier call left behind
        // doesn't decide the next one.
        player.engine->preferences->save({{"games_played", played}, {"uninvited", nullptr}});
        player.open(reward);
        player.wait(500ms);
        const bool sees = player.sees("ARE YOU ENJOYING PELLORY?");
        // Closing the question is no answer, so a later call may see it again.
        if (sees) player.tap(art::reconnect["Close_up"]);
        player.wait(100ms);
        // Asked or not, the chain of popups has to end; a closed question must not hold it up.
        EXPECT_TRUE(player.next);
        return sees;
    };
    const Record round{{"cities", 1}};
    EXPECT_TRUE(asked(8, round));
    // The same number of rounds as just before, but with an empty reward the question stays away.
    EXPECT_FALSE(asked(8, Record::object()));
    EXPECT_TRUE(asked(8, {{"lr", {Record::object()}}})); // a level without rewards
    EXPECT_FALSE(asked(6, round));
    ::player().setRateUsInterval(1);
    EXPECT_FALSE(asked(1, round)); // never after the first round
    EXPECT_TRUE(asked(2, round));
    // Once this is set, the eight rounds that brought the question up at the start no longer do.
    player.engine->preferences->set("rated", true);
    EXPECT_FALSE(asked(8, round));
}

TEST(RateTheGame, asks_for_five_stars) {
    InTheLobby player;
    RatePopUpClass popup;
    popup.createRateUsPopup({});
    player.tap("YES");
    EXPECT_TRUE(player.sees("RATING 5 STARS"));
}

TEST(RateTheGame, leads_to_the_store_or_to_a_mail) {
    // The taps run in order through the popup's pages, and then the store pages, the mails and the
    // preference are compared. "NEVER ASK AGAIN" counts as rated although no page opens, while
    // "LATER" and a mail leave the question open for another day. "RATE!" is tapped twice, and
    // still one page is expected.
    struct {
        std::vector<const char*> taps;
        size_t pages, mails;
        bool rated;
    } cases[]{{{"YES", "RATE!", "RATE!"}, 1, 0, true},
              {{"YES", "LATER"}, 0, 0, false},
              {{"YES", "NEVER ASK AGAIN"}, 0, 0, true},
              {{"NO", "SEND\nFEEDBACK", "CLOSE", "MAYBE LATER"}, 0, 1, false}};
    for (const auto& c : cases) {
        // The platform matters to the third case, as "NEVER ASK AGAIN" is offered on an iPhone
        // only.
        InTheLobby player({.platform = "ios"});
        RatePopUpClass popup;
        int left = 0;
        const std::weak_ptr<Sheet> sheet = config.libs.textureManager->getTexture(art::reconnect.key);
        // A counter instead of a flag, so that a popup which reported its end twice would be
        // noticed.
        popup.createRateUsPopup({}).then([&] { ++left; });
        for (const char* button : c.taps) player.tap(button);
        player.wait(1100ms);
        const auto& phone = local<LocalSharing>(player.engine->phone->sharing);
        EXPECT_EQ(left, 1);
        EXPECT_TRUE(sheet.expired());
        EXPECT_EQ(phone.opened.size(), c.pages);
        EXPECT_EQ(phone.mails.size(), c.mails);
        EXPECT_EQ(asFlag(player.engine->preferences->get("rated")), c.rated);
    }
}

TEST(RateTheGame, lies_on_a_light_veil_and_gives_its_sheet_back) {
    InTheLobby player;
    player.wait(3s); // for the clouds
    RatePopUpClass popup;
    popup.createRateUsPopup({});
    const std::weak_ptr<Sheet> sheet = config.libs.textureManager->getTexture(art::reconnect.key);
    player.tap("MENU");
    player.wait(500ms);
    // Lighter than the 0.5 behind a celebration, yet it has to take the touch on "MENU" just the
    // same.
    EXPECT_FLOAT_EQ(player.veil(), 0.2f);
    EXPECT_FALSE(player.sees("Support"));
    player.tap("YES");
    EXPECT_FALSE(player.sees("NEVER ASK AGAIN")) << "only on an iPhone";
    player.tap("LATER");
    EXPECT_TRUE(sheet.expired());
}

TEST(WeeklyLeague, brings_the_name_of_a_new_league_with_its_list) {
    InTheLobby player;
    // The row carries the local ID, which marks it as the player's own among the others.
    const Record own{{"rank", 40}, {"uid", ::player().getLocalID()}, {"username", "Anna_1"}, {"bingo", 3}};
    const Record rival{{"rank", 41}, {"uid", "rival"}, {"username", "Rival"}, {"bingo", 2}};
    ::player().setWeeklyChallengeData({{"leagueId", 2}, {"remainingTime", 100'000'000}, {"list", {own, rival}}});
    WeeklyChallenge panel(stage().group());
    panel.create();
    player.until("Silver League", 10s);
    // The short limit is the point: the list has to be there almost as soon as the name of the
    // league.
    player.until("Rival", 300ms);
}

TEST(WeeklyLeague, counts_on_from_what_the_player_saw_last) {
    InTheLobby player;
    const auto& uid = ::player().getLocalID();
    const auto ranking = [&](int league, int rank, int bingos, int time = 100'000'000) {
        return Record{{"leagueId", league},
                      {"remainingTime", time},
                      {"list", {{{"rank", rank}, {"uid", uid}, {"username", "Anna_1"}, {"bingo", bingos}}}}};
    };
    // Plays one ranking on a group of its own. The texts are awaited one after the other, so their
    // order counts, and after the extra time the panel must have finished. Taking the group away
    // keeps old texts from answering for the next call.
    const auto shown = [&](const Record& now, Millis time, const std::vector<std::string>& seen) {
        ::player().setWeeklyChallengeData(now);
        const auto screen = stage().group();
        WeeklyChallenge panel(screen);
        bool over = false;
        panel.create().then([&] { over = true; });
        for (const auto& text : seen) player.until(text, 10s);
        player.wait(time);
        EXPECT_TRUE(over);
        screen->remove();
    };
    const std::weak_ptr<Sheet> sheet = config.libs.textureManager->getTexture(art::weeklyChallenge.key);
    // Nothing was shown before, so the count runs from place 999 in the Bronze League to place 40
    // in the Silver League.
    shown(ranking(2, 40, 3), 6s, {"999", "Bronze League", "+3", "40", "Silver League"});
    // What was shown is kept as the old ranking, and the next call counts on from it: 3 bingos to
    // 5 gives "+2".
    EXPECT_EQ(::player().getOldWeeklyChallengeData()["leagueId"], 2);
    EXPECT_TRUE(sheet.expired());
    shown(ranking(2, 40, 5), 2s, {"Silver League", "+2"});
    // One bingo after five can't be progress, so it is counted from nothing and from place 999
    // again.
    shown(ranking(1, 50, 1), 4s, {"999", "+1", "50"}); // a new week
    shown(ranking(1, 50, 1, 500), 1s, {"No time"});    // which has just ended
    shown(Record::object(), 0ms, {});

    ::player().setWeeklyChallengeData(ranking(1, 50, 0)); // a new week begins behind four different guests
    auto panel = std::make_unique<WeeklyChallenge>(stage().group());
    panel->create();
    std::set<std::string> names;
    for (const auto& row : field(::player().getOldWeeklyChallengeData(), "list")) names.insert(text(row, "username"));
    // The player and four guests. A set drops equal names, so five entries prove that no two are
    // the same.
    EXPECT_EQ(names.size(), 5u);
    player.wait(200ms);
    // The panel is destroyed in the middle of its run, while its group stays on the stage.
    panel = nullptr;
    EXPECT_TRUE(player.sees("Rank")) << "it fades with its screen";
}

TEST(WeeklyLeague, shows_a_friends_bingos_also_when_the_own_place_stays) {
    InTheLobby player;
    const auto ranking = [](int own, int friends) {
        Record list{{{"rank", 1}, {"uid", ::player().getLocalID()}, {"username", "Anna_1"}, {"bingo", own}},
                    {{"rank", 2}, {"uid", "ben"}, {"username", "Benny"}, {"bingo", friends}}};
        return Record{{"leagueId", 1}, {"remainingTime", 100'000'000}, {"list", list}};
    };
    ::player().setOldWeeklyChallengeData(ranking(861, 741));
    ::player().setWeeklyChallengeData(ranking(862, 752));
    WeeklyChallenge panel(stage().group());
    bool over = false;
    panel.create().then([&] { over = true; });
    player.until("741", 1s);
    player.until("752", 5s);
    while (!over) player.wait(100ms);
    // Exactly one row for each, so no copy of a row may be left over from the counting.
    EXPECT_EQ(player.all("Anna_1").size(), 1u);
    EXPECT_EQ(player.all("Benny").size(), 1u);
    EXPECT_TRUE(player.sees("862"));
    EXPECT_FALSE(player.sees("741"));
}

TEST(WeeklyLeague, counts_bingos_of_the_first_city_too) {
    InTheLobby player;
    player.account().own()["week"]["bingos"] = 5;
    ::player().setUnLockedCities(2);
    // The account, the new ranking and the old one all say 5, so the bingo of this round has to
    // show as "+1".
    const Record own{{"rank", 3}, {"uid", ::player().getLocalID()}, {"bingo", 5}};
    ::player().setWeeklyChallengeData({{"leagueId", 1}, {"remainingTime", 100'000'000}, {"list", {own}}}); // after one elsewhere
    ::player().setOldWeeklyChallengeData(::player().getWeeklyChallengeData());
    endRound(player, {.places = {1}});
    player.until("+1", 30s);
}

TEST(WeeklyLeague, tells_analytics_what_the_player_had_before_the_round_was_paid) {
    InTheLobby player;
    player.account().profile()["experience"] = 3000; // some levels' worth
    ::player().setUnLockedCities(2);
    ::player().setSHOWweeklyChal(1);
    const auto ranking = [](int league, int bingos) {
        return Record{{"leagueId", league},
                      {"remainingTime", 100'000'000},
                      {"list", {{{"rank", 40}, {"uid", ::player().getLocalID()}, {"bingo", bingos}}}}};
    };
    ::player().setOldWeeklyChallengeData(ranking(1, 10));
    ::player().setWeeklyChallengeData(ranking(2, 11));
    // A fixed answer in league 2, while the old ranking says league 1, so that the round brings a
    // change of league to report.
    player.server().add("getWeeklyRank", [&](server::Request&) { return ranking(2, 11); });
    const Amounts before = ::player().getBalances();
    endRound(player, {.places = {1}, .chests = {"powerup"}, .cash = 100});
    player.until([] { return !lastLogged("league_update").is_null(); });
    const Amounts now = ::player().getBalances();
    // All four must have risen, or the comparison below couldn't tell the amounts before the round
    // from those after it.
    EXPECT_TRUE(::player().getCurrentLevel() > 1 && now.tokens > before.tokens && now.cash > before.cash &&
                now.powerUps > before.powerUps);
    for (const char* name : {"game_end_testing", "weekly_challenge_game_end", "league_update"}) {
        const Record event = lastLogged(name);
        EXPECT_EQ(whole(event, "level"), 1) << name;
        EXPECT_EQ((Amounts{whole(event, "tokens"), whole(event, "cash"), whole(event, "powerUps")}), before) << name;
    }
}

// Rounds come in sets of five, and only the latest set is shown. What is left to play is five for
// each set less the rounds played: 2 * 5 - 6 = 4. The total leaves out earlier sets, so the last
// case adds 6 + 7 + 8 + 9 + 100 = 130 and ignores the first five.
TEST(TournamentRounds, shows_the_present_five) {
    struct {
        std::vector<int> rounds;
        int sets, played;
        std::vector<std::string> seen;
        int open; // rounds still to play
    } cases[]{{{}, 1, 0, {"0"}, 5},
              {{10, 20, 30}, 1, 3, {"30", "60"}, 2},
              {{1, 2, 3, 4, 50}, 1, 5, {"50", "60"}, 0},
              {{1, 2, 3, 4, 5, 70}, 2, 6, {"70"}, 4},
              {{1, 2, 3, 4, 5, 6, 7, 8, 9, 100}, 2, 10, {"100", "130"}, 0}};
    InTheLobby player;
    for (const auto& c : cases) {
        ::player().setDailyTourData(
            {{"gameMode", std::vector<int>(static_cast<size_t>(c.sets), 1)}, {"userGamePlayed", c.played}, {"coins", c.rounds}});
        Scope scope;
        scope.start(TournamentResultUI::show({}));
        player.wait(100ms);
        for (const auto& text : c.seen) EXPECT_FALSE(player.all(text).empty()) << text;
        EXPECT_EQ(player.all("Play round").size(), static_cast<size_t>(c.open));
        EXPECT_EQ(player.sees("NEW!"), !c.rounds.empty());
        player.tap("CONTINUE");
        EXPECT_FALSE(player.sees("ROUND RESULTS"));
    }
}

// The account has played elsewhere: this device has shown no ranking yet.
TEST(WeeklyLeague, begins_where_the_lobby_has_seen_the_player) {
    InTheLobby player;
    player.account().own()["week"]["bingos"] = 30;
    player.account().profile()["cities"] = 2;
    player.restart();
    player.toLobby();
    player.until("Awesome!");
    player.wait(300ms);
    player.tap("Awesome!");
    player.wait(1s);
    // Read before the round, since this is the place from which the panel has to start counting.
    const auto rank = std::to_string(*::player().getLeagueRank());
    ::player().setActiveCity(2);
    ::player().setSHOWweeklyChal(1);
    endRound(player, {.places = {1}});
    player.until("League");
    EXPECT_TRUE(player.sees("Gold League"));
    EXPECT_FALSE(player.all(rank).empty());
    // 999 is where the count starts for somebody without a known place; here the lobby has already
    // learnt one.
    EXPECT_FALSE(player.sees("999"));
    player.until("+1");
}
