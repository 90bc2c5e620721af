/*
 * Answers whether a product, boost or shop tab is of use to the player. Questions about products
 * end in sellsBoost, which walks the hours that a product gives for each boost and puts the ones
 * it really sells to a test: hasForGood for what is wasted, hasNow for what isn't wanted today.
 * hasNow also reads the card count that countCards has stored.
 */
#include "game/store/worthwhile.h"

#include "base/preferences.h"
#include "engine/engine.h"
#include "game/state/player.h"
#include "rules/products.h"

namespace {
constexpr auto lastCards = "lastCards";
constexpr int firstCity = 1; // whose cards point at called numbers by themselves

// At the last level experience counts for nothing.
bool hasForGood(int boost) {
    return (player().getVIP() && rules::comesWithVip(boost)) ||
           (boost == rules::doubleXp && player().getCurrentLevel() >= rules::levelCount);
}

bool hasNow(int boost) {
    const bool alert = boost == rules::daubAlert, eightCards = usualCards() == 8;
    return hasForGood(boost) || player().getBoosterActive(boost) || (alert && player().getActiveCity() == firstCity) ||
           (eightCards && (alert || boost == rules::autoBingo));
}

// Beside power-ups a boost is only an extra.
bool sellsBoost(std::string_view id, bool (*that)(int boost)) {
    const auto product = rules::productNamed(id);
    if (!product || product->bringsPowerUps()) return false;
    const auto hours = product->boosts.inOrder();
    // Boosts are numbered from 1 and hours from 0, so hours[2] belongs to boost 3. One boost that
    // passes the test is enough.
    for (size_t i = 0; i < hours.size(); ++i)
        if (hours[i] > 0 && that(static_cast<int>(i) + 1)) return true;
    return false;
}
} // namespace

bool isWasted(std::string_view product) { return sellsBoost(product, hasForGood); }

bool isWanted(std::string_view product) {
    if (const auto boost = std::ranges::find(rules::boosts, product); boost != rules::boosts.end())
        return !hasNow(static_cast<int>(boost - rules::boosts.begin()) + 1);
    const auto known = rules::productNamed(product);
    const bool powerUps = product == "power" || (known && known->bringsPowerUps());
    // sellsBoost answers false for a product that brings power-ups, so such a pack is judged by
    // usesPowerUps alone.
    return (!powerUps || usesPowerUps()) && !sellsBoost(product, hasNow);
}

bool usesPowerUps() { return player().getIsFirstDay() != Days::firstDay; }

void countCards(int count) { engine().preferences->set(lastCards, count); }
int usualCards() { return std::clamp(asWhole(engine().preferences->get(lastCards)), 1, 8); }
