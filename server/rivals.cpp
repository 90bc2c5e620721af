#include "server/rivals.h"

#include "rules/leagues.h"

#include <cmath>

namespace server {
namespace {
// The same answer for the same question, on every machine.
double chanceOf(int who, int when) {
    uint64_t x = static_cast<uint64_t>(who) * 0x9E3779B97F4A7C15u ^ static_cast<uint64_t>(when) * 0xC2B2AE3D27D4EB4Fu;
    x = (x ^ x >> 30) * 0xBF58476D1CE4E5B9u;
    x = (x ^ x >> 27) * 0x94D049BB133111EBu;
    return static_cast<double>((x ^ x >> 31) >> 11) / 9007199254740992.0;
}
} // namespace

const std::vector<Rival>& rivals() {
    static const auto all = [] {
        // art/pictures/players.py has a face for each of the sixty.
        constexpr const char* names[] = {"Lena",  "Marco", "Aiko", "Sofia", "Pavel", "Nina", "Diego", "Emma",  "Yuki", "Hugo",
                                         "Clara", "Tomas", "Mia",  "Luca",  "Zoe",   "Ivan", "Ana",   "Felix", "Maya", "Oscar",
                                         "Ruth",  "Sam",   "Vera", "Theo",  "Isla",  "Noah", "Greta", "Paolo", "Kim",  "Rosa"};
        std::vector<Rival> list;
        for (int i = 1; i <= 60; ++i) {
            const int style = static_cast<int>(chanceOf(i, 3) * 45) + (i <= 30 ? 10 : 55); // namesakes differ in it
            list.push_back({.number = i,
                            .uid = names[i % 30] + std::to_string(style),
                            .name = std::string(names[i % 30]) + (i % 3 ? "_" : "") + std::to_string(style),
                            .frame = 1 + static_cast<int>(chanceOf(i, 2) * 30),
                            .strength = chanceOf(i, 4)});
        }
        return list;
    }();
    return all;
}

const Rival* findRival(const std::string& uid) {
    const auto found = std::find_if(rivals().begin(), rivals().end(), [&](auto& rival) { return rival.uid == uid; });
    return found == rivals().end() ? nullptr : &*found;
}

// Multiplied by the week, the numbers 1 to 60 stand in another order: 61 is a prime.
int Rival::league(int week) const { return number * (week % 60 + 1) % 61 % 5 + 1; }

Score Rival::weeklyBingos(const Calendar& now) const {
    const int week = now.week();
    const auto& bounds = rules::leagues[static_cast<size_t>(league(week) - 1)];
    const int most = std::min(bounds.highest, bounds.lowest + 60);
    const double form = (0.4 + 0.6 * strength) * (0.6 + 0.4 * chanceOf(number, week));
    const double start = 0.3 * chanceOf(number + 200, week); // some have played since midnight
    const double wholeWeek = (most - bounds.lowest) * form;
    const double won = std::floor(wholeWeek * (start + (1 - start) * now.partOfWeek()));
    const double since = std::max(0.0, (won / wholeWeek - start) / (1 - start)); // the part of the week before the last one
    const int64_t monday = now.ms() + now.msToEndOfWeek() - Calendar::msAWeek;
    return {uid, bounds.lowest + static_cast<int>(won), monday + static_cast<int64_t>(since * Calendar::msAWeek)};
}

// As sets of five rounds are worth to people: 900 with one card, 2950 with four, 3800 with two power-ups in each round as well,
// and twice that with all that fit in. On every fourth day four cards are enough for the first three places.
Score Rival::tournamentScore(int day) const {
    if (chanceOf(number, day) < 0.4) return {uid};                 // doesn't play today
    const double luck = std::pow(chanceOf(number + 100, day), 10); // a few have a great day
    const double everybody = 0.5 + chanceOf(0, day);               // some days are hard to win, and some easy
    const auto at = static_cast<int64_t>((day + chanceOf(number + 200, day)) * Calendar::msADay);
    return {uid, 50 * static_cast<int>((16 + 27 * strength + 130 * luck) * everybody), at};
}

Record Rival::otherInfo() const {
    return {{"avatar", 1}, {"frame", frame}, {"nogames", 20 + static_cast<int>(strength * 400)}, {"isVIP", strength > 0.9}};
}

} // namespace server
