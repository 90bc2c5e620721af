#include "game/shell/stack.h"

void Stack::execute(Job job, Millis timeout) {
    waiting.push_back({std::move(job), timeout});
    next();
}

void Stack::clear() {
    waiting.clear();
    running = nullptr;
}

// Many jobs end inside their own call, so the next one starts from this loop and not from within the one before.
void Stack::next() {
    if (starting) return;
    starting = true;
    while (!running && !waiting.empty()) {
        auto entry = std::move(waiting.front());
        waiting.pop_front();
        running = std::make_shared<bool>();
        auto done = scope.guard([this, job = std::weak_ptr<bool>(running)] {
            if (const auto mine = job.lock(); !mine || mine != running) return;
            running = nullptr;
            next();
        });
        if (entry.timeout > 0ms) scope.after(entry.timeout, done);
        guarded([&] { entry.job(done); });
    }
    starting = false;
}
