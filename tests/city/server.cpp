// What the server allows in the cities, whatever a client asks.
#include "game/connection/connection.h"
#include "tests/city/builder.h"

#include <gtest/gtest.h>

namespace {
// Sends a request past the game's screens, then keeps the game running until the reply is in. The
// callback writes to a local variable, so the function must not return before it has been called.
Record ask(Player& player, const std::string& route, const Record& body) {
    std::optional<Record> answer;
    connection().request("connector.entryHandler." + route, body, [&](const Record& reply) { answer = reply; });
    player.until([&] { return answer.has_value(); });
    return *answer;
}
} // namespace

TEST(CityServer, refuses_without_changing_anything) {
    Builder player({.city = 2, .built = 1, .cash = 3250, .items = 1});
    player.account().profile()["collections"][2] = 50;
    // A copy of the whole account, so that a refusal that changed anything at all would be
    // noticed.
    const Record before = player.account().data;
    // Each entry breaks one rule: a building that stands, a locked city, a number out of range, a
    // value of the wrong type, a treasure that is not complete.
    const std::pair<std::string, Record> refused[]{
        {"addCityBuildings", {{"cityId", 2}, {"bId", 1}}}, // it stands
        {"addCityBuildings", {{"cityId", 2}, {"bId", 3}}}, // too few items
        {"addCityBuildings", {{"cityId", 3}, {"bId", 1}}}, // locked
        {"addCityBuildings", {{"cityId", 2}, {"bId", 6}}},
        {"addCityBuildings", {{"cityId", "x"}}},
        {"cityCompTreasure", {{"cityId", 2}}},
        {"cityCompTreasure", {{"cityId", -4}}},
        {"diceReward", {{"cityID", 2}, {"posID", 17}}},
        {"diceReward", {{"cityID", 3}, {"posID", 1}}},
        {"diceAllKeyRewards", {{"cityID", 2}}},
    };
    for (const auto& [route, body] : refused) {
        EXPECT_TRUE(isFailure(ask(player, route, body))) << route << body;
        EXPECT_EQ(player.account().data, before) << route << body;
    }
    // The roll costs 400 of the 3250, although the request claims to come from a VIP.
    EXPECT_EQ(ask(player, "diceReward", {{"cityID", 2}, {"posID", 1}, {"isVIP", true}})["cash"], 2850) << "it knows its VIPs";
}

TEST(CityServer, charges_and_grants_from_the_file_that_it_serves) {
    // Building 1 is the one missing, and 76 cash is one short of the price set below.
    Builder player({.built = 2345, .cash = 76, .items = 9});
    // A reference, so the changes reach the file that the server reads its prices and rewards
    // from.
    auto& file = player.server().cityBuilding;
    file["requirements"]["cash"][0][0] = 77;
    file["requirements"]["collections"][0][0] = 4;
    file["buildingRewards"]["token"][0][0] = 11;
    file["treasureCount"][0] = 2;
    const Record building{{"cityId", 1}, {"bId", 1}}, city{{"cityId", 1}};
    EXPECT_TRUE(isFailure(ask(player, "addCityBuildings", building)));
    player.account().addCash(1);
    // The new building's digit is appended to 2345, the 77 cash are used up, and 4 of the 9 items
    // are gone.
    EXPECT_EQ(ask(player, "addCityBuildings", building),
              (Record{{"cityBuilding", 23451}, {"cash", 0}, {"collections", 5}, {"rewards", {{"token", 61}}}}));
    // A fifth of 4577 is 915.4, which goes up to the next 50.
    EXPECT_EQ(ask(player, "cityCompTreasure", city)["rewards"]["cash"], 950) << "a fifth of the buildings' 4577";
    // A second claim is answered with an empty record, not with a failure, and pays nothing: the
    // last line still finds 950.
    EXPECT_EQ(ask(player, "cityCompTreasure", city), Record::object()) << "once";
    EXPECT_TRUE(isFailure(ask(player, "addCityBuildings", building)));
    EXPECT_EQ(player.account().cash(), 950);
}
