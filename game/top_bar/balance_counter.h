// A balance on its plate: the number, and a plus that leads into the shop. The top bar has three of them, build mode has one
// for cash, and a count-up lays a copy over the one that it counts.
//
// Nobody writes its number. It follows the player's state, less the gains that wait to be shown.
#pragma once
#include "base/task.h"
#include "game/kit/new_button.h"
#include "game/state/gain.h"

#include <cstdint>
#include <functional>
#include <string_view>

class BalanceCounter {
public:
    BalanceCounter() = default; // shows nothing, and whatever is done to it has no effect
    BalanceCounter(Group& parent, Balance balance, Point at, std::function<void()> openShop);
    BalanceCounter copy(Group& parent) const; // at its place; it can't be touched

    Point place() const;   // its middle on the stage, also while it is slid away: where rewards fly to
    Point below() const;   // the same for words under it, clear of its strips
    int64_t shown() const; // the number that stands on it

    Balance balance = Balance::none;
    Ref<Group> view;   // its origin is the middle of the plate
    Ref<Group> strips; // behind the plate; they come out below it now and then
    Ref<Text> number;
    Ref<NewButton> plus;

private:
    Point home{};
};

std::string_view shopTab(Balance balance);

// A plate that leads into the shop, and its plus. A finger that has moved on the plate wanted something else; on the plus it
// didn't.
Ref<NewButton> shopPlate(Group& parent, const Frame& plate, const std::function<void()>& openShop);

// Releases the gain of one balance step by step, with its sound: every counter of that balance runs on.
Task countUp(Gain gain, Balance balance);
