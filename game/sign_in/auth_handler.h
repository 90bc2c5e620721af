// Signs the player in, and gives accounts their names.
//
// A sign-in has two halves: the provider says who the player is, and the game server says whether it knows an account of
// theirs. A known one is taken over with continueLogin(), a new one gets its name with updateUsername().
#pragma once
#include "game/sign_in/provider.h"

#include <functional>
#include <string>
#include <string_view>

class AuthHandler {
public:
    enum Provider { googleAccount = 1, facebookAccount = 2, appleAccount = 3 };
    using Reply = std::optional<Record>; // nothing: refused, given up, or no answer

    // The record says with existingUser whether there is an account already, and shows its profile. Who takes his time at the
    // provider's window holds up nothing: cover(false) gives the screen back, and cover(true) takes it again when he has signed
    // in.
    Async<Reply> check(Provider provider, std::function<void(bool on)> cover = {});

    // The server forgets the check with the connection, so every new one begins with it. The first answer counts.
    void checkAgain();
    void forgetCheck() { _event = nullptr; } // the sign-in is over, or its screen has gone

    // Loads the account of the last check, or replaces its progress with that of this device.
    Async<Reply> continueLogin(bool replace);

    struct NameReply {
        Reply account;
        std::string errMsg; // why the server refuses the name, if it says so
    };
    Async<NameReply> updateUsername(std::string name);

    // Empty when the name will do, else the first rule that it breaks. Lengths are bytes.
    static std::string_view checkUsername(std::string_view text);

    // What the server says of the player's account becomes the player's state.
    static void takeAccount(const Record& reply);

private:
    static SignInProvider* getHandler(Provider provider);
    Record _event; // what was sent for the last check, with short keys; null when no sign-in is under way
    Later<Reply> answer;
};
