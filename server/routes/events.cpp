// The two event games: mixing potions, and the rewards of completed puzzles. Rounds bring the potions and the pieces.
#include "rules/events.h"
#include "rules/power_ups.h"
#include "server/events.h"
#include "server/purchases.h"
#include "server/routes/routes.h"
#include "server/worth.h"

#include <algorithm>
#include <fmt/format.h>

namespace server {
namespace {

Record brew(Request& request, const worth::Recipe& recipe) {
    Account& account = request.account();
    const std::string name(recipe.reward);
    if (name == "token") return account.addTokens(recipe.amount), Record{{name, account.tokens()}};
    if (name == "cash") return account.addCash(worth::gift(recipe.amount, account.cities())), Record{{name, account.cash()}};
    if (const auto kind = std::ranges::find(rules::powerUps, name); kind != rules::powerUps.end()) {
        const int index = static_cast<int>(kind - rules::powerUps.begin());
        std::vector<int> amounts(rules::powerUpCount);
        account.addPowerUps(index + 1, amounts[index] = recipe.amount);
        return {{"mainPowerUps", amounts}};
    }
    Record& ends = account.extra()[name];
    ends = std::max(static_cast<int64_t>(asNumber(ends)), request.server.now().ms()) + recipe.amount * 60'000;
    return {{"boost", {{name, ends}}}};
}

// Writes the new experience and the thresholds around it into the reply. The level that was reached; 0: none.
int climb(Record& reply, const Record& thresholds, int from, int to) {
    reply.update({{"newXp", to}, {"startVal", 0}, {"endVal", rules::endOfLastLevel}});
    int level = 0;
    for (const Record& threshold : thresholds) {
        if (asWhole(threshold) > to) {
            reply["endVal"] = threshold;
            break;
        }
        reply["startVal"] = threshold;
        ++level;
    }
    return whole(reply, "startVal") > from ? level : 0;
}

// Pays the level, and puts its avatar, frame and daub style on sale. For each that an earlier season has brought it pays its cash
// once more.
Record levelUp(Account& account, const std::string& family, int level) {
    const auto prize = worth::eventLevel(level, account.cities());
    int cash = prize.cash;
    Record reward;
    Record& extended = account.extended();
    for (const std::string item : {"avatar", "frame", "daub"}) {
        const auto kind = item.substr(0, 1), key = fmt::format("{}_{}{}", family, kind, level);
        const auto lists = [&](const char* list) { return std::ranges::count(extended[list][kind], Record(key)) > 0; };
        if (lists("event_reward") || lists("reward_unlock")) {
            cash += prize.cash;
        } else {
            extended["reward_unlock"][kind].push_back(key);
            reward[item] = key;
        }
    }
    account.addTokens(prize.tokens);
    account.addCash(cash);
    reward.update({{"token", account.tokens()}, {"cash", cash}, {"reward_unlock", extended["reward_unlock"]}});
    return reward;
}

Record getEventInfo(Request& request) {
    if (!takesPartInEvent(request.server, request.account())) return {{"isError", true}, {"over", !eventRuns(request.server)}};
    return {{"isError", false}, {"potionsArr", request.account().extended()["event_req"]}};
}

// Of all that the client tells about the mixture only its two digits count.
Record combineEvents(Request& request) {
    Record& extended = request.account().extended();
    const Record refusal{{"isError", true}, {"over", !eventRuns(request.server)}, {"potionsArr", extended["event_req"]}};
    auto digits = text(field(request.body, "cArr"), "cominationString");
    std::ranges::sort(digits);
    const auto recipe = std::ranges::find(worth::recipes, digits, &worth::Recipe::potions);
    if (recipe == std::end(worth::recipes) || !takesPartInEvent(request.server, request.account())) return refusal;

    Record left = extended["event_req"];
    const int before = whole(extended, "event_xp");
    int xp = before;
    for (const char digit : digits) {
        const size_t kind = digit - '1';
        if (asWhole(left[kind]) < 1) return refusal;
        left[kind] = asWhole(left[kind]) - 1;
        xp += rules::potions[kind].value;
    }
    extended.update({{"event_req", left}, {"event_xp", xp}});
    purchases::forgetSpent(request.account());
    Record reply{{"isError", false}, {"potionsArr", left}, {"combinationReward", brew(request, *recipe)}};
    if (const int level = climb(reply, extended["event_xpReq"], before, xp))
        reply["levelUpReward"] = levelUp(request.account(), text(request.server.keyFile, "eventId"), level);
    return reply;
}

// The client knows only how many pictures wait: when it names one that was paid, it gets the oldest that wasn't.
Record claimReward(Request& request) {
    Account& account = request.account();
    Record& waiting = account.own()["pictures"];
    const int asked = whole(request.body, "pId");
    PuzzleInfo info(account);
    if (waiting.empty() || asked < 1 || asked > info.picture) return {{"isError", true}};
    const auto named = std::find(waiting.begin(), waiting.end(), asked), paid = named == waiting.end() ? waiting.begin() : named;
    const auto reward = rules::puzzleReward(asWhole(*paid)).value();
    waiting.erase(paid);
    account.addTokens(reward.token);
    account.addCash(reward.cash);
    ++info.experience;
    info.unclaimed = static_cast<int>(waiting.size());

    Record reply{{"isError", false},          {"rewardToken", reward.token}, {"rewardCash", reward.cash},
                 {"token", account.tokens()}, {"cash", account.cash()},      {"puzzleString", info.store(account)}};
    if (const int level = climb(reply, account.extended()["puzzle_xpReq"], info.experience - 1, info.experience)) {
        reply["levelUpReward"] = levelUp(account, "p", level);
        reply["levelUpReward"]["cash"] = account.cash(); // this event tells the total
    }
    return reply;
}

} // namespace

void addEventRoutes(GameServer& server) {
    server.add("getEventInfo", getEventInfo);
    server.add("combineEvents", combineEvents);
    server.add("claimReward", claimReward);
}

} // namespace server
