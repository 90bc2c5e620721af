/*
 * Pays out winnings that the player has still to collect, from the weekly league and the daily
 * tournament. Each entry function reads its record from the player, gives up with none if it isn't
 * an object, and packs what differs into Winnings. The shared collect() shows them, waits for the
 * button, sends the request and plays the payout. The record is cleared only from within the
 * reply, so a failed request leaves it for another try.
 */
#include "game/daily/payouts.h"

#include "game/daily/reward_popup.h"
#include "game/kit/fitted_text.h"
#include "game/shell/firebase.h"
#include "game/shell/regional.h"
#include "game/shell/translations.h"
#include "game/state/player.h"

#include <algorithm>
#include <numeric>

namespace {
// From the middle of one card to the middle of the next.
constexpr float slot = 260;
using Places = std::map<Balance, float>; // of the cards, from the middle

// All that differs between the two payouts, so that collect() needs no cases of its own.
struct Winnings {
    std::string event, route;
    Record body; // beside the amounts
    std::string_view what, where;
    std::string result;
    Amounts amounts;
    Places places;
    // Clears the record on the player. A plain function pointer, so the lambda given for it can't
    // capture anything.
    void (*usedUp)();
};

Places centred(const Amounts& amounts) {
    const auto count = std::count_if(balances.begin(), balances.end(), [&](Balance kind) { return amounts[kind] > 0; });
    Places places;
    // Three cards stand at -260, 0 and 260, two at -130 and 130, and one at 0. Amounts of zero get
    // no card and leave no gap.
    float x = -slot * static_cast<float>(count - 1) / 2;
    for (const Balance kind : balances)
        if (amounts[kind] > 0) places[kind] = std::exchange(x, x + slot);
    return places;
}

// In the tournament a lone card keeps to its side.
Places sided(const Amounts& amounts) {
    Places places = centred(amounts);
    // Tokens alone go to -130, anything else alone to 130. With two or more cards the centred
    // places stay.
    if (places.size() == 1) places.begin()->second = amounts.tokens > 0 ? -slot / 2 : slot / 2;
    return places;
}

// The winnings are taken by value, because the coroutine still needs them after the caller's
// temporary is gone.
Async<Payout> collect(Ref<Group> host, Winnings won) {
    const Amounts amounts = won.amounts;
    logEvent(won.event + "_screen", {{"dayId", player().getNoOfGameDays()}, {"level", player().getCurrentLevel()}});
    RewardPopup popup(host, art::dailyPayout["collect_base"], "CONGRATULATIONS!");
    popup.line(won.what, -248, 40);
    popup.line(won.where, -203, 40);
    fitted(*popup.view, won.result,
           {.y = -134, .size = 78, .color = rgb(0xFFD23A), .maxWidth = 700, .outline = ink::line, .outlineColor = ink::gold});
    popup.line("Claim your Reward:", -62, 40);
    for (const auto& [kind, x] : won.places) popup.addCard(kind, amounts[kind], {x, 116});
    popup.addButton({.up = art::dailyPayout["collect_green_button_up"],
                     .down = art::dailyPayout["collect_green_button_down"],
                     .txt = {.text = "Collect", .x = 30, .maxWidth = 260, .outlineColor = ink::green}});
    co_await popup.pressed;

    // Adds the amounts to what the body already holds. For the weekly reward the list in
    // powerupArr goes along with its sum in powerUpValue.
    won.body.update({{"creditsValue", amounts.tokens}, {"cashValue", amounts.cash}, {"powerUpValue", amounts.powerUps}});
    // The record is dropped only if the reply has updateExtra; with any other reply it stays on
    // the player. The callback keeps its own copy of the function pointer.
    const Goods goods = co_await popup.collect(won.route, won.body, [usedUp = won.usedUp](const Record& reply) {
        if (reply.contains("updateExtra")) usedUp();
    });
    // Nothing flies to the top bar and no collected event is logged unless the goods have come.
    if (!goods) co_return Payout::failed;
    logEvent(won.event + "_collected", {{"dayId", player().getNoOfGameDays()},
                                        {"token", amounts.tokens},
                                        {"cash", amounts.cash},
                                        {"powerups", amounts.powerUps},
                                        {"level", player().getCurrentLevel()}});
    co_await popup.payOut(goods.gain);
    co_await wait(1s);
    co_return Payout::collected;
}
} // namespace

Async<Payout> createWeeklyRewardTab(Ref<Group> host) {
    const Record reward = player().getWCRewards();
    if (!reward.is_object()) co_return Payout::none;
    const auto powerUps = numbersFrom(field(reward, "powerUps"));
    // The power-ups come as a list of numbers, but share one card: 2, 0 and 1 show as 3. The
    // 64-bit zero keeps the sum in 64 bits.
    const Amounts amounts{whole(reward, "tokens"), whole(reward, "cash"),
                          std::reduce(powerUps.begin(), powerUps.end(), int64_t{0})};
    co_return co_await collect(host, {.event = "weekly_challenge_reward",
                                      .route = "connector.entryHandler.collectWCRewards",
                                      .body = {{"powerupArr", powerUps}},
                                      .what = "Your position in",
                                      .where = "in Weekly Ranking!",
                                      .result = capitals(text(reward, "lName")),
                                      .amounts = amounts,
                                      .places = centred(amounts),
                                      .usedUp = [] { player().setWCRewards(); }});
}

Async<Payout> createRewardTab(Ref<Group> host) {
    const Record reward = player().getDTRewards();
    if (!reward.is_object()) co_return Payout::none;
    // Here the power-ups are a single number, so nothing has to be added up.
    const Amounts amounts{whole(reward, "token"), whole(reward, "cash"), whole(reward, "powerup")};
    co_return co_await collect(host, {.event = "daily_tournament_24reward",
                                      .route = "connector.entryHandler.collectDTRewards",
                                      .body = {{"collected", true}},
                                      .what = "Your score in",
                                      .where = "in Daily Tournament",
                                      .result = grouped(whole(reward, "score")),
                                      .amounts = amounts,
                                      .places = sided(amounts),
                                      .usedUp = [] { player().setDTRewards(); }});
}
