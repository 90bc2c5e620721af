// The week's seven chests: three tasks fill one, and the last is the largest.
#include "game/kit/fitted_text.h"
#include "game/quests/pages.h"
#include "game/quests/reward_screen.h"
#include "game/quests/week_events.h"
#include "game/shell/plural.h"
#include "game/shell/translations.h"
#include "game/state/player.h"

using namespace quest_page;

namespace {
// Everything in which the large last card differs from the six small ones. Heights are measured
// from the middle of the card.
struct Look {
    const char *card, *base, *fill, *button, *cover;
    Header header; // leaves room for the lock
    float chestY, chestScale, progressY, textSize, lockScale;
};
constexpr Look small{.card = "weeklycard1",
                     .base = "weeklyprogressbase1",
                     .fill = "weeklyprogressbar1",
                     .button = "claim",
                     .cover = "chestbigoverlay",
                     .header = {.y = -122, .size = 35, .width = 185},
                     .chestY = -10,
                     .chestScale = 0.8f,
                     .progressY = 98,
                     .textSize = 32,
                     .lockScale = 1};
constexpr Look large{.card = "weeklycard2",
                     .base = "weeklyprogressbase2",
                     .fill = "weeklyprogressbar2",
                     .button = "claimtask",
                     .cover = "chestsmalloverlay",
                     .header = {.y = -257, .size = 55, .width = 215},
                     .chestY = -20,
                     .chestScale = 1,
                     .progressY = 210,
                     .textSize = 40,
                     .lockScale = 1.7f};

// Only one chest's reward is held; that of an earlier one is paid out at the next visit to the lobby.
bool claim(int chest, const Ref<Group>& layer, const std::string& look) {
    if (!player().getWeekQReward().is_object()) return false;
    // The reward screen receives its own copy of the reward here, so this must come before the
    // next line empties the stored one.
    layer->scope().start(QuestReward::xpRewardUI(layer, player().getWeekQReward(), look));
    player().setWeekQReward({});
    player().getNotClaimedWeeklyChest(true);
    logWeek("claimWeekChest", {{"chestId", chest}});
    return true;
}

void addChest(Group& page, const Ref<Group>& layer, int chest, int tasksOfWeek) {
    const bool last = chest == rules::chestCount;
    const Look& look = last ? large : small;
    // Chests 1 to 6 fill two rows of three, with columns at -550, -220 and 110. Chest 5 has column
    // 1 and the lower row, so it is at -220, 223. The last chest stands alone to the right at 490.
    const auto column = static_cast<float>((chest - 1) % 3);
    const Point at = last ? Point{490, cardsY} : Point{-550 + 330 * column, cardsY + (chest <= 3 ? -161 : 161)};
    // Odd chests look like "chest1" and even ones like "chest2". The same name later selects the
    // clips of the reward screen.
    const std::string picture = last ? "chest3" : chest % 2 ? "chest1" : "chest2";
    // Gives each chest its share of the week's tasks, filled in order. With three tasks a day and
    // 7 done, chests 1 and 2 have 3, chest 3 has 1, and chest 4 would get -2, which is clamped to
    // 0.
    const int tasks = std::clamp(tasksOfWeek - rules::tasksADay * (chest - 1), 0, rules::tasksADay);

    const auto card = page.group({.x = at.x, .y = at.y});
    const auto back = card->image(art::dailyQuest[look.card]);
    header(*card, "CHEST", chest, look.header);
    card->image(art::dailyQuest[picture], {.y = look.chestY, .scale = look.chestScale});
    // Claim needs a full chest and a flag of at least 1; a full chest without the flag reads
    // "Completed". The handler copies chest, layer and picture, as it runs after this function has
    // returned.
    addProgress(*card,
                {.y = look.progressY,
                 .count = tasks,
                 .target = rules::tasksADay,
                 .base = look.base,
                 .fill = look.fill,
                 .textSize = look.textSize,
                 .button = look.button,
                 .claimSize = look.textSize,
                 .waits = tasks == rules::tasksADay && player().getNotClaimedWeeklyChest()[static_cast<size_t>(chest - 1)] >= 1,
                 .claim = [=] { return claim(chest, layer, picture); }});
    // A chest with no task yet is covered and locked, except the first, which is open from the
    // start of the week. With 7 tasks done the lock begins at chest 4.
    if (tasks > 0 || chest == 1) return;
    card->image(art::dailyQuest[look.cover]);
    // The distance from the card's top left corner grows with the lock: 32 on a small card, 54.4
    // on the large one.
    const float inset = 32 * look.lockScale;
    card->image(art::dailyQuest["lockicon"],
                {.x = inset - back->width / 2, .y = inset - back->height / 2, .scale = look.lockScale});
}
} // namespace

void createWeeklyQuestUI(Group& page, const Ref<Group>& layer) {
    const auto bar = timerBar(page);
    const int days = player().getWeeklyRemainingDays();
    // The sentence is put together from a beginning, the number and an ending, with a separate
    // ending for exactly one day. The parts are already translated, so the whole must not be
    // translated again.
    fitted(*bar,
           translated("CHEST REFRESHES IN_1") + std::to_string(days) +
               counted(days == 1 ? "CHEST REFRESHES IN_3" : "CHEST REFRESHES IN_2", days),
           {.y = -27,
            .size = 40,
            .color = rgb(0xFFE45C),
            .maxWidth = 1280,
            .translate = false,
            .outline = ink::line,
            .outlineColor = ink::red});
    fitted(*bar, "COMPLETE TASKS EVERY DAY TO WIN THE FINAL CHEST REWARD",
           {.y = 20, .size = 44, .maxWidth = 1080, .outline = ink::line, .outlineColor = ink::red});
    // One count for the whole week; addChest() works out each chest's part of it.
    const int tasks = whole(player().getCurrentWeeklyCData(), "compTask");
    for (int chest = 1; chest <= rules::chestCount; ++chest) addChest(page, layer, chest, tasks);
}
