/*
 * Holds the server's table of routes and their short codes, for lookup in both directions.
 * handshakeRequest() tells the server which version is held; updateData() then takes the new
 * table, keeps the old one or forgets it.
 */
#include "game/connection/dictionary.h"

void Dictionary::updateData(const Record& reply) {
    const Record& sys = field(reply, "sys");
    // A reply without sys changes nothing, not even the stored data.
    if (!sys.is_object()) return;
    const Record& offered = field(sys, "dict");
    const Record& version = field(sys, "dictVersion");
    data = reply;
    if (flag(sys, "useDict") && offered.is_object()) {
        dict.clear();
        abbrs.clear();
        for (auto& [route, value] : offered.items()) {
            const int code = asWhole(value, -1);
            // Codes must fit into 16 bits, 0 to 65535; a value that can't be read becomes -1 and
            // is skipped too.
            if (code < 0 || code > 0xFFFF) continue;
            dict[route] = code;
            abbrs[code] = route;
        }
        dictVersion = version;
    } else if (version.is_null() || version != dictVersion) {
        // A server may leave out a dictionary that we hold already; any other silence means that it uses none.
        dict.clear();
        // Both directions are cleared together with the version, so the next handshake doesn't
        // claim a table that is gone.
        abbrs.clear();
        dictVersion = nullptr;
    }
}

std::optional<int> Dictionary::code(std::string_view route) const {
    const auto found = dict.find(route);
    return found == dict.end() ? std::nullopt : std::optional(found->second);
}

std::optional<std::string> Dictionary::route(int code) const {
    const auto found = abbrs.find(code);
    return found == abbrs.end() ? std::nullopt : std::optional(found->second);
}

Record handshakeRequest(const Dictionary& dictionary, const std::string& protoVersion) {
    Record sys = {{"type", "js-websocket"}, {"version", "0.0.1"}, {"protoVersion", protoVersion}, {"rsa", Record::object()}};
    if (!dictionary.version().is_null()) sys["dictVersion"] = dictionary.version();
    return {{"sys", std::move(sys)}, {"user", Record::object()}};
}
