// As much as the busiest moment of a round shows: 1,500 objects, 60 of them moving, 40 texts, two masks.
#pragma once
#include "engine/engine.h"

class BusyScene {
public:
    explicit BusyScene(Engine& engine);

private:
    void swing(const Ref<>& object, float by);
    Picture sheet;
};
