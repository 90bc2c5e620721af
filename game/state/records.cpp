/*
 * Keeps news for popups in the device's preferences until it is shown. Adding merges it with what
 * still waits under the same key; handing out empties the key. Purchases use two keys, one for
 * amounts and one for a queue of products.
 */
#include "game/state/records.h"

namespace {
// Adds part by part: {cash: 5} and {cash: 3, token: 2} give {cash: 8, token: 2}. A missing part is
// null, so it takes the new value whole; so do texts, flags and mismatched kinds.
void addUp(Record& sum, const Record& more) {
    if (sum.is_object() && more.is_object()) {
        for (const auto& [name, part] : more.items()) addUp(sum[name], part);
    } else if (sum.is_array() && more.is_array()) {
        for (size_t i = 0; i < more.size(); ++i) addUp(sum[i], more[i]);
    } else if (sum.is_number() && more.is_number()) {
        sum = asNumber(sum) + asNumber(more);
    } else if (!more.is_null()) {
        sum = more;
    }
}
} // namespace

Record Records::handOut(std::string_view kind) {
    Record news = preferences.get(kind);
    preferences.set(kind, nullptr);
    return news;
}

void Records::keepUntold(std::string_view kind, const Record& news) {
    if (news.empty() || news == 0) return;
    Record all = preferences.get(kind);
    addUp(all, news);
    preferences.set(kind, all);
}

Record Records::getPurchases() {
    if (Record added = handOut("untoldPurchases"); added.is_object()) return added;
    Record products = listFrom(handOut("untoldProducts"));
    if (products.empty()) return {};
    const Record next{{"products", Record::array({products.front()})}};
    // handOut() has emptied the key, so the remaining products must be written back or they would
    // be lost.
    products.erase(0);
    if (!products.empty()) preferences.set("untoldProducts", products);
    return next;
}

void Records::addPurchases(Record goods) {
    if (!goods.is_object()) return;
    Record products = listFrom(preferences.get("untoldProducts"));
    for (const Record& product : field(goods, "products")) products.push_back(product);
    if (!products.empty()) preferences.set("untoldProducts", products);
    // Products left in would be merged by position, a later one overwriting an earlier one.
    goods.erase("products");
    keepUntold("untoldPurchases", goods);
}
