/*
 * Acts on the player's running game server through a second client, in one go. playElsewhere
 * enters, perhaps signs in to the player's account, and then does up to four random deeds, telling
 * each to note before it is sent. Each request waits for a sign from the server before the next
 * one follows.
 */
#include "tests/support/elsewhere.h"

#include "game/state/player.h"
#include "rules/message_compressor.h"
#include "tests/server/bare_client.h"

namespace {
// server must be declared before client, which is built upon it.
class OtherPhone {
public:
    explicit OtherPhone(server::GameServer& running) : server(running), client(server) {}
    // The answer may be spoilt, so nobody waits for it.
    void ask(const std::string& route, const Record& body = Record::object()) {
        client.tell(route, body);
        // Waits until the server's log has grown or the client has been dismissed; without the
        // second condition a dismissed client could wait in vain.
        server.until([&, heard = server->log.size()] { return server->log.size() != heard || client.isDismissed(); });
    }
    void askInCodes(const std::string& route, const Record& body) { ask(route, MessageCompressor::encode(body)); }

private:
    LoneServer server;
    BareClient client;
};

std::string receipt(const std::string& product) {
    // Counts on over the whole run, so each receipt gets an orderId of its own: elsewhere1,
    // elsewhere2 and so on.
    static int orders = 0;
    return writeRecord({{"productId", product}, {"orderId", fmt::format("elsewhere{}", ++orders)}});
}
} // namespace

void playElsewhere(Player& player, Random& random, const std::function<void(const std::string& what)>& note) {
    const auto uid = ::player().getLocalID();
    auto* account = player.server().player(uid);
    if (!account) return;
    // An empty name means that there is no such login to use, so the phone remains a stranger.
    const std::string name = text(field(account->own(), "providers"), "f");
    OtherPhone phone(player.server());
    phone.askInCodes("entry", {{"deviceId", "elsewhere"}});
    if (!name.empty() && random.chance(0.8)) {
        note("signs in elsewhere");
        phone.askInCodes("auth", {{"loginType", "f"}, {"access_token", "test:" + name}});
        phone.askInCodes("auth", {{"replace", random.chance(0.2)}});
    }
    const std::pair<const char*, Record> claims[]{{"updateCCB", {{"VIPPowerUps", Record::array()}}},
                                                  {"clearQuestReward", Record::object()},
                                                  {"freePurchase", {{"purchaseName", "token"}}},
                                                  {"getManualReward", Record::object()},
                                                  {"collectWCRewards", Record::object()},
                                                  {"collectDTRewards", Record::object()}};
    constexpr const char* products[]{"tokens7", "cash8", "pack12", "k_bundle_1", "card8_1", "vip_premium"};
    for (int deeds = random.whole(0, 4); deeds > 0; --deeds) {
        // Of twelve equal chances, 0 to 5 pick a claim, 6 and 7 the two cards, and 8 to 11 a
        // purchase.
        if (const int choice = random.whole(0, 11); choice < 6) {
            const auto& [route, body] = claims[choice];
            note(fmt::format("elsewhere: {}", route));
            phone.ask(route, body);
        } else if (choice < 8) {
            note("elsewhere: two cards");
            phone.ask("joinRoom", {{"cityId", 1}});
            phone.ask("getCard", {{"cityId", 1}, {"noOfCards", 2}});
        } else {
            const std::string product = products[random.whole(0, 5)];
            note("elsewhere: buys " + product);
            // The buyer is the player himself, whether or not the phone has signed in to his
            // account.
            phone.ask("verifyPurchase", {{"receipt", {{"buyer", uid}, {"receipt", receipt(product)}}}});
        }
    }
}
