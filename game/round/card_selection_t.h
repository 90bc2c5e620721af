// The card selection of the daily tournament: one to four cards, free of charge, for the rounds that the player has left
// today. Used like CardSelection; it shows from the beginning.
#pragma once
#include "game/round/room_lobby.h"

#include <array>

class CardSelectionT : public RoomLobby {
public:
    static std::shared_ptr<CardSelectionT> create(CardSelectionOptions options);
    void updateRounds(int left) { roundsLeft->set(std::to_string(left)); }

private:
    explicit CardSelectionT(CardSelectionOptions options);
    void addCards(int count);
    void press(int count);
    Task take(int count);
    void receive(int count, const Record& reply) override;
    void missStart() override;

    Async<std::optional<Record>> askForSeat() override;
    void countdown(int seconds) override;

    Ref<Group> buttons;
    Ref<Text> roundsLeft;
    std::array<Ref<Button>, 4> tiles; // one to four cards
};
