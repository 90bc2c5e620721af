/*
 * Builds the four pack cards of a money tab, lays the free offer over the first, and runs a
 * purchase or claim from the press to the counting up. createPacks() fills the buttons and badges,
 * and has to come before offerFree(), which covers the first of each. A press tells an event,
 * waits for the server's goods and hands the gain to the top menu. A report callback tells how it
 * ended. The two shops differ in their products, in what they count as success and in how they
 * celebrate boosts.
 */
#include "game/store/money_shop.h"

#include "game/kit/by_language.h"
#include "game/kit/fitted_text.h"
#include "game/shell/regional.h"
#include "game/shell/translations.h"
#include "game/store/free_claims.h"
#include "game/top_bar/top_menu.h"
#include "rules/gifts.h"
#include "rules/products.h"

namespace {
constexpr float cardsY = 14, titleY = -292, amountY = 140, buttonY = 268;
// Counted from 0, so the third card.
constexpr size_t popularPack = 2;
// One for each pack, in the order of the cards; 0 draws no flag. Each other value needs a frame of
// its own in the shop's art, such as "10percent".
constexpr int extraPercent[]{0, 10, 30, 50};

void drawExtra(Group& card, int percent) {
    card.image(art::shop[fmt::format("{}percent", percent)], {.x = -114, .y = -154, .scale = 1.25f});
    const auto words = card.group({.x = -157, .y = -200, .rotation = 320});
    fitted(*words, "EXTRA", {.y = -14, .size = 27, .maxWidth = 88, .outline = ink::line});
    fitted(*words, fmt::format("{}%", percent), {.y = 14, .size = 32, .translate = false, .outline = ink::line});
}

void countUpBeside(const Popup& shop, const Gain& gain) { topMenu().rewardCollection(gain, {.beside = shop.layer}); }
} // namespace

void MoneyShop::createPacks(std::string_view title, float titleFactor, std::string_view buttonFrames,
                            const std::array<Pack, 4>& packs) {
    for (size_t pack = 0; pack < packs.size(); ++pack) {
        // There is no fallback: a product that the rules don't know can't be put on a card.
        const auto goods = rules::productNamed(packs[pack].product).value();
        // Only the words are translated and the number is added after, as createCard() draws the
        // title untranslated. The larger of tokens and cash is the amount shown, so a product that
        // brings just one of them needs no case of its own.
        const auto card = createCard(pack, packName(pack), fmt::format("{} {}", translated(title), pack + 1), titleFactor,
                                     std::max(goods.tokens, goods.cash));
        const auto item = ShopItem::priced(kind, packs[pack].product, packs[pack].placeholder);
        buyBtn[pack] = buyButton(*card, {.frames = buttonFrames, .y = buttonY, .words = item.price},
                                 [this, pack, item] { return buyPack(pack, item); });
        badges[pack] = eventBadge(*card, pack, {138, -180});
        if (extraPercent[pack] > 0) drawExtra(*card, extraPercent[pack]);
        // What follows in the loop is for the popular card alone; anything meant for every card
        // goes above.
        if (pack != popularPack) continue;
        card->image(art::shop["popular"], {.y = -364});
        card->text("POPULAR", {.y = -372, .size = 40, .maxWidth = 270, .outline = ink::line, .outlineColor = ink::red});
    }
}

Ref<Group> MoneyShop::createCard(size_t pack, std::string_view frame, const std::string& title, float titleFactor, int amount) {
    const auto card = view->group({.x = columnX(pack), .y = cardsY});
    card->image(art::shop[frame]);
    card->text(title, {.y = titleY, .size = 50 * titleFactor, .maxWidth = 340, .translate = false, .outline = ink::line});
    fitted(*card, "X" + grouped(amount), {.y = amountY, .size = 100, .maxWidth = 330, .translate = false, .outline = ink::line});
    return card;
}

void MoneyShop::offerFree(const Ref<Group>& freeCard, float wordSize, const ShopItem& item) {
    freeBuyBtn = freeButton(*freeCard, {.frames = "shop_token_button_green", .y = buttonY, .words = "Free", .size = wordSize},
                            kind, [this, freeCard, item] { return claimFree(freeCard, item); });
    standInFor(buyBtn[0], *freeCard);
    standInFor(badges[0], *freeCard);
}

// The card and the item are taken by value, because the coroutine still uses them after waiting
// for the answer.
Task MoneyShop::claimFree(Ref<Group> freeCard, ShopItem item) {
    pulse.clear();
    item.tell("free");
    // The callback holds its own copy of the item and nothing of the tab. A grant without
    // "credits" in its reply tells neither event.
    const Goods goods = co_await claim(kind, freeCard, freeBuyBtn, [item](const Goods& answer) {
        if (!answer) item.tell("free_cancel");
        else if (answer.reply.contains("credits")) item.tell("free_success", true);
    });
    if (goods) countUpBeside(shop, goods.gain);
    else if (kind == "token") pulse.zoomInOut(freeBuyBtn);
}

// ---- tokens

TokenShop::TokenShop(Popup& shop) : MoneyShop(shop, "token") {
    // The factor scales a title size of 50, so 0.8 gives 40. Names go by position, not by product:
    // tokens5 is second, so its frame and events are called tokenpack2.
    createPacks("Token Pack", byLanguage({{"ja", 0.8f}, {"it", 0.8f}, {"pt", 0.95f}}), "shop_token_button_green",
                {{{"tokens1", "INR 36558"}, {"tokens5", "INR 36558"}, {"tokens6", "₹ 8500.00"}, {"tokens7", "INR 100"}}});
    if (!getFreePurchaseId(kind)) return;
    // A whole card with its own frame and amount, created after the packs and in the first one's
    // place.
    const auto freeCard = createCard(0, "tokenfree", translated("Free Token"), 1, rules::freeTokens);
    freeCard->text("Free", {.y = -205, .size = 40, .color = ink::green, .maxWidth = 300});
    offerFree(freeCard, 75, {kind, "tokens"});
    pulse.zoomInOut(freeBuyBtn);
}

Task TokenShop::buyPack(size_t pack, ShopItem item) {
    const auto name = packName(pack);
    item.tell(name);
    const auto report = [item, name](const Goods& answer) {
        if (!answer) item.tell(name + "_cancel");
        else if (answer.reply.contains("credits")) item.tell(name + "_success", true);
    };
    // The report is handed to buy() and tells the outcome; the lines below only celebrate, so a
    // refusal ends here without a word.
    const Goods goods = co_await buy({item.itemId, name}, buyBtn[pack], report, pack == 1 ? "progress2" : "progress");
    if (!goods) co_return;
    countUpBeside(shop, goods.gain);
    // One reply can bring several boosts, and each one found is celebrated.
    for (const auto boost : rules::boosts)
        if (field(goods.reply, "bArr").contains(boost)) topMenu().celebrateBoost(boost, shop.layer);
}

// ---- cash

CashShop::CashShop(Popup& shop) : MoneyShop(shop, "cash") {
    createPacks("Cash Pack", byLanguage({{"ru", 0.8f}, {"pt", 0.8f}, {"ja", 0.8f}, {"it", 0.8f}}), "shop_cash-button_green",
                {{{"cash5", "₹ 8500.00"}, {"cash6", "₹ 8800.00"}, {"cash7", "₹ 8900.00"}, {"cash8", "₹ 8900.00"}}});
    // Unlike the free tokens, this is a bare group without a frame or amount: the first pack's
    // card stays in view and only its button and badge are replaced.
    if (getFreePurchaseId(kind)) offerFree(view->group({.x = columnX(0), .y = cardsY}), 55, {kind, "freecash"});
}

Task CashShop::buyPack(size_t pack, ShopItem item) {
    const auto name = packName(pack);
    item.tell(name);
    // Any grant is a success here, with or without "credits", and it is told two seconds later.
    const Goods goods = co_await buy({item.itemId, name}, buyBtn[pack], [item, name](const Goods& answer) {
        if (answer) item.tellAfter(2s, name + "_success", true);
        else item.tell(name + "_cancel");
    });
    if (!goods) co_return;
    countUpBeside(shop, goods.gain);
    if (goods.reply.contains("bArr")) topMenu().celebrateBoost("daub_alert", shop.layer);
}
