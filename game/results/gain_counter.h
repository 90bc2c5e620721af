// How much of one thing the round has brought so far: a picture with a number under it.
#pragma once
#include "base/task.h"
#include "engine/display.h"

class GainCounter {
public:
    GainCounter(Group& parent, Point at, const Frame& picture);

    // A gain has arrived. With a time the number runs up to the new total.
    void add(int amount, Millis time = 0ms);
    int total() const { return sum; }

    Point place() const; // where gains fly to, on the stage
    Ref<Group> view;     // its origin is the middle of the plate
    static constexpr float width = 300, height = 250;

private:
    Ref<Image> icon;
    Ref<Text> number;
    int sum = 0;
    std::unique_ptr<Scope> counting = std::make_unique<Scope>();
};
