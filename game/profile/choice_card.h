// The card on which an avatar, a frame or a style of daubs stands. Its foot tells what the player can do with it.
#pragma once
#include "engine/widgets.h"

enum class Standing { none, locked, onOffer, owned, chosen };

class ChoiceCard {
public:
    struct Look { // frames of the profile's sheet
        std::string_view card, lockedCard, lockedPlate;
        std::string_view selectUp = "selectup", selectDown = "selectdown";
        float captions = 35; // their size
    };
    struct Actions {
        std::function<void()> select, buy;
    };
    ChoiceCard(Group& cell, const Look& look, Actions actions);

    // For a card with a band: its name, and while it is locked the way to earn it.
    void label(std::string_view name, std::string_view earnedBy) const;
    void labelLock(std::string_view name) const; // for one without: the name is on the lock's plate

    void show(Standing standing) const { show(standing, standing != Standing::locked); }
    void show(Standing standing, bool bright) const;

    Ref<Group> picture;

private:
    Ref<Group> view, lock;
    Ref<> glow, card, lockedCard, select, buy, tick;
    float foot;
};
