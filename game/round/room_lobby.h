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
    CardChoice autoBuy = {};                         // buys them again as soon as there is a seat
    std::function<void(bool on)> enableRollBtn = {}; // of the city's page
};

// Where the player is on this way. What may happen then is told by the first lines of RoomLobby.
enum class Phase {
    joining,  // a seat is asked for
    choosing, // how many cards
    asking,   // for cards
    waiting,  // with cards, until the round begins
    starting, // the round is being built

    rejoining,  // the countdown has ended without cards: the next seat is asked for
    unanswered, // the cards didn't come in time, but still may: only closing helps
    atOffer,    // the cards were given up for an offer: the round begins without the player
    away,       // the game is in the background, and the seat was given up
};

class RoomLobby : public std::enable_shared_from_this<RoomLobby> {
public:
    virtual ~RoomLobby();

    bool canPress() const { return phase == Phase::choosing; }                  // the player takes cards
    bool _canCallJoin() const { return canPress() || phase == Phase::joining; } // the end of the countdown brings another seat
    bool needsSeat() const { return phase != Phase::starting && phase != Phase::atOffer; } // silence or a break ends it all
    bool hasBegun() const { return phase == Phase::starting; }                             // who leaves has played the round
    bool hasCards() const { return !cards.empty(); }
    bool isOpen() const { return !scope.closed(); }

    enum class Leaving { plainly, toBuyAgain };

    void show();                                       // from now on the room is heard
    void showOffers();                                 // those for this place, once there is a seat and with it a price
    Later<> leaveRoom(Leaving why = Leaving::plainly); // told with the server's answer, after 10 seconds without one
    Later<bool> joinRoom();                            // false: there is no seat, and the screen has closed
    virtual void destroy(bool keepRoom = false);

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
    virtual bool lacksTokens(int) const { return false; } // for so many of the cheapest cards
    virtual void ready() {}                               // there is a seat, though another may have been asked for meanwhile
    virtual void enableChoice(bool) {}
    virtual void countdown(int seconds) = 0; // to the start of the next round
    virtual void showPlayers(int) {}
    virtual void receive(int count, const Record& reply) = 0; // the answer to askForCards
    virtual void lackAnswer() { chooseAgain(); }              // the same, when none has come in time
    virtual void missStart() = 0;                             // the round begins while the player's cards are still on their way
    virtual Task waitForStart(int count);                     // the cards fly to the corner, the panel makes room
    virtual void returnToCities() { destroy(); }              // by the side menu
    virtual bool staysOnResume() const { return !needsSeat(); }
    virtual CardChoice toBuyAgain() const { return {}; } // after a break, in the next selection

    void status(const std::string& line); // what happens, on the bar; in the player's language
    void tellSeconds(int seconds);        // to the next round, under the first line
    void showFirstLine(bool visible);
    bool barIsTaken() const { // it tells why there is nothing to choose
        return phase == Phase::joining || phase == Phase::rejoining || phase == Phase::unanswered;
    }
    void joinAnew(); // a countdown has ended without cards
    void askForCards(int count, const std::string& route, Record wish);
    bool takeCards(int count, const Record& reply); // and on to the round; false: there are none
    void chooseAgain();
    void uncoverScreen();
    void tellLobby(PlayStep step);  // once
    static float corner(int count); // how far from both edges the cards wait
    void enableRoll(bool on) const;
    static void openTokenShop();

    CardSelectionOptions options;
    SharedDetails gameDetails = std::make_shared<GameDetails>();
    Phase phase = Phase::joining;
    std::vector<CardNumbers> cards; // the player's, once bought
    size_t asked = 0;               // cards of this seat that haven't come yet
    size_t tooLate = 0;             // cards whose round has begun before they came
    int requests = 0;               // for cards: only the answer to the last one counts
    std::optional<int> credit;      // tokens paid for cards that were never played: the next ones cost so much less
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
    Task join(Later<bool> joined);
    void startRound(std::optional<int> playerSize);
    Task openRound(std::optional<int> playerSize);
    void suspended();
    void resumed();
    Task comeBack(PlayStep step);
    void coverScreen();      // while the server deals
    void showRing(Point at); // one at a time; at the latest it goes with this object
    void removeView();

    const Kind kind;
    std::vector<Later<bool>> joinings; // a countdown may end, and ask for the next seat, before the first was given
    Ref<Shape> veil;
    Ref<Text> secondLine;
    bool wasAway = false; // the game has come back from the background, and nothing was heard since
    int silence = 0;      // seconds since the room or its server has said anything
};
