// What a player gets for completing a city's collection.
#pragma once
#include <algorithm>
#include <array>

namespace rules {

struct CollectionReward {
    int tokens = 0;
    bool frame = false, daubStyle = false; // one that can't be bought: number city + 1
    int dailyTokens = 0;                   // added to the daily reward for good
};

// The rewards go on beyond the last city, for cities to come.
constexpr CollectionReward collectionReward(int city) {
    constexpr std::array noFrame{1, 2, 4, 5, 6, 7, 9, 11}, noStyle{1, 2, 4, 5, 6, 9, 11, 19};
    constexpr std::array<std::array<int, 2>, 9> daily{
        {{2, 1}, {4, 2}, {5, 4}, {6, 3}, {9, 5}, {10, 5}, {11, 6}, {22, 5}, {36, 8}}};
    if (city < 1 || city > 57) return {};
    const auto among = [city](const auto& list) { return std::find(list.begin(), list.end(), city) != list.end(); };
    CollectionReward reward{.frame = !among(noFrame), .daubStyle = !among(noStyle)};
    reward.tokens = city <= 10 ? 5 : city <= 20 ? 8 : city <= 35 ? 10 : city <= 40 ? 20 : 0;
    for (const auto& [where, tokens] : daily)
        if (where == city) reward.dailyTokens = tokens;
    return reward;
}

} // namespace rules
