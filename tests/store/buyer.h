// A player in the lobby whose phone sells without asking.
#pragma once
#include "engine/phone/local.h"
#include "game/connection/connection.h"
#include "game/state/player.h"
#include "tests/support/player.h"

#include <algorithm>

struct Buyer : Player {
    explicit Buyer(PlayerOptions options = {}) : Player(std::move(options)) { enter(); }
    void enter() {
        ::player().setSHOWDailyTour(1); // no introduction stands in the way
        ::player().setSHOWDailyChallenge(1);
        toLobby();
        store().answer = LocalStore::buy;
    }
    LocalStore& store() { return local<LocalStore>(engine->phone->store); }
    void confirm() { // "Purchase Complete"
        until("Purchase Complete");
        wait(350ms);
        tap("Continue");
        wait(100ms);
    }
    bool holdsWhatTheServerHolds() {
        return ::player().getCredits() == account().tokens() && ::player().getCash() == account().cash() &&
               ::player().getPowerUps() == account().profile()["power_ups"];
    }
};
