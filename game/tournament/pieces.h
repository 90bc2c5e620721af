// What the windows of the tournament have in common. Their panels are of one size; places count from the panel's middle.
#pragma once
#include "base/record.h"
#include "game/kit/name_resolver.h"
#include "game/kit/new_button.h"
#include "game/kit/popup.h"

namespace tournament {
inline constexpr Color gold = rgb(0xFFE45C);

void addTitle(Popup& window, const char* words); // and the close button
Ref<Shape> plate(Group& parent, Point at, float width, float height);

// White words with an outline, as large as their room allows.
struct Words {
    float x = 0, y = 0, size = 40, room = 0;
    Color color = white;
    Point anchor = centre;
};
Ref<Text> label(Group& parent, std::string_view english, const Words& how);
Ref<Text> value(Group& parent, std::string_view asItStands, const Words& how);

// Of the panels' width: "green_button", "blue_button" ...
Ref<NewButton> wideButton(Group& parent, const std::string& look, Point at, const char* words, std::function<void()> action);
Ref<NewButton> lockedButton(Group& parent, Point at, const char* words = ""); // grey; it does nothing

// A player's picture in its ring. Picture and frame may come later, in any order.
class Face {
public:
    Face(Group& parent, Point at, float size, std::string_view mask, bool vip);
    void setPicture(const Frame& picture) const;
    void setFrame(const Frame& frame) const;
    Ref<Group> view;

private:
    Ref<Group> masked, ring;
    float size;
};

// What the player holds, for events.
Record holdings();

// One more set of rounds, for money. The screen waits meanwhile; the ring turns on the pressed button.
Async<bool> buyTour(Ref<> button);
} // namespace tournament
