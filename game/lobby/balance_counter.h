// A balance on its plate: the number, and a plus that leads into the shop. The top bar has three of them, build mode has one
// for cash, and a count-up lays a copy over the one that it counts.
#pragma once
#include "engine/task.h"
#include "game/kit/new_button.h"

#include <cstdint>
#include <functional>
#include <string_view>

enum class Balance { none, tokens, cash, powerUps }; // as server and screens number the kinds of rewards

class BalanceCounter {
public:
    BalanceCounter() = default; // shows nothing, and whatever is done to it has no effect
    BalanceCounter(Group& parent, Balance balance, Point at, std::function<void()> openShop = {}); // no plus without a shop
    BalanceCounter copy(Group& parent) const; // over this one; it can't be touched

    Point place() const;        // its middle, on the stage: where rewards fly to
    int64_t shown() const;      // the number that stands on it
    void write(int64_t amount); // ahead of the player's state: TopMenu::updateData() writes what the state holds

    Balance balance = Balance::none;
    Ref<Group> view; // its origin is the middle of the plate
    Ref<Text> number;
    Ref<NewButton> plus;
};

std::string_view shopTab(Balance balance);

// Runs the number on by the amount, with the sound of the balance.
Task countUp(BalanceCounter counter, int64_t amount);
