// How long the cities take, on the real server. A line a city tells the rounds until its buildings stand and its treasure is
// taken, for a player with four cards of the highest open stake, and how many more he then needs for the next city's level.
// The last line is a player who comes every day, pays for his own cards and plays the tournament too.
#include "server/tournament.h"
#include "tests/bench/seed.h"
#include "tests/server/regular.h"

#include <benchmark/benchmark.h>

namespace {
constexpr int cards = 4;

struct Way { // the same player goes on from city to city
    LoneServer server;
    Regular player{server, false};
    int city = 0, rounds = 0, waiting = 0;

    void next() {
        ++city;
        rounds = waiting = 0;
        for (; !player.isComplete(city); ++rounds) play();
        for (; city < rules::cityCount && player.account().cities() == city; ++waiting) play();
    }
    void play() {
        auto& account = player.account();
        account.addTokens(std::max(0, 100 - account.tokens())); // they are no matter here
        player.playRound(city, cards, player.highestTier());
        player.build(city);
    }
};

void city(benchmark::State& state) {
    static auto way = std::make_unique<Way>();
    if (way->city >= state.range(0)) way = std::make_unique<Way>();
    for (auto _ : state)
        while (way->city < state.range(0)) way->next();
    state.counters["rounds"] = way->rounds;
    state.counters["to_next_level"] = way->waiting;
    state.SetLabel(std::string(rules::cities[static_cast<size_t>(way->city - 1)].name));
}
BENCHMARK(city)->DenseRange(1, rules::cityCount)->Unit(benchmark::kSecond)->Iterations(1);

// Seventeen rounds a day, five of them in the tournament.
void everyDay(benchmark::State& state) {
    LoneServer server;
    server.settings.packs = "build/packs"; // with the wheel's prizes
    server.seed = static_cast<uint64_t>(chosenSeed());
    server.start();
    Regular player(server);
    int days = 0, wins = 0, complete = 0;
    for (auto _ : state)
        for (; days < 150 && complete < rules::cityCount; ++days) {
            server.utc += server::Calendar{server.utc}.msToEndOfDay() / 1000 + 28'800;
            wins += whole(player.ask("getWinningReward"), "token") >= 100;
            for (const char* waiting : {"collectDTRewards", "collectWCRewards", "dailySpinner"}) player.ask(waiting);
            for (const char* gift : {"VIPPowerUps", "rewardClaimed"})
                player.ask("updateCCB", {{gift, 0}}); // the reward, and its spin
            int rounds = 17;
            while (player.playTournamentRound(cards)) --rounds;
            for (; rounds > 0; --rounds) {
                const int city = std::min(complete + 1, player.account().cities());
                for (int tier = player.highestTier(); tier > 0 && !player.playRound(city, cards, tier); --tier) continue;
                player.build(city);
                while (complete < rules::cityCount && player.isComplete(complete + 1)) ++complete;
            }
        }
    state.counters["days"] = days;
    state.counters["cities"] = complete;
    state.counters["tournaments_won"] = wins;
    state.counters["tokens"] = player.account().tokens();
}
BENCHMARK(everyDay)->Unit(benchmark::kSecond)->Iterations(1);

// What each day gives: the reward and its spin, and three tasks.
void takeGifts(LoneServer& server, Regular& player) {
    for (const char* waiting : {"collectDTRewards", "collectWCRewards", "dailySpinner"}) player.ask(waiting);
    for (const char* gift : {"VIPPowerUps", "rewardClaimed"}) player.ask("updateCCB", {{gift, 0}}); // the reward, and the spin
    const int week = server->now().week();
    player.ask("resetQuestData", {{"weekId", week}});
    for (const char* difficulty : {"e", "m", "h"}) {
        const int done = whole(player.account().extended()["quest_info"], "compTask");
        player.ask("dailyQuestReward",
                   {{"weekId", week}, {"compTask", done + 1}, {"rType", difficulty}, {"allT", *difficulty == 'h' ? "at" : ""}});
    }
    player.ask("clearQuestReward");
}

// Somebody who plays so many cards well, eighteen rounds a day, five of them in the tournament, and takes each gift: whether
// tokens run out or pile up in sixty days.
void purse(benchmark::State& state) {
    const int cards = static_cast<int>(state.range(0));
    LoneServer server;
    server.settings.packs = "build/packs"; // with the wheels' prizes
    server.seed = static_cast<uint64_t>(chosenSeed());
    server.start();
    Regular player(server);
    int refused = 0, complete = 0;
    for (auto _ : state)
        for (int day = 1; day <= 60; ++day) {
            server.utc += server::Calendar{server.utc}.msToEndOfDay() / 1000 + 28'800;
            takeGifts(server, player);
            int rounds = 18;
            while (player.playTournamentRound(cards)) --rounds;
            for (; rounds > 0; --rounds) {
                const int city = std::min(complete + 1, player.account().cities());
                refused += !player.playRound(city, cards, 1);
                player.build(city);
                while (complete < rules::cityCount && player.isComplete(complete + 1)) ++complete;
            }
            if (day % 20 == 0) state.counters[fmt::format("tokens_{}", day)] = player.account().tokens();
        }
    state.counters["refused"] = refused;
}
BENCHMARK(purse)->Arg(2)->Arg(4)->Unit(benchmark::kSecond)->Iterations(1);
} // namespace
