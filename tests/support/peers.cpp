/*
 * Provides small network peers on the local machine: one answers HTTP requests, one echoes
 * WebSocket messages, and one passes bytes on to a server with delays or limits. Each has an
 * Inside with its own listener, and everything runs on the engine's thread, when the engine polls.
 * Accepting starts at construction, but nothing is handled until a peer is polled.
 */
#include "tests/support/peers.h"

#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/read_until.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/asio/streambuf.hpp>
#include <boost/asio/write.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/beast/websocket/ssl.hpp>

namespace asio = boost::asio;
namespace websocket = boost::beast::websocket;
using asio::ip::tcp;
using boost::system::error_code;

namespace {
// The base of each Inside, so io is destroyed after the sockets that the derived parts keep.
struct Listener {
    asio::io_context io{1};
    // Port 0 lets the system choose a free one, which port() then tells.
    tcp::acceptor acceptor{io, {asio::ip::address_v4::loopback(), 0}};
    bool poll() {
        // An io_context that has run out of work is stopped, and poll would do nothing without the
        // restart.
        io.restart();
        return io.poll() > 0;
    }
    int port() const { return acceptor.local_endpoint().port(); }
};

// The engine keeps on asking; a peer that has gone has nothing to do.
template <class Inside> void pollWith(Engine& engine, const std::shared_ptr<Inside>& inside) {
    // The lock also keeps the peer alive while it is being polled.
    engine.addPoll([peer = std::weak_ptr(inside)] {
        const auto alive = peer.lock();
        return alive && alive->poll();
    });
}
} // namespace

struct HttpPeer::Inside : Listener {
    explicit Inside(HttpPeer& peer) : peer(peer) {}
    HttpPeer& peer;

    void accept() {
        auto socket = std::make_shared<tcp::socket>(io);
        acceptor.async_accept(*socket, [this, socket](error_code error) {
            if (error) return;
            // Asks for the next connection before this one is served, so several can be open at
            // once.
            accept();
            auto request = std::make_shared<asio::streambuf>();
            asio::async_read_until(*socket, *request, "\r\n\r\n", [this, socket, request](error_code failed, size_t) {
                if (!failed) reply(socket, {static_cast<const char*>(request->data().data()), request->size()});
            });
        });
    }

    void reply(const std::shared_ptr<tcp::socket>& socket, const std::string& request) {
        // The path stands between the first two spaces: in "GET /a HTTP/1.1" from is 4 and to is
        // 6, which gives "/a".
        const auto from = request.find(' ') + 1, to = request.find(' ', from);
        peer.asked.push_back(request.substr(from, to - from));
        auto bytes = std::make_shared<std::string>(peer.answer(peer.asked.back()));
        // An empty answer means none: the socket is kept, as it would close with its last pointer
        // and the game would see an end instead of waiting.
        if (bytes->empty()) return waiting.push_back(socket);
        // Asio doesn't copy the bytes, so the handler holds them, and the socket, until the write
        // is done.
        asio::async_write(*socket, asio::buffer(*bytes), [socket, bytes](error_code, size_t) {
            error_code ignored;
            socket->shutdown(tcp::socket::shutdown_both, ignored);
        });
    }

    std::vector<std::shared_ptr<tcp::socket>> waiting;
};

HttpPeer::HttpPeer() : inside(std::make_shared<Inside>(*this)) { inside->accept(); }
HttpPeer::~HttpPeer() = default;
void HttpPeer::attach(Engine& engine) { pollWith(engine, inside); }
int HttpPeer::port() const { return inside->port(); }
std::string HttpPeer::address(const std::string& path) const { return fmt::format("http://127.0.0.1:{}{}", port(), path); }

// Each line in headers must bring its own line break, since the empty line that ends the head
// follows directly.
std::string httpPage(const std::string& body, const std::string& status, const std::string& headers) {
    return fmt::format("HTTP/1.1 {}\r\nContent-Length: {}\r\nConnection: close\r\n{}\r\n{}", status, body.size(), headers, body);
}

namespace {
tcp::socket& lowest(tcp::socket& socket) { return socket; }
tcp::socket& lowest(asio::ssl::stream<tcp::socket>& stream) { return stream.next_layer(); }

// Lives as long as one of its handlers is pending, since each holds a shared pointer to it; it
// must therefore be made by make_shared. Reading and replying take turns, and an error ends the
// chain.
template <class Stream> struct Echo : std::enable_shared_from_this<Echo<Stream>> {
    template <class... Args>
    explicit Echo(std::function<void(const std::string&)> heard, Args&&... args)
        : heard(std::move(heard)), socket(std::forward<Args>(args)...) {}
    const std::function<void(const std::string&)> heard;
    websocket::stream<Stream> socket;
    boost::beast::flat_buffer buffer;

    void greet() {
        socket.async_accept([self = this->shared_from_this()](error_code error) {
            if (!error) self->read();
        });
    }
    void read() {
        socket.async_read(buffer, [self = this->shared_from_this()](error_code error, size_t) {
            if (!error) self->reply();
        });
    }
    void reply() {
        const std::string message(static_cast<const char*>(buffer.data().data()), buffer.size());
        heard(message);
        // Closes the TCP socket beneath, without the closing handshake that "bye" goes through.
        if (message == "crash") return lowest(socket.next_layer()).close();
        if (message == "bye")
            return socket.async_close({websocket::close_code::normal, "enough"},
                                      [self = this->shared_from_this()](error_code) {});
        // Text is answered as text, and binary as binary.
        socket.binary(socket.got_binary());
        socket.async_write(buffer.data(), [self = this->shared_from_this()](error_code error, size_t) {
            // Not before the write has ended, as it reads from this buffer; left uncleared, the
            // next message would be added to the old one.
            self->buffer.clear();
            if (!error) self->read();
        });
    }
};
} // namespace

struct EchoPeer::Inside : Listener {
    Inside(EchoPeer& peer, EchoOptions options) : peer(peer), options(std::move(options)) {
        // The parameter of the same name has been moved from, hence this->. Without a certificate
        // the connections are plain and tls is not used.
        if (this->options.certificate.empty()) return;
        tls.use_certificate_chain_file(this->options.certificate);
        tls.use_private_key_file(this->options.key, asio::ssl::context::pem);
    }
    EchoPeer& peer;
    const EchoOptions options;
    asio::ssl::context tls{asio::ssl::context::tls_server};
    std::vector<std::shared_ptr<tcp::socket>> silenced;

    void accept() {
        auto socket = std::make_shared<tcp::socket>(io);
        acceptor.async_accept(*socket, [this, socket](error_code error) {
            if (error) return;
            accept();
            // The connection stays open but gets no answer, not even to its handshake.
            if (options.silent) return silenced.push_back(socket);
            auto heard = [this](const std::string& message) { peer.received.push_back(message); };
            if (options.certificate.empty()) return std::make_shared<Echo<tcp::socket>>(heard, std::move(*socket))->greet();
            auto echo = std::make_shared<Echo<asio::ssl::stream<tcp::socket>>>(heard, std::move(*socket), tls);
            // TLS has to be settled before the WebSocket handshake can travel over it.
            echo->socket.next_layer().async_handshake(asio::ssl::stream_base::server, [echo](error_code failed) {
                if (!failed) echo->greet();
            });
        });
    }
};

EchoPeer::EchoPeer(Engine& engine, EchoOptions options) : inside(std::make_shared<Inside>(*this, std::move(options))) {
    inside->accept();
    pollWith(engine, inside);
}
EchoPeer::~EchoPeer() = default;
int EchoPeer::port() const { return inside->port(); }

// Joins each connection from the game to one of its own to the server, and carries bytes both ways
// when polled. The settings are read from line each time, so a test can change them on the way.
struct Line::Inside : Listener {
    Inside(Line& line, int serverPort)
        : line(line), server(asio::ip::address_v4::loopback(), static_cast<uint16_t>(serverPort)) {}
    Line& line;
    const tcp::endpoint server;
    struct Load {
        Millis due;
        std::string bytes;
    };
    struct Wire {
        tcp::socket here, there;
        std::deque<Load> up = {}, down = {}; // under way
        bool upEnds = false, downEnds = false;
        bool whole = true;
    };
    std::vector<std::unique_ptr<Wire>> wires;
    Millis carried{-1};

    void accept() {
        acceptor.async_accept([this](error_code error, tcp::socket game) {
            if (error) return;
            accept();
            auto wire = std::make_unique<Wire>(std::move(game), tcp::socket(io));
            // When the server can't be reached, the game's socket closes with the wire.
            if (wire->there.connect(server, error); error) return;
            for (auto* end : {&wire->here, &wire->there}) {
                // Reads must return at once when nothing has come, as they happen on the engine's
                // thread.
                end->non_blocking(true);
                end->set_option(tcp::no_delay(true));
            }
            wires.push_back(std::move(wire));
        });
    }

    // Reads at most once, then writes what is due, in the order of arrival. With a delay of 100
    // ms, bytes read at 1000 go out at 1100 or at the first poll after that.
    bool carry(Wire& wire, tcp::socket& from, tcp::socket& to, std::deque<Load>& load, bool& ends) const {
        const auto now = engine().clock.steady();
        std::array<char, 65536> bytes;
        error_code error;
        const auto count = from.read_some(asio::buffer(bytes, line.bytesPerFrame ? line.bytesPerFrame : bytes.size()), error);
        if (!error) load.push_back({now + line.delay, {bytes.data(), count}});
        else if (error != asio::error::would_block) ends = true;
        bool busy = !error;
        for (; !load.empty() && load.front().due <= now; busy = true) {
            error_code gone;
            asio::write(to, asio::buffer(load.front().bytes), gone);
            load.pop_front();
            if (gone) wire.whole = false;
        }
        // After one side has ended, what is still under way is delivered before the wire is given
        // up.
        if (ends && load.empty()) wire.whole = false;
        return busy;
    }

    bool poll() {
        bool busy = Listener::poll();
        const auto now = engine().clock.now();
        // With a limit, only the first poll at each clock time carries bytes, as further polls
        // find carried equal to now. It starts at -1 so that time 0 counts too. A stall leaves the
        // sockets open and unread.
        if (line.stalls || (line.bytesPerFrame && now == std::exchange(carried, now))) return busy;
        for (auto& wire : wires) {
            // carry stands before busy, or || would skip it as soon as something else had been
            // busy.
            busy = carry(*wire, wire->here, wire->there, wire->up, wire->upEnds) || busy;
            busy = carry(*wire, wire->there, wire->here, wire->down, wire->downEnds) || busy;
        }
        // Removing a wire closes both of its sockets, so each side learns that the other has gone.
        std::erase_if(wires, [](auto& wire) { return !wire->whole; });
        return busy;
    }
};

Line::Line(int serverPort) : inside(std::make_shared<Inside>(*this, serverPort)) { inside->accept(); }
Line::~Line() = default;
void Line::attach(Engine& engine) const { pollWith(engine, inside); }
int Line::port() const { return inside->port(); }
std::string Line::address() const { return fmt::format("http://127.0.0.1:{}", port()); }
