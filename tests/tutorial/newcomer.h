// A new player, who taps only what a hint points at.
#pragma once
#include "game/kit/texture_manager.h"
#include "game/shell/translations.h"
#include "game/state/player.h"
#include "tests/support/player.h"

// Plays a new player's first ten minutes one step at a time, so that a test can stop anywhere on
// the way. goOnTo() calls leave() for each step up to the goal; leave() makes the touches that
// lead on and mostly waits for the sign of the next step. Steps are compared by their order, so
// that order has to match the game's. The round is steered from the server's side, where the
// numbers to call and an item to build with are set, while the daubing goes through the screen.
struct Newcomer : Player {
    // Where the first ten minutes wait for the player.
    enum Step {
        welcomeBonus,
        greeting,
        buildModePanel,
        play,
        cards,
        patterns,
        shadowCard,
        powerUp,
        bingo,
        rewards,
        firstBuilding,
        buildMode
    };

    // The comma sets the flag before the base class receives the options, whatever the caller had
    // put there.
    explicit Newcomer(PlayerOptions options = {}) : Player((options.newcomer = true, options)) {
        toLobby();
        untilSaid("Welcome Bonus");
        wait(1s);
    }

    // step already holds the next step while leave() works on the old one. A goal that is reached
    // or passed does nothing.
    void goOnTo(Step goal) {
        while (step < goal) leave(std::exchange(step, static_cast<Step>(step + 1)));
    }
    Step step = welcomeBonus;

    bool reads(std::string_view english) const { return sees(translated(english)); }
    void untilSaid(std::string_view english) { until(translated(english)); }
    void untilShown(const Frame& picture) {
        until([&] { return sees(picture); });
    }
    void tapAnywhere() { tap(Point{screen().middle().x, 300}); }
    server::Room& room() { return server().cityRoom(::player().getActiveCity()); }
    // Needs a running round with the player in it.
    server::Card& card() { return room().running()->seat(::player().getLocalID())->cards[0]; }

    void turnPage() {
        engine->press(screen().middle());
        engine->step();
        // Drags up the first time and down the next, so a second call brings back the page it
        // began with. The frames in between let the game see press, move and lift one after the
        // other.
        engine->moveFinger(screen().middle() + Point{0, (turned = !turned) ? -200.0f : 200.0f});
        engine->step();
        engine->lift();
        wait(400ms);
    }

    // The next numbers of the first card's first column.
    void daub(int count) {
        for (; count > 0; --count) {
            // The count goes on across calls: three numbers at the shadow card and two at the
            // power-up use up the five that were called.
            const int number = card().numbers[daubed++];
            // A number can be daubed only once the server has called it.
            until([&] { return room().running()->called(number); });
            wait(700ms);
            tapCell(number);
        }
    }

    // With five numbers to a column, 14 is the last of the third one (10 to 14), and the button
    // lies 125 below it.
    void callBingo() { tapCell(card().numbers[14], {0, 125}); } // under the middle column

    void sitOutRound() { // the others play the rest of it
        server().pace = 30;
        until([&] { return !room().running(); }, 600s);
        // Back to normal speed, or all that follows would run thirty times as fast.
        server().pace = 1;
    }

    // Whatever leads on from the rewards and their popups.
    void tapOn() {
        // Doesn't return, so a popup below can be answered in the same call.
        if (sees(art::game["fastforword_off"])) tap(art::game["fastforword_off"]);
        for (const char* way : {"LATER", "Collect", "Continue"})
            if (const auto found = all(translated(way)); !found.empty()) return tap(found.back()->bounds().middle());
    }

private:
    void tapCell(int number, Point beside = {}) { // of the first card
        // The same number can stand in several places; size and the left half of the screen single
        // out the cell on the first card.
        for (const auto& text : all(std::to_string(number)))
            if (text->size() > 48 && text->bounds().middle().x < screen().middle().x) tap(text->bounds().middle() + beside);
    }
    void leave(Step left) {
        switch (left) {
        case welcomeBonus: tap(translated("Collect")); return untilSaid("Hey there! I am Wexley. Welcome to {game}");
        case greeting:
            // A touch may merely complete a line, so there are more touches than lines, and they
            // stop as soon as the panel is there.
            for (int taps = 0; taps < 8 && !reads("Go Play"); ++taps) tapAnywhere();
            return untilSaid("Go Play");
        case buildModePanel: return tap(translated("Go Play"));
        case play:
            tap(art::mainmenu["playup"]);
            untilShown(art::tutorial["hint_card"]);
            return wait(500ms);
        case cards: tap(art::cardSelection["4card"]); return untilShown(art::tutorial["bingopatterns"]);
        case patterns:
            tap(art::tutorial["bingopatterns"]);
            room().startNow();
            // The round has to exist before the next lines reach into it.
            until([&] { return room().running() != nullptr; });
            // The first five numbers are the whole first column, enough for a bingo.
            room().running()->callNext({card().numbers.begin(), card().numbers.begin() + 5});
            card().chests.insert(card().numbers[0]); // an item to build with
            untilSaid("Go!");
            wait(2s);
            // If the hint is neither on display nor already seen, the shadow card is on the other
            // page.
            if (!sees(art::tutorial["hint_shadowcard"]) && !::player().getTutorial("shadowCard")) turnPage();
            return;
        case shadowCard:
            until([&] { return !sees(art::tutorial["hint_shadowcard"]); }, 5s);
            // The first card has to be in view again before its numbers can be tapped.
            if (turned) turnPage();
            daub(3);
            return untilShown(art::tutorial["hint_powerup"]);
        case powerUp: daub(2); return untilShown(art::tutorial["bingoeffect"]);
        case bingo:
            callBingo();
            wait(1s);
            sitOutRound();
            return untilShown(art::game["fastforword_off"]);
        // The false after the comma keeps the wait going: each look taps on once more until Wexley
        // speaks.
        case rewards: return until([&] { return reads("Cool! You have enough") || (tapOn(), false); });
        case firstBuilding:
            untilSaid("button to start building");
            // Second from the end, so at least two such texts have to be there.
            tap(all(translated("Build")).rbegin()[1]->bounds().middle()); // the last one is the picture in his line
            return untilShown(art::cityBuild["backtocities_up"]);
        case buildMode: return;
        }
    }
    size_t daubed = 0;
    bool turned = false;
};
