// The daily challenge, the treasure roulette and two announcements, to which the lobby has no door.
#include "game/daily/daily_challenge_ui.h"
#include "game/daily/notices.h"
#include "tests/daily/collector.h"

#include <gtest/gtest.h>

// Opens the challenge straight on the stage. The constructor sets the goal to five bingos, so a
// test has to supply just the bingos won.
struct Challenger : Collector {
    Challenger() { ::player().setTotalBingoDC(5); }
    // Game and server keep separate counts of the bingos, and both have to say five: the game's
    // opens the reward, the server's backs the payment.
    void winBingos() {
        ::player().setUserBingoDC(5);
        account().own()["challengeBingos"] = 5;
        deal("free", 14); // 1000 cash
    }
    void openChallenge() { scope.start(challenge.createDailyChallengUI(stage().group())); }
    // Declared before the scope and therefore destroyed after it, so that the running task ends
    // while the window object it works on still exists.
    DailyChallengeUI challenge;
    Scope scope;
};

// The first visit pays 1000 on top of the 1000 a new player has. The second gets nothing for the
// same bingos, so no prize window is awaited there and ten seconds pass instead.
TEST(DailyChallenge, earns_a_spin_that_leaves_the_days_own_alone) {
    Challenger player;
    player.winBingos();
    for (int visit = 0; visit < 2; ++visit) {
        player.openChallenge();
        EXPECT_FALSE(player.sees(Art("dailyChallenge")["closeup"]));
        player.press("COLLECT");
        player.press("SPIN");
        if (visit == 0) player.collectPrize(), player.closeWheel();
        else player.pass(10s);
        EXPECT_EQ(player.account().cash(), 2000) << "once a day";
    }
    EXPECT_TRUE(::player().getDailyChallengeCollect());
    EXPECT_TRUE(player.sees("DAILY SPIN"));
    // With no request for the daily timer and DAILY SPIN still on the icon, the challenge has left
    // the day's own spin unused.
    EXPECT_EQ(player.asked("updateDailySpinTimer"), 0);
    EXPECT_TRUE(player.agreesWithServer());
}

// The day ends between the spin and its COLLECT. The prize still counts for the old day, 1000 +
// 1000 = 2000, and doesn't use up the new day's challenge.
TEST(DailyChallenge, pays_its_spin_also_when_midnight_passes_over_the_wheel) {
    Challenger player;
    player.winBingos();
    player.openChallenge();
    player.press("COLLECT");
    player.press("SPIN");
    player.server().endDay();
    player.collectPrize();
    player.closeWheel();
    EXPECT_EQ(player.account().cash(), 2000);
    EXPECT_TRUE(player.agreesWithServer());

    for (int visit = 0; visit < 2; ++visit) { // and the new day has its own
        player.winBingos();
        player.openChallenge();
        player.press("COLLECT");
        player.press("SPIN");
        if (visit == 0) player.collectPrize(), player.closeWheel();
        else player.pass(10s);
        // The same sum is right for both visits: the first adds 1000 to the 2000, the second adds
        // nothing.
        EXPECT_EQ(player.account().cash(), 3000);
    }
}

TEST(DailyChallenge, begins_anew_when_the_day_ends_also_after_it_was_closed) {
    Challenger player;
    ::player().setUserBingoDC(4);
    ::player().setDailyTourTimer(65);
    const int day = ::player().getDailyChallengeDay();
    player.openChallenge();
    player.pass(1s);
    // Of the 65 seconds 64 are left, which read 00:01:04; the last two digits are left out so that
    // a slightly longer wait does no harm.
    EXPECT_TRUE(player.sees("BINGOS 4/5") && player.sees("Get 5 bingos") && player.sees("00:01:"));
    player.tap(Art("dailyChallenge")["closeup"]);
    player.server().endDay();
    // Outlasts the 65 seconds with the window already closed, so the new day can't depend on an
    // open one.
    player.pass(90s);
    EXPECT_EQ(::player().getUserBingoDC(), 0);
    EXPECT_EQ(::player().getDailyChallengeDay(), day + 1);
}

TEST(TreasureRoulette, stops_on_the_prize_and_hands_it_over) {
    // A row holds how the roulette is opened, the server's reply, the card and words to be seen,
    // and the calls expected in order. In the first row 350 is the new balance and 50 the amount
    // won. "opened" is missing where the treasure was bought. Rows without a card end by
    // themselves, with a message for "N" and none for an unknown code.
    const struct {
        TreasureOptions options;
        Record reply;
        const char *card, *words, *notes;
    } cases[]{{{.isReward = true},
               {{"msg", "CN"}, {"coins", 350}, {"giftId", 50}, {"rewards", 1}},
               "card_coin",
               "You won 50 coins!",
               "opened rewards coins=350 banner +50 "},
              {{.isPurchase = true},
               {{"msg", "DT"}, {"giftId", 2}, {"dt", {{"tools", {2}}}}},
               "card_colourset",
               "Drawing Tool",
               "owns=[2] new banner "},
              {{.usePurchasedTres = true},
               {{"msg", "DT"}, {"giftId", 7}, {"dt", {{"tools", {7}}}}},
               "card_tools",
               "Drawing Tool",
               "owns=[7] new banner "},
              {{},
               {{"msg", "TT"}, {"giftId", 1}, {"allTitles", {1}}},
               "card_title",
               "the title Captain",
               "opened owns=[1] new banner "},
              {{}, {{"msg", "AG"}, {"totalCoins", 9}}, "card_adfree", "Ad-Free", "opened coins=9 ad-free banner "},
              {{.isPurchase = true}, {{"msg", "N"}}, nullptr, nullptr, "banner told "},
              {{.isPurchase = true}, {{"msg", "?"}}, nullptr, nullptr, "banner "}};
    Collector player;
    for (const auto& row : cases) {
        SCOPED_TRACE(writeRecord(row.reply));
        player.server().add("connector.gameHandler.GiveTreasure", [&](server::Request&) { return row.reply; });
        const auto keeper = std::make_shared<TreasureNotes>();
        const auto host = stage().group();
        Scope scope;
        auto options = row.options;
        // The banner has to come while the roulette is still in its host; if the host were already
        // empty, the note would read "late banner" and fail the comparison.
        options.showBanner = [&] { keeper->notes += host->count() > 0 ? "banner " : "late banner "; };
        scope.start(TreasureRoulette::show(host, keeper, options));
        player.pass(7s);
        if (row.card) {
            player.until(row.words);
            EXPECT_TRUE(player.sees(Art("treasure")[row.card]));
            player.tap(screen().middle()); // too early
            player.pass(750ms);
            EXPECT_TRUE(player.sees(row.words));
            player.tap(screen().middle());
        }
        player.pass(500ms); // for its darkness to go
        EXPECT_EQ(host->count(), 0);
        EXPECT_EQ(keeper->notes, row.notes);
    }
}

TEST(Announcements, stay_out_of_the_chain_and_end_with_their_button) {
    const std::tuple<Task (*)(Ref<Group>), const char*, const char*> notices[]{{avatarMigrationPopup, "New Update!", "Awesome!"},
                                                                               {halloweenEvent, "Halloween", "LET'S GO!"}};
    Collector player;
    // The flag is set by the time the player stands in the lobby, though the lobby has shown
    // neither title, as the loop confirms before it opens them.
    EXPECT_EQ(player.engine->preferences->get("avatarMigratePopupShown"), true);
    for (const auto& [show, title, button] : notices) {
        EXPECT_FALSE(player.reads(title));
        Scope scope;
        scope.start(show(nullptr));
        player.await(title);
        player.press(button);
        player.pass(250ms);
        EXPECT_FALSE(player.reads(title));
    }
}
