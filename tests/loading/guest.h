// A guest who may sign in, and players who have done so.
#pragma once
#include "engine/phone/local.h"
#include "game/kit/texture_manager.h"
#include "game/state/player.h"
#include "tests/support/player.h"

inline constexpr auto anna = LocalSignIn::first, ben = LocalSignIn::second;

struct Guest : Player { // a returning one, before the choice to sign in
    explicit Guest(PlayerOptions options = {}) : Player(std::move(options)) {
        toLobby();
        restart();
        until("Continue as guest");
    }
    LocalSignIn& accounts() { return local<LocalSignIn>(engine->phone->signIn); }
    void signIn(LocalSignIn::Answer who, const std::string& button = "LOGIN WITH FACEBOOK") {
        accounts().answer = who;
        tap(button);
    }
    void signUp(LocalSignIn::Answer who, const std::string& name) {
        signIn(who);
        until("OKAY");
        wait(300ms);
        type(name);
        tap("OKAY");
        toLobby();
    }
    std::filesystem::path accountsFile() const { return home().parent_path() / "server/accounts.db"; }
    void reachLevel(int level) { account().profile()["level"] = level; }
    // Anna has an account of level 3; on this device a guest has reached another.
    void besideAnna(int level) {
        reachLevel(3);
        signUp(anna, "Anna_1");
        takeDevice("tablet");
        toLobby();
        reachLevel(level);
        ::player().setSHOWDailyTour(1);
        ::player().setSHOWDailyChallenge(1);
        restart();
        until("Continue as guest");
    }
};
