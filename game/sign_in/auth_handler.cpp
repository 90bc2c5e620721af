#include "game/sign_in/auth_handler.h"

#include "game/connection/connection.h"
#include "game/connection/silence.h"
#include "game/kit/reconnect_ui.h"
#include "game/shell/config.h"
#include "game/sign_in/apple_handler.h"
#include "game/sign_in/facebook_handler.h"
#include "game/sign_in/google_handler.h"
#include "game/state/player.h"
#include "rules/message_compressor.h"

#include <cctype>

namespace {
constexpr Millis forThePlayer = 2min, forTheServer = 1min; // the longest that a sign-in covers the screen for them

Task relay(Async<SignInRecord> login, Later<SignInRecord> result, Later<> over) {
    result.set(co_await std::move(login));
    over.set();
}

AuthHandler::Reply accepted(const std::optional<Record>& reply) {
    if (!reply) return {};
    auto account = MessageCompressor::decode(*reply);
    return isFailure(*reply) || isFailure(account) ? std::nullopt : AuthHandler::Reply(std::move(account));
}
} // namespace

SignInProvider* AuthHandler::getHandler(Provider provider) {
    switch (provider) {
    case googleAccount: return config.classes.googleHandler.get();
    case facebookAccount: return config.classes.facebookHandler.get();
    case appleAccount: return config.classes.appleHandler.get();
    }
    return nullptr;
}

Async<AuthHandler::Reply> AuthHandler::check(Provider provider, std::function<void(bool on)> cover) {
    auto* handler = getHandler(provider);
    if (!handler) co_return std::nullopt;
    Scope attempt;
    Later<SignInRecord> signedIn;
    Later<> patience;
    attempt.after(forThePlayer, [patience] { patience.set(); });
    attempt.start(relay(handler->login(), signedIn, patience));
    co_await patience;
    const bool late = !signedIn.ready();
    if (late && cover) cover(false);
    const auto record = co_await signedIn;
    if (late && cover && record) cover(true);
    if (!record) co_return std::nullopt;
    if (!connection().isConnected() && !co_await connection().networkConnection()) co_return std::nullopt;
    _event = MessageCompressor::encode(*record);

    if (!player().getInGame()) connection().setCallbacks({}); // else the start would go on meanwhile; a round has to
    answer = {};
    if (connection().isConnected()) checkAgain();
    attempt.every(250ms, [answer = answer, since = engine().clock.now()] {
        if (isSilentSince(since) || engine().clock.now() - since >= forTheServer) answer.set({});
    });
    auto account = co_await answer;
    if (account && !field(*account, "existingUser").is_boolean()) { // the entry settles who plays, and under which name
        connection().enterAgain();
        account.reset();
    }
    if (!account) _event = nullptr; // a sign-in that has failed is not finished behind the player's back
    else if (!flag(*account, "existingUser")) connection().update(*account);
    co_return account;
}

void AuthHandler::checkAgain() {
    if (_event.is_null()) return;
    connection().isConnectedUser(_event).then([answer = answer](const std::optional<Record>& reply) {
        if (reply && flag(*reply, "later")) reconnectUI().cantEnter();
        if (reply && flag(*reply, "notAccepted")) reconnectUI().cantSignIn();
        if (reply || connection().isConnected()) answer.set(accepted(reply)); // else it goes out again
    });
}

Async<AuthHandler::Reply> AuthHandler::continueLogin(bool replace) {
    if (_event.is_null()) co_return std::nullopt;
    const auto reply = co_await connection().auth(MessageCompressor::encode({{"replace", replace}}));
    const auto account = accepted(reply);
    if (account) connection().update(*account);
    else if (!reply) connection().enterAgain(); // the server may have changed the account: the entry settles who plays
    co_return account;
}

Async<AuthHandler::NameReply> AuthHandler::updateUsername(std::string name) {
    const auto reply = co_await connection().updateUsername(MessageCompressor::encode({{"username", name}}));
    NameReply result{.account = accepted(reply)};
    if (reply && !result.account) result.errMsg = text(MessageCompressor::decode(*reply), "errMsg");
    co_return result;
}

std::string_view AuthHandler::checkUsername(std::string_view text) {
    const auto any = [text](auto which) { return std::any_of(text.begin(), text.end(), which); };
    if (any([](unsigned char c) { return c > 127; })) return "Cannot contain emoji's!"; // one may take several bytes
    if (text.size() > 16) return "Username cannot be greater than 16";
    if (text.size() < 4) return "Username cannot be less than 4 characters";
    if (any([](char c) { return c == ' '; })) return "Username cannot contain SPACE.";
    if (any([](unsigned char c) { return c < 128 && std::ispunct(c) && c != '-' && c != '_'; }))
        return "Only a-z, 0-9 and special characters  - _ are allowed.";
    return "";
}

void AuthHandler::takeAccount(const Record& reply) {
    player().enterAccount(text(reply, "uid"), field(reply, "profileData"));
    player().setProfileData(field(reply, "profileData"));
    player().setStatsData(field(reply, "statsData"));
    player().setUserName(field(reply, "username"));
}
