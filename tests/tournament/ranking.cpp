// Yesterday's ranking, page by page.
#include "base/files.h"
#include "game/connection/connection.h"
#include "game/kit/name_resolver.h"
#include "rules/message_compressor.h"
#include "tests/tournament/entrant.h"

#include <gtest/gtest.h>

using server::Mishap;

// Plays through yesterday's tournament ranking as a player sees it and compares the pages with the
// rows the client holds. To have a previous day to look at, a test opens the tournament just
// before midnight and lets 65 seconds pass. Failures are set on the test server before the touch
// that sends the request, so that the touch runs into them. The tests cover turning pages, asking
// again for a lost first page, and the photo of a signed-in winner.
TEST(TournamentRanking, shows_everybody_once_and_the_players_own_score) {
    Entrant player({}, {1000, 234});
    player.open();
    player.nearMidnight(1s);
    player.pass(65s);
    player.press("Previous day result");
    player.wait(500ms);
    const int total = whole(player.account().tournament(), "playerCount");
    // At least 17 players make three pages, from ranks 1, 9 and 17, so the loop further down turns
    // at least twice.
    ASSERT_GT(total, 16);
    EXPECT_TRUE(player.sees("Total players " + std::to_string(total)));
    EXPECT_TRUE(player.sees("1,234"));

    // Goes over the rows the client holds at that moment. With first = 9 the names of ranks 9 to
    // 16 must stand there once, and those of 4 to 8 or from 17 on not at all.
    const auto showsPage = [&](int first) {
        const Record rows = ::player().getDailyTourPrevData();
        for (int rank = 4; rank <= static_cast<int>(rows.size()); ++rank) // the best three stand on the podium too
            EXPECT_EQ(player.all(text(rows[static_cast<size_t>(rank - 1)], "username")).size(),
                      rank >= first && rank < first + 8 ? 1u : 0u)
                << rank << " on the page from " << first;
        EXPECT_EQ(player.sees(art::dailyTour["previous_active"]), first > 1);
        // With 17 players the page from 9 still has a next one (17 <= 17), the page from 17 has
        // none (25 > 17).
        EXPECT_EQ(player.sees(art::dailyTour["next_active"]), first + 8 <= total);
    };
    // The second tap must count for nothing: if it turned too, the page would be 16 ranks on and
    // showsPage() would fail.
    const auto turn = [&](const char* way) {
        player.tap(way);
        player.tap(way); // too soon
        player.wait(1300ms);
    };
    showsPage(1);
    // One request gets no answer, the other a refusal with an empty "dt". Neither may move the
    // player off the first page.
    for (const Mishap& mishap : {Mishap{Mishap::drop}, {.kind = Mishap::refuse, .refusal = {{"dt", Record::object()}}}}) {
        player.server().mishap("getPreviousData", mishap);
        turn("Next");
        player.pass(11s);
        showsPage(1);
    }
    turn("Next");
    // Counted once the second page is there, so that going back shows whether known rows are asked
    // for again.
    const int asked = player.asked("getPreviousData");
    turn("Previous");
    showsPage(1);
    EXPECT_EQ(player.asked("getPreviousData"), asked);
    for (int first = 9; first <= total; first += 8) {
        turn("Next");
        showsPage(first);
    }
    const Record rows = ::player().getDailyTourPrevData();
    EXPECT_EQ(rows.size(), static_cast<size_t>(total));
    // Rows are gathered page by page; the player's own must be neither missing nor doubled among
    // them.
    EXPECT_EQ(std::count_if(rows.begin(), rows.end(), [&](auto& row) { return row["uid"] == player.account().uid(); }), 1);

    player.tap(art::dailyTour["closeup"]);
    EXPECT_FALSE(player.sees("PREVIOUS RESULT"));
    EXPECT_TRUE(player.inTournament());
}

TEST(TournamentRanking, asks_again_for_a_first_page_that_never_came) {
    Entrant player;
    player.open();
    // Two mishaps for the same request, a late answer and a lost one.
    for (const Mishap& mishap : {Mishap{Mishap::delay}, {Mishap::drop}}) player.server().mishap("getPreviousData", mishap);
    player.press("Previous day result");
    player.pass(11s);
    EXPECT_FALSE(player.sees(art::dailyTour["global_rank_token"]));
    player.press("Next");
    EXPECT_TRUE(player.sees(art::dailyTour["global_rank_token"]));
    // Next has brought the first page, not the second: there is no way back from it.
    EXPECT_FALSE(player.sees(art::dailyTour["previous_active"]));
}

TEST(TournamentRanking, shows_the_photo_of_a_winner_who_has_signed_in) {
    Entrant player({}, {90'000});
    connection().request("connector.entryHandler.auth",
                         MessageCompressor::encode({{"loginType", "f"}, {"access_token", "test:anna"}}));
    player.open();
    player.nearMidnight(1s);
    player.pass(65s);
    const auto photo = player.engine->files->temporary / PlayerPhoto::at(text(player.account().profile(), "profile_pic")).name;
    player.until([&] { return exists(photo); }, 5s); // for the podium

    // Without this the file left by the podium would end the second wait at once, and the list
    // would prove nothing.
    remove(photo);
    player.press("Previous day result");
    player.until([&] { return exists(photo); }, 5s); // for the list
    // A file that exists may still be no picture, so it is decoded as well.
    EXPECT_TRUE(loadPicture(photo));
}
