// The players that are always there: simulated ones. They fill rooms, leagues and tournaments, with strengths and habits of
// their own that stay the same from day to day.
#pragma once
#include "base/random.h"
#include "base/record.h"
#include "server/calendar.h"
#include "server/score.h"

#include <string>
#include <vector>

namespace server {

struct Rival {
    int number = 0; // from 1
    std::string uid, name;
    int frame = 1;
    double strength = 0.5; // 0 to 1

    int picture() const { return 20 + number; }    // of the storage's portraits; the first twenty are people's photos
    int league(int week) const;                    // others meet there each week, as many in every league
    Score weeklyBingos(const Calendar& now) const; // they grow
    Score tournamentScore(int day) const;          // of the whole day; without points: doesn't play
    Record otherInfo() const;
};

const std::vector<Rival>& rivals();
const Rival* findRival(const std::string& uid); // null for people

} // namespace server
