// Power-ups, boosts and the colours of the dauber.
#pragma once
#include "base/geometry.h"

#include <array>
#include <string_view>

namespace rules {

// Kinds count from 1. Lists of counts, as in the profile's power_ups, have this order.
inline constexpr int powerUpCount = 10;
inline constexpr std::array<std::string_view, powerUpCount> powerUps{"singleDaub", "treasure",     "money",      "doubleDaub",
                                                                     "doubleXp",   "doublePayOut", "instantWin", "superCharger",
                                                                     "wildDaub",   "tripleDaubs"};
enum PowerUp {
    singleDaub = 1,
    treasure,
    money,
    doubleDaub,
    doubleRoundXp, // "doubleXp", as a boost is called too
    doublePayOut,
    instantWin, // marks a number on each card, which wins it when it is called
    superCharger,
    wildDaub,
    tripleDaubs
};
// All kinds together: who holds no more is offered some, and who holds less finds some in chests.
inline constexpr int fewPowerUps = 10;
// How many numbers a kind daubs on each card.
constexpr int daubsOf(int kind) { return kind == singleDaub ? 1 : kind == doubleDaub ? 2 : kind == tripleDaubs ? 3 : 0; }
// Once used, these work to the end of the round: a second one would change nothing.
constexpr bool worksAllRound(int kind) { return kind == doubleRoundXp || kind == doublePayOut || kind == superCharger; }

// How many called numbers the player daubs for each power-up.
inline constexpr int usualMeter = 3, superCharged = 2;

// Boosts, and the names of their times in the boost record: boosts[boost - 1].
enum Boost { daubAlert = 1, doubleXp, autoBingo, autoDaub };
inline constexpr std::array<std::string_view, 4> boosts{"daub_alert", "double_xp", "auto_bingo", "auto_daub"};
inline constexpr int boostGrace = 59 * 60; // seconds after its time, in which a boost still serves rounds
constexpr bool comesWithVip(int boost) { return boost != autoDaub; }

// The player chooses one of them: daubColours[colour - 1].
inline constexpr std::array<Color, 12> daubColours{{
    {0.694f, 0.584f, 0},
    {0.494f, 0.729f, 0.003f},
    {0.239f, 0.752f, 0},
    {0.007f, 0.647f, 0.721f},
    {0, 0.596f, 1},
    {0, 0.25f, 1},
    {0.525f, 0.086f, 1},
    {0.768f, 0, 0.784f},
    {1, 0.039f, 0.176f},
    {1, 0.329f, 0.129f},
    {0, 0.717f, 0.352f},
    {0.345f, 0.345f, 0.345f},
}};
inline constexpr int usualDaubColour = 9; // red

} // namespace rules
