// The game's side of the connection, against a far side that the test plays.
#include "base/log_channels.h"
#include "base/preferences.h"
#include "game/connection/callback_handler.h"
#include "game/connection/game_networker.h"
#include "game/shell/config.h"
#include "rules/message_compressor.h"
#include "tests/support/far_side.h"
#include "tests/support/quiet_engine.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using testing::ElementsAre;

namespace {
// The far side's usual yes to a handshake. Several tests count on its numbers: 18 and 19 replace
// route names in messages, and the heartbeat test expects a beat after 10 seconds and a dead
// connection after 30 without an answer.
const Record accepted = {{"code", 200},
                         {"sys",
                          {{"heartbeat", 10},
                           {"timeout", 30},
                           {"useDict", true},
                           {"dictVersion", "1"},
                           {"dict", {{"connector.entryHandler.getUTCtime", 18}, {"onChat", 19}}}}}};
// The reply that lets the player in. It holds no username, so a player who joins with it is a
// guest without a name. The tests look for "pd" as profileData in the lobby data, for "m" in the
// next entry request, and for no trace of "m" in the log.
const Record account = {{"m", "5f0c9a7e"}, {"h", "u1001"}, {"p", true}, {"pd", {{"credits", 50}}}};

class Connection : public testing::Test {
protected:
    // The engine takes ownership of the far side, so its address is saved before the move. The
    // network is in place before the game is built, so the game finds no other one.
    explicit Connection(Settings settings = {}) : engine(std::move(settings)) {
        auto network = std::make_unique<FarSide>(engine.clock);
        far = network.get();
        engine.network = std::move(network);
        game = std::make_unique<GameNetworker>();
    }
    // Steps of at most 10 ms let timers that start further timers run close to their own moments.
    // 25 ms becomes steps of 10, 10 and 5; zero or less does nothing.
    void pass(Millis time) {
        for (; time > 0ms; time -= 10ms) engine.step(std::min(time, 10ms));
    }
    // Needs a socket that the game has already asked for. Tests hold on to the returned reference
    // while later sockets are added, so the far side must not move its sockets.
    FarSide::Socket& greet() { // opens the last socket and accepts the handshake
        far->last().open();
        far->last().send(Package::TYPE_HANDSHAKE, writeRecord(accepted));
        return far->last();
    }
    // Takes the newest message for the entry request, which holds because the game sends it
    // straight after the handshake.
    FarSide::Socket& join() { // and lets the player in
        auto& socket = greet();
        socket.answer(socket.messages().back().id, account);
        return socket;
    }
    FarSide::Socket& connected() {
        game->connect();
        return join();
    }

    // Declared first and therefore destroyed last: the game and the scope go while the clock and
    // the network still exist.
    QuietEngine engine;
    // Not owned. It points into engine.network and is good for as long as the engine keeps that
    // network.
    FarSide* far;
    std::unique_ptr<GameNetworker> game;
    Scope scope;
    std::vector<std::string> told;
    // The closure keeps its own copy of the text but reaches the list through the fixture, so it
    // must not be called after the test has ended.
    std::function<void()> tells(const std::string& what) {
        return [this, what] { told.push_back(what); };
    }
};
} // namespace

// An accepted handshake isn't enough to count as connected: isConnected turns true with the reply
// to the entry request and false as soon as the socket is cut.
TEST_F(Connection, enters_the_lobby_and_is_remembered) {
    Record lobby;
    game->setCallbacks({.ON_JOIN_LOBBY = [&](auto& lobbyData) { lobby = lobbyData; }});
    game->connect();
    auto& first = far->last();
    EXPECT_EQ(first.host, engine.settings.host);
    EXPECT_EQ(first.port, engine.settings.port);
    greet();
    const auto packages = first.packages();
    // The order matters: handshake, its acknowledgement, then the entry request as the first
    // message.
    ASSERT_EQ(packages.size(), 3u);
    EXPECT_EQ(packages[0].type, Package::TYPE_HANDSHAKE);
    EXPECT_EQ(packages[1].type, Package::TYPE_HANDSHAKE_ACK);
    const Message entry = first.messages().at(0);
    EXPECT_EQ(entry.route, "connector.entryHandler.entry");
    const Record sent = readRecord(entry.body).value();
    EXPECT_EQ(sent.size(), 3u) << "nothing is known of the player yet";
    EXPECT_EQ(sent["pt"], "android");
    EXPECT_EQ(sent["bd"], 1177);
    EXPECT_FALSE(text(sent, "n").empty());

    EXPECT_FALSE(game->isConnected());
    EXPECT_FALSE(game->getUsername() || game->isGuest());
    first.answer(entry.id, account);
    EXPECT_TRUE(game->isConnected());
    EXPECT_EQ(lobby["profileData"], account["pd"]);
    EXPECT_EQ(game->isGuest(), true);
    EXPECT_EQ(game->getUsername(), std::nullopt);

    first.cut();
    EXPECT_FALSE(game->isConnected());
    pass(1s);
    // The second entry request carries the "m" that the first reply brought, so the server can
    // recognise the player after a loss.
    EXPECT_EQ(readRecord(greet().messages().at(0).body).value()["m"], account["m"]);
}

// Replies find their request by number, not by order. They come back here in reverse, and a second
// reply to a finished request is dropped.
TEST_F(Connection, hands_replies_to_who_asked) {
    auto& socket = connected();
    std::vector<std::optional<Record>> answers;
    struct Local {
        // The coroutine outlives the call that starts it. The route is therefore taken by value,
        // while the game and the list are references to objects that still exist when the replies
        // arrive.
        static Task ask(GameNetworker& game, std::string route, std::vector<std::optional<Record>>& answers) {
            answers.push_back(co_await game.request(route, {{"u", "fsa"}}));
        }
    };
    scope.start(Local::ask(*game, "connector.entryHandler.getUTCtime", answers));
    scope.start(Local::ask(*game, "other", answers));
    const auto sent = socket.messages();
    // Index 0 is the entry request from joining, so the two questions are at 1 and 2. A route in
    // the dictionary travels as its number, another one as text.
    EXPECT_EQ(sent.at(1).code, 18) << "the dictionary knows this route";
    EXPECT_EQ(sent.at(1).body, R"({"u":"fsa"})");
    EXPECT_EQ(sent.at(2).route, "other");
    socket.answer(sent.at(2).id, "second");
    socket.answer(sent.at(1).id, "first");
    socket.answer(sent.at(1).id, "again");
    EXPECT_THAT(answers, ElementsAre(std::make_optional<Record>("second"), std::make_optional<Record>("first")));
}

// A request has two ends: the awaited answer, which comes exactly once and is empty on a loss, and
// the callback, which stores a reply even when the wait is already over.
TEST_F(Connection, gives_nothing_for_what_got_lost_and_stores_late_replies_once) {
    std::vector<std::string> ends;
    // The name is copied into both closures, because the parameter is gone when ask returns and
    // the reply comes later.
    const auto ask = [&](const std::string& name, const Record& body = Record::object()) {
        game->request(name, body, [&, name](auto&) { ends.push_back(name + " stored"); }).then([&, name](auto answer) {
            ends.push_back(name + (answer ? " answered" : " lost"));
        });
    };
    // There is no connection yet, so this is lost at once instead of being kept for later. A null
    // body ends the same way.
    ask("too early");
    auto& socket = connected();
    ask("without a body", nullptr);
    ask("late");
    ask("in time");
    // The wait for a reply ends between 9.9 and 10.1 seconds. One request is answered just before
    // that; the other is lost first and its reply arrives afterwards.
    pass(9900ms);
    EXPECT_THAT(ends, ElementsAre("too early lost", "without a body lost"));
    ends.clear();
    socket.answer(socket.messages().back().id, 1);
    pass(200ms);
    // "late" was asked just before "in time", so its number is one lower. Of its two replies only
    // the first is stored.
    socket.answer(socket.messages().back().id - 1, 1);
    socket.answer(socket.messages().back().id - 1, 1);
    EXPECT_THAT(ends, ElementsAre("in time stored", "in time answered", "late lost", "late stored"));
    ends.clear();
    ask("cut off");
    socket.cut();
    EXPECT_THAT(ends, ElementsAre("cut off lost"));
    // The cut has already ended this request, so its timer must not report the loss a second time.
    pass(20s);
    EXPECT_EQ(ends.size(), 1u);
}

// Joining used number 1, so i = 0 to 124 get 2 to 126, i = 125 gets 1 again and i = 126 gets 2.
// The request i = 0 loses its number to i = 126, and a reply to 2 reaches the newer one.
TEST_F(Connection, numbers_its_requests_from_1_to_126) {
    auto& socket = connected();
    std::vector<int> answered;
    for (int i = 0; i < 127; ++i) game->request("route", {{"i", i}}, [&, i](auto&) { answered.push_back(i); });
    const auto sent = socket.messages();
    EXPECT_EQ(sent.front().id, 1u);
    EXPECT_EQ(sent.at(125).id, 126u);
    EXPECT_EQ(sent.at(126).id, 1u);
    EXPECT_EQ(sent.back().id, 2u);
    socket.answer(2, "to the newest request of this number");
    socket.answer(0, "nobody");
    socket.answer(127, "nobody");
    EXPECT_THAT(answered, ElementsAre(126));
}

// A callback may add a new request from inside the call that tells it of its loss. The handler
// must cope with being changed at that moment: the request that pushed the old one out keeps its
// number, and the repeated one gets another.
TEST(CallbackHandler, keeps_a_request_that_is_repeated_as_soon_as_it_is_lost) {
    CallbackHandler requests;
    std::vector<std::string> answered;
    const auto tells = [&](const char* who) {
        // Lost requests are called too, with an empty reply. Leaving those out keeps the list to
        // real answers.
        return [&answered, who](const std::optional<Record>& reply) {
            if (reply) answered.push_back(who);
        };
    };
    uint32_t again = 0;
    requests.add([&](auto) { again = requests.add(tells("again")); });
    // Together with the first request these fill the numbers 1 to 126, so the next one has to take
    // a number that is in use.
    for (int i = 0; i < 125; ++i) requests.add(tells("others"));
    const uint32_t newest = requests.add(tells("newest")); // takes over the first one's number
    requests.answerWith(newest, Record(1));
    requests.answerWith(again, Record(1));
    EXPECT_THAT(answered, ElementsAre("newest", "again"));
}

// A push goes to the listener set at that moment. Those that come with no listener, 0 and 6, are
// dropped and not kept, unlike after handOver.
TEST_F(Connection, brings_pushes_to_the_one_screen_that_listens) {
    auto& socket = connected();
    std::vector<std::string> heard;
    const auto listener = [&](std::string name) {
        return Listeners{.ON_MESSAGE = [&, name](auto& push) { heard.push_back(name + push.dump()); }};
    };
    socket.push(0);
    game->setCallbacks(listener("a"));
    socket.push(1);
    socket.push(2, "onLobby");
    socket.send({.type = Message::TYPE_PUSH, .code = 19, .body = "3"});
    // The dictionary has no 99, so this push has no route and is dropped. The unreadable body
    // after it still arrives, as its raw text inside an array.
    socket.send({.type = Message::TYPE_PUSH, .code = 99, .body = "4"});
    socket.send({.type = Message::TYPE_PUSH, .route = "onChat", .body = "{no json"});
    game->setCallbacks(listener("b"));
    socket.push(5);
    game->setEmptyCallbacks();
    socket.push(6);
    EXPECT_THAT(heard, ElementsAre("a1", "a3", "a[\"{no json\"]", "b5"));

    // After a reconnection the server may leave out the dictionary that the game still holds.
    socket.cut();
    pass(1s);
    auto& next = far->last();
    next.open();
    EXPECT_THAT(std::string(next.bytes.begin(), next.bytes.end()), testing::HasSubstr(R"("dictVersion":"1")"));
    // The reply names the version but no dictionary. Code 19 must still lead to onChat afterwards,
    // so the game may not clear its dictionary when a connection ends.
    next.send(Package::TYPE_HANDSHAKE, R"({"code":200,"sys":{"dictVersion":"1"}})");
    game->setCallbacks(listener("c"));
    next.send({.type = Message::TYPE_PUSH, .code = 19, .body = "7"});
    EXPECT_EQ(heard.back(), "c7");
}

// These three routes have listeners of their own, and ON_MESSAGE must not hear them as well.
TEST_F(Connection, tells_who_comes_and_goes_apart_from_other_pushes) {
    auto& socket = connected();
    const auto hears = [this](std::string what) {
        return [this, what](const Record& push) { told.push_back(what + push.dump()); };
    };
    game->setCallbacks({.ON_MESSAGE = hears("chat"),
                        .ON_ACTOR_JOIN = hears("one"),
                        .ON_ACTORS_JOIN = hears("many"),
                        .ON_ACTOR_LEAVE = hears("gone")});
    socket.push(1, "onActorJoin");
    socket.push(2, "onActorsJoin");
    socket.push(3, "onActorLeave");
    EXPECT_THAT(told, ElementsAre("one1", "many2", "gone3"));
}

// Uses the protocol client directly, so no entry request takes the first number. The notification
// expects no reply and takes none either, which leaves 1 for the request.
TEST_F(Connection, spends_no_number_on_a_notification) {
    ProtocolClient client({}, {});
    client.connect({"server", 700});
    auto& socket = greet();
    client.notify("hello", {{"a", 1}});
    client.request("ask", Record::object(), [](auto) {});
    const auto sent = socket.messages();
    ASSERT_EQ(sent.size(), 2u);
    EXPECT_EQ(sent[0].type, Message::TYPE_NOTIFY);
    EXPECT_EQ(sent[0].body, R"({"a":1})");
    EXPECT_EQ(sent[1].id, 1u);
}

// Between handOver and the next real table, pushes wait in order and are then delivered by
// setCallbacks. An empty table in between doesn't throw them away.
TEST_F(Connection, keeps_pushes_for_the_next_screen) {
    auto& socket = connected();
    std::vector<std::string> heard;
    int services = 0;
    game->addService({.ON_MESSAGE = [&](auto&) { ++services; }});
    const Listeners round{.ON_MESSAGE = [&](auto& push) { heard.push_back("round " + push.dump()); },
                          .ON_DISCONNECT = [&] { heard.push_back("round is cut off"); }};
    std::string waiting = "waiting ";
    // The text is captured by copy, so it lives inside the closure. Whoever calls the listener has
    // to keep the closure alive until it returns, even though handOver removes it from the table.
    game->setCallbacks({.ON_MESSAGE = [&, waiting](auto& push) {
        if (push == "init") game->handOver(); // this closure goes with its table, and is still needed here
        heard.push_back(waiting + push.dump());
    }});
    for (const char* push : {"count", "init", "ball 1", "ball 2"}) socket.push(push);
    game->setEmptyCallbacks(); // the new screen clears the table before it installs its own
    socket.push("ball 3");
    game->setCallbacks(round);
    socket.push("ball 4");
    EXPECT_THAT(heard, ElementsAre("waiting \"count\"", "waiting \"init\"", "round \"ball 1\"", "round \"ball 2\"",
                                   "round \"ball 3\"", "round \"ball 4\""));
    // Services hear each push once: count, init and the four balls. Waiting for a screen must
    // neither hide a push from them nor repeat it.
    EXPECT_EQ(services, 6);

    heard.clear();
    game->handOver();
    socket.push("ball 5");
    // A disconnection is kept as well and takes its place in the order, behind the push that came
    // before it.
    socket.cut();
    game->setCallbacks(round);
    EXPECT_THAT(heard, ElementsAre("round \"ball 5\"", "round is cut off"));
    game->handOver();
    game->setCallbacks({});
    game->setCallbacks(round);
    EXPECT_EQ(heard.size(), 2u) << "a screen that doesn't listen wants nothing kept";
}

// The user part goes before the sys part, and a timeout belongs to the heartbeat beside it: with a
// user heartbeat of 20 the sys timeout of 30 is ignored. A missing or negative timeout gets a
// default, 60 s for a beat of 10 s and 100 s for 20 s. Without a usable heartbeat both values are
// 0, and huge ones stop at 24 hours.
TEST(Heartbeat, takes_its_pace_from_the_handshake) {
    const struct {
        Record sys, user;
        Millis interval, timeout;
    } cases[] = {
        {{{"heartbeat", 10}}, nullptr, 10s, 60s},
        {{{"heartbeat", 10}, {"timeout", 30}}, {{"heartbeat", 20}}, 20s, 100s},
        {{{"heartbeat", 10}}, {{"heartbeat", 2.5}, {"timeout", 7}}, 2500ms, 7s},
        {{{"heartbeat", 10}, {"timeout", -3}}, nullptr, 10s, 60s},
        {nullptr, nullptr, 0s, 0s},
        {{{"timeout", 10}}, nullptr, 0s, 0s},
        {{{"heartbeat", 0}}, nullptr, 0s, 0s},
        {{{"heartbeat", "often"}}, nullptr, 0s, 0s},
        {{{"heartbeat", 1e300}}, nullptr, 24h, 24h},
    };
    for (auto& [sys, user, interval, timeout] : cases) {
        const auto pace = Heartbeat::agreed({{"sys", sys}, {"user", user}});
        EXPECT_EQ(pace.interval, interval) << sys << user;
        EXPECT_EQ(pace.timeout, timeout) << sys << user;
    }
}

// The two sides take turns: the server's beat starts a 10 second wait, then the game beats and
// expects an answer within 30 seconds.
TEST_F(Connection, beats_with_the_server_until_one_falls_silent) {
    auto& socket = connected();
    const auto beats = [&] {
        const auto all = socket.packages();
        return std::count_if(all.begin(), all.end(), [](auto& package) { return package.type == Package::TYPE_HEARTBEAT; });
    };
    pass(40s);
    EXPECT_EQ(beats(), 0) << "the server begins";
    socket.send(Package::TYPE_HEARTBEAT);
    pass(5s);
    socket.send(Package::TYPE_HEARTBEAT); // one too many changes nothing
    // The extra beat neither moves the time of the last one received nor restarts the wait, so the
    // game still beats 10 seconds after the first.
    EXPECT_EQ(game->ping().LAST_PING_RECEIVED, engine.clock.now() - 5s);
    pass(4900ms);
    EXPECT_EQ(beats(), 0);
    pass(200ms);
    EXPECT_EQ(beats(), 1);
    const Millis sent = game->ping().LAST_PING_SENT;
    pass(400ms);
    socket.send(Package::TYPE_HEARTBEAT);
    EXPECT_EQ(game->ping().PING, engine.clock.now() - sent);
    pass(10s);
    EXPECT_EQ(beats(), 2);

    // From here on only pushes come. They don't stand for the heartbeat: after 30 seconds the connection is dead.
    game->setCallbacks({.ON_DISCONNECT = tells("disconnected")});
    // The second beat went out at the end of the last 10 seconds. After 29 seconds of pushes the
    // connection still stands, and 3 more take it past the limit of 30 and through the 1 second
    // pause before the new socket.
    for (int i = 0; i < 29; ++i) {
        pass(1s);
        socket.push(i);
    }
    EXPECT_TRUE(told.empty());
    pass(3s);
    EXPECT_THAT(told, ElementsAre("disconnected"));
    EXPECT_TRUE(socket.released);
    EXPECT_EQ(far->sockets.size(), 2u);
    join().send(Package::TYPE_HEARTBEAT);
    pass(10100ms);
    // The old timeout of 30 seconds would fall within the minute that follows. The new server
    // never beats, so a loss there could only come from a timer left over.
    far->last().close(); // while a beat waits for its answer
    pass(2100ms);
    join();
    pass(1min);
    EXPECT_TRUE(game->isConnected()) << "no timer of the old connection reaches the new one";
}

TEST_F(Connection, comes_back_after_every_loss) {
    connected().close();
    // Allows 50 ms either way. For 2 s it wants no new socket at 1.95 s and exactly one at 2.05 s.
    const auto nextAfter = [&](Millis time) { // no attempt before, one right after
        const size_t before = far->sockets.size();
        pass(time - 50ms);
        EXPECT_EQ(far->sockets.size(), before) << time.count();
        pass(100ms);
        EXPECT_EQ(far->sockets.size(), before + 1) << time.count();
    };
    nextAfter(2s);
    // The sooner an attempt fails, the longer the pause. The figures fit 5 s divided by the
    // seconds the attempt lasted, kept between 2 s and 5 s: 1.25 s gives 4 s, 2 s gives 2.5 s,
    // while 4 s would give 1.25 s and is raised to 2 s.
    const struct {
        Millis opening, pause;
    } cases[] = {{300ms, 5s}, {1250ms, 4s}, {2s, 2500ms}, {4s, 2s}, {6s, 2s}};
    for (auto& [opening, pause] : cases) {
        pass(opening - 50ms); // the attempt is 50 ms old already
        far->last().cut();
        nextAfter(pause);
    }
    join().cut(); // an open connection that breaks is tried again at once
    nextAfter(1s);
    join();
    pass(1min);
    EXPECT_EQ(far->liveSockets(), 1u);
    EXPECT_TRUE(game->isConnected());
}

// Both failures call for a new attempt, but they must end in a single one. A second timer left
// running would open a socket beside the attempt that is still under way.
TEST_F(Connection, two_failures_at_once_bring_one_attempt_after_the_other) {
    connected().close();
    pass(2100ms);
    far->last().cut();
    game->connect(); // as a screen does meanwhile
    far->last().cut();
    ASSERT_EQ(far->sockets.size(), 3u);
    pass(6s);
    EXPECT_EQ(far->sockets.size(), 4u);
    pass(7s); // that one takes its time, and fails
    EXPECT_EQ(far->sockets.size(), 4u);
    far->last().cut();
    pass(5s);
    EXPECT_EQ(far->sockets.size(), 5u);
    join();
    pass(1min);
    EXPECT_EQ(far->sockets.size(), 5u);
    EXPECT_TRUE(game->isConnected());
}

TEST_F(Connection, asks_again_when_the_server_refuses_or_says_nothing) {
    game->setCallbacks({.ON_ERROR = tells("error"), .ON_DISCONNECT = tells("disconnected")});
    game->connect();
    // Another code and an unreadable reply count as the same refusal: the screen hears of a
    // disconnection, not of an error, and a new socket follows about a second later.
    for (const char* refusal : {R"({"code":501})", R"({"code":500})", "no json"}) {
        told.clear();
        auto& socket = far->last();
        socket.open();
        socket.send(Package::TYPE_HANDSHAKE, refusal);
        EXPECT_THAT(told, ElementsAre("disconnected"));
        EXPECT_EQ(socket.packages().size(), 1u) << "a refusal isn't acknowledged";
        pass(1100ms);
        EXPECT_FALSE(socket.live);
        EXPECT_TRUE(far->last().live);
    }
    far->last().open(); // no word about the handshake
    // Silence has a limit too, both after opening and after the handshake. Within 11.1 seconds the
    // game gives up and has opened exactly one new socket.
    pass(11100ms);
    EXPECT_EQ(far->sockets.size(), 5u);
    greet(); // no word about the lobby
    pass(11100ms);
    EXPECT_EQ(far->sockets.size(), 6u);

    told.clear();
    auto& socket = greet(); // the lobby refuses, then has a place
    // A refusal by the lobby leaves the socket open, so connect asks again on the same one.
    // Calling it twice sends a single request, and the "m" from the refusal must not be kept.
    socket.answer(socket.messages().back().id, {{"t", true}, {"m", "not ours"}});
    EXPECT_THAT(told, ElementsAre("error"));
    EXPECT_FALSE(game->isConnected());
    game->connect();
    game->connect();
    EXPECT_EQ(socket.messages().size(), 2u);
    EXPECT_FALSE(readRecord(socket.messages().back().body)->contains("m"));
    socket.answer(socket.messages().back().id, account);
    EXPECT_TRUE(game->isConnected());
}

// With connectNow the listeners start the first attempt themselves. Without a reachable network
// the quick retry only reports its status, and the slower watchdog opens the next socket.
TEST_F(Connection, start_listeners_connect_whenever_the_network_allows_it) {
    const auto start = [&] {
        game->defaultCallbacks({.connectNow = true,
                                .onJoin = [&](auto&) { told.push_back("joined"); },
                                .onError = tells("error"),
                                .onStatus = [&](auto& status) { told.push_back(status); }});
    };
    start();
    far->last().cut();
    far->reachable = false;
    pass(2100ms);
    EXPECT_THAT(told, ElementsAre("error", "Connecting to server...", "Not connected to Internet!"));
    told.clear();
    pass(13s); // the watchdog tries once more, also without a network
    EXPECT_EQ(far->sockets.size(), 2u);
    far->last().cut();
    far->reachable = true;
    pass(2100ms);
    EXPECT_EQ(far->sockets.size(), 3u);
    join();
    EXPECT_THAT(told, ElementsAre("error", "Connecting to server...", "joined"));
    // Joining must stop the watchdog, or it would open a fourth socket here.
    pass(1min);
    EXPECT_EQ(far->sockets.size(), 3u);
    EXPECT_TRUE(game->isConnected());

    told.clear();
    far->last().closing = false;
    game->disconnect();
    EXPECT_TRUE(far->last().closing);
    far->last().close();
    pass(3100ms); // we left by ourselves: the address is forgotten, the listeners ask for it anew
    EXPECT_THAT(told, ElementsAre("error", "error"));
    EXPECT_EQ(far->sockets.size(), 4u);
    join();
    EXPECT_EQ(far->liveSockets(), 1u);
}

// The rows build on each other, so their order matters. A name that is too short clears the old
// one. A reply with isGuest false and no name keeps the name, but one with isGuest true and no
// name forgets it. Unrelated or null replies change nothing.
TEST_F(Connection, keeps_what_sign_in_says) {
    connected();
    const struct {
        Record reply;
        bool guest;
        std::optional<std::string> name;
    } cases[] = {
        {{{"isGuest", false}, {"username", "Anna_1"}}, false, "Anna_1"},
        {{{"hash", "new"}}, false, "Anna_1"},
        {{{"isGuest", false}}, false, "Anna_1"},
        {{{"username", "A"}}, false, std::nullopt},
        {{{"isGuest", "?"}}, true, std::nullopt},
        {{{"isGuest", true}, {"username", "Bo"}}, true, "Bo"},
        {{{"isGuest", true}}, true, std::nullopt},
        {nullptr, true, std::nullopt},
    };
    for (auto& [reply, guest, name] : cases) {
        game->update(reply);
        EXPECT_EQ(game->isGuest(), guest) << reply;
        EXPECT_EQ(game->getUsername(), name) << reply;
    }
    auto& socket = far->last();
    game->auth({{"s", false}});
    game->isConnectedUser({{"c", "g"}});
    game->updateUsername({{"g", "Anna"}});
    game->verifyPurchase({{"id", "tokens1"}});
    std::vector<std::string> bodies;
    for (auto& message : socket.messages()) bodies.push_back(message.route + message.body);
    // The first message is the entry request from joining. The rest show what is added: auth puts
    // in the platform, isConnectedUser sends its fields unchanged to the same route, and
    // verifyPurchase wraps its receipt.
    bodies.erase(bodies.begin());
    EXPECT_THAT(bodies,
                ElementsAre(R"(connector.entryHandler.auth{"platform":"android","s":false})",
                            R"(connector.entryHandler.auth{"c":"g"})", R"(connector.entryHandler.updateUsername{"g":"Anna"})",
                            R"(connector.entryHandler.verifyPurchase{"receipt":{"id":"tokens1","platform":"android"}})"));
}

TEST_F(Connection, keeps_every_purchase_until_it_is_confirmed) {
    const Record one = {{"receipt", "1"}}, two = {{"receipt", "2"}};
    const auto stored = [&](const Record& value) { engine.preferences->save("app", {{"PUR", value}, {"HASH", "x"}}); };
    // Missing or unusable values must read as no purchases instead of failing.
    for (const Record& nothing : {Record(), Record("a"), Record(""), Record("[]"), Record("3")}) {
        stored(nothing);
        EXPECT_TRUE(game->getPurchases().empty()) << nothing;
    }
    // This is one purchase as text, not a list, and it has to survive as the first entry. Adding a
    // purchase twice keeps one, and removing one that isn't there does nothing.
    stored(writeRecord(one)); // as older versions kept it
    game->addPurchase(two);
    game->addPurchase(two);
    EXPECT_THAT(game->getPurchases(), ElementsAre(one, two));
    game->removePurchase(one);
    game->removePurchase(one);
    EXPECT_THAT(game->getPurchases(), ElementsAre(two));
    // Saving purchases must leave the other values under "app" as they were.
    EXPECT_EQ(engine.preferences->get("app", "HASH"), "x");
}

TEST_F(Connection, tells_no_secrets_to_the_log) {
    std::string log;
    // The listener, the debug flag and the loggers outlast this test, so all three are set back
    // below. The listener writes into a local string and has to be gone before that string is.
    const auto before = setLogListener([&](std::string_view line) { log += line; });
    config.PROTOCOL_DEBUG = true;
    logger.getLoggers({.channel = Logger::DEFAULT});
    auto& socket = connected();
    // The fields are encoded first, as they are when sent, so the log has to hide them under their
    // encoded names too.
    game->isConnectedUser(MessageCompressor::encode({{"access_token", "secret"}, {"email", "secret"}, {"other", "secret"}}));
    game->verifyPurchase({{"receipt", "secret"}});
    socket.answer(socket.messages().back().id, "secret {");
    socket.cut();
    pass(1100ms);
    logger.getLoggers({});
    config.PROTOCOL_DEBUG = false;
    setLogListener(before);
    // Shows that something was logged at all. With an empty log the checks that follow would pass
    // without proving anything.
    EXPECT_THAT(log, testing::HasSubstr("Connecting"));
    EXPECT_THAT(log, testing::Not(testing::HasSubstr("secret")));
    EXPECT_THAT(log, testing::Not(testing::HasSubstr("5f0c9a7e")));
}

// The same fixture with a secure address and useGate set, so the first socket leads to a gate that
// names the real server.
struct SecureGate : Connection {
    SecureGate() : Connection(Settings{.host = "gate", .port = 1, .secure = true, .other = {{"useGate", true}}}) {}
};

TEST_F(SecureGate, leads_to_the_game_server_and_stays_secure) {
    game->connect();
    auto& gate = far->last();
    gate.open();
    gate.send(Package::TYPE_HANDSHAKE, R"({"code":200})");
    EXPECT_EQ(gate.messages().at(0).route, "gate.gateHandler.queryEntry");
    gate.answer(4, {{"code", 200}, {"host", "server"}, {"port", 2}});
    EXPECT_FALSE(gate.live);
    // The game leaves the gate as soon as it has the server's address, so join already works on
    // the second socket. After the cut the third goes straight to the server without asking the
    // gate again.
    join().cut();
    pass(1100ms);
    game->connect(); // as the loading scene does meanwhile
    ASSERT_EQ(far->sockets.size(), 3u);
    for (size_t i : {0, 1, 2}) {
        EXPECT_EQ(far->sockets[i].host, i ? "server" : "gate");
        // The gate's reply gives only host and port. The secure setting has to be carried over
        // from the first address.
        EXPECT_TRUE(far->sockets[i].secure);
    }
}

// A gate can fail in three ways here: cut while opening, closed before it answers, or answering
// with a code other than 200. Each time the next attempt goes to the gate, since no server is
// known yet.
TEST_F(SecureGate, that_fails_or_names_no_server_is_asked_again) {
    game->defaultCallbacks({.connectNow = true, .onError = tells("error")});
    far->last().cut();
    pass(2100ms);
    far->last().open();
    far->last().close();
    pass(2100ms);
    EXPECT_THAT(told, ElementsAre("error", "error"));
    ASSERT_EQ(far->sockets.size(), 3u);
    greet().answer(4, {{"code", 500}});
    pass(16s);
    ASSERT_EQ(far->sockets.size(), 4u);
    EXPECT_EQ(far->last().host, "gate");
    greet().answer(4, {{"code", 200}, {"host", "server"}, {"port", 2}});
    join();
    EXPECT_TRUE(game->isConnected());
    EXPECT_EQ(far->liveSockets(), 1u);
}
