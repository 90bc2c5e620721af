/*
 * Counts what the player does towards the day's tasks and the week's chests, and settles both with
 * the server. An action goes through setRawDataForDailyQuest into the day's record in the
 * preferences; the one that completes a task goes on to report, whose reply brings the rewards and
 * the server's view of the week. turnTheDay clears the claims and draws new tasks when the day is
 * over. The last report stays in the preferences under reportedTasks, and decides whether the
 * server's count of the week holds or the device's own.
 */
#include "game/state/quests.h"

#include <algorithm>

namespace {
using rules::placeOf;
constexpr int kindCount = rules::dailyTasks.size(), particularCount = rules::particularPowerUps.size();
constexpr const char *dailyQuestReward = "connector.entryHandler.dailyQuestReward",
                     *resetQuestData = "connector.entryHandler.resetQuestData";

bool isKind(int kind) { return kind >= 1 && kind <= kindCount; }

bool isDayRecord(const Record& record) {
    return record.contains("weekId") && record.contains("curDayData") && record.contains("currentDay");
}

// How far the tasks have come: the later one is the greater.
std::pair<int, int> reached(const Record& week) { return {whole(week, "weekId"), whole(week, "compTask")}; }

bool isTarget(const Record& entry) {
    constexpr int most = 10'000; // nobody does anything more often in a day
    // Comparing the entry with its whole value refuses fractions: 2.5 equals no whole number.
    return entry.is_number() && entry == asWhole(entry) && asWhole(entry) >= 1 && asWhole(entry) <= most;
}
} // namespace

// ---- what the player does

void Quests::setRawDataForDailyQuest(DailyQuest done) {
    if (!isKind(static_cast<int>(done))) return;
    ++raw[placeOf(done)];
    // Holds what the day's record doesn't have yet; the next save adds it and starts again from
    // zero.
    ++lately[placeOf(done)];

    const auto set = getCurrentRandomSet();
    const auto asked = std::find_if(set.begin(), set.end(), [&](const Drawn& task) { return task.kind == done; });
    const auto task = static_cast<size_t>(asked - set.begin());
    auto progress = getDailyProgress();
    // A finished task no longer goes on, so it is reported once, by the action that fills it.
    const bool goesOn = asked != set.end() && task < progress.size() && !progress[task].done();
    Record day = getCurrentDailyQData();
    // Such actions are saved at once only while they advance a task. Without a task for daubs, 24
    // daubs write nothing, and a bingo after them saves 24 daubs and one bingo together.
    const bool soonAgain = done == DailyQuest::daub || done == DailyQuest::chest; // the end of the round saves them
    if (!isDayRecord(day) || (soonAgain && !goesOn)) return;

    // A day that has just begun has no "did" yet, so the list is brought to one count for each
    // kind before adding.
    auto did = numbersFrom(field(day, "did"));
    did.resize(kindCount);
    std::ranges::transform(did, std::exchange(lately, {}), did.begin(), std::plus());
    day["did"] = did;
    if (goesOn) day["curDayData"][task][0] = ++progress[task].count;
    setCurrentDailyQData(day);
    if (goesOn && progress[task].done())
        report(task, std::all_of(progress.begin(), progress.end(), std::mem_fn(&Progress::done)));
}

void Quests::countPowerUp(int kind) {
    setRawDataForDailyQuest(DailyQuest::powerUp);
    const auto set = getCurrentRandomSet();
    // One power-up can advance two tasks, the general one and the particular one. Whether the
    // latter is asked for is settled first, because getParticularQuest draws and saves a power-up
    // when none is kept.
    const bool asked = std::any_of(set.begin(), set.end(), [](auto& task) { return task.kind == DailyQuest::particularPowerUp; });
    if (asked && getOriginalIdPowerupQuest(getParticularQuest()) == kind) setRawDataForDailyQuest(DailyQuest::particularPowerUp);
}

int Quests::getRawDataForDailyQuest(DailyQuest kind) const { return isKind(static_cast<int>(kind)) ? raw[placeOf(kind)] : 0; }

void Quests::report(size_t task, bool allDone) {
    const int tasks = whole(week, "compTask") + 1, chest = rules::chestFilledBy(tasks);
    // The count goes up before the server has agreed; setCurrentWeeklyCData keeps it up until the
    // server has caught up or refused.
    week["compTask"] = tasks;

    Record body{{"weekId", week["weekId"]}, {"compTask", tasks}, {"rType", rules::difficulties[task]}};
    if (chest) body["chType"] = "c" + std::to_string(rules::chestSize(chest));
    if (allDone) body["allT"] = "at";
    allTasksOwed = allTasksOwed || allDone;
    // Saved before the request, whose reply may never come: enterWeek then finds the report here
    // and sends it again.
    preferences.set("reportedTasks", body);
    request(dailyQuestReward, body,
            [this, slot = static_cast<int>(task) + 1, chest](const Record& reply) { takeRewards(reply, slot, chest); });
}

// A refusal is an answer too: a day's tasks are paid once, on whichever device they were done.
void Quests::takeAnswer(const Record& reply) {
    const bool refused = field(reply, "qInfo").is_object() && !field(reply, "dReward").is_object();
    // This has to come before the week is taken over. With 5 tasks reported and 4 in the server's
    // refusal, the report left in place would lift the count to 5 again.
    if (refused) preferences.set("reportedTasks", nullptr);
    setCurrentWeeklyCData(field(reply, "qInfo"));
}

void Quests::takeRewards(const Record& reply, int slot, int chest) {
    takeAnswer(reply);
    // A reply may bring either reward, both or none. The day's task goes to the slot it was
    // reported for, the reward for all tasks to a slot of its own, and a claim of 1 means that it
    // waits to be collected.
    for (const auto& [name, place] : {std::pair{"dReward", slot}, {"allRew", allTasks}}) {
        if (!field(reply, name).is_object()) continue;
        setDailyQReward(place, field(reply, name));
        setnotClaimedDailyChest(place, 1);
        if (place == allTasks) allTasksOwed = false;
    }
    if (!field(reply, "wReward").is_object()) return;
    setWeekQReward(field(reply, "wReward"));
    // chest is 0 when the report filled none, and would then point before the array.
    if (chest >= 1 && chest <= rules::chestCount) weeklyClaims[static_cast<size_t>(chest - 1)] = 1;
}

// ---- the day

bool Quests::isNewWeek() const {
    const auto weekId = days.getNewWeekId(); // without it the week is left alone
    return weekId && wholeFrom(field(week, "weekId")) != weekId;
}

// From one Monday to the next it may still be the same week: the server's ends at another hour.
bool Quests::isNewDay() {
    if (!preferences.has("currentDQuest")) return true; // a device that is new to the account
    const Record& day = getCurrentDailyQData();
    // The weekday alone would take next Monday for this one, so the date is compared as well. A
    // record without a date is judged by its weekday only, and one without a weekday is always
    // over.
    return whole(day, "currentDay", -1) != days.getTodaysDayOfWeek() || whole(day, "date", days.getDate()) != days.getDate();
}

void Quests::resetDailyNWeeklyData() {
    if (isNewWeek()) beginWeek(*days.getNewWeekId());
    if (isNewDay()) {
        getRandomIdsSet();
        resetRawData();
    }
    dailyClaims = {};
    weeklyClaims = {};
    payoutLeft = false;
}

bool Quests::turnTheDay() {
    if (!isNewDay() && !isNewWeek()) return false;
    const auto waits = [](const auto& claims) { return std::ranges::count(claims, 1) > 0; };
    // Looked up before the reset, which clears the claims, and stored after it, because the reset
    // clears payoutLeft too. The old value is included, so a payout still left from an earlier day
    // isn't forgotten.
    const bool unclaimed = payoutLeft || waits(dailyClaims) || waits(weeklyClaims);
    resetDailyNWeeklyData();
    payoutLeft = unclaimed;
    return true;
}

void Quests::beginWeek(int weekId) { // what is unclaimed stays
    week.update({{"weekId", weekId}, {"compTask", 0}});
    const Record body{{"weekId", weekId}};
    // Stands as the last report, so that a server still in the old week can't bring it back: week
    // 13 with no tasks is later than week 12 with nine.
    preferences.set("reportedTasks", body);
    request(resetQuestData, body, [](const Record&) {});
}

void Quests::getRandomIdsSet() {
    const Record& kept = preferences.get("prevDQ");
    const auto yesterday = kept.is_array() ? numbersFrom(kept) : std::vector{4, 2, 8};
    // The counts of the day that ends have to be read here, before the new record takes their
    // place below.
    usualDay.remember(numbersFrom(field(getCurrentDailyQData(), "did")));
    const auto sets = usualDay.setsAfter(yesterday, targets);
    const auto& kinds = sets[static_cast<size_t>(random.whole(0, static_cast<int>(sets.size()) - 1))];
    Record set = Record::array(), pairs{{0, 1}, {0, 2}, {0, 3}};
    for (size_t difficulty = 0; difficulty < kinds.size(); ++difficulty) {
        const int kind = kinds[difficulty];
        const auto& row = targets[static_cast<size_t>(kind - 1)];
        // This kind also needs its power-up drawn. It comes from those in reach for the target;
        // when there are none, setParticularQuest draws from all of them, and the draw above stays
        // unused.
        if (DailyQuest(kind) == DailyQuest::particularPowerUp) {
            const auto places = usualDay.particularInReach(difficulty < row.size() ? row[difficulty] : 1);
            const auto drawn = static_cast<size_t>(random.whole(0, std::max(0, static_cast<int>(places.size()) - 1)));
            if (places.empty()) setParticularQuest();
            else preferences.set("partQuest", places[drawn]);
        }
        // set.size() and not difficulty is the place to fill. For kinds {4, 2, 8}, where kind 2
        // has a single target, the second task falls out and kind 8 takes place 1 with its third
        // target.
        if (difficulty >= row.size()) continue; // the later tasks move up
        pairs[set.size()][1] = row[difficulty];
        set.push_back({kind, row[difficulty]});
    }
    Record day = dayRecord(pairs);
    // emplace leaves the server's week alone if dayRecord has set it. The field must exist in any
    // case, as setCurrentDailyQData refuses a record without it.
    day.emplace("weekId", week["weekId"]); // when the server has named none
    preferences.save({{"prevDQ", kinds}, {"currentDQ", kinds}, {"currentDQuest", set}, {"currentQuest", day}});
}

std::vector<Quests::Drawn> Quests::getCurrentRandomSet() const {
    const Record& kept = preferences.get("currentDQuest");
    if (!kept.is_array()) return {{DailyQuest::daub, 1}, {DailyQuest::bingo, 2}, {DailyQuest::shadowItem, 3}};
    std::vector<Drawn> set;
    for (const auto& entry : kept) {
        const auto pair = numbersFrom(entry);
        // A bad entry ends the list instead of being skipped: a task and its progress are matched
        // by their place, and skipping would shift those after it.
        if (pair.size() != 2 || !isKind(pair[0]) || set.size() == rules::tasksADay) break;
        set.push_back({DailyQuest(pair[0]), pair[1]});
    }
    return set;
}

// Each pair is what has been done and the target. While the server's week is unknown there is no
// weekId, and the record as it stands here can't be saved.
Record Quests::dayRecord(const Record& pairs) const {
    Record day{{"curDayData", pairs}, {"currentDay", days.getTodaysDayOfWeek()}, {"date", days.getDate()}, {"claimRew", 0}};
    if (const auto weekId = days.getNewWeekId()) day["weekId"] = *weekId;
    return day;
}

const Record& Quests::getCurrentDailyQData() {
    if (const Record& kept = preferences.get("currentQuest"); kept.is_object()) return kept;
    // Kept in a member because the caller gets a reference, and the save below does nothing while
    // the week is unknown.
    today = dayRecord({{0, 3}, {0, 3}, {0, 3}});
    setCurrentDailyQData(today);
    return today;
}

void Quests::setCurrentDailyQData(const Record& record) {
    if (isDayRecord(record)) preferences.set("currentQuest", record);
}

std::vector<Quests::Progress> Quests::getDailyProgress() {
    std::vector<Progress> progress;
    const Record& pairs = field(getCurrentDailyQData(), "curDayData");
    if (!pairs.is_array()) return progress;
    for (const auto& pair : pairs) {
        if (!pair.is_array() || pair.size() != 2 || progress.size() == rules::tasksADay) break;
        progress.push_back({asWhole(pair[0]), asWhole(pair[1])});
    }
    return progress;
}

int Quests::getParticularQuest() {
    // A missing or impossible place is replaced by a fresh draw, which is saved, so later calls
    // give the same one.
    if (const int kept = asWhole(preferences.get("partQuest")); kept < 1 || kept > particularCount) setParticularQuest();
    return asWhole(preferences.get("partQuest"));
}

void Quests::setParticularQuest() { preferences.set("partQuest", random.whole(1, particularCount)); }

TaskTargets Quests::usualTargets() {
    TaskTargets usual;
    for (size_t kind = 0; kind < usual.size(); ++kind)
        usual[kind].assign(rules::dailyTasks[kind].targets.begin(), rules::dailyTasks[kind].targets.end());
    return usual;
}

// A short row leaves out the harder tasks of its kind.
void Quests::setIdsMaxValue(const Record& rows) {
    // Read aside first: a single bad row leaves all the old targets in force, never a mixture of
    // both.
    TaskTargets read;
    if (!rows.is_array() || rows.size() < read.size()) return;
    for (size_t kind = 0; kind < read.size(); ++kind) {
        if (!rows[kind].is_array() || !std::all_of(rows[kind].begin(), rows[kind].end(), isTarget)) return;
        read[kind] = numbersFrom(rows[kind]);
    }
    targets = std::move(read);
}

// ---- the week

// A week or a task that the server hasn't heard of yet has begun or counts all the same, also over a restart.
void Quests::setCurrentWeeklyCData(const Record& record) {
    Record read = recordFrom(record);
    if (field(read, "weekId").is_null()) return;
    week = std::move(read);
    // The pairs compare the week first, then the tasks. After a report of week 12 with 5 tasks, a
    // server's week 12 with 4 is raised to 5, while its week 13 with 0 stands. Only a server that
    // isn't behind can say by its zeros that nothing is owed.
    if (const auto last = reached(preferences.get("reportedTasks")); last > reached(week))
        week.update({{"weekId", last.first}, {"compTask", last.second}});
    else if (numbersFrom(field(week, "reward")) == std::vector{0, 0, 0}) allTasksOwed = false;
}

// In a week that it doesn't know of the server pays for nothing. A later report could not say that this one finished its day, and
// after a week's last task none comes. What the server grants for it is paid at the next visit to the lobby.
void Quests::enterWeek(const Record& record) {
    setCurrentWeeklyCData(record);
    // A copy, because the answer may clear the preference that a reference would point to.
    const Record last = preferences.get("reportedTasks");
    // Compared with the server's record itself: the member week has already been raised to the
    // last report and would show no difference.
    if (reached(last) <= reached(recordFrom(record))) return;
    // Brings back after a restart what report had noted in memory only.
    allTasksOwed = last.contains("allT");
    // A report without compTask came from beginWeek, so it goes out again by the route for a new
    // week.
    request(last.contains("compTask") ? dailyQuestReward : resetQuestData, last,
            [this](const Record& reply) { takeAnswer(reply); });
}

// ---- rewards

std::array<int, Quests::allTasks>& Quests::getnotClaimedDailyChest(bool clear) {
    if (clear) dailyClaims = {};
    return dailyClaims;
}

// Slots count from 1, with allTasks as the last; any other slot changes nothing.
void Quests::setnotClaimedDailyChest(int slot, int value) {
    if (slot >= 1 && slot <= allTasks) dailyClaims[static_cast<size_t>(slot - 1)] = value;
}

std::array<int, rules::chestCount>& Quests::getNotClaimedWeeklyChest(bool clear) {
    if (clear) weeklyClaims = {};
    return weeklyClaims;
}

// Stores the reward only. The claim that makes it wait is set apart from it, as takeRewards does
// right after this call.
void Quests::setDailyQReward(int slot, const Record& reward) {
    if (slot >= 1 && slot <= allTasks) dailyRewards[static_cast<size_t>(slot - 1)] = reward;
}
