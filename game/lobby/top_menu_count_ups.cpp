// The top bar's count-ups: rewards and purchases over its counters, and cash in build mode.
#include "game/kit/ink.h"
#include "game/lobby/reward_update_ui.h"
#include "game/lobby/top_menu.h"
#include "game/state/player.h"

namespace {
constexpr Color red{1, 0, 0};
// How far shiftLeft moves the copies of tokens and cash; power-ups keep their place.
constexpr float tokensLeft = 350, cashLeft = 550;

// Below the number of a counter.
Ref<Text> note(const BalanceCounter& counter, std::string_view words, Color color) {
    return counter.view->text(words, {.x = counter.number->x + 20, .y = counter.number->y + 60, .size = 40, .color = color,
                                      .outline = ink::line, .outlineColor = white}); // it may stand on a dark veil
}

Ref<Text> outOfCashNote(const BalanceCounter& counter) { return note(counter, "You are out of cash", red); }

// Cash says how much it was before it goes.
Task cashComesUp(Ref<Group> layer, BalanceCounter copy, int64_t amount, Later<> done) {
    // The words come only after the counting has ended. An amount of 0 stands for a refused
    // purchase; -50 is written as "-50", and a gain gets no plus sign.
    co_await comeUp(copy, amount);
    auto words = amount == 0 ? outOfCashNote(copy) : note(copy, std::to_string(amount), black);
    co_await wait(2000ms);
    words->remove();
    co_await wait(200ms);
    co_await move(layer, {.alpha = 0, .time = 200ms});
    layer->remove();
    done.set();
}

Task refuse(Ref<Group> layer, BalanceCounter copy, Later<> done) {
    // The note hangs on the copy's view, so it fades in along with it. The two seconds below
    // include these 300 ms.
    outOfCashNote(copy);
    copy.view->alpha = 0;
    move(copy.view, {.alpha = 1, .time = 300ms});
    co_await wait(2000ms);
    layer->remove();
    done.set();
}

Task cityCashCounts(BalanceCounter chip, int64_t amount, Later<> done) {
    co_await wait(120ms);
    chip.view->toFront();
    // Neither move is awaited. The second is delayed by the length of the first, so the chip grows
    // and then shrinks while the number already counts.
    move(chip.view, {.scale = 1.5f, .time = 100ms});
    move(chip.view, {.scale = 1, .time = 100ms, .delay = 100ms});
    co_await countUp(chip, amount);
    co_await wait(100ms);
    auto words = note(chip, "+" + std::to_string(amount), black);
    co_await wait(2000ms);
    words->remove();
    done.set();
}
} // namespace

Later<> TopMenu::rewardCollection(std::vector<Reward> rewards, CountUpOptions how) {
    // An older count-up goes even when there turns out to be nothing new to show.
    closeRewardCollection();
    Later<> done;
    std::erase_if(rewards, [](const Reward& reward) { return reward.balance == Balance::none; });
    // Nothing to show still answers at once, so a caller that awaits the result isn't left
    // hanging.
    if (rewards.empty() || !isBuilt()) {
        done.set();
        return done;
    }
    CountUpLayer layer(how.parent);
    rewardAnimGrp = layer.view;
    // All rewards share one layer and one result.
    for (const auto& [balance, amount] : rewards) { // the first one to end takes the others along
        auto copy = counter(balance).copy(*layer.view);
        if (how.shiftLeft && balance == Balance::tokens) copy.view->x -= tokensLeft;
        if (how.shiftLeft && balance == Balance::cash) copy.view->x -= cashLeft;
        layer.scope.start(balance == Balance::cash ? cashComesUp(layer.view, copy, amount, done)
                                                   : comeUpAndGo(layer.view, copy, amount, done));
    }
    return done;
}

Later<> TopMenu::outOfCash(Ref<Group> parent) {
    closeRewardCollection();
    Later<> done;
    if (!isBuilt()) {
        done.set();
        return done;
    }
    CountUpLayer layer(parent);
    rewardAnimGrp = layer.view;
    auto copy = counter(Balance::cash).copy(*layer.view);
    copy.view->x = layer.view->fromStage(counter(Balance::powerUps).place()).x; // popups cover the cash
    layer.scope.start(refuse(layer.view, copy, done));
    return done;
}

void TopMenu::closeRewardCollection() { rewardAnimGrp->remove(); }

Later<> TopMenu::updateCashRewardsCity(int64_t amount) {
    Later<> done;
    const int64_t before = player().getCash().value_or(0);
    // The cash is stored before any look at the counter, so it is kept also when build mode shows
    // none.
    player().setCash(before + amount);
    auto chip = cityCash();
    if (!chip.view) {
        done.set();
        return done;
    }
    // With 100 before and an amount of 25 the state already holds 125; the chip is set back to 100
    // so that the counting starts from there.
    chip.write(before);
    auto scope = std::make_shared<Scope>();
    // The view keeps the scope alive after this function returns. A second call puts its own scope
    // in this place, so two counts don't go on writing to one chip.
    chip.view->data = scope;
    scope->start(cityCashCounts(chip, amount, done));
    return done;
}
