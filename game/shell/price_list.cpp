/*
 * Builds the player's price list from fixed tables, from the store's answer or from both.
 * startPrices serves until the store answers; pricesFromStore then makes the list that replaces
 * it. Both rest on fallbackPrices, which chooses the bundles by platform.
 */
#include "game/shell/price_list.h"

#include <algorithm>
#include <array>
#include <string_view>

namespace {
struct Price {
    std::string_view id, price;
};

// The ids must match the store's product identifiers exactly, because pricesFromStore finds a
// fixed price by comparing them.
constexpr std::array prices = std::to_array<Price>({
    {"tokens1", "$0.99"},
    {"tokens2", "$4.99"},
    {"tokens3", "$9.99"},
    {"tokens4", "$49.99"},
    {"tokens5", "$4.99"},
    {"tokens6", "$9.99"},
    {"tokens7", "$49.99"},
    {"cash1", "$0.99"},
    {"cash2", "$9.99"},
    {"cash3", "$19.99"},
    {"cash4", "$39.99"},
    {"cash5", "$0.99"},
    {"cash6", "$4.99"},
    {"cash7", "$9.99"},
    {"cash8", "$49.99"},
    {"pack00", "$0.99"},
    {"pack01", "$2.99"},
    {"pack2", "$4.99"},
    {"pack3", "$14.99"},
    {"pack11", "$1.99"},
    {"pack12", "$4.99"},
    {"pack13", "$19.99"},
    {"pack14", "$39.99"},
    {"boost_daub_alert1", "$0.99"},
    {"boost_double_xp1", "$0.99"},
    {"boost_auto_bingo1", "$0.99"},
    {"boost_auto_daub1", "$1.99"},
    {"offer_token_1", "$1.99"},
    {"offer_pack_1", "$0.99"},
    {"offer_cash_1", "$1.99"},
    {"card8_1", "$0.99"},
    {"card8_2", "$1.99"},
    {"card8_3", "$2.99"},
    {"vip_premium", "$14.99"},
    {"daily_spin1", "$0.99"},
    {"daily_spin_2", "$1.99"},
    {"premium_spin", "$0.99"},
    {"premium_spin_2", "$1.99"},
    {"daily_tournament", "$1.99"},
});
// Kept out of the table above, so that the fallback list does not contain them; startPrices adds
// them itself.
constexpr Price removeAds{"remove_ads", "$5.99"}, removeAdsIos{"remove_ads_2021", "$5.99"};
constexpr std::array bundles = std::to_array<Price>({{"bundle1", "$9.99"}, {"bundle2", "$24.99"}, {"bundle3", "$39.99"}});
constexpr std::array bundlesIos = std::to_array<Price>({{"bundle01", "$9.99"}, {"bundle02", "$24.99"}, {"bundle03", "$39.99"}});

Record entry(const Price& price) { return {{"id", price.id}, {"price", price.price}}; }

// What is sold when the store names no products: everything but the removal of ads.
Record fallbackPrices(bool ios) {
    Record list = Record::array();
    for (const auto& price : prices) list.push_back(entry(price));
    for (const auto& price : ios ? bundlesIos : bundles) list.push_back(entry(price));
    return list;
}
} // namespace

Record startPrices(bool ios) {
    auto list = fallbackPrices(ios);
    list.push_back(entry(removeAds));
    // iOS gets both ids for the removal of ads, Android only the first.
    if (ios) list.push_back(entry(removeAdsIos));
    return list;
}

// A store answer that is no list, or an empty one, gives the fallback. Otherwise the store decides
// what is listed and in which order: a product known here but not named by the store does not
// appear.
Record pricesFromStore(const Record& products, bool ios) {
    const auto known = fallbackPrices(ios);
    if (!products.is_array() || products.empty()) return known;
    Record list = Record::array();
    for (const auto& product : products) {
        Record item{{"id", text(product, "productIdentifier")},
                    {"price", text(product, "localizedPrice")},
                    {"value", field(product, "priceAmountMicros")}};
        const auto fixed = std::find_if(known.begin(), known.end(), [&](auto& k) { return k["id"] == item["id"]; });
        // If the store says "€1.09" for tokens1, Android shows "$0.99" and iOS "€1.09". Only the
        // shown text changes; value stays the store's. On Android remove_ads keeps the store's
        // price, since it is not among the known ones.
        if (!ios && fixed != known.end()) item["price"] = (*fixed)["price"];
        list.push_back(item);
    }
    return list;
}
