// A game that shows nothing but the top bar, over a player's profile of the test's choice.
#pragma once
#include "base/preferences.h"
#include "game/connection/connection.h"
#include "game/kit/texture_manager.h"
#include "game/state/player.h"
#include "game/top_bar/top_menu.h"
#include "tests/support/player.h"

// Starts the game, then clears its scenes and disconnects, in this order, so that the test alone
// fills the stage and the state.
struct TopBarPlayer : Player {
    explicit TopBarPlayer(Record profile = {}, PlayerOptions options = {}) : Player(quiet(std::move(options))) {
        start();
        engine->scenes.clear();
        connection().disconnect();
        Record all{{"credits", 12500}, {"coins", 8640},     {"power_ups", {5, 4, 3, 2, 1, 7, 5, 4, 3, 3}},
                   {"level", 24},      {"experience", 700}, {"minXp", 0},
                   {"maxXp", 1000},    {"avatar", 31},      {"current_frame", 22}};
        // Only the given keys replace the defaults: {"coins", 1000} leaves the credits at 12500.
        if (profile.is_object()) all.update(profile);
        state().setProfileData(all);
        engine->preferences->set("cityTutorial", {{"firstOpen", true}});
        view = stage().group();
    }
    TopMenu& bar() { return *config.classes.topMenu; }
    SetGetClass& state() { return ::player(); }
    // Books first and holds back afterwards: the state has the new balance at once, while the bar
    // keeps the old one until the gain is handed to a call that counts it up.
    Gain gain(const Amounts& amounts) { // as a reply would bring it
        state().addCreadits(amounts.tokens);
        state().addCash(amounts.cash);
        state().addPowerUps(Record::array({amounts.powerUps}));
        return state().holdBack(amounts);
    }
    Ref<Group> view;

private:
    // Overrules the caller's choice, as the constructor calls start() itself.
    static PlayerOptions quiet(PlayerOptions options) { return options.start = false, options; }
};
