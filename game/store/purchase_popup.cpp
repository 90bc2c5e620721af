/*
 * Turns the server's reply about granted goods into a popup of tiles, text lines and a row of
 * potion counts. The tiles and potions are read from the reply, the lines are chosen by product
 * id, and the constructor lays out whichever of them exist. The same builders also tell whether
 * there would be anything to show. Fresh purchases get one popup; earlier ones get their amounts
 * first and then a popup for each product, one after the other. Each popup is a local of a
 * coroutine, so it lives until the wait for its closing ends.
 */
#include "game/store/purchase_popup.h"

#include "game/kit/fitted_text.h"
#include "game/kit/new_button.h"
#include "game/shell/config.h"
#include "game/shell/plural.h"
#include "game/shell/translations.h"
#include "game/state/player.h"

namespace {
std::vector<GoodsPopup::Tile> tilesOf(const Record& reply, const Amounts& before) {
    const auto has = [&](std::string_view name) { return !field(reply, name).is_null(); };
    // A total above what was held is shown as the difference: 1500 with 1200 held gives 300. A
    // total that is not above it is shown as it stands, so 200 with 500 held gives 200, not a
    // negative amount.
    const auto added = [&](std::string_view name, int64_t held) {
        const int total = whole(reply, name);
        return total > held ? total - held : total;
    };
    std::vector<GoodsPopup::Tile> tiles;
    if (has("credits")) tiles.push_back(GoodsPopup::tokensTile(added("credits", before.tokens)));
    if (has("cash")) tiles.push_back(GoodsPopup::cashTile(added("cash", before.cash)));
    // The detailed counts win over the plain number, so a reply with both still gets one tile from
    // this pair.
    if (has("mainPowerUps")) tiles.push_back(GoodsPopup::powerUpsTile(sumOf(field(reply, "mainPowerUps"))));
    else if (has("powerup")) tiles.push_back(GoodsPopup::powerUpsTile(whole(reply, "powerup")));
    // Names other than "credits" and "cash", a missing one included, count as power-ups. This tile
    // comes on top of those above and may repeat their kind.
    if (const Record& prize = field(reply, "rewards"); prize.is_object()) { // of a wheel that turned without its player
        const auto name = text(prize, "name");
        const auto tile = name == "credits" ? GoodsPopup::tokensTile
                          : name == "cash"  ? GoodsPopup::cashTile
                                            : GoodsPopup::powerUpsTile;
        tiles.push_back(tile(whole(prize, "value")));
    }

    constexpr std::string_view boosts[][3]{{"daub_alert", "pc_daubalert", "DAUB ALERT"},
                                           {"auto_daub", "pc_autodaub", "AUTO DAUB"},
                                           {"auto_bingo", "pc_autobingo", "AUTO BINGO"},
                                           {"double_xp", "pc_doublexp", "DOUBLE XP"}};
    // The times are in milliseconds and rounded down to whole minutes, so anything under 60,000
    // gives 0 and no tile.
    for (const auto& [name, icon, label] : boosts)
        if (const int minutes = asWhole(std::floor(number(field(field(reply, "bArr"), name), "maxTime") / 60'000)); minutes > 0) {
            // From an hour on, whole hours are shown and the remaining minutes are dropped:
            // 5,400,000 gives 90 minutes and reads "+1" with the word for hours, while 2,700,000
            // reads "+45" with the word for minutes.
            const int hours = minutes / 60;
            const auto time = hours > 0 ? fmt::format("+{} {}", hours, counted("HRS", hours))
                                        : fmt::format("+{} {}", minutes, config.classes.translations->find("Mins"));
            tiles.push_back({icon, time, label});
        }
    if (const int alerts = whole(reply, "freeAlerts"); alerts > 0)
        tiles.push_back({"pc_daubalert", fmt::format("+{}", alerts), "DAUB ALERT"});
    return tiles;
}

// An empty result means that the product has no text of its own, and callers rely on that to lay
// out or skip the lines. The views point to literals, so they may be kept.
std::vector<std::string_view> bundleLines(std::string_view product) {
    if (isSubscription(product))
        return {"Daub Alert, Auto Bingo and Double XP, always on", "Every day: power-ups, a second spin and 8 free cards"};
    if (product == "k_misc_1") return {"Single Daub x3, Double Daub x3, Instant Win x3,", " Triple Daub x3, Double Payout x3"};
    if (product == "k_misc_2")
        return {"Triple Daub x10, Wild Daub x10, Double Daub x20, Single Daub x30,",
                "Instant Win x10, Double Payout x10, Super Charger x10"};
    if (product == "unlock_8_cards" || product.starts_with("card8_")) return {"8 cards"};
    if (product == "daily_tournament") return {"Daily Tournament"};
    return {};
}

bool bringsPotions(const Record& reply) { return !player().getEventName().empty() && field(reply, "tmpPotionsArr").is_array(); }
} // namespace

bool isSubscription(std::string_view product) { return product.starts_with("vip"); }

// The arguments are taken by value because the coroutine goes on after its caller's temporaries
// have gone.
Task PurchasePopup::show(Ref<Group> host, Record reply, std::string productId, Amounts before) {
    PurchasePopup popup(host, reply, productId, before);
    co_await popup.left();
}

Task PurchasePopup::showEarlier(Ref<Group> host, Record goods) {
    constexpr auto title = "Your Purchases";
    if (hasWordsFor(goods, "") || bringsPotions(goods)) {
        PurchasePopup popup(host, goods, "", {}, title);
        co_await popup.left();
    }
    // The reference into goods stays valid across the wait, since the coroutine owns its copy of
    // the record.
    for (const Record& product : field(goods, "products")) {
        PurchasePopup popup(host, Record::object(), asText(product), {}, title);
        co_await popup.left();
    }
}

// What the player held does not matter here, because it changes the amounts and not which tiles
// exist. Potions are not looked at, so showEarlier() asks for them separately.
bool PurchasePopup::hasWordsFor(const Record& reply, const std::string& productId) {
    return !tilesOf(reply, {}).empty() || !bundleLines(productId).empty();
}

PurchasePopup::PurchasePopup(const Ref<Group>& host, const Record& reply, const std::string& productId, const Amounts& before,
                             std::string_view title)
    : GoodsPopup(host, title, "The following have been added to your inventory") {
    const auto tiles = tilesOf(reply, before);
    const bool alone = isSubscription(productId) || tiles.empty(); // the lines stand in their place
    const auto lines = bundleLines(productId);
    // Potions need room: they go below tiles or stand by themselves, but give way when the lines
    // have taken the place of the tiles.
    const bool potions = bringsPotions(reply) && (!alone || lines.empty());
    // Potions and lines both push the middle up: with both it is -32 - 40 = -72, with neither it
    // is 25.
    const float middle = (potions ? -32.f : 25.f) - (lines.empty() ? 0 : 40), size = alone ? 50 : 36;
    dataUI(tiles, middle);
    float y = alone ? middle : middle + 138;
    for (const auto line : lines) {
        fitted(*view, line, {.y = y, .size = size, .color = ink::brown, .maxWidth = 1350});
        y += size * 7 / 6;
    }
    if (potions) createPotionsUI(reply, tiles.empty() ? 25 : 202);
    newButton(*view, {.up = art::cityUnlock["continue_button_up"],
                      .down = art::cityUnlock["continue_button_down"],
                      .y = buttonY,
                      .onRelease = [this] { close(); },
                      .txt = {.text = "Continue", .size = 60, .outlineColor = ink::green}});
}

void PurchasePopup::createPotionsUI(const Record& reply, float y) {
    constexpr float firstX = -440, step = 220;
    view->image(art::cityUnlock["potions"], {.y = y});
    const Record& added = field(reply, "tmpPotionsArr");
    // The reply's counts are matched to the potions by position. A short array leaves the rest at
    // x0, and surplus entries are ignored. The columns start at -440 and lie 220 apart, so the
    // third is at 0.
    for (size_t i = 0; i < rules::potions.size(); ++i) {
        const int count = i < added.size() ? asWhole(added[i]) : 0;
        fitted(*view, fmt::format("x{}", count),
               {.x = firstX + step * static_cast<float>(i),
                .y = y + 10,
                .size = 50,
                .color = ink::brown,
                .anchor = ::left,
                .maxWidth = 105,
                .translate = false});
    }
}
