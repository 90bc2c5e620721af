// Signing in with an account that the player has elsewhere. Results are records with the fields that each service is known
// for; one that came to nothing carries isError.
#pragma once
#include "base/record.h"
#include "base/task.h"

#include <optional>
#include <string>

class SignIn {
public:
    virtual ~SignIn() = default;

    virtual Later<Record> facebook() = 0; // facebookToken on Android, token on an iPhone; there canceled tells the cancel
    virtual Later<> initFacebook() = 0;   // told when the token of an earlier sign-in can be asked for
    virtual std::optional<std::string> currentFacebookToken() const = 0;

    virtual Later<Record> google() = 0; // iPhones only: authCode
    virtual Later<Record> apple() = 0;  // iPhones only: email, a text that stands for the account

    // Android's game services know the player, and give a code with which a server can ask who it is.
    virtual Later<Record> initGameServices() = 0;
    virtual Later<Record> gameServicesLogin(bool userInitiated) = 0;
    virtual bool gameServicesSignedIn() const = 0;
    virtual void gameServicesSignOut() = 0;
    virtual Later<Record> serverAuthCode(const std::string& serverId) = 0; // code, or errorMessage
};
