// COMBINE: the witch stirs while the server decides; then the mixture sinks away, the reward comes out, and a new level is
// celebrated.
#include "base/preferences.h"
#include "engine/engine.h"
#include "game/connection/connection.h"
#include "game/events/halloween_game_ui.h"
#include "game/events/level_up_reveal.h"
#include "game/shell/firebase.h"
#include "game/state/player.h"

namespace {
// A refusal tells the counts too.
void takePotions(const Record& reply) {
    // The counts come by position and replace the player's potions as a whole. Anything but an
    // array changes nothing, and the shorter of the two lists sets the end.
    const Record counts = countsFrom(field(reply, "potionsArr"));
    if (!counts.is_array()) return;
    Record potions = Record::object();
    for (size_t kind = 0; kind < std::min(counts.size(), rules::potions.size()); ++kind)
        potions[std::string(rules::potions[kind].count)] = counts[kind];
    player().setPotionsData(potions);
}

void takeMix(const Record& reply) {
    takePotions(reply);
    // The larger value stays, so a reply with 90 does not set back a player who has 120.
    player().setEventXp(std::max(player().getEventXp(), whole(reply, "newXp")));
    takeLevelUpItems(field(reply, "levelUpReward"));
    engine().preferences->set("eventTutorial", true);
}

Record eventParams(const Record& cArr, const Record& reply) {
    // Called after takeMix, so the potion counts are those that the reply has told. The digit
    // string is sent as a number, and a count that the player's data lacks is left out.
    Record event{
        {"dayId", player().getNoOfGameDays()}, {"potions", whole(cArr, "cominationString")}, {"event_xp", whole(reply, "newXp")}};
    for (const auto& potion : rules::potions)
        if (const Record& count = field(player().getPotionsData(), potion.count); !count.is_null())
            event[fmt::format("event_{}", potion.colour)] = count;
    return event;
}
} // namespace

void HalloweenGameUI::combineBtnListener() {
    if (!mixture->full()) return;
    // Almost invisible, it keeps touches off the page. The timer takes it away after 10 seconds
    // even if the mix has not come to an end by then.
    const auto blockImg = blocker(*layer, {.color = white, .alpha = 0.02f});
    scope.after(10s, [blockImg] { blockImg->remove(); });
    createHandAnimation();
    mixing.emplace().start(mix(blockImg));
}

Task HalloweenGameUI::mix(Ref<> blockImg) {
    Record cArr = mixture->checkCombinationValues();
    if (const auto& name = player().getUserEventName(); !name.empty()) cArr["name"] = name;
    charAnimationObj->play("mixing", {.loop = true});

    // An answer that comes when the player has been given the screen back has no show of its own.
    const auto givenUp = std::make_shared<bool>(false);
    // The flag is shared because the reply may come when this coroutine has gone on or ended.
    // While it is false, mix shows the result itself and catchUp just clears tutorialFlag; once it
    // is true, catchUp resets the page and moves the bar.
    auto catchUp = scope.guard([this, givenUp](const Record& reply) {
        tutorialFlag = false;
        if (!*givenUp) return;
        startAnew();
        levelBar->updateProgressBar(reply);
    });
    const Goods goods = co_await connection().requestGoods(
        "connector.entryHandler.combineEvents", {{"cArr", cArr}, {"newForm", true}}, [catchUp](const Record& reply) mutable {
            // The player's data comes first, so that catchUp redraws the page from the new counts.
            takeMix(reply);
            catchUp(reply);
        });
    if (!goods) {
        *givenUp = true;
        // Refused or unanswered, the player gets the page back before the waiting below begins.
        blockImg->remove();
        takePotions(goods.reply);
        player().hearOfEnd(goods.reply);
        // Without an answer the mixture stays, for another try, until the server tells whether it has used the potions.
        while (goods.outcome == Goods::unanswered && !co_await getEventInfo()) co_await wait(1s);
        startAnew();
        co_return;
    }

    const Record event = eventParams(cArr, goods.reply);
    logEvent("event_combineBtn", event);
    // The mixture is empty from here on, while its row sinks and fades; the row is removed after
    // the same 150 ms that are waited for below.
    const auto row = mixture->pourOut();
    move(row, {.y = 50, .alpha = 0, .time = 150ms}).then([row] { row->remove(); });
    co_await wait(150ms);
    updatePotionsUI();
    co_await charAnimationObj->playOnce("mixed");
    co_await wait(300ms);
    levelBar->updateProgressBar(goods.reply);
    charAnimationObj->play("idle", {.loop = true});

    // Takes the mix's share out of goods.gain, so handOut finds only the level's there. It has to
    // be built before handOut starts.
    MixReward reward(layer, goods.reply, goods.gain);
    co_await reward.flyOut();
    blockImg->remove();
    // Started on scope and not on mixing, which the next press replaces, since the player may mix
    // again while the reward is collected. handOut has its arguments by value, as this coroutine
    // ends before it.
    scope.start(handOut(reward, goods, event));
}

void HalloweenGameUI::startAnew() {
    mixture->pourOut()->remove();
    updatePotionsUI();
    charAnimationObj->play("idle", {.loop = true});
}

Task HalloweenGameUI::handOut(MixReward reward, Goods goods, Record event) {
    co_await reward.collect();
    const Record& won = field(goods.reply, "levelUpReward");
    if (!won.is_object()) co_return;
    logEvent("event_levelup", event);
    co_await congratulate();

    LevelUpReveal reveal{
        .event = LevelUpReveal::potions, .levelUpReward = won, .cash = wholeFrom(field(won, "cash")), .gain = goods.gain};
    // The reply gives the level's cash as an amount but its tokens as a total, so the tokens are
    // read from what the mix has left in the gain.
    if (const auto tokens = goods.gain[Balance::tokens]; tokens > 0) reveal.token = tokens;
    co_await xpRewardUI(layer, reveal);
}

Task HalloweenGameUI::congratulate() {
    Popup popup({.panel = art::halloween_event["congrats"], .veil = 0.5f, .popIn = false, .parent = layer});
    const float room = popup.panel->width - 140;
    popup.view->text(
        "You Leveled up!",
        {.y = -50, .size = 80, .color = {0.839f, 0.003f, 0.996f}, .maxWidth = room, .outline = 0.1f, .outlineColor = white});
    popup.view->text("CONGRATULATIONS!",
                     {.y = 40, .size = 90, .color = {0.996f, 0.752f, 0.003f}, .maxWidth = room, .outline = ink::line});
    popup.view->setScale(0.2f);
    // The popup grows for 200 ms, rests for 2 seconds and shrinks for 200 ms, so handOut opens the
    // reveal after about 2.4 seconds.
    co_await move(popup.view, {.scale = 1, .time = 200ms});
    co_await move(popup.view, {.scale = 0.2f, .time = 200ms, .delay = 2s});
}
