/*
 * Decides whether a reply grants something and writes the result into the player's state.
 * takeGoods() looks up the route's row, checks the proof and then runs the row's pay and grant
 * functions, which read totals or amounts as that route sends them. The gain is the difference in
 * balances around the grant alone. The rows are constant and the changing state lives in player(),
 * which a refused or unreadable answer leaves untouched.
 */
#include "game/connection/goods.h"

#include "game/shell/config.h"
#include "game/state/player.h"
#include "rules/power_ups.h"

#include <algorithm>

namespace {
using Take = void (*)(const Record& asked, const Record& reply);

struct Row {
    std::string_view route; // the last part of its name
    std::string_view proof; // the field that only a success holds, and not as false; of several, any one
    Take grant;
    Take pay = nullptr; // shows at once, and is no part of the gain
};

// What a record lacks stays as it is.
void totals(const Record& record, std::string_view tokens, std::string_view cash, std::string_view powerUps) {
    player().setCredits(field(record, tokens));
    player().setCash(field(record, cash));
    player().setPowerUps(field(record, powerUps));
}

void boost(std::string_view name, const Record& ends) {
    const bool known = std::find(rules::boosts.begin(), rules::boosts.end(), name) != rules::boosts.end();
    // An end of 0 or less counts as not told and doesn't stop a running boost.
    if (!known || asNumber(ends) <= 0) return;
    for (Record* times : {&player().getActiveBoostTime(), &player().getExtraData()})
        if (times->is_object()) (*times)[std::string(name)] = asNumber(ends);
    player().timersChanged.tell();
}

void profile(const Record&, const Record& reply) { player().setProfileData(field(reply, "profile")); }

void powerUpWheel(const Record& asked, const Record& reply) {
    // The profile goes in first, so the times told beside it have the last word.
    profile(asked, reply);
    boost("daub_alert", field(field(reply, "boostArr"), "daubAlertTimer"));
    boost("auto_daub", field(field(reply, "boostArr"), "autoDaubTimer"));
}

void purchase(const Record& asked, const Record& reply) {
    powerUpWheel(asked, reply);
    totals(reply, "credits", "cash", "powerUps");
    for (const auto name : rules::boosts) boost(name, field(field(field(reply, "bArr"), name), "timer"));
}

void freePurchase(const Record& asked, const Record& reply) {
    // The request names what was bought. boost() ignores a name that is no boost, so other
    // purchases take only what purchase() reads.
    purchase(asked, reply);
    boost(text(asked, "purchaseName"), field(reply, "timer"));
}

void cardsCost(const Record&, const Record& reply) { player().addCreadits(-whole(reply, "cost")); }

// How many are left tells what the use has cost: in the account's first 24 hours nothing.
void powerUpCost(const Record& asked, const Record& reply) {
    Record counts = player().getPowerUps();
    // Ids count from 1 in the request and from 0 in the pool. Asked for id 3, this works on
    // counts[2]: with 5 held and 4 left it becomes 4, and a pool entry of 3 for id 2 overrules
    // that. Taking the smaller value means that a late reply with 7 leaves the 5 alone.
    const int id = whole(asked, "id") - 1;
    const Record& pool = field(reply, "power");
    if (!pool.is_structured() || id < 0 || static_cast<size_t>(id) >= counts.size()) return;
    int left = std::max(0, whole(reply, "left"));
    for (const auto& entry : pool)
        if (whole(entry, "id", -1) == id) left = std::max(0, whole(entry, "c"));
    counts[id] = std::min(asWhole(counts[id]), left);
    player().setPowerUps(counts);
}

void buildingCost(const Record& asked, const Record& reply) {
    player().setCash(field(reply, "cash"));
    if (const auto items = wholeFrom(field(reply, "collections"))) player().setCollections(whole(asked, "cityId"), *items);
}

void buildingReward(const Record&, const Record& reply) { totals(field(reply, "rewards"), "token", "cash", "powerUpsList"); }

void treasure(const Record&, const Record& reply) { // amounts, not totals: below 0 there is nothing of that kind
    const Record& rewards = field(reply, "rewards");
    player().addCreadits(std::max(0, whole(rewards, "token")));
    player().addCash(std::max(0, whole(rewards, "cash")));
    Record powerUps = kindsFrom(field(rewards, "powerUpsList"));
    for (auto& count : powerUps) count = std::max(0, asWhole(count));
    player().addPowerUps(powerUps);
}

void rollCost(const Record&, const Record& reply) { player().setCash(field(reply, "cash")); }

void landing(const Record&, const Record& reply) { // an amount
    const Record& rewards = field(reply, "rewards");
    const std::string name = text(rewards, "name");
    const int amount = whole(rewards, "value"), kind = whole(rewards, "powerUpID");
    if (name == "token") player().addCreadits(amount);
    if (name == "cash") player().addCash(amount);
    const bool powerUp = std::find(rules::powerUps.begin(), rules::powerUps.end(), name) != rules::powerUps.end();
    // powerUpID counts from 1, so 3 adds to counts[2]; the range check keeps the index inside the
    // array.
    if (!powerUp || kind < 1 || kind > rules::powerUpCount) return;
    std::array<int, rules::powerUpCount> counts{};
    counts[kind - 1] = amount;
    player().addPowerUps(counts);
}

// In the events' rewards a 0 is no total: nothing of that kind was won.
void wonTotals(int tokens, int cash) {
    if (tokens > 0) player().setCredits(tokens);
    if (cash > 0) player().setCash(cash);
}

void mixedPotions(const Record&, const Record& reply) {
    const Record &mixed = field(reply, "combinationReward"), &level = field(reply, "levelUpReward");
    wonTotals(whole(mixed, "token"), whole(mixed, "cash"));
    player().addPowerUps(field(mixed, "mainPowerUps"));
    for (const auto name : rules::boosts) boost(name, field(field(mixed, "boost"), name));
    wonTotals(whole(level, "token"), 0);
    // Must follow the totals: a mixed total of 1000 and 50 for the level make 1050, while the
    // other order would lose the 50.
    player().addCash(whole(level, "cash")); // an amount, beside a total
}

void puzzle(const Record&, const Record& reply) {
    // A reply with token 540 and rewardToken 40 sets 540 and adds nothing; with token 0 the 40 is
    // added. Doing both would count the win twice.
    if (whole(reply, "token") <= 0) player().addCreadits(whole(reply, "rewardToken")); // the amounts, where no total is told
    if (whole(reply, "cash") <= 0) player().addCash(whole(reply, "rewardCash"));
    for (const Record* won : {&reply, &field(reply, "levelUpReward")}) wonTotals(whole(*won, "token"), whole(*won, "cash"));
}

void looks(const Record&, const Record& reply) {
    const Record& worn = field(reply, "profile");
    player().setCurrentAvatar(field(worn, "avatar"));
    player().setCurrentFlag(field(worn, "cflag"));
    player().setCurrentFrame(field(worn, "current_frame"));
}

// A route listed here also counts as one that changes goods, so the ledger doubts it when its
// answer is lost and protects newer balances from a late one. Rows that only pay, such as getCard,
// change the balances but yield no gain. Names must be unique, as the first match wins.
constexpr Row rows[]{
    {"getCard", "card", nullptr, cardsCost},
    {"activatePowerUp", "success", nullptr, powerUpCost},
    {"verifyPurchase", "success", purchase},
    {"freePurchase", "success", freePurchase},
    {"getManualReward", "credits cash powerUps", purchase},
    {"adsPowerUp", "success", purchase},
    {"adsBoosterReward", "success", purchase},
    {"unlockRewardGenrator", "success", purchase},
    {"updateADFF", "profile", looks},
    {"giveDynamicReward", "taken", purchase},
    {"updateCCB", "update", profile},
    {"collectDTRewards", "update", profile},
    {"collectWCRewards", "update", profile},
    {"powerUpSpinner", "update", powerUpWheel},
    {"addCityBuildings", "cityBuilding", buildingReward, buildingCost},
    {"cityCompTreasure", "rewards", treasure},
    {"diceReward", "cash", landing, rollCost},
    {"combineEvents", "newXp combinationReward", mixedPotions},
    {"claimReward", "newXp rewardToken rewardCash", puzzle},
    {"loginBonusReward", "credits", [](auto&, auto& reply) { totals(reply, "credits", "", "powerups"); }},
    {"clearQuestReward", "qInfo", [](auto&, auto& reply) { totals(reply, "token", "cash", "powerup"); }},
    {"updateConverterValues", "update", [](auto&, auto& reply) { totals(field(reply, "profile"), "token", "cash", ""); }},
};

const Row* rowOf(std::string_view route) {
    // Without a dot rfind() gives npos, and npos + 1 is 0, so the whole name is used.
    const auto name = route.substr(route.rfind('.') + 1);
    const auto row = std::find_if(std::begin(rows), std::end(rows), [&](const Row& row) { return row.route == name; });
    return row == std::end(rows) ? nullptr : row;
}

bool holds(const Record& reply, std::string_view name) {
    const Record& value = field(reply, name);
    return !value.is_null() && value != false;
}

// Nothing when a yes or no can't be read: the goods may have been granted.
std::optional<bool> proves(const Record& reply, std::string_view name) {
    const Record& value = field(reply, name);
    const bool isFlag = name == "success" || name == "update" || name == "taken";
    // A missing yes or no is a plain no, and a field that is no flag proves by being there and not
    // false. Of the flags, true, 1 and "true" say yes, their opposites no; a 2 fits none and gives
    // nothing.
    if (!isFlag || value.is_null()) return holds(reply, name);
    for (const bool word : {true, false})
        for (const Record& spelt : {Record(word), Record(int(word)), Record(word ? "true" : "false")})
            if (value == spelt) return word;
    return {};
}
} // namespace

// Asked before any proof: a reply that carries an error next to its success field is refused, and
// nothing is stored.
bool isFailure(const Record& reply) {
    return !reply.is_structured() || reply.empty() || holds(reply, "isError") || holds(reply, "t") ||
           flag(reply, "serverError") || flag(reply, "unsaved");
}

bool changesGoods(std::string_view route) { return rowOf(route) != nullptr; }

Goods takeGoods(std::string_view route, const Record& asked, const Record& reply) {
    const Row* row = rowOf(route);
    if (isFailure(reply)) return {Goods::refused, reply};
    if (!row) return {Goods::granted, reply};
    bool proven = false;
    for (const auto& name : splitString(row->proof, " ")) {
        const auto proof = proves(reply, name);
        // Whether the goods were granted is as unknown as with a lost answer, so it gets the same
        // outcome and the ledger can mark it as doubted.
        if (!proof) return {Goods::unanswered, reply};
        proven |= *proof;
    }
    if (!proven) return {Goods::refused, reply};

    if (row->pay) row->pay(asked, reply);
    // Measured after paying. With 500 cash, a building for 200 and a reward of 50, pay sets 300
    // and grant 350, so the gain is 50 and not -150.
    const Amounts before = player().getBalances();
    if (row->grant) row->grant(asked, reply);
    return {Goods::granted, reply, player().holdBack(player().getBalances() - before)};
}
