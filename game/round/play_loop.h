// The way from the lobby into the rounds and back.
//
// A press on PLAY makes the loop. The card selection gets it as its listener and hands it on to the round, whose results
// call it after the last popup. Each time it decides what comes next: the city's building screen, an ad, the next card
// selection, or the lobby.
//
//   listener({.dontCreate = true, .first = true});       // the cards could not be bought: back to the lobby
//   listener({.dontCreate = stay, .scroll = newCity});   // the round is over
#pragma once
#include <functional>

struct PlayStep {
    bool dontCreate = false; // back to the lobby instead of the next card selection
    bool scroll = false;     // the player chose the new city: back to the lobby, which goes there
    int autoBuy = 0;         // the next card selection buys so many cards as soon as it has joined its room
    bool first = false;      // not from a round's end: then neither the tutorial's building step nor building are due
    bool unasked = false;    // after a break, out of the lobby: only if the player hasn't turned to something else meanwhile
};

using PlayLoop = std::function<void(PlayStep)>;
