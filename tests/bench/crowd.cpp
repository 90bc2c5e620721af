// Thousands of players at once, each with a socket of his own: how long they wait for the server's answers. Each enters, looks
// around, buys two cards, daubs what is called, calls his bingos, and begins again. The server runs in a process of its own.
//
//   taskset -c 0-3 build/pellory-bench --benchmark_filter=crowd
//
// Where others compute beside it, their work is measured too, unless it goes first: sudo chrt -f 5 taskset ...
#include "rules/message_compressor.h"
#include "rules/wire.h"
#include "server/game_server.h"
#include "tests/support/quiet_engine.h"

#include <arpa/inet.h>
#include <benchmark/benchmark.h>
#include <csignal>
#include <fcntl.h>
#include <netinet/tcp.h>
#include <sys/epoll.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {
using namespace std::chrono_literals;
using Clock = std::chrono::steady_clock;
// The last guest sets out within 20 seconds, so 30 leave the late ones some time to enter before
// the watching begins.
constexpr auto arrival = 30s, evening = 90s; // until all are there, and how long they are watched from then on

// Forks a child that runs the server on a port the system picks, and learns that port through a
// pipe. The constructor returns only once the port has arrived, so guests can connect from then
// on.
struct ServerProcess {
    TemporaryFolder folder;
    int port = 0;
    pid_t process = 0;

    ServerProcess() {
        int ends[2];
        if (pipe(ends) != 0 || (process = fork()) < 0) throw std::runtime_error("no process for the server");
        if (process == 0) {
            setLogListener([](std::string_view) {});
            server::GameServer server({.port = 0, .storage = "http://127.0.0.1:0", .probePort = 0, .home = folder.path});
            port = server.port();
            if (write(ends[1], &port, sizeof port) != sizeof port) _exit(1);
            // If the bench dies without running the destructor, process 1 adopts the child, and
            // the loop ends instead of leaving a server behind.
            while (getppid() != 1)
                if (!server.poll()) server.wait();
            // Leaves without running destructors, since the child holds copies of what the parent
            // owns, such as folder.
            _exit(0);
        }
        // With the parent's own writing end still open, read would block for good if the child
        // died before writing. Closed, it returns 0 and the constructor throws.
        close(ends[1]);
        const bool listens = read(ends[0], &port, sizeof port) == sizeof port;
        close(ends[0]);
        if (!listens) throw std::runtime_error("the server doesn't start");
    }
    ~ServerProcess() {
        kill(process, SIGKILL);
        // Waits until the server is really gone, because folder is destroyed right after this
        // body.
        waitpid(process, nullptr, 0);
    }
};

// What all players share: the time, and how long each answer took.
struct Crowd {
    const int port;
    const int sockets = epoll_create1(0);
    // Sorted by due time, so the first entry is the next one due. A multimap keeps plans that fall
    // on the same instant.
    std::multimap<Clock::time_point, std::function<void()>> plans;
    std::vector<double> waits; // ms
    // Decides by when an answer comes, not when it was asked: a question from before the watching
    // counts if its answer arrives during it.
    bool watching = false;
    int lost = 0, rounds = 0;
    Random random{1};

    void after(double seconds, std::function<void()> plan) {
        plans.emplace(Clock::now() + std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(seconds)),
                      std::move(plan));
    }
    double between(double shortest, double longest) { return shortest + (longest - shortest) * random.fraction(); }
    void run(Clock::duration time);
};

// One player, driven wholly by callbacks from Crowd::run: hear() for what the socket brings, plans
// for what he does after a pause. Entering leads to lookAround, then buy, then daubs for the
// numbers called, until a push closes the round and sends him back to lookAround. Epoll and the
// plans keep his address, so he must neither move nor be destroyed while the crowd runs.
class Guest {
public:
    Guest(Crowd& crowd, int number) : crowd(crowd), number(number) {}
    Guest(const Guest&) = delete;
    ~Guest() { close(socket); }

    void arrive() {
        socket = ::socket(AF_INET, SOCK_STREAM, 0);
        const sockaddr_in address{AF_INET, htons(static_cast<uint16_t>(crowd.port)), {htonl(INADDR_LOOPBACK)}};
        if (connect(socket, reinterpret_cast<const sockaddr*>(&address), sizeof address) != 0) return leave();
        // Set only after connecting, which may block. From here on recv returns -1 when nothing is
        // left, which ends the reading loop in hear().
        fcntl(socket, F_SETFL, O_NONBLOCK);
        const int on = 1;
        setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
        epoll_event event{.events = EPOLLIN, .data = {.ptr = this}};
        epoll_ctl(crowd.sockets, EPOLL_CTL_ADD, socket, &event);
        write("GET / HTTP/1.1\r\nHost: here\r\nUpgrade: websocket\r\nConnection: Upgrade\r\n"
              "Sec-WebSocket-Key: AAAAAAAAAAAAAAAAAAAAAA==\r\nSec-WebSocket-Version: 13\r\n\r\n");
    }

    void hear() {
        char buffer[65536];
        ssize_t got;
        while ((got = recv(socket, buffer, sizeof buffer, 0)) > 0) arrived.append(buffer, buffer + got);
        if (got == 0) return leave();
        if (!greeted) {
            const auto end = arrived.find("\r\n\r\n");
            if (end == arrived.npos) return;
            // Frames may come in the same read as the HTTP answer, so only the answer is cut off
            // and the rest is decoded below.
            arrived.erase(0, end + 4);
            greeted = true;
            send(*Package::encode(Writer::client, Package::TYPE_HANDSHAKE_ACK));
            enter();
        }
        while (const auto frame = next())
            for (const auto& package : Package::decode(Writer::server, *frame))
                if (auto message =
                        package.type == Package::TYPE_DATA ? Message::decode(Writer::server, package.body) : std::nullopt)
                    take(*message);
    }

private:
    using Then = std::function<void(const Record&)>;
    struct Question {
        Clock::time_point asked;
        Then then;
    };

    // The exchange to -1 makes a second call return early, so a guest is counted as lost once. The
    // -1 also stops ask() and beat(), and with them his chain of plans.
    void leave() {
        if (socket < 0) return;
        ++crowd.lost;
        close(std::exchange(socket, -1));
    }

    // Without MSG_NOSIGNAL, writing to a connection the server has closed would raise SIGPIPE and
    // end the whole bench.
    void write(std::string_view bytes) { ::send(socket, bytes.data(), bytes.size(), MSG_NOSIGNAL); }
    // Packs a message into one binary WebSocket frame. The bit 0x80 marks it as masked, as a
    // client's frames must be, and four bytes of mask precede the message. From 126 bytes on, the
    // length takes two more bytes, high one first: 300 bytes give FE 01 2C.
    void send(const Bytes& message) {
        std::string frame{'\x82'};
        if (message.size() < 126) frame += static_cast<char>(0x80 | message.size());
        else frame += {'\xFE', static_cast<char>(message.size() >> 8), static_cast<char>(message.size())};
        write(frame.append(4, '\0').append(message.begin(), message.end()));
    }
    // Takes one whole frame off the front of arrived, or nothing until all of it is there. A
    // server's frames carry no mask, so the message follows the length directly. With 7E 01 2C
    // after the first byte, head is 4 and length 1 * 256 + 44 = 300, so it waits for 304 bytes.
    std::optional<Bytes> next() {
        const auto byte = [&](size_t at) -> size_t { return static_cast<uint8_t>(arrived[at]); };
        if (arrived.size() < 4) return std::nullopt;
        const size_t head = byte(1) == 126 ? 4 : 2, length = head == 4 ? byte(2) << 8 | byte(3) : byte(1);
        if (arrived.size() < head + length) return std::nullopt;
        Bytes frame(&arrived[head], &arrived[head + length]);
        arrived.erase(0, head + length);
        return frame;
    }

    void ask(const std::string& route, const Record& body, Then then = {}) {
        if (socket < 0) return;
        // Runs from 1 to 126 and then starts again at 1. An answer has to come before its number
        // is used again, as the new question replaces the old one in the map.
        id = id % 126 + 1;
        questions[id] = {Clock::now(), std::move(then)};
        send(*writeMessage(
            Writer::client,
            {.type = Message::TYPE_REQUEST, .id = id, .route = "connector.entryHandler." + route, .body = writeRecord(body)}));
    }

    void take(const Message& message) {
        const auto body = readRecord(message.body).value_or(Record());
        if (message.type == Message::TYPE_PUSH) return hearCall(body);
        // Taken out of the map before its callback runs, because the callback may ask again and
        // change the map.
        const auto question = questions.extract(message.id);
        if (!question) return;
        if (crowd.watching)
            crowd.waits.push_back(std::chrono::duration<double, std::milli>(Clock::now() - question.mapped().asked).count());
        if (question.mapped().then) question.mapped().then(body);
    }

    void enter() {
        ask("entry", MessageCompressor::encode({{"deviceId", "phone " + std::to_string(number)}}), [this](const Record&) {
            ask("getUTCtime", {{"u", "fsa"}});
            ask("getOtherInfo", Record::object());
            beat();
            lookAround();
        });
    }
    // Plans itself anew every five seconds, and stops once the guest has left.
    void beat() {
        if (socket < 0) return;
        send(*Package::encode(Writer::client, Package::TYPE_HEARTBEAT));
        crowd.after(5, [this] { beat(); });
    }
    void lookAround() {
        crowd.after(crowd.between(2, 10), [this] {
            ask("leaveRoom", Record::object());
            ask("joinRoom", {{"cityId", 1}}, [this](const Record&) { crowd.after(crowd.between(1, 6), [this] { buy(); }); });
        });
    }
    // A successful purchase plans nothing further: from then on the pushes carry the guest along,
    // through hearCall.
    void buy() {
        ask("getCard", {{"cityId", 1}, {"noOfCards", 2}, {"active", 1}}, [this](const Record& reply) {
            if (!reply.contains("card")) return lookAround(); // no tokens left: watches the others
            gid = text(reply, "gid");
            cards = reply["card"];
        });
    }
    void hearCall(const Record& push) {
        if (flag(push, "start") || flag(push, "gameCrash")) {
            ++crowd.rounds;
            // Later calls find no cards and plan nothing, but daubs already planned still go out.
            cards.clear();
            ask("getWeeklyRank", Record::object());
            return lookAround();
        }
        const int number = whole(field(push, "card"), "number");
        // A push without a called number yields 0 and is passed over. If both cards hold the
        // number, each gets a daub after a pause of its own.
        for (size_t card = 0; number && card < cards.size(); ++card)
            if (std::find(cards[card].begin(), cards[card].end(), number) != cards[card].end())
                crowd.after(crowd.between(0.4, 2.5), [this, number, card] { daub(static_cast<int>(card), number); });
    }
    void daub(int card, int number) {
        ask("activate", {{"gid", gid}, {"cardId", card}, {"number", number}}, [this, card](const Record& answer) {
            if (flag(answer, "isBingo")) ask("checkBingo", {{"gid", gid}, {"cardId", card}});
        });
    }

    Crowd& crowd;
    const int number;
    int socket = -1;
    uint32_t id = 0;
    bool greeted = false;
    std::string arrived, gid;
    std::map<uint32_t, Question> questions;
    Record cards = Record::array();
};

// Alternates between sockets and due plans until the time is up. Epoll waits at most 1 ms, so a
// plan starts little later than it is due. Each plan is taken out before it is called, since it
// may add others.
void Crowd::run(Clock::duration time) {
    for (const auto end = Clock::now() + time; Clock::now() < end;) {
        epoll_event events[256];
        const int count = epoll_wait(sockets, events, 256, 1);
        for (int i = 0; i < count; ++i) static_cast<Guest*>(events[i].data.ptr)->hear();
        while (!plans.empty() && plans.begin()->first <= Clock::now()) plans.extract(plans.begin()).mapped()();
    }
}

void crowd(benchmark::State& state) {
    rlimit files{};
    getrlimit(RLIMIT_NOFILE, &files);
    // Each guest needs a socket here and another in the server. The limit is raised before the
    // fork, so the child inherits it.
    files.rlim_cur = files.rlim_max;
    setrlimit(RLIMIT_NOFILE, &files);
    ServerProcess server;
    Crowd crowd{.port = server.port};
    // A deque leaves its elements in place as it grows, which the pointers held by epoll and the
    // plans depend on.
    std::deque<Guest> guests;
    for (int i = 0; i < state.range(0); ++i) {
        auto& guest = guests.emplace_back(crowd, i);
        crowd.after(crowd.between(0, 20), [&] { guest.arrive(); });
    }
    crowd.run(arrival);
    crowd.watching = true;
    for (auto _ : state) crowd.run(evening);
    std::ranges::sort(crowd.waits);
    // Needs the waits sorted. Of 8 waits, 0.5 gives 0.5 * 7 = 3.5, cut to index 3, the fourth
    // fastest.
    const auto slowest = [&](double part) {
        return crowd.waits.empty() ? 0 : crowd.waits[static_cast<size_t>(part * static_cast<double>(crowd.waits.size() - 1))];
    };
    state.counters["answers_a_second"] = static_cast<double>(crowd.waits.size()) / std::chrono::duration<double>(evening).count();
    state.counters["half_within_ms"] = slowest(0.5);
    state.counters["99%_within_ms"] = slowest(0.99);
    state.counters["all_within_ms"] = slowest(1);
    state.counters["lost"] = crowd.lost;
    state.counters["rounds"] = crowd.rounds;
}
BENCHMARK(crowd)->Arg(300)->Arg(1000)->Arg(2000)->Arg(3000)->Unit(benchmark::kSecond)->Iterations(1);
} // namespace
