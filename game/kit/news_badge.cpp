/*
 * Puts a disc with a number on an icon: the group starts hidden, and set() writes the count and
 * shows it from 1 up.
 */
#include "game/kit/news_badge.h"

#include "base/files.h"
#include "engine/engine.h"
#include "game/kit/texture_manager.h"

NewsBadge::NewsBadge(Group& icon, Point at) : view(icon.group({.x = at.x, .y = at.y, .visible = false})) {
    view->image(loadPicture(engine().files->packs / "images/notificationicon.png"));
    number = view->text("", {.y = -1, .font = fontFor("normal_font_num"), .translate = false});
    number->setSize(24);
}

void NewsBadge::set(int count) {
    number->set(std::to_string(count));
    view->visible = count > 0;
}
