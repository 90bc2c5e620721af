// Boosts, ads, offers and prices.
#include "tests/state/store.h"
#include <gtest/gtest.h>

// Walks through the ends of each boost. Kinds 1 to 3 work for a VIP even when no time is known,
// but kind 4 needs one. Kinds 0 and 5 don't exist, so 100 s left don't help them. Kind 4 goes on
// for less than 3540 s, or 59 minutes, after its noted end.
TEST_F(Store, lets_boosts_work_in_rounds) {
    const double now = 1'000'000;
    struct Case {
        int kind;
        bool vip;
        double ends; // seconds from now; nothing known: -1
        bool active;
    };
    const Case cases[]{
        {1, false, -1, false}, {1, true, -1, true},     {2, true, -1, true},      {3, true, -1, true},
        {4, true, -1, false},  {0, true, 100, false},   {5, true, 100, false},    {2, false, 0, true},
        {4, true, 0, true},    {4, false, -3539, true}, {4, false, -3540, false},
    };
    for (const auto& [kind, vip, ends, active] : cases) {
        SCOPED_TRACE(fmt::format("kind {}, {} s left", kind, ends));
        player().setUTCTime(now);
        player().setVIP(vip);
        // Stays empty when ends is -1. Otherwise each boost gets the same end, turned from seconds
        // into the milliseconds that the record holds.
        Record times = Record::object();
        for (const auto boost : rules::boosts)
            if (ends != -1) times[std::string(boost)] = (now + ends) * 1000;
        player().setActiveBoostTime(times);
        EXPECT_EQ(player().getBoosterActive(kind), active);
    }
}

// Passing on the record that getExtraData returns ties the two together, so a change made through
// one shows in the other. A new extra record ends the tie: it holds 7 while the boost times keep
// 5. It also replaces the old one whole, so invite_given is gone, whereas a null record is
// ignored.
TEST_F(Store, shares_boost_times_with_the_record_they_came_in) {
    player().setExtraData({{"daub_alert", 0}, {"invite_given", 2}});
    player().setActiveBoostTime(player().getExtraData());
    player().getActiveBoostTime()["daub_alert"] = 5;
    EXPECT_EQ(player().getExtraData()["daub_alert"], 5);
    player().setExtraData({{"daub_alert", 7}});
    player().setExtraData(Record());
    player().setDailySpinTimer(99);
    EXPECT_EQ(player().getExtraData(), Record({{"daub_alert", 7}, {"daily_spin_timer", 99}}));
    EXPECT_EQ(player().getActiveBoostTime()["daub_alert"], 5);
}

// The day of the last free cards is the server's day. Losing VIP sets it to 0, so somebody who
// becomes a VIP again isn't held back by the earlier day.
TEST_F(Store, gives_free_cards_anew_after_vip_ended) {
    player().setVIP(true);
    player().setLastFreeCards();
    EXPECT_EQ(player().getLastFreeCards(), player().getServerDay());
    player().setVIP(false);
    EXPECT_EQ(player().getLastFreeCards(), 0);
}

TEST_F(Store, shows_ads_now_and_then) {
    struct Case {
        Record tuning;
        int level, rounds;
        bool afterRound, afterBuilding;
    };
    const Record builtIn;
    // By default an ad may follow every second round from level 15 at the latest, and every second
    // building from level 20. In the fifth case 3 rounds suit a gp of 3, but not the 2 still used
    // for buildings. Unreadable values fall back to the defaults, while "1" counts as a number.
    const Case cases[]{
        {builtIn, 15, 2, true, false},
        {builtIn, 15, 3, false, false},
        {builtIn, 20, 2, true, true},
        {{{"gp", 3}}, 15, 3, false, false}, // without a level it is 20
        {{{"gp", 3}}, 20, 3, true, false},
        {{{"level", 1}, {"gp", 0}, {"btc", 0}, {"btcLvl", 1}}, 50, 2, false, false}, // below 1: never
        {{{"level", "x"}, {"gp", {}}, {"btc", "1"}}, 30, 2, true, true},
    };
    for (const auto& [tuning, level, rounds, afterRound, afterBuilding] : cases) {
        SCOPED_TRACE(fmt::format("{} level {} rounds {}", tuning.dump(), level, rounds));
        // A restart sets the counted rounds back to 0 and drops the purchase made at the end of
        // the previous case; without it the third case would find 7 rounds and a payer.
        start();
        if (!tuning.is_null()) player().setIntersAdsData(tuning);
        player().setProfileData({{"level", level}});
        for (int i = 0; i < rounds; ++i) {
            player().setGamesPlayed();
            player().setCityBuildCount();
        }
        EXPECT_EQ(player().getIsAllowToShowAds(), afterRound);
        EXPECT_EQ(player().getIsAllowToShowAds("btc"), afterBuilding);
        player().setIsPurchased(true);
        EXPECT_FALSE(player().getIsAllowToShowAds());
        EXPECT_FALSE(player().getIsAllowToShowAds("btc"));
    }
}

// Two sets of values are held side by side, and the purchase decides which one the getters read. A
// 0 or a text without data leaves the earlier value, so 6 and the invite of 3 survive.
TEST_F(Store, gives_payers_their_own_offers) {
    player().setTokenGapCount(6);
    player().setTokenGapCount(0);
    player().setTokenGapCountPurch("9");
    player().setAlterNativeData({{"alternative", {{"spin", 5}, {"invite", 5}}}});
    player().setAlterNativeDataPurch({{"alternative", {{"spin", 1}, {"invite", 3}}}});
    player().setAlterNativeDataPurch("none");
    player().setOutOfOfferPurch({{"da", 2}, {"card", 7}});

    EXPECT_FALSE(player().getIsPurchased(true));
    EXPECT_EQ(player().getTokenGapCount(), 6);
    EXPECT_EQ(player().getAlterNativeData().spin, 5);
    EXPECT_EQ(player().getOutOfOffer().sc, 1);

    player().setIsPurchased(true);
    EXPECT_TRUE(player().getIsPurchased());
    EXPECT_EQ(player().getTokenGapCount(), 9);
    EXPECT_EQ(player().getGameEndTokenCount(), 4);
    EXPECT_EQ(player().getAlterNativeData().invite, 3);
    EXPECT_EQ(player().getOutOfOffer().da, 2);
    EXPECT_EQ(player().getOutOfOffer().sc, 0); // no cap, no offer
    EXPECT_EQ(player().getOutOfOffer().card, 7);
    // The order matters here: the count for the end of a game is 4 before this call and 9, the
    // payers' gap, after it.
    EXPECT_TRUE(player().getIsPurchased(true));
    EXPECT_EQ(player().getGameEndTokenCount(), 9);
}

TEST_F(Store, holds_gifts_and_balances_for_later) {
    player().setManualReward({{"t", 5}, {"p", 0}, {"c", "100"}});
    ASSERT_TRUE(player().getManualReward());
    EXPECT_EQ(player().getManualReward()->tokens, 5);
    EXPECT_EQ(player().getManualReward()->powerup, 0);
    EXPECT_EQ(player().getManualReward()->cash, 100);
    // Without an argument the gift is taken back, so the getter is empty again instead of holding
    // zeros.
    player().setManualReward();
    EXPECT_FALSE(player().getManualReward());

    player().setRateUsInterval(0); // never
    // The interval is used as a divisor, so "never" can't be stored as 0. It must be a number that
    // 1000 rounds don't reach evenly.
    EXPECT_NE(1000 % player().getRateUsInterval().value(), 0);
}

TEST_F(Store, always_has_prices) {
    // Looks an item up by its id and gives an empty text when the list has none, so a missing
    // price fails the comparison instead of the test run.
    const auto price = [&](const char* id) {
        for (const auto& item : player().getShopDetails())
            if (item["id"] == id) return text(item, "price");
        return std::string();
    };
    EXPECT_EQ(price("tokens1"), "$0.99");
    EXPECT_EQ(price("bundle2"), "$24.99");
    player().setShopDetails({{{"id", "tokens1"}, {"price", "€1"}}});
    EXPECT_EQ(price("tokens1"), "€1");
    // Null brings the built-in list back; it neither empties the shop nor keeps the €1 from
    // before.
    player().setShopDetails(nullptr); // the store had nothing to say
    EXPECT_EQ(price("tokens1"), "$0.99");
}
