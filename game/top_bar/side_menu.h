// The panel behind MENU: who the player is, the game's sounds, support and language. During a card selection or a round it
// offers the way back to the cities. It stands while it is open, and is built anew every time.
#pragma once
#include "game/kit/new_button.h"
#include "game/top_bar/portrait.h"

#include <array>
#include <optional>

struct SideMenuActions {
    std::function<void()> openProfile;
    std::function<void()> closing; // by its own button
    std::function<void()> closed;  // it has slid away; may destroy it

    std::function<void()> openDailyTournament = {}, changeLanguage = {}, returnToCities = {}; // what is missing isn't offered
};

class SideMenu {
public:
    SideMenu(const Ref<Group>& host, SideMenuActions actions); // slides in, above all else there
    ~SideMenu();
    void toFront() { veil->toFront(), panel->toFront(); }

private:
    void addHeader(float width);
    void addRows();
    Ref<NewButton> addRow(const std::string& frame, const std::string& words, std::function<void()> action, float taken = 0);
    void addSwitch(size_t sound);
    void turn(size_t sound, bool on);
    void leave();

    const SideMenuActions actions;
    Ref<Shape> veil;
    Ref<Group> panel;
    std::optional<Portrait> portrait;
    std::array<Ref<Button>, 3> switches;
    float nextRow; // in parts of the screen's height
    Scope scope;
};
