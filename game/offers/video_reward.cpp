#include "game/offers/video_reward.h"

#include "game/connection/connection.h"
#include "game/offers/offer_popup.h"
#include "game/offers/yodo1.h"
#include "game/shell/firebase.h"
#include "game/state/player.h"

Later<bool> watchVideo(const std::string& event, const Record& parameters) {
    Later<bool> watched;
    ads().showRewardVideo().then([watched, event, logged = parameters](Video video) mutable {
        const bool earned = video == Video::rewarded;
        if (logged.contains("success")) logged["success"] = earned;
        logWithDay(earned ? event : event + "Un", logged);
        if (video != Video::notReady) return watched.set(earned);
        logEvent("no_reward_ad_", player().commonEventParams());
        ads().createNoAdsPopup().then([watched] { watched.set(false); });
    });
    return watched;
}

Later<Goods> onceEarned(const Later<bool>& video, std::function<Later<Goods>()> ask) {
    Later<Goods> reward;
    video.then([reward, ask = std::move(ask)](bool earned) {
        if (earned) ask().then([reward](Goods goods) { reward.set(std::move(goods)); });
        else reward.set();
    });
    return reward;
}

namespace {
// Each answer tells how many more videos pay today.
Later<Goods> ask(const char* route, const Record& body) {
    Later<Goods> reward;
    connection().requestGoods(route, body).then([reward](Goods goods) {
        player().setVideosLeft(field(goods.reply, "videosLeft"));
        reward.set(std::move(goods));
    });
    return reward;
}
} // namespace

Later<Goods> askForPowerUps(const Record& body) { return ask("connector.entryHandler.adsPowerUp", body); }
Later<Goods> askForBoost(std::string_view boost) {
    return ask("connector.entryHandler.adsBoosterReward", {{"rewardName", boost}});
}
