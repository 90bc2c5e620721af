#include "game/results/popup_rewards.h"

#include "game/kit/count_up.h"
#include "game/kit/texture_manager.h"
#include "game/state/player.h"
#include "game/top_bar/reward_flight.h"
#include "game/top_bar/reward_update_ui.h"

namespace {
constexpr Color brown = rgb(0x873B21), daubRed{0.776f, 0.266f, 0.054f};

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
    const auto balance = [&](Balance kind, const char* picture, int amount) {
        if (amount <= 0) return;
        const auto reward = show(art::cityUnlock[picture], {.y = -40});
        reward->text(std::to_string(amount), {.y = 90, .size = 70, .color = brown});
        rewards.push_back({kind, amount, reward});
    };
    balance(Balance::tokens, "payOutToken", goods.tokens);
    balance(Balance::cash, "payOutCash", goods.cash);
    balance(Balance::powerUps, "payOutPowerUp", goods.powerUps);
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

Task PopupRewards::collect(Gain from) {
    Later<> arrived = atOnce();
    for (const auto& [balance, amount, shown] : rewards) {
        RewardUpdateUI().update(balance, from.take(Amounts::of(balance, amount)));
        arrived = flyIcon(popup, balance, shown->toStage({0, -40}));
        showPlus({}, balance, amount, {.at = 450ms, .lasts = 800ms});
        shown->child(0)->alpha = 0.35f;
        scope.start(melt(shown->child(1).as<Text>(), amount));
    }
    co_await arrived;
}
