/*
 * Shows a gain as a copy of the top menu's counter that fades in, counts up and vanishes, and
 * tells the caller when it is over.
 */
#include "game/lobby/reward_update_ui.h"

#include "game/lobby/top_menu.h"
#include "game/shell/config.h"

namespace {
Scope& scopeOf(Group& layer) {
    // The layer owns the scope through data, which keeps the returned reference valid as long as
    // the layer holds it.
    auto scope = std::make_shared<Scope>();
    layer.data = scope;
    return *scope;
}
} // namespace

CountUpLayer::CountUpLayer(const Ref<Group>& parent) : view(parent ? parent->group() : stage().group()), scope(scopeOf(*view)) {}

Task comeUp(BalanceCounter copy, int64_t amount) {
    copy.view->alpha = 0;
    move(copy.view, {.alpha = 1, .time = 300ms});
    co_await wait(800ms);
    move(copy.view, {.scale = 1.1f, .time = 200ms});
    co_await countUp(copy, amount);
    move(copy.view, {.scale = 1, .time = 200ms, .delay = 100ms});
}

Task comeUpAndGo(Ref<Group> layer, BalanceCounter copy, int64_t amount, Later<> done) {
    co_await comeUp(copy, amount);
    co_await wait(800ms);
    co_await move(layer, {.alpha = 0, .time = 300ms});
    layer->remove();
    done.set();
}

Later<> RewardUpdateUI::update(Balance balance, int64_t amount, const Ref<Group>& parent) {
    Later<> done;
    auto& last = shown[static_cast<size_t>(balance)];
    // One layer for each balance: a new gain replaces the one still showing.
    last->remove();
    const auto& topMenu = config.classes.topMenu;
    if (!topMenu || !topMenu->isBuilt()) {
        // Without a counter to copy, the caller's wait is over at once.
        done.set();
        return done;
    }
    CountUpLayer layer(parent);
    last = layer.view;
    layer.scope.start(comeUpAndGo(layer.view, topMenu->counter(balance).copy(*layer.view), amount, done));
    return done;
}
