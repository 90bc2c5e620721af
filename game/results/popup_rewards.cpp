/*
 * Lays out the goods of a celebration as a centred row of cards that pop up one by one, and later
 * sends the countable ones to the top bar. Balances are remembered in rewards for collecting,
 * while a frame or dauber is only shown. Collecting starts every flight in one pass and ends with
 * the last one started.
 */
#include "game/results/popup_rewards.h"

#include "game/kit/count_up.h"
#include "game/kit/ink.h"
#include "game/kit/name_resolver.h"
#include "game/kit/texture_manager.h"
#include "game/top_bar/reward_flight.h"
#include "game/top_bar/reward_update_ui.h"

namespace {
constexpr Color daubPink = rgb(0xFF6FB4);

// The text is cleared at the end so that no 0 stays on the card.
Task melt(Ref<Text> amount, int64_t from) {
    co_await countUp(amount, {.from = from, .to = 0, .time = 500ms});
    amount->set("");
}
} // namespace

// popup is taken from view's parent, so view has to be declared before it.
PopupRewards::PopupRewards(Group& parent, Point at, const PopupGoods& goods)
    : view(parent.group({.x = at.x, .y = at.y})), popup(view->parent()) {
    std::vector<Ref<Group>> shown;
    const Amounts amounts{goods.tokens, goods.cash, goods.powerUps};
    for (const Balance balance : balances) {
        // An amount of 0 or less gets neither a card nor a flight.
        if (amounts[balance] <= 0) continue;
        rewards.push_back({balance, amounts[balance], RewardCard(*view, balance, amounts[balance])});
        shown.push_back(rewards.back().card.view);
    }
    if (goods.frame) {
        const RewardCard card(*view, RewardCard::gold);
        card.picture->circle({.radius = 76, .color = rgb(0x62D6FF)});
        card.picture->image(Art("dialogs")["wexley_wave"], {.x = 4, .y = -6, .scale = 0.33f});
        card.picture->image(art::avatarNFlag[NameResolver::getFrame(goods.frame)], {.width = 196, .height = 196});
        shown.push_back(card.view);
    }
    if (goods.dauber) {
        const RewardCard card(*view, RewardCard::violet); // as it will look on a square of a card
        card.picture->rect(
            {.width = 176, .height = 176, .color = rgb(0xFFFAEC), .corner = 26, .stroke = 5, .strokeColor = ink::blue});
        card.picture->image(art::daubs[fmt::format("daub{}", goods.dauber)], {.width = 156, .height = 156, .tint = daubPink});
        shown.push_back(card.view);
    }
    constexpr float step = 270;
    for (size_t i = 0; i < shown.size(); ++i) {
        // Centres the row on the origin: two cards stand at -135 and 135, three at -270, 0 and
        // 270.
        shown[i]->x = step * (static_cast<float>(i) - static_cast<float>(shown.size() - 1) / 2);
        shown[i]->setScale(0.01f);
        // The cards follow each other by 120 ms, at 400, 520 and 640 for the first three.
        move(shown[i], {.scale = 1, .time = 300ms, .delay = Millis(400 + 120 * i), .ease = Ease::outBack});
    }
}

Task PopupRewards::collect(Gain from) {
    // With no balance to collect this stays fulfilled and the task ends at once.
    Later<> arrived = atOnce();
    for (const auto& [balance, amount, card] : rewards) {
        // Each card takes only its own share out of the gain, so several balances can be updated
        // from the same one.
        RewardUpdateUI().update(balance, from.take(Amounts::of(balance, amount)));
        arrived = flyIcon(popup, balance, card.picture->toStage({0, 0}));
        showPlus({}, balance, amount, {.at = 450ms, .lasts = 800ms});
        card.picture->alpha = 0.35f;
        // Runs beside the flight in the object's scope; collect doesn't wait for it.
        scope.start(melt(card.amount, amount));
    }
    co_await arrived;
}
