/*
 * Plays a video and turns an earned one into goods from the server. A wish is written to the
 * preferences before it is sent and stays there until an answer settles it. Later the same wish
 * can thus go out again under the same number, which keeps one video from being paid twice.
 */
#include "game/offers/video_reward.h"

#include "base/preferences.h"
#include "engine/engine.h"
#include "game/connection/connection.h"
#include "game/offers/offer_popup.h"
#include "game/offers/yodo1.h"
#include "game/shell/firebase.h"
#include "game/state/player.h"
#include "game/top_bar/top_menu.h"

Later<bool> watchVideo(const std::string& event, const Record& parameters) {
    Later<bool> watched;
    ads().showRewardVideo().then([watched, event, logged = parameters](Video video) mutable {
        const bool earned = video == Video::rewarded;
        // Only a caller that passed "success" gets the outcome logged; the value it passed is
        // overwritten.
        if (logged.contains("success")) logged["success"] = earned;
        logWithDay(earned ? event : event + "Un", logged);
        // With no video ready the answer waits until the popup has closed, so the caller goes on
        // only after that.
        if (video != Video::notReady) return watched.set(earned);
        logEvent("no_reward_ad_", player().commonEventParams());
        ads().createNoAdsPopup().then([watched] { watched.set(false); });
    });
    return watched;
}

// An unearned video never calls ASK and answers with empty goods, so the caller gets an answer
// either way.
Later<Goods> onceEarned(const Later<bool>& video, std::function<Later<Goods>()> ask) {
    Later<Goods> reward;
    video.then([reward, ask = std::move(ask)](bool earned) {
        if (earned) ask().then([reward](Goods goods) { reward.set(std::move(goods)); });
        else reward.set();
    });
    return reward;
}

namespace {
constexpr auto unpaid = "unpaidVideos"; // what was asked for each, until the server has answered

// Settling a wish twice does no harm: the entry is put in as null and erased again.
void note(const std::string& video, const Record& wish) { // null: it is settled
    Record wishes = recordFrom(engine().preferences->get(unpaid));
    wishes[video] = wish;
    if (wish.is_null()) wishes.erase(video);
    engine().preferences->set(unpaid, wishes.empty() ? Record() : wishes);
}

// The server pays a video once, however often it is asked. Each answer tells how many more pay today.
using Asking = Later<Goods> (GameNetworker::*)(const std::string& route, const Record& body, GameNetworker::Callback granted);
Later<Goods> ask(Asking asking, const std::string& video, const Record& wish) {
    Later<Goods> reward;
    const auto settled = [video](const Record&) { note(video, {}); }; // an answer may come late
    (connection().*asking)(text(wish, "route"), field(wish, "body"), settled).then([=](Goods goods) {
        // A refusal settles the wish as well, unless the reply counts as a failure: then it stays
        // for settleVideos().
        if (goods.outcome == Goods::refused && !isFailure(goods.reply)) settled({});
        player().setVideosLeft(field(goods.reply, "videosLeft"));
        // The goods are moved away last, because the lines above still read their reply.
        reward.set(std::move(goods));
    });
    return reward;
}

// The time in milliseconds is both the key in the preferences and the number in the body:
// 1700000000.25 s gives 1700000000250.
Later<Goods> askFirst(const char* route, Record body) {
    const auto now = static_cast<int64_t>(engine().clock.utc() * 1000); // no other video can have ended at that moment
    const auto video = std::to_string(now);
    body["video"] = now;
    const Record wish{{"route", route}, {"body", body}};
    // Noted before the request, so the wish outlasts a game that ends before the answer.
    note(video, wish);
    return ask(&GameNetworker::requestGoods, video, wish);
}
} // namespace

Later<Goods> askForPowerUps(const Record& body) { return askFirst("connector.entryHandler.adsPowerUp", body); }
Later<Goods> askForBoost(std::string_view boost) {
    return askFirst("connector.entryHandler.adsBoosterReward", {{"rewardName", boost}});
}

void settleVideos() {
    // The loop walks its own copy, as each settled wish rewrites the preference.
    const Record wishes = engine().preferences->get(unpaid);
    for (const auto& [video, wish] : wishes.items())
        ask(&GameNetworker::settleGoods, video, wish).then([](Goods goods) {
            if (goods.gain && !player().getInGame()) topMenu().rewardCollection(goods.gain);
        });
}
