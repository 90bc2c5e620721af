// The daily tournament, from its lobby through the rounds to the end of the day.
#include "engine/phone/local.h"
#include "game/connection/connection.h"
#include "game/shell/regional.h"
#include "game/tournament/pieces.h"
#include "tests/support/analytics.h"
#include "tests/tournament/entrant.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using server::Mishap;
using testing::IsSupersetOf;

namespace {
// Five rounds fill a day's free set; these add up to 1,500.
const std::vector<int> aWholeSet{100, 200, 300, 400, 500};
LocalStore& store(Player& player) { return local<LocalStore>(player.engine->phone->store); }

// The payout stands over the card selection.
void collect(Player& player, const std::string& score) {
    // The prize is copied before it is claimed, because its amounts are still needed for the sum
    // at the end.
    const Record prize = player.account().data["winningReward"];
    const auto before = player.account().tokens() + player.account().cash();
    player.wait(1s);
    // The score is passed without separators and looked for as the screen writes it: "5600" as
    // "5,600".
    EXPECT_EQ(player.all(grouped(std::stoi(score))).size(), 1u);
    player.tap("Collect");
    // The second tap follows at once. The sum checked below has room for the prize once.
    player.tap("Collect");
    player.until([&] { return !player.sees("CONGRATULATIONS!"); }, 10s);
    EXPECT_EQ(player.account().tokens() + player.account().cash() - before, whole(prize, "token") + whole(prize, "cash"));
    EXPECT_TRUE(player.agreesWithServer());
}
} // namespace

TEST(TournamentLobby, comes_back_when_the_cards_are_left_by_the_side_menu) {
    Entrant player;
    player.open();
    player.press("Play Game");
    player.until("Seconds");
    player.tap("MENU");
    player.wait(500ms);
    player.tap("Return to cities");
    player.until("5 free rounds left");
    player.wait(1s);
    EXPECT_FALSE(player.sees(art::dailyTour["dt_1card"]));
    // Leaving gives the seat back to the server too, and the five free rounds are untouched.
    // Starting a round afterwards shows that a new seat can be had.
    EXPECT_TRUE(player.server().tournamentRoom().empty());
    player.press("Play Game");
    player.startRound();
}

TEST(TournamentLobby, offers_come_over_the_cards_once_there_is_a_seat) {
    Entrant player;
    // The answer is held back for three seconds, so after one second the player is still joining
    // and no offer may have been asked for. Once the seat is there, exactly one is.
    player.server().mishap("playTournament", {.kind = Mishap::delay, .seconds = 3});
    player.open();
    player.press("Play Game");
    player.until("Joining room");
    player.wait(1s);
    EXPECT_EQ(player.offersAsked("card_selection"), 0);
    player.until([&] { return player.offersAsked("card_selection") == 1; }, 3s);
}

TEST(TournamentLobby, a_free_set_and_a_bought_one) {
    Entrant player;
    // Goals of nine lie beyond the five rounds played here, so no finished task puts its window
    // between the results.
    giveTasks({{DailyQuest::tournamentRound, 9}, {DailyQuest::round, 9}, {DailyQuest::card, 9}});
    player.open();
    const Record winner = player.account().tournament()["previuosRes"]["globalRank"][0];
    EXPECT_THAT(player.texts(),
                IsSupersetOf<std::string>({"5 free rounds left", text(winner, "username"), grouped(whole(winner, "coins"))}));
    // The countdown runs to the end of the server's day, so the clock stands just past eight in
    // the morning.
    EXPECT_TRUE(player.sees("15:59:"));
    player.press("Play Game");
    // The scores run from 100 to 500, which makes the 1,500 of the day's result.
    for (int round = 1; round <= 5; ++round) {
        player.startRound();
        player.endRound(100 * round);
        EXPECT_FALSE(player.inTournament());
        player.press("CONTINUE");
    }
    EXPECT_THAT(player.texts(), IsSupersetOf({"DAILY TOURNAMENT RESULT", "1,500"}));
    // Five tournament rounds count for the tournament task alone; the tasks for ordinary rounds
    // and cards stay at zero.
    EXPECT_EQ(::player().getCurrentDailyQData()["curDayData"], Record({{5, 9}, {0, 9}, {0, 9}}));
    EXPECT_NEAR(*::player().getDailyTourTimer(), static_cast<double>(player.server().now().msToEndOfDay()) / 1000, 3);

    // Cancelling has to leave the result window open, since the second pass presses the same
    // button again. Of the two attempts, the one that buys is logged.
    for (const auto answer : {LocalStore::cancel, LocalStore::buy}) {
        ASSERT_TRUE(player.sees("DAILY TOURNAMENT RESULT"));
        store(player).answer = answer;
        player.press("$1.99 Play Again");
        player.wait(1s);
    }
    EXPECT_FALSE(player.sees("DAILY TOURNAMENT RESULT"));
    EXPECT_TRUE(player.sees("5 rounds left"));
    EXPECT_EQ(logged("daily_tournament_payment_successfull").size(), 1u);
    player.press("Play Game");
    player.startRound();
    player.endRound(70);
    player.press("CONTINUE");
    player.until("Seconds");
    player.tap(art::cardSelection["Close_up"]);
    // The bought set counts from zero: one round of five is used, and the total is 70 rather than
    // 1,570.
    EXPECT_THAT(player.texts(), IsSupersetOf({"4 rounds left", "70"}));
    player.tap(art::dailyTour["closeup"]);
    EXPECT_FALSE(::player().getInGame());
    EXPECT_TRUE(player.sees(art::mainmenu["playup"]));
    EXPECT_TRUE(player.agreesWithServer());
}

TEST(TournamentLobby, the_last_result_names_the_best_set_and_bought_rounds_are_not_free) {
    // Nine rounds are a full set of 1,500 and four tens of a second one. The tenth round completes
    // that set with 50, and the top score must still be the first set's.
    Entrant player({}, {500, 400, 300, 200, 100, 10, 10, 10, 10});
    player.account().tournament()["gameMode"] = {1, 1};
    // The mode is written after the constructor has restarted the game, so another restart is
    // needed for the game to learn of it.
    player.comeBack();
    player.open();
    EXPECT_TRUE(player.sees("1 round left"));
    player.press("Play Game");
    player.startRound();
    player.endRound(10);
    player.press("CONTINUE");
    ASSERT_TRUE(player.sees("Your Top Score"));
    EXPECT_EQ(player.all("1,500").size(), 1u);
}

TEST(TournamentLobby, its_task_is_claimed_between_the_rounds) {
    Entrant player;
    // One tournament round fulfils the first goal. The other two also ask for one, but tournament
    // rounds don't count for them, which is why a single "Claim" is expected.
    giveTasks({{DailyQuest::tournamentRound, 1}, {DailyQuest::round, 1}, {DailyQuest::card, 1}});
    player.open();
    player.press("Play Game");
    player.startRound();
    // The task's window comes up before the round's results, so the way through the results stops
    // there and goes on after it is closed.
    player.endRound(100, "DAILY TASK");
    player.wait(300ms);
    ASSERT_EQ(player.all("Claim").size(), 1u);
    const int before = player.account().tokens();
    player.tap("Claim");
    player.until([&] { return player.sees(art::avatarNFlag["fastforword_off"]); });
    player.tap(art::avatarNFlag["fastforword_off"]);
    player.until("+2");
    player.tap(art::dailyQuest["closeup"]);
    player.until("ROUND RESULTS");
    player.press("CONTINUE");
    player.until("Seconds");
    player.tap(art::cardSelection["Close_up"]);
    // The two tokens are added once and are still right after the return to the lobby, for the
    // game as for the server.
    EXPECT_EQ(player.account().tokens(), before + 2);
    EXPECT_TRUE(player.agreesWithServer());
}

TEST(TournamentLobby, a_round_that_is_left_counts_as_played) {
    // Four rounds are played and the fifth is left. The set is then full, and another one is
    // offered for money in place of "Play Game".
    Entrant player({}, {100, 200, 300, 400});
    player.open();
    player.press("Play Game");
    player.startRound();
    EXPECT_EQ(player.offersAsked("card_selection"), 1);
    player.leaveRound();
    player.press("Return to Lobby");
    EXPECT_FALSE(player.inTournament());
    player.open();
    EXPECT_TRUE(player.sees("$1.99 Play Again!"));
    EXPECT_FALSE(player.sees("Play Game"));
}

TEST(TournamentLobby, a_round_whose_line_was_cut_shows_as_played) {
    Entrant player({}, {100});
    player.open();
    player.press("Play Game");
    player.startRound();
    // The line is cut after the first ball has been drawn. From then on the round counts: with the
    // earlier 100 two are played, and three of the five rows are still open.
    player.until([&] { return !player.server().tournamentRoom().running()->soFar().empty(); });
    player.server().disconnectEverybody();
    player.until("ROUND RESULTS");
    EXPECT_EQ(player.all("Play round").size(), 3u);
}

TEST(TournamentLobby, a_round_whose_line_was_cut_before_the_first_ball_is_still_to_be_played) {
    Entrant player({}, {100});
    player.open();
    player.press("Play Game");
    player.startRound();
    // Here the line is cut right after the start, with no ball drawn. The round isn't counted, and
    // four rows stay open.
    player.server().disconnectEverybody();
    player.until("ROUND RESULTS");
    EXPECT_EQ(player.all("Play round").size(), 4u);
    EXPECT_FALSE(player.sees("NEW!"));
}

TEST(TournamentLobby, a_round_that_is_left_before_its_cards_show_counts_too) {
    for (const bool atTheLastMoment : {false, true}) { // when the selection has gone already
        SCOPED_TRACE(atTheLastMoment);
        Entrant player;
        player.open();
        player.press("Play Game");
        player.until("Seconds");
        player.tap(art::dailyTour["dt_1card"]);
        auto& room = player.server().tournamentRoom();
        // The server must hold the cards before the round is started; otherwise the player would
        // have no part in it, and there would be nothing to count.
        player.until([&] { return room.hasCards(player.account().uid()); });
        player.wait(2s);
        room.startNow();
        player.until([&] { return room.running(); });
        player.wait(100ms);
        // With this answer dropped, the game has to count the round it left without hearing of it
        // from the server.
        player.server().mishap("fetchData", {Mishap::drop});
        player.press("MENU");
        // The second case taps while the menu is open and the screen has already changed beneath
        // it, a moment later than the first.
        if (atTheLastMoment) player.until([] { return ::player().getScreen() == "mainmenu"; });
        player.press("Return to cities");
        player.until("4 free rounds left", 30s);
        EXPECT_TRUE(player.inTournament());
        player.tap(art::dailyTour["closeup"]);
        player.until([&] { return player.sees(art::mainmenu["playup"]); }, 2s);
    }
}

TEST(TournamentLobby, a_round_keeps_the_others_scores_though_the_game_enters_again_meanwhile) {
    Entrant player({}, {100, 200});
    player.open();
    player.press("Play Game");
    player.startRound();
    // Entering again in the middle of a round brings the day's data anew. The round's 300 must
    // still be added behind the two earlier scores, in the game's copy and in the server's.
    connection().enterAgain(); // as after a lost answer
    player.wait(1s);
    player.endRound(300);
    EXPECT_EQ(::player().getDailyTourData()["coins"], Record({100, 200, 300}));
    EXPECT_EQ(player.account().tournament()["coins"], Record({100, 200, 300}));
}

TEST(TournamentLobby, a_round_that_is_left_keeps_its_place_though_the_server_told_nothing_of_it) {
    Entrant player({}, {100, 200});
    player.open();
    player.press("Play Game");
    player.startRound();
    // The game learns nothing from the server about the round it leaves. It must enter a zero by
    // itself, so that the next score lands in fourth place: 100, 200, 0, 300.
    player.server().mishap("fetchData", {Mishap::drop});
    player.leaveRound();
    player.startRound();
    player.endRound(300);
    EXPECT_EQ(::player().getDailyTourData()["coins"], Record({100, 200, 0, 300}));
    EXPECT_EQ(player.account().tournament()["coins"], Record({100, 200, 0, 300}));
}

TEST(TournamentLobby, a_round_of_which_no_word_arrived_keeps_its_place) {
    Entrant player({}, {100, 200});
    player.open();
    // The server's account is changed behind the game's back: it has three rounds while the game
    // still knows of two. The score that follows has to end up fourth in the game as well.
    player.account().tournament().update({{"coins", {100, 200, 0}}, {"userGamePlayed", 3}});
    player.press("Play Game");
    player.startRound();
    player.endRound(300);
    EXPECT_EQ(::player().getDailyTourData()["coins"], Record({100, 200, 0, 300}));
}

TEST(TournamentLobby, who_gets_no_cards_reads_that_all_rounds_are_played) {
    Entrant player({}, {100, 200, 300, 400});
    // The game still believes that one round is left and offers to play it. The server has five
    // and gives no cards, so the window must come back with none left.
    player.account().tournament().update({{"coins", {100, 200, 300, 400, 500}}, {"userGamePlayed", 5}}); // and no word arrived
    player.open();
    player.press("Play Game");
    player.until(counted("Seconds", 9));
    player.tap(art::dailyTour["dt_1card"]);
    player.until([&] { return player.inTournament(); });
    player.wait(1s);
    EXPECT_EQ(::player().getDTRoundsLeft(), 0);
    EXPECT_FALSE(player.sees("Play Game"));
}

TEST(TournamentLobby, the_side_menu_leads_out_of_the_results) {
    Entrant player;
    player.open();
    player.press("Play Game");
    player.startRound();
    ::player().getDailyTourData()["playerCount"] = 318;
    // The count of players was put into the game's own data during the round; the results have to
    // show that number.
    player.endRound(100);
    EXPECT_TRUE(player.sees("318")) << "players";
    player.tap("MENU");
    player.wait(500ms);
    player.tap("Return to cities");
    player.wait(1s);
    EXPECT_FALSE(player.sees("ROUND RESULTS"));
    ASSERT_TRUE(player.inTournament());
    // Leaving the results by the menu must not ask for another seat, so the one request is still
    // that of the round just played.
    EXPECT_EQ(player.asked("playTournament"), 1);
    player.press("Play Game");
    player.until("Seconds");
}

TEST(TournamentLobby, closes_before_midnight_and_opens_for_the_next_day) {
    Entrant player({}, {100, 200});
    // 250 seconds show as 00:04:10. After 68 of them 182 are left and the lobby is still open;
    // three more bring it to 179, below three minutes, and it closes.
    player.nearMidnight(250s);
    player.open();
    EXPECT_TRUE(player.sees("00:04:"));
    player.pass(68s);
    EXPECT_TRUE(player.sees("00:03:") && player.sees("Play Game"));
    player.pass(3s);
    EXPECT_TRUE(player.sees("00:02:"));
    EXPECT_THAT(player.texts(), IsSupersetOf({"Currently Closed", "Calculating the Results!"}));
    player.press("Previous day result");
    // While the results are being worked out, the button must not send a request.
    EXPECT_EQ(player.asked("getPreviousData"), 0);

    player.server().mishap("fetchData", {Mishap::refuse});
    // 235 seconds carry the clock almost a minute past midnight. The countdown stops at zero, and
    // the game holds back its request for the new day until then.
    player.pass(235s);
    EXPECT_TRUE(player.sees("00:00:00"));
    EXPECT_EQ(player.asked("fetchData"), 0);
    player.until("5 free rounds left", 30s); // at the second try
    EXPECT_TRUE(player.sees("23:58:"));

    // The question about the prize gets no answer. The selection opens all the same, and the flag
    // stays set, so the next "Play Game" asks again.
    player.server().mishap("getWinningReward", {Mishap::drop});
    player.press("Play Game");
    player.until("Seconds", 15s);
    player.tap(art::cardSelection["Close_up"]);
    EXPECT_TRUE(::player().getDT24Done()) << "it is asked for again";
    player.press("Play Game");
    EXPECT_FALSE(::player().getDT24Done());
    // The prize belongs to the day before, with its 100 and 200.
    collect(player, "300");
    player.until("Seconds");
    player.tap(art::cardSelection["Close_up"]);
    EXPECT_TRUE(player.inTournament());
    // A restart reads everything from the server anew; the collected prize must not come up a
    // second time.
    player.comeBack();
    EXPECT_FALSE(player.sees("CONGRATULATIONS!"));
}

TEST(TournamentLobby, sells_a_set_while_it_fits_into_the_day_and_keeps_it_when_the_store_takes_its_time) {
    Entrant player({}, aWholeSet);
    player.nearMidnight(20min);
    player.open();
    // The store leaves its question open, so the clock can be moved between the tap on the offer
    // and the answer.
    store(player).answer = LocalStore::ask;
    player.tap("Play Again");
    player.until("BUY", 5s);
    // A little over three minutes are left, too few for a set of five rounds. After cancelling,
    // the offer must be gone.
    player.nearMidnight(195s);
    player.wait(1s);
    player.tap("CANCEL");
    player.until("Currently Closed", 5s);
    EXPECT_FALSE(player.sees("$1.99 Play Again!"));

    // The clock goes back to twenty minutes, and the window is closed and opened so that it offers
    // the set again.
    player.nearMidnight(20min);
    player.tap(art::dailyTour["closeup"]);
    player.open();
    player.tap("Play Again");
    player.until("BUY", 5s);
    // The purchase began in time and is completed with twelve minutes left. The rounds are
    // credited, yet playing stays closed for the day.
    player.nearMidnight(12min);
    player.wait(1s);
    player.tap("BUY");
    player.until("5 rounds left", 5s);
    player.wait(1s);
    EXPECT_TRUE(player.sees("Currently Closed")) << "so that none of them is lost";

    player.pass(12min + 5s);
    player.tap(art::dailyTour["closeup"]);
    player.pass(60s);
    // A full day has 86,400 seconds, so a value above 80,000 means that the countdown has been set
    // for the new day.
    EXPECT_GT(::player().getDailyTourTimer(), 80'000) << "the next day comes without the window too";
    player.open();
    // The five bought rounds are carried over and join the five free ones of the new day.
    EXPECT_TRUE(player.sees("10 rounds left"));
}

TEST(TournamentLobby, a_round_over_midnight_is_paid_with_the_day_on_which_it_began) {
    Entrant player({}, {100, 200, 300});
    player.open();
    player.press("Play Game");
    player.startRound();
    // Midnight passes while the round is running. Its 5,000 still join the 600 of the day on which
    // it began.
    player.nearMidnight(2s);
    player.wait(3s);
    player.endRound(5000);
    EXPECT_TRUE(player.sees("5,600"));
    player.press("CONTINUE");
    EXPECT_TRUE(player.sees("Currently Closed"));
    player.pass(60s);
    player.until("5 free rounds left", 5s);
    // After the change of day the game's copy must match the server's in the day's id, the number
    // of rounds and their scores.
    for (const char* name : {"timerId", "userGamePlayed", "coins"})
        EXPECT_EQ(::player().getDailyTourData()[name], player.account().tournament()[name]);
    player.press("Play Game");
    collect(player, "5600");
}

TEST(TournamentLobby, a_round_after_midnight_is_the_first_of_its_day) {
    Entrant player({}, {100, 200});
    player.open();
    player.press("Play Game");
    player.until("Seconds");
    // Midnight passes while the cards are being selected, before the round starts. The round
    // therefore belongs to the new day, whose list holds 50 alone, without the earlier 100 and
    // 200.
    player.nearMidnight(1s);
    player.wait(2s);
    player.startRound();
    player.endRound(50);
    EXPECT_EQ(player.all("50").size(), 2u) << "in its row and in the total";
    player.press("CONTINUE");
    player.until("4 free rounds left", 70s);
    EXPECT_EQ(player.account().tournament()["coins"], Record::array({50}));
}

TEST(TournamentLobby, wakes_up_in_another_week) {
    Entrant player({}, aWholeSet);
    player.open();
    ASSERT_TRUE(player.sees("Play Again"));
    player.engine->suspend();
    // The phone sleeps for seven days, so the offer of the old day must be gone at once, before
    // the server has been heard. The prize for the 1,500 is still paid afterwards.
    player.engine->resume(7 * 24h);
    EXPECT_FALSE(player.sees("Play Again")) << "the next rounds are free";
    player.until("5 free rounds left", 90s);
    player.press("Play Game");
    collect(player, "1500");
}

TEST(TournamentLobby, comes_back_whenever_there_is_no_round) {
    Entrant player;
    ::player().setSHOWDailyTour(0); // as on a new device
    player.tap("MENU");
    player.wait(500ms);
    // The menu opens over the tournament's window, so its entry can be pressed again while that
    // window is there. However often it is pressed, one window must result.
    for (int twice = 0; twice < 2; ++twice) { // MENU stays within reach
        player.press("Daily Tournament");
        player.tap("MENU");
        player.wait(500ms);
    }
    player.press("Daily Tournament");
    EXPECT_EQ(player.all("DAILY TOURNAMENT").size(), 1u);

    // A refused seat leads back to the tournament after a single request, without a further try by
    // itself.
    player.server().mishap("playTournament", {.kind = Mishap::refuse, .refusal = {{"success", false}}});
    player.press("Play Game");
    player.until([&] { return player.asked("playTournament") == 1 && player.inTournament(); }, 5s);

    player.press("Play Game");
    player.until("Seconds");
    // Suspending closes the selection, and the player wakes up in the tournament's window.
    player.engine->suspend();
    player.engine->resume(1s);
    EXPECT_TRUE(player.inTournament());
    player.until("Seconds", 10s); // the selection opens again by itself
    player.tap(art::cardSelection["Close_up"]);
    player.wait(100ms);
    EXPECT_FALSE(player.sees("You unlocked the Daily Tournament"));
    player.tap("MENU");
    player.wait(500ms);
    ASSERT_TRUE(player.sees("Support")) << "MENU has come back over the window";
    player.press("Daily Tournament");

    // Without a line no seat can come. The window must still close, and the game must not believe
    // that it is in a round.
    player.unplug();
    player.wait(500ms);
    player.press("Play Game");
    player.tap(art::dailyTour["closeup"]);
    EXPECT_FALSE(player.inTournament());
    EXPECT_FALSE(::player().getInGame());
}

TEST(TournamentLobby, its_x_does_nothing_under_a_finger_that_the_next_selection_has_overtaken) {
    Entrant player;
    player.open();
    player.press("Play Game");
    player.until("Seconds");
    player.engine->suspend();
    player.engine->resume(1s);
    player.wait(4s);
    // The finger goes down on the X and is held there until the selection opens above it. Lifting
    // it then must not close the tournament beneath; a full tap afterwards does.
    player.engine->press(player.where(art::dailyTour["closeup"]).middle());
    player.until("Seconds", 10s);
    player.engine->lift();
    player.wait(500ms);
    player.tap(art::cardSelection["Close_up"]);
    player.wait(500ms);
    EXPECT_TRUE(player.inTournament());
    player.tap(art::dailyTour["closeup"]);
    player.wait(500ms);
    EXPECT_TRUE(player.sees(art::mainmenu["playup"]));
}

TEST(TournamentLobby, menu_lies_over_its_window_alone) {
    Entrant player;
    // Taps the place where MENU is drawn, so that a window lying above it receives the tap. The
    // entry "Support" tells whether the menu has opened.
    const auto menuOpens = [&] {
        player.tap(player.where("MENU").middle());
        player.wait(500ms);
        return player.sees("Support");
    };
    ASSERT_TRUE(menuOpens());
    player.press("Daily Tournament");
    player.tap(art::dailyTour["info_button"]);
    player.wait(300ms);
    EXPECT_FALSE(menuOpens()) << "the rules cover it";
    player.tap(art::dailyTour["closeup"]);
    player.wait(300ms);
    player.press("Play Game");
    player.startRound();
    // An entrant starts 150 points short of the next level, with 200 of 350. This many daubs carry
    // the player past it, so "Level up!" comes before the results.
    player.server().tournamentRoom().running()->seat(player.account().uid())->daubs = 900;
    player.endRound(100, "Level up!");
    player.wait(1s);
    EXPECT_FALSE(menuOpens()) << "so do the good news of a round";
}

TEST(TournamentLobby, opens_no_cards_over_the_rules) {
    Entrant player;
    player.open();
    player.press("Play Game");
    player.until("Seconds");
    player.sleep(20s); // the seat is given up, and the next one is asked for a little later
    player.wait(500ms);
    player.tap(art::dailyTour["info_button"]);
    // Seven seconds leave time for the next seat to arrive. The cards must not open while the
    // rules are being read.
    player.wait(7s);
    EXPECT_TRUE(player.sees("TOURNAMENT RULES"));
    EXPECT_FALSE(player.sees(art::dailyTour["dt_1card"]));
    player.tap(art::dailyTour["closeup"]);
    player.wait(300ms);

    player.press("Play Game");
    player.until("Select cards, Round will start after");
    player.tap(art::dailyTour["dt_1card"]);
    player.until([&] { return player.server().tournamentRoom().hasCards(player.account().uid()); });
    player.wait(500ms);
    // Once the server has the cards, the request to select some must disappear.
    EXPECT_FALSE(player.sees("Select cards"));
}

TEST(TournamentLobby, answers_again_after_a_countdown_has_overtaken_the_seat) {
    Entrant player;
    player.open();
    // The answer with the seat is lost, but a countdown reaches the game all the same. It has to
    // ask for a seat again within a second, and both windows must still close when tapped.
    player.server().mishap("playTournament", {.kind = Mishap::drop});
    player.press("Play Game");
    player.server().push(player.account().uid(), {{"count", 1}});
    player.until([&] { return player.asked("playTournament") == 2; }, 1s);
    player.tap(art::cardSelection["Close_up"]);
    player.wait(300ms);
    player.tap(art::dailyTour["closeup"]);
    EXPECT_FALSE(player.inTournament());
}

TEST(TournamentLobby, goes_with_the_games_lobby_wherever_it_stands) {
    Entrant player({}, {100, 200});
    // Two buttons with the request behind each, first with a late answer and then with the line
    // cut. The button's caption starts the wait, and the route tells the server which request to
    // disturb.
    const std::tuple<const char*, const char*, Mishap> waits[]{
        {"Previous day result", "getPreviousData", {.kind = Mishap::delay, .seconds = 1}},
        {"Play Game", "playTournament", {.kind = Mishap::delay, .seconds = 1}},
        {"Previous day result", "getPreviousData", {Mishap::cut}},
        {"Play Game", "playTournament", {Mishap::cut}}};
    for (const auto& [button, route, mishap] : waits) {
        player.open();
        player.server().mishap(route, mishap);
        player.tap(button);
        // The delayed answers take a second, so after 300ms they are still on their way when the
        // game leaves for its lobby.
        player.wait(300ms);
        if (mishap.kind == Mishap::cut)
            player.until([&] { return player.pass(11s), player.inTournament() || player.sees(art::mainmenu["playup"]); });
        // The game is sent to its lobby from outside, past the window's own buttons. Whatever was
        // waiting has to end with it and must not open a window there later.
        config.ui.loadingScene(true);
        player.toLobby();
        player.wait(3s);
        EXPECT_FALSE(player.inTournament() || player.sees("PREVIOUS RESULT") || player.sees("CARD SELECTION")) << route;
    }
    player.open();
    // Two of the five rounds were played at the start; the attempts that got no further than
    // waiting have cost none.
    EXPECT_TRUE(player.sees("3 free rounds left"));
}
