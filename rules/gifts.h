// Gifts that the game names before the server pays them.
#pragma once
#include <algorithm>
#include <array>
#include <string_view>

namespace rules {

inline constexpr int dailyTokens = 17, dailyCash = 600; // at first; collections add to the tokens
inline constexpr int invitationPowerUps = 25;           // for each of the two
inline constexpr int cashPerToken = 100;                // at the converter
inline constexpr int wheelSegments = 15;

// What an offer leaves in the shop.
inline constexpr int freeTokens = 200, freeCash = 1000, freePowerUps = 5, freeBoostHours = 1;

// For a video. The type is the one that the game asks for.
struct VideoGift {
    std::string_view type;
    int powerUps;
    int kind = 0; // 0: each by chance
};
inline constexpr std::array videoGifts = std::to_array<VideoGift>({{"extraPowerup", 3},
                                                                   {"powerup", 3},
                                                                   {"randomPower", 1},
                                                                   {"double", 2, 4},
                                                                   {"triple", 1, 10},
                                                                   {"instant", 2, 7},
                                                                   {"supercharger", 2, 8}});
constexpr int videoPowerUps(std::string_view type) { return std::ranges::find(videoGifts, type, &VideoGift::type)->powerUps; }
inline constexpr int videoBoostMinutes = 5;

} // namespace rules
