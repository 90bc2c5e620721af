// The one way to the game server.
//
//   if (auto reply = co_await connection().request("connector.entryHandler.getAllTimer", {{"a", 1}})) ...
//
// The answer is empty when the request was dropped, the connection went, or ten seconds have passed: a screen that
// covers itself while it waits always opens again. Balances and boosts that a reply brings are stored by the connection
// (goods.h); what else it grants, by a callback. That gets the reply once, also when the screen has given up long ago:
//
//   co_await connection().requestGoods(route, body, [](const Record& reply) { player().setEventXp(field(reply, "newXp")); });
//
// Such a callback outlives the screen. One that touches the screen needs its Scope::guard.
//
// Requests go out only while isConnected(): from the entry into the lobby to the loss of the connection.
#pragma once
#include "base/http.h"
#include "game/connection/goods.h"
#include "game/connection/session_client.h"

class GameNetworker {
public:
    using Reply = Later<std::optional<Record>>;
    using Callback = std::function<void(const Record& reply)>;

    // Every request needs a body, if only a filler: Record::object().
    Reply request(const std::string& route, const Record& body, Callback callback = {});
    // The same for a screen that shows what it gets. The callback hears of a success only. The player is told when no answer
    // comes.
    Later<Goods> requestGoods(const std::string& route, const Record& body, Callback granted = {});
    // For what the player hasn't asked for just now: nobody is told.
    Later<Goods> settleGoods(const std::string& route, const Record& body, Callback granted = {});

    // When an answer about goods was lost, enters anew to learn what the player holds; else nothing. For calm moments.
    void catchUp();
    void enterAgain(); // on the open connection, as the account that this device holds

    bool isConnected() const { return _client.isConnected(); }
    void connect() { _client.connect(); }
    void disconnect() { _client.destroy(); }
    // For who has waited in vain: a line that says nothing is lost, though nobody has cut it. All listeners hear so at once, and
    // the connection is made anew.
    void giveUpLine() { _client.giveUpLine(); }

    // A screen that takes over installs its listeners; those of the screen before are gone.
    //
    //   connection().setCallbacks({.ON_MESSAGE = scope.guard([this](const Record& push) { ... })});
    void setCallbacks(Listeners listeners) { _callbackHandler.setListeners(std::move(listeners)); }
    void setEmptyCallbacks() { _callbackHandler.clearListeners(); } // whatever comes is dropped
    // For a screen whose successor is still being built: what comes now is kept and reaches its setCallbacks first.
    void handOver() { _callbackHandler.handOver(); }

    // For services that hear what they need beside every screen's table, for the whole run.
    void addService(Listeners service) { _callbackHandler.addService(std::move(service)); }

    // The listeners of the start: they connect again whenever the network allows it.
    struct StartCallbacks {
        bool connectNow = false;
        std::function<void(const Record& lobbyData)> onJoin = {};
        std::function<void()> onError = {};
        std::function<void(const std::string& status)> onStatus = {};
    };
    void defaultCallbacks(StartCallbacks callbacks);

    // Sign-in. Bodies and replies carry short keys, see MessageCompressor.
    Reply auth(Record body, Callback callback = {});                   // goes on after the check
    Reply isConnectedUser(const Record& body, Callback callback = {}); // the check of an account
    Reply updateUsername(const Record& body, Callback callback = {});
    void update(const Record& reply); // keeps what a sign-in reply says about the player
    std::optional<bool> isGuest() const;
    std::optional<std::string> getUsername() const;
    std::string_view whySignedOut() { return _client.whySignedOut(); }

    Reply verifyPurchase(Record purchase, Callback callback = {});
    static Record purchaseBody(Record purchase); // of that request
    std::vector<Record> getPurchases() const { return _client.getPurchases(); }
    void addPurchase(const Record& purchase) { _client.addPurchase(purchase); }
    void removePurchase(const Record& purchase) { _client.removePurchase(purchase); }

    Later<Download> download(const std::string& url, const std::string& name); // into the temporary folder
    Later<bool> networkConnection();                                           // is there a network at all?
    const Ping& ping() const { return _client.ping(); }
    // Of the heartbeat, in milliseconds: the last round trip, and by how much the last one sent or received is overdue.
    int getPing() const;
    int getPingSentDelay() const;
    int getPingReceivedDelay() const;

private:
    void send(const std::string& route, const Record& body, std::function<void(Goods)> answered, std::function<void()> givenUp);
    Later<Goods> askForGoods(const std::string& route, const Record& body, Callback granted, std::function<void()> onSilence);
    Task retry(Millis pause, std::function<void()> again, std::function<void(const std::string&)> onStatus);
    CallbackHelper _callbackHandler;
    SessionClient _client{_callbackHandler};
    Millis nextCatchUp{};
    Scope scope;
};
