// What the game server tells at the entry becomes the player's state.
#pragma once
#include "base/record.h"
#include "base/task.h"

#include <string>

enum class Joined {
    ready,
    nameless,   // signed in, without a user name
    unanswered, // the server has stopped talking
};

// Every entry, at the start or after a reconnection, before any other listener hears of it.
void takeEntry(const Record& lobbyData);

// A friend's link: "...=the inviter's id". It may open the game, or come while it runs.
void takeInvitation(const std::string& link);

// What follows it while the game loads. The event is the one that the key file names; empty: none runs.
Async<Joined> takeJoin(bool firstTime, std::optional<std::string> eventName);
