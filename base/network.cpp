// The game's only file that sees Boost: including it takes long.
#include "base/network.h"

#include <atomic>
#include <boost/asio/connect.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/ssl.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/beast/websocket/ssl.hpp>
#include <deque>
#include <map>
#include <netdb.h>
#include <thread>

namespace asio = boost::asio;
namespace beast = boost::beast;
using asio::ip::tcp;
using boost::system::error_code;

namespace {
constexpr Millis longestStep = 10s; // of opening a connection: on a slow line all of them together take longer
// How long a closing connection may wait for the other side, and how long a probe's answer serves
// later callers.
constexpr Millis closingTime = 3s, probeKept = 2s;
constexpr size_t longestMessage = (16 << 20) + 64; // what 24 bits of length can say, and its heads

// The machine's lookups wait for answers from far away, so each has a thread of its own. Nobody waits for that thread:
// it leaves its finding here, and whoever has lost interest never looks.
struct Lookup {
    // Set last by the thread and read first by the game: once it is true, the list is complete and
    // no longer changes.
    std::atomic<bool> done = false;
    std::vector<tcp::endpoint> found;
};

std::shared_ptr<Lookup> lookUp(const std::string& host, int port) {
    auto lookup = std::make_shared<Lookup>();
    error_code notAnAddress;
    const auto address = asio::ip::make_address(host, notAnAddress);
    // An address in digits needs no thread. Its finding still waits for the next poll(), like any
    // other.
    if (!notAnAddress) {
        lookup->found.emplace_back(address, static_cast<uint16_t>(port));
        lookup->done = true;
        return lookup;
    }
    // The thread holds its own share of the lookup, so it can finish even when the Network is
    // gone.
    auto work = [lookup, host, port] {
        addrinfo wanted{};
        wanted.ai_flags = AI_ADDRCONFIG;
        // Without this each address would come several times, once for every kind of socket.
        wanted.ai_socktype = SOCK_STREAM;
        addrinfo* all = nullptr;
        if (getaddrinfo(host.c_str(), nullptr, &wanted, &all) == 0) {
            for (auto* one = all; one; one = one->ai_next) {
                tcp::endpoint endpoint;
                if (one->ai_addrlen > endpoint.capacity()) continue;
                std::memcpy(endpoint.data(), one->ai_addr, one->ai_addrlen);
                endpoint.resize(one->ai_addrlen);
                // No service was asked for, so the copied address has no port yet.
                endpoint.port(static_cast<uint16_t>(port));
                lookup->found.push_back(endpoint);
            }
            freeaddrinfo(all);
        }
        // A failed lookup ends here too, with an empty list, which start() reports as "no
        // address".
        lookup->done = true;
    };
    try {
        std::thread(std::move(work)).detach();
    } catch (const std::system_error&) { // no thread to be had: as if the name were unknown
        lookup->done = true;
    }
    return lookup;
}

// A connection on its way, open or closing. Its pending operations keep it alive.
class Connection : public std::enable_shared_from_this<Connection> {
public:
    Connection(const Clock& clock, std::optional<Millis>& heard, WebSocketEvents events)
        : clock(clock), heard(heard), events(std::make_shared<WebSocketEvents>(std::move(events))) {}
    virtual ~Connection() = default;
    virtual void start(const std::vector<tcp::endpoint>& endpoints) = 0;
    virtual void send(Bytes message) = 0;

    void close() {
        if (ended || closing) return;
        closing = true;
        // An open connection gets 3 s to say goodbye. One still on its way has nobody to take
        // leave of: its deadline is now, and the next check ends it with the close event.
        deadline = clock.steady() + (open ? closingTime : 0ms);
        if (open) farewell();
    }

    // Ends without any event. A fresh, empty set of listeners replaces the old one instead of
    // clearing it, because one of the old may be running at this moment.
    void release() {
        ended = true;
        events = std::make_shared<WebSocketEvents>();
        cut();
    }

    // An open connection has no deadline, so quiet alone never ends it here. Opening and closing
    // are what is timed.
    bool late() const { return !ended && deadline && clock.steady() >= *deadline; }
    void giveUp() { end(closing ? "" : "no answer in time"); }

protected:
    void hear() { // the other side
        heard = clock.steady();
        // Each step of opening gets its own 10 s. Not while closing, or a talkative peer could put
        // off the end for as long as it likes.
        if (!open && !closing) deadline = *heard + longestStep;
    }
    virtual void farewell() = 0;
    virtual void cut() = 0; // without a word; what is pending ends soon after

    // Tells the one last event: "close" when a side closed the connection, "error" when it broke or never came about.
    void end(const std::string& reason, bool closedByPeer = false) {
        // The listeners are kept before release() drops them. Releasing comes first, so whoever is
        // told finds the connection ended, and a second end() has nobody left to tell.
        const auto listeners = events;
        const bool closed = closing || closedByPeer;
        release();
        if (auto& event = closed ? listeners->close : listeners->error) guarded([&] { event(reason); });
    }

    const Clock& clock;
    std::optional<Millis>& heard;            // of all connections
    std::shared_ptr<WebSocketEvents> events; // held by whoever calls one: the game may release the socket meanwhile
    // Runs from the start, so the name lookup counts as the first step.
    std::optional<Millis> deadline = clock.steady() + longestStep;
    // Open stays true while closing; ended is final.
    bool open = false, closing = false, ended = false;
};

// The TCP socket beneath, with or without TLS, so that connecting, options and cutting are written
// once.
tcp::socket& lowest(tcp::socket& socket) { return socket; }
tcp::socket& lowest(asio::ssl::stream<tcp::socket>& stream) { return stream.next_layer(); }

template <class Stream> class Client : public Connection {
public:
    template <class... Args>
    Client(const Clock& clock, std::optional<Millis>& heard, std::string host, int port, WebSocketEvents events, Args&&... args)
        : Connection(clock, heard, std::move(events)), host(std::move(host)), port(port), socket(std::forward<Args>(args)...) {}

    void start(const std::vector<tcp::endpoint>& endpoints) override {
        // The handle may have been dropped while the name was looked up.
        if (ended) return;
        if (endpoints.empty()) return end("no address for " + host);
        asio::async_connect(lowest(socket.next_layer()), endpoints, then([this] {
                                error_code ignored;
                                lowest(socket.next_layer()).set_option(tcp::no_delay(true), ignored);
                                secure();
                            }));
    }

    void send(Bytes message) override {
        // Messages before the open event or after close() are dropped without a word.
        if (!open || closing) return;
        outgoing.push_back(std::move(message));
        // A WebSocket stream allows one write at a time. With more than one message waiting a
        // write is already under way, and it takes the next by itself.
        if (outgoing.size() == 1) write();
    }

private:
    // The next step after an operation, unless it failed or the connection has ended meanwhile.
    template <class F> auto then(F next) {
        // The captured self keeps the connection alive until the operation has ended. The trailing
        // parameters swallow what differs between operations, such as an endpoint or a count of
        // bytes.
        return [this, self = shared_from_this(), next = std::move(next)](error_code error, auto&&...) {
            if (ended) return;
            if (!error) return next();
            const bool closedByPeer = error == beast::websocket::error::closed;
            // After our own close() any failure is the expected end. Otherwise the peer's close
            // brings its reason, and everything else is an error.
            if (closing) end("");
            else end(closedByPeer ? socket.reason().reason.c_str() : error.message(), closedByPeer);
        };
    }

    void secure() {
        hear();
        if constexpr (std::is_same_v<Stream, tcp::socket>) {
            greet();
        } else {
            auto& tls = socket.next_layer();
            error_code notAnAddress;
            asio::ip::make_address(host, notAnAddress);
            // The server's name is sent for names only; TLS doesn't allow an address in digits
            // there.
            if (notAnAddress) SSL_set_tlsext_host_name(tls.native_handle(), host.c_str());
            // The certificate must be issued for this host, besides coming from an authority that
            // the context accepts.
            tls.set_verify_callback(asio::ssl::host_name_verification(host));
            tls.async_handshake(asio::ssl::stream_base::client, then([this] {
                                    hear();
                                    greet();
                                }));
        }
    }

    void greet() {
        socket.binary(true);
        // A longer message makes the read fail, which ends the connection.
        socket.read_message_max(longestMessage);
        socket.async_handshake(fmt::format("{}:{}", host, port), "/", then([this] {
                                   // Closed during the handshake: it must not open any more, and
                                   // the deadline set by close() ends it.
                                   if (closing) return;
                                   hear();
                                   open = true;
                                   deadline.reset();
                                   // This merely begins the reading. Its handler runs from the
                                   // event loop later, so no message comes before the open event.
                                   read();
                                   if (auto listeners = events; listeners->open) guarded(listeners->open);
                               }));
    }

    void read() {
        socket.async_read(incoming, then([this] {
                              hear();
                              // The bytes belong to the buffer and are gone after the callback; a
                              // listener that needs them longer must copy them.
                              const std::span data(static_cast<const uint8_t*>(incoming.data().data()), incoming.size());
                              if (auto listeners = events; listeners->message) guarded([&] { listeners->message(data); });
                              incoming.consume(incoming.size());
                              // Reading goes on while closing, because the peer's answer to the
                              // close arrives this way. The listener may have ended the
                              // connection, hence the question.
                              if (!ended) read();
                          }));
    }

    void write() {
        socket.async_write(asio::buffer(outgoing.front()), then([this] {
                               // The message stays at the front until now, because the operation
                               // reads from it. Adding to the back of a deque doesn't move it.
                               outgoing.pop_front();
                               if (!outgoing.empty()) write();
                               else if (closing) farewell();
                           }));
    }

    void farewell() override {
        // With two messages waiting, close() gets no further than this; write() sends both and
        // comes back here with an empty queue.
        if (!outgoing.empty()) return; // what was sent before the close goes out first
        // The peer's answer ends the reading, and that reports the close.
        socket.async_close(beast::websocket::close_code::normal, [self = shared_from_this()](error_code) {});
    }

    void cut() override {
        error_code ignored;
        // Closing the socket cancels what is pending. Those handlers find the connection ended and
        // return.
        lowest(socket.next_layer()).close(ignored);
    }

    const std::string host;
    const int port;
    beast::websocket::stream<Stream> socket;
    beast::flat_buffer incoming;
    std::deque<Bytes> outgoing;
};

struct Handle : WebSocket { // what the game holds
    explicit Handle(const std::shared_ptr<Connection>& connection) : connection(connection) {}
    ~Handle() override {
        if (auto held = connection.lock()) held->release();
    }
    void send(Bytes message) override {
        if (auto held = connection.lock()) held->send(std::move(message));
    }
    void close() override {
        if (auto held = connection.lock()) held->close();
    }
    // Weak, so an ended connection can go once its last operation is done. Calls after that do
    // nothing.
    std::weak_ptr<Connection> connection;
};

struct Probe {
    Probe(const Clock& clock, asio::io_context& io) : clock(clock), socket(io) {}
    const Clock& clock;
    tcp::socket socket;
    std::optional<bool> answer;
    Millis until = clock.steady() + Network::longestProbe; // the latest time to answer, then how long the answer is kept
    std::vector<Later<bool>> waiting;

    void finish(bool reached) {
        // The first result counts. On a timeout the closing socket makes the connect handler come
        // back as well, and it stops here.
        if (answer) return;
        answer = reached;
        until = clock.steady() + probeKept;
        error_code ignored;
        socket.close(ignored);
        // The list is emptied before anyone is told, since a listener may probe again.
        for (auto& later : std::exchange(waiting, {})) later.set(reached);
    }
};
} // namespace

struct Network::Inside {
    const Clock& clock;
    // Stands before io and so outlives it: connections refer to this value, and handlers pending
    // in io can hold the last share of one.
    std::optional<Millis> heard;
    asio::io_context io{1};
    // Without this the loop would stop as soon as it ran out of work, and later polls would do
    // nothing until a restart.
    asio::executor_work_guard<asio::io_context::executor_type> open = asio::make_work_guard(io);
    std::optional<asio::ssl::context> tls; // made when it is first needed: reading all certificates takes a while
    struct Pending {
        std::shared_ptr<Lookup> lookup;
        std::function<void(const std::vector<tcp::endpoint>&)> next;
    };
    std::vector<Pending> lookups;
    // For the deadlines only; lookups and pending operations are what keep a connection alive.
    std::vector<std::weak_ptr<Connection>> connections;
    std::map<std::string, std::shared_ptr<Probe>> probes;

    asio::ssl::context& secure() {
        if (tls) return *tls;
        tls.emplace(asio::ssl::context::tls_client);
        error_code ignored; // without certificates nobody is trusted
        SSL_CTX_set_min_proto_version(tls->native_handle(), TLS1_2_VERSION);
        tls->set_default_verify_paths(ignored);
        tls->set_verify_mode(asio::ssl::verify_peer);
        return *tls;
    }

    bool takeLookups() {
        // Taken out of the list before anyone is called: a listener may connect again, which adds
        // to the list.
        std::vector<Pending> done;
        std::erase_if(lookups, [&](auto& pending) {
            if (!pending.lookup->done) return false;
            done.push_back(pending);
            return true;
        });
        for (auto& pending : done) pending.next(pending.lookup->found);
        return !done.empty();
    }

    void checkDeadlines() {
        const Millis now = clock.steady();
        std::erase_if(connections, [](auto& connection) { return connection.expired(); });
        std::erase_if(probes, [&](auto& entry) { return entry.second->answer && now >= entry.second->until; });
        std::vector<std::shared_ptr<Connection>> silent; // whoever is told may begin new ones
        for (auto& connection : connections)
            if (auto held = connection.lock(); held && held->late()) silent.push_back(held);
        std::vector<std::shared_ptr<Probe>> unanswered;
        for (auto& [where, probe] : probes)
            if (!probe->answer && now >= probe->until) unanswered.push_back(probe);
        // One that an earlier listener has released has no listeners left and ends quietly.
        for (auto& connection : silent) connection->giveUp();
        for (auto& probe : unanswered) probe->finish(false);
    }
};

Network::Network(const Clock& clock) : inside(std::make_unique<Inside>(clock)) {}
Network::~Network() = default;

std::unique_ptr<WebSocket> Network::connect(const std::string& host, int port, bool secure, WebSocketEvents events) {
    std::shared_ptr<Connection> connection;
    if (secure)
        connection = std::make_shared<Client<asio::ssl::stream<tcp::socket>>>(inside->clock, inside->heard, host, port,
                                                                              std::move(events), inside->io, inside->secure());
    else
        connection =
            std::make_shared<Client<tcp::socket>>(inside->clock, inside->heard, host, port, std::move(events), inside->io);
    inside->connections.push_back(connection);
    // Holds the connection until its lookup is done; from then on its operations do. No event can
    // come before the next poll().
    inside->lookups.push_back({lookUp(host, port), [connection](auto& endpoints) { connection->start(endpoints); }});
    return std::make_unique<Handle>(connection);
}

// The maximum means that nothing has been heard since the start.
Millis Network::silence() const { return inside->heard ? inside->clock.steady() - *inside->heard : Millis::max(); }

Later<bool> Network::probe(const std::string& host, int port) {
    Later<bool> later;
    // A new key gives an empty slot, which is filled below in the same call; checkDeadlines()
    // relies on finding none empty.
    auto& probe = inside->probes[fmt::format("{}:{}", host, port)];
    if (probe && probe->answer && inside->clock.steady() < probe->until) {
        later.set(*probe->answer);
        return later;
    }
    // A probe still without an answer is shared: the caller just joins those who wait.
    if (!probe || probe->answer) {
        probe = std::make_shared<Probe>(inside->clock, inside->io);
        inside->lookups.push_back({lookUp(host, port), [probe](auto& endpoints) {
                                       // The lookup can take longer than the probe may, and then
                                       // the answer is already no. An empty list makes the connect
                                       // fail, which also counts as unreachable.
                                       if (probe->answer) return;
                                       asio::async_connect(
                                           probe->socket, endpoints,
                                           [probe](error_code error, const tcp::endpoint&) { probe->finish(!error); });
                                   }});
    }
    probe->waiting.push_back(later);
    return later;
}

bool Network::poll() {
    // Lookups come first, so a connection they start can move on in this same call. Deadlines come
    // last: after a long frame, an answer that has already arrived is heard before silence is
    // judged.
    bool any = inside->takeLookups();
    any |= inside->io.poll() > 0;
    inside->checkDeadlines();
    return any;
}
