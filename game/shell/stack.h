// Jobs that take time, one after another: page moves, balls that fly in, counters. A job reports its end by calling done.
#pragma once
#include "base/task.h"

#include <deque>
#include <functional>
#include <memory>

class Stack {
public:
    using Done = std::function<void()>;
    using Job = std::function<void(Done done)>;

    // An idle queue starts the job before this returns. With a timeout the queue goes on after that time by itself.
    void execute(Job job, Millis timeout = 0ms);
    void clear(); // forgets all jobs, the running one too; its done does nothing any more
    bool idle() const { return !running; }

private:
    struct Entry {
        Job job;
        Millis timeout;
    };
    void next();
    std::deque<Entry> waiting;
    std::shared_ptr<bool> running; // a token of the running job
    bool starting = false;
    Scope scope;
};
