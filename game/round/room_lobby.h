// A seat in a room of players, from the entry to the first ball: what the card selections of the cities and of the daily
// tournament have in common. A panel over the lower part of the screen, and above it the bar that tells when the next round
// starts. Once the player has cards, both make room for the city, and the cards wait in the corner.
//
// The screen closes itself, and its cards lead on to the round. Keep the object until the next one takes its place.
#pragma once
#include "game/connection/game_networker.h"
#include "game/kit/animation.h"
#include "game/kit/new_button.h"
#include "game/round/play_loop.h"
#include "game/round/round_records.h"

#include <memory>
#include <optional>
#include <string>

struct CardSelectionOptions {
    Ref<Group> parent;                               // that the screen is built into, and after it the round
    PlayLoop listener;                               // tells the lobby how to go on; the round gets it too
    std::function<void(bool keepRoom)> onClose = {}; // told once; keepRoom: a round or the next selection follows at once
    int autoBuy = 0;                                 // buys so many cards as soon as there is a seat
    std::function<void(bool on)> enableRollBtn = {}; // of the city's page
};

class RoomLobby : public std::enable_shared_from_this<RoomLobby> {
public:
    virtual ~RoomLobby();

    enum class Leaving { plainly, toBuyAgain };

    void show();                                       // from now on the room is heard
    void showOffers();                                 // those for this place
    Later<> leaveRoom(Leaving why = Leaving::plainly); // told with the server's answer, after 10 seconds without one
    Later<bool> joinRoom();                            // false: there is no seat, and the screen has closed
    virtual void destroy(bool keepRoom = false);
    bool isOpen() const { return !scope.closed(); }
    bool hasBegun() const { return starting; } // the round: who leaves now has played it
    bool hasCards() const { return !cards.empty(); }

    Ref<Group> _group; // the panel with everything on it
    Ref<Image> background;
    Ref<NewButton> closeBtn;

protected:
    struct Kind {
        std::string name;  // of the screen
        std::string leave; // the route
        Frame panel;
    };
    RoomLobby(CardSelectionOptions options, Kind kind);

    // What the kinds of rooms do in their own way.
    virtual Async<std::optional<Record>> askForSeat() = 0;
    virtual void ready() = 0; // there is a seat: the player may choose, once no other has been asked for
    virtual void enableChoice(bool on) = 0;
    virtual void countdown(int seconds) = 0; // to the start of the next round
    virtual void showPlayers(int count) = 0;
    virtual void returnToCities() { destroy(); } // by the side menu
    virtual bool staysOnResume() const { return starting; }
    virtual bool ignoresStart() const { return false; }
    virtual void missStart() {}           // the round begins while the player's cards are still on their way
    virtual int boughtBefore() const = 0; // cards that the next selection buys again after a break

    void status(const std::string& line); // what happens, on the bar; in the player's language
    void tellSeconds(int seconds);        // to the next round, under the first line
    void showFirstLine(bool visible);
    void joinAnew();    // a countdown has ended without cards
    void coverScreen(); // while the server deals
    void uncoverScreen();
    Task waitForStart(int count); // the cards fly to the corner, the panel makes room
    void startRound(std::optional<int> playerSize = {});
    void tellLobby(PlayStep step);  // once
    static float corner(int count); // how far from both edges the cards wait
    void enableRoll(bool on) const;
    static void openTokenShop();

    CardSelectionOptions options;
    SharedDetails gameDetails = std::make_shared<GameDetails>();
    std::vector<CardNumbers> cards; // the player's, once bought
    bool _canCallJoin = true;       // neither cards nor another seat have been asked for
    std::optional<int> credit;      // tokens paid for cards that were never played: the next ones cost so much less
    size_t tooLate = 0;             // cards whose round has begun before they came
    bool starting = false;          // the round is being built
    std::optional<Millis> startsAt; // the next round, on the clock that runs on while the device sleeps

    Ref<Group> panel;       // its origin is the middle of the background
    Ref<Group> _bingoGroup; // the bar above it
    Ref<Text> firstLine;
    Ref<Shape> dim;
    std::shared_ptr<Animation> ring;
    std::shared_ptr<Animation> _cardAnimation;
    Scope scope;      // the screen's
    Scope afterwards; // leads on when the screen has closed

private:
    void hear(const Record& push);
    void startsAfter(const std::string& wait);
    void watch();
    void giveUp();
    void lost();
    void turnAway();
    Task join(Later<bool> told);
    Task openRound(std::optional<int> playerSize);
    void suspended();
    void resumed();
    Task comeBack(PlayStep step);
    void showRing(Point at); // one at a time; at the latest it goes with this object
    void removeView();

    const Kind kind;
    std::vector<Later<bool>> joinings; // a countdown may end, and ask for the next seat, before the first was given
    Ref<Shape> veil;
    Ref<Text> secondLine;
    bool gaveWay = false; // the game went to the background, and the seat with it
    bool wasAway = false; // it has come back from there, and nothing was heard since
    int silence = 0;      // seconds since the room or its server has said anything
};
