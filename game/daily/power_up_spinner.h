// The fortune wheel: a spin for money wins power-ups. The prize is the player's with the purchase; the wheel only shows it.
#pragma once
#include "game/connection/goods.h"
#include "game/daily/prize_wheel.h"
#include "game/daily/wheel_tiers.h"
#include "game/kit/popup.h"

struct SpinnerOptions {
    bool embedded = false; // smaller, over a screen that stays alive, and for one spin; else a window that offers spin after spin
    bool free = false;     // the first spin costs nothing, and can't be declined
    bool tiers = false;    // with the day's tiers around it
    std::function<void()> onSpinStart = [] {}; // before anything is paid
};

class PowerUpSpinner : Popup {
public:
    // True: a spin has come to its end, well or not. False: the player has closed the wheel.
    static Async<bool> spinnerTab(Ref<Group> host, SpinnerOptions options);

private:
    PowerUpSpinner(const Ref<Group>& host, SpinnerOptions options);
    Async<bool> visit();
    Async<Goods> spin(PrizeWheel& wheel);
    void flashBoosts(const Record& boosts);

    SpinnerOptions options;
    std::optional<WheelTiers> tiers;
    Later<bool> wanted; // a spin; false: to close it
};
