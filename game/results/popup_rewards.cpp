#include "game/results/popup_rewards.h"

#include "game/kit/animation.h"
#include "game/kit/count_up.h"
#include "game/kit/shine.h"
#include "game/kit/texture_manager.h"
#include "game/lobby/reward_update_ui.h"
#include "game/lobby/top_menu.h"
#include "game/shell/config.h"
#include "game/state/player.h"

namespace {
constexpr Color brown = rgb(0x873B21), daubRed{0.776f, 0.266f, 0.054f};
constexpr Point icon{-80, 10}; // of a counter, from its middle

Task melt(Ref<Text> amount, int from) {
    co_await countUp(amount, {.from = from, .to = 0, .time = 500ms});
    amount->set("");
}
} // namespace

PopupRewards::PopupRewards(Group& parent, Point at, const PopupGoods& goods)
    : view(parent.group({.x = at.x, .y = at.y})), popup(view->parent()) {
    view->image(art::cityUnlock["unlockcolectionbace"]);
    std::vector<Ref<Group>> shown;
    const auto show = [&](const Frame& picture, ImageOptions look = {}) {
        shown.push_back(view->group());
        shown.back()->image(picture, look);
        return shown.back();
    };
    const auto balance = [&](Balance kind, const char* picture, const char* clip, int amount) {
        if (amount <= 0) return;
        const auto reward = show(art::cityUnlock[picture], {.y = -40});
        reward->text(std::to_string(amount), {.y = 90, .size = 70, .color = brown});
        rewards.push_back({kind, clip, amount, reward});
    };
    balance(Balance::tokens, "payOutToken", "credits", goods.tokens);
    balance(Balance::cash, "payOutCash", "cash", goods.cash);
    balance(Balance::powerUps, "payOutPowerUp", "powerup", goods.powerUps);
    if (goods.frame) {
        player().setUnlockedFrame(goods.frame);
        player().setFrameCounter(1);
        show(art::avatarNFlag[fmt::format("frame{}", goods.frame)]);
    }
    if (goods.dauber) {
        player().setDaubers(goods.dauber);
        player().setDauberCounter(1);
        show(art::daubs[fmt::format("daub{}", goods.dauber)], {.scale = 1.6f, .tint = daubRed});
    }
    constexpr float step = 230;
    for (size_t i = 0; i < shown.size(); ++i) {
        shown[i]->x = step * (static_cast<float>(i) - static_cast<float>(shown.size() - 1) / 2);
        shown[i]->setScale(0.01f);
        move(shown[i], {.scale = 1, .time = 300ms, .delay = Millis(400 + 120 * i), .ease = Ease::outBack});
    }
}

Task PopupRewards::collect() {
    Later<> arrived;
    for (const auto& reward : rewards) scope.start(fly(reward, arrived));
    if (!rewards.empty()) co_await arrived;
}

Task PopupRewards::fly(Flying reward, Later<> arrived) {
    auto& counter = config.classes.topMenu->counter(reward.balance);
    const auto from = popup->fromStage(reward.shown->toStage({0, -40})), to = popup->fromStage(counter.place() + icon);
    const auto flying = Animation::create({.skeleton = "collectingrewards2", .parent = popup, .x = from.x, .y = from.y});
    flying->count = 0.8f;
    flying->play(reward.clip);
    reward.shown->child(0)->alpha = 0.35f;
    const auto digits = reward.shown->child(1).as<Text>();
    scope.start(melt(digits, reward.amount));

    RewardUpdateUI overlay;
    if (reward.balance == Balance::tokens) overlay.updateToken(reward.amount);
    else if (reward.balance == Balance::cash) overlay.updateCash(reward.amount);
    else overlay.updatePowerUp(reward.amount);

    scope.after(450ms, [this, &counter, amount = reward.amount] {
        counter.write(counter.shown() + amount);
        const auto at = popup->fromStage(counter.place() + Point{20, 60});
        const auto gained = popup->text(fmt::format("+{}", amount), {.x = at.x, .y = at.y, .size = 40, .color = rgb(0x9CF04A), .outline = 0.15f});
        bump(gained, 1.3f);
        scope.after(800ms, [gained] { gained->remove(); });
    });

    move(flying->getGroup(), {.y = to.y, .time = 800ms, .ease = Ease::inOut});
    co_await move(flying->getGroup(), {.x = to.x, .time = 800ms, .ease = Ease::in});
    flying->destroy();
    arrived.set();
}
