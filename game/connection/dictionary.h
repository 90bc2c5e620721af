// What the two sides agree on when a socket opens: the numbers that stand for routes, and the pace of the heartbeat.
#pragma once
#include "base/record.h"

#include <map>
#include <optional>
#include <string>
#include <string_view>

enum HandshakeCode { RES_OK = 200, RES_OLD_CLIENT = 501 };

class Dictionary {
public:
    // Takes an accepted handshake reply.
    void updateData(const Record& reply);
    const Record& getData() const { return data; } // that reply; null before the first

    std::optional<int> code(std::string_view route) const;
    std::optional<std::string> route(int code) const;
    const Record& version() const { return dictVersion; } // null while no dictionary is held

private:
    Record data, dictVersion;
    std::map<std::string, int, std::less<>> dict;
    std::map<int, std::string> abbrs;
};

// The client's first words on every socket. The schema version is fixed by the game server.
Record handshakeRequest(const Dictionary& dictionary, const std::string& protoVersion);
