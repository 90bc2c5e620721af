// What a server with many accounts does for one player while all others wait, in ms: the middle of some times. A million
// accounts take 4 GB among the temporary files, and some minutes to write.
//
//   build/pellory-bench --benchmark_filter=accounts/1000000
#include "base/files.h"
#include "server/game_server.h"
#include "server/gifts.h"
#include "server/league.h"
#include "server/tournament.h"
#include "tests/support/quiet_engine.h"

#include <benchmark/benchmark.h>
#include <sqlite3.h>

namespace {
// A server on a folder of its own, with a clock the benchmark moves. The constructor lets a real
// server make one account, then multiplies it with SQL while no server is running. The game is
// declared last and so ends before its files are removed.
struct Town {
    TemporaryFolder folder;
    double utc = QuietEngine::morning;
    std::unique_ptr<server::GameServer> game;

    explicit Town(int accounts) {
        setLogListener([](std::string_view) {});
        start();
        // Taken while the server still runs, because the score boards written below are named
        // after this day and week.
        const int today = game->now().day(), week = game->now().week();
        // The pattern for all the others: its data is copied with its uid replaced, so every
        // player has what a real account has after its first day.
        const auto somebody = game->accounts.create("phone", "2026-03-02");
        game->refreshDay(*somebody);
        somebody->own()["device"] = "phone of " + somebody->uid();
        game->accounts.commit();
        // The server lets go of the database before run opens it directly.
        game = nullptr;
        // A third has played yesterday, and a tenth on each of the days before.
        auto sql = fmt::format(R"(
            CREATE TEMP TABLE players AS WITH RECURSIVE counted(n) AS (SELECT 0 UNION ALL SELECT n + 1 FROM counted WHERE n < {} - 1)
              SELECT n, 'Player' || n AS uid FROM counted;
            INSERT INTO accounts SELECT players.uid, replace(data, accounts.uid, players.uid) FROM players, accounts ORDER BY 1;
            INSERT INTO keys SELECT 'hash', lower(hex(randomblob(16))), uid FROM players;
            INSERT INTO keys SELECT 'device', 'phone of ' || uid, uid FROM players;
            INSERT INTO receipts SELECT 'order ' || n, uid, '{{}}' FROM players WHERE n % 10 = 0;
            INSERT INTO scores SELECT '{}', uid, 50 * (abs(random()) % 100 + 1), n FROM players WHERE n % 3 = 0;
            INSERT INTO scores SELECT '{}', uid, abs(random()) % 100 + 1, n FROM players WHERE n % 3 = 0;)",
                               accounts, server::dayBoard(today - 1), server::weekBoard(week));
        // Gives each of the ten days a different tenth: two days ago the players whose number ends
        // in 0, eleven days ago those ending in 9.
        for (int ago = 2; ago < 12; ++ago)
            sql += fmt::format(
                "INSERT INTO scores SELECT '{}', uid, 50 * (abs(random()) % 100 + 1), n FROM players WHERE n % 10 = {};",
                server::dayBoard(today - ago), ago - 2);
        // All in one call, because the temporary table players is gone as soon as its connection
        // closes.
        run(sql);
    }
    void start() {
        const Settings settings{.port = 0, .storage = "http://127.0.0.1:0", .probePort = 0, .home = folder.path};
        // The server reads the time through this, so a Town must stay where it was made. The fixed
        // seed lets runs be compared.
        game = std::make_unique<server::GameServer>(settings, server::ServerOptions{.utc = [this] { return utc; }, .seed = 1});
    }
    void forgetIndexes() { // as an older server has left its accounts: they are made with its successor's first start
        run("DROP INDEX accountsInAnyCase; DROP INDEX receiptsOf; DROP INDEX scoresOf; DROP INDEX bestFirst; "
            "ALTER TABLE scores DROP COLUMN at;");
    }
    void run(const std::string& sql) {
        sqlite3* file = nullptr;
        sqlite3_open((folder.path / "server/accounts.db").c_str(), &file);
        // One transaction around everything: a commit for each row would take far longer, and a
        // failure leaves nothing half done.
        if (sqlite3_exec(file, ("BEGIN;" + sql + "COMMIT;").c_str(), nullptr, nullptr, nullptr) != SQLITE_OK)
            throw std::runtime_error(sqlite3_errmsg(file));
        sqlite3_close(file);
    }
    std::shared_ptr<server::Account> player(int number) { return game->accounts.find("Player" + std::to_string(number)); }
};

// Gives the middle time in ms, which a few slow runs hardly move; of 100 sorted times it is the
// one at index 50. times has to be at least 1.
template <class Work> double usual(int times, Work work) {
    using Clock = std::chrono::steady_clock;
    std::vector<double> taken;
    for (int i = 0; i < times; ++i) {
        const auto begun = Clock::now();
        work(i);
        taken.push_back(std::chrono::duration<double, std::milli>(Clock::now() - begun).count());
    }
    std::ranges::sort(taken);
    return taken[taken.size() / 2];
}

void accounts(benchmark::State& state) {
    Town town(static_cast<int>(state.range(0)));
    auto& counters = state.counters;
    town.forgetIndexes();
    // Ends the old server first, so that two never work on the same folder.
    const auto start = [&](int) { town.game = nullptr, town.start(); };
    // The indexes are missing only for the first start, which has to make them; the three after it
    // find them there. The loop runs once.
    for (auto _ : state) counters["first_start"] = usual(1, start), counters["start"] = usual(3, start);
    auto& accounts = town.game->accounts;
    // Wraps the work in accounts.change, so the measured time includes what a change costs as a
    // whole.
    const auto change = [&](const std::function<void()>& work) { return [&accounts, work](int) { accounts.change(work); }; };

    std::vector<std::shared_ptr<server::Account>> playing;
    // Holding the pointers keeps 15,000 accounts in memory during the measurements that follow, as
    // if so many were playing.
    for (int i = 0; i < 15'000; ++i) playing.push_back(town.player(i));
    accounts.commit();
    const auto gifts = town.folder.path / "gifts.txt";
    counters["gift"] = usual(5, [&](int i) {
        writeFile(gifts, fmt::format("Player{} 100 500 5\n", i));
        std::filesystem::last_write_time(gifts, std::filesystem::file_time_type::clock::now() - std::chrono::hours(1)); // whole
        giveGifts(accounts, gifts);
    });
    // Runs on through all measurements, so each call takes another player.
    int next = 0;
    const auto comesBack = [&] {
        // Starts at 20,000, beyond the 15,000 held in memory, so the account has to be fetched
        // from the database.
        auto& account = *town.player(20'000 + next++);
        // Between 2 and 11 days ago. next has already moved on, so the first call has next = 1,
        // which gives 3 days and 5000 coins.
        const int ago = next % 10 + 2;
        account.tournament() = {{"timerId", town.game->now().day() - ago}, {"coins", {next % 2 ? 5000 : 1000}}};
        town.game->refreshDay(account);
    };
    // The first is timed alone, as the middle of a hundred would hide it if it took longer than
    // the rest.
    counters["first_of_the_day"] = usual(1, change(comesBack));
    counters["comes_back"] = usual(100, change(comesBack));
    const auto looksAtLeague = [&] { server::weeklyRanking(accounts, *town.player(next++), town.game->now()); };
    counters["first_of_the_week"] = usual(1, change(looksAtLeague));
    counters["replaces_progress"] =
        usual(20, change([&] {
                  // Players whose number divides by three have scores on yesterday's board and
                  // this week's, so both sides have something to move. The first pair is Player306
                  // and Player336.
                  accounts.moveTraces("Player" + std::to_string(3 * next), "Player" + std::to_string(3 * next + 30));
                  looksAtLeague();
              }));
    counters["pays"] = usual(20, change([&] {
                                 town.player(next++)->addTokens(10);
                                 accounts.keepReceipt("new order " + std::to_string(next), {"Player1"});
                             }));
    // The clock moves on by one second for each poll, so whatever falls due with time is part of
    // the measurement.
    counters["a_second_passes"] = usual(100, [&](int) { ++town.utc, town.game->poll(); });
    start(1); // nobody is in memory
    counters["guests_go"] = usual(100, [&](int) {
        // Asked for anew, since the start above has replaced the server that the outer accounts
        // belonged to.
        auto& all = town.game->accounts;
        all.change([&] { all.forget([](auto&) { return true; }); });
    });
}
// One iteration, as building the town takes minutes. The unit applies to the benchmark's own time,
// which covers the starts; the counters are in ms.
BENCHMARK(accounts)->Arg(100'000)->Arg(1'000'000)->Unit(benchmark::kSecond)->Iterations(1);
} // namespace
