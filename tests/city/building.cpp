// Build mode: buildings rise, are too dear, or their answer goes astray.
#include "game/top_bar/top_menu.h"
#include "tests/city/builder.h"
#include "tests/support/analytics.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using server::Mishap;
using testing::ElementsAre;
using testing::IsEmpty;

// Plays build mode as a player would and compares three things: what the screen shows, what the
// client holds and what the server has stored. A mishap set on the server befalls the answer to an
// order, which can be refused, late, dropped or cut off. In each case the client must end up
// agreeing with the server, with nothing paid twice. Other tests cover Wexley's hints, the offers,
// and the ways into and out of build mode.
TEST(Building, a_city_from_nothing_to_its_claim) {
    Builder player({.cash = 5000, .items = 6});
    EXPECT_EQ(player.stars(), 0);
    player.choose(1);
    EXPECT_FALSE(player.sees("Requirement")) << "outside build mode";
    player.openBuildMode();
    EXPECT_FALSE(player.sees(art::mainmenu["playup"]));
    player.swipe({1700, 700}, -400);
    player.wait(1s);
    EXPECT_EQ(::player().getActiveCity(), 1) << "no swipe leads out of it";

    player.order(3);
    player.wait(1s);
    // 5000 less 1250 for the third building.
    EXPECT_EQ(topMenu().cityCash().shown(), 3750) << "the cost shows at once";
    EXPECT_EQ(topMenu().counter(Balance::tokens).shown(), 50) << "the reward in its time";
    EXPECT_EQ(player.stars(), 0);
    player.tap("Back to cities"); // not now
    player.until("4 more buildings to complete the city", 5s);
    EXPECT_TRUE(player.inBuildMode());
    EXPECT_EQ(player.stars(), 1);
    EXPECT_THAT(player.dark(), ElementsAre(1, 2, 4, 5));

    for (const int building : {1, 4, 2, 5}) {
        player.build(building);
        EXPECT_TRUE(player.agreesWithServer()) << building;
        // 3, 1, 4 and 2 stand by then, so only 5 is left.
        if (building == 2) EXPECT_TRUE(player.sees("Just 1 more building to complete the city"));
    }
    EXPECT_EQ(player.builtOnServer(), 31425);
    // The five buildings cost 4500 of the 5000 and one item each, so one of six items remains. The
    // tokens rose from 50 to 55.
    EXPECT_EQ(::player().getBalances(), (Amounts{.tokens = 55, .cash = 500, .powerUps = 21}));
    EXPECT_EQ(::player().getCollections(1), 1);
    EXPECT_EQ(player.stars(), 5);
    EXPECT_THAT(player.dark(), IsEmpty());
    EXPECT_TRUE(player.sees("to claim your rewards"));
    EXPECT_THAT(logged("building_complete", "bId"), ElementsAre("3", "1", "4", "2", "5"));
    // The first entry belongs to building 3.
    EXPECT_EQ(logged("building_complete", "cash").front(), "3750");
    EXPECT_EQ(logged("building_complete", "tokens").front(), "50") << "after the cost, before the reward";

    player.tap("Back to cities");
    player.wait(1s);
    EXPECT_TRUE(player.sees(art::mainmenu["playup"]));
    EXPECT_TRUE(player.sees(art::cityBuild["claim_up"]));
    EXPECT_FALSE(player.sees("to claim your rewards"));
    EXPECT_FALSE(topMenu().cityCash().view);
}

// The first building needs 500 cash and one item. The cases lie right at that limit: one coin
// short, no item, neither, and just enough.
TEST(Building, wexley_says_what_is_lacking) {
    Builder player;
    player.openBuildMode();
    struct Case {
        int cash, items;
        std::string hint;
        bool buildable = false;
    };
    for (const auto& [cash, items, hint, buildable] :
         {Case{499, 1, "You don’t have enough"}, Case{500, 0, "You don’t have enough"}, Case{0, 0, "You don’t have enough"},
          Case{500, 1, "Click", true}}) {
        SCOPED_TRACE(fmt::format("{} cash, {} items", cash, items));
        ::player().setCash(cash);
        ::player().setCollections(1, items);
        player.choose(1);
        EXPECT_EQ(player.all(hint).size(), 1);
        // Lack of cash and lack of items share this hint; the line about playing bingo is there
        // only when items are lacking.
        EXPECT_EQ(player.sees("Play bingo to obtain more"), items == 0);
        EXPECT_EQ(player.sees(art::cityBuild["req_buildup_grey"]), !buildable);
        // Neither the grey button nor the banner may close the popup; a tap beside it does.
        if (!buildable) player.tap(art::cityBuild["req_buildup_grey"]);
        player.tap(player.all(hint)[0]->bounds().middle()); // on Wexley's banner
        player.wait(300ms);
        EXPECT_TRUE(player.sees("Requirement"));
        player.tap(Point{1700, 600}); // beside the popup
        player.wait(300ms);
        EXPECT_FALSE(player.sees("Requirement"));
        EXPECT_EQ(player.sees("icon"), buildable) << "a red hammer is nothing to tap";
        EXPECT_EQ(player.sees("Play bingo to obtain more"), items == 0);
    }
    // All those taps on grey buttons must not have sent a single order.
    EXPECT_EQ(player.asked("addCityBuildings"), 0);

    // Measured while the player can afford the building, as the last case leaves him, so this is
    // the width without a pulse.
    const float atRest = topMenu().cityCash().view->bounds().width();
    ::player().setCash(0);
    player.choose(1);
    ::player().setCash(500); // from the shop
    player.wait(200ms);
    EXPECT_FALSE(player.sees(art::cityBuild["req_buildup_grey"]));
    EXPECT_FALSE(player.sees("You don’t have enough"));
    // Three looks, since a pulsing counter could happen to have its resting width at one of them.
    for (int look = 0; look < 3; ++look) {
        player.wait(100ms);
        EXPECT_FLOAT_EQ(topMenu().cityCash().view->bounds().width(), atRest) << "the way to the shop doesn't pulse any more";
    }

    // Not choose(), which waits 200 ms: by then the old popup is gone and the overlap can't be
    // seen.
    player.tap(player.site(3));
    EXPECT_EQ(player.all("Requirement").size(), 2) << "the last one shrinks as the next one grows";
    player.wait(200ms);
    EXPECT_EQ(player.all("Requirement").size(), 1);
}

// He has items enough but no cash, so the hammer has to stay away until money comes, and then
// appear without a tap.
TEST(Building, wexley_does_not_send_a_poor_player_to_a_hammer) {
    Builder player({.cash = 0, .items = 3});
    player.openBuildMode();
    player.wait(4s); // he has welcomed him
    EXPECT_FALSE(player.sees("icon"));
    EXPECT_TRUE(player.sees("You don’t have enough"));
    ::player().setCash(500); // from the shop
    player.wait(200ms);
    EXPECT_TRUE(player.sees("icon"));
    EXPECT_FALSE(player.sees("You don’t have enough"));
}

// The name of the offer tells what is lacking: both, cash or items. Two buildings looked at in one
// visit make one offer, and a new visit may make another.
TEST(Building, what_is_lacking_is_offered_once_a_visit) {
    Builder player({.cash = 0, .items = 0});
    const auto lookAt = [&](int building) {
        player.choose(building);
        player.wait(2100ms);
    };
    player.openBuildMode();
    lookAt(1);
    lookAt(5);
    EXPECT_EQ(player.offersAsked("city_building_noboth"), 1);
    player.tap("Back to cities");
    player.wait(1s);
    EXPECT_EQ(player.offersAsked("return_to_mainMenu"), 1);

    ::player().setCollections(1, 1);
    // One item and still no cash.
    player.openBuildMode();
    lookAt(1);
    EXPECT_EQ(player.offersAsked("city_building_nocash"), 1);
    player.tap("Back to cities");
    player.wait(1s);

    ::player().setCollections(1, 0);
    ::player().setCash(1'000'000);
    // Now the other way round: plenty of cash and no item.
    player.openBuildMode();
    lookAt(1);
    EXPECT_EQ(player.offersAsked("city_building_nocol"), 1);
}

// A press held for 1.1 seconds doesn't count as a tap on the button, yet it is logged once, with
// the 20 items that Builder gives by default.
TEST(Building, a_finger_that_rests_on_build_opens_nothing) {
    Builder player;
    player.engine->press(player.here(art::cityBuild["build_up"])->bounds().middle());
    player.wait(1100ms);
    player.engine->lift();
    player.wait(1s);
    EXPECT_FALSE(player.inBuildMode());
    EXPECT_THAT(logged("buildBtn_mainMenu", "collPerCity"), ElementsAre("20"));
}

TEST(Building, answers_that_go_astray) {
    Builder player;
    player.openBuildMode();

    // Refused: the popup is back, and no star is lit.
    player.server().mishap("addCityBuildings", {Mishap::refuse, {{"isError", true}}});
    player.build(1);
    EXPECT_TRUE(player.sees("Requirement"));
    EXPECT_EQ(player.stars(), 0);

    // Later than the 12 seconds that build() waits at most. The game gives up first and says so,
    // but the late answer still has to light the star.
    player.server().mishap("addCityBuildings", {.kind = Mishap::delay, .seconds = 13});
    player.build(1);
    EXPECT_EQ(player.stars(), 0) << "the waiting has ended without it";
    EXPECT_TRUE(player.sees("Connection Interrupted"));
    player.tap("Continue");
    player.wait(4s);
    EXPECT_EQ(player.stars(), 1);
    EXPECT_THAT(player.dark(), ElementsAre(2, 3, 4, 5));
    EXPECT_FALSE(player.sees("Requirement"));
    EXPECT_TRUE(player.sees("4 more buildings"));
    EXPECT_TRUE(player.agreesWithServer());

    // Only the answer is lost. The order has reached the server, so the second star comes without
    // another order from the player.
    player.server().mishap("addCityBuildings", {Mishap::drop});
    player.build(5);
    player.tap("Continue");
    player.until([&] { return player.stars() == 2; }, 30s); // the lobby asks what has become of it
    EXPECT_TRUE(player.agreesWithServer());

    player.order(3); // and the game ends while it rises
    player.wait(1s);
    player.comeBack();
    // 1 and 5 stood already, and 3 was ordered before the restart: the server kept it, though the
    // game never showed it finished.
    EXPECT_THAT(player.dark(), ElementsAre(2, 4));
    EXPECT_TRUE(player.agreesWithServer());

    player.openBuildMode();
    player.unplug();
    // Time for the client to notice that the line is gone before it orders.
    player.wait(1s);
    player.order(2);
    EXPECT_TRUE(player.sees("Connection Interrupted"));
}

TEST(Building, an_answer_that_is_lost_before_its_line_is_missed_once) {
    Builder player;
    player.openBuildMode();
    player.server().mishap("addCityBuildings", {Mishap::drop});
    player.build(1);
    player.tap("Continue"); // after "Connection Interrupted"
    // The player has already been told of the lost answer, so the broken line must not bring the
    // same message again.
    player.server().disconnectEverybody();
    player.wait(1s);
    EXPECT_FALSE(player.sees("Connection Interrupted"));
    player.until([&] { return player.stars() == 1; }, 30s);
}

TEST(Building, an_answer_that_is_cut_off_costs_once) {
    Builder player({.cash = 1000});
    player.openBuildMode();
    player.server().mishap("addCityBuildings", {Mishap::cut});
    player.choose(1);
    // Remembered before the first tap, as here() could find no button for the second one.
    const Point button = player.here(art::cityBuild["req_buildup"])->bounds().middle();
    player.tap(button);
    player.tap(button);
    player.until([&] { return player.stars() == 1 && !player.waiting(); }, 40s);
    // Two taps and a cut answer, but one order: 1000 less 500 leaves 500, so it was paid once.
    EXPECT_EQ(player.asked("addCityBuildings"), 1);
    EXPECT_EQ(::player().getCash(), 500);
    EXPECT_TRUE(player.agreesWithServer());
}

TEST(Building, comes_between_a_round_and_the_next_cards) {
    // Three buildings stand, so 4 and 5 complete the city.
    Builder player({.built = 123});
    player.playUntilBuildMode();
    player.tap(topMenu().cityCash().view->bounds().middle());
    player.wait(1s);
    player.tap(art::shop["Close_up"]);
    player.wait(1s);
    player.build(4);
    // Even the last building, whose answer is lost, must be counted before the player goes on.
    player.server().mishap("addCityBuildings", {Mishap::drop});
    player.build(5);
    player.until([&] { return player.stars() == 5; }, 30s);
    EXPECT_FALSE(player.sees("Card Selection"));
    player.tap("Back to cities");
    // Having come from a round, the way back leads to the next cards, not to the lobby. The lobby
    // comes when these are closed.
    player.until("Card Selection", 3s);
    // Long enough for a hint that was still due to show itself.
    player.wait(5s);
    EXPECT_FALSE(player.sees(art::cityBuild["tipsframe"])) << "no hint follows the player out";
    EXPECT_TRUE(player.agreesWithServer());

    player.tap(art::cardSelection["Close_up"]);
    player.wait(1s);
    EXPECT_TRUE(player.sees(art::mainmenu["playup"]));
    EXPECT_TRUE(player.sees(art::cityBuild["claim_up"]));
}

// Opening the information puts the popup away for good: it must not return when the information
// closes, and building must still work afterwards.
TEST(Building, the_info_button_closes_the_popup_and_wexley_begins_anew) {
    Builder player;
    player.openBuildMode();
    player.choose(3);
    player.tap(art::cityBuild["infoup"]);
    player.wait(300ms);
    player.tap("Go Play");
    player.wait(300ms);
    EXPECT_FALSE(player.sees("Requirement"));
    EXPECT_TRUE(player.sees("icon"));
    player.build(3);
    EXPECT_EQ(player.stars(), 1);
}

TEST(Building, every_second_return_leads_through_an_ad) {
    Builder player;
    ::player().setIntersAdsData({{"btc", 2}, {"btcLvl", 1}});
    player.loadAds();
    for (const bool ad : {false, true}) {
        player.openBuildMode();
        const Point back = player.where("Back to cities").middle();
        player.tap(back);
        // A double tap is one return. If it counted as two, the ad would come on the first visit
        // already.
        player.tap(back);
        player.wait(1s);
        // An assertion that ends the test, since what follows has no ad to close otherwise.
        ASSERT_EQ(player.sees("Advertisement"), ad);
    }
    player.until("CLOSE");
    player.tap("CLOSE");
    // The ad is followed by an offer to remove ads, and only closing that one lets the lobby in.
    player.until("REMOVE ADS!");
    player.wait(500ms);
    EXPECT_FALSE(player.sees(art::mainmenu["playup"])) << "the lobby waits";
    player.tap(art::purchase_popups["closeup"]);
    player.wait(1s);
    EXPECT_TRUE(player.sees(art::mainmenu["playup"]));
    EXPECT_FALSE(player.waiting());
}

TEST(Building, the_lobby_is_loaded_anew_under_it) {
    Builder player;
    int building = 0;
    // Each moment gets the next building, so after the reload the number of stars equals the
    // number of orders so far: 1, 2, 3, 4.
    for (const Millis moment : {0ms, 1000ms, 3000ms, 4200ms}) { // asked for, rising, rewarded, counted
        player.openBuildMode();
        player.order(++building);
        player.wait(moment);
        // Loads the lobby anew in the middle of the order, without restarting the game as
        // comeBack() does.
        config.ui.loadingScene(true);
        player.wait(100ms);
        player.toLobby();
        player.wait(5s);
        EXPECT_EQ(player.stars(), building);
        EXPECT_FALSE(player.waiting());
        EXPECT_TRUE(player.agreesWithServer()) << building;
    }
}

TEST(Building, popups_stay_on_every_screen) {
    // A narrow screen of 4:3 and a wide one of 21:9.
    for (const auto& [width, height] : {std::pair{1600, 1200}, {2520, 1080}}) {
        Builder player({.player = {.width = width, .height = height}});
        player.openBuildMode();
        const Box aboveTheBanner{0, 0, screen().width, screen().height - 100};
        for (int building = 1; building <= 5; ++building) {
            player.choose(building);
            const Box popup = player.here(art::cityBuild["requirement_base"])->bounds();
            EXPECT_GT(popup.width(), 300) << width << " " << building;
            // The part shared with the free area equals the popup only if the popup lies wholly
            // inside it.
            EXPECT_EQ(popup.shared(aboveTheBanner), popup) << width << " " << building;
            // Beside the popup, to close it before the next building is chosen.
            player.tap(Point{screen().width - 20, 300});
            player.wait(200ms);
        }
    }
}
