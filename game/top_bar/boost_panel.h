// The four boosts at the right end of the top bar: lit while they run, grey otherwise.
#pragma once
#include "base/task.h"
#include "game/kit/new_button.h"

#include <array>
#include <functional>
#include <string_view>

class BoostPanel {
public:
    BoostPanel(Group& parent, Point at, std::function<void()> openShop);
    Point place(std::string_view boost) const;                  // of a light, such as "double_xp", or of the whole panel
    void hide(std::string_view boost);                          // its light, until the next look
    void flash(std::string_view boost, Ref<Group> window = {}); // once, a light or the whole panel; in a window that covers it

private:
    void look(); // at the boosts' times
    Scope scope;
    Ref<Group> view;
    struct Light {
        Ref<Image> lit, grey;
        void set(bool on) { lit->visible = on, grey->visible = !on; }
    };
    std::array<Light, 4> lights; // in the order of rules::boosts
};
