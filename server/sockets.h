// The server's sockets, polled on one thread: WebSockets for the game, plain GET for the files, and bare connects that
// close without a word.
#pragma once
#include "base/bytes.h"

#include <chrono>
#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <vector>

namespace server {

// One player's socket, as long as it is open. Its events come from poll() alone, never out of send() or close().
class Connection {
public:
    virtual ~Connection() = default;
    virtual void send(Bytes message) = 0;
    virtual void close() = 0;      // after what was sent has gone out; nothing more is heard or sent
    std::shared_ptr<void> session; // the server's side of the story; dropped when the socket closes
    bool stranger = true;          // until the server knows the player
    bool plays = false;            // when places run short, the others go first
};

struct SocketEvents {
    std::function<void(Connection&)> open;
    // Takes one thing from the front of the message and tells how many bytes that was. The rest is offered again when all
    // others have had their turn.
    std::function<size_t(Connection&, std::span<const uint8_t>)> message;
    std::function<void(Connection&)> close;
};

struct HttpFile {
    int status = 404;
    std::string type = "text/plain", body;
};

class Sockets {
public:
    Sockets();
    ~Sockets();
    // Port 0 takes a free one; the answer is the port. Throws when it can't be had.
    int listen(const std::string& host, int port, SocketEvents events);
    int serveFiles(const std::string& host, int port, std::function<HttpFile(const std::string& path)> get);
    bool poll(); // true when something happened; comes back soon, however much there is to do
    void wait(std::chrono::duration<double> longest); // until a socket has something

private:
    struct Inside;
    std::unique_ptr<Inside> inside;
};

} // namespace server
