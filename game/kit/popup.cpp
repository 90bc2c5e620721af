#include "game/kit/popup.h"

#include "engine/engine.h"

std::shared_ptr<Popup> Popup::open(PopupOptions options) {
    std::shared_ptr<Popup> popup(new Popup);
    popup->layer = options.parent ? options.parent->group() : stage().group();
    if (options.veil > 0) blocker(*popup->layer, {.alpha = options.veil});
    const auto middle = screen().middle();
    popup->view = popup->layer->group({.x = middle.x + options.x, .y = middle.y + options.y});
    if (options.panel) {
        popup->panel = popup->view->image(options.panel);
        popup->panel->onTouch([](const Touch&) { return true; });
        popup->panel->onTap([](const Touch&) { return true; });
    }
    if (options.popIn) {
        popup->view->setScale(0.7f);
        move(popup->view, {.scale = 1, .time = 220ms, .ease = Ease::outBack});
    }
    return popup;
}

Popup::~Popup() { close(); }

void Popup::close() {
    if (scope.closed()) return;
    const auto keep = weak_from_this().lock(); // the last owner may be a button of this popup
    layer->remove();
    scope.close();
    closed.set();
}
