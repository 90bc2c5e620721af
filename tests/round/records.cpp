// What a round makes of the server's word about the cards.
#include "game/round/round_records.h"

#include <gtest/gtest.h>

TEST(RoundRecords, take_what_the_server_deals) {
    GameDetails details;
    details.join({{"success", true}, {"cost", 3}});
    EXPECT_EQ(details.cost, 3);

    details.cards({{"gid", "r1"},
                   {"cost", 12},
                   {"sc", {2, 4}},
                   {"soFar", {{{"number", 12}, {"type", "b"}}, {{"number", 61}, {"type", "o"}}}},
                   {"numberRewards", {{{"cash", {7, 53}}, {"chest", {22}}}}},
                   {"powerUp", {{{"id", 0}, {"c", 2}}, {{"id", 9}, {"c", 0}}}}});
    // The cost of the deal replaces the 3 from joining.
    EXPECT_EQ(details.cost, 12);
    EXPECT_EQ(details.soFar, (std::vector{12, 61}));
    EXPECT_EQ(details.numberRewards.at(0).cash, (std::vector{7, 53}));
    EXPECT_EQ(details.powerUp.size(), 2u);
    // The server counts shadow cards from one and isShadow from zero: 2 and 4 become 1 and 3.
    EXPECT_TRUE(details.isShadow(1) && details.isShadow(3));
    EXPECT_FALSE(details.isShadow(0) || details.isShadow(2));

    details.cards({{"noCard", true}});
    // An answer without cards keeps the round's id but clears the balls called so far.
    EXPECT_EQ(details.gid, "r1");
    EXPECT_TRUE(details.soFar.empty());
}

TEST(RoundRecords, survive_what_no_server_should_send) {
    GameDetails details;
    details.cards({{"gid", 5},
                   {"cost", -4},
                   {"sc", "all"},
                   {"soFar", {{{"number", 99}}, 7, nullptr}},
                   {"numberRewards", {nullptr, {{"cash", {0, 76, "8"}}}}},
                   {"powerUp", {{{"id", 12}, {"c", 1}}}}});
    EXPECT_EQ(details.cost, 0);
    // One bad entry is dropped without an exception, be it a ball of 99, a bare 7, a null or an
    // unknown kind.
    EXPECT_TRUE(details.soFar.empty() && details.shadowCard.empty() && details.powerUp.empty());
    // The null before it keeps its place, so rewards stay with their card. 0 and 76 are out of
    // range, and the text "8" is read as a number.
    EXPECT_EQ(details.numberRewards.at(1).cash, std::vector{8});

    const auto cards = cardsFrom({{1, 2, "3"}, "no card"});
    ASSERT_EQ(cards.size(), 2u);
    EXPECT_EQ(cards[0][2], 3);
    // An unreadable card stays in the list as an empty one.
    EXPECT_EQ(cards[1], CardNumbers{});
}
