/*
 * Runs the daily chest from its opening to the flight of the prizes into the top bar. rewardTab
 * owns the window as a local and waits on wanted, which the two buttons answer with true or false.
 * The amounts are fixed when the window is built, and the same ones are drawn by addAmount, sent
 * by collect and logged. A VIP whose status lapses meanwhile gets a fresh window with the amounts
 * that now apply.
 */
#include "game/daily/daily_reward.h"

#include "game/connection/online.h"
#include "game/daily/flash_notice.h"
#include "game/daily/prize_wheel.h"
#include "game/kit/audio_manager.h"
#include "game/kit/busy.h"
#include "game/kit/dialog.h"
#include "game/kit/digits.h"
#include "game/kit/fitted_text.h"
#include "game/offers/ads_manager.h"
#include "game/shell/firebase.h"
#include "game/state/player.h"
#include "game/top_bar/reward_flight.h"
#include "rules/gifts.h"

Async<bool> DailyReward::rewardTab(Ref<Group> host) {
    logEvent("daily_reward_tab", player().commonEventParams());
    DailyReward tab(host);
    co_await tab.open();
    for (;;) {
        // Each round puts a fresh Later in place before waiting, so that after a failed try the
        // buttons have something new to answer.
        if (!co_await (tab.wanted = {})) co_return false;
        // vip was taken at construction and decides the look and the power-ups, so the old window
        // is closed and a new one built instead of altering this one.
        if (tab.vip && !player().getVIP()) { // the month has ended under the window
            tab.close();
            co_return co_await rewardTab(host);
        }
        // Only a live connection leaves the loop; otherwise the notice shows and the buttons can
        // be pressed again.
        if (co_await isOnline()) break;
        flashNotice(tab.layer, noInternet, nearTheTop, 1s);
    }
    if (!co_await tab.collect()) {
        co_await tellWhyItFailed(host);
        co_return false;
    }
    co_await move(tab.view, {.scale = 0.7f, .alpha = 0, .time = 150ms, .delay = 200ms});
    co_await offers().show("before_daily_spin");
    co_return true;
}

DailyReward::DailyReward(const Ref<Group>& host) : Popup({.veil = 0.5f, .popIn = false, .parent = host}), vip(player().getVIP()) {
    // Negative amounts count as 0; rules:: supplies the usual ones.
    amounts.tokens = std::max(0, whole(player().getStatsData(), "daily_credits", rules::dailyTokens));
    amounts.cash = std::max(0, whole(player().getStatsData(), "daily_cash", rules::dailyCash));
    if (vip)
        for (const int count : numbersFrom(player().getVIPPowerUps())) amounts.powerUps += std::max(0, count);
}

Task DailyReward::open() {
    const std::string look = vip ? "vip" : "";
    const auto chest = Animation::create({.skeleton = "daily rewards", .parent = view});
    // The handler holds the chest weakly; a strong reference kept inside the chest's own clip
    // would keep the chest alive. If it has gone by the end of the opening, no idle loop starts.
    chest->play("animation" + look, {.completed = [clips = std::weak_ptr(chest), look] {
                    if (const auto shown = clips.lock()) shown->play("idle" + look, {.loop = true});
                }});
    co_await wait(150ms);
    playSound(sounds::REWARD_MISC);
    co_await wait(350ms);
    celebrate(*this);
    fitted(*view, "DAILY REWARD",
           {.y = -310, .size = 60, .maxWidth = 500, .outline = ink::line, .outlineColor = vip ? ink::gold : ink::red});
    addAmount(Balance::tokens, {-390, 60}, "Tokens");
    addAmount(Balance::cash, {390, 60}, "Cash");
    if (vip) addAmount(Balance::powerUps, {0, -180}, "");
    collectBtn = newButton(*view, {.up = art::dailySpin["collectbutton_off"],
                                   .down = art::dailySpin["collectbutton_on"],
                                   .y = 310,
                                   .scale = 1.35f,
                                   .onRelease = [this] { wanted.set(true); },
                                   .txt = {.text = "COLLECT", .size = 48, .outlineColor = ink::green},
                                   .sound = sounds::BUTTON_COLLECT});
    closeBtn = wheelCloseButton(*view, {580, -300}, [this] { wanted.set(false); });
    fadeButton(closeBtn, true);
}

// With a label the picture stands over the number, else before it.
void DailyReward::addAmount(Balance balance, Point at, std::string_view label) {
    const bool tall = !label.empty();
    const auto row = view->group({.x = at.x, .y = at.y, .alpha = 0});
    const char* icon = balance == Balance::tokens ? "tokens" : balance == Balance::cash ? "cash" : "powerUps";
    // The picture is kept under its balance because collect hands rows to the flight as its
    // starting points.
    rows[balance] = row->image(Art("dialogs")[icon], {.x = tall ? 0 : -50.f, .y = tall ? -124.f : 0, .scale = tall ? 1 : 0.55f});
    const auto number =
        digits(*row, art::dailySpin, std::to_string(amounts[balance]), {.x = tall ? 0 : 40.f, .y = tall ? -4.f : 0, .gap = 2});
    constexpr float room = 250; // on the plate
    // Only shrinks: a number 400 wide is scaled to 0.625, one 200 wide keeps its size.
    number->setScale(std::min(1.f, room / number->bounds().width()));
    if (tall) fitted(*row, label, {.y = 62, .size = 42, .color = ink::brown, .maxWidth = 250});
    move(row, {.alpha = 1, .time = 100ms});
}

Async<bool> DailyReward::collect() {
    fadeButton(closeBtn, false);
    // Disabled before the request goes out, so that a second tap can't ask for the same reward
    // while the first is under way.
    collectBtn->setEnabled(false);
    Goods goods;
    {
        // The braces end the busy sign as soon as the answer is there, before the prizes fly.
        const Busy busy(*view, {collectBtn->x, collectBtn->y});
        goods = co_await connection().requestGoods(
            "connector.entryHandler.updateCCB",
            {{"dailyRewards", true},
             {"creditsValue", amounts.tokens},
             {"cashValue", amounts.cash},
             {"isVIP", vip},
             {"VIPPowerUps", player().getVIPPowerUps()},
             {"rewardClaimed", whole(player().getExtraData(), "daily_reward")}},
            [](const Record& reply) { player().setRewardClaimed(field(reply, "rewardClaimed")); });
    }
    // The button stays disabled here: rewardTab tells the reason and returns, and the window goes
    // with it.
    if (!goods) co_return false;
    Record event = player().commonEventParams();
    event.update({{"tokenRecieved", amounts.tokens}, {"cashRecieved", amounts.cash}, {"powerUpRecieved", amounts.powerUps}});
    logEvent("daily_reward_collected", event);
    fadeButton(collectBtn, false);
    // What flies is the gain that came with the answer, while the event above logs the amounts the
    // window showed.
    co_await flyToTopBar(goods.gain, {.parent = layer, .from = rows, .plus = PlusNote{}});
    co_return true;
}
