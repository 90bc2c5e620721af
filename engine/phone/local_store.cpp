/*
 * Sells products for nothing and remembers them in the preferences, so that they outlast a
 * restart. A purchase goes from open(), which checks what is owned and asks the player, to
 * settle(), which saves it and reports the transaction to the listener in a later frame. It stays
 * owned until finishTransaction() or consumePurchase() uses it up or, if it is a lasting one,
 * until its month is over. The platforms differ on purpose: on an iPhone finishing uses a product
 * up and init() reports unfinished ones again.
 */
#include "base/preferences.h"
#include "engine/device.h"
#include "engine/engine.h"
#include "engine/phone/local.h"
#include "engine/phone/phone_sheet.h"

#include <charconv>
#include <random>

namespace {
constexpr auto owned = "store"; // the group of preferences that remembers what was bought: by product, its receipt

constexpr double month = 30 * 86400;

// The order id takes 16 random hex digits, so that two purchases of one product have different
// receipts.
std::string newReceipt(const std::string& id) {
    std::random_device random;
    return writeRecord({{"productId", id}, {"orderId", fmt::format("local-{:08x}{:08x}", random(), random())}});
}

// "$4.99" in millionths.
int64_t micros(std::string_view price) {
    double amount = 0;
    // Skips the currency sign, since from_chars reads a number only from its first character on. A
    // price without digits stays 0.
    const auto digits = price.find_first_of("0123456789");
    if (digits != price.npos) std::from_chars(price.data() + digits, price.data() + price.size(), amount);
    // Rounded, as 4.99 has no exact binary form and cutting off could give 4989999 instead of
    // 4990000.
    return std::llround(amount * 1e6);
}
} // namespace

std::string LocalStore::price(const std::string& id) const {
    const auto found = prices.find(id);
    return found == prices.end() ? "$0.99" : found->second;
}

void LocalStore::report(std::optional<StoreTransaction> transaction) {
    engine().timers.after(0ms, [this, transaction] {
        if (auto call = listener) call(transaction);
    });
}

void LocalStore::init(Listener newListener) {
    listener = std::move(newListener);
    if (answer == silence) return;
    // The store becomes active only when this fires. The listener first gets an empty transaction,
    // as a sign that the store is there, and after it what is still unfinished.
    engine().timers.after(0ms, [this] {
        active = true;
        if (auto call = listener) call({});
        if (!engine().device->ios()) return;
        // An iPhone's store reports again what the game hasn't finished; Android's waits to be asked.
        for (const auto& [id, purchase] : engine().preferences->group(owned).items())
            if (!flag(purchase, "lasting"))
                report(StoreTransaction{StoreTransaction::purchased, id, text(purchase, "receipt"), "local"});
    });
}

Later<Record> LocalStore::loadProducts(const std::vector<std::string>& ids) {
    Later<Record> later;
    if (answer == silence) return later;
    Record products = Record::array();
    for (const auto& id : ids)
        products.push_back({{"productIdentifier", id}, {"localizedPrice", price(id)}, {"priceAmountMicros", micros(price(id))}});
    engine().timers.after(100ms, [later, products] { later.set(products); });
    return later;
}

void LocalStore::open(const std::string& id, bool subscription) {
    if (answer == silence) return;
    const Record& held = engine().preferences->get(owned, id);
    // Only lasting purchases have "ends". Without it the limit is infinite, so the product is
    // owned until its entry is cleared; with it, it can be bought again after 2592000 seconds.
    const bool has = !held.is_null() && engine().clock.utc() < number(held, "ends", HUGE_VAL);
    // Nothing can be shown over an open sheet, nor when the answer is set beforehand, so these
    // fail without a word to the player.
    if (sheet || (has && answer != ask)) return settle(id, subscription, fail);
    if (answer != ask) return settle(id, subscription, answer);
    if (has) return refuse(id, "You own this already.");

    sheet = std::make_shared<PhoneSheet>("Trial store", PhoneSheet::Options{.width = 1080, .height = 640});
    sheet->line(id, -120, 44);
    sheet->line(price(id) + (subscription ? " every month" : ""), -20, 84);
    sheet->line("Nothing is charged.", 75, 34);
    // This helper may refer to the locals because it is used before open() returns. The button's
    // function runs frames later and so copies them.
    const auto choice = [&](const char* label, float x, Paint paint, Answer chosen) {
        sheet->button(label, {x, 200}, paint, [=, this] {
            sheet = nullptr;
            if (chosen == fail) refuse(id, "The payment failed.");
            else settle(id, subscription, chosen);
        });
    };
    choice("CANCEL", -330, redPaint, cancel);
    choice("FAIL", 0, bluePaint, fail);
    choice("BUY", 330, greenPaint, buy);
}

void LocalStore::refuse(const std::string& id, std::string_view why) {
    sheet = std::make_shared<PhoneSheet>("Trial store", PhoneSheet::Options{.width = 1080, .height = 640});
    sheet->line(why, -60, 60);
    sheet->line("Nothing is charged.", 40, 34);
    sheet->button("CLOSE", {0, 200}, bluePaint, [=, this] {
        sheet = nullptr;
        // Whether it was a subscription doesn't matter here: settle() looks at that only for a
        // purchase.
        settle(id, false, fail);
    });
}

// The one place where a purchase ends. The state is cancelled unless the answer is fail or buy,
// and only buy leaves a trace in the preferences.
void LocalStore::settle(const std::string& id, bool subscription, Answer chosen) {
    StoreTransaction transaction{.state = StoreTransaction::cancelled, .productIdentifier = id};
    if (chosen == fail) transaction.state = StoreTransaction::failed;
    if (chosen == buy) {
        transaction.state = StoreTransaction::purchased;
        transaction.receipt = newReceipt(id);
        transaction.signature = "local";
        const bool lasts = subscription || lasting.contains(id);
        Record purchase{{"receipt", transaction.receipt}, {"lasting", lasts}};
        if (lasts) purchase["ends"] = engine().clock.utc() + month;
        // Saved before it is reported, so the listener finds it owned, and a purchase the game
        // doesn't get to finish is still known at the next start.
        engine().preferences->save(owned, {{id, purchase}});
        // Keeps interstitials away for the 300 seconds after a purchase.
        LocalAds::rest();
    }
    report(transaction);
}

// An iPhone's store uses a product up with this; Android's waits for consumePurchase().
void LocalStore::finishTransaction(const StoreTransaction& transaction) {
    const auto& id = transaction.productIdentifier;
    // On Android this does nothing, and the product stays owned. On an iPhone a lasting one stays
    // too, since clearing it would end a subscription at once.
    if (engine().device->ios() && !flag(engine().preferences->get(owned, id), "lasting")) consumePurchase(id);
}

// With null in place of the purchase, open() takes the product as not owned and sells it again.
void LocalStore::consumePurchase(const std::string& id) { engine().preferences->save(owned, {{id, nullptr}}); }

void LocalStore::restore() {
    if (answer == silence) return;
    for (const auto& [id, purchase] : engine().preferences->group(owned).items())
        report(StoreTransaction{StoreTransaction::purchased, id, text(purchase, "receipt"), "local"});
    // Queued after the purchases, and also when there are none, so the game can tell that the list
    // is over.
    report(StoreTransaction{.state = StoreTransaction::restoreCompleted});
}
