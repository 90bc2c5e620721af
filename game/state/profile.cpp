/*
 * Keeps the profile in a form that screens can read. A table names a reader for each known field,
 * which turns the server's value into a proper one or into null. setProfileData sends a whole
 * record through the table and drops what comes out null; set does so for one field and then keeps
 * the old value. Setters of balances go on to setOutOfLogs, which tells of a balance that has run
 * low.
 */
#include "game/state/profile.h"

#include "rules/looks.h"
#include "rules/power_ups.h"

namespace {
// What a field of the profile has to be. The server may send lists and numbers as text.
struct Field {
    std::string_view name;
    Record (*read)(const Record&);
};
Record number(const Record& value) {
    const auto whole = wholeFrom(value);
    return whole ? Record(*whole) : Record();
}
Record flagId(const Record& value) {
    const auto id = wholeFrom(value);
    return id && *id >= 0 && *id <= rules::flagCount ? Record(*id) : Record();
}
// Each name that is passed to set needs a row here: set uses the row it finds without asking
// whether there is one.
constexpr Field fields[]{
    {"credits", number},        {"coins", number},          {"level", number},
    {"experience", number},     {"minXp", number},          {"maxXp", number},
    {"cities", number},         {"avatar", number},         {"current_frame", number},
    {"cflag", flagId},          {"current_dauber", number}, {"daub_colour", number},
    {"power_ups", kindsFrom},   {"gifts", countsFrom},      {"collections", countsFrom},
    {"daubers", idsFrom},       {"frames", idsFrom},        {"unlocked_avatar", idsFrom},
    {"achievements", listFrom},
};
} // namespace

Profile::Profile(const Outside& outside, Identity& identity, const Days& days, const CityProgress& cities)
    : preferences(outside.preferences), logEvent(outside.logEvent), migrateAvatars(outside.migrateAvatars), identity(identity),
      days(days), cities(cities) {}

// What can't be read is dropped: screens meet a field that is absent, never one that is wrong.
void Profile::setProfileData(const Record& record) {
    if (!record.is_object()) return;
    profile = record;
    ++changes;
    // The loop runs over the table and not over the profile, so erasing a field doesn't disturb
    // it.
    for (const auto& [name, read] : fields) {
        const auto entry = profile.find(name);
        if (entry == profile.end()) continue;
        *entry = read(*entry);
        if (entry->is_null()) profile.erase(entry);
    }
    if (whole(profile, "experience") > 0) identity.setFirstTimeUI(1);
    if (profile.contains("unlocked_avatar")) migrateAvatars(profile);
    // Only switched on here: a record without the flag leaves a payer a payer.
    if (flag(profile, "isPurchased")) payer = true;
    setOutOfLogs();
}

bool Profile::set(std::string_view name, const Record& value) {
    const auto entry = profile.find(name);
    if (entry == profile.end()) return false;
    const auto row = std::ranges::find(fields, name, &Field::name);
    Record known = row->read(value);
    if (known.is_null()) return false;
    *entry = std::move(known);
    ++changes;
    return true;
}

// Adds kind by kind as far as both lists reach, in 64 bits so that two large counts can't overflow
// an int.
void Profile::addPowerUps(const Record& counts) {
    Record sum = kindsFrom(counts);
    const Record& held = getPowerUps();
    for (size_t kind = 0; kind < sum.size() && kind < held.size(); ++kind)
        sum[kind] = int64_t{asWhole(sum[kind])} + asWhole(held[kind]);
    setPowerUps(sum);
}

// With 120 tokens held and 20 of them held back, counters show 100. Once spending leaves only 15,
// they show 0 and not -5.
int64_t Profile::getShown(Balance balance) const { return std::max<int64_t>(0, getBalances()[balance] - gains.sum(balance)); }

// For city 6, with its level reached and 4 cities open, this gives 2; for a city that is open
// already, 0.
int Profile::getRoundsToCity(int city) const {
    const bool reached = rules::isCity(city) && rules::cities[city - 1].level <= getCurrentLevel();
    return reached ? std::max(0, city - cities.getUnLockedCities()) : 0;
}

int Profile::getPowerUpsCount() const { return sumOf(getPowerUps()); }

void Profile::own(std::string_view list, const Record& idOrList) {
    const auto owned = profile.find(list);
    if (owned == profile.end()) return;
    if (const auto id = wholeFrom(idOrList)) owned->push_back(*id);
    else if (Record ids = idsFrom(idOrList); !ids.is_null()) *owned = std::move(ids);
    ++changes;
}

// own appends an id without looking for it, so the search has to come first.
void Profile::setDaubers(int id) {
    const Record& owned = field(profile, "daubers");
    if (std::find(owned.begin(), owned.end(), id) == owned.end()) own("daubers", id);
}

int Profile::getCollections(int city) const {
    const Record& held = field(profile, "collections");
    return city >= 1 && static_cast<size_t>(city) <= held.size() ? asWhole(held[city - 1]) : 0;
}

bool Profile::needsItems(int city) const {
    if (!rules::isCity(city)) return false;
    const auto& table = rules::cities[city - 1];
    // Items of the buildings that stand count as found too: 4 held, and buildings of 3 and 5 items
    // built, make 12.
    int found = getCollections(city);
    for (int building = 1; building <= rules::buildingCount; ++building)
        if (cities.isBuilt(city, building)) found += table.items[building - 1];
    return found < table.usefulItems();
}

// The list may end before the city and is filled up with zeros: {2, 1} with a count of 3 for city
// 4 becomes {2, 1, 0, 3}.
void Profile::setCollections(int city, int count) {
    const auto held = profile.find("collections");
    if (held == profile.end() || !rules::isCity(city)) return;
    while (held->size() < static_cast<size_t>(city)) held->push_back(0);
    (*held)[city - 1] = count;
}

Record Profile::commonEventParams() const {
    Record parameters{{"dayId", days.getNoOfGameDays()},
                      {"cityname", CityProgress::getCityName(cities.getActiveCity())},
                      {"level", getCurrentLevel()},
                      {"powerUps", getPowerUpsCount()}};
    if (const auto tokens = getCredits()) parameters["tokens"] = *tokens;
    if (const auto cash = getCash()) parameters["cash"] = *cash;
    return parameters;
}

void Profile::setOutOfLogs(bool outOfPowerUps) {
    // The marker lies in the preferences, so one low spell is told once, even over a restart.
    // Tokens going 5, 3, 2, 10, 1 send the event at 3 and at 1, because the 10 takes the marker
    // off.
    const auto watch = [this](std::string_view marker, const char* event, bool low, bool tellNow) {
        const bool logged = preferences.get(marker) == true;
        if (logged && !low) preferences.set(marker, false);
        if (logged || !tellNow) return;
        logEvent(event, commonEventParams());
        preferences.set(marker, true);
    };
    if (const auto tokens = getCredits()) watch("tokenOutLogged", "outOfTokens", *tokens <= 3, *tokens <= 3);
    if (const auto cash = getCash()) watch("cashOutLogged", "outOfCash", *cash <= 100, *cash <= 100);
    const bool few = getPowerUpsCount() <= rules::fewPowerUps;
    // When the round says so, the event goes out with more than fewPowerUps as well; the next call
    // that finds so many takes the marker off again.
    watch("powerUpsOutLogged", "outOfPowerUps", few, few || outOfPowerUps);
}
