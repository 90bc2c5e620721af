// Where an account stands in the event games, for their requests and for the rounds that feed them.
#pragma once
#include "server/game_server.h"

#include <cstdio>
#include <fmt/format.h>

namespace server {

// It has joined the potion event, and the event hasn't ended.
inline bool takesPartInEvent(const GameServer& server, Account& account) {
    const auto running = text(server.keyFile, "eventName");
    return !running.empty() && running == text(account.extended(), "event_name");
}

// The four numbers of puzzle_info.
struct PuzzleInfo {
    explicit PuzzleInfo(Account& account) {
        std::sscanf(text(account.extended(), "puzzle_info").c_str(), "%d,%d,%d,%d", &picture, &pieces, &experience, &unclaimed);
    }
    Record store(Account& account) const {
        return account.extended()["puzzle_info"] = fmt::format("{},{},{},{}", picture, pieces, experience, unclaimed);
    }
    int picture = 1, pieces = 0, experience = 0, unclaimed = 0;
};

} // namespace server
