/*
 * Decides when ads and offers may show, and holds the limits that the server sets for them. Ads
 * depend on whether the player pays, on the level and on how many rounds or city builds there
 * were. Most setters take a record and fall back on defaults for absent fields.
 */
#include "game/state/offers.h"

#include "game/shell/price_list.h"

#include <limits>

bool Offers::getIsPurchased(bool resetCounter) {
    if (!profile.isPayer()) return false;
    // Asking has an effect: a payer is marked as such here, even when only an ad was in question.
    asPayer = true;
    if (resetCounter) gameEnds = payersTokenGap;
    return true;
}

bool Offers::getIsAllowToShowAds(std::string_view kind) {
    if (getIsPurchased()) return false;
    // An interval of 2 is due at 0, 2, 4 and so on; 0 or less turns the ad off and avoids a
    // division by zero.
    const auto due = [](int count, int interval) { return interval > 0 && count % interval == 0; };
    const int level = profile.getCurrentLevel();
    if (kind == "btc") return level >= interAds.btcLvl && due(cityBuilds, interAds.btc);
    return level >= interAds.level && due(days.getSessionGamesPlayed(), interAds.gp);
}

int Offers::getVideosLeft() const {
    // A count holds only for the server's day on which it came. After that, or before any came,
    // there is no limit.
    return videosLeft && videosDay == days.getServerDay() ? *videosLeft : std::numeric_limits<int>::max();
}

void Offers::setVideosLeft(const Record& count) {
    if (const auto value = wholeFrom(count)) videosLeft = value, videosDay = days.getServerDay();
}

void Offers::setIntersAdsData(const Record& record) {
    interAds = {.level = whole(record, "level", 20),
                .gp = whole(record, "gp", 2),
                .btcLvl = whole(record, "btcLvl", 20),
                .btc = whole(record, "btc", 2)};
}

void Offers::setAlternation(Alternation& held, const Record& record) {
    const Record& counts = field(record, "alternative");
    // A count absent from the record becomes 0; without the record both stay.
    if (counts.is_object()) held = {whole(counts, "spin"), whole(counts, "invite")};
}

// An offer without a cap never shows.
void Offers::setCaps(OfferCaps& held, const Record& record) {
    if (!record.is_object()) return;
    const auto cap = [&record](std::string_view name, int absent = 0) { return whole(record, name, absent); };
    held = {.da = cap("da"),
            .ad = cap("ad"),
            .dd = cap("dd"),
            .td = cap("td"),
            .pw = cap("pw"),
            .iw = cap("iw"),
            .sc = cap("sc"),
            .card = cap("card", 5),
            .gameEnd = cap("gameEnd", 1),
            .offerI = cap("offerI", 8)};
}

void Offers::setRateUsInterval(const Record& rounds) {
    constexpr int never = std::numeric_limits<int>::max(); // no player gets that far
    // 0 or less means never, while an unreadable value keeps the interval.
    if (const auto value = wholeFrom(rounds)) rateUsInterval = *value > 0 ? *value : never;
}

void Offers::setManualReward(const Record& record) {
    // Cleared first, so anything but a record takes the gift away. Negative amounts become 0.
    gift.reset();
    if (!record.is_object()) return;
    const auto amount = [&record](std::string_view name) { return std::max(0, whole(record, name)); };
    gift = {.tokens = amount("t"), .powerup = amount("p"), .cash = amount("c")};
}

Record& Offers::getShopDetails() {
    // Built at the first request and only while no prices are set.
    if (prices.is_null()) prices = pricesFromStore({}, ios);
    return prices;
}
