/*
 * Builds a popup's veil, view and panel in a layer and takes them down again. What is started for
 * it hangs on its scope, while the layer's own scope calls close() when the host group goes. The
 * destructor ends there too, and close() returns at once when the scope has already closed.
 */
#include "game/kit/popup.h"

#include "engine/engine.h"
#include "game/kit/veil.h"
#include "game/shell/config.h"
#include "game/shell/system_event_handler.h"
#include "game/state/player.h"

Popup::Popup(const PopupOptions& options) : layer(options.parent ? options.parent->group() : stage().group()) {
    if (options.veil > 0) veil = darken(*layer, options.veil);
    const auto middle = screen().middle();
    view = layer->group({.x = middle.x + options.x, .y = middle.y + options.y});
    if (options.panel) {
        panel = view->image(options.panel);
        panel->onTouch([](const Touch&) { return true; });
        panel->onTap([](const Touch&) { return true; });
    }
    if (options.popIn) {
        view->setScale(0.7f);
        move(view, {.scale = 1, .time = 220ms, .ease = Ease::outBack});
    }
    scope.onClose([sheets = options.sheets] {
        for (const Art& sheet : sheets) sheet.release();
    });
    layer->scope().onClose(scope.guard([this] { close(); }));
}

Popup::~Popup() { close(); }

void Popup::close() {
    if (scope.closed()) return;
    // On the stack or in the destructor there is no shared owner, and lock() gives null instead of
    // throwing.
    const auto keep = weak_from_this().lock();      // the last owner may be a button of this popup
    const bool hidden = veil->alpha == 1 && !panel; // a screen of its own lies over it: no black shows between two screens
    if (veil) leaveDusk(layer, hidden ? veils::usual : veil->alpha);
    veil->remove();
    leaveLight(light, layer);
    vanish(layer);
    scope.close();
    // Told last, so that whoever waits finds the layer given up and isOpen() false.
    closed.set();
}

void Popup::closeGently() {
    for (size_t i = 0; i < layer->count(); ++i)
        if (const auto part = layer->child(i); part != veil && part != view) light.push_back(part);
    close();
}

Task Popup::left() {
    co_await closed;
    co_await nextFrame();
}

void Popup::onResume(const std::function<void()>& action) {
    // Both listeners end with the popup's scope. One return to the game can run the action twice,
    // so it must bear repeating.
    config.classes.systemEventHandler->resumed.listen(scope, action);
    player().timersChanged.listen(scope, action);
}
