// How a city's build state is read, and how its treasure is spread over draws.
#include "game/city/build_state.h"
#include "game/city/treasure_draws.h"

#include <gtest/gtest.h>

TEST(BuildState, digits_name_the_buildings_that_stand) {
    struct Case {
        int value;
        std::string standing;
        bool awaitsClaim = false;
    };
    // 314 names 3, 1 and 4 in the order they were built. Digits outside 1 to 5 name nothing, and a
    // repeated digit counts once, so 11111 is one star. All five digits or -2 await the claim;
    // with -1 everything stands but nothing is left to claim.
    for (const auto& [value, standing, awaitsClaim] :
         {Case{0, ""}, Case{7, ""}, Case{314, "134"}, Case{305, "35"}, Case{11111, "1"}, Case{52413, "12345", true},
          Case{-2, "12345", true}, Case{-1, "12345"}}) {
        const BuildState state(value);
        std::string found;
        for (int building = 1; building <= 5; ++building)
            if (state.built(building)) found += std::to_string(building);
        EXPECT_EQ(found, standing) << value;
        EXPECT_EQ(state.stars(), static_cast<int>(standing.size())) << value;
        EXPECT_EQ(state.awaitsClaim(), awaitsClaim) << value;
    }
}

TEST(TreasureDraws, each_kind_gets_its_share_of_the_draws) {
    struct Case {
        int size;
        Amounts draws; // tokens, cash, power-ups
    };
    for (const auto& [size, expected] :
         {Case{0, {1, 1, 1}}, Case{1, {1, 1, 1}}, Case{2, {1, 1, 1}}, Case{3, {1, 1, 1}}, Case{5, {1, 3, 1}}, Case{10, {3, 4, 3}},
          Case{15, {4, 7, 4}}, Case{50, {13, 24, 13}}, Case{300, {75, 150, 75}}}) {
        TreasureDraws draws({90'000, 90'001, 90'002}, size);
        std::map<Balance, int64_t> made;
        // 37 shares no factor with 100, so every chance from 1 to 100 comes up once in a hundred
        // draws. The shares must come out alike in whatever order the kinds are drawn.
        for (int chance = 0;; chance = (chance + 37) % 100) {
            const Balance kind = draws.pickTreasureDraw(chance + 1);
            if (kind == Balance::none) break;
            ++made[kind];
        }
        EXPECT_EQ((Amounts{made[Balance::tokens], made[Balance::cash], made[Balance::powerUps]}), expected) << size;
        // 90'001 does not divide evenly by most of these counts, yet the last draw must bring the
        // sum to it exactly.
        EXPECT_EQ(draws.revealed(Balance::cash), 90'001) << size;
    }
}

// Size 5 gives 1, 3 and 1 draws, so all kinds are left and the chance alone decides: tokens up to
// 33, cash up to 66, then power-ups.
TEST(TreasureDraws, chance_picks_among_what_is_left) {
    for (const auto& [chance, kind] :
         {std::pair{33, Balance::tokens}, {34, Balance::cash}, {66, Balance::cash}, {67, Balance::powerUps}})
        EXPECT_EQ(TreasureDraws({20, 300, 4}, 5).pickTreasureDraw(chance), kind) << chance;

    TreasureDraws onlyCash({.cash = 100}, 5);
    // Three draws of 100 show a third each, rounded up: 34, 68, and the rest. A chance of 100
    // would mean power-ups, but there are none, so it falls to cash.
    for (const int shown : {34, 68, 100}) {
        EXPECT_EQ(onlyCash.pickTreasureDraw(100), Balance::cash);
        EXPECT_EQ(onlyCash.revealed(Balance::cash), shown);
    }
    EXPECT_EQ(onlyCash.pickTreasureDraw(50), Balance::none);
}
