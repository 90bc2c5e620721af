// WebSocket connections and the probe, with peers that answer, hang up, lie or say nothing.
#include "base/network.h"
#include "tests/support/peers.h"
#include "tests/support/quiet_engine.h"
#include <gtest/gtest.h>

#include <cstdlib>
#include <thread>

namespace {
// What a socket tells, as one text: "open", "message hello", "close enough", "error".
struct SocketTest : testing::Test {
    // Members go in reverse order, so the socket is released while the engine it came from still
    // lives.
    QuietEngine engine;
    std::vector<std::string> told;
    std::unique_ptr<WebSocket> socket;

    // Assigning the new socket releases the one before it, so one fixture can open several in a
    // row. The text of an error is dropped: tests compare that it came, not how it was worded.
    void connect(int port, bool secure = false, const std::string& host = "127.0.0.1") {
        socket = engine.network->connect(
            host, port, secure,
            {
                .open = [this] { told.push_back("open"); },
                .message =
                    [this](std::span<const uint8_t> data) { told.push_back("message " + std::string(data.begin(), data.end())); },
                .close = [this](const std::string& reason) { told.push_back("close " + reason); },
                .error = [this](const std::string&) { told.push_back("error"); },
            });
    }
    void send(const std::string& text) { socket->send(Bytes(text.begin(), text.end())); }

    // Until so many things were told; a while longer shows that nothing follows.
    void until(size_t events) {
        // Gives up after 3000 rounds of at least 1 ms, so a peer that never answers ends in a
        // failed expectation and not in a hanging test.
        for (int i = 0; i < 3000 && told.size() < events; ++i) rest(1);
        rest(5);
    }
    // Each frame moves the engine by 1 ms and also sleeps 1 ms, because the connection needs real
    // time as well as frames.
    void rest(int frames) {
        for (int i = 0; i < frames; ++i) {
            engine.step(1ms);
            std::this_thread::sleep_for(1ms);
        }
    }
};
using Told = std::vector<std::string>;
} // namespace

TEST_F(SocketTest, messages_go_both_ways_and_a_close_is_told_once) {
    EchoPeer server(engine);
    connect(server.port());
    // Sent before the socket is open. The peer echoes what it gets, so the missing "message too
    // early" below shows that this text was dropped and not kept for later.
    send("too early");
    until(1);
    // 3 << 20 is 3,145,728 bytes. They have to come back as one message event, not in pieces.
    const std::string large(3 << 20, 'x');
    send("one");
    send(large);
    // The peer answers this word by closing with the reason "enough", which is the fourth event.
    send("bye");
    until(4);
    EXPECT_EQ(told, (Told{"open", "message one", "message " + large, "close enough"}));
    // After the close, neither a send nor a close of our own may add an event, so the count stays
    // at four.
    send("too late");
    socket->close();
    rest(5);
    EXPECT_EQ(told.size(), 4u);
}

TEST_F(SocketTest, a_close_of_our_own_lets_the_last_message_out) {
    EchoPeer server(engine);
    connect(server.port(), false, "localhost");
    until(1);
    send("last");
    socket->close();
    // Our own close is told with an empty reason, which leaves "close " with its blank. Only the
    // last entry is compared, as an echo of "last" may or may not come before it.
    for (int i = 0; i < 3000 && told.back() != "close "; ++i) rest(1);
    EXPECT_EQ(told.back(), "close ");
    EXPECT_EQ(server.received, Told{"last"});
}

TEST_F(SocketTest, every_failure_is_one_error) {
    EchoPeer server(engine), silent(engine, {.silent = true});
    HttpPeer web(engine);
    web.answer = [](auto&) { return httpPage("no sockets here"); };
    connect(server.port());
    until(1);
    // Makes the peer drop an open connection without a proper close, which has to be told as an
    // error and not as a close.
    send("crash");
    until(2);
    EXPECT_EQ(told, (Told{"open", "error"}));

    told.clear();
    connect(web.port());
    until(1);
    EXPECT_EQ(told, Told{"error"}) << "a web server that knows no sockets";

    told.clear();
    connect(1);
    until(1);
    EXPECT_EQ(told, Told{"error"}) << "nobody listens";

    told.clear();
    connect(80, false, "no-such-host.invalid");
    until(1);
    EXPECT_EQ(told, Told{"error"}) << "an unknown name";

    told.clear();
    connect(silent.port());
    rest(20);
    EXPECT_EQ(told, Told{});
    // One long frame carries the engine past its limit for opening, so no ten real seconds are
    // needed. The error has to come within this step, as no further frame follows before the
    // check.
    engine.step(10s);
    EXPECT_EQ(told, Told{"error"}) << "never answers";
}

TEST_F(SocketTest, a_released_socket_says_nothing_more) {
    EchoPeer server(engine);
    connect(server.port());
    socket = nullptr; // while it opens
    rest(20);
    connect(server.port());
    until(1);
    send("hello");
    // The echo of "hello" is still on its way here. The single "open" below belongs to the second
    // socket, so it also proves that the first one, released while opening, stayed silent.
    socket = nullptr;
    rest(20);
    EXPECT_EQ(told, Told{"open"});

    // It may also go inside its own event.
    auto& holder = socket;
    // The handler clears the fixture's own pointer through holder, so the WebSocket is destroyed
    // while its open event is still running. That the pointer is empty afterwards shows that the
    // event came.
    socket = engine.network->connect("127.0.0.1", server.port(), false, {.open = [&] { holder = nullptr; }});
    rest(20);
    EXPECT_FALSE(socket);
}

TEST(SecureSocket, only_a_certificate_that_can_be_checked_is_trusted) {
    TemporaryFolder folder;
    const auto certificate = (folder.path / "certificate.pem").string(), key = (folder.path / "key.pem").string();
    // The certificate signs itself and names only localhost, so whoever trusts this file may reach
    // the server by that name but not by its address.
    const auto make = fmt::format("openssl req -x509 -newkey ec -pkeyopt ec_paramgen_curve:prime256v1 -nodes -days 2 "
                                  "-subj /CN=localhost -addext subjectAltName=DNS:localhost -keyout {} -out {} 2>/dev/null",
                                  key, certificate);
    if (std::system(make.c_str()) != 0) GTEST_SKIP() << "no openssl to make a certificate";

    struct Case {
        const char* trusted; // what the device trusts
        const char* host;
        const char* told;
    };
    for (auto [trusted, host, expected] :
         {Case{"/dev/null", "localhost", "error"}, Case{certificate.c_str(), "localhost", "open"},
          Case{certificate.c_str(), "127.0.0.1", "error"}}) { // of another name
        // Set before the engine is made, and each case has an engine of its own, so nothing loaded
        // for one case can serve the next.
        setenv("SSL_CERT_FILE", trusted, 1);
        QuietEngine engine;
        EchoPeer server(engine, {.certificate = certificate, .key = key});
        std::string told;
        auto socket = engine.network->connect(host, server.port(), true,
                                              {.open = [&] { told = "open"; }, .error = [&](auto&) { told = "error"; }});
        for (int i = 0; i < 3000 && told.empty(); ++i) {
            engine.step(1ms);
            std::this_thread::sleep_for(1ms);
        }
        EXPECT_EQ(told, expected) << host << " with " << trusted;
    }
    // The variable belongs to the whole process and would otherwise reach the tests that run
    // later.
    unsetenv("SSL_CERT_FILE");
}

TEST(NetworkProbe, answers_in_ten_seconds_and_keeps_the_answer_for_two) {
    QuietEngine engine;
    auto server = std::make_unique<EchoPeer>(engine);
    const int port = server->port();
    std::vector<bool> answers;
    auto ask = [&](const std::string& host, int where) {
        engine.network->probe(host, where).then([&](bool reached) { answers.push_back(reached); });
    };
    auto steps = [&](int count) {
        for (int i = 0; i < count; ++i) engine.step(1ms), std::this_thread::sleep_for(1ms);
    };
    ask("127.0.0.1", port);
    // Asked again before the first answer is there: both callers have to get one.
    ask("127.0.0.1", port);
    steps(20);
    EXPECT_EQ(answers, (std::vector{true, true}));

    server = nullptr;
    // The server is gone, yet the answer is still true, and it comes within the call, without a
    // frame.
    ask("127.0.0.1", port);
    EXPECT_EQ(answers.size(), 3u) << "a kept answer comes at once";
    // Makes the kept answer too old, so the next question really tries to connect and finds
    // nobody.
    engine.step(2s);
    ask("127.0.0.1", port);
    steps(20);
    EXPECT_EQ(answers, (std::vector{true, true, true, false}));

    ask("192.0.2.1", 80); // an address for examples, where nobody answers
    steps(3);
    // Covers the whole limit in one frame. Whether the network refuses early or stays silent,
    // there is one more answer, and it is false.
    engine.step(10s);
    EXPECT_EQ(answers.size(), 5u);
    EXPECT_FALSE(answers.back());
}
