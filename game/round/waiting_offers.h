// What a player with cards can do until the round starts: turn the power-up wheel, or take an offer. One of them opens for
// every purchase of cards, in turn.
#pragma once
#include "engine/display.h"
#include "engine/task.h"

#include <functional>
#include <memory>

class WaitingOffers {
public:
    class Window {
    public:
        virtual ~Window() = default;                // closes it
        virtual bool busy() const { return false; } // a video of it plays: it can't be closed now
    };
    struct Answers {
        std::function<void()> leave;    // the player has taken it: this round starts without them
        std::function<void()> gone;     // it covers everything, or has given a boost: the screen underneath is no longer needed
        std::function<void()> finished; // and back to the cards
    };
    using Opener = std::function<std::shared_ptr<Window>(Ref<Group> parent, Answers answers)>;
    // Its room puts it in. Without one the player just waits.
    static inline Opener wheel;

    WaitingOffers(Ref<Group> parent, Answers answers) : parent(parent), answers(std::move(answers)) {}
    ~WaitingOffers() { close(); }

    void openNext();
    void close();
    bool isBusy() const { return taken || (window && window->busy()); }
    bool dims() const { return bool(dim); } // the screen

private:
    Task runOutOffer();
    Task introduceWheel();
    void open(const Opener& opener);

    Ref<Group> parent, notice;
    Ref<Shape> dim;
    Answers answers;
    std::shared_ptr<Window> window;
    bool taken = false; // the player has left the room for the offer: only its end leads on
    Scope scope;
};
