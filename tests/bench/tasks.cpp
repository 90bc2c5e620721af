// Whether the daily tasks fit how much somebody plays: players of so many minutes a day, each for a month, on the real server.
// The first line of each pair tells of those who play as always, the second of those who go for what is asked.
#include "game/state/player.h"
#include "tests/server/regular.h"

#include <benchmark/benchmark.h>

namespace {
// Lets simulated players live thirty days on a server of their own and counts the days on which
// all daily tasks were done. For each day, begin() collects rewards and draws the tasks, rounds
// are played until the minutes are used up, and the progress is read at the end. The account on
// the server and the client's state in me are separate: look() copies the first into the second,
// and count() reports to me what was done. Time is the server's utc, which jumps from one day to
// the next.
struct Habit {
    int cards;
    double attention; // the part of what there is to tap that he finds within a second
};
// Dealt out by number modulo five. The groups of 45, 15 and 5 people are all multiples of five, so
// each habit is equally frequent in them.
constexpr std::array habits = std::to_array<Habit>({{1, 0.3}, {1, 0.5}, {2, 0.3}, {2, 0.5}, {4, 0.5}});

// Joins two halves of one player: Regular acts on the server, while me is the client's state,
// which keeps the daily tasks.
class Neighbour : public Regular {
public:
    // The random numbers follow from the person's number alone, so the same person draws from the
    // same seed whether he goes for the tasks or not.
    Neighbour(LoneServer& server, size_t number, bool goesForIt)
        : Regular(server), habit(habits[number % habits.size()]), goesForIt(goesForIt), random(number + 1) {
        clock.setZone(0);
        me.enterAccount(uid, account().profile());
    }

    // Returns whether all tasks are done when the time is up. Ten minutes are 600 seconds; a round
    // of 150 takes 195 of them with the pause, which leaves 405. No round begins with a minute or
    // less to go, but the last one may overrun.
    bool finishesTasks(int minutes) { // in a day
        begin();
        constexpr int aMinute = 60, between = 45; // seconds: results, a look at the city, and the wait for the next round
        for (double left = minutes * aMinute; left > aMinute;) {
            const double before = server.utc;
            // A tournament round is tried only if a task asks for one. If it can't be played, an
            // ordinary round takes its place.
            if (!isAsked(DailyQuest::tournamentRound) || !playTournamentRound(habit.cards)) {
                // Whoever can't play with so many cards tries half: 4, 2, 1, then 0, which ends
                // the day.
                int cards = isAsked(DailyQuest::shadowItem) ? 4 : habit.cards;
                while (cards && !playRound(account().cities(), cards, 1)) cards /= 2;
                if (!cards) break;
            }
            left -= server.utc - before + between;
            buildAll();
        }
        return std::ranges::all_of(me.getDailyProgress(), &Quests::Progress::done);
    }

protected:
    void play(server::Room& room) override {
        room.startNow();
        server.pass(1);
        // A copy, renewed each second after the taps: the counts below need the seat when
        // room.running() no longer gives a round.
        server::Seat seat;
        for (; auto* round = room.running(); server.pass(1)) {
            if (const int kind = tap(room, *round->seat(uid), habit.attention)) me.countPowerUp(kind);
            seat = *round->seat(uid);
            beat();
        }
        pushes.clear();
        count(room.tournament ? DailyQuest::tournamentRound : DailyQuest::round);
        if (!room.tournament) count(DailyQuest::card, static_cast<int>(seat.cards.size()));
        count(DailyQuest::chest, static_cast<int>(seat.chests.size()));
        count(DailyQuest::daub, daubsOf(seat));
        count(DailyQuest::bingo, static_cast<int>(seat.places.size()));
        count(DailyQuest::shadowItem, seat.shadowCards);
    }

private:
    // The client's state takes one event per call. Zero times reports nothing.
    void count(DailyQuest done, int times = 1) {
        while (times-- > 0) me.setRawDataForDailyQuest(done);
    }
    // A task and its progress have the same index. A kind that wasn't drawn gives the index past
    // the end, which is checked before the progress is read. For those who play as always this is
    // false throughout.
    bool isAsked(DailyQuest kind) {
        const auto set = me.getCurrentRandomSet();
        const auto task = std::ranges::find(set, kind, &Quests::Drawn::kind) - set.begin();
        return goesForIt && task < std::ssize(set) && !me.getDailyProgress()[static_cast<size_t>(task)].done();
    }

    void begin() {
        for (const char* waiting : {"collectDTRewards", "collectWCRewards", "dailySpinner", "clearQuestReward"}) ask(waiting);
        for (const char* gift : {"VIPPowerUps", "rewardClaimed"}) ask("updateCCB", {{gift, 0}}); // the reward, and the spin
        look();
        me.setFirstDayLeft(account().onFirstDay(server->now()) ? 80'000'000 : 0);
        me.setNewWeekId(server->now().week());
        me.enterWeek(account().extended()["quest_info"]);
        me.resetDailyNWeeklyData();
        // Credited to everybody each day, without a daub being changed.
        count(DailyQuest::changeDaub);
    }
    void look() { // at what the server says
        clock.setUtc(server.utc);
        me.setProfileData(account().profile());
        me.setUnLockedCities(account().cities());
        me.setActiveCity(account().cities());
        me.setCityBuildingData(account().extended()["city_building"]);
    }
    void buildAll() {
        const auto standing = [&] {
            int all = 0;
            for (int city = 1; city <= account().cities(); ++city)
                for (int building = 1; building <= rules::buildingCount; ++building) all += account().hasBuilt(city, building);
            return all;
        };
        const int before = standing();
        // The number of cities is asked anew on each turn, so one that opens while he builds gets
        // its turn too.
        for (int city = 1; city <= account().cities(); ++city) build(city);
        // With 7 buildings before and 9 after, the task advances by two.
        count(DailyQuest::building, standing() - before);
        look();
    }
    static int daubsOf(const server::Seat& seat) { // those that count for a task: neither cash nor what a power-up daubs
        int daubs = 0;
        for (size_t i = 0; i < seat.cards.size(); ++i)
            for (const int number : seat.cards[i].numbers)
                daubs += seat.cards[i].isMarked(number) && !seat.cards[i].cash.contains(number) &&
                         !seat.allowed[i].early.contains(number);
        return daubs;
    }

    const Habit habit;
    const bool goesForIt;
    Random random;
    TemporaryFolder folder;
    Clock clock;
    Timers timers{clock};
    Preferences preferences{folder.path / "preferences"};
    SetGetClass me{{.clock = clock,
                    .timers = timers,
                    .preferences = preferences,
                    .random = random,
                    .request = [this](const std::string& route, const Record& body, const Outside::Reply& answer) {
                        // Only the name after the last dot goes to the server. Without a dot,
                        // rfind gives npos, and npos + 1 is 0, so the whole route stays.
                        answer(ask(route.substr(route.rfind('.') + 1), body));
                    }}};
};

void tasks(benchmark::State& state) {
    constexpr int days = 30;
    // 45, 15 or 5 people: fewer when each plays longer, so that each run simulates about 450
    // minutes a day.
    const int minutes = static_cast<int>(state.range(0)), people = 450 / minutes;
    int finished = 0, never = 0;
    for (auto _ : state)
        for (int number = 0; number < people; ++number) {
            LoneServer server;
            server.settings.packs = "build/packs"; // with the wheels' prizes
            server.seed = static_cast<uint64_t>(number) + 1;
            server.start();
            Neighbour player(server, static_cast<size_t>(number), state.range(1));
            int often = 0;
            for (int day = 0; day < days; ++day) {
                often += player.finishesTasks(minutes);
                // To eight hours into the next day: at 20:00 that is 14,400 seconds to midnight
                // and 28,800 more.
                server.utc += server::Calendar{server.utc}.msToEndOfDay() / 1000 + 28'800;
            }
            finished += often;
            never += often == 0;
        }
    state.counters["days_with_all_tasks"] = 1.0 * finished / (people * days);
    state.counters["players"] = people;
    state.counters["never"] = never;
}
// One iteration only: finished and never add up over iterations, while the divisor counts the
// people once.
BENCHMARK(tasks)->ArgsProduct({{10, 30, 90}, {0, 1}})->Unit(benchmark::kSecond)->Iterations(1);
} // namespace
