// A number that runs to its new value before the player's eyes.
#pragma once
#include "base/task.h"
#include "engine/display.h"

#include <cstdint>

struct CountUp {
    int64_t from = 0, to = 0;
    Millis time = 800ms;
    std::string before = {}, after = {}; // words around the number
};

// Ends with exactly the last value, also when the text is gone by then.
Task countUp(Ref<Text> text, CountUp how);
