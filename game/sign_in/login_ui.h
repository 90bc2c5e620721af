// Signing in from a screen: the providers, the dialogs that a sign-in may need, and the popup that tells what it is good for.
//
//   login = std::make_unique<LoginUIClass>();
//   login->gLogin({.success = [] { openLoadingScene(true); }, .failure = [this] { enableButtons(); }});
//
// After a success the host opens the loading scene: it reads the account afresh. The host covers itself until it is told.
#pragma once
#include "game/kit/busy.h"
#include "game/kit/popup.h"
#include "game/sign_in/auth_handler.h"

#include <functional>
#include <memory>
#include <string>

struct LoginCallbacks { // either may destroy the object that calls it
    std::function<void()> success = {}, failure = {};
    Ref<> window = {}; // makes way when the player has to answer a dialog
};

class LoginUIClass {
public:
    LoginUIClass() = default;
    ~LoginUIClass();

    void fbLogin(LoginCallbacks callbacks = {}) { start(AuthHandler::facebookAccount, std::move(callbacks)); }
    void gLogin(LoginCallbacks callbacks = {}) { start(AuthHandler::googleAccount, std::move(callbacks)); }
    void aLogin(LoginCallbacks callbacks = {}) { start(AuthHandler::appleAccount, std::move(callbacks)); }

    // For a screen that offers the popup: it keeps the callbacks for all sign-ins from there.
    void createLoginUI(const Ref<Group>& host, LoginCallbacks callbacks);
    void loginBonusPopup();

    void removeLoginUI(); // dialogs and popup go
    void clear();         // and the host's group with them

private:
    void start(AuthHandler::Provider provider, LoginCallbacks callbacks);
    Task flow(AuthHandler::Provider provider, LoginCallbacks callbacks);
    Async<bool> settle(AuthHandler::Provider provider, Record account, Ref<> window); // the account is in force
    void bonusButton(AuthHandler::Provider provider, float x);

    Ref<Group> tempGroup, loginGroup;
    LoginCallbacks hosts;
    std::shared_ptr<Popup> loginBonusGrp;
    std::unique_ptr<Busy> busy;
    std::unique_ptr<Scope> scope; // of the sign-in that runs, one at a time
};
