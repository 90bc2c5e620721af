// A player in the lobby of the daily tournament.
#pragma once
#include "game/shell/plural.h"
#include "tests/quests/tasks.h"

#include <numeric>

struct Entrant : Player {
    // The rounds are written into the server's account, after which the game is restarted to read
    // them. {100, 200} becomes two games played and 300 coins; the three fields have to agree.
    explicit Entrant(PlayerOptions options = {}, std::vector<int> roundsPlayed = {}) : Player(std::move(options)) {
        toLobby();
        account().profile().update({{"level", 3}, {"cities", 2}, {"experience", 200}, {"minXp", 200}, {"maxXp", 350}});
        account().tournament().update({{"coins", roundsPlayed},
                                       {"userGamePlayed", roundsPlayed.size()},
                                       {"usersCoins", std::accumulate(roundsPlayed.begin(), roundsPlayed.end(), 0)}});
        comeBack();
    }
    // The flags are set again after each restart and before the lobby is entered. The clock is
    // moved first, so the game already starts at the later time.
    void comeBack(Millis later = 0ms) { // the game starts anew
        engine->clock.setUtc(engine->clock.utc() + static_cast<double>(later / 1s));
        restart();
        ::player().setSHOWDailyChallenge(1);
        ::player().setSHOWDailyTour(1);
        toLobby();
        wait(3s);
    }
    void open() {
        tap(translated("Daily Tournament_1") + "\n" + translated("Daily Tournament_2"));
        wait(300ms);
    }
    void press(const std::string& english) {
        tap(translated(english));
        wait(300ms);
    }
    bool inTournament() const { return sees(art::dailyTour["tournament_base"]); }
    // The clock moves by the difference, in either direction: with an hour left and 250s asked
    // for, it goes 3350 seconds forward. The game keeps a countdown of its own, which is set to
    // match.
    void nearMidnight(Millis left) { // for the server and for the game
        engine->clock.setUtc(engine->clock.utc() + static_cast<double>(server().now().msToEndOfDay() - left.count()) / 1000);
        ::player().setDailyTourTimer(left / 1s);
    }
    // Time passes in steps of a second instead of one leap, so whatever counts by the second gets
    // its turns. A rest below a second still takes a full step.
    void pass(Millis time) {
        for (; time > 0ms; time -= 1s) engine->step(1s);
    }

    // ---- from the card selection on
    void startRound() {
        // Expects the card selection to be open or on its way. The round is started by hand once
        // the server holds this player's cards, as it would otherwise begin without them.
        auto& room = server().tournamentRoom();
        until(counted("Seconds", 9));
        tap(art::dailyTour["dt_1card"]);
        until([&] { return room.hasCards(account().uid()); });
        room.startNow();
        until(translated("Ready!"));
    }
    void endRound(int cash, const std::string& upTo = "ROUND RESULTS") {
        // Needs a running round with this player in it. The score is set directly, the server runs
        // at fifty times its pace until the round is over, and the normal pace is restored before
        // the results are passed.
        server().tournamentRoom().running()->seat(account().uid())->cashDaubed = cash;
        server().pace = 50;
        until([&] { return !server().tournamentRoom().running(); });
        server().pace = 1;
        pastTheResults(*this, upTo);
    }
    void leaveRound() { // by the side menu, and on from its results
        wait(3s);
        tap("MENU");
        wait(500ms);
        tap("Return to cities");
        until("ROUND RESULTS");
        wait(1s);
        press("CONTINUE");
    }
};
