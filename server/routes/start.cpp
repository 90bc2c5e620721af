// What the game asks for between its first connection and the lobby.
#include "base/files.h"
#include "rules/gifts.h"
#include "rules/leagues.h"
#include "rules/message_compressor.h"
#include "rules/power_ups.h"
#include "server/league.h"
#include "server/paid_cards.h"
#include "server/repairs.h"
#include "server/routes/routes.h"

#include <set>

namespace server {
namespace {

// The account as it travels at the start. Some of its lists are texts there.
Record entryReply(GameServer& server, Account& account) {
    Record reply;
    for (const char* key : {"uid", "hash", "isGuest", "username", "firstTime", "signup_date", "refunds", "winningReward",
                            "specials", "profileData", "statsData", "extraDetails", "dailyTournament", "extdProfileDetails"})
        if (account.data.contains(key)) reply[key] = account.data[key];
    auto& extended = reply["extdProfileDetails"];
    for (const char* key : {"reward_unlock", "event_req"}) extended[key] = extended[key].dump();
    reply["dailyTournament"]["remainTime"] = server.now().msToEndOfDay();
    return reply;
}

constexpr int invitationKinds[]{1, 2, 4, 7, 8}; // as many power-ups of each

// New accounts cost nothing, so only so many friends bring their inviter something.
int invitesLeft(Account& inviter) { return 10 - whole(inviter.own(), "friends"); }

void giveInvitationBonus(Account& account, int powerUps) {
    for (const int kind : invitationKinds) account.addPowerUps(kind, powerUps / static_cast<int>(std::size(invitationKinds)));
}

// What came while the player was away is told once, and again until the game asks on: it may not have heard the answer.
void tellNews(Account& account, Record& reply, const Calendar& now) {
    Record& extra = reply["extraDetails"];
    if (account.own().contains("unheard")) extra["unheard"] = account.own()["unheard"];
    Record news;
    for (const char* kind : {"cameAlong", "missedGame"})
        if (account.own().contains(kind)) {
            extra[kind] = news[kind] = account.own()[kind];
            account.own().erase(kind);
        }
    if (whole(extra, "invite_given") > 0) news["invite_given"] = extra["invite_given"];
    if (news.is_null() && reply["refunds"].empty()) return;
    Record& toldAt = account.own()["toldAt"];
    toldAt = std::max<int64_t>(now.ms(), static_cast<int64_t>(asNumber(toldAt)) + 1);
    extra["toldAt"] = news["toldAt"] = toldAt;
    Record& unheard = account.own()["unheard"];
    unheard.push_back({{"refunds", reply["refunds"]}, {"extraDetails", news}});
    if (unheard.size() > 9) unheard.erase(0); // that is no game
}

Record entry(Request& request) {
    auto& server = request.server;
    auto& accounts = server.accounts;
    const auto body = MessageCompressor::decode(request.body);
    const auto device = text(body, "deviceId").substr(0, 64);
    if (const int build = whole(body, "buildId"); build > 0 && build < whole(server.keyFile, "build")) {
        request.closeAfterwards = true;
        return {{"t", true}, {"outdated", true}}; // its start tells where the new one is
    }

    const auto hash = text(body, "hash");
    auto account = accounts.findBy("hash", hash);
    const bool knowsHash = account && hash == text(account->data, "hash");
    if (knowsHash) forgetFormerHash(accounts, *account);
    const auto uid = text(body, "uid");
    const bool isDeleted = !hash.empty() && !account && !uid.empty() && accounts.bearerOf(uid).empty();
    if (!account) {
        account = accounts.findBy("device", device);
        if (account && !flag(account->data, "isGuest")) account = nullptr; // only its hash opens a signed-in account
    }
    // Without a device nothing would lead back to a new account, and with ever new ones a line would get thousands.
    if (!account && (device.empty() || std::exchange(request.session.madeAccount, true))) {
        request.closeAfterwards = true;
        return {{"t", true}};
    }
    if (!account) {
        account = accounts.create(device, server.now().date());
        account->own()["device"] = device;
        // Its player's account has moved to another device, or is deleted: this one asks who is playing.
        if (!hash.empty()) account->data["firstTime"] = false;
    }
    if (text(account->data, "hash").empty()) {
        account->data["hash"] = accounts.newHash();
        accounts.link("hash", text(account->data, "hash"), account->uid());
    }
    // Goes along with the progress: it tells a device whether what it remembers is about this one.
    auto& began = account->profile()["began"];
    if (began.is_null()) began = server.now().ms();
    server.bind(request.session, account);
    if (!request.session.room) cards::refund(*account); // a game that starts knows of no cards and no credit
    server.refreshDay(*account);
    repair(*account);
    if (knowsHash) receiveGuest(server, *account); // so his game has heard the answer to his sign-in
    account->own().erase("goesOnAs");
    takePhoto(server, *account); // the storage may have moved

    auto reply = entryReply(server, *account);
    tellNews(*account, reply, server.now());
    // The game adds these itself when it has shown them; from now on they are in the balance.
    cards::payRefunds(*account);
    if (const int waiting = whole(account->extra(), "invite_given"); waiting > 0) {
        giveInvitationBonus(*account, waiting);
        account->extra()["invite_given"] = 0;
        reply["extraDetails"]["profile_details"] = account->profile()["power_ups"];
    }
    reply = MessageCompressor::encode(reply);
    if (isDeleted) reply["deleted"] = true; // the account that this device had
    return reply;
}

Record getUTCtime(Request& request) { return {{"seconds", static_cast<int64_t>(request.server.now().utc)}}; }

Record getOtherInfo(Request& request) {
    auto& account = request.account();
    const auto now = request.server.now();
    const auto& week = account.own()["week"];
    Record rewards{{"week_id", now.week()}, {"userBingos", whole(week, "bingos")}};
    if (whole(week, "bingos") > 0) {
        weeklyRanking(request.server.accounts, account, now);
        rewards["rankData"] = {{"leagueId", week["league"]}, {"rank", week["rank"]}};
    }
    if (const auto& waiting = field(account.own(), "leagueReward"); waiting.is_object()) rewards["rewardArr"] = waiting;
    Record leagues = Record::array();
    for (const auto& league : rules::leagues)
        leagues.push_back({league.lowest, league.highest, league.powerUps, league.tokens, league.cash});
    account.data["firstTime"] = false;
    account.own().erase("unheard");
    const auto& powers = field(account.own(), "vipPowers");
    return {{"week_id", now.week()},
            {"rewardData", rewards},
            {"weeklyChallengeInfo", leagues},
            {"VIPPowers", powers.is_array() ? powers : Record(std::vector<int>(rules::powerUpCount, 0))},
            {"videosLeft", videosLeft(account, now)},
            {"invitesLeft", invitesLeft(account)},
            {"isVIP", account.isVip(now)},
            {"vipUntil", static_cast<int64_t>(number(account.own(), "vipUntil"))},
            {"vipCardsPlayed", whole(account.own(), "vipCardsOn") == now.day()},
            {"firstDayLeft", account.firstDayLeft(now)},
            {"madeGood", cards::madeUpToday(account, now)},
            {"loginBonusDue", text(account.own(), "loginBonus") == "due"},
            {"freeOn", field(account.own(), "freeOn")},
            {"freeAlerts", whole(account.own(), "freeAlerts")},
            {"loginBounus", Record::object()}};
}

// Each season of an event begins with no experience; what is left of its potions stays. It is another one when its name is, or
// when the player hasn't seen it for so long that it must have come back.
Record setEventName(Request& request) {
    constexpr int halfAYear = 182;
    auto& extended = request.account().extended();
    const auto name = text(request.body, "eventName");
    if (name.empty() || name != text(request.server.keyFile, "eventName")) return {{"isSame", true}};
    const int today = request.server.now().day();
    const int before = asWhole(std::exchange(request.account().own()["eventSeen"], today), today);
    if (name == text(extended, "event_name") && today - before < halfAYear) return {{"isSame", true}};
    extended["event_name"] = name;
    extended["event_xp"] = 0;
    return {{"isSame", false}, {"newXp", 0}, {"potionsArr", extended["event_req"]}};
}

Record updateNotificationToken(Request& request) {
    request.account().own()["pushToken"] = text(request.body, "token").substr(0, 4096);
    return {{"success", true}};
}

Record updateInviteLink(Request& request) {
    const auto link = text(request.body, "link");
    const bool good = link.size() <= 500 && (link.starts_with("https://") || link.starts_with("http://"));
    if (good) request.account().extra()["invite_link"] = link;
    return {{"success", good}};
}

// Both players get the power-ups: the new one now, the inviter with the next entry, which comes soon if she is playing.
Record giveDynamicReward(Request& request) {
    auto& account = request.account();
    auto& accounts = request.server.accounts;
    const auto inviter = accounts.find(accounts.bearerOf(text(request.body, "hostId"))); // whichever the link names him by
    const bool invitable = account.onFirstDay(request.server.now()) && !flag(account.own(), "invited");
    if (!invitable || !inviter || inviter->uid() == account.uid()) return {{"taken", false}};
    account.own().update({{"invited", true}, {"inviter", inviter->uid()}});
    giveInvitationBonus(account, rules::invitationPowerUps);
    if (invitesLeft(*inviter) > 0) {
        inviter->own()["friends"] = whole(inviter->own(), "friends") + 1;
        inviter->extra()["invite_given"] = whole(inviter->extra(), "invite_given") + rules::invitationPowerUps;
        accounts.onceSaved([&server = request.server, uid = inviter->uid()] { server.tellNews(uid); });
    }
    return {{"taken", true}, {"reward", rules::invitationPowerUps}, {"powerUps", account.profile()["power_ups"]}};
}

Record getAllTimer(Request& request) {
    return {{"extraDetails", request.account().extra()}, {"dailyTourTimer", request.server.now().msToEndOfDay()}};
}

} // namespace

void addStartRoutes(GameServer& server) {
    server.add("entry", entry, {{"t", true}});
    server.add("getUTCtime", getUTCtime);
    server.add("getOtherInfo", getOtherInfo);
    server.add("setEventName", setEventName, {{"isSame", true}});
    server.add("updateNotificationToken", updateNotificationToken);
    server.add("updateInviteLink", updateInviteLink, {{"success", false}});
    server.add("giveDynamicReward", giveDynamicReward, {{"taken", false}});
    server.add("getAllTimer", getAllTimer);
}

} // namespace server
