// Carries out what an offer stands for, or what a remote message asks:
//
//   "purchase"   buys the product, and shows in the top bar what it has brought
//   "multipur"   buys it without more ado
//   "shop"       opens the shop on that tab
//   "register"   offers guests to sign in
//
// A message that has opened the game waits until the lobby is calm; the last one counts.
//
// Any other action, "tornament" among them, does nothing and is never answered.
#pragma once
#include "base/task.h"
#include "game/connection/goods.h"
#include "game/shell/config.h"

#include <string>

struct ActionAnswer {
    bool ok = false;    // it went through
    bool close = false; // the offer has done its work
};

class InappMessageHandler {
public:
    InappMessageHandler();
    Later<ActionAnswer> handle(const std::string& action, const std::string& key);
    void carryOut(const std::string& action, const std::string& key); // for nobody who waits for the answer
    bool carryOutWaiting();                                           // false: there was no message

    enum class Grant { token, cash, pack, boost, vip };
    Later<> completePurchase(Grant kind, const Goods& goods); // shows one kind of the goods; told within four seconds
    void boosterAnimation(std::string_view boost);

private:
    Task purchase(std::string product, Later<ActionAnswer> answer);
    Task multiPurchase(std::string product, Later<ActionAnswer> answer);
    Task signIn(Later<ActionAnswer> answer);
    Later<> countUp(Balance balance, const Gain& gain);

    struct Message {
        std::string action, key;
    };
    std::optional<Message> waiting;
    Ref<Group> signInWindow;
    bool boostAnimated = false; // once in a run of the game
    Scope scope;
};

inline InappMessageHandler& inappMessaging() { return *config.classes.inappMessaging; }
