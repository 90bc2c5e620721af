// A player who has come through the lobby to the card selection of a city.
#pragma once
#include "game/kit/texture_manager.h"
#include "game/shell/plural.h"
#include "game/shell/translations.h"
#include "game/state/player.h"
#include "game/top_bar/top_menu.h"
#include "tests/support/player.h"

// Brings a player from the lobby to the card selection of a city. The constructor stops in the
// lobby, so that a test can still arrange things there, and enter() goes on until the cards and
// the countdown show.
class AtTheRoom : public Player {
public:
    explicit AtTheRoom(PlayerOptions options = {}, std::function<void(server::Account&)> prepare = {})
        : Player(std::move(options)) {
        player().setSHOWDailyTour(1); // no introduction stands in the way
        player().setSHOWDailyChallenge(1);
        toLobby();
        if (!prepare) return;
        // Changes the server's account only. The setters below copy three parts of it to the
        // client; anything else a test has to set on both sides.
        prepare(account());
        player().setProfileData(account().data["profileData"]);
        player().setSpecials(account().data["specials"]);
        player().setDailyTourData(account().data["dailyTournament"]);
        config.classes.topMenu->updateData();
    }

    bool choosing() const { return sees(art::cardSelection["1card"]); }
    bool inLobby() const { return sees(art::mainmenu["playup"]); }
    void enter() {
        until([this] { return inLobby(); });
        tap(art::mainmenu["playup"]);
        until([this] { return choosing() && sees(counted("Seconds", 9)); });
    }
};
