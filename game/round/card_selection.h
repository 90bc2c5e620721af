// The way into a round: the player picks a stake and a number of cards, pays with tokens, and waits in the city's room
// until the server starts the round.
//
//   selection = CardSelection::create({.parent = mainMenuGroup, .listener = loop, .onClose = ..., .autoBuy = step.autoBuy});
//   selection->show();
//   co_await selection->leaveRoom();                           // whatever room the player was in
//   if (co_await selection->joinRoom()) selection->showOffers(); // else it has closed
#pragma once
#include "game/round/eight_cards.h"
#include "game/round/room_information.h"
#include "game/round/room_lobby.h"
#include "game/round/tier_selector.h"
#include "game/round/waiting_offers.h"

class CardSelection : public RoomLobby {
public:
    static std::shared_ptr<CardSelection> create(CardSelectionOptions options);
    ~CardSelection() override;
    void destroy(bool keepRoom = false) override;
    Point prices() const; // their middle on the stage: they come with the seat

private:
    explicit CardSelection(CardSelectionOptions options);

    // ---- the panel
    struct Column { // the way to buy so many cards
        int count = 0;
        Ref<Group> view;
        Ref<NewButton> price;
        Ref<Group> digits;
        std::shared_ptr<Animation> chest;
    };
    void addTitle();
    Column addColumn(int count, float x, float width);
    void addEightCards(float x);
    void writePrice(Column& column, int price);
    void writePrices();
    std::string eightLook() const; // of its button
    void showTier();

    // ---- the purchase
    bool isFree(int count) const;
    int priceOf(int count) const;   // as its button says it
    int priceCode(int count) const; // what the server knows a purchase by
    bool canPay(int count) const;
    bool lacksTokens(int count) const override;
    void advise(); // beside the stakes
    void press(int count, bool again = false);
    void pressEight();
    void showEight(); // what the player has of them now
    bool isAsBefore(const CardChoice& choice) const;
    void buy(int count, bool again);
    void receive(int count, const Record& reply) override;
    void lackAnswer() override;
    void lackTokens(int count);
    void fail();
    int tierOf(int count) const { return count == 8 && eight.freeGame ? eight.tier : stake->selected; }

    // ---- the room
    Async<std::optional<Record>> askForSeat() override;
    void ready() override;
    void enableChoice(bool on) override;
    void countdown(int seconds) override;
    void showPlayers(int count) override;
    void returnToCities() override;
    bool staysOnResume() const override;
    void missStart() override;
    Task waitForStart(int count) override;
    CardChoice toBuyAgain() const override { return chosen ? chosen : CardChoice{.tier = stake->selected}; }
    void createDark();
    void removeDark() { _darkImage->remove(); }

    EightCards eight = EightCards::today();
    std::vector<Column> columns;
    std::unique_ptr<TierSelector> stake;
    Ref<Group> priceRow, lockNotice, label;
    Ref<Text> lockText, shadowText, playerCount, eightWords;
    std::array<Ref<Text>, 2> advice;
    Ref<Button> fourCards;
    std::shared_ptr<Animation> eightCards;
    std::unique_ptr<EightCardOffer> eightOffer;
    std::unique_ptr<RoomInformation> information;
    std::shared_ptr<WaitingOffers> offers;
    Ref<Shape> _darkImage; // in the last seconds

    int cost = 0;                        // of a Classic card in this room
    CardChoice chosen = options.autoBuy; // what the player has bought, here or before
    bool repeats = bool(chosen);         // it is still to buy again, or just asked for
    bool lock = false;                   // the round is near: no offer opens
};
