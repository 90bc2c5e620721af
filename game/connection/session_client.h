// Enters the lobby on every new connection, and keeps the sign-in values that the server gives.
#pragma once
#include "game/connection/callback_helper.h"
#include "game/connection/ledger.h"
#include "game/connection/protocol_client.h"

class SessionClient {
public:
    explicit SessionClient(CallbackHelper& listeners);

    void connect();    // asks again for the lobby when only that has failed
    void enterAgain(); // on the same connection, which stays whatever comes of it
    void destroy() { _client.disconnect(); }
    void giveUpLine();
    bool isConnected() const { return _client.isConnected() && _isInLobby; }
    void request(const std::string& route, const Record& body, Answer answer) { _client.request(route, body, std::move(answer)); }

    bool isGuest() const;
    std::optional<std::string> getUsername() const; // a single letter is no name
    void update(const Record& reply);               // of a sign-in
    // Why the account that played here doesn't any more, in English; told once, and empty when nothing has happened.
    std::string_view whySignedOut() { return std::exchange(signedOut, {}); }

    // Purchases that are paid and not yet confirmed by the server. They survive the end of the game.
    std::vector<Record> getPurchases() const;
    void addPurchase(const Record& purchase);
    void removePurchase(const Record& purchase);

    const Ping& ping() const { return _client.ping(); }

    Ledger ledger;

private:
    void enterLobby();
    void askForEntry(std::function<void()> onRefusal);
    void onJoinLobby(Record lobbyData, bool accountIsDeleted);
    void onPush(const Record& push);
    void onDisconnect();
    void onError();
    void savePurchases(const std::vector<Record>& purchases);
    ProtocolClient::Listener passOn(std::function<void(const Record&)> Listeners::* code);

    CallbackHelper& listeners;
    ProtocolClient _client;
    bool _isInLobby = false, refused = false;
    std::string_view signedOut;
    Record overtaken = Record::array(); // entries, until the next one
    Timer patience;
    Scope scope;
};
