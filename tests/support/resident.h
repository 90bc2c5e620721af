// Somebody who has stayed: comes back every day for half an hour to an hour, builds city after city, and has habits. Each day
// takes the daily reward and its spin, brews the potions and claims the tasks; every other day plays the tournament. In the
// nights the phone sleeps with the game open, or the game starts anew in the morning.
//
//   Resident player(7, habits[0]);
//   player.live(14);
//   EXPECT_EQ(player.idleSites, 0);
#pragma once
#include "tests/support/beginner.h"

struct Habit {
    const char* name;
    int cards;                     // in each round, or as many as can be paid for
    bool dearest = false;          // of the highest stake that is open
    bool videos = false;           // watches those that are offered
    const char* product = nullptr; // that is bought on the second day
};
inline constexpr std::array habits = std::to_array<Habit>({{"two cards", 2},
                                                           {"four cards", 4},
                                                           {"eight cards", 8, true},
                                                           {"videos", 2, false, true},
                                                           {"no ads", 2, false, false, "remove_ads"},
                                                           {"VIP", 4, false, false, "vip_premium"}});

class Resident : public Beginner {
public:
    Resident(uint64_t seed, const Habit& habit);
    void live(int days);

    struct Day {
        int rounds = 0, ready = 0; // begun with three power-ups or more
        int refused = 0;           // without the tokens for the usual cards
        int tokens = 0;            // in the evening
        int tasks = 0;             // done
    };
    std::vector<Day> days;
    // From the end of a round to the first ball of the next: how much came that the player had neither opened nor earned.
    std::vector<int> pauses;
    int idleSites = 0; // the building site, though nothing could be built
    int wheels = 0, ratings = 0, uninvitedAds = 0;
    int powerUps = 0, wasted = 0; // that were used; and of these, what changed nothing
    int slips();                  // what was bought, but for the habit's own
    Millis watching = 0ms;        // others play, after the last of one's own cards: the longest

private:
    server::Room& room() override;
    void look() override;
    void goOn() override;
    void playOn(Millis time);
    void night();
    void shop();
    bool doErrands(const struct Targets& found); // false: nothing was to do, or something is in the way
    bool brew();
    bool treasureWaits();
    void chooseCards();
    void come(int& kind); // uninvited
    void countPowerUp(const std::string& kind);

    const Habit habit;
    const uint64_t seed;
    Random evenings;                               // how long they are: the same, whatever the game does in them
    std::vector<std::string> errands;              // of today, by what is written on their icons
    std::set<std::string> atWork;                  // power-ups, to the end of the round
    int inThisPause = 0, idle = 0, refusedIn = -1; // after so many rounds of the day
    bool pausing = true, adShows = false, siteShows = false;
    bool broke = false;             // not one card can be paid for: the day is over
    std::optional<Millis> lastCard; // when it had its claim
};
