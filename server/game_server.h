// The game server: accounts, rooms and the requests of the players. It decides everything itself; what a client says of
// prices, prizes or privileges is never a fact. It runs on one thread and is turned by poll().
//
//   server::GameServer server(settings, {.utc = [&] { return engine.clock.utc(); }});
//   engine.addPoll([&] { return server.poll(); });
#pragma once
#include "base/settings.h"
#include "server/accounts.h"
#include "server/calendar.h"
#include "server/room.h"
#include "server/sockets.h"

#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>

struct Message;

namespace server {

class GameServer;

// A socket's player, once its entry was accepted.
struct Session : std::enable_shared_from_this<Session> {
    Connection* connection = nullptr;
    std::shared_ptr<Account> account;
    std::shared_ptr<Account> signedIn; // by the last account check, until the player decides
    std::string provider, providerId;  // of that check
    Room* room = nullptr;
    std::vector<int> came; // when he has pressed PLAY, this time and the last ones: seconds since 1970
    enum { opened, shaken, greeted } greeting = opened; // how far it has come
    bool madeAccount = false;                           // a line begins one: who wants another connects again
    bool unheard = false;    // since cards were dealt: their player may never have seen them, and then they come back
    double heardAt = 0;      // when it last said anything, in seconds that the server has been awake
    double stalledUntil = 0; // seconds since 1970: what came at that moment had been under way when the line fell silent
};

struct Request {
    GameServer& server;
    Session& session;
    const Record& body;
    Account& account() const { return *session.account; }
    bool closeAfterwards = false;
    std::string note = {}; // for the log, where the operator may be asked about it later; never with a secret
};
using Handler = std::function<Record(Request&)>;

struct ServerOptions {
    std::function<double()> utc = {}; // seconds since 1970; by default the machine's clock
    std::filesystem::path packs = {}; // with the pictures that the storage serves
    uint64_t seed = 0;                // of chance; 0: another one each time
};

// What a test wants to go wrong. Each applies to the next answer of the route, once.
struct Mishap {
    enum Kind { refuse, drop, delay, cut } kind; // cut: the socket closes in the middle of the answer
    Record refusal = Record::object();
    double seconds = 0;
};

class GameServer {
public:
    explicit GameServer(const Settings& settings, ServerOptions options = {});
    ~GameServer();

    int port() const { return gamePort; }
    int storagePort() const { return filesPort; }

    bool poll(); // true when something happened
    void wait(); // until a socket has something or a room is due, half a second at most: for a program that does nothing else
    Calendar now() const { return {utc()}; }
    std::string portrait(int number) const {
        return fmt::format("{}/avatars/bot{}.jpg", storage, number);
    } // where games fetch it

    // ---- for the requests
    // route: the last part of the name. A request that fails inside the server (its handler throws, or what it did can't be
    // saved) changes no account and is answered with the refusal.
    void add(const std::string& route, Handler handler, Record refusal = {{"isError", true}});
    Room& freeRoom(int city, bool tournament, const Guest& guest = {}); // that takes him
    void enterRoom(Session& session, Room& room, Guest guest);          // to wait for its next round
    void leaveRooms(Session& session);
    void refreshDay(Account& account); // a new day's tournament, a new week's league, and what the last ones have earned
    void bind(Session& session, std::shared_ptr<Account> account); // one socket a player: the newest
    void dismiss(const std::string& uid);                          // closes this player's socket, if there is one
    void tellNews(const std::string& uid); // its goods have changed without its asking: it enters anew when it has time

    // ---- for tests and tools
    Room& cityRoom(int city) { return firstRoom(city, false); } // where somebody plays who is alone
    Room& tournamentRoom() { return firstRoom(1, true); }
    Room* roomOf(const std::string& uid) const; // where this player waits or plays; null: nowhere
    void mishap(const std::string& route, Mishap mishap) { mishaps[route].push_back(std::move(mishap)); }
    std::function<void(const std::string& route, Record& message)> bend = {}; // changes what goes out, pushes ("onChat") too
    void disconnectEverybody();
    Account* player(const std::string& uid);  // the account as the server holds it now
    std::vector<std::string> players() const; // who is connected
    void endDay();                            // as if midnight came now
    void endWeek();
    void push(const std::string& uid, const Record& body); // whatever a room might say to a player
    void crashRound(const std::string& uid);               // the round that this player plays breaks off
    double pace = 1;                                       // how much faster rooms count down and call balls

    const bool foreseeable; // chance follows a test's seed
    Random random;
    Accounts accounts;
    bool testMode; // accepts sign-in tokens "test:NAME" and receipts of the test store; only when it was asked for
    const std::filesystem::path packs;
    Record keyFile, cityBuilding, remoteConfig; // what the storage serves
    std::vector<std::string> log;               // routes that were asked for, the last thousand

private:
    struct Route {
        Handler handler;
        Record refusal;
    };
    struct Delayed {
        double at;
        std::weak_ptr<void> session;
        Bytes answer;
    };
    double utc() const { return clock() + shift; }
    double silenceOf(const Session& session) const { return awake - session.heardAt; } // in seconds
    void letSilentOnesGo();
    void forgetScores(); // a few that nobody will ask for again
    void forgetGuests(); // a few who have never played
    void opened(Connection& connection);
    size_t received(Session& session, std::span<const uint8_t> message);
    void answer(Session& session, const Message& asked);
    Record serve(const std::string& name, const Route& route, Request& request);
    void hangUp(Session& session);
    void closed(Session& session);
    bool isLate(const Session& session) const;
    Record greeting() const;
    void roundStarts(const Seat& seat);
    void roundOver(Round& round, Seat& seat);
    HttpFile file(const std::string& path);
    Room& firstRoom(int city, bool tournament);

    std::string storage; // the address of its files
    std::function<double()> clock;
    double shift = 0; // endDay() and endWeek() move the calendar
    std::map<std::string, Route> routes;
    std::set<std::string> unanswered; // routes of which the log knows that nobody answers them
    std::map<std::string, std::vector<Mishap>> mishaps;
    std::vector<std::unique_ptr<Room>> rooms;
    std::map<std::string, std::shared_ptr<Session>> online; // by uid: one socket a player
    std::vector<std::weak_ptr<Session>> sessions;
    std::vector<Delayed> delayed;
    double turned = 0, awake = 0, lookedAround = 0; // the last two count seconds, but not while the machine sleeps
    int gamePort = 0, filesPort = 0;
    Sockets sockets; // the last member: its sockets go first
};

} // namespace server
