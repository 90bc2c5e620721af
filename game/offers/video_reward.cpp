#include "game/offers/video_reward.h"

#include "game/connection/connection.h"
#include "game/offers/offer_popup.h"
#include "game/offers/yodo1.h"
#include "game/shell/firebase.h"
#include "game/state/player.h"

Later<bool> watchVideo(const std::string& event, const Record& parameters) {
    Later<bool> told;
    ads().showRewardVideo().then([told, event, logged = parameters](Video video) mutable {
        const bool earned = video == Video::rewarded;
        if (logged.contains("success")) logged["success"] = earned;
        logWithDay(earned ? event : event + "Un", logged);
        if (video != Video::notReady) return told.set(earned);
        logEvent("no_reward_ad_", player().commonEventParams());
        ads().createNoAdsPopup().then([told] { told.set(false); });
    });
    return told;
}

Later<Goods> onceEarned(const Later<bool>& video, std::function<Later<Goods>()> ask) {
    Later<Goods> told;
    video.then([told, ask = std::move(ask)](bool earned) {
        if (earned) ask().then([told](Goods goods) { told.set(std::move(goods)); });
        else told.set();
    });
    return told;
}

namespace {
// Each answer tells how many more videos pay today.
Later<Goods> ask(const char* route, const Record& body) {
    Later<Goods> told;
    connection().requestGoods(route, body).then([told](Goods goods) {
        player().setVideosLeft(field(goods.reply, "videosLeft"));
        told.set(std::move(goods));
    });
    return told;
}
} // namespace

Later<Goods> askForPowerUps(const Record& body) { return ask("connector.entryHandler.adsPowerUp", body); }
Later<Goods> askForBoost(std::string_view boost) {
    return ask("connector.entryHandler.adsBoosterReward", {{"rewardName", boost}});
}
