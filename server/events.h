// Where an account stands in the event games, for their requests and for the rounds that feed them.
#pragma once
#include "rules/events.h"
#include "server/game_server.h"

#include <cstdio>
#include <fmt/format.h>

namespace server {

inline bool eventRuns(const GameServer& server) { return !text(server.keyFile, "eventName").empty(); }

// It has joined the potion event, and the event hasn't ended.
inline bool takesPartInEvent(const GameServer& server, Account& account) {
    return eventRuns(server) && text(server.keyFile, "eventName") == text(account.extended(), "event_name");
}

// The four numbers of puzzle_info; and after them the pictures that wait, where these aren't the last ones completed.
struct PuzzleInfo {
    explicit PuzzleInfo(Account& account) {
        std::sscanf(text(account.extended(), "puzzle_info").c_str(), "%d,%d,%d,%d", &picture, &pieces, &experience, &unclaimed);
    }
    Record store(Account& account) const {
        auto info = fmt::format("{},{},{},{}", picture, pieces, experience, unclaimed);
        const Record& waiting = field(account.own(), "pictures");
        const int lastCompleted = picture - (pieces < rules::puzzlePieces);
        if (!waiting.empty() && waiting.front() != lastCompleted - unclaimed + 1)
            for (const Record& one : waiting) info += "," + std::to_string(asWhole(one));
        return account.extended()["puzzle_info"] = info;
    }
    int picture = 1, pieces = 0, experience = 0, unclaimed = 0;
};

} // namespace server
