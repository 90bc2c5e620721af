/*
 * Sends requests through the session client and turns what comes back, or fails to, into Later
 * values that a screen can wait for. Requests run through send(), which draws a ledger ticket,
 * sets a time limit and lets the ledger see the reply before the caller does. A request can be
 * given up first and answered afterwards, so the handlers built here must bear both calls. Lost
 * tickets and nextCatchUp link send() with catchUp(), which later enters anew to learn the state.
 * Beside this, defaultCallbacks() restores a broken connection with delayed retries and a
 * watchdog.
 */
#include "game/connection/game_networker.h"

#include "base/files.h"
#include "base/network.h"
#include "engine/device.h"
#include "engine/engine.h"

namespace {
constexpr Millis longestWait = 10s;
constexpr Millis lastChance = 6s; // of an answer that was given up, before the game catches up without it
std::string platform() { return engine().device->ios() ? "ios" : "android"; }

int overdue(Millis last) { // a beat every five seconds is in time
    const auto late = engine().clock.now() - last;
    // A beat 7.2 s old gives 2200, one 4 s old gives 0.
    return late < 5s ? 0 : static_cast<int>((late - 5s).count());
}
} // namespace

// An answer may still come after the request was given up.
void GameNetworker::send(const std::string& route, const Record& body, std::function<void(Goods)> answered,
                         std::function<void()> givenUp) {
    // Without a connection no ticket is drawn, so the ledger has nothing to doubt: the request
    // never left.
    if (!isConnected()) return givenUp();
    const auto ticket = _client.ledger.drawFor(body);
    // Runs at the time limit, and again if the client then reports that no reply came. A request
    // sent at 0 s is given up at 10 s, and catchUp() holds still until 16 s; an answer at 12 s can
    // still settle the ticket in the ledger.
    const auto lost = [=, this] {
        _client.ledger.unanswered(ticket, route);
        nextCatchUp = engine().clock.now() + lastChance;
        givenUp();
    };
    Timer limit = engine().timers.after(longestWait, scope.guard(lost));
    _client.request(route, body, [=, this](std::optional<Record> reply) mutable {
        limit.cancel();
        if (!reply) return lost();
        answered(_client.ledger.answered(ticket, route, body, *reply));
        if (flag(*reply, "unsaved")) _callbackHandler.call(&Listeners::ON_UNSAVED); // after the screen has made room
    });
}

void GameNetworker::catchUp() {
    if (!_client.ledger.inDoubt() || !isConnected() || engine().clock.now() < nextCatchUp) return;
    // Moved ahead before entering, so that a call right after this one doesn't enter again while
    // the first entry is under way.
    nextCatchUp = engine().clock.now() + longestWait;
    _client.enterAgain();
}

void GameNetworker::enterAgain() {
    if (isConnected()) _client.enterAgain();
}

GameNetworker::Reply GameNetworker::request(const std::string& route, const Record& body, Callback callback) {
    Reply reply;
    const auto answered = [reply, callback = std::move(callback)](Goods goods) {
        // The caller gets a bare record and could not hold the gain, so it is released and the top
        // bar need not wait. The callback runs before the reply is set, so whoever awaits it finds
        // the callback's changes made.
        goods.gain.release();
        if (callback) guarded([&] { callback(goods.reply); });
        reply.set(std::move(goods.reply));
    };
    send(route, body, answered, [reply] { reply.set({}); });
    return reply;
}

Later<Goods> GameNetworker::requestGoods(const std::string& route, const Record& body, Callback granted) {
    return askForGoods(route, body, std::move(granted), [this] { _callbackHandler.call(&Listeners::ON_UNANSWERED); });
}

Later<Goods> GameNetworker::settleGoods(const std::string& route, const Record& body, Callback granted) {
    return askForGoods(route, body, std::move(granted), [] {});
}

Later<Goods> GameNetworker::askForGoods(const std::string& route, const Record& body, Callback granted,
                                        std::function<void()> onSilence) {
    Later<Goods> answer;
    const auto answered = [answer, granted = std::move(granted), onSilence = std::move(onSilence)](Goods goods) {
        // Must be read before set(), which makes the answer ready, and before goods is moved away.
        // The default Goods of a give-up counts as unanswered, and so does a reply whose proof
        // can't be read.
        const bool silent = goods.outcome == Goods::unanswered && !answer.ready(); // told once, also when the line is cut later
        if (goods && granted) guarded([&] { granted(goods.reply); });
        answer.set(std::move(goods));
        if (silent) onSilence(); // after the screen has made room
    };
    send(route, body, answered, [answered] { answered({}); });
    return answer;
}

GameNetworker::Reply GameNetworker::auth(Record body, Callback callback) {
    body["platform"] = platform();
    return request("connector.entryHandler.auth", body, std::move(callback));
}

GameNetworker::Reply GameNetworker::isConnectedUser(const Record& body, Callback callback) {
    // Same route as auth(), but the body goes out as given, without the platform.
    return request("connector.entryHandler.auth", body, std::move(callback));
}

GameNetworker::Reply GameNetworker::updateUsername(const Record& body, Callback callback) {
    return request("connector.entryHandler.updateUsername", body, std::move(callback));
}

GameNetworker::Reply GameNetworker::verifyPurchase(Record purchase, Callback callback) {
    return request("connector.entryHandler.verifyPurchase", purchaseBody(std::move(purchase)), std::move(callback));
}

Record GameNetworker::purchaseBody(Record purchase) {
    purchase["platform"] = platform();
    return {{"receipt", std::move(purchase)}};
}

void GameNetworker::update(const Record& reply) {
    if (isConnected()) _client.update(reply);
}

std::optional<bool> GameNetworker::isGuest() const { return isConnected() ? std::optional(_client.isGuest()) : std::nullopt; }

std::optional<std::string> GameNetworker::getUsername() const { return isConnected() ? _client.getUsername() : std::nullopt; }

void GameNetworker::defaultCallbacks(StartCallbacks callbacks) {
    // Should the lobby stay closed for 15 seconds, the connection is tried once more.
    auto watchdog = std::make_shared<Timer>();
    // The timer is shared because these listeners outlive this call, and joining has to stop the
    // same timer that the last attempt set.
    const auto recon = [this, watchdog] {
        connect();
        watchdog->cancel();
        *watchdog = scope.after(15s, [this] {
            if (!isConnected()) connect();
        });
    };
    Listeners listeners;
    listeners.ON_JOIN_LOBBY = [watchdog, onJoin = callbacks.onJoin](const Record& lobbyData) {
        if (onJoin) onJoin(lobbyData);
        watchdog->cancel();
    };
    listeners.ON_ERROR = [this, recon, callbacks] {
        scope.start(retry(2s, recon, callbacks.onStatus));
        if (callbacks.onError) callbacks.onError();
    };
    listeners.ON_DISCONNECT = [this, recon, onError = callbacks.onError] {
        scope.start(retry(3s, recon, {}));
        if (onError) onError();
    };
    // Installed before connecting, so that events of the first attempt already reach them.
    setCallbacks(std::move(listeners));
    if (callbacks.connectNow) recon();
}

// Takes its arguments by value: a reference could dangle once the coroutine has paused.
Task GameNetworker::retry(Millis pause, std::function<void()> again, std::function<void(const std::string&)> onStatus) {
    co_await wait(pause);
    if (onStatus) onStatus("Connecting to server...");
    if (isConnected()) co_return;
    if (co_await networkConnection()) again();
    else if (onStatus) onStatus("Not connected to Internet!");
}

Later<Download> GameNetworker::download(const std::string& url, const std::string& name) {
    return engine().http->download(url, engine().files->temporary, name);
}

// What the server has just said proves it, and spares a slow line the question: also there a beat comes more often.
Later<bool> GameNetworker::networkConnection() {
    constexpr Millis justNow = 15s;
    // With 4 s of silence the answer is yes without a probe; after 20 s the configured host is
    // asked.
    if (isConnected() && engine().network->silence() < justNow) return atOnce(true);
    return engine().network->probe(engine().settings.probeHost, engine().settings.probePort);
}

int GameNetworker::getPing() const { return static_cast<int>(ping().PING.count()); }
int GameNetworker::getPingSentDelay() const { return overdue(ping().LAST_PING_SENT); }
int GameNetworker::getPingReceivedDelay() const { return overdue(ping().LAST_PING_RECEIVED); }
