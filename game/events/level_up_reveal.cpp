/*
 * Shows what a new level brings: a chest opens, the prizes rise out of it side by side, and the
 * scene stays until the player presses the skip button. prizesOf() turns the reward into a row of
 * pictures, and raise() brings up one of them as a task of its own. The balances in the top bar
 * move only after the popup has begun to close. Marking new items with the player is separate, in
 * takeLevelUpItems(), which xpRewardUI() does not call.
 */
#include "game/events/level_up_reveal.h"

#include "engine/engine.h"
#include "game/kit/animation.h"
#include "game/kit/audio_manager.h"
#include "game/kit/name_resolver.h"
#include "game/kit/new_button.h"
#include "game/kit/popup.h"
#include "game/kit/shine.h"
#include "game/shell/regional.h"
#include "game/state/player.h"
#include "game/top_bar/reward_flight.h"
#include "game/top_bar/reward_update_ui.h"

namespace {
struct Prize {
    std::string_view label;
    Frame picture;
    float size;
    std::optional<int64_t> amount = {}; // items have a lock in its place
    Color tint = white;
    float x = 0; // from the middle of the screen
};

Frame itemPicture(const std::string& key, const Art& sheet, std::string_view standIn) {
    // The picture may not have been fetched yet; then one from the sheet stands in for it.
    const Frame fetched = fetchedPicture(key);
    return fetched ? fetched : sheet[standIn];
}

std::vector<Prize> prizesOf(const LevelUpReveal& reveal) {
    const bool potions = reveal.event == LevelUpReveal::potions;
    const Art& sheet = art::avatarNFlag;
    const auto avatar = text(reveal.levelUpReward, "avatar"), daub = text(reveal.levelUpReward, "daub"),
               frame = text(reveal.levelUpReward, "frame");

    std::vector<Prize> row;
    if (reveal.cash) row.push_back({"Cash", sheet["cash"], 180 * 0.8f, reveal.cash});
    if (reveal.token) row.push_back({"Token", sheet["token"], 180 * 0.8f, reveal.token});
    if (!avatar.empty()) row.push_back({"Avatar", itemPicture(avatar, sheet, potions ? "avatar1" : "avatar11"), 300 * 0.4f});
    if (!daub.empty()) row.push_back({"Dauber", itemPicture(daub, art::daubs, "daub1"), 100 * 0.9f, {}, rgb(0xFF6FB4)});
    if (!frame.empty()) row.push_back({"Frame", itemPicture(frame, sheet, "frame1"), 160 * 0.7f});

    constexpr float apart = 350;
    // Centres the row on 0 whatever its length: three prizes stand at -350, 0 and 350, two at -175
    // and 175.
    float x = -apart * static_cast<float>(row.size() - 1) / 2; // an earlier season may have brought some of them
    for (Prize& prize : row) prize.x = std::exchange(x, x + apart);
    return row;
}

std::shared_ptr<Animation> clipAt(const Ref<Group>& parent, std::string_view skeleton, Point at) {
    return Animation::create({.skeleton = skeleton, .parent = parent, .x = at.x, .y = at.y, .scale = 0.8f});
}

// Takes the prize by value, because the caller's list is gone while this coroutine still runs.
Task raise(Ref<Group> layer, Prize prize) {
    const Point to{screen().middle().x + prize.x, screen().height * 0.16f};
    const auto rays = clipAt(layer, "reward_framefinal", to);
    rays->play("rotating_animation", {.loop = true});
    fadeIn(rays->getGroup());
    const auto box = layer->image(
        prize.picture,
        {.x = to.x, .y = screen().middle().y, .width = prize.size, .height = prize.size, .alpha = 0, .tint = prize.tint});
    co_await move(box, {.y = to.y, .alpha = 1, .time = 500ms});

    box->toFront();
    layer->text(prize.label, {.x = to.x, .y = to.y - 110, .size = 50, .maxWidth = 320, .outline = ink::line});
    // Sums of money end here. An item has no amount and goes on to the lock, which opens once and
    // then idles until the popup's scope ends the scene.
    if (prize.amount) {
        layer->text(grouped(*prize.amount), {.x = to.x, .y = to.y + 105, .size = 50, .outline = ink::line});
        co_return;
    }
    const auto lock = clipAt(layer, "lockanimation", to + Point{0, 65});
    co_await lock->playOnce("unlock");
    co_await wait(300ms);
    lock->play("idleunlock", {.loop = true});
}

Later<> addSkipButton(Group& layer) {
    // The button's handler and the caller hold copies of the same Later, so a press wakes whoever
    // awaits the returned one.
    Later<> skipped;
    newButton(layer, {.up = art::avatarNFlag["fastforword_off"],
                      .down = art::avatarNFlag["fastforword_on"],
                      .x = screen().width / 1.2f,
                      .y = screen().height / 1.3f,
                      .onRelease = [skipped] { skipped.set(); }});
    return skipped;
}

// Above everything: it goes on when the event's screen closes.
void updateTopMenuUI(const Gain& gain) {
    for (const Balance balance : {Balance::tokens, Balance::cash}) {
        // Balances without a gain are passed over, so neither a plus nor a count is shown for
        // them.
        if (gain[balance] <= 0) continue;
        showPlus({}, balance, gain[balance], {.at = 0ms, .lasts = 2200ms});
        RewardUpdateUI().update(balance, gain);
    }
}
} // namespace

void takeLevelUpItems(const Record& levelUpReward) {
    player().setRewardUnlock(field(levelUpReward, "reward_unlock"));
    // Only the kinds that the reward names are marked; the counters of the others stay as they
    // are.
    if (!text(levelUpReward, "avatar").empty()) player().setAvatarCounter(1);
    if (!text(levelUpReward, "daub").empty()) player().setDauberCounter(1);
    if (!text(levelUpReward, "frame").empty()) player().setFrameCounter(1);
}

Task xpRewardUI(Ref<Group> host, LevelUpReveal reveal) {
    const bool potions = reveal.event == LevelUpReveal::potions;
    // The start of the clip names: with "in", "idle" and "out" added it makes the three clips of
    // the chosen chest.
    const std::string clips = potions ? "reward_treasure" : "reward_box";
    Popup popup({.veil = veils::deep, .popIn = false, .parent = host});
    playSound(sounds::REWARD_MISC);
    const auto chest = Animation::create({.skeleton = potions ? "buildmode_treasurefinal" : "giftbox",
                                          .parent = popup.layer,
                                          .x = screen().middle().x,
                                          .y = screen().height / 1.3f});
    co_await chest->playOnce(clips + "in");
    chest->play(clips + "idle", {.loop = true});
    co_await wait(500ms);
    // All prizes start together and not one after another. They run in the popup's scope, so their
    // endless clips cannot outlive it.
    for (const Prize& prize : prizesOf(reveal)) popup.scope.start(raise(popup.layer, prize));
    co_await wait(500ms);
    // Nothing but a press leads on from here; there is no time limit.
    co_await addSkipButton(*popup.layer);

    // Tells the caller at the press, before the chest has left.
    reveal.skipped();
    co_await chest->playOnce(clips + "out");
    co_await wait(100ms);
    // Not awaited, so the balances below start moving while the popup is still on its way out.
    popup.closeGently();
    updateTopMenuUI(reveal.gain);
}
