#include "game/store/trial_stock.h"

#include "engine/device.h"
#include "engine/engine.h"
#include "engine/phone/local.h"
#include "game/shell/price_list.h"

namespace {
// Products whose screens have a fixed price text.
constexpr std::pair<const char*, const char*> fixedPrices[]{
    {"unlock_8_cards", "$7.99"}, {"k_misc_1", "$4.99"}, {"k_misc_6", "$4.99"},
    {"k_misc_7", "$7.99"},       {"k_misc_8", "$8.99"}, {"k_misc_9", "$4.99"},
};
} // namespace

void stockTrialStore() {
    auto* store = dynamic_cast<LocalStore*>(engine().phone->store.get());
    if (!store) return;
    for (const auto& item : startPrices(engine().device->ios())) store->prices[text(item, "id")] = text(item, "price");
    for (const auto& [product, price] : fixedPrices) store->prices[product] = price;
    store->lasting.insert("vip_premium");
}
