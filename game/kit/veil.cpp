/*
 * Hands darkness and light over from a closing window to the next one. A closing window leaves a
 * dusk and pictures that fade by themselves; the next veil starts from the dusk's current alpha
 * and lifts those pictures above itself. The handover goes through state shared by the whole game,
 * so it knows just the last dusk and the last set of lights.
 */
#include "game/kit/veil.h"

#include "engine/move.h"
#include "engine/still.h"

namespace {
// Leftovers wait 100 ms at full strength, then fade for 200 ms. A veil laid within the wait takes
// over the full darkness.
constexpr Millis comes{200}, stays{100}, goes{200};

// An empty tag: its type alone, kept in an object's data, marks it as fading.
struct Fading {};
Ref<Shape> dusk;              // of the window that has closed last
std::vector<Ref<>> afterglow; // of the same: its light, and what it looked like
int windows = 0;

void letTouchesThrough(const Ref<>& object) {
    object->clearListeners();
    object->shield = false;
    // Children have listeners and shields of their own, so the whole tree is cleared.
    if (const auto group = object.as<Group>())
        for (size_t i = 0; i < group->count(); ++i) letTouchesThrough(group->child(i));
}

void fade(const Ref<>& picture) {
    if (!picture) return;
    picture->data = Fading{};
    stopMoves(picture); // it may be fading already
    // The callback holds the picture until its fade ends.
    move(picture, {.alpha = 0, .time = goes, .delay = stays}).then([picture] { picture->remove(); });
}

Ref<Shape> layVeil(Group& parent, float darkness) {
    // If a dusk of 0.74 has faded to 0.5, the new veil begins at 0.5. This must be read before the
    // dusk is removed.
    const float before = dusk->shown() ? dusk->alpha : 0;
    dusk->remove();
    const auto veil = blocker(parent, {.alpha = std::max(before, 0.01f)});
    move(veil, {.alpha = darkness, .time = comes});
    // Only a parent whose origin is the stage's can take the pictures without shifting them.
    if (parent.fromStage({}) == Point{}) {                         // where they keep their places
        for (const auto& shining : afterglow) parent.add(shining); // else the veil would put it out
    }
    return veil;
}
} // namespace

Ref<Shape> darken(Group& parent, float darkness) {
    windowComes();
    return layVeil(parent, darkness);
}

int windowsSoFar() { return windows; }
void windowComes() { ++windows; }

Ref<Shape> shade(Group& parent, float darkness) {
    const auto veil = layVeil(parent, darkness);
    // The veil comes as a blocker, so both its listeners and its shield have to go.
    veil->clearListeners();
    veil->shield = false;
    return veil;
}

void lighten(const Ref<Shape>& veil) {
    // Before the removal, since the dusk needs the veil's parent and place.
    leaveDusk(veil, veil->alpha);
    veil->remove();
}

void leaveDusk(const Ref<>& leaving, float darkness) {
    const auto host = leaving->parent();
    if (!host || darkness < 0.05f) return;
    dusk = blocker(*host, {.alpha = darkness});
    fadeAway(dusk, leaving);
}

void fadeAway(const Ref<>& picture, const Ref<>& leaving) {
    const auto host = leaving->parent();
    if (!host || !picture) return;
    // Call this while the leaving object still has its parent; without one nothing is left behind.
    host->add(picture);
    picture->placeBefore(leaving);
    letTouchesThrough(picture);
    fade(picture);
}

void duskToFront() { dusk->toFront(); }

bool duskFalls() { return dusk->shown(); }

void leaveLight(const std::vector<Ref<>>& light, const Ref<>& leaving) {
    for (const auto& shining : light) fadeAway(shining, leaving);
    // This replaces the earlier set, while vanish() adds to it: light goes first, then the window.
    afterglow = light;
}

void vanish(const Ref<>& leaving) { fade(afterglow.emplace_back(leavePicture(leaving))); }

void carryFading(const Ref<>& leaving) {
    const auto host = leaving->parent();
    const auto group = leaving.as<Group>();
    std::vector<Ref<>> carried;
    // Collected first, because moving a child out during the loop would shift the indices.
    for (size_t i = 0; i < group->count(); ++i)
        if (isFading(group->child(i))) carried.push_back(group->child(i));
    for (const auto& picture : carried) {
        host->add(picture);
        picture->placeBefore(leaving);
    }
}

bool isFading(const Ref<>& object) { return std::any_cast<Fading>(&object->data); }
