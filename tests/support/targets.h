// What a finger can reach on the screen that shows.
#pragma once
#include "engine/widgets.h"

struct Targets {
    std::vector<Ref<>> buttons;
    std::vector<Ref<>> texts;
    std::vector<Ref<TextField>> fields;
    std::vector<Ref<Image>> pictures;
    bool veiled = false; // a window is open
    bool play = false;   // the lobby's button is on the screen, and not slid away
    bool naming = false; // a name is asked for, perhaps under another window

    Ref<> button(std::string_view label) const; // the frontmost that says exactly this
    Ref<> button(const Frame& picture) const;

private:
    friend Targets targets();
    void collect(Group& group);
};
Targets targets();

Point nearestToTheCorner(const std::vector<Ref<>>& buttons); // where windows close
