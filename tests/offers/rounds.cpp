// Ads and offers among the rounds, with taps only.
#include "tests/offers/customer.h"
#include "tests/support/tapper.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {
// Plays rounds by tapping what a player would tap, and records which ads, videos and offers get in
// the way. A round starts at the choice of cards: a card is bought, the server starts the round
// and runs it off quickly, and the way back to the cards declines and names whatever shows. Go to
// the cards once before playing rounds, since buying taps a button that is only there. The tests
// compare one string for each round, empty where nothing came.
struct Regular : Customer {
    Regular() { liveIn(2); } // the first city's cards alert by themselves
    server::Room& room() { return server().cityRoom(2); }
    bool choosing() const { return sees(art::cardSelection["1card"]); }
    bool playing() const { return sees(art::game["Bingo_on"]); }

    // Says no to everything on the way, and tells what that was.
    std::string toTheCards() {
        std::string met;
        // Each name is followed by a space, so an ad and then the "remove ads" window read "ad
        // remove ". The button may be a text or a picture, and the pauses leave windows time to
        // open and close.
        const auto decline = [&](const std::string& name, const auto& button) {
            met += name + " ";
            wait(300ms);
            tap(button);
            wait(300ms);
        };
        until(
            [&] {
                // Whatever may lie over the cards is looked for before the cards themselves, or
                // the way would end with a window still open on top of them.
                if (sees("Advertisement")) decline("ad", std::string("CLOSE"));
                else if (sees("REMOVE ADS!")) decline("remove", art::purchase_popups["closeup"]);
                else if (sees("Get More Powerups")) decline("video", std::string("Skip"));
                else if (!offer().empty()) decline(offer(), art::mainmenu["closeup"]);
                else if (choosing()) return true;
                else goOn();
                engine->step(100ms);
                return false;
            },
            300s);
        until("Seconds");
        return met;
    }
    void goOn() {
        if (sees(art::game["fastforword_off"])) tap(art::game["fastforword_off"]);
        // Refusals come before the buttons that lead on, and one call taps only the first that it
        // finds. The caller steps the engine and calls again for the next.
        for (const char* way : {"MAYBE LATER", "LATER", "NO", "Collect", "Continue", "PLAY"})
            if (!all(way).empty()) return tap(way);
    }
    void buyCard() {
        tap(art::cardSelection["1card"]);
        // Waits for the server's room to have the cards, not just for the screen to change.
        until([this] { return room().hasCards(::player().getLocalID()); });
    }
    // Clears the way to the cards first and only then makes room for a new offer, so that nothing
    // declined on the way counts against the one in the waiting room.
    void waitBesideAnOffer() { // with a card, in the waiting room
        reachLevel(5);
        ::player().setTutorial("gameplay");
        ::player().setAlterNativeData({{"alternative", {{"spin", 0}, {"invite", 9}}}});
        toTheCards();
        moreMayCome();
        buyCard();
    }
    void claimFreeBoost() { // from its offer
        tapOffer();
        until("Free Daub Alert");
        wait(500ms);
        tap("Activate");
        until([] { return ::player().getBoosterActive(1); });
        wait(6s);
        tap(art::shop["Close_up"]);
        wait(1s);
    }
    void startRound() {
        room().startNow();
        until([this] { return playing(); });
    }
    void sitOutRound() {
        // Only the round itself is hurried. The pace goes back to 1 before anyone looks at the
        // screens that follow.
        server().pace = 40;
        while (room().running()) engine->step(250ms);
        server().pace = 1;
    }
    // Starts at the choice of cards and ends there again, so calls can follow each other. Each
    // entry tells what came after that round, not before it.
    std::vector<std::string> play(int rounds) {
        std::vector<std::string> met;
        while (rounds-- > 0) {
            buyCard();
            startRound();
            sitOutRound();
            met.push_back(toTheCards());
        }
        return met;
    }
};
} // namespace

TEST(FirstRounds, of_a_player_who_never_pays) {
    Regular player;
    EXPECT_EQ(player.toTheCards(), "ad ");
    // Something comes after rounds 3, 6 and 9. In the sixth pause the ad brings the "remove ads"
    // window with it, which the string holds as one entry.
    EXPECT_THAT(player.play(10), ElementsAre("", "", "ids60 ", "", "", "ad remove ", "", "", "video ", ""))
        << "one thing at a time, and none in two of three pauses";
}

TEST(FirstRounds, the_very_first_ends_in_the_lobby) {
    Regular player;
    Record hints = player.engine->preferences->get("tutorial");
    hints["gameplay"] = false;
    // The hints were read into a copy, so the change only counts once it is written back.
    player.engine->preferences->set("tutorial", hints);
    player.toTheCards();
    player.moreMayCome();
    EXPECT_THAT(player.play(1), ElementsAre("video "));
}

TEST(FirstRounds, of_a_player_who_buys_an_offer_and_claims_its_free_boost) {
    Regular player;
    // Marked as claimed, so that ids60 doesn't turn up among the rounds; the free boost of this
    // test is ids59, which follows the purchase.
    player.engine->preferences->set("ids60_", 1);
    player.till().answer = LocalStore::buy;
    offers().show("city_building_nocash");
    player.untilOffer();
    player.tapOffer();
    player.until("Purchase Complete");
    player.wait(1s);
    player.tap("Continue");
    player.until([&] { return player.offer() == "ids59"; });
    player.claimFreeBoost();
    EXPECT_EQ(player.engine->preferences->get("freeclaims"), Record::array());

    EXPECT_EQ(player.toTheCards(), "") << "who has paid is spared all ads";
    // The same rhythm as for the player who never pays, after rounds 3, 6 and 9, but with offers
    // in place of the ad and the video.
    EXPECT_THAT(player.play(10), ElementsAre("", "", "ids28 ", "", "", "ids36 ", "", "", "ids37 ", ""));
    EXPECT_TRUE(player.agreesWithServer());
}

TEST(AroundTheCards, no_offer_keeps_the_player_from_the_round) {
    for (const bool takes : {true, false}) {
        Regular player;
        player.waitBesideAnOffer();
        player.until("15 Pack");
        player.wait(300ms);
        if (takes) { // and leaves the room, and comes back with the same cards, paid once
            player.tap("Collect");
            player.until("Advertisement");
            // While the ad runs the player is out of the room and the cards are gone from it;
            // afterwards they have to be back without a second payment.
            EXPECT_FALSE(player.room().hasCards(::player().getLocalID()));
            player.until([&] { return !player.sees("15 Pack"); });
            player.until([&] { return player.room().hasCards(::player().getLocalID()); });
            EXPECT_EQ(player.account().tokens(), 48);
        } else {
            customAds().show("ids1");
            // The picture lies over everything, yet the pack has to go and the round has to begin
            // underneath it.
            player.until([&] { return !player.sees("15 Pack"); });
            player.until([&] { return player.playing(); });
            player.closeOffer(); // a picture stays until then
            EXPECT_EQ(player.offer(), "");
        }
        player.until([&] { return player.playing(); });
    }
}

TEST(AroundTheCards, the_way_back_to_the_cities_stays_open_after_an_offers_video) {
    Regular player;
    player.waitBesideAnOffer();
    player.adService().answer = LocalAds::watched;
    // The reward is answered six seconds late, by which time the player has already tapped through
    // the menu towards the cities.
    player.server().mishap("adsPowerUp", {.kind = server::Mishap::delay, .seconds = 6});
    const int before = ::player().getPowerUpsCount();
    for (const char* way : {"Collect", "MENU", "Return to cities"}) {
        player.until(way);
        player.wait(600ms);
        player.tap(way);
    }
    // One second is far less than the delay, so the lobby can't have waited for the late answer.
    player.until([&] { return player.sees("PLAY") && !player.sees("15 Pack"); }, 1s);
    // Outlasts the delay. When the answer has come, the power-ups must be there, but no card may
    // have been asked for again.
    player.wait(10s);
    EXPECT_EQ(player.asked("getCard"), 1);
    EXPECT_EQ(::player().getPowerUpsCount(), before + 3);
    EXPECT_TRUE(player.agreesWithServer());

    player.toTheCards();
    player.buyCard();
    // A card was bought twice, yet the account shows the same 48 as after a single one in the test
    // above.
    EXPECT_EQ(player.account().tokens(), 48) << "the card was paid";
}

TEST(AroundTheCards, the_video_after_a_round_pays_and_the_offer_after_it_leads_to_its_free_boost) {
    Regular player;
    player.toTheCards();
    player.moreMayCome();
    player.buyCard();
    player.startRound();
    player.sitOutRound();
    // The condition plays on by itself while it waits. toTheCards() won't do here, since it would
    // skip the very video that is wanted.
    player.until([&] { return player.sees("Get More Powerups") || (player.goOn(), player.engine->step(100ms), false); });
    const int before = ::player().getPowerUpsCount();
    player.wait(300ms);
    player.tap("Get");
    player.until([&] { return !player.sees("Get More Powerups"); });
    EXPECT_EQ(::player().getPowerUpsCount(), before + 3);

    // The video has only just been seen; this makes room for the offer that is to come next.
    player.moreMayCome();
    player.until([&] { return !player.offer().empty() || (player.goOn(), player.engine->step(100ms), false); });
    player.wait(300ms);
    player.claimFreeBoost();
    EXPECT_EQ(player.offer(), "");
    player.toTheCards();
    EXPECT_TRUE(player.agreesWithServer());
}

TEST(AroundTheCards, tapping_at_random_ends_in_a_lobby_that_agrees_with_the_server) {
    Customer player({.weakLine = true});
    player.reachLevel(9);
    ::player().setTutorial("gameplay");
    ::player().setAlterNativeData({{"alternative", {{"spin", 0}, {"invite", 99}}}});
    player.server().pace = 5;
    // Has no expectation of its own: the test rests on what the tapper checks while it plays.
    Tapper(player, 2).play(3min);
}
