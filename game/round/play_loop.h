// The way from the lobby into the rounds and back.
//
// A press on PLAY makes the loop. The card selection gets it as its listener and hands it on to the round, whose results
// call it after the last popup. Each time it hears what has happened, and decides what comes next.
//
//   listener({PlayStep::turnedBack});
//   listener({PlayStep::wantsCards, chosen}); // the same as before
#pragma once
#include <functional>

// Cards as the player has chosen them.
struct CardChoice {
    int count = 0; // none yet
    int tier = 1;  // the stake
    int price = 0; // that their button said
    explicit operator bool() const { return count > 0; }
};

struct PlayStep {
    enum Reason {
        // No round has been played.
        wantsCards, // PLAY was pressed, or what stood between the player and the cards is over: a card selection
        resumed,    // the game is back from the background: a card selection, unless the player has turned to something else
        turnedBack, // by the side menu, or because there were no cards: the lobby

        // A round is over.
        nextRound,   // first a building, if one can be paid for, or an ad; then the next card selection
        staysInCity, // by choice, or because the round broke off: the lobby
        newCity,     // it was chosen: the lobby, which goes there
    };
    Reason reason;
    CardChoice autoBuy = {}; // the card selection buys them again as soon as it has joined its room

    bool afterRound() const { return reason >= nextRound; }
    bool toLobby() const { return reason == turnedBack || reason == staysInCity || reason == newCity; }
};

using PlayLoop = std::function<void(PlayStep)>;
