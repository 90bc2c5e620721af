// What analytics hears of a round as it is played.
#include "tests/support/analytics.h"
#include "engine/phone.h"
#include "tests/round/seat.h"

#include <gtest/gtest.h>

// Plays rounds from a seat and compares the events logged on the way with what happened there. The
// first test daubs a column, claims the bingo and lets the server run on to the rewards, where
// each stage must have been logged once, with city and user. The second breaks a round off in two
// ways and waits for the event that names the cause.
TEST(RoundAnalytics, follow_a_round_from_its_cards_to_its_rewards) {
    Seat player;
    const auto numbers = player.column(0);
    player.daubColumn();
    player.tap(art::game["Bingo_on"]);
    player.server().pace = 20;
    player.until("Continue", 300s);

    EXPECT_EQ(logged("daubbed").size(), numbers.size());
    for (const char* name : {"cards_choosen", "game_started", "bingo", "game_end", "game_end_testing", "game_end_treasure"}) {
        const auto events = logged(name);
        ASSERT_EQ(events.size(), 1u) << name;
        EXPECT_EQ(text(events[0], "cityname"), "London") << name;
        EXPECT_EQ(text(events[0], "uid"), player.uid()) << name;
    }
    // Both events have to name the same round.
    EXPECT_EQ(text(logged("bingo")[0], "gid"), text(logged("daubbed").at(0), "gid"));
    EXPECT_TRUE(logged("game_abnormal_end").empty());
}

TEST(RoundAnalytics, tell_why_a_round_broke_off) {
    // Lambdas without captures turn into plain function pointers, so they must take the seat as an
    // argument.
    const std::pair<const char*, void (*)(Seat&)> cases[]{
        {"server_game_crash", [](Seat& player) { player.server().crashRound(player.uid()); }},
        {"network_disconnect", [](Seat& player) { player.server().disconnectEverybody(); }},
    };
    for (const auto& [type, mishap] : cases) {
        Seat player;
        mishap(player);
        player.until([] { return !logged("game_abnormal_end").empty(); });
        const Record event = logged("game_abnormal_end").front();
        EXPECT_EQ(text(event, "type"), type);
        EXPECT_EQ(text(event, "isReachable"), "reachable");
        EXPECT_TRUE(event.contains("ping") && event.contains("sent_delay") && event.contains("received_delay"));
    }
}
