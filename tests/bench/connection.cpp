// A request to the server on this machine and back, over a real socket.
#include "engine/engine.h"
#include "game/connection/game_networker.h"
#include "server/game_server.h"

#include <benchmark/benchmark.h>
#include <unistd.h>

// Times one request and its answer between a game client and a server that share one thread. The
// server is hooked into the engine as a poll, so the engine's steps drive both ends, and a time
// includes the work of both. The loop sends its next request only after the last one is answered.
static void request_and_reply(benchmark::State& state) {
    char folder[] = "/tmp/pellory-bench-XXXXXX";
    if (!mkdtemp(folder)) return state.SkipWithError("no temporary folder");
    {
        server::GameServer server({.port = 0, .storage = "http://127.0.0.1:0", .probePort = 0, .home = folder});
        Engine engine({.port = server.port(), .home = folder, .window = false}, {.ownClock = true});
        engine.addPoll([&] { return server.poll(); });
        GameNetworker game;
        game.connect();
        for (int i = 0; i < 100000 && !game.isConnected(); ++i) engine.step(0ms);
        if (!game.isConnected()) state.SkipWithError("not connected");
        for (auto _ : state) {
            bool answered = false;
            game.request("connector.entryHandler.getUTCtime", {{"u", "fsa"}}).then([&](auto) { answered = true; });
            while (!answered) engine.step(0ms);
        }
    }
    // The inner block has ended by now, so game, engine and server are destroyed before their
    // folder goes.
    std::filesystem::remove_all(folder);
}
BENCHMARK(request_and_reply)->Unit(benchmark::kMicrosecond);
