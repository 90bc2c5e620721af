// Signing in with Google: through the game services on Android, through the phone itself on iPhones.
#pragma once
#include "game/sign_in/provider.h"

#include <string>

// The game services know the player, and give a code with which the game server can ask them who it is.
class GoogleManager {
public:
    GoogleManager();
    Async<bool> login(bool userInitiated);
    Async<std::optional<std::string>> getAuthCode(std::string serverId);

private:
    Task init();
    bool ready = false;
    int relogins = 0; // at most three while the game runs
    Scope scope;
};

class GoogleHandler : public SignInProvider {
public:
    Async<SignInRecord> login() override;
};
