// A player who chooses cards for a round of the daily tournament.
#pragma once
#include "game/round/card_selection_t.h"
#include "tests/round/at_the_room.h"

#include <optional>

struct TournamentCards : AtTheRoom {
    explicit TournamentCards(std::function<void(server::Account&)> prepare = {}) : AtTheRoom({}, std::move(prepare)) {
        config.classes.topMenu->setVisible(false); // as the tournament's lobby does for a round
        selection = CardSelectionT::create(
            {.parent = stage().group(), .listener = [](PlayStep) {}, .onClose = [this](bool keepRoom) { closed = keepRoom; }});
        selection->joinRoom();
        selection->show();
        until("Seconds");
    }
    ~TournamentCards() { selection = nullptr; }
    std::shared_ptr<CardSelectionT> selection;
    std::optional<bool> closed; // true: into a round
};
