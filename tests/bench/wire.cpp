// A called ball, from the server's record to the client's.
#include "rules/wire.h"

#include "base/record.h"

#include <benchmark/benchmark.h>

// Times both directions together: a record becomes a message's bytes, which are split into
// packages, decoded and read back into a record. DoNotOptimize keeps that last result alive.
static void called_ball(benchmark::State& state) {
    const Record ball = {{"card", {{"number", 12}, {"type", "b"}}}, {"bingoLeft", 9}};
    for (auto _ : state) {
        const auto bytes = writeMessage(Writer::server, {.route = "onChat", .body = writeRecord(ball)});
        for (auto& package : Package::decode(Writer::server, *bytes))
            benchmark::DoNotOptimize(readRecord(Message::decode(Writer::server, package.body)->body));
    }
}
BENCHMARK(called_ball);
