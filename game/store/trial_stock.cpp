/*
 * Fills the local store with product prices and marks one product as lasting; with any other store
 * it does nothing. Later sources overwrite earlier ones for the same product, so the order of the
 * steps matters.
 */
#include "game/store/trial_stock.h"

#include "base/files.h"
#include "engine/device.h"
#include "engine/engine.h"
#include "engine/phone/local.h"
#include "game/shell/config.h"
#include "game/shell/price_list.h"
#include "rules/combos.h"

void stockTrialStore() {
    auto* store = dynamic_cast<LocalStore*>(engine().phone->store.get());
    if (!store) return;
    for (const auto& item : startPrices(engine().device->ios())) store->prices[text(item, "id")] = text(item, "price");
    store->prices["unlock_8_cards"] = "$7.99";
    const auto onPictures = readFile(engine().files->packs / "data" / "offer_prices.tsv"); // of the offers
    // A missing file counts as empty, and lines without exactly two tab-separated cells are
    // skipped.
    for (const auto& line : splitString(onPictures.value_or(""), "\n"))
        if (const auto cells = splitString(line, "\t"); cells.size() == 2) store->prices[cells[0]] = cells[1];
    for (const auto& list : rules::combos)
        for (const auto& combo : list) store->prices[std::string(combo.product)] = combo.newValue;
    store->lasting.insert("vip_premium");
}
