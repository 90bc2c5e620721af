// Where a player may have an account already. Signing in there gives the record with which the game server finds the
// player; nothing, when it came to nothing.
#pragma once
#include "base/record.h"
#include "base/task.h"

using SignInRecord = std::optional<Record>;

class SignInProvider {
public:
    virtual ~SignInProvider() = default;
    virtual Async<SignInRecord> login() = 0;
};

// The phone's token for push messages, as a field of the record: absent until it is known.
void addPushToken(Record& signInRecord, std::string_view field);
