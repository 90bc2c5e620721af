/*
 * Offers rewards that are still recorded in the weekly data, and claims them from the server. show
 * opens the window only if something is due, then sleeps until claim has set answered. An
 * unanswered request leaves answered unset, so the window stays open for another press; other
 * outcomes let show go on, and only goods that were granted fly to the top bar.
 */
#include "game/daily/task_payout.h"

#include "game/connection/connection.h"
#include "game/kit/new_button.h"
#include "game/quests/week_events.h"
#include "game/state/player.h"
#include "game/top_bar/reward_flight.h"

namespace {
Amounts unclaimed() {
    // The list holds tokens, power-ups and cash, in that order. Resizing fills missing places with
    // zero, so an absent or short list is safe to index, and negative entries count as nothing.
    auto held = numbersFrom(field(player().getCurrentWeeklyCData(), "reward"));
    held.resize(3);
    return {.tokens = std::max(0, held[0]), .cash = std::max(0, held[2]), .powerUps = std::max(0, held[1])};
}
} // namespace

bool TaskPayout::isDue() { return unclaimed() != Amounts{}; }

Task TaskPayout::show(Ref<Group> host) {
    if (!isDue()) co_return;
    logWeek("popupDW");
    TaskPayout popup(host);
    const Goods goods = co_await popup.answered;
    // An answer without goods ends the window with no flight and no collect event.
    if (!goods) co_return;
    logWeek("collectDW");
    popup.giveWayToCounters();
    flyToTopBar(goods.gain, {.parent = popup.layer, .plus = PlusNote{.at = 0ms, .lasts = 2s}});
    // The plus note starts at once and lasts 2 s, which leaves 300 ms before the window goes.
    co_await wait(2300ms);
}

TaskPayout::TaskPayout(const Ref<Group>& host) : GoodsPopup(host, "DAILY TASK", "Claim your Reward:"), due(unclaimed()) {
    std::vector<Tile> tiles;
    if (due.tokens) tiles.push_back(tokensTile(due.tokens));
    if (due.powerUps) tiles.push_back(powerUpsTile(due.powerUps));
    if (due.cash) tiles.push_back(cashTile(due.cash));
    dataUI(tiles, 25);
    newButton(*view, {.up = art::cityUnlock["continue_button_up"],
                      .down = art::cityUnlock["continue_button_down"],
                      .y = buttonY,
                      .onRelease = [this] { claim(); },
                      .txt = {.text = "Continue", .size = 58, .outlineColor = ink::green},
                      .sound = ""});
}

// The button stays alive until an answer comes: pressing it is the way to try again. The server pays once.
void TaskPayout::claim() {
    // Once an answer has been accepted, further presses during the flight must not send another
    // request.
    if (answered.ready()) return;
    ring.emplace(view, Point{0, buttonY});
    Record reward = Record::object();
    // Only amounts above zero go into the request: 100 tokens and no cash sends a token entry and
    // no cash entry.
    for (const auto& [name, amount] : {std::pair{"token", due.tokens}, {"powerup", due.powerUps}, {"cash", due.cash}})
        if (amount) reward[name] = amount;
    connection()
        .requestGoods("connector.entryHandler.clearQuestReward", {{"clear", true}, {"reward", reward}},
                      [](const Record& reply) { player().setCurrentWeeklyCData(field(reply, "qInfo")); })
        .then([answered = answered, stop = scope.guard([this] { ring.reset(); })](Goods goods) mutable {
            // The spinner goes after a failed attempt too, which shows that the button can be
            // pressed again.
            stop();
            if (goods.outcome != Goods::unanswered) answered.set(std::move(goods));
        });
}
