// The game and its server over real sockets, with everything between them that can go wrong.
#include "game/connection/game_networker.h"
#include "server/game_server.h"
#include "tests/support/quiet_engine.h"
#include "tests/support/reserved_port.h"

#include <gtest/gtest.h>
#include <thread>

namespace {
class WithServer : public testing::Test {
protected:
    // Port and folder belong to the fixture, so a server started again is found at the same
    // address and opens the same accounts.
    void startServer() {
        const Settings settings{.port = port.number, .storage = "http://127.0.0.1:0", .probePort = 0, .home = folder.path};
        // The first server is built before the engine exists and needs a time of its own until
        // then; afterwards both sides share the engine's clock.
        server = std::make_unique<server::GameServer>(
            settings, server::ServerOptions{.utc = [] { return hasEngine() ? ::engine().clock.utc() : QuietEngine::morning; }});
    }
    static Settings leadingTo(const server::GameServer& server) {
        return {.port = server.port(), .probePort = server.storagePort()};
    }
    WithServer() {
        startServer();
        engine = std::make_unique<QuietEngine>(leadingTo(*server));
        // The check for null matters: tests destroy the server or move it away while the engine
        // goes on stepping.
        engine->addPoll([this] { return server && server->poll(); });
        game = std::make_unique<GameNetworker>();
        game->defaultCallbacks({.connectNow = true, .onJoin = [this](auto& lobbyData) {
                                    lobby = lobbyData;
                                    ++joins;
                                }});
    }
    // A minute of game time at most, and a moment of the machine's for the sockets.
    bool until(std::function<bool()> condition) {
        // 6000 steps of 10 ms make the minute. One real millisecond in every ten steps adds at
        // least 600 ms if the condition stays false.
        for (int i = 0; i < 6000 && !condition(); ++i) {
            engine->step(10ms);
            if (i % 10 == 0) std::this_thread::sleep_for(1ms);
        }
        return condition();
    }
    // The count has to match exactly, so a game that enters once too often fails here as well.
    bool joined(int times) {
        return until([&] { return joins == times; }) && game->isConnected();
    }
    std::string uid() const { return text(lobby, "uid"); }

    // Members are destroyed from the last to the first: the game goes before its engine, the
    // engine before the server it polls, and the folder last.
    TemporaryFolder folder;
    ReservedPort port;
    std::unique_ptr<server::GameServer> server;
    std::unique_ptr<QuietEngine> engine;
    std::unique_ptr<GameNetworker> game;
    Record lobby;
    int joins = 0;
};
} // namespace

TEST_F(WithServer, a_player_comes_back_to_the_same_account) {
    ASSERT_TRUE(joined(1));
    const std::string player = uid();
    std::optional<Record> time;
    game->request("connector.entryHandler.getUTCtime", {{"u", "fsa"}}).then([&](auto reply) { time = reply; });
    ASSERT_TRUE(until([&] { return time.has_value(); }));
    EXPECT_NEAR(number(*time, "seconds"), engine->clock.utc(), 2);
    server->player(player)->addTokens(7);
    // Committed so that the tokens outlast the server object, which is destroyed below.
    server->accounts.commit();

    server->disconnectEverybody();
    ASSERT_TRUE(joined(2));
    server = nullptr;
    ASSERT_TRUE(until([&] { return !game->isConnected(); }));
    for (int i = 0; i < 1000; ++i) engine->step(10ms); // for ten seconds nobody is there
    startServer();
    ASSERT_TRUE(joined(3));
    EXPECT_EQ(uid(), player);
    // The 50 tokens of a new account and the 7 added above.
    EXPECT_EQ(lobby["profileData"]["credits"], 57);
}

TEST_F(WithServer, a_refused_lost_or_cut_entry_is_asked_for_again) {
    ASSERT_TRUE(joined(1));
    const server::Mishap mishaps[] = {{.kind = server::Mishap::refuse, .refusal = {{"t", true}}},
                                      {.kind = server::Mishap::drop},
                                      {.kind = server::Mishap::cut}};
    for (auto& mishap : mishaps) {
        // Set before the disconnection, so that it meets the next entry and not the one already
        // made.
        server->mishap("entry", mishap);
        const int before = joins;
        server->disconnectEverybody();
        EXPECT_TRUE(joined(before + 1)) << mishap.kind;
    }
}

TEST_F(WithServer, a_silent_server_is_left) {
    ASSERT_TRUE(joined(1));
    auto silent = std::move(server); // its socket stays open, and nobody reads it
    bool answered = false;
    // Kept apart from the flag, because an empty answer is itself the expected result: the request
    // ends, but without a reply.
    std::optional<Record> answer;
    game->request("connector.entryHandler.getUTCtime", {{"u", "fsa"}}).then([&](auto reply) {
        answered = true;
        answer = reply;
    });
    EXPECT_TRUE(until([&] { return answered; }));
    EXPECT_FALSE(answer);
    // One call of until covers a minute at most, and noticing the silence may take longer, so up
    // to twenty are allowed.
    for (int i = 0; i < 20 && game->isConnected(); ++i) until([&] { return !game->isConnected(); });
    EXPECT_FALSE(game->isConnected());
    // With the server back in its place the engine's poll reaches it again, and the game enters a
    // second time.
    server = std::move(silent);
    EXPECT_TRUE(joined(2));
}
