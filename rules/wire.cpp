/*
 * Packs messages into bytes and unpacks them, in two layers: a message is a flag, an id, a route
 * and a body, and a package puts a type and a length before it. writeMessage goes through both
 * layers; for reading, Package::decode splits the bytes and Message::decode takes one message
 * apart. Reading has to name the same Writer as writing did, because clients use 7-bit length
 * groups and re-encoded text, and the other side uses full bytes and raw text. What can't be
 * written or read comes back as an empty optional.
 */
#include "rules/wire.h"

#include "base/log_channels.h"

namespace {
// Three groups of 7 bits hold up to 2097151, three of 8 bits up to 16777215.
constexpr size_t longestOf(Writer writer) { return writer == Writer::client ? (1u << 21) - 1 : (1u << 24) - 1; }

Bytes written(Writer writer, std::string_view text) {
    return writer == Writer::client ? Protocol::strencode(text) : Bytes(text.begin(), text.end());
}

// Fails for a client's text alone; the other side's bytes are copied as they are.
std::optional<std::string> textOf(Writer writer, std::span<const uint8_t> bytes) {
    if (writer == Writer::client) return Protocol::strrestore(bytes);
    return std::string(Protocol::strdecode(bytes));
}

constexpr bool hasId(int type) { return type == Message::TYPE_REQUEST || type == Message::TYPE_RESPONSE; }
constexpr bool hasRoute(int type) { return type != Message::TYPE_RESPONSE; }

// Takes fields from the front; once one of them runs past the end, all are empty.
class Reader {
public:
    // Views the bytes without copying them, so they have to outlive the reader and the spans it
    // hands out.
    explicit Reader(std::span<const uint8_t> bytes) : rest(bytes) {}
    std::span<const uint8_t> take(size_t count) {
        // Emptying the rest makes later reads of one or more bytes fail as well, so callers may
        // read on and check cut once at the end.
        if (count > rest.size()) {
            cut = true;
            rest = {};
            return {};
        }
        const auto taken = rest.first(count);
        rest = rest.subspan(count);
        return taken;
    }
    // Gives 0 past the end, which looks like a real 0; only cut tells them apart.
    int byte() {
        const auto one = take(1);
        return one.empty() ? 0 : one[0];
    }
    std::span<const uint8_t> rest;
    bool cut = false;
};
} // namespace

std::optional<Bytes> Package::encode(Writer writer, Type type, std::span<const uint8_t> body) {
    const size_t length = body.size();
    if (length > longestOf(writer)) {
        logger.log(Logger::ID007, "package is too long");
        return {};
    }
    const int bits = writer == Writer::client ? 7 : 8, mask = (1 << bits) - 1;
    Bytes bytes;
    bytes.reserve(headLength + length);
    bytes.push_back(type);
    // Highest group first. A length of 300 becomes 0, 2, 44 for a client (2 * 128 + 44) and 0, 1,
    // 44 for the other side (256 + 44).
    for (int group = 2; group >= 0; --group) bytes.push_back(static_cast<uint8_t>(length >> (group * bits) & mask));
    bytes.insert(bytes.end(), body.begin(), body.end());
    return bytes;
}

std::optional<Package::Head> Package::decodeHead(Writer writer, std::span<const uint8_t> bytes) {
    if (bytes.size() < headLength) return {};
    const int bits = writer == Writer::client ? 7 : 8;
    size_t length = 0;
    for (size_t i = 1; i < headLength; ++i) {
        // With 8 bits the shift leaves nothing, so this refuses only a client's bytes from 0x80
        // up.
        if (bytes[i] >> bits) return {}; // no client writes this
        length = length << bits | bytes[i];
    }
    return Head{bytes[0], length};
}

std::vector<Package> Package::decode(Writer writer, std::span<const uint8_t> bytes) {
    std::vector<Package> packages;
    while (const auto head = decodeHead(writer, bytes)) {
        bytes = bytes.subspan(headLength);
        // A package whose body is incomplete ends the loop, and its bytes are left out without an
        // error. The packages before it are still returned.
        if (head->length > bytes.size()) break;
        packages.push_back({head->type, bytes.first(head->length)});
        bytes = bytes.subspan(head->length);
    }
    return packages;
}

std::optional<Bytes> Message::encode(Writer writer, const Message& message) {
    const Bytes body = written(writer, message.body);
    Bytes bytes;
    // The 8 covers the flag, up to five bytes of id and two of a route number. Re-encoded routes
    // may need more; then the vector grows.
    bytes.reserve(body.size() + message.route.size() + 8);
    const bool compressRoute = hasRoute(message.type) && message.code;
    // The lowest bit tells the reader whether a route number or a route text follows. A response
    // has no route, so its bit stays 0 even if a code is set.
    bytes.push_back(static_cast<uint8_t>(message.type << 1 | int(compressRoute)));
    if (hasId(message.type)) {
        // Seven bits to a byte, highest first, with 0x80 on all but the last. An id of 300 takes
        // two groups and is written as 0x82, 0x2C. An id of 0 still takes one byte.
        int groups = 1;
        while (groups < 5 && message.id >> (groups * 7)) ++groups;
        while (groups-- > 0) bytes.push_back(static_cast<uint8_t>((message.id >> (groups * 7) & 0x7F) | (groups > 0 ? 0x80 : 0)));
    }
    if (compressRoute) {
        if (*message.code < 0 || *message.code > 0xFFFF) {
            logger.log(Logger::ID007, "route number is overflow");
            return {};
        }
        bytes.push_back(static_cast<uint8_t>(*message.code >> 8));
        bytes.push_back(static_cast<uint8_t>(*message.code & 0xFF));
    } else if (hasRoute(message.type)) {
        const Bytes route = written(writer, message.route);
        // The length has to fit in one byte and is measured after encoding: in a client's route, a
        // character from 0x80 up counts twice.
        if (route.size() > 0xFF) {
            logger.log(Logger::ID007, "route maxlength is overflow");
            return {};
        }
        bytes.push_back(static_cast<uint8_t>(route.size()));
        bytes.insert(bytes.end(), route.begin(), route.end());
    }
    bytes.insert(bytes.end(), body.begin(), body.end());
    return bytes;
}

std::optional<Message> Message::decode(Writer writer, std::span<const uint8_t> bytes) {
    Reader reader(bytes);
    const int flag = reader.byte(), type = flag >> 1 & 7;
    if (reader.cut || type > TYPE_PUSH) return {};
    Message message{.type = static_cast<Type>(type)};
    if (hasId(type)) {
        int group = 0, groups = 0;
        // Past the end byte() gives 0, whose high bit is clear, so cut input ends the loop too. A
        // fourth byte that announces a fifth is refused.
        do {
            group = reader.byte();
            message.id = message.id << 7 | (group & 0x7F);
            if (++groups > 4) return {};
        } while (group & 0x80);
    }
    if (hasRoute(type)) {
        if (flag & 1) {
            // Read in a statement of its own, because the operands of | have no fixed order and
            // the two bytes could be swapped.
            const int high = reader.byte();
            message.code = high << 8 | reader.byte();
        } else {
            auto route = textOf(writer, reader.take(static_cast<size_t>(reader.byte())));
            if (!route) return {};
            message.route = std::move(*route);
        }
    }
    auto body = textOf(writer, reader.rest);
    // One check covers all the fields above, since a reader that was cut stays cut.
    if (reader.cut || !body) return {};
    message.body = std::move(*body);
    return message;
}

std::optional<Bytes> writeMessage(Writer writer, const Message& message) {
    const auto bytes = Message::encode(writer, message);
    if (!bytes) return {};
    return Package::encode(writer, Package::TYPE_DATA, *bytes);
}

// Takes each char as a code point from 0 to 255, not as part of UTF-8: 0xE9 becomes 0xC3, 0xA9.
// Text that is UTF-8 already is therefore encoded a second time, and strrestore undoes just that.
Bytes Protocol::strencode(std::string_view text) {
    Bytes bytes;
    bytes.reserve(text.size());
    for (const char letter : text) {
        const auto byte = static_cast<uint8_t>(letter);
        if (byte < 0x80) {
            bytes.push_back(byte);
        } else {
            bytes.push_back(0xC0 | byte >> 6);
            bytes.push_back(0x80 | (byte & 0x3F));
        }
    }
    return bytes;
}

// Accepts what strencode can write: bytes below 0x80, or 0xC2 or 0xC3 with a continuation byte.
// Any other byte, or a pair cut off at the end, fails the whole text.
std::optional<std::string> Protocol::strrestore(std::span<const uint8_t> bytes) {
    std::string text;
    text.reserve(bytes.size());
    for (size_t i = 0; i < bytes.size(); ++i) {
        const uint8_t byte = bytes[i];
        if (byte < 0x80) {
            text += static_cast<char>(byte);
        } else if ((byte == 0xC2 || byte == 0xC3) && i + 1 < bytes.size() && bytes[i + 1] >> 6 == 2) {
            text += static_cast<char>(byte << 6 | (bytes[++i] & 0x3F));
        } else {
            return {};
        }
    }
    return text;
}

// A view into the bytes, valid as long as they are; textOf makes a string of it.
std::string_view Protocol::strdecode(std::span<const uint8_t> bytes) {
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

std::vector<std::string> Protocol::strdecode2(std::string_view text) {
    // Starts with one empty piece, so the result is never empty, even for text without a bracket.
    std::vector<std::string> pieces{""};
    const size_t start = text.find_first_of("{[");
    if (start == text.npos) return pieces;
    // The first control character of a pair is dropped, the second starts a new piece: "x{a}", two
    // control characters and "{b}" give "{a}" and "{b}". A pair at the very end leaves an empty
    // last piece.
    bool closes = false; // every second control character ends a piece
    for (const char letter : text.substr(start)) {
        // Without the cast, bytes from 0x80 up would be negative where char is signed, and would
        // count as control characters.
        if (static_cast<uint8_t>(letter) >= 32) {
            pieces.back() += letter;
        } else {
            if (closes) pieces.emplace_back();
            closes = !closes;
        }
    }
    return pieces;
}
