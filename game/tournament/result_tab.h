// After the last round that the player owns today: the score, and the offer of five more.
#pragma once
#include "game/kit/new_button.h"
#include "game/kit/popup.h"

class ResultTab : Popup {
public:
    static Async<bool> show(Ref<Group> host); // true: the player leaves the tournament

private:
    explicit ResultTab(const Ref<Group>& host);
    void watchTheDay();
    Task buy();

    Ref<NewButton> greenButton, lockedButton2;
    bool leaving = false;
};
