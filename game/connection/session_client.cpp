/*
 * Asks for the lobby whenever the protocol client has connected, and passes pushes and changes of
 * the connection on to the listeners. The entry's reply is checked for refusal and for newer
 * goods, then its sign-in values are saved and the screens are told. The ledger's tickets decide
 * whether an entry is still fresh. One timer, patience, serves in turn as the limit for the
 * entry's reply, as the mark of a recent refusal and as the rest after it.
 */
#include "game/connection/session_client.h"

#include "base/preferences.h"
#include "engine/device.h"
#include "game/connection/silence.h"
#include "game/shell/config.h"
#include "game/shell/firebase.h"
#include "game/state/player.h"
#include "rules/message_compressor.h"

namespace {
constexpr Millis restAfterRefusal = 5s;   // by then all who wanted to connect again have tried, and found it done
constexpr std::string_view store = "app"; // the group of preferences that only this file reads and writes

const Record& kept(std::string_view key) { return engine().preferences->get(store, key); }

ConnectionHandler::Options options() {
    const Settings& settings = engine().settings;
    return {.secure = settings.secure,
            .useGate = flag(settings.other, "useGate"),
            // The server's own version of its message schemas.
            .protoVersion = text(settings.other, "protoVersion", "UGVsbG9yeSBtZXNzYWdlcw==")};
}
} // namespace

SessionClient::SessionClient(CallbackHelper& listeners)
    : listeners(listeners), _client(options(), {{ProtocolClient::ON::CONNECT, [this](auto&) { enterLobby(); }},
                                                {ProtocolClient::ON::DISCONNECT, [this](auto&) { onDisconnect(); }},
                                                {ProtocolClient::ON::ERROR, [this](auto&) { onError(); }},
                                                {ProtocolClient::ON::CHAT, [this](auto& push) { onPush(push); }},
                                                {ProtocolClient::ON::ACTOR_JOIN, passOn(&Listeners::ON_ACTOR_JOIN)},
                                                {ProtocolClient::ON::ACTORS_JOIN, passOn(&Listeners::ON_ACTORS_JOIN)},
                                                {ProtocolClient::ON::ACTOR_LEAVE, passOn(&Listeners::ON_ACTOR_LEAVE)}}) {
    engine().preferences->keepGroupTwice(store);
}

// Takes a pointer to the member, so one function serves the three pushes about actors. They reach
// the listeners as they are, without passing through the ledger.
ProtocolClient::Listener SessionClient::passOn(std::function<void(const Record&)> Listeners::* code) {
    return [this, code](const Record& push) { listeners.call(code, push); };
}

// Without an open socket this opens one. With one, it asks for the lobby again only after a
// refusal; while an entry is under way or the player is in the lobby, it does nothing.
void SessionClient::connect() {
    if (!_client.isConnected()) _client.connect({engine().settings.host, engine().settings.port});
    else if (refused) enterLobby();
}

void SessionClient::giveUpLine() {
    if (_client.isConnected()) _client.fail("silence");
}

void SessionClient::onPush(const Record& push) {
    if (flag(push, "news")) return ledger.doubt(); // of goods that were bought on another device, say
    listeners.call(&Listeners::ON_MESSAGE, ledger.pushed(push));
}

void SessionClient::enterLobby() {
    refused = false;
    if (patience.active()) { // the server has refused us and hung up just now
        patience.cancel();
        patience = scope.after(restAfterRefusal, [this] { enterLobby(); });
        return;
    }
    // Runs until the entry is accepted or refused; otherwise the silent line is given up for a new
    // one.
    patience = scope.after(longestSilence, [this] { _client.fail("no lobby"); });
    askForEntry([this] {
        patience.cancel();
        // Set before the listeners are called, so that one of them may call connect() at once and
        // have the lobby asked for again.
        refused = true;
        listeners.call(&Listeners::ON_REFUSED);
        listeners.call(&Listeners::ON_ERROR);
    });
}

void SessionClient::enterAgain() {
    askForEntry([] {});
}

void SessionClient::askForEntry(std::function<void()> onRefusal) {
    Record body = {{"deviceId", engine().device->id},
                   {"platform", engine().device->ios() ? "ios" : "android"},
                   {"buildId", Config::VERSION_CODE}};
    if (kept("HASH").is_string()) body["hash"] = kept("HASH");
    if (auto& state = config.classes.setGetClass; state && !state->getuserId().empty()) body["uid"] = state->getuserId();
    // The ticket is drawn before the request goes out, so goods asked for later have a higher one.
    // No reply at all isn't a refusal: the loss of the line is dealt with in onDisconnect() or by
    // the timer.
    const auto answered = [this, onRefusal = std::move(onRefusal), ticket = ledger.draw()](std::optional<Record> reply) {
        if (!reply) return;
        const Record lobbyData = MessageCompressor::decode(*reply);
        if (flag(*reply, "unsaved")) listeners.call(&Listeners::ON_UNSAVED);
        if (flag(*reply, "outdated")) return listeners.call(&Listeners::ON_OUTDATED);
        if (isFailure(*reply) || isFailure(lobbyData)) return onRefusal();
        // Say the entry drew ticket 4, and the goods of ticket 5 were taken in before its reply: 5
        // > 4, so the reply is put aside and a new entry asked for with a later ticket. The first
        // entry on a connection is taken in regardless, as there is no lobby yet to stay in.
        if (_isInLobby && ledger.overtaken(ticket)) { // its balances are old, but not its news
            overtaken.push_back(lobbyData);
            return enterAgain();
        }
        ledger.entered(ticket);
        onJoinLobby(lobbyData, flag(*reply, "deleted"));
    };
    _client.request("connector.entryHandler.entry", MessageCompressor::encode(body), answered);
}

void SessionClient::onJoinLobby(Record lobbyData, bool accountIsDeleted) {
    patience.cancel();
    _isInLobby = true;
    const auto& state = config.classes.setGetClass;
    if (state && field(lobbyData, "uid").is_string()) state->setuserId(text(lobbyData, "uid"));
    // Has to be read before update() below, which may overwrite both HASH and IS_GUEST with the
    // values of the new entry.
    const bool wasSignedIn = !isGuest() && kept("HASH").is_string(), hasPlayed = state && state->getGamesPlayed() > 0;
    // A device where nobody signed in and no game was played hears nothing of a deleted account.
    // Both texts are literals, so the string_view stays valid.
    if (accountIsDeleted && (wasSignedIn || hasPlayed)) signedOut = "Your account is no longer on this server.";
    else if (wasSignedIn && flag(lobbyData, "isGuest")) signedOut = "You signed in on another device.";
    update(lobbyData);
    // The exchange empties the list, so the news of an overtaken entry is delivered once.
    lobbyData["overtaken"] = std::exchange(overtaken, Record::array());
    listeners.call(&Listeners::ON_JOIN_LOBBY, lobbyData);
}

void SessionClient::update(const Record& reply) {
    // Holds just the fields that the reply brings; one that is missing is not written.
    Record values = Record::object();
    if (field(reply, "hash").is_string()) values["HASH"] = reply["hash"];
    if (const Record& isGuest = field(reply, "isGuest"); !isGuest.is_null()) {
        const bool guest = asFlag(isGuest, true); // who can't be told apart isn't asked for a name, which guests can't give
        values["IS_GUEST"] = guest;
        if (guest) values["USERNAME"] = "";
    }
    // Comes after the guest's empty name, so a name in the reply wins: a guest's reply without one
    // blanks what was kept, and with one saves it.
    if (field(reply, "username").is_string()) values["USERNAME"] = reply["username"];
    engine().preferences->save(store, values);
}

void SessionClient::onDisconnect() {
    patience.cancel();
    // The timer does nothing when it ends; that it is active tells enterLobby() to rest first.
    // refused is read here and must not be cleared earlier.
    if (refused) patience = scope.after(longestSilence, [] {}); // whoever connects meanwhile enters later
    logEvent("msg_disconnect", Record::object());               // a record, to carry the uid
    listeners.call(&Listeners::ON_DISCONNECT);
    _isInLobby = refused = false;
}

void SessionClient::onError() {
    logEvent("msg_error", Record::object());
    listeners.call(&Listeners::ON_ERROR);
    _isInLobby = false;
}

bool SessionClient::isGuest() const { return asFlag(kept("IS_GUEST")); }

// The empty name that update() writes for guests counts as none, too.
std::optional<std::string> SessionClient::getUsername() const {
    const std::string name = asText(kept("USERNAME"));
    return name.size() < 2 ? std::nullopt : std::optional(name);
}

std::vector<Record> SessionClient::getPurchases() const {
    // Older versions kept a single record, and the letter "a" for none.
    const Record held = readRecord(asText(kept("PUR"))).value_or(nullptr);
    // The single record of older versions becomes a list of one. The letter "a" can't be read as a
    // record, so it ends as null and gives an empty list.
    if (held.is_object()) return {held};
    if (!held.is_array()) return {};
    return held.get<std::vector<Record>>();
}

void SessionClient::addPurchase(const Record& purchase) {
    // Removed first, so that adding the same purchase twice keeps it once, at the end of the list.
    removePurchase(purchase);
    auto purchases = getPurchases();
    purchases.push_back(purchase);
    savePurchases(purchases);
}

void SessionClient::removePurchase(const Record& purchase) {
    auto purchases = getPurchases();
    // Purchases are compared as whole records: one that differs in a single field stays. Without a
    // match nothing is written.
    if (std::erase(purchases, purchase) > 0) savePurchases(purchases);
}

void SessionClient::savePurchases(const std::vector<Record>& purchases) {
    engine().preferences->save(store, {{"PUR", purchases.empty() ? "a" : writeRecord(purchases)}});
}
