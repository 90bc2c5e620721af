// The potion event and the puzzles.
#pragma once
#include <array>
#include <optional>
#include <string>
#include <string_view>

namespace rules {

// Experience that ends each level of an event, until the server names its own.
inline constexpr std::array<int, 5> eventSteps{25, 115, 275, 585, 1165}, puzzleSteps{2, 7, 15, 25, 40};
inline constexpr int endOfLastLevel = 50000;

// Colours of potions in the order of all lists of potions.
struct Potion {
    std::string_view colour, count; // the second is the field that holds how many the player has
    int value;                      // event experience for mixing one
    std::string name() const { return "potion_" + std::string(colour); } // in a chest, and on the shelf
};
inline constexpr std::array<Potion, 5> potions{{{"yellow", "yellowCount", 1},
                                                {"red", "redCount", 2},
                                                {"green", "greenCount", 3},
                                                {"pink", "pinkCount", 4},
                                                {"blue", "blueCount", 5}}};

inline constexpr int puzzleCount = 40, puzzlePieces = 20;
struct PuzzleReward {
    int cash = 0, token = 0;
};
// For completing puzzle 1 to 40.
constexpr std::optional<PuzzleReward> puzzleReward(int puzzle) {
    if (puzzle < 1 || puzzle > puzzleCount) return {};
    return PuzzleReward{
        .cash = puzzle <= 16   ? 150 + 50 * puzzle
                : puzzle <= 20 ? 1000
                               : 1100 + 100 * ((puzzle - 21) / 2),
        .token = puzzle <= 36           ? 10 + 5 * ((puzzle - 1) / 4)
                 : puzzle < puzzleCount ? 70
                                        : 100,
    };
}

// What an item of an earlier event is labelled with.
constexpr std::string_view eventName(std::string_view item) {
    return item.starts_with("e1") ? "Halloween" : item.starts_with("e2") ? "Christmas" : "Event";
}

} // namespace rules
