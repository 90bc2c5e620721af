// The developer's gauge over every screen: frame rate, the pictures' memory and the program's. A tap hides it, another one shows
// it again.
#pragma once
#include "base/task.h"
#include "engine/display.h"

class Performance {
public:
    void newPerformanceMeter();
    ~Performance();

private:
    bool labelUpdater(Millis now);
    Scope scope;
    Ref<Shape> back;
    Ref<Text> gauge;
    uint64_t update = 0;   // its place among the frame functions; 0 while hidden
    int count = 0, fp = 0; // frames in this second and in the one before
    Millis previous{0};
    int memory = 0, low = 0, high = 0; // megabytes
};
