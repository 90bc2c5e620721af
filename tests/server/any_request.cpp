// Four players ask the server for anything, in any order, in good words and bad ones, over midnights and the week's end. It
// answers them all, and nobody gets a token for nothing. ANY_REQUEST="7 60000" plays seed 7 with so many requests: with
// sanitizers they take five minutes of a free core, and several times as long on a busy machine. Nothing is told until the end.
#include "base/log.h"
#include "rules/cities.h"
#include "rules/levels.h"
#include "rules/looks.h"
#include "rules/products.h"
#include "server/worth.h"
#include "tests/server/bare_client.h"

#include <gtest/gtest.h>
#include <map>
#include <sstream>

namespace {
// What the fields of a request may hold; without a value (null) they are left out.
const Record words = Record::parse(R"({
    "deviceId": ["one", "two", "three", "four"], "buildId": [2000], "username": ["Anna", "Berta", "anna", "x"],
    "loginType": ["f", "g", "a"], "access_token": ["test:anna", "test:berta"], "email": ["test:anna@a.example"],
    "replace": [null, null, true, false], "eventName": ["halloween"], "link": ["https://pellory.example"], "token": ["abc"],
    "cityId": [1, 1, 1, 2], "cityID": [1, 1, 1, 2], "bId": [1, 2, 3, 4, 5], "posID": [1, 7, 12], "pId": [1, 2, 40],
    "noOfCards": [1, 2, 4, 8], "active": [1, 2, 3], "id": [1, 2, 3, 4, 5, 6, 7, 8, 9, 10],
    "puzzle": [[3, 20, 70], true, false], "force": [0, 1, 2], "otherInfo": [{"nogames": 3}], "rType": ["e", "m", "h"],
    "allT": ["at", ""], "reward": [{"token": 2}, {"token": 5}, {"token": 10}], "pArr": [null, [], [0]],
    "creditsValue": [0, 5, 10, 17, 25, 50], "cashValue": [0, 300, 500, 600, 1000], "powerUpValue": [0, 1, 2],
    "powerupArr": [[1, 1, 1, 1, 1, 1, 1, 1, 1, 1]], "VIPPowerUps": [null, []], "rewardClaimed": [null, 0, 1],
    "paid": [null, true, false],
    "purchaseName": ["token", "cash", "powerup", "daub_alert", "auto_daub", "avatar", "frame", "dauber"],
    "purchaseId": [2, 31, 101, "e1_a1", "p_f1"], "avatarId": [1, 2], "flagId": [1, 99], "frameId": [1, 2],
    "type": ["extraPowerup", "double"], "rewardName": ["auto_daub", "daub_alert"], "video": [1, 2, 3, 4, 5],
    "productId": ["daily_spin1", "premium_spin", "vip_premium", "unlock_8_cards", "card8_1", "daily_tournament"],
    "cArr": [{"cominationString": "13"}, {"cominationString": "55"}, {"cominationString": "42"}], "frm": [1, 9], "to": [8, 16]
})");
const Record nonsense = Record::parse(R"([
    null, true, -1, 0, 0.5, 1e300, -2147483648, 9007199254740993, "", "-3", "1e9", "\u0000",
    [], {}, [[-1, null], {}], {"token": -5}, [1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12]
])");

// The requests that may bring tokens which nobody had before, and how many: each time, or in a day all together.
struct Source {
    std::string_view route;
    int most;
    bool inADay = false;
};
constexpr int treasureOf(int city) { return server::worth::treasure(rules::cities[city - 1].treasure, 0).tokens; }
constexpr int newcomer = server::worth::newcomer.tokens + treasureOf(1);
constexpr int goldenSpin = 500;                                                           // the best one
constexpr int gameOfEight = rules::priceOfCards(rules::roomCost(rules::cityCount), 3, 8); // in whose place its price may come
constexpr Source sources[]{
    {"auth", newcomer + gameOfEight}, // the account that gives its progress away begins anew
    {"entry", gameOfEight},           // to which a guest's purchases follow
    {"verifyPurchase", 5000},
    {"addCityBuildings", 60},
    {"diceReward", 14},
    {"combineEvents", 60},
    {"claimReward", 150},
    {"loginBonusReward", server::worth::signInTokens, true},
    {"freePurchase", rules::freeTokens, true},
    {"updateCCB", 250, true},
    {"dailyQuestReward", 300, true},
};

int treasuresOf(const server::Account& account) { // that its open cities still hold
    int tokens = 0;
    for (int city = 1; city <= account.cities(); ++city)
        if (asWhole(field(field(account.data, "extdProfileDetails"), "city_building")[city - 1]) >= 0) tokens += treasureOf(city);
    return tokens;
}

// All that an account has, or will have: what waits for its player counts as well.
int tokensOf(const server::Account& account) {
    const Record &data = account.data, &own = field(data, "server"), &extended = field(data, "extdProfileDetails");
    return account.tokens() + whole(own, "unplayed") + whole(field(own, "cards"), "cost") + sumOf(field(data, "refunds")) +
           whole(own, "goldenSpins") * goldenSpin + whole(field(own, "leagueReward"), "tokens") +
           whole(field(data, "winningReward"), "token") + whole(field(extended, "manual_reward"), "t") +
           asWhole(field(field(extended, "quest_info"), "reward")[0]) + treasuresOf(account);
}

// Looks keep the worth of the cash that they have cost.
int cashAndLooks(const server::Account& account) {
    size_t looks = 0;
    for (const auto& kind : {rules::avatars, rules::frames, rules::daubers})
        looks += field(field(account.data, "profileData"), kind.owned).size() +
                 field(field(field(account.data, "extdProfileDetails"), "event_reward"), kind.letter).size();
    return account.cash() + rules::lookPrice * static_cast<int>(looks);
}

int lowest(const Record& counts) {
    if (!counts.is_array()) return asWhole(counts);
    int least = 0;
    for (const Record& count : counts) least = std::min(least, asWhole(count));
    return least;
}

struct Asker : BareClient {
    using BareClient::BareClient;
    bool hearsOf(const std::string& route, const Record& body) { // false: the server has closed the line
        tell(route, body);
        std::optional<Record> reply;
        server.until([&] { return (reply = hear()) || dismissed; });
        if (dismissed) return false;
        const Record account = MessageCompressor::decode(*reply);
        if (account.contains("hash")) uid = text(account, "uid"); // a sign-in may lead to another one
        return true;
    }
};

class Crowd {
public:
    explicit Crowd(uint64_t seed) : random(seed) { // some have played for long, the others can pay for nothing
        for (const Record& device : words["deviceId"]) {
            players.push_back(std::make_unique<Asker>(server, asText(device)));
            auto& account = players.back()->account();
            if (random.chance(0.5)) hasPlayedForLong(account);
            else account.addCash(-account.cash());
            for (const char* kind : {"a", "f", "d"}) account.extended()["reward_unlock"][kind] = words["purchaseId"];
            ++server.utc; // no two accounts begin at the same moment
        }
    }

    void askForAnything() {
        letTimePass();
        auto& player = oneOf(players);
        const auto asker = accounts[player->uid] = server->accounts.find(player->uid);
        const auto route = nextRoute(*player);
        const Record body = nextBody(*player, route);
        SCOPED_TRACE(fmt::format("{} {}", route, writeRecord(body)));
        const auto progress = text(player->account().profile(), "began", player->uid);
        const bool roundEnds = std::ranges::any_of(players, [&](auto& one) { return hasPlayed(*one); });
        const int before = countTokens(), worth = cashAndLooks(*asker);
        const bool stays = player->hearsOf(route, body);
        if (const int more = countTokens() - before; more > 0 && !roundEnds) expectSource(route, progress, more);
        if (route == "unlockRewardGenrator" && !roundEnds) EXPECT_EQ(cashAndLooks(*asker), worth);
        if (!stays) player = std::make_unique<Asker>(server, asText(oneOf(words["deviceId"])));
    }

private:
    template <class List> std::ranges::range_reference_t<List&> oneOf(List& list) {
        return list[static_cast<size_t>(random.whole(0, static_cast<int>(list.size()) - 1))];
    }

    // So that there is something to build, to mix and to collect.
    static void hasPlayedForLong(server::Account& account) {
        account.profile().update({{"coins", 100'000}, {"level", 60}, {"experience", rules::experience[59]}, {"cities", 3}});
        account.profile()["collections"][0] = 200;
        account.extended()["city_building"][0] = 1234; // one is missing
        account.extended().update({{"event_req", {20, 20, 20, 20, 20}}, {"puzzle_info", "4,0,0,3"}});
        account.own()["pictures"] = {1, 2, 3};
    }

    int countTokens() {
        int all = 0;
        for (const auto& [uid, account] : accounts) {
            if (whole(account->tournament(), "timerId") != server->now().day()) // what yesterday has earned isn't new
                server->accounts.change([&] { server->refreshDay(*server->accounts.find(uid)); });
            all += tokensOf(*account);
            for (const char* balance : {"credits", "coins", "power_ups", "collections", "experience"})
                EXPECT_GE(lowest(account->profile()[balance]), 0) << balance;
        }
        return all;
    }

    void expectSource(const std::string& route, const std::string& progress, int more) {
        const auto source = std::ranges::find(sources, route, &Source::route);
        if (source == std::end(sources)) {
            ADD_FAILURE() << more << " tokens from nowhere";
            return;
        }
        if (source->inADay) more = gained[{route, progress, server->now().day()}] += more;
        EXPECT_LE(more, source->most);
    }

    void letTimePass() {
        constexpr int aWhile = 10;
        server.utc += 0.01; // no two accounts begin at the same moment
        server->poll();
        if (!random.chance(0.1)) return;
        for (auto& player : players) player->beat();
        if (random.chance(0.1)) server.utc += static_cast<double>(server->now().msToEndOfDay()) / 1000 - aWhile / 2;
        server.pass(random.whole(1, aWhile));
    }

    server::Round* roundOf(const Asker& player) {
        auto* room = server->roomOf(player.uid);
        return room && room->seatOf(player.uid) ? room->running() : nullptr;
    }
    bool hasPlayed(const Asker& player) { // his results may come with any request
        auto* round = roundOf(player);
        return round && round->over(*round->seat(player.uid));
    }

    std::string nextRoute(const Asker& player) {
        constexpr std::array choosing{"getCard", "getTournamentCard"};
        constexpr std::array playing{"activate", "activate", "activate", "activate", "checkBingo", "activatePowerUp"};
        const auto* room = server->roomOf(player.uid);
        if (!room || random.chance(0.2)) return oneOf(routes);
        return roundOf(player) ? oneOf(playing) : room->hasCards(player.uid) ? oneOf(routes) : oneOf(choosing);
    }

    Record nextBody(Asker& player, const std::string& route) {
        const double complete = oneOf(likelihoods), bent = 1 - oneOf(likelihoods);
        Record body = Record::object();
        const auto say = [&](const std::string& key, const Record& value) {
            if (!value.is_null() && random.chance(complete)) body[key] = random.chance(bent) ? oneOf(nonsense) : value;
        };
        for (const auto& [key, values] : words.items()) say(key, oneOf(values));
        int card = 0, number = random.whole(1, rules::balls);
        auto* round = roundOf(player);
        if (round) { // what there is to daub
            const auto& cards = round->seat(player.uid)->cards;
            card = random.whole(0, static_cast<int>(cards.size()) - 1);
            for (const int ball : round->soFar())
                if (const auto& held = cards[static_cast<size_t>(card)]; held.place(ball) >= 0 && !held.isMarked(ball))
                    number = ball;
        }
        say("gid", round ? round->gid : "");
        say("cardId", card);
        say("number", number);
        say("weekId", server->now().week());
        say("compTask", whole(field(player.account().extended(), "quest_info"), "compTask") + 1);
        auto& other = *oneOf(players);
        say("hostId", other.uid);
        say("hash", text(other.account().data, "hash"));
        const Record product = random.chance(0.5) ? Record(oneOf(rules::products).id) : oneOf(words["productId"]);
        const Record paid{{"productId", product}, {"orderId", random.whole(1, 1000)}};
        say("receipt", {{"buyer", other.uid}, {"receipt", writeRecord(paid)}});
        const bool coded = route == "entry" || route == "auth" || route == "updateUsername";
        return random.chance(0.01) ? oneOf(nonsense) : coded ? MessageCompressor::encode(body) : body;
    }

    static constexpr std::array likelihoods{1.0, 0.9, 0.5};
    LoneServer server;
    Random random;
    const std::vector<std::string> routes = routesOf(server);
    std::vector<std::unique_ptr<Asker>> players;
    std::map<std::string, std::shared_ptr<server::Account>> accounts; // by uid: all that anybody has had
    std::map<std::tuple<std::string, std::string, int>, int> gained;  // by route, progress and day
};
} // namespace

TEST(AnyRequest, ends_well_and_brings_no_token_from_nowhere) {
    uint64_t seed = 1;
    int requests = 1000;
    if (const char* wanted = std::getenv("ANY_REQUEST")) std::istringstream(wanted) >> seed >> requests;
    const auto before = setLogListener([&](std::string_view line) {
        if (line.find(" failed: ") != line.npos) ADD_FAILURE() << line;
    });
    Crowd crowd(seed);
    for (int i = 0; i < requests && !HasFailure(); ++i) crowd.askForAnything();
    setLogListener(before);
}
