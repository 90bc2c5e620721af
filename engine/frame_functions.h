// Functions that run on every frame, with the game clock's time. One that answers false is dropped.
#pragma once
#include "base/clock.h"

#include <functional>
#include <memory>
#include <vector>

class FrameFunctions {
public:
    using Function = std::function<bool(Millis now)>;
    using Id = uint64_t; // 0 is nobody

    explicit FrameFunctions(const Clock& clock) : clock(clock) {}
    Id add(Function function); // first runs in the next frame
    void remove(Id id);        // allowed at any moment, also from inside
    void run();
    size_t count() const { return entries.size(); }

private:
    struct Entry {
        Id id;
        Function function;
    };
    const Clock& clock;
    std::vector<std::shared_ptr<Entry>> entries, running;
    Id last = 0;
};
