// An offer's picture over the whole screen. A tap on it carries out its action.
#pragma once
#include "game/kit/game_logs.h"
#include "game/offers/custom_ads.h"
#include "game/offers/offer_popup.h"

struct ShownOffer {
    std::string id;
    OfferRecord record;
    std::string file, placement; // for the events
};

class OfferScreen : OfferPopup {
public:
    static Async<bool> show(Picture picture, ShownOffer offer);       // true: it was bought
    static Async<bool> showPlain(Picture picture, OfferRecord offer); // goes at any touch, and waits for no action

private:
    OfferScreen(const Picture& picture, ShownOffer offer);
    Task act();
    void leave();
    GameLogs::Offer logged() const;

    const ShownOffer offer;
    Ref<Image> image;
    bool acting = false, leaving = false, bought = false;
};
