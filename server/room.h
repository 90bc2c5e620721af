// A room where players wait for the next round and play it: a countdown, then a round, then the next countdown. It runs by
// itself; whoever holds it turns it with the time and carries its pushes to the players.
#pragma once
#include "server/rivals.h"
#include "server/round.h"

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>

namespace server {

// Who wants to play the next round.
struct Guest {
    std::string uid;
    std::string inviter = {};       // a friend, whose invitation he has followed
    std::vector<int> came = {};     // when he pressed PLAY the last times, in seconds
    int seconds = 0;                // that he has had to choose cards
    std::optional<Seat> cards = {}; // if he has bought them
};

struct RoomEvents {
    std::function<void(const std::string& uid, const Record& push)> push;
    std::function<void(const Seat& seat)> starts;       // once for every player of a round
    std::function<void(Round& round, Seat& seat)> over; // once for every player who stayed to his end of it
};

class Room {
public:
    static constexpr int countdown = 30, lastCall = 10; // seconds between two rounds; once all who wait have cards
    static constexpr double firstBall = 5, nextBall = 2.5, gentleBall = 3; // seconds; the last where all are new
    static constexpr size_t players = roundPlayers;                        // simulated ones fill up to this many
    static constexpr int toChoose = 15;                                    // seconds that whoever comes finds at least
    static constexpr int patience = 45;                                    // and who has cards waits for others at most
    static constexpr size_t mostPeople = 30, keptForFriends = 6;

    Room(int city, bool tournament, Random& random, RoomEvents events);
    const int city;
    const bool tournament;

    void enter(Guest guest);
    void leave(const std::string& uid);
    bool waits(const std::string& uid) const { return waiting.contains(uid); }
    bool hasTime() const; // until the next round, to choose cards
    bool open(const Guest& guest) const;
    bool holdsFriendOf(const Guest& guest) const;
    Seat* seatOf(const std::string& uid) { return round ? round->seat(uid) : nullptr; } // in the running round

    std::string nextGid() const { return gid; }
    void buy(Seat seat);                   // for the next round
    bool lateEntry = false;                // for tests: for the running one, if there is one
    bool foreseeable = true;               // for tests: the balls follow from the seed, as the cards do
    void takeBack(const std::string& uid); // the cards that were bought for it
    bool hasCards(const std::string& uid) const;

    void turn(double seconds); // this much time has passed
    double untilDue() const;   // seconds until turn() has something to do, should nobody come or go
    Round* running() { return round ? &*round : nullptr; }
    bool empty() const { return waiting.empty() && !round; }

    // For tests.
    void startNow() { count = 0, untilNext = 0; }
    std::vector<Seat> crash(); // the running round breaks off; the seats of its players

    // Tells everybody who watches: a won bingo with the new places, to the players of the round; the ball, to all.
    void announceBingo();
    static Record brokenOff(); // the push for a round that ends without a reward

private:
    struct BotClaim {
        std::string uid;
        int card;
        double in;
    };
    void tickCountdown();
    void start();
    void call();
    void playBots(double seconds);
    void sendHome(double seconds);
    void clearTable();
    void fillWithBots();
    void toWaiting(const Record& push);
    int playersNow() const; // while the room fills
    bool amongBeginners() const;
    void toRound(Record push, const char* left = nullptr); // with each player's bingos left under this name

    Random& random;
    RoomEvents events;
    std::map<std::string, Guest> waiting;
    std::optional<Round> round;
    std::vector<BotClaim> botClaims;
    std::string gid;
    int count = countdown, toldPlayers = 0, waited = 0; // the last: since somebody has cards
    double untilNext = 1, untilBall = 0;
};

} // namespace server
