#include "server/sockets.h"

#include "engine/log.h"

#include <boost/asio.hpp>
#include <boost/beast.hpp>
#include <deque>
#include <fmt/format.h>

namespace server {
namespace asio = boost::asio;
namespace beast = boost::beast;
using boost::system::error_code;
using Tcp = asio::ip::tcp;

namespace {
constexpr auto patience = std::chrono::seconds(30); // with a socket that doesn't finish its greeting or its farewell
constexpr size_t largestMessage = 1 << 20, mostWaiting = 4 << 20;

class GameSocket : public Connection, public std::enable_shared_from_this<GameSocket> {
public:
    GameSocket(Tcp::socket socket, std::shared_ptr<const SocketEvents> events)
        : stream(std::move(socket)), deadline(stream.get_executor()), events(std::move(events)) {}

    void greet() {
        stream.set_option(beast::websocket::stream_base::timeout{patience, beast::websocket::stream_base::none(), false});
        stream.read_message_max(largestMessage);
        stream.async_accept([self = shared_from_this()](error_code error) {
            if (error) return;
            self->isOpen = true;
            guarded([&] { self->events->open(*self); });
            self->read();
        });
    }

    void send(Bytes message) override {
        if (!isOpen || closing) return;
        waitingBytes += message.size();
        if (waitingBytes > mostWaiting) return endAfter({}); // a player who never reads
        outgoing.push_back(std::move(message));
        if (outgoing.size() == 1) write();
    }

    void close() override {
        if (!isOpen || closing) return;
        endAfter(patience);
        if (outgoing.empty()) farewell();
    }

private:
    void read() {
        stream.async_read(incoming, [self = shared_from_this()](error_code error, size_t) {
            if (error) return self->ended();
            if (!self->isOpen) return;
            const auto data = self->incoming.data();
            if (!self->closing)
                guarded([&] { self->events->message(*self, {static_cast<const uint8_t*>(data.data()), data.size()}); });
            self->incoming.consume(data.size());
            self->read();
        });
    }

    void write() {
        stream.binary(true);
        stream.async_write(asio::buffer(outgoing.front()), [self = shared_from_this()](error_code error, size_t) {
            if (error || !self->isOpen) return self->ended();
            self->waitingBytes -= self->outgoing.front().size();
            self->outgoing.pop_front();
            if (!self->outgoing.empty()) self->write();
            else if (self->closing) self->farewell();
        });
    }

    void farewell() {
        stream.async_close(beast::websocket::close_code::normal, [self = shared_from_this()](error_code) { self->ended(); });
    }

    void endAfter(std::chrono::seconds time) {
        closing = true;
        deadline.expires_after(time);
        deadline.async_wait([self = shared_from_this()](error_code) { self->ended(); });
    }

    void ended() {
        if (!std::exchange(isOpen, false)) return;
        deadline.cancel();
        beast::get_lowest_layer(stream).close();
        guarded([&] { events->close(*this); });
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

class FileSocket : public std::enable_shared_from_this<FileSocket> {
public:
    FileSocket(Tcp::socket socket, std::shared_ptr<const Get> get) : stream(std::move(socket)), get(std::move(get)) {}

    void read() {
        stream.expires_after(patience);
        request = {};
        beast::http::async_read(stream, buffer, request, [self = shared_from_this()](error_code error, size_t) {
            if (!error) self->answer();
        });
    }

private:
    void answer() {
        HttpFile file;
        const std::string target(request.target());
        if (request.method() != beast::http::verb::get) file.status = 405;
        else guarded([&] { file = (*get)(target.substr(0, target.find('?'))); });
        response = {};
        response.result(static_cast<unsigned>(file.status));
        response.set(beast::http::field::content_type, file.type);
        response.keep_alive(request.keep_alive());
        response.body() = std::move(file.body);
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

struct Sockets::Inside {
    asio::io_context context;
    std::vector<std::unique_ptr<Tcp::acceptor>> acceptors;

    template <class Accepted> int listen(const std::string& host, int port, Accepted accepted) try {
        Tcp::resolver resolver(context);
        const Tcp::endpoint place = *resolver.resolve(host, std::to_string(port), Tcp::resolver::passive).begin();
        auto acceptor = std::make_unique<Tcp::acceptor>(context);
        acceptor->open(place.protocol());
        acceptor->set_option(Tcp::acceptor::reuse_address(true));
        acceptor->bind(place);
        acceptor->listen(1024);
        const int taken = acceptor->local_endpoint().port();
        accept(*acceptor, accepted);
        acceptors.push_back(std::move(acceptor));
        return taken;
    } catch (const boost::system::system_error& error) {
        throw std::runtime_error(fmt::format("can't listen on port {} of {}: {}", port, host, error.code().message()));
    }

    template <class Accepted> void accept(Tcp::acceptor& acceptor, Accepted accepted) {
        acceptor.async_accept([this, &acceptor, accepted](error_code error, Tcp::socket socket) {
            if (error == asio::error::operation_aborted) return;
            if (error) { // no more sockets to be had: breathe, then go on
                auto pause = std::make_shared<asio::steady_timer>(context, std::chrono::milliseconds(100));
                pause->async_wait([this, &acceptor, accepted, pause](error_code) { accept(acceptor, accepted); });
                return;
            }
            error_code ignored;
            socket.set_option(Tcp::no_delay(true), ignored);
            accepted(std::move(socket));
            accept(acceptor, accepted);
        });
    }
};

bool isLoopback(const std::string& host) {
    error_code noAddress;
    const auto address = asio::ip::make_address(host, noAddress);
    return noAddress ? host == "localhost" : address.is_loopback();
}

Sockets::Sockets() : inside(std::make_unique<Inside>()) {}
Sockets::~Sockets() = default;

int Sockets::listen(const std::string& host, int port, SocketEvents events) {
    auto shared = std::make_shared<const SocketEvents>(std::move(events));
    return inside->listen(host, port,
                          [shared](Tcp::socket socket) { std::make_shared<GameSocket>(std::move(socket), shared)->greet(); });
}

int Sockets::serveFiles(const std::string& host, int port, std::function<HttpFile(const std::string&)> get) {
    auto shared = std::make_shared<const Get>(std::move(get));
    return inside->listen(host, port,
                          [shared](Tcp::socket socket) { std::make_shared<FileSocket>(std::move(socket), shared)->read(); });
}

bool Sockets::poll() { return inside->context.poll() > 0; }

} // namespace server
