// What company is worth to the players of one city, on the real server. Everybody plays round after round: three as a newcomer,
// nine as somebody who knows the game, and then another takes his place. Every eighth has a friend, with whom he talks between
// the rounds; the two press PLAY within 15 seconds. Waits count from PLAY to the start of the round, and times are seconds.
#include "rules/levels.h"
#include "rules/power_ups.h"
#include "tests/server/regular.h"

#include <benchmark/benchmark.h>

namespace {
constexpr int firstRounds = 3;

struct Habit {
    int cards;
    double attention; // the part of what there is to tap that he finds within a second
};
struct Life {
    std::vector<Habit> habits; // the first is a newcomer's, and the others take turns
    int rounds;
};

// What all of them have seen.
struct Diary {
    std::vector<double> waits, rounds;
    int newcomers = 0, luckless = 0, lucklessThrice = 0;
    int known = 0, bingos = 0, tokens = 0, cash = 0; // in rounds of those who know the game
    std::vector<double> dry;                         // the longest row of rounds without a bingo in each life
};

class Guest : public Regular {
public:
    Guest(LoneServer& server, int number, const Life& life, Diary& diary)
        : Regular(server, true, fmt::format("phone {}", number)), life(life), diary(diary), lives(number),
          played(number % life.rounds) {
        account().profile().update({{"level", 60}, {"experience", rules::experience[59]}}); // the next one is far
        account().own()["created"] = 0;                                                     // and power-ups cost something
        account().own()["rounds"] = played;
        ready = server.utc + random().fraction() * 60;
    }

    void live() { // for a second
        hear();
        if (static_cast<int>(server.utc) % 10 == 0) beat();
        const auto heard = std::exchange(pushes, {});
        if (isHome() && !stays) pressPlay();
        if (!room) return;
        if (auto* seat = room->seatOf(uid)) return sit(*seat);
        if (began) return goHome();
        if (!cards && server.utc >= ready) choose();
        if (!cards && std::ranges::count(heard, Record{{"count", 1}})) join(); // as the game does
    }
    bool isHome() const { return !room && server.utc >= ready; }

    double ready;                          // for the next step
    bool hasFriend = false, stays = false; // at home, until the friend is back too
    std::string gid;                       // of the last round

private:
    Random& random() { return server->random; }
    const Habit& habit() const {
        const size_t others = life.habits.size() - 1;
        return life.habits[played < firstRounds ? 0 : 1 + static_cast<size_t>(lives) % others];
    }

    void pressPlay() {
        pressed = server.utc;
        stays = hasFriend;
        ask("leaveRoom");
        join();
        ready = server.utc + 3 + random().fraction() * 9;
    }
    void join() {
        ask("joinRoom", {{"cityId", 1}});
        room = server->roomOf(uid);
    }
    void choose() {
        constexpr int tokens = 200, powerUps = 5; // of each kind, as after any other round
        account().addTokens(tokens - account().tokens());
        for (int kind = 1; kind <= rules::powerUpCount; ++kind) account().addPowerUps(kind, powerUps - account().powerUps(kind));
        tokensBefore = account().tokens();
        cashBefore = account().cash();
        cards = takeCards("getCard", {{"cityId", 1}, {"noOfCards", habit().cards}});
    }

    void sit(server::Seat& seat) {
        if (!began) diary.waits.push_back((began = server.utc) - pressed), gid = room->running()->gid;
        tap(*room, seat, habit().attention);
        bingos = static_cast<int>(seat.places.size());
    }

    void goHome() {
        diary.rounds.push_back(server.utc - began);
        dry = bingos ? 0 : dry + 1;
        longestDry = std::max(longestDry, dry);
        if (played < firstRounds) {
            diary.newcomers += played == 0;
            diary.luckless += played == 0 && !bingos;
            diary.lucklessThrice += played == firstRounds - 1 && dry >= firstRounds;
        } else {
            ++diary.known;
            diary.bingos += bingos;
            diary.tokens += account().tokens() - tokensBefore;
            diary.cash += account().cash() - cashBefore;
        }
        if (++played == life.rounds) {
            diary.dry.push_back(std::exchange(longestDry, 0));
            played = dry = 0;
            ++lives;
            account().own().update({{"rounds", 0}, {"dry", 0}});
        }
        room = nullptr;
        cards = false;
        began = 0;
        ready = server.utc + 10 + random().fraction() * 20; // the results, and a look at the city
    }

    const Life& life;
    Diary& diary;
    server::Room* room = nullptr;
    double pressed = 0, began = 0;
    bool cards = false;
    int lives, played, bingos = 0, dry = 0, longestDry = 0, tokensBefore = 0, cashBefore = 0;
};

struct Friends {
    Guest &anna, &ben;
    int rounds = 0, together = 0;

    void talk(Random& random, double now) { // once both are back
        if (!anna.isHome() || !ben.isHome()) return;
        if (!anna.gid.empty()) ++rounds, together += anna.gid == ben.gid;
        (random.chance(0.5) ? anna : ben).ready = now + 15 * random.fraction();
        anna.stays = ben.stays = false;
    }
};

// The value that this part of all stays below.
double most(std::vector<double> values, double part) {
    if (values.empty()) return 0;
    std::ranges::sort(values);
    return values[static_cast<size_t>(part * static_cast<double>(values.size() - 1))];
}

struct City {
    City(size_t people, Life ways) : life(std::move(ways)) {
        for (size_t i = 0; i < people; ++i) guests.emplace_back(server, static_cast<int>(i), life, diary);
        for (size_t i = 0; i + 1 < people; i += 16) {
            friends.push_back({guests[i], guests[i + 1]});
            for (auto* guest : {&guests[i], &guests[i + 1]}) guest->hasFriend = guest->stays = true;
        }
    }
    void live(int hours) {
        for (int second = 0; second < hours * 3600; ++second) {
            server.pass(1);
            for (auto& pair : friends) pair.talk(server->random, server.utc);
            for (auto& guest : guests) guest.live();
        }
    }
    LoneServer server;
    const Life life;
    Diary diary;
    std::deque<Guest> guests;
    std::vector<Friends> friends;
};

void company(benchmark::State& state) {
    const auto people = state.range(0);
    City city(static_cast<size_t>(people), {.habits = {{1, 0.3}, {1, 0.5}, {2, 0.5}, {4, 0.5}}, .rounds = 12});
    for (auto _ : state) city.live(static_cast<int>(std::max<int64_t>(1, 100 / people)));
    const auto& diary = city.diary;
    const auto add = [&](const char* name, double value) { state.counters[name] = value; };
    add("wait", most(diary.waits, 0.5));
    add("longest_wait", most(diary.waits, 1));
    add("round", most(diary.rounds, 0.5));
    add("longest_round", most(diary.rounds, 1));
    add("newcomers_without_a_bingo", 1.0 * diary.luckless / diary.newcomers);
    add("also_in_three_rounds", 1.0 * diary.lucklessThrice / diary.newcomers);
    add("bingos", 1.0 * diary.bingos / diary.known);
    add("tokens", 1.0 * diary.tokens / diary.known);
    add("cash", 1.0 * diary.cash / diary.known);
    int rounds = 0, together = 0;
    for (const auto& pair : city.friends) rounds += pair.rounds, together += pair.together;
    if (rounds) add("friends_meet", 1.0 * together / rounds);
}
BENCHMARK(company)->Arg(1)->Arg(2)->Arg(5)->Arg(24)->Arg(60)->Arg(300)->Unit(benchmark::kSecond)->Iterations(1);

// Who plays one card with little attention: the longest row of rounds without a bingo among his first hundred.
void unlucky(benchmark::State& state) {
    const auto people = state.range(0);
    City city(static_cast<size_t>(people), {.habits = {{1, 0.1}, {1, 0.1}}, .rounds = 100});
    for (auto _ : state) city.live(static_cast<int>(400 / people + 8));
    const auto& dry = city.diary.dry;
    const auto tenOrMore = std::ranges::count_if(dry, [](double rounds) { return rounds >= 10; });
    state.counters["half"] = most(dry, 0.5);
    state.counters["ten_or_more"] = dry.empty() ? 0 : static_cast<double>(tenOrMore) / static_cast<double>(dry.size());
    state.counters["worst"] = most(dry, 1);
}
BENCHMARK(unlucky)->Arg(1)->Arg(24)->Unit(benchmark::kSecond)->Iterations(1);
} // namespace
