// Daily tasks and weekly chests. The client draws and counts the tasks; the server grants their rewards and holds them until
// they are claimed: one by one in the window of the tasks, or all together when the player next comes to the lobby.
#include "rules/daily_tasks.h"
#include "server/game_server.h"
#include "server/worth.h"

#include <algorithm>

namespace server {
namespace {

using worth::Prize;

// Single daub, double daub and instant win in turn, counted from 0.
std::vector<int> powerUpIds(int count) {
    std::vector<int> ids;
    for (int i = 0; i < count; ++i) ids.push_back(i % 3 * 3);
    return ids;
}

Record& weekOf(Account& account) { return account.extended()["quest_info"]; }

// The week's record tells the sum of what is unclaimed.
void changeUnclaimed(Account& account, int tokens, int powerUps) {
    auto& sum = weekOf(account)["reward"];
    sum = {asWhole(sum[0]) + tokens, asWhole(sum[1]) + powerUps, asWhole(sum[2])};
}

Record grant(Account& account, Prize full) {
    const auto prize = worth::taskPrize(full, account.earnedTokens());
    const Record reward{{"token", prize.tokens}, {"cash", 0}, {"powerup", powerUpIds(prize.powerUps)}};
    account.own()["questRewards"].push_back(reward);
    changeUnclaimed(account, prize.tokens, prize.powerUps);
    return reward;
}

Record grantChest(Account& account, int chest) {
    return grant(account, worth::weekChests[static_cast<size_t>(rules::chestSize(chest) - 1)]);
}

void pay(Account& account, int tokens, int powerUps) {
    account.addTokens(tokens);
    for (const int id : powerUpIds(powerUps)) account.addPowerUps(id + 1, 1);
    changeUnclaimed(account, -tokens, -powerUps);
}

// The client says when it has begun the server's week. What is unclaimed stays.
void beginWeek(Request& request) {
    auto& week = weekOf(request.account());
    const int now = request.server.now().week();
    if (whole(request.body, "weekId") != now || whole(week, "weekId") == now) return;
    auto& last = request.account().own()["allTasksAt"]; // the device's day may go on: its tasks of last week count for all three
    last = std::max(1 - rules::tasksADay, asWhole(last) - whole(week, "compTask"));
    week.update({{"weekId", now}, {"compTask", 0}});
}

Record resetQuestData(Request& request) {
    beginWeek(request);
    return {{"success", true}};
}

// A device's day may begin half a day before the server's, or after it: each of the server's days touches two of them, and each
// week eight.
constexpr int mostTasksADay = 2 * rules::tasksADay;
int mostTasks(const Calendar& now, int weekId) {
    return rules::tasksADay * (1 + (weekId == now.week() ? now.dayOfWeek() : rules::chestCount));
}

Record dailyQuestReward(Request& request) {
    beginWeek(request); // if that word got lost
    auto& account = request.account();
    auto& week = weekOf(account);
    const int weekId = whole(request.body, "weekId"), tasks = whole(request.body, "compTask"), known = whole(week, "compTask");
    const auto difficulty = std::find(rules::difficulties.begin(), rules::difficulties.end(), text(request.body, "rType"));
    const bool thisWeek = weekId > 0 && weekId == whole(week, "weekId");
    if (!thisWeek || tasks <= known || tasks > mostTasks(request.server.now(), weekId) || difficulty == rules::difficulties.end())
        return {{"qInfo", week}};
    auto& today = account.own()["tasksToday"];
    if (const int day = request.server.now().day(); whole(today, "day") != day) today = {{"day", day}, {"paid", 0}};
    const int paid = whole(today, "paid") + tasks - known;
    if (paid > mostTasksADay) return {{"qInfo", week}};
    today["paid"] = paid;

    for (int missed = known + 1; missed < tasks; ++missed) { // done without a connection; taken as easy, medium, hard in turn
        grant(account, worth::tasks[static_cast<size_t>(missed - 1) % rules::tasksADay]);
        if (const int chest = rules::chestFilledBy(missed)) grantChest(account, chest);
    }
    Record reply{{"dReward", grant(account, worth::tasks[static_cast<size_t>(difficulty - rules::difficulties.begin())])}};
    if (text(request.body, "allT") == "at" && tasks >= whole(account.own(), "allTasksAt") + rules::tasksADay) {
        account.own()["allTasksAt"] = tasks;
        reply["allRew"] = grant(account, worth::allTasks);
    }
    if (const int chest = rules::chestFilledBy(tasks)) reply["wReward"] = grantChest(account, chest);
    week["compTask"] = tasks;
    reply["qInfo"] = week;
    return reply;
}

// What the client names only helps to find the reward.
void claimOne(Account& account, const Record& claim) {
    auto& held = account.own()["questRewards"];
    const auto found = std::find_if(held.begin(), held.end(), [&](const Record& reward) {
        return whole(reward, "token") == whole(field(claim, "reward"), "token") &&
               field(reward, "powerup").size() == field(claim, "pArr").size();
    });
    if (found == held.end()) return;
    pay(account, whole(*found, "token"), static_cast<int>(field(*found, "powerup").size()));
    held.erase(found);
}

void claimAll(Account& account) {
    auto& sum = weekOf(account)["reward"];
    pay(account, asWhole(sum[0]), asWhole(sum[1]));
    account.addCash(asWhole(std::exchange(sum[2], 0)));
    account.own().erase("questRewards");
}

Record clearQuestReward(Request& request) {
    auto& account = request.account();
    if (request.body.contains("pArr")) claimOne(account, request.body);
    else claimAll(account);
    return {{"qInfo", weekOf(account)},
            {"token", account.tokens()},
            {"cash", account.cash()},
            {"powerup", account.profile()["power_ups"]}};
}

} // namespace

void addQuestRoutes(GameServer& server) {
    server.add("dailyQuestReward", dailyQuestReward);
    server.add("clearQuestReward", clearQuestReward);
    server.add("resetQuestData", resetQuestData);
}

} // namespace server
