// While the player has to wait: a turning ring, and a layer over the whole screen that takes every touch. Both last as long
// as the object does:
//
//   {
//       Busy busy(*popup.layer);
//       reply = co_await connection().request(route, body);
//   }
//
// Offers that were about to come don't cover what the player waits for.
#pragma once
#include "engine/engine.h"
#include "engine/move.h"
#include "game/kit/animation_class.h"
#include "game/kit/veil.h"

class Busy {
public:
    // Above the parent's other children: in the middle of the screen, or at a place of the parent.
    explicit Busy(Group& parent) : Busy(parent, parent.fromStage(screen().middle())) {}
    Busy(Group& parent, Point at, float scale = 1) {
        ring->createAnimation({.parent = Ref<Group>(std::static_pointer_cast<Group>(parent.shared_from_this())),
                               .x = at.x,
                               .y = at.y,
                               .skeleton = "progresscirlce",
                               .clip = "progress",
                               .scale = scale,
                               .loop = true});
        windowComes();
    }
    // Where an answer is mostly quicker than the eye: the ring comes only when it isn't.
    void sparesRing() {
        ring->skeleton->alpha = 0;
        move(ring->skeleton, {.alpha = 1, .time = 100ms, .delay = 300ms});
    }
    ~Busy() { ring->clear(); }
    Busy(const Busy&) = delete;

private:
    std::shared_ptr<AnimationClass> ring = std::make_shared<AnimationClass>();
};
