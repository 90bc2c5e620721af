// What the game server tells at the entry becomes the player's state. It is taken in anew with every entry while the game
// loads.
#pragma once
#include "engine/record.h"
#include "engine/task.h"

#include <string>

enum class Joined {
    ready,
    nameless,   // signed in, without a user name
    unanswered, // the server has stopped talking
};

// The event is the one that the key file names, if any.
Async<Joined> takeJoin(Record lobbyData, std::string eventName);
