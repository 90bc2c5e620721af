/*
 * Plays two one-shot animations at the places that the top bar names, and does nothing without a
 * parent or before that bar is built.
 */
#include "game/store/boost_flash.h"

#include "game/kit/animation.h"
#include "game/top_bar/top_menu.h"

void celebrateBoost(const Ref<Group>& parent, std::string_view boost, const Ref<>& panel) {
    if (!parent || !topMenu().isBuilt()) return;
    const auto flash = [&](std::string_view skeleton, std::string_view clip, Point at) {
        const auto light = Animation::create({.skeleton = skeleton, .parent = parent, .x = at.x, .y = at.y});
        light->getGroup()->placeBefore(panel);
        // The handler holds the group, so each light removes itself when its clip has ended.
        light->play(std::string(clip), {.completed = [shown = light->getGroup()] { shown->remove(); }});
    };
    flash("boost_panel", "boost_panel", topMenu().boostPlace());
    flash("boost_icon", boost, topMenu().boostPlace(boost));
}
