// A signed-in player before the room of a city, without the lobby around it.
#pragma once
#include "game/connection/connection.h"
#include "game/lobby/top_menu.h"
#include "game/round/card_selection.h"
#include "game/state/player.h"
#include "tests/support/player.h"

class AtTheRoom : public Player {
public:
    explicit AtTheRoom(PlayerOptions options = {}, std::function<void(server::Account&)> prepare = {})
        : Player(std::move(options)) {
        toLobby();
        if (prepare) {
            prepare(account());
            player().setProfileData(account().data["profileData"]);
            player().setSpecials(account().data["specials"]);
            player().setDailyTourData(account().data["dailyTournament"]);
        }
        lobby = stage().group();
        const auto middle = screen().middle();
        lobby->rect({.x = middle.x, .y = middle.y, .width = screen().width + 2, .height = screen().height + 2, .color = rgb(0x7EC8F0)});
        config.classes.topMenu->createTopArea({.group = lobby}); // the lobby's own is underneath
        config.classes.topMenu->updateData();
    }
    ~AtTheRoom() {
        selection = nullptr;
        quit();
    }

    CardSelectionOptions options(int autoBuy = 0) {
        return {.parent = lobby, .listener = [this](PlayStep step) { steps.push_back(step); },
                .onClose = [this](bool keepRoom) {
                    closed.push_back(keepRoom);
                    config.classes.topMenu->setVisible(!keepRoom);
                },
                .autoBuy = autoBuy};
    }
    template <class Selection = CardSelection> void enter(int autoBuy = 0) {
        seated.reset();
        selection = Selection::create(options(autoBuy));
        selection->show();
        selection->leaveRoom();
        selection->joinRoom().then([this](bool seat) { seated = seat; });
        until([this] { return seated.has_value(); });
    }

    Ref<Group> lobby;
    std::shared_ptr<RoomLobby> selection;
    std::optional<bool> seated;
    std::vector<PlayStep> steps; // what the lobby was told
    std::vector<bool> closed;
};
