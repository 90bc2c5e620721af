#include "game/round/rankings.h"

#include "engine/files.h"
#include "game/kit/texture_manager.h"
#include "tests/support/player.h"

#include <gtest/gtest.h>

TEST(Rankings, fetch_the_faces_of_rivals_and_the_looks_of_events) {
    Player player;
    Rankings rankings(stage());
    rankings.add(1, "rival", {{"b", 7}, {"frame", 104}});
    rankings.add(2, "friend", {{"avatar", 306}, {"frame", 301}});
    EXPECT_TRUE(player.sees(art::avatarNFlag["frame104"]));
    EXPECT_FALSE(player.sees(art::avatarNFlag["avatar7"]));
    for (const char* picture : {"bot7", "p_a2", "e1_f2"})
        player.until([&] { return exists(player.engine->files->temporary / picture); });
}
