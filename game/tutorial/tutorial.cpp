/*
 * Keeps each slot to one hint at a time, and makes the group for hints without a parent when first
 * needed.
 */
#include "game/tutorial/tutorial.h"

#include "game/kit/texture_manager.h"
#include "game/kit/veil.h"

Ref<Group> Tutorial::replace(Ref<Group>& hint, const Ref<Group>& parent) {
    vanish(hint);
    if (!parent && !tutorialGrp) tutorialGrp = stage().group();
    return hint = (parent ? parent : tutorialGrp)->group();
}

void Tutorial::clear() {
    tutorialGrp->remove();
    art::tutorial.release();
}
