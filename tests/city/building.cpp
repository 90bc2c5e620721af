// Build mode: buildings rise, are too dear, or their answer goes astray.
#include "game/lobby/main_menu_scene.h"
#include "game/top_bar/top_menu.h"
#include "tests/city/builder.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using server::Mishap;
using testing::ElementsAre;
using testing::IsEmpty;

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
    }
    EXPECT_EQ(player.builtOnServer(), 31425);
    EXPECT_EQ(::player().getBalances(), (Amounts{.tokens = 55, .cash = 500, .powerUps = 21}));
    EXPECT_EQ(::player().getCollections(1), 1);
    EXPECT_EQ(player.stars(), 5);
    EXPECT_THAT(player.dark(), IsEmpty());
    EXPECT_TRUE(player.sees("to claim your rewards"));
    EXPECT_THAT(player.events("building_complete", "bId"), ElementsAre("3", "1", "4", "2", "5"));

    player.tap("Back to cities");
    player.wait(1s);
    EXPECT_TRUE(player.sees(art::mainmenu["playup"]));
    EXPECT_TRUE(player.sees(art::cityBuild["claim_up"]));
    EXPECT_FALSE(player.sees("to claim your rewards"));
    EXPECT_FALSE(topMenu().cityCash().view);
}

TEST(Building, wexley_says_what_is_lacking) {
    Builder player;
    player.openBuildMode();
    struct Case {
        int cash, items;
        std::string hint;
        bool buildable = false;
    };
    for (const auto& [cash, items, hint, buildable] : {Case{499, 1, "You are out of"}, Case{500, 0, "You Don’t have enough"},
                                                       Case{0, 0, "You Don’t have enough"}, Case{500, 1, "Click", true}}) {
        SCOPED_TRACE(fmt::format("{} cash, {} items", cash, items));
        ::player().setCash(cash);
        ::player().setCollections(1, items);
        player.choose(1);
        EXPECT_EQ(player.all(hint).size(), 1);
        EXPECT_EQ(player.sees(art::cityBuild["req_buildup_grey"]), !buildable);
        if (!buildable) player.tap(art::cityBuild["req_buildup_grey"]);
        player.tap(Point{1700, 600}); // beside the popup
        player.wait(300ms);
        EXPECT_FALSE(player.sees("Requirement"));
        EXPECT_TRUE(player.sees("icon"));
    }
    EXPECT_EQ(player.asked("addCityBuildings"), 0);

    ::player().setCash(0);
    player.choose(1);
    ::player().setCash(500); // from the shop
    player.wait(200ms);
    EXPECT_FALSE(player.sees(art::cityBuild["req_buildup_grey"]));
}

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
    player.openBuildMode();
    lookAt(1);
    EXPECT_EQ(player.offersAsked("city_building_nocash"), 1);
}

TEST(Building, a_finger_that_rests_on_build_opens_nothing) {
    Builder player;
    player.engine->press(player.here(art::cityBuild["build_up"])->bounds().middle());
    player.wait(1100ms);
    player.engine->lift();
    player.wait(1s);
    EXPECT_FALSE(player.inBuildMode());
    EXPECT_THAT(player.events("buildBtn_mainMenu", "collPerCity"), ElementsAre("20"));
}

TEST(Building, answers_that_go_astray) {
    Builder player;
    player.openBuildMode();

    player.server().mishap("addCityBuildings", {Mishap::refuse, {{"isError", true}}});
    player.build(1);
    EXPECT_TRUE(player.sees("Requirement"));
    EXPECT_EQ(player.stars(), 0);

    player.server().mishap("addCityBuildings", {.kind = Mishap::delay, .seconds = 13});
    player.build(1);
    EXPECT_EQ(player.stars(), 0) << "the waiting has ended without it";
    player.wait(4s);
    EXPECT_EQ(player.stars(), 1);
    EXPECT_THAT(player.dark(), ElementsAre(2, 3, 4, 5));
    EXPECT_FALSE(player.sees("Requirement"));
    EXPECT_TRUE(player.agreesWithServer());

    player.server().mishap("addCityBuildings", {Mishap::drop});
    player.build(5);
    player.until([&] { return player.stars() == 2; }, 30s); // the lobby asks what has become of it
    EXPECT_TRUE(player.agreesWithServer());

    player.order(3); // and the game ends while it rises
    player.wait(1s);
    player.comeBack();
    EXPECT_THAT(player.dark(), ElementsAre(2, 4));
    EXPECT_TRUE(player.agreesWithServer());

    player.openBuildMode();
    player.unplug();
    player.wait(1s);
    player.order(2);
    EXPECT_TRUE(player.sees("Connection Interrupted"));
}

TEST(Building, comes_between_a_round_and_the_next_cards) {
    Builder player;
    auto& lobby = *dynamic_cast<MainMenuScene*>(player.engine->scenes.scene(MainMenuScene::name))->mainMenuUI;
    const auto loop = lobby.play.handleButtonEvent(lobby.playBtn);
    player.until("Card Selection");
    player.wait(2s);
    player.tap(art::cardSelection["Close_up"]);
    player.wait(1s);
    lobby.hideLobbyForRound();
    loop({});
    player.until([&] { return player.inBuildMode(); }, 2s);
    player.build(1);
    EXPECT_FALSE(player.sees("Card Selection"));
    player.tap("Back to cities");
    player.until("Card Selection", 3s);
    EXPECT_FALSE(player.sees("more buildings"));
    player.wait(5s);
    EXPECT_FALSE(player.sees(art::cityBuild["tipsframe"])) << "no hint follows the player out";
    EXPECT_TRUE(player.agreesWithServer());
}

TEST(Building, popups_stay_on_every_screen) {
    for (const auto& [width, height] : {std::pair{1600, 1200}, {2520, 1080}}) {
        Builder player({.player = {.width = width, .height = height}});
        player.openBuildMode();
        const Box aboveTheBanner{0, 0, screen().width, screen().height - 100};
        for (int building = 1; building <= 5; ++building) {
            player.choose(building);
            const Box popup = player.here(art::cityBuild["requirement_base"])->bounds();
            EXPECT_GT(popup.width(), 300) << width << " " << building;
            EXPECT_EQ(popup.shared(aboveTheBanner), popup) << width << " " << building;
            player.tap(Point{screen().width - 20, 300});
            player.wait(200ms);
        }
    }
}
