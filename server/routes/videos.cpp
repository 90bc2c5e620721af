// What players get for watching a video. No proof of it comes, so there are only so many a day.
#include "rules/gifts.h"
#include "rules/power_ups.h"
#include "server/routes/routes.h"

#include <algorithm>

namespace server {
namespace {

constexpr int videosADay = 20;

int videosLeft(const Request& request) { return server::videosLeft(request.account(), request.server.now()); }
Record refusal() { return {{"success", false}}; }

// Takes one video off today's allowance, or returns false and writes nothing when none is left.
// With 15 left, watched becomes 20 - 15 + 1 = 6; on a new day 20 are left and it starts again at
// 1.
bool countVideo(Request& request) {
    const int left = videosLeft(request);
    if (left <= 0) return false;
    auto& own = request.account().own();
    own["videos"] = {{"day", request.server.now().day()}, {"watched", videosADay - left + 1}};
    // A video without a number isn't remembered, so asking for it again counts as another one.
    if (const double video = number(request.body, "video")) own["paidVideos"].push_back(video);
    // The oldest number goes once there are more than a day's worth.
    if (Record& paid = own["paidVideos"]; paid.size() > videosADay) paid.erase(0);
    return true;
}

// The game asks again when it has heard no answer.
bool hasPaid(const Request& request) {
    const Record& paid = field(request.account().own(), "paidVideos");
    return std::ranges::count(paid, Record(number(request.body, "video"))) > 0;
}

Record unpaid(const Request& request) { return {{"success", false}, {"videosLeft", videosLeft(request)}}; }

Record adsPowerUp(Request& request) {
    const auto gift = std::ranges::find(rules::videoGifts, text(request.body, "type"), &rules::VideoGift::type);
    // Has to be asked before countVideo, which puts this very number on the list. An unknown type
    // is refused before countVideo runs and so costs no video.
    const bool again = hasPaid(request);
    if (gift == rules::videoGifts.end() || !(again || countVideo(request))) return unpaid(request);
    auto& account = request.account();
    // Kind 0 stands for a random one, drawn anew for each power-up. A repeated request skips the
    // loop and only reports the present numbers.
    for (int i = 0; !again && i < gift->powerUps; ++i)
        account.addPowerUps(gift->kind ? gift->kind : request.server.random.whole(1, rules::powerUpCount), 1);
    return {{"success", true},
            {"powerup", gift->powerUps},
            {"powerUps", account.profile()["power_ups"]},
            {"videosLeft", videosLeft(request)}};
}

Record adsBoosterReward(Request& request) {
    const auto boost = text(request.body, "rewardName");
    const bool again = hasPaid(request);
    if ((boost != "auto_daub" && boost != "daub_alert") || !(again || countVideo(request))) return unpaid(request);
    Record& ends = request.account().extra()[boost];
    // The minutes are added to the later of the present end and now, so a running boost grows
    // longer. A repeated request leaves the end alone and reports it.
    if (!again)
        ends = std::max(static_cast<int64_t>(asNumber(ends)), request.server.now().ms()) + rules::videoBoostMinutes * 60'000;
    return {{"success", true}, {"bArr", {{boost, {{"timer", ends}}}}}, {"videosLeft", videosLeft(request)}};
}

} // namespace

// A count from any other day is ignored, so the allowance renews itself without a reset at
// midnight.
int videosLeft(Account& account, const Calendar& now) {
    const Record& videos = field(account.own(), "videos");
    return videosADay - (whole(videos, "day") == now.day() ? whole(videos, "watched") : 0);
}

void addVideoRoutes(GameServer& server) {
    server.add("adsPowerUp", adsPowerUp, refusal());
    server.add("adsBoosterReward", adsBoosterReward, refusal());
}

} // namespace server
