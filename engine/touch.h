// Touches and taps as objects hear them.
#pragma once
#include "base/geometry.h"

#include <functional>

class Object;
template <class T> class Ref;

struct Touch {
    enum Phase { began, moved, ended, cancelled };
    Phase phase = began;
    float x = 0, y = 0;           // on the stage
    float startX = 0, startY = 0; // where the finger came down
    Object* target = nullptr;     // whose listener runs
};

// True: the touch is taken, nobody behind hears this event.
using TouchListener = std::function<bool(const Touch&)>;
