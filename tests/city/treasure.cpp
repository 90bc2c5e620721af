// A complete city's treasure: watched, skipped, refused, late and left.
#include "game/city/city_art.h"
#include "game/shell/regional.h"
#include "game/top_bar/top_menu.h"
#include "rules/looks.h"
#include "tests/city/builder.h"
#include "tests/results/ended_round.h"
#include "tests/support/analytics.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using server::Mishap;

namespace {
// A player one tap away from the treasure: by default all five buildings of the city stand, with
// 1000 cash in hand. The second constructor leaves these choices to the test.
struct Claimer : Builder {
    explicit Claimer(int city = 1) : Builder({.city = city, .built = 12345, .cash = 1000}) {}
    explicit Claimer(const BuilderOptions& wish) : Builder(wish) {}
    void claim() { tap(art::cityBuild["claim_up"]); }
    bool complete() const { return sees(art::cityBuild["city_complete"]); }
    // The button for skipping shows once the treasure has opened, so it marks the moment when
    // draws can be watched or skipped.
    void awaitDraws() {
        until([this] { return sees(art::avatarNFlag["fastforword_off"]); }, 3s);
    }
    // Taps again at every check, since a tap that comes too early closes nothing. The time is
    // taken from the game's clock, not the machine's, and so can be compared exactly between runs.
    Millis tapUntilComplete() {
        const auto began = engine->clock.now();
        until(
            [this] {
                tap(Point{300, 700});
                return complete();
            },
            10s);
        return engine->clock.now() - began;
    }
};
} // namespace

TEST(Treasure, is_revealed_draw_by_draw_and_counted_in_the_lobby) {
    Claimer player;
    player.claim();
    player.awaitDraws();
    player.tap(Point{300, 700}); // too early to close it
    // The 1,050 cash come in three equal draws, and each sum shown includes those before it.
    for (const char* cash : {"350", "700", "1,050"}) player.until([&] { return !player.all(cash).empty(); }, 3s);
    // No draws are left.
    player.until("x0", 3s);
    EXPECT_TRUE(player.sees(art::avatarNFlag["avatar2"]) && player.sees(art::avatarNFlag["frame2"]));
    player.wait(2s);
    EXPECT_FALSE(player.complete()) << "it waits for a tap";
    player.tap(art::avatarNFlag["fastforword_off"]); // which still shows the way
    player.until([&] { return player.complete(); }, 3s);
    player.wait(2750ms);
    EXPECT_TRUE(player.sees(art::mainmenu["playup"]));
    // Back in the lobby the counter still stands at the old 1000. It starts to count only when the
    // sum flies in, although the balance is 2050 already.
    EXPECT_EQ(topMenu().counter(Balance::cash).shown(), 1000);
    player.until("+1,050", 1s);
    EXPECT_TRUE(player.agreesWithServer());
    EXPECT_EQ(::player().getBalances(), (Amounts{.tokens = 55, .cash = 2050, .powerUps = 24}));
    EXPECT_EQ(::player().getRewardUnlock()["a"], Record::array({2}));
    EXPECT_EQ(::player().getRewardUnlock()["f"], Record::array({2, 102})) << "and that of the dice board";
    EXPECT_EQ(::player().getRewardUnlock()["d"], Record::array({2}));
    EXPECT_EQ(::player().getNewLooks(), 3);
    EXPECT_EQ(logged("cityBuild_complete", "cityname"), std::vector<std::string>{"London"});
    EXPECT_EQ(logged("cityBuild_complete", "cash"), std::vector<std::string>{"1000"}) << "before the treasure";

    // A new start must neither offer the claim again nor add the looks a second time.
    player.comeBack();
    EXPECT_TRUE(player.complete());
    EXPECT_FALSE(player.sees(art::cityBuild["claim_up"]));
    EXPECT_EQ(::player().getRewardUnlock()["a"], Record::array({2}));
}

TEST(Treasure, puts_the_citys_frame_on_sale_until_its_collection_gives_it) {
    // In city 1 the frame stays on sale until it is bought; in city 3 an ended round brings the
    // item that gives it.
    for (const auto& [city, given] : {std::pair{1, false}, {3, true}}) {
        SCOPED_TRACE(city);
        Claimer player(city);
        player.claim();
        player.awaitDraws();
        player.tap(art::avatarNFlag["fastforword_off"]);
        player.tapUntilComplete();
        EXPECT_TRUE(player.agreesWithServer(8s));
        player.tap(art::mainmenu["profilepic1"]);
        player.wait(300ms);
        player.tap(art::profile["framesoff"]);
        // Counts the price labels in view, one for each frame that can be bought.
        const auto forSale = [&] { return player.all(std::to_string(rules::lookPrice)).size(); };
        EXPECT_EQ(forSale(), 2u) << "the city's own, and the one of its dice board";
        if (given) {
            takeRoundEnd(settle(player, {.items = 1}));
            player.wait(100ms);
        } else {
            // The first label belongs to the city's own frame, the second to the dice board's.
            player.tap(player.all(std::to_string(rules::lookPrice)).at(0)->bounds().middle());
            player.wait(1s);
        }
        EXPECT_EQ(forSale(), 1u);
        EXPECT_TRUE(player.sees(art::profile["selectup"]));
        // Bought or given, the frame is the city's number plus one: 2 for city 1, 4 for city 3.
        EXPECT_EQ(player.account().profile()["frames"], Record::array({1, city + 1}));
        EXPECT_EQ(::player().getRewardUnlock(), player.account().extended()["reward_unlock"]);
    }
}

TEST(Treasure, the_largest_is_skipped_as_fast_as_the_smallest) {
    std::vector<Millis> times;
    for (const auto& [city, cash] : {std::pair{1, "1,050"}, {35, "8,175,000"}}) {
        Claimer player(city);
        // Taken before the claim, so that the difference below is what the treasure alone has
        // paid.
        const Amounts before = ::player().getBalances();
        player.claim();
        player.awaitDraws();
        player.tap(art::avatarNFlag["fastforword_off"]);
        player.wait(1500ms);
        // Skipping must end on the full sums. If it dropped the last draws, these texts would be
        // missing.
        EXPECT_EQ(player.all(cash).size(), 1);
        const Amounts paid = ::player().getBalances() - before;
        for (const Balance balance : balances) EXPECT_FALSE(player.all(grouped(paid[balance])).empty()) << nameOf(balance);
        times.push_back(player.tapUntilComplete());
        EXPECT_TRUE(player.agreesWithServer(8s));
    }
    // Exactly equal: once skipped, the time to close may not depend on the number or the size of
    // the draws.
    EXPECT_EQ(times[0], times[1]);
}

TEST(Treasure, may_hold_looks_and_daily_tokens_alone) {
    Claimer player;
    const int daily = whole(::player().getStatsData(), "daily_credits");
    const Record rewards{
        {"cash", 0}, {"dailyToken", 3}, {"frameId", 4}, {"dauberId", 5}, {"reward_unlock", R"({"f":[4],"d":[5]})"}};
    // The record goes out in place of the server's own treasure. Its account knows nothing of it,
    // so this test compares with values of its own and not with the server.
    player.server().mishap("cityCompTreasure", {Mishap::refuse, {{"rewards", rewards}}});
    player.claim();
    player.awaitDraws();
    player.until("x0", 700ms); // empty draws take no time
    EXPECT_TRUE(player.sees("+3"));
    EXPECT_TRUE(player.sees(art::avatarNFlag["frame4"]));
    EXPECT_TRUE(player.sees(art::daubs["daub5"]));
    // A kind with an amount of 0 gets no picture.
    EXPECT_FALSE(player.sees(art::avatarNFlag["cash"]));
    EXPECT_EQ(whole(::player().getStatsData(), "daily_credits"), daily + 3);
    EXPECT_EQ(::player().getRewardUnlock()["d"], Record::array({5}));
    EXPECT_EQ(::player().getNewLooks(), 2);
}

TEST(Treasure, a_refused_claim_can_be_tried_again_and_a_late_one_counts) {
    // The fifth building costs 250 of the 1250, so the claims below start from 1000, and 2050 is
    // that plus the 1,050.
    Claimer player({.built = 1234, .cash = 1250});
    player.openBuildMode();
    player.build(5);
    player.server().mishap("cityCompTreasure", {Mishap::refuse});
    player.claim();
    player.wait(1500ms);
    // A refusal ends the waiting and leaves the city unclaimed, so the button works again.
    EXPECT_FALSE(player.waiting());
    EXPECT_FALSE(player.complete());

    // The game stops waiting within 11 seconds, before the answer comes after 13. The late answer
    // still has to pay the treasure and complete the city.
    player.server().mishap("cityCompTreasure", {.kind = Mishap::delay, .seconds = 13});
    player.claim();
    player.until([&] { return !player.waiting(); }, 11s);
    player.until([&] { return player.complete(); }, 5s);
    EXPECT_EQ(::player().getCash(), 2050);
    EXPECT_FALSE(player.sees("to claim your rewards"));
    player.tap("Back to cities");
    player.wait(1s);
    EXPECT_TRUE(player.sees(art::mainmenu["playup"]));
    EXPECT_TRUE(player.agreesWithServer());
}

TEST(Treasure, counts_once_when_its_answer_is_lost) {
    // The server has paid in both cases, and only its answer is lost. Asking again must lead to
    // 2050, not to 3100 with the treasure counted twice.
    for (const auto mishap : {Mishap::drop, Mishap::cut}) {
        Claimer player;
        player.server().mishap("cityCompTreasure", {mishap});
        player.claim();
        player.until([&] { return player.complete() && !player.waiting(); }, 40s);
        EXPECT_EQ(::player().getCash(), 2050);
        EXPECT_TRUE(player.agreesWithServer());
    }
}

TEST(Treasure, is_the_players_who_leaves_in_the_middle) {
    Claimer player;
    player.claim();
    player.awaitDraws();
    player.wait(1s);
    // Clears the lobby a second into the draws, long before the treasure could be closed by hand.
    config.ui.loadingScene(true);
    player.wait(100ms);
    player.toLobby();
    player.wait(5s);
    // The draws are not resumed: the city is complete and the whole sum is there.
    EXPECT_TRUE(player.complete());
    EXPECT_EQ(::player().getCash(), 2050);
    EXPECT_TRUE(player.agreesWithServer());
}

TEST(Treasure, claimed_after_a_round_leads_on_to_the_next_cards) {
    // Building 5 is missing, and it is built in the mode that opens after a round, not from the
    // lobby.
    Claimer player({.built = 1234});
    player.playUntilBuildMode();
    player.build(5);
    player.until([&] { return player.sees(art::cityBuild["claim_up"]); });
    player.claim();
    player.awaitDraws();
    player.tap(art::avatarNFlag["fastforword_off"]);
    player.tapUntilComplete();
    // After a round the closing treasure leads to the cards, where a claim from the lobby would
    // end in the lobby.
    player.until("Card Selection", 3s);
    EXPECT_TRUE(player.agreesWithServer(8s));
    player.wait(4s);
    player.tap(art::cardSelection["Close_up"]);
    player.wait(1s);
    EXPECT_TRUE(player.sees(art::mainmenu["playup"]));
    EXPECT_TRUE(player.complete());
    // Closing the cards must leave nothing that the player still waits for.
    EXPECT_FALSE(player.waiting());
}
