// What a round's cards cost, and their tiers: a higher one costs more and wins more. Tiers count from 1: cardTiers[tier - 1].
#pragma once
#include <algorithm>
#include <array>
#include <string_view>

namespace rules {

struct CardTier {
    std::string_view label;
    int cities; // that the player must have unlocked
};
inline constexpr std::array cardTiers = std::to_array<CardTier>({{"Classic", 1}, {"Super", 9}, {"Mega", 25}});

constexpr int toTier(int number) { return std::clamp(number, 1, static_cast<int>(cardTiers.size())); }

// The highest tier that so many cities open.
constexpr int openTier(int cities) {
    return toTier(static_cast<int>(std::ranges::count_if(cardTiers, [&](const auto& tier) { return tier.cities <= cities; })));
}

// One Classic card in a city's room, in tokens. The first cities are cheap, for who begins has no other income yet.
constexpr int roomCost(int city) { return std::min(city, 5); }

// In tokens; one Classic card costs what the room says.
constexpr int priceOfCards(int roomCost, int tier, int count) { return roomCost * tier * count; }

// So many of the cards bring an item with their bingo: each tier has one more than the one below it, with eight cards two more.
constexpr int shadowCards(int tier, int count) {
    return count == 8 ? 2 * tier : std::max(0, count == 4 ? tier : count == 2 ? tier - 1 : tier - 2);
}

} // namespace rules
