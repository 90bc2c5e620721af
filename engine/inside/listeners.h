// Who wants to hear of touches on an object.
#pragma once
#include "engine/display.h"

struct Listener {
    TouchListener call;
    bool dropped = false; // it may be waiting for its turn in a delivery
};

struct Object::Listeners {
    std::vector<std::shared_ptr<Listener>> touch, tap;
    ~Listeners() {
        for (auto* list : {&touch, &tap})
            for (auto& listener : *list) listener->dropped = true;
    }
};
