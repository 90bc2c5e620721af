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
    void receive(int count, const Record& reply);
    void giveBack(); // no cards came: the player may tap again
    void missStart() override;

    Async<std::optional<Record>> askForSeat() override;
    void ready() override { enableChoice(true); }
    void enableChoice(bool on) override { canPress = on; }
    void countdown(int seconds) override;
    void showPlayers(int) override {} // its panel has no place for them
    int boughtBefore() const override { return lastTap; }

    Ref<Group> buttons;
    Ref<Text> roundsLeft;
    std::array<Ref<Button>, 4> tiles; // one to four cards
    bool canPress = false, busy = false;
    int requests = 0;                        // for cards: only the answer to the last one counts
    bool asked = false, missedStart = false; // for cards of this seat; its round has begun before they came
    int lastTap = 0;                         // cards that the server has answered for
};
