// What chance of the tournament's tokens somebody has, on the real server. Some people of one habit play their sets of five
// rounds on many days, each at a table of his own or all at one. Alone: how often one of them would be among the first three if
// he were the day's only person. Together: how often he was.
#include "rules/levels.h"
#include "rules/power_ups.h"
#include "tests/server/regular.h"

#include <benchmark/benchmark.h>

namespace {
struct Habit {
    int cards;
    double attention; // the part of what there is to tap that he finds within a second
    int powerUps = 0; // that he holds when a round begins
    int sets = 1;
    int roundsBefore = 100; // in his life
};

class Entrant : public Regular {
public:
    Entrant(LoneServer& server, int number, const Habit& habit)
        : Regular(server, true, fmt::format("phone {}", number)), habit(habit) {
        account().profile().update({{"level", 60}, {"experience", rules::experience[59]}}); // the next one is far
        account().own()["created"] = 0;                                                     // and power-ups cost something
    }

    void beginDay() {
        account().data["winningReward"] = 0;
        account().tournament()["gameMode"] = std::vector<int>(static_cast<size_t>(habit.sets), 1);
        account().own()["rounds"] = habit.roundsBefore;
    }
    void choose() {
        ask("leaveTournament");
        ask("playTournament");
        for (int kind = 1; kind <= rules::powerUpCount; ++kind) account().addPowerUps(kind, -account().powerUps(kind));
        for (int i = 0; i < habit.powerUps; ++i) account().addPowerUps(server->random.whole(1, rules::powerUpCount), 1);
        ask("getTournamentCard", {{"noOfCards", habit.cards}});
        room = server->roomOf(uid);
    }
    void start() { room->startNow(); }
    bool plays() { // for a second
        beat();
        hear();
        pushes.clear();
        if (auto* seat = room->seatOf(uid)) tap(*room, *seat, habit.attention);
        return server->roomOf(uid) == room;
    }

private:
    const Habit& habit;
    server::Room* room = nullptr;
};

// Of so many days, on how many this score is better than the third of the simulated players.
double partOfDays(const server::Score& score) {
    constexpr int days = 300;
    int won = 0;
    for (int day = 0; day < days; ++day)
        won += std::ranges::count_if(server::rivals(), [&](auto& rival) {
                   return rival.tournamentScore(day).points >= score.points; // as often earlier as later, but seldom equal
               }) < 3;
    return 1.0 * won / days;
}

void tournament(benchmark::State& state, Habit habit, int people, int atATable) {
    const int days = 400 / people;
    LoneServer server;
    std::deque<Entrant> entrants;
    for (int i = 0; i < people; ++i) entrants.emplace_back(server, i, habit);
    double alone = 0, together = 0;
    std::vector<int> scores;
    for (auto _ : state)
        for (int day = 0; day < days; ++day) {
            for (auto& entrant : entrants) entrant.beginDay();
            for (int round = 0; round < 5 * habit.sets; ++round) {
                for (int i = 0; i < people; ++i) {
                    entrants[static_cast<size_t>(i)].choose();
                    if (i % atATable == atATable - 1) entrants[static_cast<size_t>(i)].start();
                }
                for (bool playing = true; std::exchange(playing, false);) {
                    server.pass(1);
                    for (auto& entrant : entrants) playing |= entrant.plays();
                }
            }
            server.utc += server::Calendar{server.utc}.msToEndOfDay() / 1000 + 28'800;
            for (auto& entrant : entrants) {
                const auto won = entrant.ask("getWinningReward");
                scores.push_back(whole(won, "score"));
                alone += partOfDays({"", scores.back()});
                together += whole(won, "token") > 0;
            }
        }
    std::ranges::sort(scores);
    state.counters["score"] = scores[scores.size() / 2];
    state.counters["alone"] = alone / people / days;
    state.counters["together"] = together / people / days;
}
#define PEOPLE(name, people, atATable, ...)                                                                                      \
    BENCHMARK_CAPTURE(tournament, name, {__VA_ARGS__}, people, atATable)->Unit(benchmark::kSecond)->Iterations(1)
PEOPLE(one_card, 20, 1, 1, 0.5);
PEOPLE(two_cards, 20, 1, 2, 0.5);
PEOPLE(four_cards, 20, 1, 4, 0.5);
PEOPLE(four_cards_and_two_power_ups, 20, 1, 4, 0.5, 2);
PEOPLE(four_cards_and_four_power_ups, 20, 1, 4, 0.5, 4);
PEOPLE(four_cards_in_two_sets, 20, 1, 4, 0.5, 0, 2);
PEOPLE(newcomers, 20, 1, 2, 0.3, 0, 1, 1);
PEOPLE(two_people, 2, 1, 4, 0.5);
PEOPLE(five_people, 5, 1, 4, 0.5);
PEOPLE(five_at_one_table, 5, 5, 4, 0.5);
PEOPLE(twenty_at_one_table, 20, 20, 4, 0.5);
} // namespace
