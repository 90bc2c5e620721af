// The kinds of daily tasks, and the chests that a week of them fills.
#pragma once
#include <array>
#include <string_view>

// What today's tasks may ask for.
enum class DailyQuest {
    changeDaub = 1,
    tournamentRound,
    building,
    round,
    powerUp,
    particularPowerUp,
    chest,
    card,
    bingo,
    shadowItem,
    daub
};

namespace rules {

struct DailyTask {
    std::string_view before, after; // the words around the target, blanks included
    std::string_view image;
    std::string_view log;
    std::array<int, 3> targets; // easy, medium, hard
};

inline constexpr std::array<DailyTask, 11> dailyTasks{{
    {"Change ", "Daub Style", "usechangedaub", "changedaub", {1, 1, 1}},
    {"Play ", "Daily Tournament", "usetournament", "tournament", {1, 2, 3}},
    {"Build ", " buildings", "usebuilding", "building", {1, 2, 3}},
    {"Play ", " games", "usegames", "games", {2, 3, 5}},
    {"Use ", " Powerups", "usepowerups", "powerups", {5, 10, 15}},
    {"Use ", " times", "usedoubledaub", "doubledaub", {1, 2, 3}},
    {"Daub ", " Chests", "usetreasure", "treasure", {2, 5, 10}},
    {"Play ", " Cards", "usecards", "cards", {4, 6, 10}},
    {"Win ", " Bingos", "usebingo", "bingo", {3, 5, 15}},
    {"Bingo ", " shadow cards", "useshadowcard", "shadowcard", {1, 2, 3}},
    {"Daub ", " times", "usedaub", "daub", {25, 50, 75}},
}};

// What a newcomer does in a quarter of an hour with one card, by kind.
inline constexpr std::array<int, dailyTasks.size()> firstEvening{1, 0, 1, 6, 18, 1, 6, 6, 5, 0, 60};

constexpr size_t placeOf(DailyQuest kind) { return static_cast<size_t>(kind) - 1; } // in lists with an entry for each kind
constexpr const DailyTask& dailyTask(DailyQuest kind) { return dailyTasks[placeOf(kind)]; }

// The task of the particular power-up means one of these.
struct ParticularPowerUp {
    std::string_view image, name;
    int kind; // of power-up
};

inline constexpr std::array<ParticularPowerUp, 6> particularPowerUps{{
    {"usedoubledaub", "Double Daub", 4},
    {"usedoublexp", "Double XP", 5},
    {"useinstantwin", "Instant Win", 7},
    {"usemoneysquare", "Money", 3},
    {"usesingedaub", "Single daub", 1},
    {"usesupercharge", "Supercharger", 8},
}};

constexpr const ParticularPowerUp& particularPowerUp(int place) { return particularPowerUps[static_cast<size_t>(place - 1)]; }

inline constexpr int tasksADay = 3, chestCount = 7;
inline constexpr std::array<std::string_view, tasksADay> difficulties{"e", "m", "h"}; // as the server hears them

// The chest that is full with so many tasks of a week, from 1; 0: none.
constexpr int chestFilledBy(int tasks) {
    return tasks % tasksADay == 0 && tasks <= tasksADay * chestCount ? tasks / tasksADay : 0;
}
constexpr int chestSize(int chest) { return chest <= 4 ? 1 : chest <= 6 ? 2 : 3; }

} // namespace rules
