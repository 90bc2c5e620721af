// Rewards that wait for the player, the daily reward and the wheels. Each pays what the server holds or has dealt, once; the
// amounts in a request only tell which of them is meant.
#include "rules/power_ups.h"
#include "server/routes/routes.h"
#include "server/wheels.h"
#include "server/worth.h"

namespace server {
namespace {

// The day's code, extraDetails.daily_reward.
enum Code { rewardWaits, spinWaits, secondSpinWaits };

const Record refused{{"update", false}};
Record credited(Account& account) { return {{"update", true}, {"profile", account.profile()}}; }

void addKinds(Account& account, const Record& counts) {
    int kind = 0;
    for (const Record& count : counts) account.addPowerUps(++kind, asWhole(count));
}

// Gives true the first time on each day.
bool onceADay(Request& request, const char* what) {
    const int today = request.server.now().day();
    return std::exchange(request.account().own()[what], today) != today;
}

Record loginBonusReward(Request& request) {
    auto& account = request.account();
    if (text(account.own(), "loginBonus") == "due") {
        account.own()["loginBonus"] = "paid";
        account.addTokens(worth::signInTokens);
        addKinds(account, worth::signInPowerUps);
    }
    return {{"credits", account.tokens()}, {"powerups", account.profile()["power_ups"]}};
}

Record usedUp(Account& account) {
    Record reply = credited(account);
    reply["updateExtra"] = true;
    return reply;
}

// As much of what is due as the window named: a day, a week or a round that ended under it may have added to that.
int asNamed(const Record& named, int due) { return std::clamp(asWhole(named, due), 0, due); }

// The rest waits for the next window.
int take(Record& waiting, const Record& named) {
    const int held = asWhole(waiting), taken = asNamed(named, held);
    waiting = held - taken;
    return taken;
}

Record collectWCRewards(Request& request) {
    auto& account = request.account();
    auto& reward = account.own()["leagueReward"];
    if (!reward.is_object()) return usedUp(account);
    account.addTokens(take(reward["tokens"], field(request.body, "creditsValue")));
    account.addCash(take(reward["cash"], field(request.body, "cashValue")));
    const Record& named = field(request.body, "powerupArr");
    bool more = whole(reward, "tokens") > 0 || whole(reward, "cash") > 0;
    for (size_t kind = 0; kind < reward["powerUps"].size(); ++kind) {
        Record& waiting = reward["powerUps"][kind];
        account.addPowerUps(static_cast<int>(kind) + 1,
                            take(waiting, named.is_array() && kind < named.size() ? named[kind] : Record()));
        more |= waiting > 0;
    }
    if (!more) account.own().erase("leagueReward");
    return usedUp(account);
}

Record collectDTRewards(Request& request) {
    auto& account = request.account();
    auto& reward = account.data["winningReward"];
    if (!reward.is_object()) return usedUp(account);
    account.addTokens(take(reward["token"], field(request.body, "creditsValue")));
    account.addCash(take(reward["cash"], field(request.body, "cashValue")));
    const int powerUps = take(reward["powerup"], field(request.body, "powerUpValue"));
    for (int given = 0; given < powerUps; ++given) account.addPowerUps(given % rules::powerUpCount + 1, 1);
    if (reward["token"] == 0 && reward["cash"] == 0 && reward["powerup"] == 0) reward = 0;
    return usedUp(account);
}

// ---- the daily reward and its wheels

int codeOf(Account& account) { return whole(account.extra(), "daily_reward"); }
bool isDue(Request& request) { return number(request.account().extra(), "daily_spin_timer") <= request.server.now().utc; }

Record withCode(Account& account, Code code) {
    Record reply = credited(account);
    reply["rewardClaimed"] = account.extra()["daily_reward"] = static_cast<int>(code);
    return reply;
}

Record dailyReward(Request& request) {
    auto& account = request.account();
    if (!isDue(request) || codeOf(account) != rewardWaits) return refused;
    account.addTokens(asNamed(field(request.body, "creditsValue"), whole(account.stats(), "daily_credits")));
    account.addCash(asNamed(field(request.body, "cashValue"), whole(account.stats(), "daily_cash")));
    if (account.isVip(request.server.now())) addKinds(account, field(account.own(), "vipPowers"));
    account.own().erase("lateSpin"); // from now on a spin is today's
    return withCode(account, spinWaits);
}

// How many times its value the request names for the prize; 0 when it speaks of something else.
int timesNamed(const Record& body, const Record& prize) {
    const auto name = text(prize, "name");
    const int amount = whole(body, name == "credits" ? "creditsValue" : name == "cash" ? "cashValue" : "powerUpValue");
    const int value = whole(prize, "value");
    return amount == value ? 1 : amount == 2 * value ? 2 : 0;
}

Record goldenPrize(Request& request) {
    payGoldenSpin(request.server, request.account());
    return credited(request.account());
}

// Its spin is one more. One that was earned before midnight may be credited after it.
bool takeChallengeSpin(Request& request) {
    return request.account().own().erase("lateChallengeSpin") ||
           (hasMetChallenge(request.server, request.account()) && onceADay(request, "challengeSpinOn"));
}

// A request that is marked as paid is never taken for the free spin: the game repeats it when it has lost the answer.
Record wheelPrize(Request& request) {
    auto& server = request.server;
    const Record& body = request.body;
    auto& account = request.account();
    const bool isDealt = field(account.own(), "dealt").contains("free");
    const int times = isDealt ? timesNamed(body, dealt(server, account, "free")) : 0;
    if (flag(body, "paid") || (whole(account.own(), "goldenSpins") > 0 && times == 0)) return goldenPrize(request);

    const bool challenge = !body.contains("rewardClaimed"); // its spin leaves the day's own alone
    if (!isDealt || !(challenge ? takeChallengeSpin(request) : isDue(request))) return refused;
    payDealt(server, account, "free", std::max(times, 1));
    account.own()["freeSpins"] = whole(account.own(), "freeSpins") + 1;
    if (challenge) return credited(account);
    if (account.own().erase("lateSpin")) return withCode(account, rewardWaits); // yesterday's: today's reward and spins wait
    if (account.isVip(server.now()) && codeOf(account) != secondSpinWaits) return withCode(account, secondSpinWaits);
    constexpr int64_t rest = 18 * 3600; // so that it turns each morning
    account.extra()["daily_spin_timer"] = server.now().ms() / 1000 + rest;
    return withCode(account, rewardWaits);
}

Record updateCCB(Request& request) { return request.body.contains("VIPPowerUps") ? dailyReward(request) : wheelPrize(request); }

Record dailySpinner(Request& request) {
    auto& account = request.account();
    Record free = dealt(request.server, account, "free"), golden = dealt(request.server, account, "golden");
    free["spin"] = whole(account.own(), "freeSpins"); // the next one may bring the same prize
    golden.erase("name");
    return {{"rewards1", free}, {"rewards2", golden}};
}

Record updateDailySpinTimer(Request& request) {
    return {{"extra_details", {{"daily_spin_timer", request.account().extra()["daily_spin_timer"]}}}};
}

Record powerUpSpinner(Request& request) {
    return onceADay(request, "freePowerSpinOn") ? spinPowerUpWheel(request.server, request.account()) : refused;
}

} // namespace

void addDailyRoutes(GameServer& server) {
    server.add("loginBonusReward", loginBonusReward);
    server.add("collectWCRewards", collectWCRewards, refused);
    server.add("collectDTRewards", collectDTRewards, refused);
    server.add("updateCCB", updateCCB, refused);
    server.add("dailySpinner", dailySpinner);
    server.add("updateDailySpinTimer", updateDailySpinTimer);
    server.add("powerUpSpinner", powerUpSpinner, refused);
}

} // namespace server
