// The kinds of daily tasks: dailyTasks[kind - 1].
#pragma once
#include <array>
#include <string_view>

// What today's tasks may ask for.
enum class DailyQuest {
    // Counting starts at 1, and UsualDay turns an index back into a kind by adding 1. The days it
    // remembers are stored by the same positions, so reordering would change their meaning.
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

namespace tables {

struct DailyTask {
    // The number goes between them: "Play ", 3 and " games" make "Play 3 games".
    std::string_view before, after; // the words around the target, blanks included
    std::string_view image;
    std::string_view log;
    std::array<int, 3> targets; // easy, medium, hard
};

// Rows follow the order of DailyQuest. One too few would still compile, leaving the last kind with
// empty texts and targets of 0.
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

// A separate copy of the targets alone, by kind from 0 and then difficulty: targets[2][1] is 2,
// the medium building task.
constexpr auto taskTargets() {
    std::array<std::array<int, 3>, dailyTasks.size()> targets{};
    for (size_t kind = 0; kind < targets.size(); ++kind) targets[kind] = dailyTasks[kind].targets;
    return targets;
}

} // namespace tables
