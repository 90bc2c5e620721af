/*
 * Shows one reward of a potion mix as it rises on the page and then flies into the top bar. The
 * constructor picks the kind to show from the reply and takes the mix's share out of the common
 * gain; flyOut raises the picture with its number, and collect sends it to its counter or boost
 * light. flyOut must have ended before collect starts, because collect counts down the text that
 * flyOut has made.
 */
#include "game/events/mix_reward.h"

#include "engine/engine.h"
#include "game/kit/ink.h"
#include "game/kit/texture_manager.h"
#include "game/shell/regional.h"
#include "game/state/given.h"
#include "game/top_bar/dice_animation.h"
#include "game/top_bar/reward_flight.h"
#include "game/top_bar/reward_update_ui.h"
#include "rules/power_ups.h"

struct MixReward::Look {
    std::string_view kind;
    Balance balance; // none: a boost
    const char *in, *idle, *picture;
};

namespace {
// The order is the priority: lookOf takes the first kind with a positive count, so of tokens and a
// treasure the tokens show. Each power-up's kind must be spelled as in rules::powerUps, or it is
// not found.
constexpr MixReward::Look looks[]{
    {"token", Balance::tokens, "tokenin", "tokenidle", "token"},
    {"cash", Balance::cash, "cashin", "cashidle", "cash"},
    {"daub_alert", Balance::none, "daubalertin", "daubalertidle", "daubalert"},
    {"auto_bingo", Balance::none, "autobingoin", "autobingo", "autobingo"},
    {"auto_daub", Balance::none, "autodaubin", "autodaubidle", "autodaub"},
    {"double_xp", Balance::none, "doublexpin", "doublexpidle", "doublexp"},
    {"singleDaub", Balance::powerUps, "1doubin", "1doubidle", "singledaub"},
    {"treasure", Balance::powerUps, "treasurein", "treasureidle", "treasure"},
    {"money", Balance::powerUps, "moneysqarein", "moneysqareidle", "2x"},
    {"doubleDaub", Balance::powerUps, "2doubin", "2doubidle", "doubledaub"},
    {"doubleXp", Balance::powerUps, "doublexpin", "doublexpidle", "2xp"},
    {"doublePayOut", Balance::powerUps, "doublewinningsin", "doublewinningsidle", "powerup"},
    {"instantWin", Balance::powerUps, "Instantwinin", "Instantwinidle", "Instantwin"},
    {"superCharger", Balance::powerUps, "superchargerin", "superchargeridle", "supercharger"},
    {"wildDaub", Balance::powerUps, "wildin", "wildidle", "wild"},
    {"tripleDaubs", Balance::powerUps, "3doubin", "3doubidle", "tripledaubs"},
};

// The first of the table that the reward holds.
const MixReward::Look* lookOf(const Record& reward) {
    // Boosts, totals and power-ups go into one record under the names of the table, so that a
    // single search covers them. The power-ups come as counts by position and get their names from
    // rules::powerUps.
    Record all = field(reward, "boost").is_object() ? field(reward, "boost") : Record::object();
    for (const char* total : {"token", "cash"}) all[total] = field(reward, total);
    const Record counts = kindsFrom(field(reward, "mainPowerUps"));
    for (size_t i = 0; i < counts.size(); ++i) all[std::string(rules::powerUps[i])] = counts[i];
    const auto found = std::ranges::find_if(looks, [&](const auto& look) { return number(all, look.kind) > 0; });
    // When nothing matches, the token row stands in, so look is never null.
    return found == std::end(looks) ? looks : found;
}

// The level's tokens come as a total on top of the mix's, its cash as an amount.
Amounts shareOfMix(const Record& reply, Amounts all) {
    const Record &mixed = field(reply, "combinationReward"), &level = field(reply, "levelUpReward");
    const int afterMix = whole(mixed, "token"), afterLevel = whole(level, "token");
    // The gain covers both rewards, and the level's part is the difference of the two totals. From
    // 100 tokens, a mix to 110 and a level to 125 make a gain of 25, and 25 - 125 + 110 leaves 10
    // for the mix. Without a total after the mix the tokens are the level's.
    if (afterLevel > 0) all.tokens = afterMix > 0 ? all.tokens - afterLevel + afterMix : 0;
    all.cash -= whole(level, "cash");
    return all;
}

Task countDown(Ref<Text> counter, int64_t from) {
    for (int fifths = 4; fifths >= 0; --fifths) {
        // Multiplied before it is divided, so that small amounts count down too: 3 shows x2, x1,
        // x1, x0, x0.
        counter->set("x" + grouped(from * fifths / 5));
        co_await wait(30ms);
    }
    counter->remove();
}
} // namespace

// Members are initialised in the order of their declaration, and amount reads look and gain, so
// both must stay declared before it.
MixReward::MixReward(Ref<Group> parent, const Record& reply, const Gain& all)
    : host(std::move(parent)), look(lookOf(field(reply, "combinationReward"))), gain(all.take(shareOfMix(reply, all.left()))),
      amount(gain[look->balance]), rising(std::make_shared<DiceAnimationClass>()) {}

Task MixReward::flyOut() {
    const Screen& area = screen();
    const auto risen = rising->createRewardStartAnimation({.group = host,
                                                           .skeleton = "Boardgamereward",
                                                           .animationName = look->in,
                                                           .animationName1 = look->idle,
                                                           .speed = 1.5f,
                                                           .start = Point{area.width * 0.6f, area.height * 0.6f},
                                                           .end = Point{area.width * 0.6f, area.height * 0.5f}});
    co_await wait(100ms);
    if (amount > 0) {
        const auto& group = rising->animationGroup; // it goes with the reward
        // Relative to the reward's end point: on a screen 2000 wide, 1250 - 1200 puts the number
        // 50 to the right of it.
        const Point at{area.width / 1.6f - area.width * 0.6f, area.height / 1.5f - area.height * 0.5f};
        counter = group->text("x" + grouped(amount),
                              {.x = at.x, .y = at.y, .size = 100, .color = black, .outline = ink::line, .outlineColor = white});
    }
    co_await risen;
}

Task MixReward::collect() {
    const bool boost = look->balance == Balance::none;
    if (boost) topMenu().celebrateBoost(look->kind, host);
    if (amount > 0) {
        // Runs beside the flight; its five steps of 30 ms are over before the picture arrives
        // after 500 ms.
        counter->scope().start(countDown(counter, amount));
        showPlus({}, look->balance, amount, {.at = 0ms, .lasts = 2200ms});
        RewardUpdateUI().update(look->balance, gain);
    }
    const Point target = boost ? topMenu().boostPlace(look->kind) : topMenu().counter(look->balance).place() - Point{100, 0};
    const auto picture = rising->flyOn(*host, art::game_items[look->picture]);
    co_await move(picture, {.x = target.x, .y = target.y, .scale = 0.3f, .time = 500ms});
    picture->remove();
    rising->clear();
}
