// What players get for watching a video. No proof of it comes, so there are only so many a day.
#include "game/state/tables/power_ups.h"
#include "server/game_server.h"

#include <algorithm>

namespace server {
namespace {

constexpr int videosADay = 20;
constexpr int64_t boostMs = 5 * 60'000;

struct Prize {
    std::string_view type;
    int amount;
    int kind = 0; // 0: each by chance
};
constexpr Prize prizes[]{{"extraPowerup", 3}, {"powerup", 3},    {"randomPower", 1},    {"double", 2, 4},
                         {"triple", 1, 10},   {"instant", 2, 7}, {"supercharger", 2, 8}};

Record refusal() { return {{"success", false}}; }

bool countVideo(Request& request) {
    Record& videos = request.account().own()["videos"];
    const int today = request.server.now().day();
    const int watched = whole(videos, "day") == today ? whole(videos, "watched") : 0;
    if (watched >= videosADay) return false;
    videos = {{"day", today}, {"watched", watched + 1}};
    return true;
}

Record adsPowerUp(Request& request) {
    const auto prize = std::ranges::find(prizes, text(request.body, "type"), &Prize::type);
    if (prize == std::end(prizes) || !countVideo(request)) return refusal();
    auto& account = request.account();
    for (int i = 0; i < prize->amount; ++i)
        account.addPowerUps(prize->kind ? prize->kind : request.server.random.whole(1, tables::powerUpCount), 1);
    return {{"success", true}, {"powerup", prize->amount}, {"powerUps", account.profile()["power_ups"]}};
}

Record adsBoosterReward(Request& request) {
    const auto boost = text(request.body, "rewardName");
    if ((boost != "auto_daub" && boost != "daub_alert") || !countVideo(request)) return refusal();
    Record& ends = request.account().extra()[boost];
    ends = std::max(static_cast<int64_t>(asNumber(ends)), request.server.now().ms()) + boostMs;
    return {{"success", true}, {"bArr", {{boost, {{"timer", ends}}}}}};
}

} // namespace

void addVideoRoutes(GameServer& server) {
    server.add("adsPowerUp", adsPowerUp, refusal());
    server.add("adsBoosterReward", adsBoosterReward, refusal());
}

} // namespace server
