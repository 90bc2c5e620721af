// Whatever a socket says or leaves unsaid, the server goes on.
#include "base/log.h"
#include "tests/server/gambler.h"

#include <gtest/gtest.h>
#include <sys/resource.h>

// Sets silent, rude, deaf and displaced clients against a server and checks that the others are
// still served. The tests decide themselves when a BareClient beats, speaks or hangs up, and let
// the server work meanwhile with pass() and until(). leaveFiftyPlaces() starts the server under a
// low limit of open files and lifts it right after, so the places have to be worked out during
// start(), while the test can still open hundreds of sockets.
static void leaveFiftyPlaces(LoneServer& server) {
    rlimit files{};
    getrlimit(RLIMIT_NOFILE, &files);
    // The hard limit stays as it is, or the old soft limit could not be set again below.
    const rlimit few{100, files.rlim_max};
    setrlimit(RLIMIT_NOFILE, &few);
    server.start();
    setrlimit(RLIMIT_NOFILE, &files);
}

TEST(Sockets, that_never_greet_or_fall_silent_are_sent_away) {
    LoneServer server;
    BareSocket silent(server);
    BareClient polite(server, "phone"), vanished(server, "tablet");
    vanished.ask("joinRoom", {{"cityId", 1}});
    // Nine steps of 8 make 72. polite beats before each step, while the others say nothing all the
    // time.
    for (int i = 0; i < 9; ++i) polite.beat(), server.pass(8); // the others don't answer the farewell either
    silent.untilDismissed();
    EXPECT_EQ(server->players(), std::vector{polite.uid});
    EXPECT_TRUE(server->cityRoom(1).empty());
    EXPECT_TRUE(polite.ask("getUTCtime").contains("seconds"));
}

TEST(Sockets, that_enter_without_a_device_or_a_known_account_are_refused) {
    LoneServer server;
    for (const char* hash : {"", "a guess"}) {
        BareClient nobody(server, "", hash);
        EXPECT_TRUE(flag(nobody.entry, "isError"));
        nobody.untilDismissed();
    }
    EXPECT_TRUE(server->players().empty());
    BareClient anna(server, "phone");
    // One of the two is enough: no device is named here, but the hash is known.
    EXPECT_EQ(BareClient(server, "", text(anna.entry, "hash")).uid, anna.uid);
}

TEST(Sockets, that_name_ever_new_devices_get_one_new_account) {
    LoneServer server;
    BareClient line(server, "phone");
    const auto first = line.uid;
    line.enter("phone"); // as a game does when its goods have changed
    EXPECT_EQ(line.uid, first);
    line.enter("tablet");
    EXPECT_TRUE(flag(line.entry, "isError"));
    line.untilDismissed();
    BareClient next(server, "tablet"); // the game connects again
    EXPECT_NE(next.uid, first);
    // A second device is welcome here, because phone has its account already. What a connection
    // can't do is bring about a second new one.
    next.enter("phone");
    EXPECT_EQ(next.uid, first);
}

TEST(Sockets, that_talk_nonsense_and_hang_up_harm_nobody) {
    LoneServer server;
    BareClient polite(server, "phone");
    // The seed is fixed, so a failure comes again with the same bytes.
    Random random{1};
    for (int wave = 0; wave < 8; ++wave) {
        std::deque<BareClient> rude;
        // Twelve clients share eight names, so the last four take the places of rude0 to rude3.
        for (int i = 0; i < 12; ++i) rude.emplace_back(server, "rude" + std::to_string(i % 8)); // some displace others
        for (auto& client : rude) {
            client.tell("joinRoom", {{"cityId", 1}});
            for (int i = 0; i < 20; ++i) {
                Bytes nonsense(static_cast<size_t>(random.whole(0, 200)));
                for (auto& byte : nonsense) byte = static_cast<uint8_t>(random.whole(0, 5));
                client.send(nonsense);
                // Every third request, from the first on, has a word where a number belongs; the
                // others ask for up to 19 cards.
                client.tell("getCard", {{"cityId", 1}, {"noOfCards", i % 3 ? Record(i) : Record("many")}});
            }
        }
        rude.clear();
        polite.beat();
        server.pass(3);
        // The next wave uses the same names, so it waits until polite is alone again.
        server.until([&] { return server->players().size() == 1; });
    }
    EXPECT_EQ(server->players(), std::vector{polite.uid});
    EXPECT_TRUE(server->cityRoom(1).empty());
    EXPECT_TRUE(polite.ask("getUTCtime").contains("seconds"));
}

TEST(Sockets, that_never_read_are_dropped_while_the_room_goes_on) {
    LoneServer server;
    BareClient deaf(server, "deaf");
    deaf.ask("joinRoom", {{"cityId", 1}});
    const Record much{{"ballast", std::string(1 << 20, 'x')}};
    // Five megabytes that nobody reads. The drop must not happen inside push() but in a later turn
    // of the server, which until() waits for.
    for (int i = 0; i < 5; ++i) server->push(deaf.uid, much);
    EXPECT_TRUE(server->cityRoom(1).waits(deaf.uid)); // whoever walks the room's list and pushes can finish his walk
    server.until([&] { return server->players().empty(); });
    EXPECT_TRUE(server->cityRoom(1).empty());

    BareClient deafer(server, "deafer"); // the smallest words fill the memory too
    for (int i = 0; i < 20'000; ++i) server->push(deafer.uid, Record::object());
    server.until([&] { return server->players().empty(); });
}

TEST(Sockets, that_keep_silent_make_room_for_players_first_where_most_are) {
    LoneServer server;
    leaveFiftyPlaces(server);
    // Two addresses of one machine: the silent crowd comes from one, the slow player from the
    // other.
    constexpr uint32_t here = INADDR_LOOPBACK, there = here + 1;
    BareClient anna(server, "her phone"), slow(server, here);
    std::deque<BareSocket> silent;
    for (int i = 0; i < 100; ++i) silent.emplace_back(server, there);
    const BareClient ben(server, "his phone");
    EXPECT_GT(std::ranges::count_if(silent, &BareSocket::cut), 50);
    // The latest comer is still there, so room was made among those who had waited longer.
    EXPECT_FALSE(silent.back().cut());
    // slow connected before the crowd and was just as silent, but kept the place because the
    // crowd's address held far more.
    slow.enter("an old phone");
    EXPECT_TRUE(anna.ask("getUTCtime").contains("seconds"));
    EXPECT_EQ(server->players().size(), 3u);
}

TEST(Sockets, of_made_up_guests_make_room_for_who_plays_or_wants_to) {
    LoneServer server;
    leaveFiftyPlaces(server);
    Gambler anna(server, "her phone"), ben(server, "his phone");
    // A round played sets anna apart from the made-up guests, as the card he buys does for ben.
    anna.account().own()["rounds"] = 1;
    anna.ask("getUTCtime");
    EXPECT_TRUE(ben.buy(1).contains("card"));
    std::deque<BareClient> madeUp;
    // They enter like anybody else but never buy or play. With the second hundred they are four
    // times as many as the places.
    for (int i = 0; i < 100; ++i) madeUp.emplace_back(server, fmt::format("phone {}", i));
    Gambler clara(server, "her tablet"); // a newcomer, through the same proxy
    EXPECT_TRUE(clara.buy(1).contains("card"));
    for (int i = 0; i < 100; ++i) madeUp.emplace_back(server, fmt::format("tablet {}", i));
    for (Gambler* player : {&anna, &ben, &clara}) EXPECT_TRUE(player->ask("getUTCtime").contains("seconds"));
}

TEST(Sockets, that_never_pause_leave_the_others_and_the_clock_their_turn) {
    LoneServer server;
    BareClient loud(server, "loud"), polite(server, "phone");
    int done = 0, doneBefore = 0;
    const auto reply = Record::object();
    server->add("shout", [&](auto&) {
        // Sent during the very first shout, while the other 999 are still to be served.
        if (++done == 1) polite.tell("whisper");
        return reply;
    });
    // The comma stores the count before reply is returned, so doneBefore tells how many shouts
    // came before the whisper.
    server->add("whisper", [&](auto&) { return doneBefore = done, reply; });
    server->add("dawdle", [&](auto&) { return std::this_thread::sleep_for(5ms), ++done, reply; });

    constexpr int much = 1000;
    const Message shout{.type = Message::TYPE_REQUEST, .id = 1, .route = "connector.entryHandler.shout", .body = "{}"};
    Bytes inOne;
    for (int i = 0; i < much; ++i) std::ranges::copy(*writeMessage(Writer::client, shout), std::back_inserter(inOne));
    // All thousand go out in one piece, with no pause in which the whisper could slip in by luck.
    loud.send(inOne);
    server.until([&] { return done == much && doneBefore > 0; });
    EXPECT_LT(doneBefore, much / 10);

    done = 0;
    constexpr int slow = 50;
    for (int i = 0; i < slow; ++i) loud.tell("dawdle");
    // A single turn. Fifty requests of 5 ms would hold it for 250 ms; it has to end with fewer
    // than 25 done and leave the rest for later turns.
    server->poll();
    EXPECT_LT(done, slow / 2);
    server.until([&] { return done == slow; });
}

TEST(Sockets, that_were_displaced_are_served_no_more) {
    LoneServer server;
    BareClient older(server, "phone");
    BareClient newer(server, "phone");
    older.tell("joinRoom", {{"cityId", 1}});
    older.tell("getCard", {{"cityId", 1}, {"noOfCards", 4}});
    older.untilDismissed();
    // Five answers give the server time to come upon what older sent. Had that been served, the
    // four cards would have cost tokens and 50 wouldn't be left.
    for (int i = 0; i < 5; ++i) newer.ask("getUTCtime");
    EXPECT_EQ(newer.account().tokens(), 50);
    EXPECT_TRUE(server->cityRoom(1).empty());
    EXPECT_EQ(server->players(), std::vector{newer.uid});
}

TEST(Sockets, that_enter_leave_no_line_in_the_log) {
    GTEST_FLAG_SET(death_test_style, "threadsafe"); // a program of its own, in which no game has set up the log
    const auto linesOfAnEntry = [] {
        LoneServer server;
        int lines = 0;
        // Set once the server runs and taken back while anna is still connected, so just her entry
        // is counted.
        const auto before = setLogListener([&](std::string_view) { ++lines; });
        const BareClient anna(server, "phone");
        setLogListener(before);
        return lines;
    };
    // The number of lines becomes the exit code, which is how the other program reports it.
    EXPECT_EXIT(std::_Exit(linesOfAnEntry()), testing::ExitedWithCode(0), "");
}

TEST(Sockets, that_ask_for_nonsense_write_few_and_plain_lines_into_the_log) {
    LoneServer server;
    BareClient client(server, "phone");
    std::vector<std::string> lines;
    const auto before = setLogListener([&](std::string_view line) { lines.emplace_back(line); });
    // Asked three times, logged once. Each byte that isn't plain text turns into one question
    // mark: two before [2J and three after it.
    for (int i = 0; i < 3; ++i) client.ask("gold\n\x1B[2J\xC2\x9B\rServer: all is well");
    EXPECT_EQ(lines, std::vector<std::string>{"Server: nobody answers connector.entryHandler.gold??[2J???Server: all is well"});
    for (int i = 0; i < 300; ++i) client.ask(fmt::format("gold {}", i));
    EXPECT_LE(lines.size(), 100u);
    // The listener writes into lines, so it has to go before lines does.
    setLogListener(before);
}

TEST(Sockets, a_server_that_cannot_start_names_the_port_or_the_folder) {
    LoneServer first;
    const auto complaint = [](const Settings& settings) -> std::string {
        try {
            server::GameServer second(settings);
        } catch (const std::exception& error) {
            return error.what();
        }
        // A server that does start gives an empty complaint, in which neither the port nor the
        // folder is found, and the test fails.
        return "";
    };
    auto taken = first.settings, blocked = first.settings;
    taken.port = first->port();
    // accounts.db is a file of the first server, so no folder can be made below it.
    blocked.home = first.folder.path / "server/accounts.db/home";
    EXPECT_NE(complaint(taken).find("port " + std::to_string(taken.port)), std::string::npos);
    EXPECT_NE(complaint(blocked).find(blocked.home.string()), std::string::npos);
}
