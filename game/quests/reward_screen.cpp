/*
 * Runs the claiming of a reward from the chest's entrance to the goods flying to the top bar.
 * xpRewardUI() owns the popup as a coroutine local: open() shows the prizes and waits for the
 * player's press, claim() builds the request for the server, and the reply says what is really
 * gained. The reward and the clip variant are fixed in the constructor, and the other methods only
 * read them. Prizes on screen come from the stored reward, the flight afterwards from the reply.
 */
#include "game/quests/reward_screen.h"

#include "engine/engine.h"
#include "game/connection/connection.h"
#include "game/kit/audio_manager.h"
#include "game/kit/busy.h"
#include "game/kit/fitted_text.h"
#include "game/kit/new_button.h"
#include "game/kit/shine.h"
#include "game/shell/regional.h"
#include "game/state/player.h"
#include "game/top_bar/reward_flight.h"

namespace {
struct ShownPowerUp {
    int id; // counted from 0
    const char *picture, *label;
};
// Only these ids are shown as prizes and counted in the claim.
constexpr ShownPowerUp shownPowerUps[]{
    {0, "usesingedaub", "Single Daub"}, {3, "usedoubledaub", "Double Daub"}, {6, "useinstantwin", "Instant Win"}};

// The list names an id once per piece: 0, 0, 3 means two Single Daubs and one Double Daub.
int amountOf(const Record& reward, const ShownPowerUp& kind) {
    const auto ids = numbersFrom(field(reward, "powerup"));
    return static_cast<int>(std::count(ids.begin(), ids.end(), kind.id));
}

// The suffix is appended to "in", "idle" and "out": "chest1" plays "in", "chest3" plays "in3", and
// a daily task's "anim" falls through to "in4".
const char* variantOf(std::string_view look) {
    return look == "chest1" ? "" : look == "chest2" ? "2" : look == "chest3" ? "3" : "4";
}

// Functions and not constants, because the screen's size is known only at run time. On 1920 by
// 1080 the button is at x 1600 and the chest at about y 831.
float chestY() { return screen().height / 1.3f; }
Point skipPlace() { return {screen().width / 1.2f, chestY()}; }
} // namespace

// Host, reward and look are taken by value, since the coroutine outlives the call that started it.
Task QuestReward::xpRewardUI(Ref<Group> host, Record reward, std::string look) {
    QuestReward shown(host, std::move(reward), look);
    co_await shown.open();
    Goods goods;
    {
        // The block ends the busy sign once the reply is in, before the chest's closing clip
        // plays. The sign stands where the player has just pressed.
        const Busy busy(*shown.layer, skipPlace());
        goods =
            co_await connection().requestGoods("connector.entryHandler.clearQuestReward", shown.claim(), [](const Record& reply) {
                player().setCurrentWeeklyCData(field(reply, "qInfo"));
            });
    }
    co_await shown.treasureReward->playOnce("out" + shown.variant);
    co_await wait(100ms);
    shown.closeGently();

    // Read before the gain is handed to the flight, so the plus signs show the full amounts
    // whatever the flight does with it. They hang on the host, as this popup is already closing.
    const Amounts won = goods.gain.left();
    topMenu().rewardCollection(goods.gain, {.parent = host});
    for (const Balance balance : {Balance::tokens, Balance::powerUps})
        if (won[balance] > 0) showPlus(host, balance, won[balance], {.at = 0ms, .lasts = 2200ms});
}

QuestReward::QuestReward(const Ref<Group>& host, Record won, std::string_view look)
    : Popup({.veil = veils::deep, .popIn = false, .parent = host}), reward(std::move(won)), variant(variantOf(look)),
      treasureReward(
          Animation::create({.skeleton = "daily_weekly_rewards", .parent = layer, .x = screen().middle().x, .y = chestY()})) {
    for (size_t i = 0; i < host->count(); ++i) { // the window's words would show between the prizes
        const auto window = host->child(i).as<Group>();
        // The popup's own layer is a child of the host too and must stay visible. Children that
        // aren't groups are left alone.
        if (!window || window == layer) continue;
        window->visible = false;
        // Bound to the popup's scope, so the windows come back when it closes.
        scope.onClose([window] { window->visible = true; });
    }
}

std::vector<QuestReward::Prize> QuestReward::prizes() const {
    std::vector<Prize> all{{art::avatarNFlag["token"], "Token", whole(reward, "token")}};
    for (const auto& kind : shownPowerUps) all.push_back({art::dailyQuest[kind.picture], kind.label, amountOf(reward, kind)});
    // Tokens and kinds that the reward doesn't contain are dropped here, so open() can space the
    // rest evenly.
    std::erase_if(all, [](const Prize& prize) { return prize.amount <= 0; });
    return all;
}

// A reward of 50 tokens and power-ups 0 and 3 becomes "token" 50 and "powerup" 2 inside "reward",
// with the list itself in "pArr". Amounts of zero are left out of "reward".
Record QuestReward::claim() const {
    int powerUps = 0;
    for (const auto& kind : shownPowerUps) powerUps += amountOf(reward, kind);
    Record body{{"clear", true}, {"reward", Record::object()}};
    if (const int tokens = whole(reward, "token"); tokens > 0) body["reward"]["token"] = tokens;
    if (powerUps > 0) body["reward"]["powerup"] = powerUps;
    if (reward.contains("powerup")) body["pArr"] = reward["powerup"];
    return body;
}

// Until the player takes the rewards.
Task QuestReward::open() {
    playSound(sounds::REWARD_MISC);
    co_await treasureReward->playOnce("in" + variant);
    // Loops until xpRewardUI() plays the "out" clip.
    treasureReward->play("idle" + variant, {.loop = true});
    co_await wait(500ms);

    const auto all = prizes();
    // Keeps the row centred with steps of a fifth of the width: one prize stands at 0.5, two at
    // 0.4 and 0.6, four at 0.2 to 0.8. Four is the most that prizes() can return.
    float place = 0.5f - 0.1f * (static_cast<float>(all.size()) - 1); // of the screen's width
    for (const auto& prize : all) {
        // Started and not awaited, so all prizes rise together.
        scope.start(createDefualtBox(prize, screen().width * place));
        place += 0.2f;
    }
    co_await wait(500ms);

    const Later<> taken;
    const auto skipBtn = newButton(*layer, {.up = art::avatarNFlag["fastforword_off"],
                                            .down = art::avatarNFlag["fastforword_on"],
                                            .x = skipPlace().x,
                                            .y = skipPlace().y,
                                            .onRelease = [taken] { taken.set(); }});
    co_await taken;
    // The button remains on screen during the request but takes no second press.
    skipBtn->setEnabled(false);
}

// The picture starts transparent at mid-screen and rises to 16% of the height. Label and amount
// are added only after the move, at the place where it ends.
Task QuestReward::createDefualtBox(Prize prize, float x) {
    const float y = screen().height * 0.16f;
    const auto rays = Animation::create({.skeleton = "reward_framefinal", .parent = layer, .x = x, .y = y, .scale = 0.8f});
    rays->play("rotating_animation", {.loop = true});
    fadeIn(rays->getGroup());
    const auto box = layer->image(prize.picture, {.x = x, .y = screen().middle().y, .scale = 0.8f, .alpha = 0});
    co_await move(box, {.y = y, .alpha = 1, .time = 500ms, .ease = Ease::out});
    fitted(*layer, prize.label, {.x = x, .y = y - 110, .size = 50, .maxWidth = screen().width * 0.19f, .outline = ink::line});
    fitted(*layer, grouped(prize.amount), {.x = x, .y = y + 105, .size = 50, .translate = false, .outline = ink::line});
}
