// Eight cards at once: who may play them, and the offer to unlock them before their time.
#pragma once
#include "game/kit/animation.h"
#include "game/kit/new_button.h"
#include "game/kit/popup.h"

// What this player has of eight cards today.
struct EightCards {
    static constexpr int farLevel = 50; // without a level from the key file
    static int level();                 // that opens them
    static EightCards today();
    static void useUp(size_t cards); // of a round that has begun: eight take the free game with them

    bool open = false;
    bool freeGame = false; // the next eight cost nothing
    bool vipGame = false;  // because a VIP plays them once a day
    int tier = 1;          // of free cards
};

class EightCardOffer {
public:
    // Told unlocked at the purchase, and done when the player has seen the congratulations.
    EightCardOffer(Ref<Group> host, std::function<void()> unlocked, std::function<void()> done);
    ~EightCardOffer() { popup->close(); }
    EightCardOffer(const EightCardOffer&) = delete;

    // The player is at the store, or reads what he has bought: a card selection underneath stays, also when the game was away.
    bool isUnderWay() const { return underWay && popup->isOpen(); }

private:
    void open();
    Ref<Text> line(const char* words, float y, float size, Color color = white);
    void buy();
    void congratulate();

    const Ref<Group> host;
    std::function<void()> unlocked, done;
    std::shared_ptr<Popup> popup;
    Ref<NewButton> unlock;
    bool underWay = false;
};
