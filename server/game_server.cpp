#include "server/game_server.h"

#include "base/log.h"
#include "rules/wire.h"
#include "server/key_file.h"
#include "server/league.h"
#include "server/paid_cards.h"
#include "server/results.h"
#include "server/routes/routes.h"
#include "server/storage.h"
#include "server/tournament.h"

#include <algorithm>
#include <chrono>

namespace server {
namespace {
constexpr int heartbeat = 5, timeout = 15; // seconds, as the game keeps them
// Seconds of silence until a socket is let go. A game in the background doesn't beat, and whoever pays or takes a call comes
// back. Strangers have this long for each step of their greeting; a game on a bad line gives up after ten.
constexpr double patience = 11, patienceWithPlayers = 60;
constexpr const char* routePrefix = "connector.entryHandler.";

int portOf(const std::string& address) { // of "http://host:port/..."
    const auto host = address.find("://");
    const auto colon = address.find(':', host == std::string::npos ? 0 : host + 3);
    return colon == std::string::npos ? 80 : std::atoi(address.c_str() + colon + 1);
}

bool isUnsaved(const std::exception& error) { return dynamic_cast<const NotSaved*>(&error); }
bool isUnreadable(const std::exception& error) { return dynamic_cast<const Unreadable*>(&error); }

void complain(std::string_view what, const std::exception& error) {
    const bool logged = isUnsaved(error) || isUnreadable(error); // by the accounts, once
    if (!logged) ::log("Server: {} failed: {}", what, error.what());
}

// Guests can be made up by the thousand. A place is safe for who has played, paid, or bought cards.
bool isPlayer(const Account& account) {
    return roundsPlayed(account) > 0 || flag(field(account.data, "profileData"), "isPurchased") ||
           field(field(account.data, "server"), "cards").is_object();
}

// For what nobody waits for.
void attempt(std::string_view what, const std::function<void()>& work) {
    try {
        work();
    } catch (const std::exception& error) {
        complain(what, error);
    }
}
} // namespace

GameServer::GameServer(const Settings& settings, ServerOptions options)
    : pace(settings.pace), foreseeable(options.seed), random(options.seed ? options.seed : std::random_device{}()),
      accounts(settings.home / "server" / "accounts.db", random), testMode(settings.testMode.value_or(false)),
      packs(options.packs.empty() ? settings.packs : options.packs), keyFile(standardKeyFile()),
      cityBuilding(standardCityBuilding()), clock(std::move(options.utc)) {
    if (!clock) clock = [] { return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count(); };
    turned = utc();

    const auto of = [](Connection& connection) -> Session& { return *static_cast<Session*>(connection.session.get()); };
    gamePort =
        sockets.listen(settings.host, settings.port,
                       {.open = [this](Connection& connection) { opened(connection); },
                        .message = [=, this](Connection& connection, auto bytes) { return received(of(connection), bytes); },
                        .close = [=, this](Connection& connection) { closed(of(connection)); }});
    const auto get = [this](const std::string& path) { return file(path); };
    // What players ask securely comes from a proxy in front of this server.
    const int wanted = settings.storage.starts_with("https:") ? settings.probePort : portOf(settings.storage);
    filesPort = sockets.serveFiles(settings.host, wanted, get);
    const bool anyPort = wanted == 0;
    storage = anyPort ? fmt::format("http://{}:{}", settings.host, filesPort) : settings.storage;
    remoteConfig = standardRemoteConfig(packs, storage);
    addRoutes(*this);
    if (settings.probePort != wanted && settings.probePort > 0) sockets.serveFiles(settings.host, settings.probePort, get);
}

GameServer::~GameServer() {
    attempt("the last save", [&] { accounts.commit(); });
}

void GameServer::add(const std::string& route, Handler handler, Record refusal) {
    routes[route.find('.') == route.npos ? routePrefix + route : route] = {std::move(handler), std::move(refusal)};
}

Room& GameServer::freeRoom(int city, bool tournament, const Guest& guest) {
    Room* free = nullptr; // rather one where a friend waits, or anybody
    const auto company = [&](const Room& room) { return room.empty() ? 0 : room.holdsFriendOf(guest) ? 2 : 1; };
    for (auto& room : rooms)
        if (room->city == city && room->tournament == tournament && room->open(guest) &&
            (!free || company(*free) < company(*room)))
            free = room.get();
    if (free) return *free;
    RoomEvents events{.push = [this](const std::string& uid, const Record& body) { push(uid, body); },
                      .starts = [this](const Seat& seat) { roundStarts(seat); },
                      .over = [this](Round& round, Seat& seat) { roundOver(round, seat); }};
    auto& room = *rooms.emplace_back(std::make_unique<Room>(city, tournament, random, std::move(events)));
    room.foreseeable = foreseeable;
    return room;
}

Room& GameServer::firstRoom(int city, bool tournament) {
    for (auto& room : rooms)
        if (room->city == city && room->tournament == tournament) return *room;
    return freeRoom(city, tournament);
}

Room* GameServer::roomOf(const std::string& uid) const {
    const auto player = online.find(uid);
    return player == online.end() ? nullptr : player->second->room;
}

void GameServer::enterRoom(Session& session, Room& room, Guest guest) {
    const auto uid = session.account->uid();
    if (session.room != &room || room.seatOf(uid)) leaveRooms(session);
    session.room = &room;
    room.enter(std::move(guest));
}

void GameServer::leaveRooms(Session& session) {
    auto* room = std::exchange(session.room, nullptr);
    const bool unseen = std::exchange(session.unheard, false);
    if (!room) return;
    const auto uid = session.account->uid();
    auto* round = room->running();
    auto* seat = room->seatOf(uid);
    const cards::Farewell farewell{.playing = seat != nullptr,
                                   .ballsFell = seat && !round->soFar().empty(),
                                   .unseen = unseen,
                                   .lineLost = !session.connection};
    const bool wasOver = seat && !unseen && round->over(*seat);
    if (wasOver) roundOver(*round, *seat); // the player has only missed the others' last calls
    room->leave(uid);
    if (!wasOver) accounts.change([&] { cards::leave(*accounts.find(uid), farewell, now()); });
}

void GameServer::bind(Session& session, std::shared_ptr<Account> account) {
    if (session.account == account) return;
    leaveRooms(session);
    if (session.account) online.erase(session.account->uid());
    session.account = std::move(account);
    session.heardAt = awake;
    dismiss(session.account->uid());
    online[session.account->uid()] = session.shared_from_this();
    session.connection->stranger = false;
}

void GameServer::dismiss(const std::string& uid) {
    if (const auto player = online.find(uid); player != online.end()) hangUp(*player->second);
}

void GameServer::tellNews(const std::string& uid) { push(uid, {{"news", true}}); }

Account* GameServer::player(const std::string& uid) {
    const auto account = accounts.find(uid);
    return account.get();
}

std::vector<std::string> GameServer::players() const {
    std::vector<std::string> uids;
    for (const auto& [uid, session] : online) uids.push_back(uid);
    return uids;
}

void GameServer::disconnectEverybody() {
    for (auto& known : sessions)
        if (const auto session = known.lock(); session) hangUp(*session);
}

// ---- the time

bool GameServer::poll() {
    bool busy = sockets.poll();
    const double before = turned;
    turned = utc();
    const double seconds = std::clamp(turned - before, 0.0, 5.0); // whoever slept on this machine has time to say so
    awake += seconds;
    if (const double passed = seconds * pace; passed > 0) {
        for (auto& room : rooms) room->turn(passed);
        if (awake - lookedAround >= 1) {
            letSilentOnesGo();
            attempt("making room", [&] { accounts.change([&] { forgetScores(), forgetGuests(); }); });
        }
        for (size_t i = 0; i < delayed.size();) {
            if (delayed[i].at > turned) {
                ++i;
                continue;
            }
            auto late = std::move(delayed[i]);
            delayed.erase(delayed.begin() + static_cast<std::ptrdiff_t>(i));
            const auto session = std::static_pointer_cast<Session>(late.session.lock());
            if (session && session->connection) session->connection->send(std::move(late.answer));
            busy = true;
        }
    }
    accounts.rest(seconds);
    return busy;
}

void GameServer::letSilentOnesGo() {
    lookedAround = awake;
    std::erase_if(sessions, [&](auto& known) {
        const auto session = known.lock();
        if (session && silenceOf(*session) > (session->account ? patienceWithPlayers : patience)) hangUp(*session);
        return !session;
    });
}

void GameServer::wait() {
    double longest = 0.5; // soon enough for silent sockets, and for whoever ends the program
    for (const auto& room : rooms) longest = std::min(longest, room->untilDue() / pace);
    for (const auto& late : delayed) longest = std::min(longest, late.at - utc());
    sockets.wait(std::chrono::duration<double>(std::max(longest, 0.001)));
}

// ---- the talk with one socket

void GameServer::opened(Connection& connection) {
    auto session = std::make_shared<Session>();
    session->connection = &connection;
    session->heardAt = awake;
    connection.session = session;
    sessions.push_back(session);
}

// For the server it is over at once, however long the other side takes to notice.
void GameServer::hangUp(Session& session) {
    if (!session.connection) return;
    session.connection->close();
    closed(session);
}

void GameServer::closed(Session& session) {
    session.connection = nullptr;
    if (!session.account) return;
    attempt("a farewell", [&] { leaveRooms(session); });
    const auto place = online.find(std::exchange(session.account, nullptr)->uid());
    session.signedIn = nullptr;
    if (place != online.end() && place->second.get() == &session) online.erase(place);
}

// A message may hold any number of packages: one is served, and then it is the others' turn.
size_t GameServer::received(Session& session, std::span<const uint8_t> message) {
    const auto head = Package::decodeHead(Writer::client, message);
    if (!head || head->length > message.size() - Package::headLength || !session.connection) return message.size();
    if (silenceOf(session) > timeout) { // between two beats lies a round trip too: on a slow line they are far apart
        session.stalledUntil = utc();
        if (session.unheard && isLate(session)) attempt("a late word", [&] { leaveRooms(session); });
    }
    if (utc() > session.stalledUntil + 1) session.unheard = false;
    if (session.account) session.heardAt = awake;
    const auto send = [&](Package::Type type, const std::string& text = "") {
        const auto* bytes = reinterpret_cast<const uint8_t*>(text.data());
        if (auto package = Package::encode(Writer::server, type, {bytes, text.size()}))
            session.connection->send(std::move(*package));
    };
    const auto comesTo = [&](auto step) {
        if (std::exchange(session.greeting, std::max(session.greeting, step)) < step) session.heardAt = awake;
    };
    switch (head->type) {
    case Package::TYPE_HANDSHAKE:
        comesTo(Session::shaken);
        send(Package::TYPE_HANDSHAKE, writeRecord(greeting()));
        break;
    case Package::TYPE_HANDSHAKE_ACK: comesTo(Session::greeted); [[fallthrough]];
    case Package::TYPE_HEARTBEAT: // each beat is answered; the pause between two is the client's
        send(Package::TYPE_HEARTBEAT);
        break;
    case Package::TYPE_DATA:
        if (const auto asked = Message::decode(Writer::client, message.subspan(Package::headLength, head->length));
            asked && session.greeting == Session::greeted)
            answer(session, *asked);
        break;
    default: break;
    }
    return Package::headLength + head->length;
}

// Whoever has kept silent while the round took its course can't choose any more whether he plays it.
bool GameServer::isLate(const Session& session) const {
    constexpr size_t fewBalls = 6; // a game that hears nothing for so long has given the line up
    auto* room = session.room;
    return room && room->seatOf(session.account->uid()) && room->running()->soFar().size() > fewBalls;
}

Record GameServer::greeting() const {
    Record codes = Record::object();
    int code = 0;
    for (const auto& [route, handler] : routes) codes[route] = ++code;
    codes["onChat"] = ++code;
    return {{"code", 200},
            {"sys", {{"heartbeat", heartbeat}, {"timeout", timeout}, {"useDict", true}, {"dictVersion", "1"}, {"dict", codes}}}};
}

void GameServer::answer(Session& session, const Message& asked) {
    auto route = asked.route;
    if (asked.code && *asked.code >= 1 && static_cast<size_t>(*asked.code) <= routes.size())
        route = std::next(routes.begin(), *asked.code - 1)->first; // as the greeting has numbered them
    const auto name = route.substr(route.rfind('.') + 1);
    if (log.size() >= 1000) log.erase(log.begin(), log.begin() + 500);
    log.push_back(name);

    const auto handler = routes.find(route);
    const auto body = readRecord(asked.body).value_or(Record());
    Request request{.server = *this, .session = session, .body = body};
    Record reply;
    std::optional<Mishap> mishap;
    if (const auto planned = mishaps.find(name); planned != mishaps.end()) {
        mishap = planned->second.front();
        planned->second.erase(planned->second.begin());
        if (planned->second.empty()) mishaps.erase(planned);
    }
    if (handler == routes.end()) {
        constexpr size_t enough = 100; // who makes up names doesn't fill the disk
        if (unanswered.size() < enough && unanswered.insert(route).second) ::log("Server: nobody answers {}", route);
        reply = {{"isError", true}, {"error", "unknown route"}};
    } else if (!session.account && name != "entry") {
        reply = handler->second.refusal;
    } else if (mishap && mishap->kind == Mishap::refuse) {
        reply = mishap->refusal;
        request.closeAfterwards = name == "entry"; // else the client would wait on an open socket
    } else {
        reply = serve(name, handler->second, request);
    }
    if (!session.connection) return;

    if (bend) bend(name, reply);
    auto bytes = writeMessage(Writer::server, {.type = Message::TYPE_RESPONSE, .id = asked.id, .body = writeRecord(reply)});
    if (!bytes || (mishap && mishap->kind == Mishap::drop)) return;
    if (mishap && mishap->kind == Mishap::delay) {
        delayed.push_back({utc() + mishap->seconds, session.connection->session, std::move(*bytes)});
        return;
    }
    if (mishap && mishap->kind == Mishap::cut) {
        bytes->resize(bytes->size() / 2);
        request.closeAfterwards = true;
    }
    session.connection->send(std::move(*bytes));
    if (request.closeAfterwards) hangUp(session);
}

// Nothing is answered that isn't kept, and nothing is kept of what failed.
Record GameServer::serve(const std::string& name, const Route& route, Request& request) {
    auto& session = request.session;
    const auto player = session.account;
    Record reply;
    try {
        accounts.change([&] {
            if (player) refreshDay(*accounts.find(player->uid()));
            reply = route.handler(request);
        });
    } catch (const std::exception& error) {
        complain(name, error);
        request.closeAfterwards = name == "entry" || session.account != player; // the game enters again as who it was
        reply = route.refusal;
        if (isUnsaved(error)) reply["unsaved"] = true;                    // which the player may be able to change
        if (isUnreadable(error) && name == "auth") reply["later"] = true; // the account waits until it is mended
        return reply;
    }
    if (session.connection && session.account) session.connection->plays = isPlayer(*session.account);
    if (!request.note.empty()) logLine(request.note);
    return reply;
}

void GameServer::push(const std::string& uid, const Record& what) {
    const auto player = online.find(uid);
    if (player == online.end() || !player->second->connection) return;
    Record body = what;
    if (bend) bend("onChat", body);
    if (auto bytes = writeMessage(Writer::server, {.type = Message::TYPE_PUSH, .route = "onChat", .body = writeRecord(body)}))
        player->second->connection->send(std::move(*bytes));
}

// ---- the rounds

void GameServer::roundStarts(const Seat& seat) {
    attempt("the start of a round", [&] {
        accounts.change([&] {
            const auto account = accounts.find(seat.uid);
            if (!account) return;
            refreshDay(*account);
            cards::start(*account, now());
        });
    });
}

void GameServer::roundOver(Round& round, Seat& seat) {
    constexpr double givenUp = 22; // seconds of silence: by then his game has left the round
    const auto player = online.find(seat.uid);
    const auto session = player == online.end() ? nullptr : player->second;
    if (session) session->room = nullptr;
    try {
        Record reward;
        accounts.change([&] {
            const auto account = accounts.find(seat.uid);
            if (!account) return;
            refreshDay(*account);
            if (session && silenceOf(*session) >= givenUp && seat.places.empty() &&
                cards::makeGood(*account, {.playing = true, .unseen = session->unheard, .lineLost = true}, now()))
                return; // in place of results
            reward = settle(*account, round, seat, now(), random);
            postWeek(accounts, *account, now());
            postTournament(accounts, *account, now());
        });
        if (reward.is_null()) return dismiss(seat.uid); // should he be there after all, his game enters anew
        // He may be leaving just now, with a request that can't be saved.
        accounts.onceSaved([this, uid = seat.uid, reward] { push(uid, {{"start", true}, {"reward", reward}}); });
    } catch (const std::exception& error) { // the cards stay written down, and so come back
        complain("the end of a round", error);
        tellNews(seat.uid);
        push(seat.uid, Room::brokenOff());
    }
}

void GameServer::crashRound(const std::string& uid) {
    auto* room = roomOf(uid);
    if (!room) return;
    const auto hurt = room->crash();
    accounts.change([&] {
        for (const auto& seat : hurt)
            if (const auto account = accounts.find(seat.uid)) cards::refund(*account);
    });
    for (const auto& seat : hurt) tellNews(seat.uid);
}

} // namespace server
