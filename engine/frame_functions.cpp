/*
 * Runs the registered functions over a copy of the list, so they may add or remove entries
 * meanwhile: additions wait for the next run. Shared ownership keeps a function alive that removes
 * itself.
 */
#include "engine/frame_functions.h"

#include "base/log.h"

FrameFunctions::Id FrameFunctions::add(Function function) {
    entries.push_back(std::make_shared<Entry>(Entry{++last, std::move(function)}));
    return last;
}

void FrameFunctions::remove(Id id) {
    std::erase_if(entries, [&](auto& entry) {
        if (entry->id != id) return false;
        entry->id = 0; // it may be waiting for its turn in this frame
        return true;
    });
}

void FrameFunctions::run() {
    running = entries;
    for (auto& entry : running) {
        if (!entry->id) continue;
        bool stays = true;
        guarded([&] { stays = entry->function(clock.now()); });
        if (!stays) remove(entry->id);
    }
    running.clear();
}
