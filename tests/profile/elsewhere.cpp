// What the player has chosen shows in other rooms, and to other players.
#include "server/room.h"
#include "server/tournament.h"
#include "tests/profile/dresser.h"
#include "tests/server/bare_client.h"

#include <gtest/gtest.h>

// Each test gives an account certain looks and then reads them outside the profile window: in the
// side menu, in the daily tournament, or in the push that announces a bingo. The first two drive
// the game's screen through a Dresser and find pictures there, so they have to wait until pages
// and answers have settled. The last needs no screen: two bare clients share a LoneServer, and one
// of them receives what the server tells about the other.
TEST(LooksElsewhere, the_side_menu_follows_a_late_answer) {
    Dresser player([](server::Account& account) { account.profile()["unlocked_avatar"] = {1, 4}; });
    player.open();
    player.openPicker();
    player.tapCard(1);
    player.tap(art::avatarNFlag["flag3"]);
    // The delay is set before the picker closes, because closing it is what sends the choice. The
    // 4 s waited below outlast these 3 s, so the answer arrives while the side menu already stands
    // open.
    player.server().mishap("updateADFF", {.kind = server::Mishap::delay, .seconds = 3});
    player.close();
    player.close();
    player.tap("MENU");
    player.wait(4s);
    EXPECT_EQ(player.count(art::avatarNFlag["avatar4"]), 2) << "top bar and side menu";
    EXPECT_TRUE(player.sees(art::avatarNFlag["flag3"]));
}

TEST(LooksElsewhere, the_tournament_shows_what_its_winner_wears_now) {
    Dresser player([](server::Account& account) {
        account.profile().update({{"level", 3}, {"avatar", 4}, {"unlocked_avatar", {1, 4}}, {"frames", {1, 2}}});
        account.extended()["event_reward"]["a"] = {"p_a2"};
    });
    auto& server = player.server();
    Record today = ::player().getDailyTourData();
    today["previuosRes"]["globalRank"] = server::tournamentRows(server, {{}, {{player.account().uid(), 900}}}, 1, 1, 1);
    ::player().setDailyTourData(today);
    const auto toTournament = [&] {
        player.tap("MENU");
        player.wait(500ms);
        player.tap(art::slidemenu["dailytournamentup"]);
        player.until("Yesterday's top winners");
        player.wait(300ms);
    };
    player.open("frames");
    player.tapCard(1);
    player.close();
    toTournament();
    for (const char* worn : {"avatar4", "frame2"})
        EXPECT_EQ(player.count(art::avatarNFlag[worn]), 2) << "bar and podium: " << worn;

    ::player().setCurrentAvatar(306);
    player.tap("Previous day result");
    player.until("Your Score");
    player.wait(500ms);
    const Box score = player.where("Your Score");
    // The avatar worn is now 306, an event's, so its place beside the score must not fall back to
    // avatar2. That picture may show elsewhere on the screen, hence the test by distance.
    for (const auto& face : player.images(art::avatarNFlag["avatar2"]))
        EXPECT_GT(std::abs(face->bounds().middle().x - score.middle().x), 100) << "a stranger's face in the place of an event's";
}

TEST(LooksElsewhere, a_bingo_is_announced_with_the_name_and_the_looks_of_the_account) {
    LoneServer server;
    BareClient anna(server, "her phone"), ben(server, "his phone");
    const std::string photo = "http://127.0.0.1/avatars/bot20.jpg";
    anna.account().data["username"] = "Anna_1";
    anna.account().profile().update({{"unlocked_avatar", {1, 4}}, {"frames", {1, 131}}, {"profile_pic", photo}});
    anna.ask("updateADFF", {{"avatarId", 4}, {"frameId", 131}});
    for (auto* client : {&anna, &ben}) {
        client->ask("joinRoom", {{"cityId", 1}});
        client->ask("getCard", {{"cityId", 1}, {"noOfCards", 1}, {"otherInfo", {{"avatar", 306}, {"frame", 131}}}});
    }
    auto& room = server->cityRoom(1);
    room.startNow();
    server.pass(1);
    auto& seat = *room.seatOf(anna.uid);
    // Marking the whole card by hand lets the claim succeed without waiting for numbers to be
    // called.
    std::ranges::fill(seat.cards[0].marked, true);
    ASSERT_TRUE(room.running()->claim(seat, 0));
    room.announceBingo();

    ben.ask("getUTCtime");
    const auto push = std::ranges::find_if(ben.pushes, [](const Record& push) { return push.contains("ranks"); });
    ASSERT_NE(push, ben.pushes.end());
    EXPECT_EQ((*push)["ranks"][0]["uid"], "Anna_1");
    // The avatar 306 that came with getCard is passed over; the ranks show 4, which updateADFF
    // stored in the account.
    EXPECT_EQ((*push)["ranks"][0]["otherInfo"],
              (Record{{"avatar", 4}, {"frame", 131}, {"nogames", 0}, {"isVIP", false}, {"picLink", photo}}));
}
