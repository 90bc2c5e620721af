#include "game/tutorial/tutorial.h"

#include "game/kit/texture_manager.h"

Ref<Group> Tutorial::replace(Ref<Group>& hint, const Ref<Group>& parent) {
    hint->remove();
    if (!parent && !tutorialGrp) tutorialGrp = stage().group();
    return hint = (parent ? parent : tutorialGrp)->group();
}

void Tutorial::clear() {
    tutorialGrp->remove();
    art::tutorial.release();
}
