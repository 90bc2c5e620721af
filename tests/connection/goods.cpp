// What replies bring reaches the player's state in the order in which the server said it.
#include "tests/top_bar/top_bar.h"

#include <gtest/gtest.h>

namespace {
const std::string prefix = "connector.entryHandler.";
// Ten kinds with one power-up apiece, which the state counts as 10 before a reply is taken in.
const Record oneOfEach = std::vector<int>(10, 1);
} // namespace

// The table sets totals beside amounts to add. Credits of 110 replace the 100 and count as a gain
// of 10, while the treasure's cash of 300 is added to 1000 and its list [1,0,2] adds 3 power-ups.
// Negative amounts there add nothing, so [-1,0,2] yields 2. In combineEvents the level-up's token
// 150 is a total, but its cash 100 goes on top of the 1200 and makes 1300.
TEST(Goods, totals_and_amounts_of_every_shape_are_taken_in) {
    struct Case {
        const char *route, *reply;
        Amounts held, gain; // from 100 tokens, 1000 cash and 10 power-ups
    };
    TopBarPlayer player;
    // Order inside one reply matters: for addCityBuildings the outer cash of 500 is what remains
    // after paying, and the reward's total of 750 follows it, so the gain is 250 and not a loss of
    // 250.
    for (const auto& [route, reply, held, gain] : {
             Case{"verifyPurchase", R"({"success":true,"credits":110})", {110, 1000, 10}, {.tokens = 10}},
             Case{"getManualReward", R"({"cash":1300})", {100, 1300, 10}, {.cash = 300}},
             Case{"getCard", R"({"card":[[1]],"cost":4})", {96, 1000, 10}, {}},
             Case{"addCityBuildings", R"({"cityBuilding":4,"cash":500,"rewards":{"cash":750}})", {100, 750, 10}, {.cash = 250}},
             Case{"cityCompTreasure",
                  R"({"rewards":{"cash":300,"token":20,"powerUpsList":[1,0,2]}})",
                  {120, 1300, 13},
                  {20, 300, 3}},
             Case{"cityCompTreasure",
                  R"({"rewards":{"cash":-300,"token":20,"powerUpsList":[-1,0,2]}})",
                  {120, 1000, 12},
                  {20, 0, 2}},
             Case{"combineEvents",
                  R"({"newXp":9,"combinationReward":{"cash":1200},"levelUpReward":{"token":150,"cash":100}})",
                  {150, 1300, 10},
                  {50, 300, 0}},
             Case{"claimReward",
                  R"({"newXp":2,"token":110,"cash":1200,"levelUpReward":{"token":160}})",
                  {160, 1200, 10},
                  {60, 200, 0}},
             Case{"combineEvents", R"({"combinationReward":{"token":0,"cash":1200}})", {100, 1200, 10}, {.cash = 200}},
             Case{"claimReward", R"({"rewardToken":10,"rewardCash":200})", {110, 1200, 10}, {10, 200, 0}},
             Case{"unlockRewardGenrator", R"({"success":true,"cash":500})", {100, 500, 10}, {.cash = -500}},
             Case{"updateCCB",
                  R"({"update":true,"profile":{"credits":117,"coins":1600,"power_ups":[10]}})",
                  {117, 1600, 10},
                  {17, 600, 0}},
             Case{"activatePowerUp", R"({"success":true,"left":1,"power":[{"id":3,"c":2}]})", {100, 1000, 10}, {}}, // a free one
         }) {
        // All cases share one player, so the balances are set back before each reply.
        player.state().setProfileData({{"credits", 100}, {"coins", 1000}, {"power_ups", oneOfEach}});
        const Goods goods = takeGoods(prefix + route, {{"id", 4}}, *readRecord(reply));
        EXPECT_TRUE(goods) << route;
        EXPECT_EQ(player.state().getBalances(), held) << route;
        EXPECT_EQ(goods.gain.left(), gain) << route;
        // The shown cash trails the balance by the gain still left in goods: with 1300 held and
        // 300 gained it stays at 1000.
        EXPECT_EQ(player.state().getShown(Balance::cash), held.cash - gain.cash) << route;
    }
}

TEST(Goods, only_the_form_of_a_success_is_one) {
    TopBarPlayer player;
    const Amounts before = player.state().getBalances();
    // The last reply claims success and an error at once, and the error wins. Credits without a
    // success are refused as well and leave the balances as they were.
    for (const char* reply : {"{}", "[]", "7", R"({"isError":true})", R"({"t":true})", R"({"success":false,"credits":1})",
                              R"({"credits":1})", R"({"success":true,"isError":true,"credits":1})"}) {
        EXPECT_EQ(takeGoods(prefix + "verifyPurchase", {}, *readRecord(reply)).outcome, Goods::refused) << reply;
        EXPECT_EQ(player.state().getBalances(), before) << reply;
    }
}

TEST(Goods, a_late_reply_is_stored_and_shown_though_nobody_waits) {
    Player player;
    player.toLobby();
    player.server().add("getManualReward", [](server::Request&) { return Record{{"credits", 777}}; });
    player.server().mishap("getManualReward", {.kind = server::Mishap::delay, .seconds = 12});
    std::optional<Goods::Outcome> outcome;
    int heard = 0;
    connection().requestGoods(prefix + "getManualReward", {{"pp", 2}}, [&](const Record&) { ++heard; }).then([&](Goods goods) {
        outcome = goods.outcome;
    });
    // The reply is held back for 12 seconds. At 11 the wait has already ended as unanswered; at 13
    // the reply is in, its callback has run once and its total of 777 is stored all the same.
    player.wait(11s);
    EXPECT_EQ(outcome, Goods::unanswered);
    player.wait(2s);
    EXPECT_EQ(heard, 1);
    EXPECT_EQ(topMenu().counter(Balance::tokens).shown(), 777);
}
