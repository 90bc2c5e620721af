#include "game/state/quests.h"

#include "game/state/tables/card_prices.h"
#include "game/state/tables/power_ups.h"

#include <algorithm>
#include <limits>
#include <map>

namespace {
constexpr int kindCount = tables::dailyTasks.size(), particularCount = tables::particularPowerUps.size();
constexpr const char *dailyQuestReward = "connector.entryHandler.dailyQuestReward",
                     *resetQuestData = "connector.entryHandler.resetQuestData";

constexpr size_t placeOf(DailyQuest kind) { return static_cast<size_t>(kind) - 1; } // in lists with an entry for each kind

bool isKind(int kind) { return kind >= 1 && kind <= kindCount; }

bool isDayRecord(const Record& record) {
    return record.contains("weekId") && record.contains("curDayData") && record.contains("currentDay");
}

// How far the tasks have come: the later one is the greater.
std::pair<int, int> reached(const Record& week) { return {whole(week, "weekId"), whole(week, "compTask")}; }

bool isTarget(const Record& entry) {
    constexpr int most = 10'000; // nobody does anything more often in a day
    return entry.is_number() && entry == asWhole(entry) && asWhole(entry) >= 1 && asWhole(entry) <= most;
}
} // namespace

// ---- what the player does

void Quests::setRawDataForDailyQuest(DailyQuest done) {
    if (!isKind(static_cast<int>(done))) return;
    ++raw[placeOf(done)];
    ++lately[placeOf(done)];

    const auto set = getCurrentRandomSet();
    const auto asked = std::find_if(set.begin(), set.end(), [&](const Drawn& task) { return task.kind == done; });
    const auto task = static_cast<size_t>(asked - set.begin());
    auto progress = getDailyProgress();
    const bool goesOn = asked != set.end() && task < progress.size() && !progress[task].done();
    Record day = getCurrentDailyQData();
    const bool soonAgain = done == DailyQuest::daub || done == DailyQuest::chest; // the end of the round saves them
    if (!isDayRecord(day) || (soonAgain && !goesOn)) return;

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
    const bool asked = std::any_of(set.begin(), set.end(), [](auto& task) { return task.kind == DailyQuest::particularPowerUp; });
    if (asked && getOriginalIdPowerupQuest(getParticularQuest()) == kind) setRawDataForDailyQuest(DailyQuest::particularPowerUp);
}

int Quests::getRawDataForDailyQuest(DailyQuest kind) const { return isKind(static_cast<int>(kind)) ? raw[placeOf(kind)] : 0; }

void Quests::report(size_t task, bool allDone) {
    const int tasks = whole(week, "compTask") + 1, chest = tables::chestFilledBy(tasks);
    week["compTask"] = tasks;

    Record body{{"weekId", week["weekId"]}, {"compTask", tasks}, {"rType", tables::difficulties[task]}};
    if (chest) body["chType"] = "c" + std::to_string(tables::chestSize(chest));
    if (allDone) body["allT"] = "at";
    allTasksOwed = allTasksOwed || allDone;
    preferences.set("reportedTasks", body);
    request(dailyQuestReward, body,
            [this, slot = static_cast<int>(task) + 1, chest](const Record& reply) { takeRewards(reply, slot, chest); });
}

// A refusal is an answer too: a day's tasks are paid once, on whichever device they were done.
void Quests::takeAnswer(const Record& reply) {
    const bool refused = field(reply, "qInfo").is_object() && !field(reply, "dReward").is_object();
    if (refused) preferences.set("reportedTasks", nullptr);
    setCurrentWeeklyCData(field(reply, "qInfo"));
}

void Quests::takeRewards(const Record& reply, int slot, int chest) {
    takeAnswer(reply);
    for (const auto& [name, place] : {std::pair{"dReward", slot}, {"allRew", allTasks}}) {
        if (!field(reply, name).is_object()) continue;
        setDailyQReward(place, field(reply, name));
        setnotClaimedDailyChest(place, 1);
        if (place == allTasks) allTasksOwed = false;
    }
    if (!field(reply, "wReward").is_object()) return;
    setWeekQReward(field(reply, "wReward"));
    if (chest >= 1 && chest <= tables::chestCount) weeklyClaims[static_cast<size_t>(chest - 1)] = 1;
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
}

bool Quests::turnTheDay() {
    const auto waits = [](const auto& claims) { return std::ranges::count(claims, 1) > 0; };
    if (!(isNewDay() || isNewWeek()) || waits(dailyClaims) || waits(weeklyClaims)) return false;
    resetDailyNWeeklyData();
    return true;
}

void Quests::beginWeek(int weekId) {
    week = {{"weekId", weekId}, {"compTask", 0}, {"reward", {0, 0, 0}}};
    const Record body{{"weekId", weekId}};
    preferences.set("reportedTasks", body);
    request(resetQuestData, body, [](const Record&) {});
}

// The last days on which something was played, the newest first.
void Quests::keepDay() {
    constexpr size_t remembered = 3;
    const auto did = numbersFrom(field(getCurrentDailyQData(), "did"));
    if (did.size() != kindCount || did[placeOf(DailyQuest::round)] + did[placeOf(DailyQuest::tournamentRound)] == 0) return;
    Record played = preferences.get("playedDays");
    if (!played.is_array()) played = Record::array();
    played.insert(played.begin(), did);
    if (played.size() > remembered) played.erase(remembered);
    preferences.set("playedDays", played);
}

// What each of these days has brought at least; of a matter of choice, what one of them has. Rounds are those of the tournament
// as well: the player may spend them as he likes.
std::vector<int> Quests::usualDay() const {
    std::vector<int> usual;
    for (const auto& day : preferences.get("playedDays")) {
        auto did = numbersFrom(day);
        if (did.size() != kindCount) continue;
        did[placeOf(DailyQuest::round)] += did[placeOf(DailyQuest::tournamentRound)];
        if (usual.empty()) usual = did;
        for (size_t kind = 0; kind < did.size(); ++kind) {
            const bool choice = kind == placeOf(DailyQuest::tournamentRound) || kind == placeOf(DailyQuest::shadowItem);
            usual[kind] = choice ? std::max(usual[kind], did[kind]) : std::min(usual[kind], did[kind]);
        }
    }
    if (usual.empty()) usual.assign(tables::firstEvening.begin(), tables::firstEvening.end());
    return usual;
}

// Three different ones, at most one of yesterday's, another hard one than yesterday, and together no more than a usual day
// brings; who hardly plays gets what comes nearest. Changing the daub style is only ever the easy task.
std::vector<int> Quests::drawKinds() {
    const Record& kept = preferences.get("prevDQ");
    const auto yesterday = kept.is_array() ? numbersFrom(kept) : std::vector{4, 2, 8};
    const auto areNew = [&](const std::vector<int>& kinds) {
        if (yesterday.size() > tables::tasksADay) return true;
        const auto again = std::ranges::count_if(kinds, [&](int kind) { return std::ranges::count(yesterday, kind) > 0; });
        return again < 2 && (yesterday.empty() || kinds.back() != yesterday.back());
    };
    const auto parts = partsOfTheDay();
    std::multimap<double, std::vector<int>> sets; // by the days that they take
    for (int easy = 1; easy <= kindCount; ++easy)
        for (int medium = 2; medium <= kindCount; ++medium)
            for (int hard = 2; hard <= kindCount; ++hard) {
                const std::vector kinds{easy, medium, hard};
                if (easy != medium && medium != hard && hard != easy && areNew(kinds))
                    sets.emplace(allTogether(kinds, parts), kinds);
            }
    const auto tooMuch = sets.upper_bound(std::max(1.0, sets.begin()->first * 1.1));
    return std::next(sets.begin(), random.whole(0, static_cast<int>(std::distance(sets.begin(), tooMuch)) - 1))->second;
}

// Which part of a usual day each task takes, by difficulty and kind.
Quests::Parts Quests::partsOfTheDay() const {
    const auto usual = usualDay();
    Parts parts{};
    for (size_t difficulty = 0; difficulty < parts.size(); ++difficulty)
        for (size_t kind = 0; kind < targets.size(); ++kind)
            if (difficulty < targets[kind].size())
                parts[difficulty][kind] = partOfTheDay(DailyQuest(kind + 1), targets[kind][difficulty], usual);
    return parts;
}

double Quests::partOfTheDay(DailyQuest kind, int target, const std::vector<int>& usual) const {
    constexpr double hardlyEver = 0.5, roundsForAShadow = 2;
    const auto often = [&](DailyQuest deed) { return std::max<double>(hardlyEver, usual[placeOf(deed)]); };
    const int rounds = usual[placeOf(DailyQuest::round)];
    if (!isInReach(kind, target, rounds)) return std::numeric_limits<double>::infinity();
    const double spared = usual[placeOf(kind)] ? rounds : rounds / 3.0; // for something else than he does anyway
    switch (kind) {
    case DailyQuest::changeDaub:
    case DailyQuest::building: return 0;
    case DailyQuest::tournamentRound: return target / spared;
    case DailyQuest::shadowItem: return target * roundsForAShadow / spared;
    case DailyQuest::particularPowerUp: return target * kindsOfPowerUps() / often(DailyQuest::powerUp);
    default: return target / often(kind);
    }
}

// Most tasks go on in every round, but some don't in the tournament's.
double Quests::allTogether(const std::vector<int>& kinds, const Parts& parts) {
    double longest = 0, tournament = 0, beside = 0;
    for (size_t difficulty = 0; difficulty < kinds.size(); ++difficulty) {
        const auto kind = DailyQuest(kinds[difficulty]);
        const double part = parts[difficulty][placeOf(kind)];
        longest = std::max(longest, part);
        if (kind == DailyQuest::tournamentRound) tournament = part;
        if (kind == DailyQuest::round || kind == DailyQuest::card || kind == DailyQuest::shadowItem)
            beside = std::max(beside, part);
    }
    return std::max(longest, tournament + beside);
}

// From which chance draws the next one.
int Quests::kindsOfPowerUps() const {
    const auto held = numbersFrom(profile.getPowerUps());
    return powerUpsAreFree() ? tables::powerUpCount
                             : static_cast<int>(std::ranges::count_if(held, [](int count) { return count > 0; }));
}

bool Quests::powerUpsAreFree() const { // for the next hour
    const auto left = days.getRemainingTimePowerUp();
    return left && left->hours >= 1;
}

// How many buildings the player can pay for today. The later a city, the smaller the part of one that an hour of rounds brings.
int Quests::buildingsInReach(int rounds) const {
    const int foundItems = rounds, foundBuildings = rounds / 2;
    const int active = std::max(1, cities.getActiveCity());
    int64_t cash =
        profile.getCash().value_or(0) + int64_t{foundBuildings} * cities.getBuildingReqsCash(active, 1).value_or(0) / active;
    std::vector<int> costs;
    for (int city = 1; city <= cities.getUnLockedCities(); ++city) {
        int items = profile.getCollections(city) + (city == active ? foundItems : 0);
        for (int building = 1; building <= tables::buildingCount; ++building) {
            const int needed = cities.getBuildingReqsCollection(city, building).value_or(0);
            if (cities.isBuilt(city, building) || needed > items) continue;
            items -= needed;
            costs.push_back(cities.getBuildingReqsCash(city, building).value_or(0));
        }
    }
    std::ranges::sort(costs);
    return static_cast<int>(std::ranges::count_if(costs, [&](int cost) { return (cash -= cost) >= 0; }));
}

// Those that the player can use so often, as places in tables::particularPowerUps. Double XP is none: members, and others beside
// a boost, never get to use it.
std::vector<int> Quests::particularInReach(int times) const {
    const auto held = numbersFrom(profile.getPowerUps());
    std::vector<int> places;
    for (int place = 1; place <= particularCount; ++place) {
        const auto kind = static_cast<size_t>(getOriginalIdPowerupQuest(place));
        if (kind == tables::doubleRoundXp) continue;
        if (powerUpsAreFree() || (kind <= held.size() && held[kind - 1] >= times)) places.push_back(place);
    }
    return places;
}

// With what the player has and what his rounds bring, some ten of them at most.
bool Quests::isInReach(DailyQuest kind, int target, int rounds) const {
    constexpr int foundPowerUps = 10, cards = 4, roundsForAShadow = 3; // one of the four has it, and wins now and then
    const int tokensForAShadow = roundsForAShadow * tables::priceOfCards(tables::roomCost(cities.getActiveCity()), 1, cards);
    switch (kind) {
    case DailyQuest::building: return target <= buildingsInReach(std::min(rounds, 10));
    case DailyQuest::powerUp: return powerUpsAreFree() || target <= profile.getPowerUpsCount() + foundPowerUps;
    case DailyQuest::particularPowerUp: return !particularInReach(target).empty();
    case DailyQuest::shadowItem: return target * tokensForAShadow <= profile.getCredits().value_or(0);
    default: return true;
    }
}

void Quests::getRandomIdsSet() {
    keepDay();
    const auto kinds = drawKinds();
    Record set = Record::array(), pairs{{0, 1}, {0, 2}, {0, 3}};
    for (size_t difficulty = 0; difficulty < kinds.size(); ++difficulty) {
        const int kind = kinds[difficulty];
        const auto& row = targets[static_cast<size_t>(kind - 1)];
        if (DailyQuest(kind) == DailyQuest::particularPowerUp) {
            const auto places = particularInReach(difficulty < row.size() ? row[difficulty] : 1);
            const auto drawn = static_cast<size_t>(random.whole(0, std::max(0, static_cast<int>(places.size()) - 1)));
            if (places.empty()) setParticularQuest();
            else preferences.set("partQuest", places[drawn]);
        }
        if (difficulty >= row.size()) continue; // the later tasks move up
        pairs[set.size()][1] = row[difficulty];
        set.push_back({kind, row[difficulty]});
    }
    Record day = dayRecord(pairs);
    day.emplace("weekId", week["weekId"]); // when the server has named none
    preferences.save({{"prevDQ", kinds}, {"currentDQ", kinds}, {"currentDQuest", set}, {"currentQuest", day}});
}

std::vector<Quests::Drawn> Quests::getCurrentRandomSet() const {
    const Record& kept = preferences.get("currentDQuest");
    if (!kept.is_array()) return {{DailyQuest::daub, 1}, {DailyQuest::bingo, 2}, {DailyQuest::shadowItem, 3}};
    std::vector<Drawn> set;
    for (const auto& entry : kept) {
        const auto pair = numbersFrom(entry);
        if (pair.size() != 2 || !isKind(pair[0]) || set.size() == tables::tasksADay) break;
        set.push_back({DailyQuest(pair[0]), pair[1]});
    }
    return set;
}

Record Quests::dayRecord(const Record& pairs) const {
    Record day{{"curDayData", pairs}, {"currentDay", days.getTodaysDayOfWeek()}, {"date", days.getDate()}, {"claimRew", 0}};
    if (const auto weekId = days.getNewWeekId()) day["weekId"] = *weekId;
    return day;
}

const Record& Quests::getCurrentDailyQData() {
    if (const Record& kept = preferences.get("currentQuest"); kept.is_object()) return kept;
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
        if (!pair.is_array() || pair.size() != 2 || progress.size() == tables::tasksADay) break;
        progress.push_back({asWhole(pair[0]), asWhole(pair[1])});
    }
    return progress;
}

int Quests::getParticularQuest() {
    if (const int kept = asWhole(preferences.get("partQuest")); kept < 1 || kept > particularCount) setParticularQuest();
    return asWhole(preferences.get("partQuest"));
}

void Quests::setParticularQuest() { preferences.set("partQuest", random.whole(1, particularCount)); }

Quests::Targets Quests::usualTargets() {
    Targets usual;
    for (size_t kind = 0; kind < usual.size(); ++kind)
        usual[kind].assign(tables::dailyTasks[kind].targets.begin(), tables::dailyTasks[kind].targets.end());
    return usual;
}

// A short row leaves out the harder tasks of its kind.
void Quests::setIdsMaxValue(const Record& rows) {
    Targets read;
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
    if (const auto last = reached(preferences.get("reportedTasks")); last > reached(week))
        week.update({{"weekId", last.first}, {"compTask", last.second}});
    else if (numbersFrom(field(week, "reward")) == std::vector{0, 0, 0}) allTasksOwed = false;
}

// In a week that it doesn't know of the server pays for nothing. A later report could not say that this one finished its day, and
// after a week's last task none comes. What the server grants for it is paid at the next visit to the lobby.
void Quests::enterWeek(const Record& record) {
    setCurrentWeeklyCData(record);
    const Record last = preferences.get("reportedTasks");
    if (reached(last) <= reached(recordFrom(record))) return;
    allTasksOwed = last.contains("allT");
    request(last.contains("compTask") ? dailyQuestReward : resetQuestData, last,
            [this](const Record& reply) { takeAnswer(reply); });
}

// ---- rewards

std::array<int, Quests::allTasks>& Quests::getnotClaimedDailyChest(bool clear) {
    if (clear) dailyClaims = {};
    return dailyClaims;
}

void Quests::setnotClaimedDailyChest(int slot, int value) {
    if (slot >= 1 && slot <= allTasks) dailyClaims[static_cast<size_t>(slot - 1)] = value;
}

std::array<int, tables::chestCount>& Quests::getNotClaimedWeeklyChest(bool clear) {
    if (clear) weeklyClaims = {};
    return weeklyClaims;
}

void Quests::setDailyQReward(int slot, const Record& reward) {
    if (slot >= 1 && slot <= allTasks) dailyRewards[static_cast<size_t>(slot - 1)] = reward;
}
