#include "game/offers/video_reward.h"

#include "game/connection/connection.h"
#include "game/offers/offer_popup.h"
#include "game/offers/yodo1.h"
#include "game/shell/firebase.h"
#include "game/state/player.h"

Async<bool> watchVideo(std::string event, Record parameters) {
    const Video video = co_await ads().showRewardVideo();
    const bool earned = video == Video::rewarded;
    if (parameters.contains("success")) parameters["success"] = earned;
    logWithDay(earned ? event : event + "Un", parameters);
    if (video == Video::notReady) {
        logEvent("no_reward_ad_", player().commonEventParams());
        co_await ads().createNoAdsPopup();
    }
    co_return earned;
}

Later<Goods> askForPowerUps(const Record& body) { return connection().requestGoods("connector.entryHandler.adsPowerUp", body); }
