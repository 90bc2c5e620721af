// The bytes between the game and its server: a socket message holds packages, a data package holds one message, and a
// message holds a JSON text.
//
//   client:  socket.send(*writeMessage(Writer::client, {.type = Message::TYPE_REQUEST, .id = 1, .route = "a"}));
//   server:  for (auto& package : Package::decode(Writer::client, received))
//                if (auto message = Message::decode(Writer::client, package.body)) ...
#pragma once
#include "base/bytes.h"

#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// Who wrote the bytes. The client counts lengths in groups of 7 bits and encodes its texts twice; the server counts in
// whole bytes and sends plain UTF-8.
enum class Writer { client, server };

struct Package {
    enum Type : uint8_t {
        TYPE_HANDSHAKE = 1,
        TYPE_HANDSHAKE_ACK = 2,
        TYPE_HEARTBEAT = 3,
        TYPE_DATA = 4,
        TYPE_KICK = 5,
    };
    struct Head {
        uint8_t type;
        size_t length; // of the body that follows
    };
    static constexpr size_t headLength = 4;

    uint8_t type;
    std::span<const uint8_t> body; // lies in the received bytes

    // Nothing when the body is longer than the head can tell.
    static std::optional<Bytes> encode(Writer writer, Type type, std::span<const uint8_t> body = {});
    static std::optional<Head> decodeHead(Writer writer, std::span<const uint8_t> bytes);
    // The whole packages of one socket message. What is cut off at its end is dropped.
    static std::vector<Package> decode(Writer writer, std::span<const uint8_t> bytes);
};

struct Message {
    enum Type : uint8_t { TYPE_REQUEST, TYPE_NOTIFY, TYPE_RESPONSE, TYPE_PUSH };
    Type type = TYPE_PUSH;
    uint32_t id = 0;              // of requests and their responses
    std::string route = {};       // of all but responses
    std::optional<int> code = {}; // the route's number in the dictionary; goes in place of its text
    std::string body = {};        // a JSON text

    // Nothing, and a log line, when the route doesn't fit.
    static std::optional<Bytes> encode(Writer writer, const Message& message);
    // Nothing when a field runs past the end or a text isn't what the writer makes.
    static std::optional<Message> decode(Writer writer, std::span<const uint8_t> bytes);
};

// A message in its package, ready for the socket.
std::optional<Bytes> writeMessage(Writer writer, const Message& message);

namespace Protocol {
Bytes strencode(std::string_view text); // as the client writes: every byte above 127 as if it were a letter of its own
std::optional<std::string> strrestore(std::span<const uint8_t> bytes); // and back, for the server
std::string_view strdecode(std::span<const uint8_t> bytes);            // as the server writes: the bytes are the text
// What can be read of a body that is no JSON: its pieces between control characters.
std::vector<std::string> strdecode2(std::string_view text);
} // namespace Protocol
