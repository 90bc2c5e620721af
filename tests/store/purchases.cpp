// What happens to real money between the phone's store, the game and its server.
#include "game/store/in_app_shopping_manager.h"
#include "tests/store/buyer.h"
#include "tests/support/analytics.h"

#include <gmock/gmock.h>

using server::Mishap;
using testing::ElementsAre;

namespace {
using Answered = std::shared_ptr<std::optional<Goods>>;

// Starts a purchase and returns a place for its answer, which is empty until the answer comes. The
// place is shared with the callback, so a test may drop the result and the callback still has
// somewhere to write.
Answered buy(const std::string& product = "tokens1") {
    auto answer = std::make_shared<std::optional<Goods>>();
    shopping().purchase({.purchaseId = product, .purchaseType = "pack"}).then([answer](Goods goods) {
        *answer = std::move(goods);
    });
    return answer;
}

// Waits for the answer before reading it; the optional must not be opened while the purchase is
// still running.
Goods::Outcome outcome(Buyer& player, const Answered& answer) {
    player.until([&] { return answer->has_value(); });
    return (*answer)->outcome;
}
} // namespace

TEST(Purchases, are_granted_once_and_can_be_repeated_at_once) {
    Buyer player;
    for (int bought = 1; bought <= 2; ++bought) {
        const auto answer = buy();
        player.until("+10");
        // The goods are shown already, but the caller gets its answer only after the player has
        // closed the popup.
        EXPECT_FALSE(answer->has_value());
        player.confirm();
        ASSERT_EQ(outcome(player, answer), Goods::granted);
        EXPECT_EQ((*answer)->gain[Balance::tokens], 10);
        // 60 after the first round and 70 after the second, so the same product can be bought
        // again straight away.
        EXPECT_EQ(player.account().tokens(), 50 + 10 * bought);
    }
    EXPECT_EQ(outcome(player, buy("unlock_8_cards")), Goods::granted); // without a popup
    EXPECT_TRUE(flag(::player().getSpecials(), "newCard"));
    EXPECT_TRUE(::player().isPayer());
    EXPECT_TRUE(connection().getPurchases().empty());
}

TEST(Purchases, tell_analytics_what_their_buyer_had_before_each_of_them) {
    Buyer player;
    std::vector<Answered> answers; // whose goods are still on their way to the counters
    for (const char* product : {"pack11", "tokens1", "pack11"}) {
        // Each verdict takes 2 s while the purchases start 100 ms apart, so all three are under
        // way together and none finds the goods of the one before in the counters.
        player.server().mishap("verifyPurchase", {.kind = Mishap::delay, .seconds = 2});
        answers.push_back(buy(product));
        player.wait(100ms);
    }
    for (size_t i = 0; i < answers.size(); ++i) player.confirm();
    // Each event has to count the goods of the earlier purchases. pack11 brings 5 power-ups and
    // tokens1 10 tokens, so the tokens read 50, 50, 60 and the power-ups 20, 25, 25.
    EXPECT_THAT(logged("purchase_successDetails", "tokens"), ElementsAre("50", "50", "60"));
    EXPECT_THAT(logged("purchase_successDetails", "powerUps"), ElementsAre("20", "25", "25"));
}

TEST(Purchases, that_fail_answer_and_cost_nothing) {
    Buyer player;
    for (const auto answer : {LocalStore::cancel, LocalStore::fail}) {
        player.store().answer = answer;
        EXPECT_EQ(outcome(player, buy()), Goods::refused);
    }
    // A clear no from the server, unlike an error, ends the matter: the purchase is refused and
    // its receipt isn't kept.
    player.server().mishap("verifyPurchase", {.kind = Mishap::refuse, .refusal = {{"success", false}}});
    player.store().answer = LocalStore::ask;
    const auto first = buy("unlock_8_cards");
    EXPECT_TRUE(player.sees("$7.99"));
    // This one is refused while the first still waits for the tap on BUY, and so must not use up
    // the server's refusal, which is meant for the first.
    EXPECT_EQ(outcome(player, buy()), Goods::refused); // the player stands at the till already
    player.tap("BUY");
    EXPECT_EQ(outcome(player, first), Goods::refused);
    EXPECT_TRUE(connection().getPurchases().empty());
    EXPECT_FALSE(::player().isPayer());
}

TEST(Purchases, survive_a_lost_or_late_answer) {
    Buyer player;
    // The answer is lost on its way. The account has to reach 60 and the receipt has to leave the
    // list without the player doing anything.
    player.server().mishap("verifyPurchase", {.kind = Mishap::cut});
    buy();
    player.until(
        [&] { return player.account().tokens() == 60 && connection().getPurchases().empty(); }); // with the next connection
    if (player.sees("Purchase Complete")) player.confirm();

    // 12 s is longer than the game waits, so the caller hears unanswered first. The goods still
    // arrive later, and the counter on the screen has to follow as well.
    player.server().mishap("verifyPurchase", {.kind = Mishap::delay, .seconds = 12});
    EXPECT_EQ(outcome(player, buy("cash5")), Goods::unanswered);
    player.until([&] { return connection().getPurchases().empty(); });
    EXPECT_EQ(::player().getShown(Balance::cash), player.account().cash());
    EXPECT_TRUE(player.holdsWhatTheServerHolds());
}

TEST(Purchases, on_a_dead_line_say_so_and_tell_of_the_goods_when_they_come) {
    const std::tuple<Millis, const char*, const char*> cases[]{
        {11s, "tokens1", "+10"}, {30s, "unlock_8_cards", "8 cards"}, {11s, "premium_spin", "Purchase Complete"}};
    // A stall of 11 s ends about when the interruption is announced, one of 30 s lasts 19 s
    // longer. The last product has no amount to show, so its popup is known by the title.
    for (const auto& [stall, product, words] : cases) { // on the same line, and on the next one
        Buyer player({.weakLine = true});
        buy(product);
        player.stall(true);
        player.until("Connection Interrupted", 11s);
        player.wait(stall - 11s);
        player.stall(false);
        player.wait(5s);
        // The goods may be there by now, but their popup has to wait until the player has closed
        // the one about the connection.
        EXPECT_FALSE(player.sees("Purchase Complete")) << "one after the other";
        player.tap("Continue");
        player.until(words);
        player.confirm();
        EXPECT_TRUE(player.agreesWithServer());
    }
}

TEST(Purchases, that_come_late_together_are_told_once) {
    for (const Millis stall : {4s, 15s}) { // after the second payment: on the same line, and on the next one
        Buyer player({.weakLine = true});
        player.stall(true);
        buy();
        player.until("Connection Interrupted", 11s);
        player.tap("Continue");
        buy(); // it has brought nothing, it seems
        player.wait(stall);
        player.stall(false);
        int counted = 0;
        // Looks once a second for 20 s and adds up the amounts shown. Closing the popups in the
        // same round keeps an amount from being counted twice.
        for (int second = 0; second < 20; ++second, player.wait(1s)) {
            if (player.sees("Purchase Complete"))
                for (const auto& words : player.texts())
                    if (words.starts_with("+")) counted += std::stoi(words);
            for (const char* popup : {"Purchase Complete", "Connection Interrupted"})
                while (player.sees(popup)) player.tap("Continue"), player.wait(100ms);
        }
        // Two purchases of 10 tokens, whether told as one +20 or as two +10. A receipt told twice
        // would give more, and one left out less.
        EXPECT_EQ(counted, 20);
        EXPECT_EQ(player.account().tokens(), 70);
    }
}

TEST(Purchases, tell_what_was_bought_when_their_receipt_is_sent_again) {
    Buyer player;
    std::vector<Record> sent;
    // Replaces the server's answer: errors for the first two receipts, success for the third. Each
    // receipt is kept, to compare what the game sends at every attempt.
    player.server().add("verifyPurchase", [&](server::Request& request) -> Record {
        sent.push_back(field(request.body, "receipt"));
        return sent.size() < 3 ? Record{{"isError", true}} : Record{{"success", true}, {"credits", 60}};
    });
    buy();
    player.until([&] { return sent.size() == 1; });
    player.engine->preferences->set("pSpinCount", 7); // the wheel has turned meanwhile
    // The new connection makes the game send the parked receipt again, now with the wheel's
    // present count of 7.
    player.server().disconnectEverybody();
    player.until([&] { return sent.size() == 2; });
    player.restart();
    player.enter();
    ASSERT_EQ(sent.size(), 3u);
    EXPECT_FALSE(sent[0].contains("backupId"));
    Record again = sent[0], atStart = sent[0];
    again["pSpinCount"] = 7;
    // After a restart the receipt has the pSpinCount it was first sent with, and backupId names
    // the product.
    atStart["backupId"] = "tokens1";
    EXPECT_EQ(sent[1], again);
    EXPECT_EQ(sent[2], atStart);
}

TEST(Purchases, without_a_server_or_a_store_answer_in_time) {
    Buyer player;
    player.store().answer = LocalStore::silence;
    const auto restored = shopping().restore({.purchaseId = "vip_premium", .purchaseType = "subscription"});
    // A store that never replies must not leave the caller waiting: restoring has to finish by
    // itself within about 3 s.
    player.until([&] { return restored.ready(); }, 3100ms);

    player.store().answer = LocalStore::buy;
    player.unplug();
    // Paid, but nobody could confirm it. The receipt has to last through the restart and bring its
    // 10 tokens then, 50 + 10 = 60.
    EXPECT_EQ(outcome(player, buy()), Goods::unanswered);
    player.plug();
    player.restart();
    player.enter();
    player.until("+10");
    player.confirm();
    EXPECT_EQ(::player().getCredits(), 60);
}

TEST(Purchases, stay_parked_through_the_servers_errors_and_then_bring_all_their_goods) {
    Buyer player;
    const auto fails = [&] {
        // Each call spoils one request. isError is no verdict on the purchase, so the receipt must
        // stay parked, whereas success false would settle it.
        player.server().mishap("verifyPurchase", {.kind = Mishap::refuse, .refusal = {{"isError", true}}});
    };
    const std::vector<std::string> products{"k_bundle_1", "boost_auto_daub1", "card8_2"};
    for (const auto& product : products) {
        fails();
        EXPECT_EQ(outcome(player, buy(product)), Goods::unanswered);
    }
    player.wait(2s);
    // One error for each parked receipt. The start below sends them all again before the player
    // has entered, and has to use these errors up, or they would hit the second restart.
    for (size_t i = 0; i < products.size(); ++i) fails();
    player.restart();
    player.until("Continue as guest");
    player.wait(1s);
    EXPECT_EQ(connection().getPurchases().size(), products.size());

    player.restart();
    player.enter();
    EXPECT_TRUE(connection().getPurchases().empty());
    // The products differ in kind, so tokens, power-ups, a booster and cards are each checked:
    // none may get lost on the way through two restarts.
    EXPECT_EQ(::player().getCredits(), 70);
    EXPECT_TRUE(player.holdsWhatTheServerHolds());
    EXPECT_TRUE(::player().getBoosterActive(4));
    EXPECT_EQ(whole(::player().getSpecials(), "card"), 2);
}

TEST(Purchases, arrive_exactly_once_wherever_the_game_is_killed) {
    for (const char* platform : {"Android", "ios"}) {
        Buyer player({.platform = platform});
        // The moments at which the game is killed, in the order a purchase passes through them.
        // Each one must bring exactly 10 tokens, so the account goes 60, 70, 80.
        const std::function<void()> steps[]{
            [] {},                                                                      // before the store has told the game
            [&] { player.until([] { return !connection().getPurchases().empty(); }); }, // before the server has answered
            [&] { player.until("Purchase Complete"); },                                 // before the product is used up
        };
        int tokens = 50;
        for (const auto& step : steps) {
            buy(); // which the store refuses while the player still owns the product
            step();
            player.restart();
            player.enter();
            tokens += 10;
            EXPECT_EQ(player.account().tokens(), tokens) << platform;
            EXPECT_EQ(::player().getCredits(), tokens) << platform;
            EXPECT_TRUE(connection().getPurchases().empty());
        }
    }
}

TEST(Purchases, that_are_verified_again_tell_todays_tournament_sets) {
    Buyer player;
    const Record receipt{{"receipt", writeRecord({{"productId", "daily_tournament"}, {"orderId", "one"}})}};
    // Sends the same receipt each time and returns the sets from the reply. Waiting for them
    // before returning also matters because the callback writes to a local variable.
    const auto verified = [&] {
        Record sets;
        connection().verifyPurchase(receipt, [&](const Record& reply) { sets = field(reply, "gameMode"); });
        player.until([&] { return !sets.is_null(); });
        return sets;
    };
    EXPECT_EQ(verified(), Record::array({1, 2}));
    // The order is the same, so this is no new purchase. The reply has to give the sets the
    // account holds now, not those of the first time.
    player.account().tournament()["gameMode"] = Record::array({1}); // as on the next day
    EXPECT_EQ(verified(), Record::array({1}));
}

// Whoever owns it may not be told so readably, at the first entry or at a later one.
TEST(Purchases, of_what_the_player_may_own_already_are_refused) {
    Buyer player;
    // One mark for each of the two products: newCard for the cards, isPurchased for the removed
    // ads.
    player.account().data["specials"] = {{"newCard", true}};
    player.account().profile()["isPurchased"] = true;
    // Nothing at all, a value of the wrong type, and the right field with an unreadable value. All
    // three must count as perhaps owned, so that nobody pays twice.
    for (const Record& unreadable : {Record(), Record("?"), Record({{"newCard", Record::array()}})}) {
        player.server().bend = [&](const std::string& route, Record& reply) {
            if (route == "entry") reply["spe"] = unreadable, reply["pd"].erase("isPurchased");
        };
        player.restart();
        player.enter();
        for (const char* product : {"unlock_8_cards", "remove_ads"}) {
            EXPECT_FALSE(shopping().sells(product)) << product;
            EXPECT_EQ(outcome(player, buy(product)), Goods::refused);
        }
    }
    // The counterpart: once the server says readably that neither is owned, both are for sale
    // again.
    player.account().data["specials"] = Record::object();
    player.account().profile()["isPurchased"] = false;
    player.server().bend = {};
    player.restart();
    player.toLobby();
    EXPECT_TRUE(shopping().sells("unlock_8_cards"));
    EXPECT_TRUE(shopping().sells("remove_ads"));
}

// Yes or no can't be read of it: the receipt stays parked, and the server is asked again.
TEST(Purchases, whose_verdict_is_unreadable_are_judged_later) {
    Buyer player;
    player.server().bend = [&](const std::string& route, Record& reply) {
        if (route == "verifyPurchase") reply["success"] = "?";
    };
    const auto answer = buy();
    player.until([] { return !connection().getPurchases().empty(); });
    // The second report must not park a second receipt for the same purchase; the list below has
    // to hold exactly one.
    player.store().restore(); // reports it a second time
    EXPECT_EQ(outcome(player, answer), Goods::unanswered);
    ASSERT_EQ(connection().getPurchases().size(), 1u);
    EXPECT_TRUE(connection().getPurchases()[0].contains("buyer"));
    // From here the answers are readable, and the game has to ask again by itself, without a
    // restart. The result is 60 and not 70, however often the receipt was sent.
    player.server().bend = {};
    player.until([&] { return connection().getPurchases().empty(); });
    EXPECT_EQ(player.account().tokens(), 60);
    EXPECT_EQ(::player().getCredits(), 60);
}

TEST(Prices, of_further_products_are_asked_for_once) {
    Buyer player;
    const size_t before = ::player().getShopDetails().size();
    // tokens1 has its price already, so only k_cash_2 is added, and the list grows by one instead
    // of two.
    shopping().updateProductDetails({"tokens1", "k_cash_2"});
    player.until([&] { return ::player().getShopDetails().size() > before; }, 1s);
    EXPECT_EQ(::player().getShopDetails().size(), before + 1);
    EXPECT_EQ(text(::player().getShopDetails().back(), "price"), "$4.99");
}
