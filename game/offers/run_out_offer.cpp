// "Don't miss your bingo": a boost or power-ups while the player waits for a round, much of it for money or a little for a video.
#include "game/kit/audio_manager.h"
#include "game/offers/ads_in_app_popup.h"
#include "game/offers/offer_popup.h"
#include "game/offers/video_reward.h"
#include "game/shell/translations.h"
#include "game/state/player.h"
#include "game/store/in_app_shopping_manager.h"
#include "game/store/price.h"
#include "game/store/worthwhile.h"
#include "game/top_bar/top_menu.h"
#include "rules/gifts.h"

namespace {
// What one card shows. The table below fills it by position, so the order of the fields matters.
// Without a badge none is drawn, and a pack of 0 puts no number before the name.
struct Side {
    const char* picture;
    const char* badge = nullptr;
    int pack = 0; // so many stand before the name
};

// One thing that can run out, with its paid card, its video card and its counters. The member
// pointers let nextKind treat all kinds alike, although each has its own cap and its own methods
// in Offers.
struct Kind {
    std::string_view id; // as the server and the events call it
    const char *name, *product, *oldPrice, *price;
    Side bought, watched;
    std::string_view boost = {}; // none: power-ups

    // How often it may show in a cycle, and has shown.
    int Offers::OfferCaps::* cap;
    int (Offers::*shown)() const;
    // count adds a showing and reset starts the kind's count again; nextKind is the one that calls
    // both.
    void (Offers::*count)(), (Offers::*reset)();
};

// clang-format off
constexpr Kind kinds[]{
    {"powerup", "Pack", "k_misc_1", "$5.99", "$4.99", {.picture = "15pack", .pack = 15}, {.picture = "3pack", .pack = 3}, "",
     &Offers::OfferCaps::pw, &Offers::getShowedPW, &Offers::setShowedPW, &Offers::resetPW},
    {"double", "Double Daub", "k_misc_8", "$10.99", "$8.99", {"doubleDaub", "x10"}, {"doubleDaub", "x2"}, "",
     &Offers::OfferCaps::dd, &Offers::getShowedDD, &Offers::setShowedDD, &Offers::resetDD},
    {"autoDaub", "Auto Daub", "boost_auto_daub1", "$1.99", "$0.99", {"pc_autodaub"}, {"pc_autodaub"}, "auto_daub",
     &Offers::OfferCaps::ad, &Offers::getShowedAD, &Offers::setShowedAD, &Offers::resetAD},
    {"triple", "Triple Daubs", "k_misc_6", "$5.99", "$4.99", {"tripleDaubs", "x5"}, {"tripleDaubs", "x1"}, "",
     &Offers::OfferCaps::td, &Offers::getShowedTD, &Offers::setShowedTD, &Offers::resetTD},
    {"daubAlert", "Daub Alert", "boost_daub_alert1", "$1.99", "$0.99", {"pc_daubalert"}, {"pc_daubalert"}, "daub_alert",
     &Offers::OfferCaps::da, &Offers::getShowedDA, &Offers::setShowedDA, &Offers::resetDA},
    {"instant", "Instant Win", "k_misc_7", "$9.99", "$7.99", {"instantWin", "x10"}, {"instantWin", "x2"}, "",
     &Offers::OfferCaps::iw, &Offers::getShowedIW, &Offers::setShowedIW, &Offers::resetIW},
    {"supercharger", "Supercharger", "k_misc_9", "$5.99", "$4.99", {"superCharger", "x10"}, {"superCharger", "x2"}, "",
     &Offers::OfferCaps::sc, &Offers::getShowedSC, &Offers::setShowedSC, &Offers::resetSC},
};
// clang-format on
static_assert(rules::videoBoostMinutes == 5, "the cards say so");
// Chosen by position: 4 is daubAlert. Whoever adds or moves rows above it must change the index
// too.
constexpr const Kind& betweenCycles = kinds[4];

bool isOfUse(const Kind& kind) { return isWanted(kind.product); }

// Goes through the table from the top and takes the first kind that is under its cap and of use.
// With a cap of 2, powerup comes on two calls and the third goes on to double. The call itself
// counts the showing, so it must be made once for each turn, not just to look.
const Kind* nextKind() { // null: none is of use
    Offers& state = player();
    // The first pass finishes the running cycle; the second runs only after the counters have been
    // reset.
    for (const bool begunAnew : {false, true}) {
        for (const Kind& kind : kinds)
            if ((state.*kind.shown)() < state.getOutOfOffer().*kind.cap && isOfUse(kind)) {
                (state.*kind.count)();
                // Kinds that were passed over as not of use are not counted, so they keep their
                // showings for later in the cycle.
                return &kind;
            }
        // Fresh counters have not helped either, so going round again would find nothing.
        if (begunAnew) break;
        for (const Kind& kind : kinds) (state.*kind.reset)();
        // This one comes as an extra at the turn of the cycle and is not counted. The next call
        // starts at the top of the table with fresh counters.
        if (isOfUse(betweenCycles)) return &betweenCycles;
    }
    return nullptr;
}

// Power-ups are asked for by the kind's id, boosts by the boost's own name, which differs from the
// id: auto_daub for autoDaub.
Later<Goods> askForReward(const Kind& kind) {
    return kind.boost.empty() ? askForPowerUps({{"uid", "asd"}, {"type", kind.id}}) : askForBoost(kind.boost);
}

// One showing of the offer. The constructor lays out one or two cards, and their buttons start buy
// or watch. Both go the same way: take locks the button and leaves the room, a spinner turns while
// the goods are awaited, and hand shows what came and closes.
class RunOutOffer : public OfferPopup {
public:
    RunOutOffer(Ref<Group> host, const Kind& kind, LeavingTheRoom room);

private:
    struct Card {
        Ref<Group> view;
        Ref<Image> picture;
        Ref<NewButton> button;
    };
    Card addCard(const char* frame, float x, const Side& side, const char* lasts, Color line);
    void take(const Card& card);
    Task buy();
    Task watch();
    Task hand(Goods goods, Ref<Image> from);
    Record event(std::optional<bool> success = {}) const;

    // A reference into the constant table, so it stays valid as long as the program runs.
    const Kind& kind;
    LeavingTheRoom room;
    Card paid, free;
};

// In the body, room means the parameter, which has already been moved from; the callbacks are in
// the member of the same name.
RunOutOffer::RunOutOffer(Ref<Group> host, const Kind& kind, LeavingTheRoom room)
    : OfferPopup({.veil = 0, .parent = host}), kind(kind), room(std::move(room)) {
    logWithDay("popup_outOf", event());
    view->image(art::cityUnlock["topbanne"], {.y = -320});
    view->text("Don't miss your bingo", {.y = -330, .size = 56, .maxWidth = 660, .outline = ink::line, .outlineColor = ink::red});

    // With no videos left the paid card stands alone in the middle, at 0 instead of -260, and free
    // stays empty.
    const bool videos = player().getVideosLeft() > 0;
    paid = addCard("cardframe", videos ? -260 : 0, kind.bought, "1 Hour", ink::blue);
    // The store's own price comes first; the one in the table stands in when the store gives none.
    const auto price = priceOf(kind.product).value_or(kind.price); // the shop sells some of them too
    // An old price equal to the new one is left out, since striking it through would promise a
    // saving that is not there.
    if (price != kind.oldPrice) {
        paid.view->text(kind.oldPrice, {.y = 84, .color = ink::brown, .translate = false})->setSize(44);
        paid.view->image(art::cityUnlock["slash"], {.y = 84, .scale = 0.8f});
    }
    paid.view->text(price, {.y = 144, .color = ink::green, .translate = false})->setSize(60);
    paid.button = choice(*paid.view, {.frames = "button", .label = "Buy", .y = 240}, [this] { scope.start(buy()); });
    if (!videos) return;

    free = addCard("cardframe2", 260, kind.watched, "5 Min", ink::green);
    free.view->text("Video Bonus", {.y = 120, .size = 52, .color = ink::green, .maxWidth = 400});
    const auto tag = free.view->group({.x = 200, .y = -318, .rotation = -12});
    tag->image(art::cityUnlock["freetag"]);
    tag->text("FREE", {.x = 14, .y = -3, .size = 36, .maxWidth = 92, .outline = ink::line, .outlineColor = ink::red});
    free.button =
        choice(*free.view, {.frames = "button", .label = "Collect", .y = 240, .video = true}, [this] { scope.start(watch()); });
}

// Builds what both cards have in common; the constructor adds prices, tag and button to the
// returned view.
RunOutOffer::Card RunOutOffer::addCard(const char* frame, float x, const Side& side, const char* lasts, Color line) {
    Card card{view->group({.x = x, .y = 90})};
    const auto base = card.view->image(art::cityUnlock[frame]);
    // The card takes touches that miss its button, so they do not reach what lies behind it.
    base->onTouch([](const Touch&) { return true; });
    base->shield = true;
    // Power-ups do not run out with time, so their cards name the goods instead of how long they
    // last.
    card.view->text(kind.boost.empty() ? "POWERUPS" : lasts,
                    {.y = -276, .size = 48, .maxWidth = 300, .outline = ink::line, .outlineColor = line});
    // A pack of 15 puts "15 " before the translated name. The whole is marked as not to be
    // translated, because the name already is.
    card.view->text((side.pack ? fmt::format("{} ", side.pack) : "") + translated(kind.name),
                    {.y = -186, .size = 52, .color = ink::brown, .maxWidth = 410, .translate = false});
    card.picture = card.view->image(art::cityUnlock[side.picture], {.y = -50, .scale = 1.2f});
    if (side.badge) card.view->image(art::cityUnlock[side.badge], {.x = 90, .y = 18});
    return card;
}

void RunOutOffer::take(const Card& card) {
    card.button->setEnabled(false);
    // Both cards can be taken in one showing, but the room is left once: leave is emptied before
    // it is called, so the second take finds nothing.
    if (const auto leave = std::exchange(room.leave, nullptr)) leave();
}

Task RunOutOffer::buy() {
    logWithDay("buy_outOfBtn", event(true));
    take(paid);
    std::optional<Spinner> spinner(std::in_place, paid.button);
    // For autoDaub the type becomes boost_auto_daub; all power-ups share powerpack2.
    const Goods goods = co_await shopping().purchase(
        {.purchaseId = kind.product, .purchaseType = kind.boost.empty() ? "powerpack2" : fmt::format("boost_{}", kind.boost)});
    spinner.reset();
    // Without an answer it is not known whether the purchase went through, so neither event is
    // logged.
    if (goods.outcome != Goods::unanswered) logWithDay(goods ? "buy_outOf" : "buy_outOfUn", event(bool(goods)));
    co_await hand(goods, paid.picture);
}

Task RunOutOffer::watch() {
    take(free);
    std::optional<Spinner> spinner(std::in_place, free.button);
    room.gone();
    // askForReward is passed on as a function, not called here, and bind_front keeps its own copy
    // of the kind.
    const Goods goods = co_await onceEarned(watchVideo("ads_outOf", event(false)), std::bind_front(askForReward, kind));
    spinner.reset();
    co_await hand(goods, free.picture);
}

// Whatever has come flies to the top bar, and the offer is over.
Task RunOutOffer::hand(Goods goods, Ref<Image> from) {
    // Nothing came, so nothing flies and the offer just closes.
    if (!goods) co_return close();
    // Both cards send off the same picture, the one of the paid side; only the starting point
    // depends on the card.
    const Frame picture = art::cityUnlock[kind.bought.pack ? "payOutPowerUp" : kind.bought.picture];
    if (kind.boost.empty()) {
        co_await flyAway(picture, from, besideCounter(Balance::powerUps));
        topMenu().rewardCollection(goods.gain);
    } else {
        co_await flyAway(picture, from, topMenu().boostPlace(kind.boost));
        playSound(sounds::BOOST_ACTIVE);
        topMenu().celebrateBoost(kind.boost);
    }
    close();
}

// The kind double gives the popup name outOfdouble. success is written only when the caller passes
// a value; the test asks whether there is one, so a false is written too.
Record RunOutOffer::event(std::optional<bool> success) const {
    Record parameters{{"purchaseName", kind.id}, {"popupName", fmt::format("outOf{}", kind.id)}};
    if (success) parameters["success"] = *success;
    return parameters;
}
} // namespace

// Looks at the kinds without touching the counters, unlike nextKind, so it can be asked at any
// time.
bool AdsInAppPopup::hasUseForOne() { return std::ranges::any_of(kinds, isOfUse); }

Async<bool> AdsInAppPopup::createPopup(Ref<Group> host, LeavingTheRoom room) {
    const Kind* kind = nextKind(); // the cycle goes on also for players who don't see it
    // nowComes is called only after all three conditions have passed, so a turned-down offer is
    // not reported as shown.
    if (!kind || player().getCurrentLevel() < player().getOutOfOffer().card || !player().mayCome(Uninvited::offer))
        co_return false;
    player().nowComes(Uninvited::offer);
    RunOutOffer offer(host, *kind, std::move(room));
    co_await offer.left();
    // True means that the offer was shown, not that something was bought.
    co_return true;
}
