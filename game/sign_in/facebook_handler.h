// Signing in with Facebook.
#pragma once
#include "game/sign_in/provider.h"

#include <string>

// On iPhones an earlier sign-in may still hold.
class FacebookManager {
public:
    FacebookManager();
    std::optional<std::string> getAccessToken() const; // from two seconds after the start

private:
    bool canStart = false;
    Scope scope;
};

class FacebookHandler : public SignInProvider {
public:
    Async<SignInRecord> login() override;
};
