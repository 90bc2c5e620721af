// What a player with cards can do until the round starts: turn the power-up wheel, or take an offer. One of them has its turn
// with every purchase of cards, and opens unless enough has come that nobody asked for.
#pragma once
#include "base/task.h"
#include "engine/display.h"

#include <functional>

class WaitingOffers {
public:
    struct Answers {
        std::function<void()> leave;    // the player has taken it: this round starts without them
        std::function<void()> gone;     // it covers everything, or has given a boost: the screen underneath is no longer needed
        std::function<void()> finished; // and back to the cards
    };

    WaitingOffers(Ref<Group> parent, Answers answers) : parent(parent), answers(std::move(answers)) {}
    ~WaitingOffers();

    enum class Turn { wheel, popup };
    static Turn takeTurn();                 // it passes also when there is no time left to open anything
    void openNext(Millis left);             // until the round
    bool dims() const { return bool(dim); } // the screen

private:
    Task runOutOffer();
    Task introduceWheel();
    Task turnWheel();

    Ref<Group> parent, notice;
    Ref<Shape> dim;
    Answers answers;
    Scope scope;
};
