#include "game/kit/shine.h"

#include "engine/move.h"
#include "game/kit/animation.h"

void bump(const Ref<>& object, float to, float rest) {
    move(object, {.scale = to, .time = 100ms, .ease = Ease::out});
    move(object, {.scale = rest, .time = 180ms, .delay = 100ms, .ease = Ease::inOut});
}

void fadeIn(const Ref<>& object) {
    object->alpha = 0.01f; // a second tap in the same moment is on it already, not on what lies behind
    move(object, {.alpha = 1, .time = 200ms});
}

void burst(Group& parent, Point at, float scale) {
    const Ref<Group> group(std::static_pointer_cast<Group>(parent.shared_from_this()));
    const auto stars = Animation::create({.skeleton = "star_effectfinal", .parent = group, .x = at.x, .y = at.y, .scale = scale});
    stars->play("stareffectfinal", {.completed = [shown = stars->getGroup()] { shown->remove(); }});
}
