// The discounted products of the "Ultra Combo" popup: what each holds, and how it is advertised.
#pragma once
#include <array>
#include <string_view>

namespace rules {

// Entries below fill these fields by position. Tokens, cash and the hours are all int, so swapping
// or inserting a field would still compile and turn cash into tokens or hours.
struct Combo {
    // Both prices and the percentage are plain text. No code here works one out from another, so a
    // changed price leaves the percentage as it was.
    std::string_view product, backName, code, oldValue, newValue, perValue;
    // Rarities left out at the end stay 0: {11, 21, 31} holds no epic ones. asProduct turns these
    // counts into kinds.
    std::array<int, 4> powerUps{}; // common, uncommon, rare, epic
    int tokens = 0, cash = 0;
    // As autoDaub comes last, the zeros before it have to be written out: {}, 0, 0, 0, 72 means 72
    // hours of it and nothing else.
    int daubAlert = 0, autoDaub = 0; // hours
};
using Combos = std::array<Combo, 6>;

// A list with fewer than six entries would compile as well, and end in blank combos with an empty
// product.
inline constexpr Combos rerturnToMM{{
    {"a_bundle_101", "offerbundle1", "PCD", "$19.99", "$14.99", "25%", {11, 21, 31}, 0, 2000, 3},
    {"a_token_101", "offertoken", "token", "$11.99", "$5.99", "50%", {}, 150},
    {"a_mega_bundle_101", "offerbundle2", "PTD", "$49.99", "$11.99", "75%", {12, 16, 5}, 300, 0, 3},
    {"a_auto_daub_101", "offerautodaub", "autoDaub", "$4.99", "$0.99", "75%", {}, 0, 0, 0, 3},
    {"a_powerups_101", "offerbundle3", "powerup", "$24", "$7.99", "65%", {15, 16, 12}},
    {"a_daub_alert_101", "offerdaubalert", "daubAlert", "$2.99", "$0.99", "50%", {}, 0, 0, 3},
}};
inline constexpr Combos beforeDSpin{{
    {"a_auto_daub_104", "offerautodaub", "autoDaub", "$124.99", "$19.99", "85%", {}, 0, 0, 0, 72},
    {"a_token_102", "offertoken", "token", "$8.99", "$3.99", "50%", {}, 100},
    {"a_mega_bundle_102", "offerbundle3", "PTD", "$34.99", "$11.99", "60%", {8, 10, 10}, 200, 0, 1},
    {"a_auto_daub_102", "offerautodaub", "autoDaub", "$3.99", "$1.99", "60%", {}, 0, 0, 0, 2},
    {"a_powerups_102", "offerbundle1", "powerup", "$16", "$7.99", "50%", {10, 11, 8}},
    {"a_daub_alert_102", "offerdaubalert", "daubAlert", "$1.99", "$0.99", "50%", {}, 0, 0, 2},
}};
inline constexpr Combos gameEnd{{
    {"a_bundle_105", "offerbundle3", "PCD", "$9.99", "$6.99", "25%", {5, 2, 3}, 0, 1000, 1},
    {"a_token_105", "offertoken", "token", "$11.99", "$5.99", "50%", {}, 130},
    {"a_mega_bundle_105", "offerbundle2", "PTD", "$9.99", "$3.99", "60%", {8, 4, 8}, 10, 0, 3},
    {"a_mega_bundle_104", "offerbundle1", "PTD", "$24.99", "$11.99", "60%", {12, 16, 15}, 55, 0, 3},
    {"a_powerups_105", "offerbundle2", "powerup", "$60", "$39.99", "65%", {20, 40, 55}},
    {"a_auto_daub_105", "offerautodaub", "autoDaub", "$4.99", "$1.99", "75%", {}, 0, 0, 0, 1},
}};
inline constexpr Combos cityBuild{{
    {"a_bundle_104", "offerbundle3", "PCD", "$44.99", "$14.99", "75%", {20, 40, 55}, 0, 2000, 3},
    {"a_token_104", "offertoken", "token", "$49.99", "$24.99", "50%", {}, 750},
    {"a_daub_alert_105", "offerdaubalert", "daubAlert", "$1.99", "$0.99", "50%", {}, 0, 0, 1},
    {"a_bundle_102", "offerbundle1", "PCD", "$14.99", "$7.99", "50%", {7, 13, 20}, 0, 1200, 1},
    {"a_powerups_104", "offerbundle2", "powerup", "$20", "$9.99", "50%", {10, 20, 30}},
    {"a_daub_alert_104", "offerdaubalert", "daubAlert", "$74.99", "$6.99", "90%", {}, 0, 0, 72},
}};
// productNamed walks the lists in this order and stops at the first match, so a product id has to
// be unique across all of them.
inline constexpr std::array combos{rerturnToMM, beforeDSpin, gameEnd, cityBuild};

} // namespace rules
