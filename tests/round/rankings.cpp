/*
 * Checks which pictures the rankings show or fetch, by what is on the screen and what lands in the
 * engine's temporary folder. One test adds entries by hand, the other lets a seated player win on
 * the server and waits for the announcement.
 */
#include "game/round/rankings.h"

#include "base/files.h"
#include "game/kit/texture_manager.h"
#include "tests/round/seat.h"

#include <gtest/gtest.h>

TEST(Rankings, fetch_the_faces_of_rivals_and_the_looks_of_events) {
    Player player;
    Rankings rankings(stage());
    rankings.add(1, "rival", {{"b", 7}, {"frame", 104}});
    rankings.add(2, "friend", {{"avatar", 306}, {"frame", 301}});
    player.wait(100ms);
    EXPECT_TRUE(player.sees(art::avatarNFlag["frame104"]));
    // The rival's 7 stands under "b" and must lead to the file bot7, not to the built-in avatar of
    // that number.
    EXPECT_FALSE(player.sees(art::avatarNFlag["avatar7"]));
    for (const char* picture : {"bot7", "p_a2", "e1_f2"})
        player.until([&] { return exists(player.engine->files->temporary / picture); });
}

TEST(Rankings, call_a_winner_by_the_chosen_name_and_show_the_chosen_photo) {
    Seat player({.prepare = [](server::Account& account) {
        account.data["username"] = "Anna_1";
        account.profile().update({{"avatar", 1}, {"profile_pic", engine().settings.storage + "/avatars/bot20.jpg"}});
    }});
    const auto photos = [&] { return listFolder(player.engine->files->temporary).size(); };
    player.wait(3s);
    // Counted after three seconds, so that pictures fetched for the round's start don't pass for
    // the winner's.
    const auto before = photos();
    std::ranges::fill(player.card().marked, true);
    ASSERT_TRUE(player.round()->claim(player.seat(), 0));
    player.room().announceBingo();
    player.until("Anna_1");
    player.until([&] { return photos() > before; }, 5s);
    EXPECT_FALSE(player.sees(art::avatarNFlag["avatar1"]));
}
