// What happens to real money between the phone's store, the game and its server.
#include "engine/phone/local.h"
#include "game/connection/connection.h"
#include "game/store/in_app_shopping_manager.h"
#include "tests/support/player.h"

#include <gtest/gtest.h>

using server::Mishap;

namespace {
struct Buyer : Player {
    Buyer() { toLobby(), store().answer = LocalStore::buy; }
    LocalStore& store() { return local<LocalStore>(engine->phone->store); }
    std::shared_ptr<std::optional<Record>> buy(const std::string& product = "tokens1") {
        auto told = std::make_shared<std::optional<Record>>();
        config.libs.inAppPurchase->purchase({.purchaseId = product, .purchaseType = "tokenpack1"}).then([told](Record result) {
            *told = std::move(result);
        });
        return told;
    }
    bool success(const std::shared_ptr<std::optional<Record>>& told) {
        until([&] { return told->has_value(); });
        return flag(**told, "success");
    }
};
} // namespace

TEST(Purchases, are_granted_once_and_can_be_repeated) {
    Buyer player;
    for (int bought = 1; bought <= 2; ++bought) {
        EXPECT_TRUE(player.success(player.buy()));
        EXPECT_EQ(player.account().tokens(), 50 + 10 * bought);
        player.wait(2s); // then the store has used it up
    }
    EXPECT_TRUE(connection().getPurchases().empty());
}

TEST(Purchases, that_fail_answer_and_cost_nothing) {
    Buyer player;
    for (const auto answer : {LocalStore::cancel, LocalStore::fail}) {
        player.store().answer = answer;
        EXPECT_FALSE(player.success(player.buy()));
    }
    player.store().answer = LocalStore::ask;
    const auto first = player.buy();
    EXPECT_FALSE(player.success(player.buy())); // the player stands at the till already
    player.tap("BUY");
    EXPECT_TRUE(player.success(first));
    player.store().answer = LocalStore::buy;
    player.server().mishap("verifyPurchase", {.kind = Mishap::refuse, .refusal = {{"success", false}}});
    EXPECT_FALSE(player.success(player.buy("cash5")));
    EXPECT_TRUE(connection().getPurchases().empty());
    EXPECT_EQ(player.account().tokens(), 60);
}

TEST(Purchases, survive_a_lost_answer_and_the_end_of_the_game) {
    Buyer player;
    player.server().mishap("verifyPurchase", {.kind = Mishap::cut});
    EXPECT_TRUE(player.success(player.buy())); // with the next connection
    EXPECT_EQ(player.account().tokens(), 60);

    player.server().mishap("verifyPurchase", {.kind = Mishap::refuse, .refusal = {{"isError", true}}}); // no judgement
    const auto told = player.buy("tokens5");
    player.wait(2s);
    EXPECT_FALSE(told->has_value());
    EXPECT_EQ(connection().getPurchases().size(), 1u);
    player.restart();
    player.toLobby();
    player.until([&] { return connection().getPurchases().empty(); });
    EXPECT_EQ(player.account().tokens(), 115);
}
