/*
 * Lays a copy of a counter over the screen, counts it up and takes it away again. update()
 * replaces the last copy of the same balance, and the closing of a layer's scope sets gone, so a
 * waiting caller goes on even when the layer is removed early.
 */
#include "game/top_bar/reward_update_ui.h"

#include "game/top_bar/top_menu.h"

CountUpLayer::CountUpLayer(const Ref<Group>& parent) : view(parent ? parent->group() : stage().group()) {
    // Undoes the parent's offset and scale: under a parent at (100, 50) with scale 2 the layer
    // gets (-50, -25) and scale 0.5.
    const Point origin = view->fromStage({0, 0}), unit = view->fromStage({1, 1}) - origin;
    view->x = origin.x, view->y = origin.y;
    view->scaleX = unit.x, view->scaleY = unit.y;
    view->scope().onClose([gone = gone] { gone.set(); });
}

Task comeUp(BalanceCounter copy, Gain gain) {
    copy.view->alpha = 0;
    move(copy.view, {.alpha = 1, .time = 300ms});
    co_await wait(800ms);
    move(copy.view, {.scale = 1.1f, .time = 200ms});
    co_await countUp(gain, copy.balance);
    move(copy.view, {.scale = 1, .time = 200ms, .delay = 100ms});
}

Task comeUpAndGo(Ref<Group> layer, BalanceCounter copy, Gain gain) {
    co_await comeUp(copy, gain);
    co_await wait(800ms);
    co_await move(layer, {.alpha = 0, .time = 300ms});
    layer->remove();
}

Later<> RewardUpdateUI::update(Balance balance, const Gain& gain, const Ref<Group>& parent) {
    // Taken even when no bar stands, so this balance has left the gain either way.
    const Gain own = gain.take(balance);
    auto& last = shown[static_cast<size_t>(balance)];
    last->remove();
    if (!topMenu().isBuilt()) return atOnce();
    const CountUpLayer layer(parent);
    last = layer.view;
    layer.view->scope().start(comeUpAndGo(layer.view, topMenu().counter(balance).copy(*layer.view), own));
    return layer.gone;
}
