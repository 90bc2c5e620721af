/*
 * Shows the gift stored with the player and trades it for the goods when Collect is pressed. The
 * popup is built only while a gift is stored, and its tiles show the stored amounts. What the
 * counters then gain comes from the server's answer, not from those tiles.
 */
#include "game/store/manual_reward_popup.h"

#include "game/connection/connection.h"
#include "game/kit/busy.h"
#include "game/kit/new_button.h"
#include "game/state/player.h"
#include "game/top_bar/reward_update_ui.h"

Task ManualRewardPopup::show(Ref<Group> host) {
    if (!player().getManualReward()) co_return;
    ManualRewardPopup popup(host);
    co_await popup.left();
}

ManualRewardPopup::ManualRewardPopup(const Ref<Group>& host)
    : GoodsPopup(host, "Congratulations!", "Here's a tiny compliment from us! Have fun!") {
    // Dereferenced without a check: show() has just made sure that a gift is stored.
    const auto gift = *player().getManualReward();
    std::vector<Tile> tiles;
    if (gift.tokens > 0) tiles.push_back(tokensTile(gift.tokens));
    if (gift.cash > 0) tiles.push_back(cashTile(gift.cash));
    if (gift.powerup > 0) tiles.push_back(powerUpsTile(gift.powerup));
    dataUI(tiles, 25);
    continueBtn =
        newButton(*view, {.up = art::dailyPayout["collect_green_button_up"],
                          .down = art::dailyPayout["collect_green_button_down"],
                          .y = buttonY,
                          .onRelease = [this] { scope.start(collect()); },
                          .txt = {.text = "Collect", .size = 54, .x = 30, .maxWidth = 260, .outlineColor = ink::green}});
}

Task ManualRewardPopup::collect() {
    // Never enabled again: granted or refused, collect() ends in close(), after a refusal without
    // the wait.
    continueBtn->setEnabled(false);
    Goods goods;
    {
        const Busy busy(*view, {0, buttonY});
        // The stored gift is cleared in the request's callback, which captures nothing and so
        // needs no popup.
        goods = co_await connection().requestGoods("connector.entryHandler.getManualReward", {{"pp", 2}},
                                                   [](const Record&) { player().setManualReward(); });
    }
    if (goods) {
        giveWayToCounters();
        for (const Balance balance : balances)
            if (goods.gain[balance] > 0) RewardUpdateUI().update(balance, goods.gain);
        co_await wait(1600ms);
    }
    close();
}
