#include "game/connection/game_networker.h"

#include "engine/device.h"
#include "engine/engine.h"
#include "engine/files.h"

namespace {
constexpr Millis longestWait = 10s;
std::string platform() { return engine().device->ios() ? "ios" : "android"; }
} // namespace

GameNetworker::Reply GameNetworker::request(const std::string& route, const Record& body, Callback callback) {
    Reply reply;
    if (!isConnected()) {
        reply.set({});
        return reply;
    }
    Timer limit = engine().timers.after(longestWait, [reply] { reply.set({}); });
    _client.request(route, body, [reply, limit, callback = std::move(callback)](std::optional<Record> answer) mutable {
        limit.cancel();
        if (answer && callback) guarded([&] { callback(*answer); });
        reply.set(std::move(answer));
    });
    return reply;
}

GameNetworker::Reply GameNetworker::auth(Record body, Callback callback) {
    body["platform"] = platform();
    return request("connector.entryHandler.auth", body, std::move(callback));
}

GameNetworker::Reply GameNetworker::isConnectedUser(const Record& body, Callback callback) {
    return request("connector.entryHandler.auth", body, std::move(callback));
}

GameNetworker::Reply GameNetworker::updateUsername(const Record& body, Callback callback) {
    return request("connector.entryHandler.updateUsername", body, std::move(callback));
}

GameNetworker::Reply GameNetworker::verifyPurchase(Record purchase, Callback callback) {
    purchase["platform"] = platform();
    return request("connector.entryHandler.verifyPurchase", {{"receipt", std::move(purchase)}}, std::move(callback));
}

void GameNetworker::update(const Record& reply) {
    if (isConnected()) _client.update(reply);
}

std::optional<bool> GameNetworker::isGuest() const {
    return isConnected() ? std::optional(_client.isGuest()) : std::nullopt;
}

std::optional<std::string> GameNetworker::getUsername() const {
    return isConnected() ? _client.getUsername() : std::nullopt;
}

void GameNetworker::defaultCallbacks(StartCallbacks callbacks) {
    // Should the lobby stay closed for 15 seconds, the connection is tried once more.
    auto watchdog = std::make_shared<Timer>();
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
    setCallbacks(std::move(listeners));
    if (callbacks.connectNow) recon();
}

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

Later<bool> GameNetworker::networkConnection() {
    return engine().network->probe(engine().settings.probeHost, engine().settings.probePort);
}
