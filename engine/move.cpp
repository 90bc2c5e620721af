/*
 * Changes properties of objects, such as place, size and alpha, over time. add() notes the targets
 * and the span of time; run() starts what is due, sets the values for the present moment and then
 * reports arrivals. Among started motions, one alone moves a given property of an object: start()
 * takes it from the others. Cancelling only sets a flag, and the next run() throws the motion out.
 */
#include "engine/move.h"

#include "engine/engine.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace {
float eased(Ease ease, float part) {
    const float rest = 1 - part;
    switch (ease) {
    case Ease::linear: return part;
    case Ease::in: return part * part;
    case Ease::out: return 1 - rest * rest;
    case Ease::inOut: return part < 0.5f ? 2 * part * part : 1 - 2 * rest * rest;
    // Half way, rest is 0.5 and the result about 1.09.
    case Ease::outBack: return 1 - rest * rest * (2.70158f * rest - 1.70158f); // a little too far, and back
    case Ease::outBounce: {
        constexpr float strength = 7.5625f, bounces[][2]{{0, 0}, {1.5f, 0.75f}, {2.25f, 0.9375f}, {2.625f, 0.984375f}};
        const float t = part * 2.75f;
        // Picks the arc that t falls in. A part of 0.5 gives t = 1.375, the second arc: x is
        // -0.0455, and 7.5625 * x * x + 0.75 = 0.766.
        const auto& bounce = bounces[t < 1 ? 0 : t < 2 ? 1 : t < 2.5f ? 2 : 3];
        const float x = (t - bounce[0]) / 2.75f;
        return strength * x * x + bounce[1];
    }
    }
    return part;
}
} // namespace

struct Motion::Running {
    struct Property {
        float Object::* value;
        float from, to;
    };
    Ref<> object;
    std::array<Property, 9> properties{};
    size_t count = 0;
    uint64_t number; // of those that start or end at one time, the oldest comes first
    Millis start, end;
    bool by;
    std::optional<Ease> ease;
    bool started = false, cancelled = false;
    Later<> arrived;

    // begin() and turn() use the object unchecked, so run() throws these motions out first.
    bool over() const { return cancelled || !object; }

    void begin() {
        started = true;
        for (auto& property : std::span(properties).first(count)) {
            // Read at the start, not when the move was asked for: by 50 after a delay counts from
            // wherever the object is by then. A second call would add it again.
            property.from = *object.*property.value;
            if (by) property.to += property.from;
        }
    }
    void lose(float Object::* value) {
        const auto last =
            std::remove_if(properties.begin(), properties.begin() + count, [&](auto& p) { return p.value == value; });
        // A motion left with no properties still runs to its end and arrives.
        count = last - properties.begin();
    }
    void turn(Millis now) {
        // At the end the exact target is set, without rounding, and a move that takes no time
        // isn't divided by zero.
        const bool there = now >= end;
        const float part = there ? 1 : std::chrono::duration<float>(now - start) / (end - start);
        for (auto& property : std::span(properties).first(count)) {
            const bool way = property.value == &Object::x || property.value == &Object::y;
            const float done = eased(ease.value_or(way ? Ease::inOut : Ease::linear), part);
            *object.*property.value = there ? property.to : property.from + (property.to - property.from) * done;
        }
    }
};

void Motion::cancel() const {
    if (auto running = motion.lock()) running->cancelled = true;
}

Motion move(const Ref<>& object, Move change) { return engine().motions.add(object, change); }
void stopMoves(const Ref<>& object) { engine().motions.stop(object.get()); }

Motion Motions::add(const Ref<>& object, const Move& change) {
    Motion motion;
    // An empty object gives a Motion with nothing running behind it, so cancel() does nothing.
    if (!object) return motion;
    auto running = std::make_shared<Motion::Running>();
    running->object = object;
    running->number = ++made;
    running->start = clock.now() + std::max(change.delay, 0ms);
    running->end = running->start + std::max(change.time, 0ms);
    running->by = change.by;
    running->ease = change.ease;
    running->arrived = motion.arrived;
    const auto want = [&](float Object::* value, const std::optional<float>& target) {
        if (target) running->properties[running->count++] = {value, 0, *target};
    };
    want(&Object::x, change.x);
    want(&Object::y, change.y);
    // scaleX and scaleY win over scale, each for its own axis.
    want(&Object::scaleX, change.scaleX ? change.scaleX : change.scale);
    want(&Object::scaleY, change.scaleY ? change.scaleY : change.scale);
    want(&Object::rotation, change.rotation);
    want(&Object::alpha, change.alpha);
    want(&Object::width, change.width);
    want(&Object::height, change.height);
    motion.motion = running;
    active.push_back(running);
    // Takes the properties over at once, but values change and arrival is told only in run(), even
    // when the time is 0.
    if (change.delay <= 0ms) start(*running);
    return motion;
}

// From here on it alone moves these properties of the object.
void Motions::start(Motion::Running& next) {
    // Motions still waiting keep theirs: they take over when they start.
    for (auto& other : active)
        if (other.get() != &next && other->started && other->object == next.object)
            for (size_t i = 0; i < next.count; ++i) other->lose(next.properties[i].value);
    next.begin();
}

void Motions::stop(const Object* object) {
    for (auto* list : {&active, &turning}) // those that have just arrived may not have told yet
        for (auto& motion : *list)
            if (motion->object.get() == object) motion->cancelled = true;
}

void Motions::run() {
    const Millis now = clock.now();
    std::erase_if(active, [](auto& motion) { return motion->over(); });
    const auto inOrderOf = [&](Millis Motion::Running::* time, auto due) {
        turning.clear();
        for (auto& motion : active)
            if (due(*motion)) turning.push_back(motion);
        std::sort(turning.begin(), turning.end(),
                  [&](auto& a, auto& b) { return std::pair((*a).*time, a->number) < std::pair((*b).*time, b->number); });
    };
    inOrderOf(&Motion::Running::start, [&](auto& motion) { return !motion.started && motion.start <= now; });
    // The latest start keeps a shared property: with delays of 100 and 200 ms both due now, the
    // second wins.
    for (auto& motion : turning) start(*motion);
    for (auto& motion : active)
        if (motion->started) motion->turn(now);

    inOrderOf(&Motion::Running::end, [&](auto& motion) { return motion.started && motion.end <= now; });
    // Out of active before anybody hears of it: a listener may add moves there, while turning
    // keeps these alive.
    std::erase_if(active, [&](auto& motion) { return motion->started && motion->end <= now; });
    for (auto& motion : turning)
        if (!motion->over()) motion->arrived.set(); // whoever hears of it may have removed or stopped the next one
    turning.clear();
}
