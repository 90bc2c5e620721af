// Every byte between the game and its server, from both sides.
#include "rules/wire.h"
#include "game/connection/dictionary.h"
#include "rules/message_compressor.h"

#include <gtest/gtest.h>

namespace {
// The span borrows the text's memory, so the text has to outlive it. A temporary string lasts
// until the end of the full expression, which is long enough for a decode call written around it.
std::span<const uint8_t> bytesOf(std::string_view text) { return {reinterpret_cast<const uint8_t*>(text.data()), text.size()}; }
// Taking the array by reference keeps its length, less the closing zero. A plain pointer would end
// the string at its first zero byte, and most packages here have one in their header.
template <size_t N> std::string raw(const char (&text)[N]) { return {text, N - 1}; } // zeros included
// An absent result becomes a word, so a refusal can stand in the same table as expected bytes.
std::string rawOf(const std::optional<Bytes>& bytes) { return bytes ? std::string(bytes->begin(), bytes->end()) : "nothing"; }
} // namespace

// Each case is written and then read back. A package starts with its type and a length of three
// bytes. The message's first byte holds its type times two, plus one if a code replaces the route;
// then come the id, for requests and responses, and the route behind its own length. In the first
// case 0x2F is 47: 1 for that byte, 1 for the id, 1 for the route's length, 33 for the route and
// 11 for the body.
TEST(Wire, messages_look_as_the_other_side_expects) {
    // Ids are written seven bits at a time, high part first: 300 is 2 * 128 + 44, hence 0x82 0x2C,
    // where the top bit says that more follows. The client also turns each body byte above 0x7F
    // into two, so C3 AB leaves it as C3 83 C2 AB, while the server sends the same body unchanged.
    const struct {
        Writer writer;
        Message message;
        std::string bytes;
    } cases[] = {
        {Writer::client,
         {.type = Message::TYPE_REQUEST, .id = 1, .route = "connector.entryHandler.getUTCtime", .body = R"({"u":"fsa"})"},
         raw("\4\0\0\x2F\0\1\x21") + R"(connector.entryHandler.getUTCtime{"u":"fsa"})"},
        {Writer::client,
         {.type = Message::TYPE_REQUEST, .id = 126, .code = 0x112, .body = R"({"u":"fsa"})"},
         raw("\4\0\0\x0F\1\x7E\1\x12") + R"({"u":"fsa"})"},
        {Writer::client, {.type = Message::TYPE_NOTIFY, .route = "a", .body = "{}"}, raw("\4\0\0\5\2\1a{}")},
        {Writer::server,
         {.type = Message::TYPE_PUSH, .route = "onChat", .body = R"({"count":3})"},
         raw("\4\0\0\x13\6\6onChat") + R"({"count":3})"},
        {Writer::server, {.type = Message::TYPE_RESPONSE, .id = 7, .body = R"({"a":1})"}, raw("\4\0\0\x09\4\7") + R"({"a":1})"},
        {Writer::client,
         {.type = Message::TYPE_REQUEST, .id = 300, .route = "", .body = "Zo\xC3\xAB"},
         raw("\4\0\0\x0A\0\x82\x2C\0Zo\xC3\x83\xC2\xAB")},
        {Writer::server, {.type = Message::TYPE_PUSH, .route = "", .body = "Zo\xC3\xAB"}, raw("\4\0\0\6\6\0Zo\xC3\xAB")},
    };
    for (auto& [writer, message, bytes] : cases) {
        EXPECT_EQ(rawOf(writeMessage(writer, message)), bytes);
        const auto packages = Package::decode(writer, bytesOf(bytes));
        ASSERT_EQ(packages.size(), 1u);
        const auto read = Message::decode(writer, packages[0].body);
        ASSERT_TRUE(read);
        EXPECT_EQ(read->type, message.type);
        EXPECT_EQ(read->id, message.id);
        EXPECT_EQ(read->route, message.route);
        EXPECT_EQ(read->code, message.code);
        EXPECT_EQ(read->body, message.body);
    }
}

// The client counts in steps of 128 per byte, the server in steps of 256. A length of 200 is 1 *
// 128 + 72 for the client, 01 48, and plain C8 for the server. Up to 127 both look alike. The
// client's limit is 128 cubed less one, 2097151, and the server's is 16777215; encoding a longer
// body gives no bytes.
TEST(Wire, the_two_sides_count_lengths_differently) {
    const struct {
        size_t length;
        std::string client, server;
    } cases[] = {
        {0, raw("\3\0\0\0"), raw("\3\0\0\0")},       {127, raw("\3\0\0\x7F"), raw("\3\0\0\x7F")},
        {128, raw("\3\0\1\0"), raw("\3\0\0\x80")},   {200, raw("\3\0\1\x48"), raw("\3\0\0\xC8")},
        {16384, raw("\3\1\0\0"), raw("\3\0\x40\0")}, {2097151, raw("\3\x7F\x7F\x7F"), raw("\3\x1F\xFF\xFF")},
        {2097152, "nothing", raw("\3\x20\0\0")},     {16777216, "nothing", "nothing"},
    };
    for (auto& [length, client, server] : cases)
        for (auto writer : {Writer::client, Writer::server}) {
            const auto bytes = Package::encode(writer, Package::TYPE_HEARTBEAT, Bytes(length, 'x'));
            // Four bytes are the header; seven are the length of the word that stands for a
            // refusal.
            EXPECT_EQ(rawOf(bytes).substr(0, bytes ? 4 : 7), writer == Writer::client ? client : server) << length;
            if (!bytes) continue;
            const auto packages = Package::decode(writer, *bytes);
            ASSERT_EQ(packages.size(), 1u);
            EXPECT_EQ(packages[0].body.size(), length);
        }
}

TEST(Wire, takes_whole_packages_and_drops_the_cut_one) {
    const std::string beat = raw("\3\0\0\0"), push = raw("\4\0\0\4\6\1a1");
    EXPECT_EQ(Package::decode(Writer::server, bytesOf(beat + push)).size(), 2u);
    // The push has 8 bytes. Cuts of 1 to 3 leave an incomplete header, cuts of 4 to 7 an
    // incomplete body, and the whole heartbeat before it is still returned.
    for (size_t cut = 1; cut < push.size(); ++cut) {
        const std::string bytes = beat + push.substr(0, cut);
        EXPECT_EQ(Package::decode(Writer::server, bytesOf(bytes)).size(), 1u) << cut;
    }
    EXPECT_TRUE(Package::decode(Writer::server, {}).empty());
}

TEST(Wire, drops_messages_whose_fields_run_past_their_end) {
    // These end inside the id, the route's length, the route or the two bytes of a code. Two
    // differ: an id that goes on for six bytes is too long, and 0x0E holds type 7, which is no
    // message type.
    const std::string cut[] = {
        "",          raw("\4"),          raw("\4\x81"), raw("\4\x81\x81\x81\x81\x81\1"), raw("\6"), raw("\6\5onCh"), raw("\7"),
        raw("\7\1"), raw("\0\1\6onCha"), raw("\x0E\1a")};
    for (auto& bytes : cut)
        for (auto writer : {Writer::client, Writer::server})
            EXPECT_FALSE(Message::decode(writer, bytesOf(bytes))) << testing::PrintToString(bytes);
    // Of 0xF6 the lower four bits give 6, a push with a written route.
    EXPECT_TRUE(Message::decode(Writer::server, bytesOf(raw("\xF6\1a")))) << "the upper bits mean nothing";
    // A client's body has to turn back from pairs into single bytes, so a lone C3 without its
    // second half spoils the message.
    EXPECT_FALSE(Message::decode(Writer::client, bytesOf(raw("\2\1a\xC3"))));
    EXPECT_FALSE(Message::decode(Writer::client, bytesOf(raw("\2\1a\xE2\x82\xAC")))) << "the client never writes this";
}

// The route's length has one byte, which makes 255 the longest, counted after encoding: 128 bytes
// of C3 become 256. A code has two bytes and ends at 65535.
TEST(Wire, refuses_routes_that_do_not_fit) {
    const auto fits = [](Message message) { return writeMessage(Writer::client, message).has_value(); };
    EXPECT_TRUE(fits({.route = std::string(255, 'a')}));
    EXPECT_FALSE(fits({.route = std::string(256, 'a')}));
    EXPECT_FALSE(fits({.route = std::string(128, '\xC3')})) << "each byte becomes two";
    EXPECT_TRUE(fits({.code = 65535}));
    EXPECT_FALSE(fits({.code = 65536}));
    EXPECT_FALSE(fits({.code = -1}));
}

// What stands before the first bracket is left out, and a blank line parts the pieces. A text
// without a bracket gives one empty piece, not an empty list.
TEST(Wire, reads_pieces_of_what_is_no_json) {
    using Pieces = std::vector<std::string>;
    EXPECT_EQ(Protocol::strdecode2("xx{a}\n{b}\n"), (Pieces{"{a}{b}", ""}));
    EXPECT_EQ(Protocol::strdecode2("[a\n\nb\n\nc"), (Pieces{"[a", "b", "c"}));
    EXPECT_EQ(Protocol::strdecode2("nothing"), Pieces{""});
}

TEST(Dictionary, holds_what_the_last_handshake_said) {
    // Two entries are unusable: 70000 does not fit the two bytes of a code, and the other is no
    // number. They are passed over without spoiling the valid one beside them.
    const Record full = {
        {"code", 200},
        {"sys", {{"useDict", true}, {"dictVersion", "v1"}, {"dict", {{"onChat", 18}, {"bad", 70000}, {"worse", "x"}}}}}};
    const Record same = {{"code", 200}, {"sys", {{"dictVersion", "v1"}}}};
    const Record other = {{"code", 200}, {"sys", {{"dictVersion", "v2"}}}};
    Dictionary dictionary;
    const auto sentVersion = [&] { return field(handshakeRequest(dictionary, "tag")["sys"], "dictVersion"); };
    EXPECT_EQ(handshakeRequest(dictionary, "tag").dump(),
              R"({"sys":{"protoVersion":"tag","rsa":{},"type":"js-websocket","version":"0.0.1"},"user":{}})");
    dictionary.updateData(full);
    EXPECT_EQ(dictionary.code("onChat"), 18);
    EXPECT_EQ(dictionary.route(18), "onChat");
    EXPECT_FALSE(dictionary.code("bad"));
    EXPECT_FALSE(dictionary.code("worse"));
    EXPECT_EQ(sentVersion(), "v1");
    // Neither a reply without a sys part nor one that repeats the version without a dictionary may
    // clear what is held.
    dictionary.updateData({{"code", 200}});
    dictionary.updateData(same);
    EXPECT_EQ(dictionary.code("onChat"), 18) << "an unchanged dictionary need not be sent again";
    // A new version without entries makes the old codes void, in both directions of the lookup.
    dictionary.updateData(other);
    EXPECT_FALSE(dictionary.code("onChat"));
    EXPECT_FALSE(dictionary.route(18));
    EXPECT_EQ(sentVersion(), nullptr) << "never claims a dictionary that is gone";
}

TEST(MessageCompressor, shortens_keys_and_drops_what_it_does_not_know) {
    const Record entry = {{"hash", "x"}, {"deviceId", "d"}, {"platform", "android"}, {"buildId", 1177}, {"uid", "u1"}};
    const Record codes = {{"m", "x"}, {"n", "d"}, {"pt", "android"}, {"bd", 1177}, {"h", "u1"}};
    EXPECT_EQ(MessageCompressor::encode(entry), codes);
    EXPECT_EQ(MessageCompressor::decode(codes), entry);
    // Decoding knows the short keys, so the long one is dropped along with the unknown "i". A
    // value of false is kept: the key decides, not the value.
    EXPECT_EQ(MessageCompressor::decode({{"i", 1}, {"j", 2}, {"t", false}, {"hash", 3}}),
              (Record{{"rid", 2}, {"isError", false}}));
    const Record empty = Record::object();
    // Whatever is not an object encodes to an empty object, not to null. So do keys that are short
    // already, because encoding looks for the long ones.
    for (const Record& record : {Record(), Record(3), Record("text"), Record::array({1}), codes})
        EXPECT_EQ(MessageCompressor::encode(record), empty);
    EXPECT_EQ(MessageCompressor::decode(nullptr), empty);
}
