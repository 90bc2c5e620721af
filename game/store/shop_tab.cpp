/*
 * Carries a shop button from its press to the reported answer, for paid products and for free
 * claims. Buttons are registered as they are made, and a press starts its story in the shop's
 * scope. Both ways of getting goods end in one shared wait, which disables the registered buttons,
 * turns a spinner over the pressed one and enables them again after the answer. Reports hang on
 * the answer itself rather than on the waiting story, so they do not depend on the shop still
 * being open.
 */
#include "game/store/shop_tab.h"

#include "engine/engine.h"
#include "game/connection/connection.h"
#include "game/kit/animation_class.h"
#include "game/shell/firebase.h"
#include "game/shell/regional.h"
#include "game/shell/translations.h"
#include "game/state/player.h"
#include "game/store/free_claims.h"
#include "game/store/price.h"

// With a listed price, the events and the button carry the same text. Without one, the placeholder
// is just for display and the events get the number 100.
ShopItem ShopItem::priced(std::string itemType, std::string productId, std::string placeholder) {
    if (const auto price = priceOf(productId)) return {itemType, productId, *price, *price};
    return {itemType, productId, 100, placeholder};
}

// Leaves the player's screen set to "shop", which is why tellAfter() puts the former one back.
void ShopItem::tell(const std::string& event, bool success) const {
    auto& who = player();
    who.setScreen("shop");
    const Amounts held = who.getBalances();
    logEvent(event, {{"dayId", who.getNoOfGameDays()},
                     {"itemId", itemId},
                     {"itemType", itemType},
                     {"itemValue", value},
                     {"tokens", held.tokens},
                     {"cash", held.cash},
                     {"powerUps", held.powerUps},
                     {"level", who.getCurrentLevel()},
                     {"success", success}});
}

void ShopItem::tellAfter(Millis delay, const std::string& event, bool success) const {
    // The timer belongs to the stage and works on copies, so it still fires after the shop and its
    // tab have gone.
    stage().scope().after(delay, [item = *this, event, success] {
        const std::string screen = player().getScreen(); // the player may have left the shop by now
        item.tell(event, success);
        player().setScreen(screen);
    });
}

Ref<> ShopTab::eventBadge(Group& card, size_t pack, Point at) {
    if (player().getEventName().empty()) return {};
    // Packs count from 0 but the art from 1: pack 0 takes the picture that ends in 1.
    return card.image(art::shop[fmt::format("pumkinpack{}", pack + 1)], {.x = at.x, .y = at.y});
}

void ShopTab::standInFor(const Ref<>& paid, Group& freeCard) {
    paid->visible = false;
    // The handler holds its own reference to the paid part. claim() removes the card once the
    // goods are granted, and that brings the paid part back.
    freeCard.scope().onClose([paid] { paid->visible = true; });
}

Ref<NewButton> ShopTab::buyButton(Group& card, const BuyButton& look, std::function<Task()> story) {
    const auto button = newButton(card, {.up = art::shop[fmt::format("{}_up", look.frames)],
                                         .down = art::shop[fmt::format("{}_down", look.frames)],
                                         .x = look.x,
                                         .y = look.y,
                                         .onRelease = [this, story] { shop.scope.start(story()); },
                                         .txt = {.text = look.words, .size = look.size, .outlineColor = ink::green}});
    button->txt->setSize(look.size); // as large in every language
    // Free buttons are made through here too, so waitFor() can disable them together with the paid
    // ones.
    return buttons.emplace_back(button);
}

Ref<NewButton> ShopTab::freeButton(Group& card, const BuyButton& look, const std::string& kind, std::function<Task()> story) {
    const auto button = buyButton(card, look, std::move(story));
    // The countdown has no end of its own, so it runs in the button's scope and not in the shop's.
    button->scope().start(countToFree(button, look, kind));
    return button;
}

// What was taken on another device can be had again after midnight.
Task ShopTab::countToFree(Ref<NewButton> button, BuyButton look, std::string kind) {
    // A button that is free from the start keeps its label untouched. While time is left, the
    // label is rewritten each second; the first zero after that restores words and size once, and
    // then counting is false again. The continue still passes through the wait in the loop's head.
    for (bool counting = false;; co_await wait(1s)) {
        const int left = freeAgainIn(kind);
        if (!left && !counting) continue;
        counting = left > 0;
        button->setLabel(counting ? clockTime(left) : translated(look.words));
        button->txt->setSize(counting ? 44 : look.size);
    }
}

Async<Goods> ShopTab::buy(InAppShoppingManager::Wish wish, Ref<> pressed, Report report, std::string spinner) {
    wish.host = shop.layer;
    player().setScreen("shop");
    return waitFor(shopping().purchase(std::move(wish)), pressed, std::move(report), std::move(spinner));
}

Async<Goods> ShopTab::claim(std::string kind, Ref<Group> freeCard, Ref<> pressed, Report report) {
    const auto offer = getFreePurchaseId(kind);
    // Neither this return nor the next one calls the report; the caller learns of them from the
    // result alone.
    if (freeAgainIn(kind) > 0) co_return Goods{Goods::refused};
    if (!offer) { // its answer was lost, and the item has come with a new connection
        freeCard->remove();
        co_return Goods{Goods::granted};
    }
    if (connection().isConnected()) askForFreePurchase(*offer, kind); // else nothing is sent
    // Settles the offer, counts the item and removes the card in one go. It captures nothing of
    // the tab, so it can run without it.
    const auto granted = [offer, kind, freeCard](const Record&) {
        claimFreePurchase(*offer);
        countFreeItem(kind);
        freeCard->remove();
    };
    const auto heard = [offer, report](const Goods& goods) {
        if (goods.outcome == Goods::refused) {
            refuseFreePurchase(*offer);
            connection().enterAgain(); // it may have been taken on another device
        }
        report(goods);
    };
    const auto answer = connection().requestGoods("connector.entryHandler.freePurchase", {{"purchaseName", kind}}, granted);
    Goods goods = co_await waitFor(answer, pressed, heard, "progress");
    co_return goods;
}

Async<Goods> ShopTab::waitFor(Later<Goods> answer, Ref<> pressed, Report report, std::string spinner) {
    const Later<Goods> reported;
    // The report is attached to the answer before the first wait, so it is heard even if this
    // coroutine ends with the shop. It also runs before the result is passed on, so the waiting
    // story continues with the report already done.
    answer.then([report, reported](Goods goods) {
        if (goods.outcome != Goods::unanswered) report(goods); // else they may still come
        reported.set(std::move(goods));
    });
    // The button's middle is in stage coordinates, while the ring is placed in the tab's view.
    const Point at = view->fromStage(pressed->bounds().middle());
    const auto ring = std::make_shared<AnimationClass>();
    ring->createAnimation(
        {.parent = view, .x = at.x, .y = at.y, .skeleton = "progresscirlce", .clip = spinner, .scale = 0.8f, .loop = true});
    for (const auto& button : buttons) button->setEnabled(false);
    Goods goods = co_await reported;
    for (const auto& button : buttons) button->setEnabled(true);
    ring->clear();
    co_return goods;
}
