// The chest that opens once a day, before the free spin: tokens and cash, and power-ups for a VIP.
#pragma once
#include "game/kit/new_button.h"
#include "game/kit/popup.h"
#include "game/state/gain.h"

#include <map>

class DailyReward : Popup {
public:
    static Async<bool> rewardTab(Ref<Group> host); // true: it was collected, and the wheel is next

private:
    explicit DailyReward(const Ref<Group>& host);
    Task open();
    void addAmount(Balance balance, Point at, std::string_view label);
    Async<bool> collect();

    const bool vip;
    Amounts amounts;
    std::map<Balance, Ref<>> rows;
    Ref<NewButton> collectBtn, closeBtn;
    Later<bool> wanted; // false: the player closes it
};
