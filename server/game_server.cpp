#include "server/game_server.h"

#include "engine/log.h"
#include "game/connection/wire.h"
#include "server/results.h"

#include <algorithm>
#include <chrono>

namespace server {
Record standardKeyFile();
Record standardCityBuilding();
Record standardRemoteConfig(const std::filesystem::path& packs, const std::string& storage);

namespace {
constexpr double patience = 20; // seconds until a socket has to have greeted
constexpr int heartbeat = 10, silence = 60;
constexpr const char* routePrefix = "connector.entryHandler.";

int portOf(const std::string& address) { // of "http://host:port/..."
    const auto host = address.find("://");
    const auto colon = address.find(':', host == std::string::npos ? 0 : host + 3);
    return colon == std::string::npos ? 80 : std::atoi(address.c_str() + colon + 1);
}
} // namespace

GameServer::GameServer(const Settings& settings, ServerOptions options)
    : pace(settings.pace), random(options.seed ? options.seed : std::random_device{}()),
      accounts(settings.home / "server" / "accounts.db", random), testMode(options.testMode), keyFile(standardKeyFile()),
      cityBuilding(standardCityBuilding()), clock(std::move(options.utc)),
      packs(options.packs.empty() ? settings.packs : options.packs) {
    if (!clock) clock = [] { return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count(); };
    turned = utc();
    addStartRoutes(*this);
    addSignInRoutes(*this);
    addRoomRoutes(*this);
    addTournamentRoutes(*this);
    addTournamentDayRoutes(*this);
    addQuestRoutes(*this);
    addCityRoutes(*this);
    addStoreRoutes(*this);
    addVideoRoutes(*this);
    tournament = std::make_unique<Room>(1, true, random, roomEvents());

    gamePort = sockets.listen(settings.host, settings.port,
                              {.open = [this](Connection& connection) { opened(connection); },
                               .message =
                                   [this](Connection& connection, std::span<const uint8_t> bytes) {
                                       received(*std::static_pointer_cast<Session>(connection.session), bytes);
                                   },
                               .close =
                                   [this](Connection& connection) {
                                       const auto session = std::static_pointer_cast<Session>(connection.session);
                                       leaveRooms(*session);
                                       session->connection = nullptr;
                                       if (session->account && online[session->account->uid()] == session)
                                           online.erase(session->account->uid());
                                   }});
    const auto get = [this](const std::string& path) { return file(path); };
    filesPort = sockets.serveFiles(settings.host, portOf(settings.storage), get);
    const bool anyPort = portOf(settings.storage) == 0;
    remoteConfig =
        standardRemoteConfig(packs, anyPort ? fmt::format("http://{}:{}", settings.host, filesPort) : settings.storage);
    if (settings.probePort != portOf(settings.storage) && settings.probePort > 0)
        sockets.serveFiles(settings.host, settings.probePort, get);
}

GameServer::~GameServer() { accounts.commit(); }

void GameServer::add(const std::string& route, Handler handler) { routes[routePrefix + route] = std::move(handler); }

Room& GameServer::cityRoom(int city) {
    auto& room = rooms[city];
    if (!room) room = std::make_unique<Room>(city, false, random, roomEvents());
    return *room;
}

RoomEvents GameServer::roomEvents() {
    return {.push = [this](const std::string& uid, const Record& body) { push(uid, body); },
            .over = [this](Round& round, Seat& seat) { roundOver(round, seat); }};
}

void GameServer::leaveRooms(Session& session) {
    if (!session.room || !session.account) return;
    if (const auto unplayed = session.room->leave(session.account->uid()))
        giveBack(*session.account, *unplayed, session.room->city);
    session.room = nullptr;
}

void GameServer::bind(Session& session, std::shared_ptr<Account> account) {
    if (session.account != account) leaveRooms(session);
    if (session.account && online[session.account->uid()].get() == &session) online.erase(session.account->uid());
    session.account = std::move(account);
    for (auto& known : sessions) // one socket a player: the newest
        if (const auto self = known.lock(); self.get() == &session) {
            auto& place = online[session.account->uid()];
            if (place && place != self && place->connection) {
                leaveRooms(*place);
                place->connection->close();
            }
            place = self;
        }
}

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
        if (const auto session = known.lock(); session && session->connection) session->connection->close();
}

// ---- the time

bool GameServer::poll() {
    bool busy = sockets.poll();
    const double before = turned;
    turned = utc();
    const double passed = std::clamp(turned - before, 0.0, 5.0) * pace;
    if (passed > 0) {
        for (auto& [city, room] : rooms) room->turn(passed);
        tournament->turn(passed);
        std::erase_if(sessions, [&](auto& known) {
            const auto session = known.lock();
            if (session && session->connection && !session->greeted && turned - session->lastHeard > patience)
                session->connection->close();
            return !session;
        });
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
    return busy;
}

// ---- the talk with one socket

void GameServer::opened(Connection& connection) {
    auto session = std::make_shared<Session>();
    session->connection = &connection;
    session->lastHeard = utc();
    connection.session = session;
    sessions.push_back(session);
}

void GameServer::received(Session& session, std::span<const uint8_t> message) {
    session.lastHeard = utc();
    const auto send = [&](Package::Type type, const std::string& text = "") {
        const auto* bytes = reinterpret_cast<const uint8_t*>(text.data());
        if (auto package = Package::encode(Writer::server, type, {bytes, text.size()}))
            session.connection->send(std::move(*package));
    };
    for (const auto& package : Package::decode(Writer::client, message)) {
        if (!session.connection) return;
        switch (package.type) {
        case Package::TYPE_HANDSHAKE: send(Package::TYPE_HANDSHAKE, writeRecord(greeting())); break;
        case Package::TYPE_HANDSHAKE_ACK: session.greeted = true; [[fallthrough]];
        case Package::TYPE_HEARTBEAT: // each beat is answered; the pause between two is the client's
            send(Package::TYPE_HEARTBEAT);
            break;
        case Package::TYPE_DATA:
            if (const auto asked = Message::decode(Writer::client, package.body); asked && session.greeted)
                answer(session, *asked);
            break;
        default: break;
        }
    }
}

Record GameServer::greeting() const {
    Record codes = Record::object();
    int code = 0;
    for (const auto& [route, handler] : routes) codes[route] = ++code;
    codes["onChat"] = ++code;
    return {{"code", 200},
            {"sys", {{"heartbeat", heartbeat}, {"timeout", silence}, {"useDict", true}, {"dictVersion", "1"}, {"dict", codes}}}};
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
    if (auto& planned = mishaps[name]; !planned.empty()) {
        mishap = planned.front();
        planned.erase(planned.begin());
    }
    if (handler == routes.end()) {
        ::log("Server: nobody answers {}", route);
        reply = {{"isError", true}, {"error", "unknown route"}};
    } else if (!session.account && name != "entry") {
        reply = {{"isError", true}, {"error", "no entry yet"}};
    } else if (mishap && mishap->kind == Mishap::refuse) {
        reply = mishap->refusal;
        request.closeAfterwards = name == "entry"; // else the client would wait on an open socket
    } else {
        try {
            if (session.account) refreshDay(*session.account);
            reply = handler->second(request);
            accounts.commit(); // nothing is answered that isn't kept
        } catch (const std::exception& error) {
            ::log("Server: {} failed: {}", name, error.what());
            reply = {{"isError", true}, {"error", "failed"}};
        }
    }
    if (!session.connection) return;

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
    if (request.closeAfterwards) session.connection->close();
}

void GameServer::push(const std::string& uid, const Record& body) {
    const auto player = online.find(uid);
    if (player == online.end() || !player->second->connection) return;
    if (auto bytes = writeMessage(Writer::server, {.type = Message::TYPE_PUSH, .route = "onChat", .body = writeRecord(body)}))
        player->second->connection->send(std::move(*bytes));
}

void GameServer::roundOver(Round& round, Seat& seat) {
    const auto account = accounts.find(seat.uid);
    if (!account) return;
    refreshDay(*account);
    const auto reward = settle(*account, round, seat, now(), random);
    account->data["specials"].erase("card");
    accounts.commit();
    push(seat.uid, {{"start", true}, {"reward", reward}});
    if (const auto player = online.find(seat.uid); player != online.end()) player->second->room = nullptr;
}

void GameServer::crashRound(const std::string& uid) {
    const auto player = online.find(uid);
    if (player == online.end() || !player->second->room) return;
    for (const auto& seat : player->second->room->crash())
        if (const auto account = accounts.find(seat.uid); account && seat.cost > 0) account->data["refunds"].push_back(seat.cost);
    accounts.commit();
}

} // namespace server
