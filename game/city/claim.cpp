// The end of a city: from Claim to "COMPLETE", and its treasure's way into the top bar.
#include "game/city/city_art.h"
#include "game/city/city_build_ui.h"
#include "game/city/city_treasure.h"
#include "game/connection/connection.h"
#include "game/kit/audio_manager.h"
#include "game/kit/busy.h"
#include "game/kit/by_language.h"
#include "game/kit/reconnect_ui.h"
#include "game/shell/firebase.h"
#include "game/state/player.h"
#include "game/top_bar/reward_flight.h"

namespace {
// Both claim buttons take their size from here, so the grey one matches: 65 * 0.55 = 35.75 in
// Japanese.
float claimSize() {
    return 65 * byLanguage({{"ja", 0.55f},
                            {"de", 0.6f},
                            {"es_latin", 0.85f},
                            {"es", 0.85f},
                            {"ru", 0.9f},
                            {"ko", 0.85f},
                            {"fr", 0.9f},
                            {"pt", 0.9f}});
}

// All but the balances. Its looks are for sale from now on; the player doesn't own them yet.
void applyTreasureRewards(int city, const Record& rewards) {
    const Treasure treasure(rewards);
    // From here on BuildState::of() says claimed, but the page doesn't show it yet: claim() has
    // blocked it, and cityCompleteAnimation() tells it later.
    BuildState(BuildState::CLAIMED).storeFor(city);
    if (treasure.frame) player().setFrameCounter(1);
    if (treasure.avatar) player().setAvatarCounter(1);
    if (treasure.daub) player().setDauberCounter(1);
    player().setRewardUnlock(field(rewards, "reward_unlock"));
    // The tokens are added only where the statistics have the entry already: 12 with 3 from the
    // treasure become 15.
    if (Record& stats = player().getStatsData(); stats.contains("daily_credits"))
        stats["daily_credits"] = int64_t{whole(stats, "daily_credits")} + treasure.dailyToken;
}
} // namespace

void CityBuildUI::claimBtnUI() {
    // Taken from the Build button, whose place it fills: 75 + 5 = 80 below the panel's centre.
    const Point at{0, buildModeBtn->y + 5};
    claimBtn = newButton(*buildModeGroup, {.up = art::cityBuild["claim_up"],
                                           .down = art::cityBuild["claim_down"],
                                           .y = at.y,
                                           .onPress = [this] { pressedAt = engine().clock.now(); },
                                           .onRelease =
                                               [this] {
                                                   // A press of a second or more does nothing at all
                                                   // here.
                                                   if (pressWasShort()) scope.start(claim());
                                               },
                                           .txt = {.text = "Claim", .size = claimSize(), .outlineColor = ink::gold}});
    disClaimBtn = greyButton(*buildModeGroup, "claim_up_grey", at, {.text = "Claim", .size = claimSize()});
    pulseClaimAfter(1250ms);
}

void CityBuildUI::pulseClaimAfter(Millis delay) {
    // One pulse at most is waiting: a new delay replaces the old one.
    claimPulse.cancel();
    claimPulse = scope.after(delay, [this] { firstTrans.zoomInOut(claimBtn, 300ms); });
}

Task CityBuildUI::claim() {
    // Checked before anything changes, so without a connection the page stays as it was.
    if (!connection().isConnected()) co_return reconnectUI().create(true);
    // Tells returnToCitiesListener() that this return isn't a plain one.
    returnToMM = false;
    claimPulse.cancel();
    firstTrans.clear();
    logEvent("btn_claimBtn", cityEventParams(cityNumber));
    // Before the first wait, so that no second press gets in and the tick doesn't take in the
    // claimed state early.
    block();
    // Claim can be pressed in build mode or from the lobby. The exchange marks it open and tells
    // which it was; only from the lobby do the bars have to leave.
    if (std::exchange(open, true)) co_await wait(10ms);
    else co_await makeWay();

    Goods goods;
    {
        // The inner block ends Busy as soon as the answer is here, before the chest appears; goods
        // outlives it.
        const Busy busy(*lobby, claimBtn->bounds().middle());
        goods = co_await connection().requestGoods(
            "connector.entryHandler.cityCompTreasure", {{"cityId", cityNumber}, {"newForm", true}},
            [city = cityNumber](const Record& reply) { applyTreasureRewards(city, field(reply, "rewards")); });
    }
    // Build mode stays open, and with the blocker gone the tick follows the player's state again.
    if (!goods) {
        buildBack->remove();
        co_return;
    }

    cityBuildHint().clear();
    // Not awaited; cityCompleteAnimation() brings the panel back.
    move(buildModeGroup, {.alpha = 0, .time = 200ms}); // the chest stands where the panel does
    co_await CityTreasure::show(lobby, Treasure(field(goods.reply, "rewards")), treasureSize);
    co_await cityCompleteAnimation();
    co_await returnToCitiesListener();
    co_await wait(2s);
    co_await updateTopMenuUI(goods.gain);
}

Task CityBuildUI::cityCompleteAnimation() {
    playSound(sounds::CITY_COMPLETE);
    const auto fanfare = figure(cityBuildGroup, "city_completedfinal", {cityCompleteImg->x, cityCompleteImg->y});
    fanfare->getGroup()->placeBefore(cityCompleteImg);
    // Started here and awaited at the end, so the banner falls while the fanfare still plays.
    const auto over = fanfare->playOnce("animation");
    co_await wait(750ms); // by then the fireworks have begun
    // Set by hand, because the blocked page doesn't fetch it; refresh() then shows the banner and
    // hides what a finished city doesn't need.
    cityBuildingData = BuildState(BuildState::CLAIMED);
    refresh();
    // The banner jumps up by 330, from 140 below the middle to 190 above, and bounces back to the
    // place kept in rest.
    const float rest = std::exchange(cityCompleteImg->y, cityCompleteImg->y - 330);
    cityCompleteImg->alpha = 0;
    move(cityCompleteImg, {.alpha = 1, .time = 60ms});
    move(cityCompleteImg, {.y = rest, .time = 1000ms, .ease = Ease::outBounce});
    co_await over;
    fanfare->destroy();
    move(buildModeGroup, {.alpha = 1, .time = 200ms});
    logEvent("cityBuild_complete", cityEventParams(cityNumber));
}

Task CityBuildUI::updateTopMenuUI(Gain gain) {
    std::vector<Later<>> counted;
    for (const Balance kind : balances) {
        if (gain[kind] <= 0) continue;
        showPlus(lobby, kind, gain[kind], {.at = 0ms, .lasts = 2s});
        // The counters start together and are awaited afterwards, so the wait is as long as the
        // slowest, not the sum.
        counted.push_back(countUps.update(kind, gain, lobby));
    }
    for (const auto& count : counted) co_await count;
    topMenu().updateData(); // new looks are introduced on a veil, which would cover the counters
}
