// The road of one building: from the touch on its icon to its star.
#include "game/city/city_art.h"
#include "game/city/city_build_ui.h"
#include "game/connection/connection.h"
#include "game/kit/audio_manager.h"
#include "game/kit/busy.h"
#include "game/kit/reconnect_ui.h"
#include "game/kit/shine.h"
#include "game/offers/ads_manager.h"
#include "game/shell/firebase.h"
#include "game/state/player.h"
#include "game/top_bar/dice_animation.h"
#include "game/top_bar/reward_flight.h"

namespace {
// A building's reward is of one kind.
Balance kindOf(const Record& rewards) {
    // The order of balances decides when a reply names several kinds. One that names none counts
    // as tokens.
    for (const Balance kind : balances)
        if (rewards.contains(nameOf(kind))) return kind;
    return Balance::tokens;
}

// Runs as the reply handler of the request in build(). It works from the two numbers alone and
// touches nothing of the page. The state is stored here first, so that lightStar() finds the new
// building when it reads the city again.
void takeBuilding(int city, int building, const Record& reply) {
    BuildState(whole(reply, "cityBuilding")).storeFor(city);
    countOrderedBuildings();
    Record parameters = cityEventParams(city);
    parameters["bId"] = building;
    logEvent("building_complete", parameters);
}

// The shared city parameters lose their tokens and powerUps entries here, and gain what this
// building costs in cash and items.
void logBuildPress(int city, int building) {
    const BuildingCost cost(city, building);
    Record parameters = cityEventParams(city);
    parameters.erase("tokens");
    parameters.erase("powerUps");
    parameters.update({{"bId", building}, {"cashSpent", cost.cash}, {"collectionReq", cost.items}});
    logEvent("buildBtn_Building", parameters);
}

// The ground feels the weight.
Task thump(Ref<Group> page) {
    // Each step waits for the one before, 240 ms in all. The last value must be 0, or the page
    // would stay shifted.
    for (const float y : {14.0f, 0.0f, 5.0f, 0.0f}) co_await move(page, {.y = y, .time = 60ms, .ease = Ease::out});
}
} // namespace

void CityBuildUI::touchBuilding(int building) {
    const BuildingCost cost(cityNumber, building);
    // The popup of the building touched before must shrink while the member still holds it, since
    // the next line replaces it.
    popup.shrink();
    popup = RequirementPopup(*cityBuildGroup, cityNumber, building, site(building).place,
                             [this, building] { scope.start(build(building)); });
    firstTrans.zoomInOut(popup.buildBtn, 300ms);
    checkHint(cost);
    offerWhatLacks(cost);
    refresh();
    if (const auto icon = site(building).animation) icon->animationGroup->toFront();
}

// Items are won in rounds, cash is sold in the shop: the way there pulses.
void CityBuildUI::checkHint(const BuildingCost& cost) {
    // The pulse left by the last building goes first, whatever this one needs. Missing items are
    // tested before missing cash, so a building that lacks both sends the player to win items.
    returnTrans.clear();
    if (cost.lacksItems) {
        hint(BuildHint::noItems);
        returnTrans.zoomInOut(returnToCityBtn, 200ms);
    } else if (cost.lacksCash) {
        hint(BuildHint::noCash);
        returnTrans.zoomInOut(topMenu().cityCash().view, 200ms);
    } else if (cost.affordable) {
        hint(BuildHint::pressBuild);
    }
}

void CityBuildUI::offerWhatLacks(const BuildingCost& cost) {
    // The flag is used up only when there is an offer to show, because the test for an empty one
    // comes first. After that, further touches bring no offer until adsFlag is set again.
    if (cost.offer().empty() || !std::exchange(adsFlag, false)) return;
    // The cost belongs to touchBuilding() and is gone when the two seconds are over, so the
    // placement is copied into the callback.
    scope.after(2s, [this, placement = std::string(cost.offer())] {
        if (open && !buildBack) offers().show(placement); // not into what the player has begun since
    });
}

void CityBuildUI::removebuildBtnAndReward() {
    std::exchange(popup, {}).shrink();
    // With a claimBtn on the page, firstTrans is left running.
    if (!claimBtn) firstTrans.clear();
    returnTrans.clear();
    refresh();
}

// Without a connection nothing is logged, ordered or blocked. Otherwise the order is noted before
// the request goes out, and takeBuilding() stores the answer.
Task CityBuildUI::build(int building) {
    if (!connection().isConnected()) co_return reconnectUI().create(true);
    firstTrans.clear();
    logBuildPress(cityNumber, building);
    orderBuilding(cityNumber, building);
    block();
    Goods goods;
    {
        // Busy lasts only for this inner block, so it is gone before the building rises; goods is
        // declared outside to outlive it. The button's place is read while the popup still stands.
        const Busy busy(*lobby, popup.buildBtn->bounds().middle());
        goods = co_await connection().requestGoods(
            "connector.entryHandler.addCityBuildings", {{"cityId", cityNumber}, {"bId", building}},
            [city = cityNumber, building](const Record& reply) { takeBuilding(city, building, reply); });
    }
    if (goods) {
        std::exchange(popup, {}).shrink();
        co_await buildCityListener(building);
        // The star is lit once on either path: buildingRewardAnimation() lights it itself after
        // the reward has been shown. Goods are moved away here, so nothing below may read them.
        if (field(goods.reply, "rewards").is_object()) co_await buildingRewardAnimation(site(building).place, std::move(goods));
        else lightStar();
        // Has to follow the star, because praise() reads the cityBuildingData that lightStar()
        // renews.
        praise();
    }
    // Reached with or without goods. While buildBack stands, late offers and hints hold back.
    buildBack->remove();
}

// Behind scaffolding and dust the dark shape becomes the building.
Task CityBuildUI::buildCityListener(int building) {
    Site& here = site(building);
    here.build->remove();
    refresh();
    firstTrans.zoomInOut(here.overlay, 150ms);
    playSound(sounds::CITY_BUILDING, {.volume = 1, .loops = 1});
    const auto works = figure(cityBuildGroup, "build_progressfinal", here.place);
    co_await works->playOnce("buildprogressfinal");
    works->destroy();
    firstTrans.clear();

    // The fade, the dust and the thump run side by side. The 300 ms wait covers the 150 ms fade
    // and the 240 ms thump, so the overlay is removed only once it can't be seen.
    move(here.overlay, {.alpha = 0, .time = 150ms});
    burst(*cityBuildGroup, here.place, 2.6f);
    scope.start(thump(cityBuildGroup->parent()));
    co_await wait(300ms);
    here.overlay->remove();
}

Task CityBuildUI::buildingRewardAnimation(Point from, Goods goods) {
    const Record& rewards = field(goods.reply, "rewards");
    const Balance kind = kindOf(rewards);
    // The counted gain is shown, except for power-ups and for a gain below zero, where the reply's
    // own number stands in. A cash gain of -200 with 300 in the reply shows 300.
    const int64_t amount = kind == Balance::powerUps || goods.gain[kind] < 0 ? whole(rewards, nameOf(kind)) : goods.gain[kind];

    DiceAnimationClass reward;
    const auto shown = reward.createRewardStartAnimation({.skeleton = "buildgamereward",
                                                          .animationName = nameOf(kind) + "in",
                                                          .animationName1 = nameOf(kind) + "idle",
                                                          .speed = 1.5f,
                                                          .start = from});
    move(buildModeGroup, {.alpha = 0, .time = 200ms}); // the reward stands where the panel does
    co_await wait(100ms);
    const auto tmpShowVal = rewardAmount(*reward.animationGroup, amount, {60, 130}, 100);
    // The figure has been appearing since it was created above; the panel's fade and the number
    // ran alongside it.
    co_await shown;

    scope.start(drain(tmpShowVal, amount, 5));
    collect(kind, amount, goods.gain, reward.flyOn(*lobby, art::avatarNFlag[nameOf(kind)]));
    move(reward.animationGroup, {.alpha = 0, .time = 200ms, .delay = 100ms});
    move(buildModeGroup, {.alpha = 1, .time = 200ms, .delay = 200ms});
    lightStar();
    // As long as the flight that collect() starts, so reward, a local, lasts until its picture has
    // landed.
    co_await wait(500ms);
}

// The reward flies to its counter, which counts up.
void CityBuildUI::collect(Balance kind, int64_t amount, const Gain& gain, Ref<Image> picture) {
    // Cash goes to the city's own chip if that is on screen. All other rewards, and cash without
    // the chip, go to the counter of their kind.
    const bool toChip = kind == Balance::cash && topMenu().cityCash().view;
    if (toChip) {
        topMenu().updateCashRewardsCity(gain);
    } else {
        countUps.update(kind, gain, lobby);
        showPlus(lobby, kind, amount, {.at = 0ms, .lasts = 2s});
    }
    const Point to = (toChip ? topMenu().cityCash() : topMenu().counter(kind)).place() - Point{100, 0};
    picture->toFront();
    move(picture, {.x = to.x, .y = to.y, .scale = 0.3f, .time = 500ms}).then([=] { picture->remove(); });
}

void CityBuildUI::lightStar() {
    cityBuildingData = BuildState::of(cityNumber);
    refresh();
    // Stars count from 1 and the array from 0: three stars bump index 2. A count of 0 is raised to
    // 1, which keeps the index from becoming -1.
    const auto star = starsArr[std::max(cityBuildingData.stars(), 1) - 1];
    bump(star, 1.6f);
    burst(*cityBuildGroup, {star->x, star->y});
    playSound(sounds::STAR_FILL);
}

void CityBuildUI::praise() {
    if (cityBuildingData.awaitsClaim()) return hint(BuildHint::pressClaim);
    // When the praise is over the next step is hinted, unless another building has been started by
    // then.
    hint(BuildHint::wellDone, scope.guard([this] {
        if (!buildBack) hintNextStep();
    }));
}
