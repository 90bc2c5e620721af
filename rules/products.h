// What is sold for money, and what each product adds. The server grants it; the game knows who has use for it.
#pragma once
#include "rules/combos.h"
#include "rules/power_ups.h"

#include <algorithm>
#include <optional>

namespace rules {

using PowerUpCounts = std::array<int, powerUpCount>; // in the order of powerUps
// Hours by name, so that a product can set one boost and leave the others at 0.
struct BoostHours {
    int daubAlert = 0, doubleXp = 0, autoBingo = 0, autoDaub = 0;
    // Has to follow the enum Boost, so that inOrder()[boost - 1] belongs to boosts[boost - 1]. The
    // compiler checks just the size, not the order.
    constexpr std::array<int, boosts.size()> inOrder() const { return {daubAlert, doubleXp, autoBingo, autoDaub}; } // of boosts
};

// All amounts start at 0, so an entry names only what it brings. Designated initializers must keep
// the order of these fields.
struct Product {
    std::string_view id;
    int tokens = 0, cash = 0;
    // Kind k is counted at powerUps[k - 1], since kinds start at 1.
    PowerUpCounts powerUps{};
    BoostHours boosts{};
    int potions = 0; // while an event runs: one for each pumpkin on the pack's badge

    // One count other than 0 is enough; tokens, cash and boosts don't matter here.
    constexpr bool bringsPowerUps() const { return powerUps != PowerUpCounts{}; }
};

// So many of all kinds that help in a round, always some of the strongest.
constexpr PowerUpCounts mixedPowerUps(int count) {
    PowerUpCounts counts{};
    // All ten kinds, each once. Their order decides which ones a small pack gets and which ones
    // get the remainder of a larger one.
    constexpr std::array order{tripleDaubs, singleDaub, doubleDaub, instantWin,    superCharger,
                               wildDaub,    treasure,   money,      doubleRoundXp, doublePayOut};
    // Deals the kinds out in turn. With 13, each kind gets one, and tripleDaubs, singleDaub and
    // doubleDaub get a second; with 5, the first five kinds get one each. A count of 0 or less
    // leaves everything at 0.
    for (int i = 0; i < count; ++i) ++counts[order[static_cast<size_t>(i) % order.size()] - 1];
    return counts;
}
constexpr PowerUpCounts only(PowerUp kind, int count) {
    PowerUpCounts counts{};
    // For example, only(wildDaub, 10) puts 10 at index 8, as wildDaub is kind 9.
    counts[kind - 1] = count;
    return counts;
}

// Ids have to be unique, as productNamed returns the first match. Counts written out follow the
// order of powerUps: in k_misc_1 the 3s stand for singleDaub, doubleDaub, doublePayOut, instantWin
// and tripleDaubs.
inline constexpr auto products = std::to_array<Product>({
    {.id = "tokens1", .tokens = 10, .potions = 1},
    {.id = "tokens5", .tokens = 55, .potions = 2},
    {.id = "tokens6", .tokens = 130, .potions = 3},
    {.id = "tokens7", .tokens = 750, .potions = 4},
    {.id = "cash5", .cash = 1000, .potions = 1},
    {.id = "cash6", .cash = 5500, .potions = 2},
    {.id = "cash7", .cash = 13000, .potions = 3},
    {.id = "cash8", .cash = 75000, .potions = 4},
    {.id = "pack11", .powerUps = mixedPowerUps(5), .potions = 1},
    {.id = "pack12", .powerUps = mixedPowerUps(13), .potions = 2},
    {.id = "pack13", .powerUps = mixedPowerUps(60), .boosts = {.daubAlert = 12}, .potions = 3},
    {.id = "pack14", .powerUps = mixedPowerUps(120), .boosts = {.daubAlert = 24}, .potions = 4},
    {.id = "boost_daub_alert1", .boosts = {.daubAlert = 1}},
    {.id = "boost_double_xp1", .boosts = {.doubleXp = 1}},
    {.id = "boost_auto_bingo1", .boosts = {.autoBingo = 1}},
    {.id = "boost_auto_daub1", .boosts = {.autoDaub = 1}},
    {.id = "remove_ads", .tokens = 2200},
    {.id = "remove_ads_2021", .tokens = 2200},
    {.id = "k_misc_1", .powerUps = {3, 0, 0, 3, 0, 3, 3, 0, 0, 3}},
    {.id = "k_misc_2", .powerUps = {30, 0, 0, 20, 0, 10, 10, 10, 10, 10}},
    {.id = "k_misc_3", .powerUps = only(wildDaub, 10)},
    {.id = "k_misc_4", .powerUps = only(doublePayOut, 10)},
    {.id = "k_misc_5", .tokens = 100},
    {.id = "k_misc_6", .powerUps = only(tripleDaubs, 5)},
    {.id = "k_misc_7", .powerUps = only(instantWin, 10)},
    {.id = "k_misc_8", .powerUps = only(doubleDaub, 10)},
    {.id = "k_misc_9", .powerUps = only(superCharger, 10)},
    {.id = "k_powerup_1", .powerUps = mixedPowerUps(5)},
    {.id = "k_powerup_2", .powerUps = mixedPowerUps(15)},
    {.id = "k_powerup_3", .powerUps = mixedPowerUps(40)},
    {.id = "k_powerup_z1", .powerUps = mixedPowerUps(10)},
    {.id = "k_powerup_z2", .powerUps = mixedPowerUps(20)},
    {.id = "k_powerup_z3", .powerUps = mixedPowerUps(50)},
    {.id = "k_powerup_z4", .powerUps = mixedPowerUps(100)},
    {.id = "k_boost_1", .boosts = {.daubAlert = 1}},
    {.id = "k_boost_2", .boosts = {.doubleXp = 1}},
    {.id = "k_boost_3", .boosts = {.autoBingo = 1}},
    {.id = "k_boost_4", .boosts = {.autoDaub = 1}},
    {.id = "k_boost_5", .boosts = {.daubAlert = 3, .autoBingo = 3}},
    {.id = "k_boost_6", .boosts = {.daubAlert = 3, .doubleXp = 3, .autoBingo = 3, .autoDaub = 3}},
    {.id = "k_boost_z1", .boosts = {.daubAlert = 3}},
    {.id = "k_boost_z2", .boosts = {.doubleXp = 3}},
    {.id = "k_boost_z3", .boosts = {.autoBingo = 3}},
    {.id = "k_boost_z4", .boosts = {.autoDaub = 3}},
    {.id = "k_boost_z5", .boosts = {.daubAlert = 9, .autoBingo = 9}},
    {.id = "k_boost_z6", .boosts = {.daubAlert = 9, .doubleXp = 9, .autoBingo = 9, .autoDaub = 9}},
    {.id = "k_cash_1", .cash = 2000},
    {.id = "k_cash_2", .cash = 8000},
    {.id = "k_cash_3", .cash = 20000},
    {.id = "k_cash_z1", .cash = 5000},
    {.id = "k_cash_z2", .cash = 15000},
    {.id = "k_cash_z3", .cash = 50000},
    {.id = "k_bundle_1", .tokens = 20, .cash = 2000, .powerUps = mixedPowerUps(5)},
    {.id = "k_bundle_2", .tokens = 60, .cash = 6000, .powerUps = mixedPowerUps(15)},
    {.id = "k_bundle_z1", .tokens = 50, .cash = 5000, .powerUps = mixedPowerUps(10)},
    {.id = "k_bundle_z2", .tokens = 100, .cash = 10000, .powerUps = mixedPowerUps(25)},
    {.id = "k_bundle_z3", .tokens = 200, .cash = 20000, .powerUps = mixedPowerUps(50)},
});

// The kinds of a rarity take turns.
constexpr Product asProduct(const Combo& combo) {
    // Rows follow Combo::powerUps: common, uncommon, rare, epic. The first and last rows have two
    // kinds, and their third place is filled with 0, which is no kind.
    constexpr std::array<std::array<int, 3>, 4> rarities{{{treasure, money},
                                                          {singleDaub, doubleRoundXp, superCharger},
                                                          {doubleDaub, doublePayOut, instantWin},
                                                          {wildDaub, tripleDaubs}}};
    // How many places of each row are real. Without this limit the 0 would be taken for a kind,
    // and 0 - 1 is no valid index. A kind added to a row has to be counted here too.
    constexpr std::array<size_t, 4> kinds{2, 3, 3, 2};
    // A combo has no double XP, auto bingo or potions, so these stay 0. Its prices and names for
    // display aren't carried over.
    Product product{.id = combo.product,
                    .tokens = combo.tokens,
                    .cash = combo.cash,
                    .boosts = {.daubAlert = combo.daubAlert, .autoDaub = combo.autoDaub}};
    // For a_bundle_102 with {7, 13, 20}: 7 common ones make 4 treasure and 3 money; 13 uncommon
    // ones make 5 singleDaub, 4 doubleRoundXp and 4 superCharger; 20 rare ones make 7 doubleDaub,
    // 7 doublePayOut and 6 instantWin.
    for (size_t rarity = 0; rarity < rarities.size(); ++rarity)
        for (size_t i = 0; i < static_cast<size_t>(combo.powerUps[rarity]); ++i)
            ++product.powerUps[rarities[rarity][i % kinds[rarity]] - 1];
    return product;
}

// Looks among the products first, then among the combos, so an id in both would give the product.
// An unknown id gives an empty optional, which callers have to check.
constexpr std::optional<Product> productNamed(std::string_view id) {
    // The result is a copy whose id views the table's text, not the argument, so it may outlive
    // the string that was asked for.
    if (const auto found = std::ranges::find(products, id, &Product::id); found != products.end()) return *found;
    for (const auto& list : combos)
        if (const auto found = std::ranges::find(list, id, &Combo::product); found != list.end()) return asProduct(*found);
    return {};
}

} // namespace rules
