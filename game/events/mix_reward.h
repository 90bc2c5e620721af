// What a mix of two potions has brought, on its way from the cauldron into the top bar. One kind shows, whatever else came.
#pragma once
#include "base/record.h"
#include "base/task.h"
#include "engine/display.h"
#include "game/state/gain.h"

#include <memory>

class DiceAnimationClass;

class MixReward {
public:
    // Takes its share out of the reply's gain; what is left there is the level-up's.
    MixReward(Ref<Group> host, const Record& reply, const Gain& all);

    Task flyOut();  // it rises, with its number
    Task collect(); // and goes to its counter or light

    struct Look;

private:
    Ref<Group> host;
    const Look* look;
    Gain gain;
    int64_t amount = 0;
    Ref<Text> counter;
    std::shared_ptr<DiceAnimationClass> rising;
};
