// The first rounds of somebody who plays as the game gets. Other seeds, and their whole hour: tools/first-hours.
#include "tests/support/beginner.h"

#include <gtest/gtest.h>

TEST(FirstHour, begins_with_rounds_that_bring_bingos_and_buildings) {
    Beginner player(2);
    player.play(15min);
    ASSERT_GE(player.rounds.size(), 3u);
    EXPECT_GE(std::accumulate(player.rounds.begin(), player.rounds.begin() + 3, 0), 2);
    EXPECT_GE(player.buildings(), 2);
}

TEST(FirstHour, is_hardly_disturbed_by_ads_and_offers) {
    Beginner player(3);
    player.play(10min);
    EXPECT_TRUE(player.ads.empty());
    EXPECT_LE(player.offers(), 1);

    size_t lastOffer = 0; // after so many rounds
    for (int seen = player.offers(), minutes = 10; minutes < 45; ++minutes)
        for (int look = 0; look < 12; ++look, player.play(5s)) {
            if (player.offers() == std::exchange(seen, player.offers())) continue;
            EXPECT_GE(player.rounds.size(), std::exchange(lastOffer, player.rounds.size()) + 3);
        }
    EXPECT_FALSE(player.ads.empty());
    for (size_t next = 1; next < player.ads.size(); ++next) EXPECT_GE(player.ads[next] - player.ads[next - 1], 5min);
    EXPECT_LE(player.offers(), 6);
}
