// The other end of the line: small servers in the test's own thread, polled between the engine's frames.
#pragma once
#include "engine/engine.h"

#include <deque>
#include <functional>
#include <memory>
#include <string>

// Answers each HTTP request with the very bytes that the test gives; an empty answer keeps the client waiting.
class HttpPeer {
public:
    HttpPeer(); // for an engine whose settings need the address: made first, attached later
    explicit HttpPeer(Engine& engine) : HttpPeer() { attach(engine); }
    ~HttpPeer();
    void attach(Engine& engine);
    std::string address(const std::string& path = "/") const;
    std::function<std::string(const std::string& path)> answer;
    std::vector<std::string> asked; // the paths, in order
    int port() const;

private:
    struct Inside;
    std::shared_ptr<Inside> inside;
};

// A page with its length, as honest servers send it.
std::string httpPage(const std::string& body, const std::string& status = "200 OK", const std::string& headers = "");

// Sends back every WebSocket message; after "bye" it closes the connection, after "crash" it cuts it.
struct EchoOptions {
    bool silent = false;     // accepts the connection and says nothing
    std::string certificate; // files in PEM form: a secure server
    std::string key;
};
class EchoPeer {
public:
    explicit EchoPeer(Engine& engine, EchoOptions options = {});
    ~EchoPeer();
    int port() const;
    std::vector<std::string> received;

private:
    struct Inside;
    std::shared_ptr<Inside> inside;
};

// A line between the game and a server that may be slow, or stall as in a tunnel: what is sent waits, and neither side is told.
class Line {
public:
    explicit Line(int serverPort);
    ~Line();
    void attach(Engine& engine) const;
    int port() const; // for the game
    std::string address() const;
    bool stalls = false;
    Millis delay{0};          // each way
    size_t bytesPerFrame = 0; // and direction; 0: all that there are

private:
    struct Inside;
    std::shared_ptr<Inside> inside;
};
