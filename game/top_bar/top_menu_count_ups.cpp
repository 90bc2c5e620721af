// The top bar's count-ups: rewards and purchases over its counters, and cash in build mode.
#include "game/kit/ink.h"
#include "game/shell/regional.h"
#include "game/top_bar/reward_update_ui.h"
#include "game/top_bar/top_menu.h"

namespace {
constexpr Color red{1, 0, 0};

// Below the number of a counter.
Ref<Text> note(const BalanceCounter& counter, std::string_view words, Color color) {
    return counter.view->text(words, {.x = counter.number->x + 20,
                                      .y = counter.number->y + 80, // clear of the edge of the windows that it may stand on
                                      .size = 40,
                                      .color = color,
                                      .outline = ink::line,
                                      .outlineColor = white}); // it may stand on a dark veil
}

void standBeside(const Ref<>& window, const BalanceCounter& copy) {
    const float way = copy.balance == Balance::tokens ? 350 : copy.balance == Balance::cash ? 550 : 0;
    copy.view->x -= way;
    window->scope().onClose([view = copy.view, way] { move(view, {.x = way, .by = true, .time = 200ms}); });
}

// Cash says how much it was before it goes.
Task cashComesUp(Ref<Group> layer, BalanceCounter copy, Gain gain, bool tell) {
    const int64_t amount = gain[Balance::cash];
    co_await comeUp(copy, gain);
    const auto words = tell ? note(copy, grouped(amount), black) : nullptr;
    co_await wait(2000ms);
    words->remove();
    co_await wait(200ms);
    co_await move(layer, {.alpha = 0, .time = 200ms});
    layer->remove();
}

Task refuse(Ref<Group> layer, BalanceCounter copy, std::string why) {
    note(copy, why, red);
    copy.view->alpha = 0;
    move(copy.view, {.alpha = 1, .time = 300ms});
    co_await wait(2000ms);
    layer->remove();
}

Task cityCashCounts(BalanceCounter chip, Gain gain, Later<> done) {
    const int64_t amount = gain[Balance::cash];
    co_await wait(120ms);
    chip.view->toFront();
    move(chip.view, {.scale = 1.5f, .time = 100ms});
    move(chip.view, {.scale = 1, .time = 100ms, .delay = 100ms});
    co_await countUp(gain, Balance::cash);
    co_await wait(100ms);
    auto words = note(chip, "+" + grouped(amount), black);
    co_await wait(2000ms);
    words->remove();
    done.set();
}
} // namespace

Later<> TopMenu::rewardCollection(const Gain& gain, CountUpOptions how) {
    const Gain own = gain.take(gain.left());
    closeRewardCollection();
    if (!own || !isBuilt()) return atOnce();
    const CountUpLayer layer(how.parent);
    rewardAnimGrp = layer.view;
    for (const Balance balance : balances) { // the first one to end takes the others along
        if (own[balance] == 0) continue;
        auto copy = counter(balance).copy(*layer.view);
        if (how.beside) standBeside(how.beside, copy);
        layer.view->scope().start(balance == Balance::cash ? cashComesUp(layer.view, copy, own, how.tellCash)
                                                           : comeUpAndGo(layer.view, copy, own));
    }
    return layer.gone;
}

Later<> TopMenu::refusePurchase(std::string_view why, Ref<Group> parent) {
    closeRewardCollection();
    if (!isBuilt()) return atOnce();
    const CountUpLayer layer(parent);
    rewardAnimGrp = layer.view;
    auto copy = counter(Balance::cash).copy(*layer.view);
    copy.view->x += 400; // popups cover the cash: to the right of their titles
    layer.view->scope().start(refuse(layer.view, copy, std::string(why)));
    return layer.gone;
}

void TopMenu::closeRewardCollection() { rewardAnimGrp->remove(); }

Later<> TopMenu::updateCashRewardsCity(const Gain& gain) {
    Later<> done;
    const auto chip = cityCash();
    chip.view->scope().start(cityCashCounts(chip, gain.take(Balance::cash), done));
    chip.view->scope().onClose([done] { done.set(); });
    return done;
}
