/*
 * Shows an offer's picture over the screen and passes its action to inappMessaging when the
 * picture is touched. show keeps the window in its coroutine until it has left, then reports
 * bought, which act has taken from the answer. The flags acting and leaving keep one touch from
 * starting the action twice or closing the window twice. showPlain is the short form: it closes
 * first, does not wait for the action and reports false.
 */
#include "game/offers/offer_screen.h"

#include "engine/engine.h"
#include "game/offers/inapp_message_handler.h"
#include "game/shell/translations.h"
#include "game/state/player.h"

namespace {
constexpr Millis growing = 200ms;
constexpr float fullSize = 2;

void onLift(const Ref<>& object, std::function<void()> action) {
    object->onTouch([action = std::move(action)](const Touch& touch) {
        // Acts when the finger lifts; the other phases are taken too, so they do not reach what
        // lies below.
        if (touch.phase == Touch::ended) action();
        return true;
    });
}
} // namespace

Async<bool> OfferScreen::show(Picture picture, ShownOffer offer) {
    OfferScreen window(picture, std::move(offer));
    co_await window.left();
    co_return window.bought;
}

OfferScreen::OfferScreen(const Picture& picture, ShownOffer shown)
    : OfferPopup({.veil = 0.7f, .popIn = false}), offer(std::move(shown)), image(view->image(picture)) {
    move(image, {.scale = fullSize, .time = growing});
    onLift(image, [this] {
        if (!acting && !leaving) scope.start(act());
    });
    closeButton(art::mainmenu, corner(), [this] {
        if (leaving) return;
        leave();
        config.classes.gameLog->logAdsClose(logged());
    });
    config.classes.gameLog->logAdsShow(logged());
}

Task OfferScreen::act() {
    const auto& record = offer.record;
    acting = true;
    const auto answered = inappMessaging().handle(record.action, record.key);

    player().setScreen(offer.placement);
    auto click = logged();
    // Key, language and design are joined in this order, such as shoes_en_3. If the key or the
    // design is empty, the design stays as logged left it.
    if (!record.key.empty() && !record.design.empty())
        click.design = fmt::format("{}_{}_{}", record.key, config.classes.translations->newLang(), record.design);
    player().setDesignName(click.design);
    config.classes.gameLog->logAdsClick(click);

    // While no answer comes, acting stays true: further touches on the picture do nothing, but the
    // corner button still closes the window.
    const ActionAnswer answer = co_await answered;
    acting = false;
    // The corner button may have been used during the wait. leave has then already begun, and must
    // not run a second time.
    if (leaving) co_return;
    bought = answer.ok;
    if (answer.ok || answer.close) leave();
}

void OfferScreen::leave() {
    leaving = true;
    move(image, {.scale = 0, .time = growing});
    // The same time as the shrinking above, so the window closes when the picture has reached size
    // 0.
    scope.after(growing, [this] { close(); });
}

GameLogs::Offer OfferScreen::logged() const {
    return {.ids = offer.id,
            .file = offer.file,
            .pid = offer.record.key,
            .otherwise = offer.record.action,
            .screen = offer.placement};
}

Async<bool> OfferScreen::showPlain(Picture picture, OfferRecord offer) {
    OfferPopup popup({.veil = 0.01f, .popIn = false});
    // The lambdas refer to locals of this coroutine, which last because it waits for the popup to
    // leave.
    onLift(popup.view->rect({.width = screen().width + 2, .height = screen().height + 2, .color = black, .alpha = 0.5f}),
           [&] { popup.close(); });
    onLift(popup.view->image(picture, {.scale = fullSize}), [&] {
        popup.close();
        inappMessaging().carryOut(offer.action, offer.key);
    });
    co_await popup.left();
    co_return false;
}
