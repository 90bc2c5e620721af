/*
 * Runs stories and lets a scope end them. Scope::start makes a story of a task and resumes it up
 * to its first wait; from there a Later resumes it, until its frames are done or its scope closes.
 * Pause and nextFrame wait by the timers lent through setStoryTimers, which must be called before
 * either is used.
 */
#include "base/task.h"

#include <algorithm>

namespace {
Timers* lent = nullptr;
Timers& storyTimers() {
    assert(lent && "setStoryTimers() comes first");
    return *lent;
}

// Forgets what has ended, now and then, so that a screen that stays open for hours doesn't grow. Where most still goes on, the
// next look waits until there is twice as much.
void sweep(auto& list, auto&& ended) {
    if (list.size() < std::max<size_t>(list.capacity(), 32)) return;
    std::erase_if(list, ended);
    if (list.size() > list.capacity() / 2) list.reserve(2 * list.capacity());
}
} // namespace

void setStoryTimers(Timers* timers) { lent = timers; }

void Story::resume(std::coroutine_handle<> at) {
    if (!root || doomed) return;
    // The frames may close the scope that owns this story, so it holds itself until the last line.
    auto keep = shared_from_this();
    running = true;
    at.resume();
    running = false;
    if (doomed || root.done()) end();
}

void Story::end() {
    // Frames can't be destroyed while their own code runs: resume() does it once the story waits
    // again.
    if (running) {
        doomed = true;
        return;
    }
    if (auto frames = std::exchange(root, nullptr)) frames.destroy();
}

void Scope::start(Task task) {
    if (closed()) return;
    sweep(stories, [](auto& story) { return story->ended(); });
    auto story = std::make_shared<Story>();
    // Taken out of the task, whose destructor would otherwise destroy the frames.
    auto handle = std::exchange(task.handle, nullptr);
    handle.promise().story = story.get();
    story->root = handle;
    stories.push_back(story);
    story->resume(handle);
}

Timer Scope::after(Millis delay, std::function<void()> action) { return every(delay, std::move(action), 1); }

Timer Scope::every(Millis interval, std::function<void()> action, int times) {
    if (closed()) return {};
    sweep(timers, [](auto& timer) { return !timer.active(); });
    timers.push_back(storyTimers().every(interval, std::move(action), times));
    return timers.back();
}

void Scope::onClose(std::function<void()> action) {
    if (closed()) return guarded(action);
    closing.push_back(std::move(action));
}

void Scope::close() {
    if (closed()) return;
    // First, so that what the endings below set off finds the scope closed: start() refuses,
    // onClose() runs its action at once.
    alive = nullptr;
    for (auto& timer : timers) timer.cancel();
    timers.clear();
    for (auto& story : std::exchange(stories, {})) story->end();
    auto actions = std::exchange(closing, {});
    for (auto action = actions.rbegin(); action != actions.rend(); ++action) guarded(*action);
}

Pause::Pause(Millis time) {
    timer = storyTimers().after(time, [over = over] { over.set(); });
}

Later<> nextFrame() {
    Later<> later;
    storyTimers().after(0ms, [later] { later.set(); });
    return later;
}
