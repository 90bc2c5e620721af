// Transitions: an object's place, size, turn or alpha changes over time.
//
//   move(ball, {.x = 300, .time = 200ms});                       // and on we go
//   co_await move(ball, {.y = -20, .by = true, .delay = 50ms});  // tell on when it has arrived
//
// Several may run on one object; of a shared property the newest has the say. A transition ends silently with its object:
// who waits for it waits for ever, until the scope closes.
#pragma once
#include "base/task.h"
#include "engine/display.h"

#include <optional>

enum class Ease { linear, in, out, inOut, outBack, outBounce };

struct Move {
    std::optional<float> x = {}, y = {}, scale = {}, scaleX = {}, scaleY = {}, rotation = {}, alpha = {}, width = {}, height = {};
    bool by = false; // targets are added to what is there when the transition starts
    Millis time = 500ms, delay = 0ms;
    std::optional<Ease> ease = {}; // none: a way starts and ends gently, everything else changes evenly
};

class Motion {
public:
    void cancel() const; // the object stays where it is; nobody is told
    template <class F> void then(F f) const { arrived.then(std::move(f)); }
    auto operator co_await() const { return arrived.operator co_await(); }

    struct Running; // known to the engine's Motions
    std::weak_ptr<Running> motion;
    Later<> arrived;
};

Motion move(const Ref<>& object, Move change);
void stopMoves(const Ref<>& object); // all of this object's

// All transitions that run. The engine turns them once a frame.
class Motions {
public:
    explicit Motions(const Clock& clock) : clock(clock) {}
    Motion add(const Ref<>& object, const Move& change);
    void stop(const Object* object);
    void run();
    size_t count() const { return active.size(); }

private:
    void start(Motion::Running& motion);
    const Clock& clock;
    std::vector<std::shared_ptr<Motion::Running>> active, turning;
    uint64_t made = 0;
};
