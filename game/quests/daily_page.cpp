// The day's three tasks, the card for all of them, and the time until the next ones come.
#include "game/kit/fitted_text.h"
#include "game/quests/pages.h"
#include "game/quests/reward_screen.h"
#include "game/quests/week_events.h"
#include "game/shell/plural.h"
#include "game/shell/regional.h"
#include "game/shell/translations.h"
#include "game/state/player.h"

using namespace quest_page;

namespace {
// Offsets from the middle of a task card. The all-tasks card passes addCard its own height for the
// lines and doesn't use these.
constexpr float pictureY = -85, linesY = 72, progressY = 218;

// What a card says of its task.
struct Wording {
    // These defaults are what a card shows when the player's set holds no quest for its slot: a
    // stock picture, two blank lines, and no logName, so addTask leaves "questType" out of the
    // event.
    std::string_view picture = "usebingo";
    std::string first = {}, second = {};
    std::string logName = {};
};

// Drops the last letter only if the whole text, leading space included, equals an entry of the
// list: " Bingos" gives " Bingo", while "Bingos" without the space comes back unchanged. The
// result is a view into the caller's text.
std::string_view singular(std::string_view words) {
    constexpr std::string_view plurals[]{" Powerups", " Bingos", " Cards", " times", " games", " buildings", " Chests"};
    if (std::count(std::begin(plurals), std::end(plurals), words)) words.remove_suffix(1);
    return words;
}

Wording wording(DailyQuest kind, int target) {
    const auto [before, after] = Quests::getDailyQuestName(kind);
    const auto verb = translated(before), times = std::to_string(target);
    // The tournament is tested first, so its own counted key holds even for a target of 1.
    // Otherwise 1 turns " Cards" into " Card" before the lookup, and any other target looks up the
    // plural as it is.
    const auto things = counted(after == "Daily Tournament" ? "Daily Tournament_counted"
                                : target == 1               ? singular(after)
                                                            : after,
                                target);
    if (kind != DailyQuest::particularPowerUp) {
        // With a target of 3, a verb ending in a colon stands alone on the first line and the
        // second begins with 3. Any other verb takes the 3 on its own line, and the things follow
        // below.
        const bool counterFollows = verb.ends_with(':'); // Japanese and Korean never part a number from its counting word
        return {Quests::getDailyQuestImgName(kind), counterFollows ? verb : verb + " " + times,
                counterFollows ? times + things : things, std::string(Quests::getDailyQuestLogName(kind))};
    }
    // This kind names one power-up instead of a counted thing, so the target isn't in the words at
    // all; the player sees it only in the progress text.
    const int which = player().getParticularQuest();
    const auto name = translated(Quests::getOriginalIdName(which));
    return {Quests::getParticularPowerupName(which), verb + " " + name, times + things, name};
}

// Slots count from 1 and lie 355 apart around the middle of the page: slot 1 is centred at -532.5,
// slot 2 at -177.5, slot 3 at 177.5. Both lines must arrive translated, because they are set with
// translation off.
Ref<Group> addCard(Group& page, int slot, const std::string& first, const std::string& second, float y) {
    auto card = page.group({.x = 355 * (static_cast<float>(slot) - 2.5f), .y = cardsY});
    card->image(art::dailyQuest["dailycard"]);
    header(*card, "TASK", slot, {.y = -262, .size = 55});
    for (const auto& [line, lineY] : {std::pair{first, y}, {second, y + 46}})
        fitted(*card, line, {.y = lineY, .size = 35, .color = ink::brown, .maxWidth = 300, .translate = false});
    return card;
}

// The flags are stored from index 0, the slots count from 1. claim() sets the flag back to 0.
bool waits(int slot) { return player().getnotClaimedDailyChest()[static_cast<size_t>(slot - 1)] == 1; }

// Returns false and changes nothing when no reward is stored, and the button then stays. The
// reward is copied before setDailyQReward() empties the slot. The reward screen runs in the scope
// of the layer and not of a card, since a redraw of the popup removes the cards.
bool claim(int slot, const Ref<Group>& layer, const char* look, const Record& event) {
    const Record reward = player().getDailyQReward()[static_cast<size_t>(slot - 1)];
    if (!reward.is_object()) return false;
    layer->scope().start(QuestReward::xpRewardUI(layer, reward, look));
    player().setDailyQReward(slot, {});
    player().setnotClaimedDailyChest(slot, 0);
    logWeek("claimDayQuest", event);
    return true;
}

void addTask(Group& page, const Ref<Group>& layer, int slot, const Wording& words, Quests::Progress task) {
    const auto card = addCard(page, slot, words.first, words.second, linesY);
    card->image(art::dailyQuest[words.picture], {.y = pictureY});

    constexpr const char* difficulties[]{"easy", "med", "hard"};
    Record event{{"questId", slot}};
    // The slot picks the difficulty, so slot 2 appends "_med". A slot above 3 would read past the
    // array.
    if (!words.logName.empty()) event["questType"] = words.logName + "_" + difficulties[slot - 1];
    // A claim is offered only if the task is done and its flag still waits; a done task already
    // claimed keeps its full bar. The handler copies what it needs, because it runs long after
    // this function has returned.
    addProgress(*card, {.y = progressY,
                        .count = task.count,
                        .target = task.target,
                        .base = "dailyprogressbase",
                        .fill = "dailyprogressbar",
                        .textSize = 32,
                        .button = "claim",
                        .claimSize = 36,
                        .waits = task.done() && waits(slot),
                        .claim = [=] { return claim(slot, layer, "anim", event); }});
    if (!task.done()) card->image(art::dailyQuest["smallgift"], {.x = 122, .y = progressY - 6});
}

// The last card has no progress bar. It shows either a grey cover with a word on it or, while the
// reward waits, a Claim button in the same place.
void addAllTasks(Group& page, const Ref<Group>& layer, bool done) {
    constexpr int slot = Quests::allTasks;
    const auto card = addCard(page, slot, translated("Finish all tasks"), translated("to win"), -70);
    const auto cover = card->group({.y = 90, .visible = !waits(slot)});
    cover->image(art::dailyQuest["playnowgrey"]);
    const auto words = fitted(*cover, "Collect", {.y = -5, .size = 45, .maxWidth = 235, .outline = ink::line});
    // While the reward waits the cover is hidden, yet it already gets "Collected", so that the
    // press on Claim only has to reveal it. "Collect" stays while tasks are open, or when they are
    // done but the reward is still owed.
    if ((done && !player().isAllTasksOwed()) || waits(slot)) words->set(translated("Collected"));
    if (!waits(slot)) return;

    const auto offer = card->group({.y = cover->y});
    newButton(*offer, {.up = art::dailyQuest["playnowup"],
                       .down = art::dailyQuest["playnowdown"],
                       .onRelease =
                           [=] {
                               // A failed claim leaves the button standing. Otherwise the cover
                               // appears first and the group that holds this very button goes
                               // last.
                               if (!claim(slot, layer, "chest3", {{"questType", "All"}})) return;
                               cover->visible = true;
                               offer->remove();
                           },
                       .txt = {.text = "Claim", .size = 40, .outlineColor = ink::green}});
}

std::string timeLeft() { return clockTime(static_cast<int64_t>(player().getTimeToMidnight())); }

void addTimer(Group& page) {
    const auto bar = timerBar(page);
    TextOptions style{.y = -5, .size = 55, .anchor = left, .maxWidth = 1000, .outline = ink::line, .outlineColor = ink::red};
    // This text must be made before the style changes below: the label is translated and keeps the
    // default colour, while the clock reuses the same size and outline in yellow and is not
    // translated.
    const auto words = fitted(*bar, "DAILY TASK RESETS IN :", style);
    style.color = rgb(0xFFE45C);
    style.translate = false;
    const auto dailyTaskTxt = fitted(*bar, timeLeft(), style);
    constexpr float gap = 16;
    // Centres label and clock as one line. With widths of 600 and 200 the label starts at -408 and
    // the clock at 208, which ends at 408. This is worked out once, so the ticking clock doesn't
    // shift the label.
    words->x = -(words->width + gap + dailyTaskTxt->width) / 2;
    dailyTaskTxt->x = words->x + words->width + gap;
    bar->scope().every(1s, [dailyTaskTxt] { dailyTaskTxt->set(timeLeft()); });
}
} // namespace

// The number of cards follows the progress list, not the set of quests: an entry without a
// matching quest still gets a card with the default wording. Index 0 becomes slot 1.
void createDailyQuestUI(Group& page, const Ref<Group>& layer) {
    addTimer(page);
    const auto set = player().getCurrentRandomSet();
    const auto tasks = player().getDailyProgress();
    for (size_t i = 0; i < tasks.size(); ++i)
        addTask(page, layer, static_cast<int>(i) + 1, i < set.size() ? wording(set[i].kind, tasks[i].target) : Wording{},
                tasks[i]);
    addAllTasks(page, layer, std::count_if(tasks.begin(), tasks.end(), std::mem_fn(&Quests::Progress::done)) >= rules::tasksADay);
}
