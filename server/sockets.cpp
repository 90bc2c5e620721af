/*
 * Serves games over WebSockets and files over HTTP from a single io_context, whose handlers run
 * only while poll or wait is being called. Each accepted connection becomes a GameSocket or
 * FileSocket that its own pending handlers keep alive, and it stands in a shared list of visitors
 * for as long as it exists. When the list is full, a newcomer gets in only if somebody who isn't
 * playing can be sent away. Messages from a game pass through read and hear to the SocketEvents,
 * and answers leave through a queue with one write under way at a time.
 */
#include "server/sockets.h"

#include "base/log.h"

#include <boost/asio.hpp>
#include <boost/beast.hpp>
#include <deque>
#include <fmt/format.h>
#include <list>
#include <map>
#include <sys/resource.h>

namespace server {
namespace asio = boost::asio;
namespace beast = boost::beast;
using boost::system::error_code;
using Tcp = asio::ip::tcp;

namespace {
constexpr auto patience = std::chrono::seconds(30);         // with a socket that doesn't finish its farewell
constexpr auto openingTime = std::chrono::seconds(11);      // a game whose socket doesn't open in ten has begun another
constexpr auto longestTurn = std::chrono::milliseconds(20); // then the rooms' clocks go on
constexpr size_t largestMessage = 1 << 20, largestGreeting = 1 << 16;
constexpr size_t mostWaiting = 1 << 20, sizeOfNothing = 64; // what even an empty message takes while it waits
constexpr size_t ownFiles = 50;                             // that the server keeps for accounts, tables and pictures

// Whoever holds a socket open, and with it one of the files that the system lets this program have.
class Visitor {
public:
    using All = std::list<Visitor*>; // who has been here for longest stands first

    // The list keeps the other iterators valid when one entry goes, so each visitor can remember
    // his place and erase it himself.
    Visitor(All& all, const Tcp::socket& socket) : all(all), place(all.insert(all.end(), this)) {
        // A peer may be gone already. The form with an error code doesn't throw; an exception here
        // would skip the destructor and leave a dangling pointer in the list.
        error_code gone;
        from = socket.remote_endpoint(gone).address();
    }
    Visitor(const Visitor&) = delete;
    virtual ~Visitor() { all.erase(place); }

    virtual bool mayStay() const = 0; // when others wait for a place
    virtual void sendAway() = 0;      // at once

    asio::ip::address from;

private:
    All& all;
    All::iterator place;
};

// Of the address that holds most places without playing, the one who has been here for longest goes.
bool makeRoom(const Visitor::All& visitors) {
    std::map<asio::ip::address, std::pair<int, Visitor*>> idle;
    // try_emplace keeps the visitor it saw first, and the list runs from oldest to newest, so each
    // address ends up with its count and its oldest idle visitor. With three idle ones from one
    // address and one from another, the oldest of the three goes.
    for (auto* visitor : visitors)
        if (!visitor->mayStay()) ++idle.try_emplace(visitor->from, 0, visitor).first->second.first;
    const auto greediest =
        std::max_element(idle.begin(), idle.end(), [](auto& a, auto& b) { return a.second.first < b.second.first; });
    if (greediest == idle.end()) return false;
    greediest->second.second->sendAway();
    return true;
}

// Opens at most once and ends at most once, and isOpen guards both: events->close is called only
// for a socket whose open was reported. It must be owned by a shared_ptr before greet, since each
// handler holds one.
class GameSocket : public Connection, public Visitor, public std::enable_shared_from_this<GameSocket> {
public:
    GameSocket(Visitor::All& visitors, Tcp::socket socket, std::shared_ptr<const SocketEvents> events)
        : Visitor(visitors, socket), stream(std::move(socket)), deadline(stream.get_executor()), events(std::move(events)) {}

    void greet() {
        // The limit holds for the handshake alone. Afterwards there is no idle timeout, so a quiet
        // game stays connected.
        stream.set_option(beast::websocket::stream_base::timeout{openingTime, beast::websocket::stream_base::none(), false});
        stream.async_accept([self = shared_from_this()](error_code error) {
            if (error) return;
            self->isOpen = true;
            guarded([&] { self->events->open(*self); });
            self->read();
        });
    }

    void send(Bytes message) override {
        if (!isOpen || closing) return;
        // Each message counts 64 bytes more than its size, so empty ones reach the limit too:
        // 16,384 of them just fit.
        waitingBytes += message.size() + sizeOfNothing;
        // Even with no time to wait, the end comes from the timer's handler in a later turn and
        // not in the middle of the caller's work.
        if (waitingBytes > mostWaiting) return endAfter({}); // a player who never reads
        outgoing.push_back(std::move(message));
        // More than one means that a write is under way, and its handler goes on with the rest.
        // The stream allows only one write at a time.
        if (outgoing.size() == 1) write();
    }

    // What is queued still goes out: the last write then says farewell, and here it is said only
    // if nothing waits. The timer ends the socket if that takes too long.
    void close() override {
        if (!isOpen || closing) return;
        endAfter(patience);
        if (outgoing.empty()) farewell();
    }

    bool mayStay() const override { return isOpen && !closing && plays; }
    void sendAway() override {
        // Closed here as well, because ended returns at once for a socket that hasn't finished its
        // handshake.
        beast::get_lowest_layer(stream).close();
        ended();
    }

private:
    void read() {
        // Set before each read, so the larger limit applies as soon as the connection is no longer
        // a stranger's.
        stream.read_message_max(stranger ? largestGreeting : largestMessage);
        stream.async_read(incoming, [self = shared_from_this()](error_code error, size_t) {
            if (error) return self->ended();
            self->hear();
        });
    }

    // One read may bring more than events->message takes at once; it returns how many bytes it has
    // used. The rest is heard in a posted turn, so that other sockets get theirs in between, and
    // the next read starts only when the buffer is empty.
    void hear() {
        if (!isOpen) return;
        const auto data = incoming.data();
        // All of it counts as heard unless the call says otherwise, so what arrives while closing
        // is thrown away.
        size_t heard = data.size();
        if (!closing) guarded([&] { heard = events->message(*this, {static_cast<const uint8_t*>(data.data()), data.size()}); });
        incoming.consume(heard);
        if (incoming.size() == 0) return read();
        asio::post(stream.get_executor(), [self = shared_from_this()] { self->hear(); });
    }

    void write() {
        stream.binary(true);
        // The buffer only points at the message, which must therefore stay in the queue until the
        // handler runs. Adding to the end of a deque doesn't move it.
        stream.async_write(asio::buffer(outgoing.front()), [self = shared_from_this()](error_code error, size_t) {
            if (error || !self->isOpen) return self->ended();
            self->waitingBytes -= self->outgoing.front().size() + sizeOfNothing;
            self->outgoing.pop_front();
            if (!self->outgoing.empty()) self->write();
            else if (self->closing) self->farewell();
        });
    }

    void farewell() {
        stream.async_close(beast::websocket::close_code::normal, [self = shared_from_this()](error_code) { self->ended(); });
    }

    // To be called once for each socket, which the checks of closing in send and close see to.
    // Setting the timer again would cancel the first wait, and its handler ends the socket
    // whatever the error.
    void endAfter(std::chrono::seconds time) {
        closing = true;
        deadline.expires_after(time);
        deadline.async_wait([self = shared_from_this()](error_code) { self->ended(); });
    }

    void ended() {
        // Errors in reading or writing, the timer, the farewell and sendAway can all lead here;
        // only the first gets past this line.
        if (!std::exchange(isOpen, false)) return;
        deadline.cancel();
        beast::get_lowest_layer(stream).close();
        guarded([&] { events->close(*this); });
        // Let go only after events->close, which may still need it.
        session = nullptr;
    }

    beast::websocket::stream<beast::tcp_stream> stream;
    asio::steady_timer deadline;
    std::shared_ptr<const SocketEvents> events;
    beast::flat_buffer incoming;
    std::deque<Bytes> outgoing;
    size_t waitingBytes = 0;
    bool isOpen = false, closing = false;
};

using Get = std::function<HttpFile(const std::string&)>;

// Handles one request at a time. When reading or writing fails, or the connection isn't to be
// kept, no new handler is started, and the object goes and closes its socket.
class FileSocket : public Visitor, public std::enable_shared_from_this<FileSocket> {
public:
    FileSocket(Visitor::All& visitors, Tcp::socket socket, std::shared_ptr<const Get> get)
        : Visitor(visitors, socket), stream(std::move(socket)), get(std::move(get)) {}

    bool mayStay() const override { return false; }
    void sendAway() override { stream.close(); }

    void read() {
        // Set once for each round, so the 30 seconds cover the request and its answer together.
        stream.expires_after(patience);
        request = {};
        beast::http::async_read(stream, buffer, request, [self = shared_from_this()](error_code error, size_t) {
            if (!error) self->answer();
        });
    }

private:
    void answer() {
        HttpFile file;
        // Only the part before the question mark is looked up: "/a.png?v=2" asks for "/a.png".
        const std::string target(request.target());
        if (request.method() != beast::http::verb::get) file.status = 405;
        else guarded([&] { file = (*get)(target.substr(0, target.find('?'))); });
        response = {};
        response.result(static_cast<unsigned>(file.status));
        response.set(beast::http::field::content_type, file.type);
        response.keep_alive(request.keep_alive());
        response.body() = std::move(file.body);
        // Works out the length header from the body, so it has to come after the body is set.
        response.prepare_payload();
        beast::http::async_write(stream, response, [self = shared_from_this()](error_code error, size_t) {
            if (!error && self->response.keep_alive()) self->read();
        });
    }

    beast::tcp_stream stream;
    beast::flat_buffer buffer;
    beast::http::request<beast::http::string_body> request;
    beast::http::response<beast::http::string_body> response;
    std::shared_ptr<const Get> get;
};
} // namespace

// Members are destroyed in reverse order: the acceptors, then the context with the handlers that
// hold the sockets, and the list last, because the sockets erase themselves from it.
struct Sockets::Inside {
    Visitor::All visitors; // they leave it when the context goes
    size_t places = 0;
    asio::io_context context;
    std::vector<std::unique_ptr<Tcp::acceptor>> acceptors;

    // Returns the port really taken, which matters for port 0, where the system chooses one. Any
    // failure becomes an exception that names host and port.
    template <class Accepted> int listen(const std::string& host, int port, Accepted accepted) try {
        Tcp::resolver resolver(context);
        const Tcp::endpoint place = *resolver.resolve(host, std::to_string(port), Tcp::resolver::passive).begin();
        auto acceptor = std::make_unique<Tcp::acceptor>(context);
        acceptor->open(place.protocol());
        // Lets a restarted server bind while old connections on the port are still fading out.
        acceptor->set_option(Tcp::acceptor::reuse_address(true));
        acceptor->bind(place);
        acceptor->listen(1024);
        const int taken = acceptor->local_endpoint().port();
        // The handler keeps a reference to the acceptor. Moving the unique_ptr into the vector
        // afterwards doesn't move the acceptor itself.
        accept(*acceptor, accepted);
        acceptors.push_back(std::move(acceptor));
        return taken;
    } catch (const boost::system::system_error& error) {
        throw std::runtime_error(fmt::format("can't listen on port {} of {}: {}", port, host, error.code().message()));
    }

    template <class Accepted> void accept(Tcp::acceptor& acceptor, Accepted accepted) {
        acceptor.async_accept([this, &acceptor, accepted](error_code error, Tcp::socket socket) {
            // The acceptor is being closed, so it must not be used again.
            if (error == asio::error::operation_aborted) return;
            if (error) { // no more sockets to be had: breathe, then go on
                // The timer is held by its own handler and would otherwise be gone, and the wait
                // cancelled, at the end of this block.
                auto pause = std::make_shared<asio::steady_timer>(context, std::chrono::milliseconds(100));
                pause->async_wait([this, &acceptor, accepted, pause](error_code) { accept(acceptor, accepted); });
                return;
            }
            error_code ignored;
            socket.set_option(Tcp::no_delay(true), ignored);
            // If everybody is playing, nobody takes the socket, and it closes when this handler
            // returns.
            if (visitors.size() < places || makeRoom(visitors)) accepted(std::move(socket));
            accept(acceptor, accepted);
        });
    }
};

Sockets::Sockets() : inside(std::make_unique<Inside>()) {
    rlimit files{};
    getrlimit(RLIMIT_NOFILE, &files);
    // With a limit of 1024 files there are 974 places. The lower bound of 100 keeps the unsigned
    // subtraction from wrapping round and leaves at least 50.
    inside->places = std::max<size_t>(files.rlim_cur, 2 * ownFiles) - ownFiles;
}
Sockets::~Sockets() = default;

int Sockets::listen(const std::string& host, int port, SocketEvents events) {
    auto shared = std::make_shared<const SocketEvents>(std::move(events));
    return inside->listen(host, port, [this, shared](Tcp::socket socket) {
        std::make_shared<GameSocket>(inside->visitors, std::move(socket), shared)->greet();
    });
}

int Sockets::serveFiles(const std::string& host, int port, std::function<HttpFile(const std::string&)> get) {
    auto shared = std::make_shared<const Get>(std::move(get));
    return inside->listen(host, port, [this, shared](Tcp::socket socket) {
        std::make_shared<FileSocket>(inside->visitors, std::move(socket), shared)->read();
    });
}

// Runs handlers that are ready until none is left or 20 ms have passed. The clock is read after
// each one, so a slow handler can overrun. True means that something was done.
bool Sockets::poll() {
    bool any = false;
    for (const auto end = std::chrono::steady_clock::now() + longestTurn; inside->context.poll_one() > 0;) {
        any = true;
        if (std::chrono::steady_clock::now() > end) break;
    }
    return any;
}

void Sockets::wait(std::chrono::duration<double> longest) {
    // Runs one handler at most. The time is rounded up, since 0.2 ms cut down to 0 would return at
    // once and keep the caller spinning.
    inside->context.run_one_for(std::chrono::ceil<std::chrono::milliseconds>(longest));
}

} // namespace server
