#include "game/state/ration.h"

#include <array>
#include <cstdlib>

namespace {
constexpr auto kept = "uninvited"; // when each came last

struct Rule {
    const char* name;
    int days;          // that lie between two of its kind
    bool alone = true; // else it belongs to what has just come
};
constexpr std::array<Rule, 5> rules{{
    {"offer", 0},
    {"ad", 0},
    {"removeAds", 1, false}, // answers the ad that it follows
    {"wheel", 2},
    {"rating", 7},
}};
const Rule& ruleOf(Uninvited what) { return rules.at(static_cast<size_t>(what)); }

constexpr auto lastRound = "round";
constexpr int pauses = 3; // of which one has something

// A count that has gone back, with a corrected clock or a damaged file, holds nothing up for long.
bool isPast(const Record& last, int now, int distance) { return last.is_null() || std::abs(now - asWhole(last)) >= distance; }
} // namespace

bool Ration::mayCome(Uninvited what) const {
    const Record& last = preferences.get(kept);
    const Rule& rule = ruleOf(what);
    return isPast(field(last, rule.name), days.getDay(), rule.days) &&
           (!rule.alone || isPast(field(last, lastRound), days.getGamesPlayed(), pauses));
}

void Ration::nowComes(Uninvited what) {
    Record last = preferences.get(kept);
    if (!last.is_object()) last = Record::object();
    last[ruleOf(what).name] = days.getDay();
    last[lastRound] = days.getGamesPlayed();
    preferences.set(kept, last);
}
