// The tutorial's speech bubbles. Touches go through them.
#pragma once
#include "base/task.h"
#include "engine/display.h"

#include <array>
#include <vector>

struct BubbleOptions {
    std::string_view frame; // of the tutorial's sheet
    Point at;
    std::vector<std::string_view> lines = {};
    float size = 35, apart = 40;
    std::array<float, 2> factors = {1, 1}; // of the first line and of the others, in the player's language
    Point words = {};                      // the middle of the lines, from the bubble's: the tail takes its room
    float room = 0;                        // for a line; 0: what the bubble has beside that shift
    bool flowing = false;                  // the lines are sentences, which break where the room ends
};
Ref<Group> bubble(Group& parent, const BubbleOptions& options);
void addLines(Group& bubble, const BubbleOptions& options); // beside those that it has

void wiggle(const Ref<>& bubble, float rest = 1); // once in a while, as long as it stands

Ref<> pointingHand(Group& parent, Point at); // it knocks twice, again and again
