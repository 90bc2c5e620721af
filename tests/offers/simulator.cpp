// A developer's simulator has neither remote configuration, nor a store, nor ads: the game brings its own.
#include "game/offers/yodo1.h"
#include "game/store/vip.h"
#include "tests/offers/customer.h"

#include <gtest/gtest.h>

// Starts the game with an empty remote configuration on a device marked as a simulator, and
// follows one offer from its placement to a free boost and a purchase. The settings are changed
// before the restart, so that the game starts up with them.
TEST(Simulator, offers_the_sample_and_sells_without_a_store) {
    Customer player;
    player.server().remoteConfig = Record::object();
    player.settings.debug = true;
    player.settings.other["device"]["simulator"] = true;
    player.restart();
    player.toLobby();
    player.untilLoaded();
    player.wait(5s);
    player.until([] { return config.classes.vipIcon->canShow(); }, 5s);
    EXPECT_TRUE(ads().showInterstitial().ready());

    player.liveIn(2);
    for (int round = 0; round < 6; ++round) ::player().setGamesPlayed();
    const auto closed = offers().show("game_end");
    player.untilOffer();
    EXPECT_EQ(player.offer(), "ids60");
    player.tapOffer();
    player.until("Free Daub Alert", 2s);
    player.wait(500ms);
    player.tap("Activate");
    player.until([] { return ::player().getBoosterActive(1); }, 2s);

    player.tap("$1.99");
    player.wait(2500ms);
    // The purchase has to count without the server being asked to verify it.
    EXPECT_EQ(player.asked("verifyPurchase"), 0);
    player.until([] { return ::player().getIsPurchased(); }, 2s);
    player.wait(500ms);
    EXPECT_FALSE(player.sees("Purchase Complete"));
    player.tap(art::shop["Close_up"]);
    // The placement answers only now: its offer led into the shop, and closing that ends it.
    EXPECT_TRUE(player.outcome(closed, 2s));
    EXPECT_TRUE(player.agreesWithServer());
}
