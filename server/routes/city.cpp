// Building the cities, their treasures, and the dice board. Costs and rewards are those of the file that the storage serves.
#include "rules/cities.h"
#include "rules/dice.h"
#include "rules/power_ups.h"
#include "server/game_server.h"
#include "server/looks.h"
#include "server/worth.h"

namespace server {
namespace {

// Sells the buildings of a city, pays the treasure of a completed one and runs the dice on its
// board. Each handler checks the city named in the request against those open to the player, and
// the price or the progress, before it changes the account. The buildings of a city are the digits
// of one number: the building route appends to it, and the treasure route counts its digits and
// then overwrites it with this value. The dice routes share a set of key bits for each city, which
// rolls fill and the key reward replaces with a mark of its own.
constexpr int claimed = -1;

Record refusal() { return {{"isError", true}}; }

bool isOpen(const Account& account, int city) { return rules::isCity(city) && city <= account.cities(); }

// Counts from 1. Anything but an array, or a number out of range, gives a null record, so nested
// lookups can run through missing levels without a check at each.
const Record& nth(const Record& list, int number) {
    static const Record none;
    return list.is_array() && number >= 1 && number <= static_cast<int>(list.size()) ? list[number - 1] : none;
}

// So many, of kinds by chance. Gives how many there were of each.
std::array<int, rules::powerUpCount> grantPowerUps(Request& request, int count) {
    std::array<int, rules::powerUpCount> kinds{};
    for (int i = 0; i < count; ++i) ++kinds[request.server.random.whole(0, rules::powerUpCount - 1)];
    // The draws count kinds from 0, the account from 1.
    for (int kind = 1; kind <= rules::powerUpCount; ++kind) request.account().addPowerUps(kind, kinds[kind - 1]);
    return kinds;
}

// ---- buildings

// The first kind that the file names for this building, as the player's new total. Null when it names none.
Record grantBuildingReward(Request& request, int city, int building) {
    auto& account = request.account();
    const auto gift = [&](std::string_view kind) {
        return asWhole(nth(nth(field(field(request.server.cityBuilding, "buildingRewards"), kind), building), city));
    };
    if (gift("token") > 0) {
        account.addTokens(gift("token"));
        return {{"token", account.tokens()}};
    }
    if (gift("cash") > 0) {
        account.addCash(gift("cash"));
        return {{"cash", account.cash()}};
    }
    // The empty result is null, by which addCityBuildings knows to leave "rewards" out of its
    // reply.
    if (gift("powerUps") <= 0) return {};
    grantPowerUps(request, gift("powerUps"));
    return {{"powerup", gift("powerUps")}, {"powerUpsList", account.profile()["power_ups"]}};
}

Record addCityBuildings(Request& request) {
    auto& account = request.account();
    const int city = whole(request.body, "cityId"), building = whole(request.body, "bId");
    if (!isOpen(account, city) || !rules::isBuilding(building)) return refusal();
    Record &state = account.extended()["city_building"][city - 1], &items = account.profile()["collections"][city - 1];
    if (account.hasBuilt(city, building)) return refusal();

    const auto cost = [&](std::string_view kind, int otherwise) {
        // The fallback of -1 keeps a missing cost apart from a listed 0: a 0 makes the building
        // free, while a negative number brings in the default.
        const int asked = asWhole(nth(nth(field(field(request.server.cityBuilding, "requirements"), kind), building), city), -1);
        return asked >= 0 ? asked : otherwise;
    };
    const int cash = cost("cash", 2), needed = cost("collections", 5);
    // Both prices are checked before either is taken, so a refusal leaves the account as it was.
    if (account.cash() < cash || asWhole(items) < needed) return refusal();
    account.addCash(-cash);
    items = asWhole(items) - needed;
    // Appends the building as a decimal digit, in the order of building: 31 and then building 4
    // gives 314. This needs building numbers of one digit.
    state = asWhole(state) * 10 + building;

    Record reply{{"cityBuilding", state}, {"cash", account.cash()}, {"collections", items}};
    // The reply's own cash was read before this grant. With 10 cash, a cost of 2 and a gift of 5,
    // it says 8 and the rewards say 13.
    if (Record rewards = grantBuildingReward(request, city, building); !rewards.is_null()) reply["rewards"] = std::move(rewards);
    return reply;
}

int costOfBuildings(Request& request, int city) {
    int cost = 0;
    for (int building = 1; building <= rules::buildingCount; ++building)
        cost += asWhole(nth(nth(field(field(request.server.cityBuilding, "requirements"), "cash"), building), city));
    return cost;
}

worth::Prize treasureOf(Request& request, int city) {
    int draws = 0, cash = 0;
    // Starts at the first city because the cash of each builds on that of the one before. The
    // draws don't add up: only those of the last city reach the treasure.
    for (int each = 1; each <= city; ++each) {
        draws = std::max(0, asWhole(nth(field(request.server.cityBuilding, "treasureCount"), each), 5));
        cash = worth::treasureCash(costOfBuildings(request, each), cash, draws);
    }
    return worth::treasure(draws, cash);
}

Record cityCompTreasure(Request& request) {
    auto& account = request.account();
    const int city = whole(request.body, "cityId");
    if (!isOpen(account, city)) return Record::object();
    Record& state = account.extended()["city_building"][city - 1];
    // As each building adds one digit, the length tells how many stand: 314 means three.
    if (std::to_string(asWhole(state)).size() != rules::buildingCount) return Record::object();
    // Marked before anything is paid. The text "-1" has two characters, so a repeated request
    // fails the length check above as long as buildingCount isn't 2.
    state = claimed;

    const auto prize = treasureOf(request, city);
    account.addCash(prize.cash);
    account.addTokens(prize.tokens);
    // Here powerUpsList holds what was drawn of each kind, whereas a building's reward sends the
    // player's whole stock under that name.
    Record rewards{{"cash", prize.cash},
                   {"token", prize.tokens},
                   {"powerUps", prize.powerUps},
                   {"powerUpsList", grantPowerUps(request, prize.powerUps)}};
    rewards.update(putLooksOnSale(account, city));
    return {{"rewards", rewards}};
}

// ---- the dice board

Record keysByCity(Account& account) { return readRecord(text(account.extra(), "dice_keys")).value_or(Record::array()); }
// The list is a temporary and nth refers into it, so the number has to be taken within the same
// expression.
int keysOf(Account& account, int city) { return asWhole(nth(keysByCity(account), city)); }

void setKeys(Account& account, int city, int keys) {
    Record all = keysByCity(account);
    // A list that is too short grows, with nulls in the gap: setting city 3 in an empty one gives
    // two nulls and then the keys.
    all[city - 1] = keys;
    account.extra()["dice_keys"] = all.dump();
}

// What the tile pays, as an amount.
Record land(Request& request, int city, const rules::Tile& tile, int cashPaid) {
    auto& account = request.account();
    if (tile.keyNumber) {
        // Once the reward for all keys is taken, the mark must stay, or the keys could be gathered
        // and paid again. Before that, landing on a key already held changes nothing, since its
        // bit is merely set again.
        if (const int keys = keysOf(account, city); keys != rules::keysCollected)
            setKeys(account, city, keys | rules::keyBit(tile.keyNumber));
    }
    if (tile.keyNumber || tile.value == "home") return {{"name", tile.value}};
    const auto prize = worth::tile(tile.value, city, cashPaid, account.earnedTokens());
    account.addTokens(prize.tokens);
    account.addCash(prize.cash);
    if (prize.tokens) return {{"name", "token"}, {"value", prize.tokens}};
    if (prize.cash) return {{"name", "cash"}, {"value", prize.cash}};
    // Reached only when the tile gave neither tokens nor cash. All its power-ups are of one kind,
    // unlike those of grantPowerUps, which draws a kind for each.
    const int kind = request.server.random.whole(1, rules::powerUpCount);
    account.addPowerUps(kind, prize.powerUps);
    return {{"name", rules::powerUps[kind - 1]}, {"value", prize.powerUps}, {"powerUpID", kind}};
}

// The token's place is kept on the device.
Record diceReward(Request& request) {
    auto& account = request.account();
    const int city = whole(request.body, "cityID"), from = whole(request.body, "posID");
    // The position comes from the request, so it is checked before it leads to an index into the
    // tiles.
    if (!isOpen(account, city) || from < 1 || from > rules::tileCount) return refusal();
    const int cost = rules::rollCost(account.cities(), account.isVip(request.server.now()));
    if (account.cash() < cost) return refusal();
    account.addCash(-cost);

    // With 20 cash, a cost of 3 and a tile that pays 5, this says 17 and the reward names the 5
    // apart.
    Record reply{{"cash", account.cash()}}; // without what the tile pays
    const int face = request.server.random.whole(1, 6);
    reply["rewards"] = land(request, city, rules::tiles[rules::tileAfter(from, face) - 1], cost);
    reply["rewards"]["id"] = face;
    return reply;
}

Record diceAllKeyRewards(Request& request) {
    auto& account = request.account();
    const int city = whole(request.body, "cityID");
    if (!isOpen(account, city) || keysOf(account, city) != rules::allKeys) return refusal();
    // Replaces the full set of keys before the reward is given, so that asking again is refused.
    // Cities beyond boardCities are marked too, though they get only zeros.
    setKeys(account, city, rules::keysCollected);
    if (city > rules::boardCities) return {0, 0};
    // City 1 gives avatar 32 and frame 102, city 4 gives 35 and 105.
    const int avatar = 31 + city, frame = 101 + city;
    rules::addOnce(account.profile()["unlocked_avatar"], avatar);
    rules::addOnce(account.profile()["frames"], frame);
    return {avatar, frame};
}

} // namespace

void addCityRoutes(GameServer& server) {
    server.add("addCityBuildings", addCityBuildings);
    server.add("cityCompTreasure", cityCompTreasure, Record::object());
    server.add("diceReward", diceReward);
    server.add("diceAllKeyRewards", diceAllKeyRewards);
}

} // namespace server
