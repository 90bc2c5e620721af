// What comes although the player has neither opened nor earned it: offers, wheels, ads, a question. All of it together has one
// ration: at most one thing between two rounds, and in two of three such pauses none.
//
//   if (!player().mayCome(Uninvited::wheel)) return;
//   player().nowComes(Uninvited::wheel);
#pragma once
#include "game/state/days.h"

enum class Uninvited { offer, ad, removeAds, wheel, rating };

class Ration {
public:
    Ration(const Outside& outside, const Days& days) : preferences(outside.preferences), days(days) {}

    bool mayCome(Uninvited what) const;
    void nowComes(Uninvited what); // it shows

private:
    Preferences& preferences;
    const Days& days;
};
