#include "game/state/usual_day.h"

#include "rules/card_prices.h"
#include "rules/power_ups.h"

#include <algorithm>
#include <limits>
#include <map>

using rules::placeOf;
static constexpr int kindCount = rules::dailyTasks.size();

// The last days on which something was played, the newest first.
void UsualDay::remember(const std::vector<int>& did) {
    constexpr size_t remembered = 3;
    if (did.size() != kindCount || did[placeOf(DailyQuest::round)] + did[placeOf(DailyQuest::tournamentRound)] == 0) return;
    Record played = preferences.get("playedDays");
    if (!played.is_array()) played = Record::array();
    played.insert(played.begin(), did);
    if (played.size() > remembered) played.erase(remembered);
    preferences.set("playedDays", played);
}

// What each of these days has brought at least; of a matter of choice, what one of them has. Rounds are those of the tournament
// as well: the player may spend them as he likes.
std::vector<int> UsualDay::usualDeeds() const {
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
    if (usual.empty()) usual.assign(rules::firstEvening.begin(), rules::firstEvening.end());
    return usual;
}

// Three different ones, at most one of yesterday's, another hard one than yesterday, and together no more than a usual day
// brings; who hardly plays gets what comes nearest. Changing the daub style is only ever the easy task.
std::vector<std::vector<int>> UsualDay::setsAfter(const std::vector<int>& yesterday, const TaskTargets& targets) const {
    const auto areNew = [&](const std::vector<int>& kinds) {
        if (yesterday.size() > rules::tasksADay) return true;
        const auto again = std::ranges::count_if(kinds, [&](int kind) { return std::ranges::count(yesterday, kind) > 0; });
        return again < 2 && (yesterday.empty() || kinds.back() != yesterday.back());
    };
    const auto parts = partsOfTheDay(targets);
    std::multimap<double, std::vector<int>> sets; // by the days that they take
    for (int easy = 1; easy <= kindCount; ++easy)
        for (int medium = 2; medium <= kindCount; ++medium)
            for (int hard = 2; hard <= kindCount; ++hard) {
                const std::vector kinds{easy, medium, hard};
                if (easy != medium && medium != hard && hard != easy && areNew(kinds))
                    sets.emplace(allTogether(kinds, parts), kinds);
            }
    const auto tooMuch = sets.upper_bound(std::max(1.0, sets.begin()->first * 1.1));
    std::vector<std::vector<int>> fitting;
    std::transform(sets.begin(), tooMuch, std::back_inserter(fitting), [](const auto& set) { return set.second; });
    return fitting;
}

// Which part of a usual day each task takes, by difficulty and kind.
UsualDay::Parts UsualDay::partsOfTheDay(const TaskTargets& targets) const {
    const auto usual = usualDeeds();
    Parts parts{};
    for (size_t difficulty = 0; difficulty < parts.size(); ++difficulty)
        for (size_t kind = 0; kind < targets.size(); ++kind)
            if (difficulty < targets[kind].size())
                parts[difficulty][kind] = partOfTheDay(DailyQuest(kind + 1), targets[kind][difficulty], usual);
    return parts;
}

double UsualDay::partOfTheDay(DailyQuest kind, int target, const std::vector<int>& usual) const {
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
double UsualDay::allTogether(const std::vector<int>& kinds, const Parts& parts) {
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
int UsualDay::kindsOfPowerUps() const {
    const auto held = numbersFrom(profile.getPowerUps());
    return powerUpsAreFree() ? rules::powerUpCount
                             : static_cast<int>(std::ranges::count_if(held, [](int count) { return count > 0; }));
}

bool UsualDay::powerUpsAreFree() const { // for the next hour
    const auto left = days.getRemainingTimePowerUp();
    return left && left->hours >= 1;
}

// How many buildings the player can pay for today. The later a city, the smaller the part of one that an hour of rounds brings.
int UsualDay::buildingsInReach(int rounds) const {
    const int foundItems = rounds, foundBuildings = rounds / 2;
    const int active = std::max(1, cities.getActiveCity());
    int64_t cash =
        profile.getCash().value_or(0) + int64_t{foundBuildings} * cities.getBuildingReqsCash(active, 1).value_or(0) / active;
    std::vector<int> costs;
    for (int city = 1; city <= cities.getUnLockedCities(); ++city) {
        int items = profile.getCollections(city) + (city == active ? foundItems : 0);
        for (int building = 1; building <= rules::buildingCount; ++building) {
            const int needed = cities.getBuildingReqsCollection(city, building).value_or(0);
            if (cities.isBuilt(city, building) || needed > items) continue;
            items -= needed;
            costs.push_back(cities.getBuildingReqsCash(city, building).value_or(0));
        }
    }
    std::ranges::sort(costs);
    return static_cast<int>(std::ranges::count_if(costs, [&](int cost) { return (cash -= cost) >= 0; }));
}

// Double XP is none of them: members, and others beside a boost, never get to use it.
std::vector<int> UsualDay::particularInReach(int times) const {
    const auto held = numbersFrom(profile.getPowerUps());
    std::vector<int> places;
    for (int place = 1; place <= std::ssize(rules::particularPowerUps); ++place) {
        const auto kind = static_cast<size_t>(rules::particularPowerUp(place).kind);
        if (kind == rules::doubleRoundXp) continue;
        if (powerUpsAreFree() || (kind <= held.size() && held[kind - 1] >= times)) places.push_back(place);
    }
    return places;
}

// With what the player has and what his rounds bring, some ten of them at most.
bool UsualDay::isInReach(DailyQuest kind, int target, int rounds) const {
    constexpr int foundPowerUps = 10, cards = 4, roundsForAShadow = 3; // one of the four has it, and wins now and then
    const int tokensForAShadow = roundsForAShadow * rules::priceOfCards(rules::roomCost(cities.getActiveCity()), 1, cards);
    switch (kind) {
    case DailyQuest::building: return target <= buildingsInReach(std::min(rounds, 10));
    case DailyQuest::powerUp: return powerUpsAreFree() || target <= profile.getPowerUpsCount() + foundPowerUps;
    case DailyQuest::particularPowerUp: return !particularInReach(target).empty();
    case DailyQuest::shadowItem: return target * tokensForAShadow <= profile.getCredits().value_or(0);
    default: return true;
    }
}
