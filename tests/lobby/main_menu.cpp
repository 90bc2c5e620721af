// The lobby between the rounds: PLAY and the way back, the cities, and what the bar offers.
#include "base/files.h"
#include "base/preferences.h"
#include "engine/phone/local.h"
#include "game/connection/connection.h"
#include "game/kit/reconnect_ui.h"
#include "game/kit/texture_manager.h"
#include "game/loading/loading_scene.h"
#include "game/lobby/errands.h"
#include "game/lobby/main_menu_scene.h"
#include "game/shell/config.h"
#include "game/shell/translations.h"
#include "game/state/player.h"
#include "game/top_bar/top_menu.h"
#include "tests/support/analytics.h"
#include "tests/support/player.h"
#include "tests/support/quiet_engine.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::Not;

namespace {
// GoogleTest builds a new fixture for each test, so each begins with a player of its own. Tests
// act through player as a finger would, and use state() and lobby() to set up directly what would
// otherwise take many rounds.
class Lobby : public testing::Test {
protected:
    void arrive() {
        player.toLobby();
        player.wait(3s);
    }
    // Looks the scene up at each call, since some tests remove it or restart the game in between.
    // Don't keep the reference across either, and call this only while the scene exists, because
    // the cast's result is dereferenced at once.
    MainMenuUI& lobby() { return *dynamic_cast<MainMenuScene*>(player.engine->scenes.scene(MainMenuScene::name))->mainMenuUI; }
    // The leading colons reach the game's global player(), which the member of the same name hides
    // here.
    SetGetClass& state() { return ::player(); }
    void seesPlay() {
        player.until([&] { return player.sees(art::mainmenu["playup"]); });
    }
    Player player;
};
} // namespace

// Goes round twice, so that anything the way back leaves behind shows at the second PLAY. The flag
// of being in a game has to rise and fall with each visit.
TEST_F(Lobby, play_leads_to_the_cards_and_back) {
    arrive();
    for (int visit = 0; visit < 2; ++visit) {
        player.tap("PLAY");
        player.until("Card Selection");
        EXPECT_FALSE(player.sees(art::mainmenu["playup"]));
        EXPECT_TRUE(state().getInGame());
        player.wait(2s);
        player.tap(art::cardSelection["Close_up"]);
        seesPlay();
        EXPECT_FALSE(state().getInGame());
    }
    EXPECT_THAT(logged("button_playBtn", "cityname"), ElementsAre("London", "London"));
}

TEST_F(Lobby, play_without_a_connection_gives_up_after_ten_tries) {
    arrive();
    player.unplug();
    player.wait(100ms);
    // Calling the handler instead of tapping PLAY hands the test the function to which the game
    // reports how a round ended, so that steps can be played without a round.
    const auto loop = lobby().play.handleButtonEvent(lobby().playBtn);
    // Nothing may be said for the first nine seconds; the message then has five more to come. A
    // shorter row of tries fails the first check, a much longer one the second.
    player.wait(9s);
    EXPECT_FALSE(player.sees("Connection Interrupted"));
    player.until("Connection Interrupted", 5s);
    EXPECT_TRUE(lobby().playBtn->isEnabled());

    lobby().hideLobbyForRound(); // which ends without a connection, too
    // With the line still down the next round can't begin, so the lobby that was hidden for it has
    // to be put back.
    loop({PlayStep::nextRound});
    player.wait(1s);
    EXPECT_TRUE(lobby().isInPlainView(*lobby().mainMenuGroup)) << "behind what it says";
}

TEST_F(Lobby, what_is_said_of_the_line_makes_way_for_what_the_player_opens) {
    arrive();
    // Puts the message up by hand while the line is in fact there, so PLAY can go through and the
    // test sees whether the message is taken away.
    reconnectUI().create(true);
    player.wait(1s);
    player.tap("PLAY");
    player.until("Card Selection");
    player.wait(1s);
    EXPECT_FALSE(player.sees("Connection Interrupted"));
}

TEST_F(Lobby, opens_one_window_for_two_taps_in_the_same_moment) {
    arrive();
    const auto icon = player.where("POTION\nLAB").middle();
    // No engine step runs between the two taps, so the second arrives before a window can have
    // been drawn over the icon. The place is looked up beforehand for the same reason.
    for (int tap = 0; tap < 2; ++tap) player.engine->press(icon), player.engine->lift();
    player.wait(2s);
    EXPECT_EQ(player.all("COMBINE").size(), 1u);
}

TEST_F(Lobby, whoever_waits_sees_it) {
    arrive();
    // The answer to joinRoom comes after three seconds. At two the player is still waiting, so the
    // ring and the words must be there; the countdown can begin only with the answer.
    player.server().mishap("joinRoom", {.kind = server::Mishap::delay, .seconds = 3});
    const auto loop = lobby().play.handleButtonEvent(lobby().playBtn);
    player.wait(2s);
    EXPECT_TRUE(player.seesRing()) << "over the cards";
    EXPECT_TRUE(player.sees("Joining room")) << "and no countdown yet";
    player.until("Seconds");
    player.wait(100ms);
    EXPECT_FALSE(player.seesRing());
    player.tap(art::cardSelection["Close_up"]);

    // Enough cash and items make a building due, so the next step leads to build mode, with its
    // way back to the cities, instead of to more cards.
    state().setCash(1'000'000);
    state().setCollections(1, 50);
    lobby().hideLobbyForRound();
    loop({PlayStep::nextRound});
    player.until("Back to cities");
    player.wait(1s);
    player.unplug();
    player.tap("Back to cities");
    player.wait(3s);
    EXPECT_TRUE(player.seesRing()) << "in the lobby, without a line";
}

// Plays the steps that can follow a round one after another on the same lobby. Their order
// matters: the cities opened, the cash and the tutorial's progress carry over from one to the
// next.
TEST_F(Lobby, what_follows_a_round) {
    arrive();
    player.loadAds();
    bool adCame = false;
    const auto closeAd = [&] {
        // The assignment inside the condition is meant: adCame tells of the latest call alone, and
        // CLOSE is tapped just when there is an ad to close.
        if ((adCame = player.sees("Advertisement"))) player.tap("CLOSE");
    };
    const auto loop = lobby().play.handleButtonEvent(lobby().playBtn);
    player.wait(1s);
    EXPECT_FALSE(player.sees("Card Selection")) << "before the ad is over";
    closeAd();
    EXPECT_TRUE(adCame);
    player.until("Seconds");

    // Reports one step to the lobby and returns whether PLAY is in sight two seconds later. True
    // means that the player is back in the lobby, false that cards or build mode have taken its
    // place.
    const auto after = [&](PlayStep step) {
        player.engine->preferences->set("uninvited", nullptr); // an ad may come again
        loop(step);
        closeAd();
        player.wait(2s);
        return player.sees(art::mainmenu["playup"]);
    };
    state().setUnLockedCities(3);
    // The account on the server gets the same number of cities as the state, so that the two don't
    // contradict each other.
    player.account().profile()["cities"] = 3;
    EXPECT_TRUE(after({PlayStep::staysInCity})) << "the player stays in the city";
    EXPECT_TRUE(adCame);
    EXPECT_EQ(state().getActiveCity(), 1);

    EXPECT_TRUE(after({PlayStep::newCity})) << "the player has chosen the new city";
    EXPECT_TRUE(adCame);
    EXPECT_EQ(state().getActiveCity(), 3);

    engine().preferences->set("cityTutorial", {{"firstOpen", true}});
    EXPECT_FALSE(after({PlayStep::nextRound})) << "the next cards";
    EXPECT_TRUE(adCame);
    EXPECT_TRUE(player.sees("Card Selection"));

    state().setCash(1'000'000);
    state().setCollections(3, 50);
    // Stops the test here if no building is due, since the checks below would then say nothing
    // about building.
    ASSERT_TRUE(PlayFlow::calculateBuildReq());
    EXPECT_TRUE(after({PlayStep::nextRound}));
    EXPECT_TRUE(player.sees("Cool! You have enough")) << "Wexley shows the first building";
    EXPECT_FALSE(adCame);

    // The first time the lobby came up for Wexley's words; this second time the same step goes
    // straight into build mode.
    after({PlayStep::nextRound});
    EXPECT_FALSE(adCame) << "building comes in its place";
    EXPECT_TRUE(player.sees("Back to cities"));
    EXPECT_FALSE(player.sees("button to start building")) << "build mode ends his dialogue";
}

TEST_F(Lobby, that_goes_behind_an_ad_leaves_no_shade) {
    arrive();
    player.loadAds();
    player.tap("PLAY");
    player.until("Advertisement");
    // The other scene opens while the ad still covers the lobby, so the lobby is gone by the time
    // CLOSE reports back. Whatever was laid over the stage for the ad must go all the same.
    openLoadingScene(true); // as when another device signs in to this account
    player.wait(1s);
    player.tap("CLOSE");
    player.toLobby();
    player.wait(1s);
    // Looks at the stage's direct children, where a shade left behind would outlive the scenes.
    for (size_t i = 0; i < stage().count(); ++i) EXPECT_FALSE(stage().child(i).as<Shape>());
}

TEST_F(Lobby, building_is_due_when_one_building_can_be_paid) {
    arrive();
    struct Case {
        int cash, items;
        Record progress;
        bool due;
    };
    // The price of the first building in the first city. The cases start from it, so they hold
    // when the prices change.
    const int cash = *state().getBuildingReqsCash(1, 1), items = *state().getBuildingReqsCollection(1, 1);
    // Having exactly the price is enough, and one less of either cash or items is not. Progress 0
    // and 1 leave something to build, 15 and -1 don't. The field is a Record because -1 may come
    // as a number or as text, and both must count alike.
    for (const auto& [money, collected, progress, due] :
         {Case{cash, items, 0, true}, Case{cash, items, 1, true}, Case{cash, items, 15, false}, Case{cash - 1, items, 0, false},
          Case{cash, items - 1, 0, false}, Case{cash, items, -1, false}, Case{cash, items, "-1", false}}) {
        state().setCash(money);
        state().setCollections(1, collected);
        state().setCityBuildingData(Record::array({progress}));
        EXPECT_EQ(PlayFlow::calculateBuildReq(), due) << money << " " << collected << " " << progress;
    }
}

TEST_F(Lobby, the_list_leads_to_any_city) {
    arrive();
    player.tap("CITIES");
    player.wait(500ms);
    player.tap("Rio");
    // Rio is city 3. The second tap comes without a wait and must not redirect the journey, so the
    // checks below expect 3 and not Berlin.
    player.tap("Berlin"); // the clouds are closing already
    player.wait(6s);
    EXPECT_EQ(state().getActiveCity(), 3);
    EXPECT_EQ(lobby().scrollObj->currentCity, 3);
    EXPECT_TRUE(player.sees("Unlocks at level"));

    // Rio isn't open to a new player, so PLAY first moves back to city 1. The active city has
    // changed as soon as the tap returns.
    player.tap("PLAY"); // only open cities have rounds
    EXPECT_EQ(state().getActiveCity(), 1);
    player.until("Card Selection");
}

TEST_F(Lobby, a_city_whose_level_is_reached_opens_after_the_next_round) {
    arrive();
    state().setUnLockedCities(2);
    state().setCurrentLevel(7); // a round opens one city, however many levels it brings
    // The lobby doesn't follow these setters by itself; restoreLobby() draws it anew from the
    // state.
    lobby().restoreLobby();
    player.tap("CITIES");
    player.wait(500ms);
    // Two cities are open and level 7 would allow more, but they come one at a time: city 3 in 1
    // round, city 4 in 2. The words must follow the number, round or rounds.
    EXPECT_TRUE(player.sees("In 1") && player.sees("round"));
    EXPECT_TRUE(player.sees("In 2") && player.sees("rounds"));
    player.tap("Rio");
    player.wait(6s);
    EXPECT_TRUE(player.sees("Opens after the next round"));
    EXPECT_TRUE(player.sees("Opens after 2 more rounds")) << "Berlin, beside it";
}

TEST_F(Lobby, a_language_may_say_the_number_of_rounds_last) {
    arrive();
    TemporaryFolder texts;
    // Works on a copy of the texts, so the packs that other tests read stay as they are.
    copy(engine().files->packs / "data" / "texts", texts.path, std::filesystem::copy_options::recursive);
    auto table = readFile(texts.path / "lobby.tsv").value();
    const std::string usual = "In {rounds} round|In {rounds} rounds";
    // The usual entry holds two forms parted by a bar, for one and for several; the new one has a
    // single form with the number at its end. If the phrase is no longer in the table, replace()
    // throws and the test fails instead of checking the usual text.
    writeFile(texts.path / "lobby.tsv", table.replace(table.find(usual), usual.size(), "Rounds: {rounds}"));
    const auto before = std::exchange(config.classes.translations, std::make_shared<Translations>(texts.path));
    state().setUnLockedCities(2);
    state().setCurrentLevel(7);
    lobby().restoreLobby();
    player.tap("CITIES");
    player.wait(500ms);
    EXPECT_TRUE(player.sees("Rounds: ") && player.sees("2"));
    // config outlives this test, so the usual texts have to be put back for those that follow.
    config.classes.translations = before;
}

TEST_F(Lobby, the_list_comes_back_over_the_top_bar_and_under_an_open_window) {
    arrive();
    // Kept from the closed list, as the place to tap later, whatever lies over it then.
    const Point tab = player.where("CITIES").middle();
    player.tap("PLAY");
    player.until("Seconds");
    player.tap("MENU");
    player.wait(500ms);
    player.tap("Profile");
    player.wait(1s);
    // The push ends the round while the profile is still open over it, so the lobby comes back
    // beneath a window.
    player.server().push(player.account().uid(), {{"gameCrash", true}});
    seesPlay();
    player.tap(tab);
    player.wait(500ms);
    // The profile takes the tap, so the list hasn't moved.
    EXPECT_EQ(player.where("CITIES").middle(), tab);

    topMenu().closeProfile();
    player.tap(tab);
    player.wait(500ms);
    // With the window closed the same tap works, and the open list carries its tab to the left.
    EXPECT_LT(player.where("CITIES").middle().x, tab.x);
    // The list now covers the bar's boost counter, so a tap there must not reach the shop beneath.
    player.tap(topMenu().boostPlace());
    player.wait(500ms);
    EXPECT_NE(state().getScreen(), "shop");
}

TEST_F(Lobby, the_next_visit_begins_in_an_open_city) {
    arrive();
    // A new player hasn't opened city 12. Such a value must not survive a restart, or the visit
    // would begin in a city without rounds.
    state().setActiveCity(12);
    player.restart();
    arrive();
    EXPECT_EQ(state().getActiveCity(), 1);
}

TEST_F(Lobby, a_swipe_moves_by_one_city) {
    arrive();
    // Presses, moves and lifts with a step after each of the first two, so that the engine sees a
    // finger moving and not a jump. A negative way is a swipe to the left, towards higher cities.
    // Returns the city on which the lobby has come to rest.
    const auto swipe = [&](float way) {
        player.engine->press({960, 400});
        player.engine->step();
        player.engine->moveFinger({960 + way, 400});
        player.engine->step();
        player.engine->lift();
        player.wait(1s);
        return lobby().scrollObj->currentCity;
    };
    // The way has to be longer than 100: -100 stays in city 1, while -101 goes on to city 2.
    // Beyond that the length doesn't matter, as -500 also moves by one.
    EXPECT_EQ(swipe(-100), 1) << "too short";
    EXPECT_EQ(swipe(-101), 2);
    EXPECT_EQ(swipe(-500), 3);
    EXPECT_EQ(swipe(300), 2);
    EXPECT_EQ(swipe(300), 1);
    EXPECT_EQ(swipe(300), 1) << "there is no other";
    EXPECT_EQ(state().getActiveCity(), 1);
    // The log names the city arrived at, 2 and then 3. The swipe that was too short left no entry.
    EXPECT_THAT(logged("action_swapRight", "cityname"), ElementsAre("Miami", "Rio"));
    // While the scroller is locked even a long swipe must leave it where it is.
    lobby().scrollObj->isLockedFunction(true);
    EXPECT_EQ(swipe(-500), 1);
}

TEST_F(Lobby, arrows_lead_to_the_neighbours) {
    arrive();
    // Taps by place, not by picture: the arrows lie 120 from either edge, at seven tenths of the
    // height.
    const auto tapArrow = [&](float x) {
        player.tap(Point{x, screen().height * 0.7f});
        player.wait(1s);
        return lobby().scrollObj->currentCity;
    };
    const float right = screen().width - 120, left = 120;
    EXPECT_EQ(tapArrow(left), 1) << "there is none";
    EXPECT_EQ(tapArrow(right), 2);
    EXPECT_EQ(tapArrow(right), 3);
    EXPECT_EQ(tapArrow(left), 2);
    EXPECT_EQ(state().getActiveCity(), 2);
    // The page is on its way from city 2 to 3 when PLAY comes. Neither is open, so the round has
    // to be in city 1, and the turning page must not overrule that.
    player.tap(Point{right, screen().height * 0.7f});
    player.tap("PLAY"); // while the page turns
    player.until("Card Selection");
    EXPECT_EQ(state().getActiveCity(), 1) << "the only open one";
}

TEST_F(Lobby, a_newly_opened_city_has_its_name_in_the_list) {
    arrive();
    // A closed city shows the level to reach in place of its name. Opening one must take away
    // exactly one such line.
    const auto locked = player.all("Reach").size();
    state().setUnLockedCities(2);
    lobby().restoreLobby();
    EXPECT_EQ(player.all("Reach").size(), locked - 1) << "without the level that it takes";
}

TEST_F(Lobby, new_looks_are_introduced_over_all_of_it) {
    arrive();
    state().setSHOWAvatar(0);
    state().setAvatarCounter(1);
    topMenu().openParticularShop("token", [] {});
    topMenu().updateData();
    player.wait(4s);
    player.tap(art::shop["Close_up"]);
    player.until("There are new looks for you", 3s);
    const Box tab = player.where("CITIES");
    player.tap(tab.middle());
    // The introduction has just appeared and must hold back taps on the lobby. Three seconds later
    // the same tap has to get through, so the veil may not stay.
    player.wait(200ms);
    EXPECT_EQ(player.where("CITIES"), tab) << "it lies under the veil";
    player.wait(3s);
    player.tap(tab.middle());
    player.wait(200ms);
    EXPECT_NE(player.where("CITIES"), tab);
}

TEST_F(Lobby, guests_may_sign_in) {
    arrive();
    player.tap("LOGIN");
    player.until("Brag to your friends");
    player.wait(300ms);
    player.tap(art::loginBonus["closeup"]);
    EXPECT_FALSE(player.sees("Brag to your friends"));
    player.tap("LOGIN");
    player.until("Brag to your friends");
    // Clearing the lobby must take the offer along, though the player hasn't closed it.
    lobby().clear();
    EXPECT_FALSE(player.sees("Brag to your friends")) << "it goes with the lobby";
}

TEST_F(Lobby, guests_may_sign_in_as_soon_as_the_line_is_back) {
    arrive();
    player.unplug();
    player.until([] { return !connection().isConnected(); });
    // Removing the scene and going to it again builds the lobby while there is no connection,
    // which is the case to test; the one already standing was built with a connection.
    player.engine->scenes.remove(MainMenuScene::name);
    player.engine->scenes.go(MainMenuScene::name);
    seesPlay();
    player.wait(3s);
    EXPECT_FALSE(player.sees("LOGIN"));
    player.plug();
    player.until("LOGIN");
    // Losing the line again doesn't take back a button that has once appeared.
    player.unplug();
    player.wait(3s);
    EXPECT_TRUE(player.sees("LOGIN"));
}

TEST_F(Lobby, the_name_dialog_takes_the_place_of_the_sign_in_offer) {
    arrive();
    player.tap("LOGIN");
    player.until("Brag to your friends");
    player.wait(300ms);
    // Settles beforehand what the phone's sign-in will answer, since the tap below asks it.
    local<LocalSignIn>(player.engine->phone->signIn).answer = LocalSignIn::first;
    player.tap("LOGIN WITH GOOGLE");
    player.until("Choose Your Username");
    EXPECT_FALSE(player.sees("Brag to your friends"));
    player.wait(300ms);
    player.type("Anna_1");
    player.tap("OKAY");
    player.until([&] { return player.engine->scenes.current() == "loadingScene"; });
}

TEST_F(Lobby, the_first_visit_of_a_day_names_tested_players) {
    arrive();
    state().setABTesting(true);
    state().setUserType("payer");
    // Makes the next entry the first of a day. The arrival has logged one already, with both
    // fields empty; of the two calls below, the first names the active user and the second
    // doesn't, while the user's type stands in both.
    engine().preferences->set("newDayId", nullptr);
    logLobby();
    logLobby();
    EXPECT_THAT(logged("scene_MainMenuScene", "activeUser"), ElementsAre("", "payer", ""));
    EXPECT_THAT(logged("scene_MainMenuScene", "userType"), ElementsAre("", "payer", "payer"));
}

TEST_F(Lobby, the_server_confirms_the_push_token_once) {
    arrive();
    // The preference becomes 1 when the server has confirmed the token. While it stands,
    // registerPushToken() sends nothing.
    player.until([&] { return engine().preferences->get("tokenPref") == 1; });
    EXPECT_EQ(player.account().own()["pushToken"], config.token);
    const auto asked = [&] {
        return std::count(player.server().log.begin(), player.server().log.end(), "updateNotificationToken");
    };
    const auto before = asked();
    registerPushToken();
    player.wait(1s);
    EXPECT_EQ(asked(), before);

    engine().preferences->set("tokenPref", nullptr); // as if it had never got through
    registerPushToken();
    player.until([&] { return engine().preferences->get("tokenPref") == 1; });
    EXPECT_EQ(asked(), before + 1);
}

TEST_F(Lobby, the_tournament_opens_with_level_two) {
    // Counts entries over the whole test, so each tap that opens the tournament adds one: 0 at
    // level 1, then 1, then 2.
    const auto opened = [&] { return logged("Daily_Tour_btn_mainMenu", "dayId").size(); };
    arrive();
    EXPECT_TRUE(player.sees("REACH LEVEL 2"));
    player.tap("TOURNAMENT");
    EXPECT_EQ(opened(), 0);

    state().setCurrentLevel(2);
    // Marks the tournament as not yet introduced, so that reaching level 2 brings the
    // announcement.
    state().setSHOWDailyTour(0);
    lobby().restoreLobby();
    EXPECT_TRUE(player.sees("You unlocked the Daily Tournament."));
    EXPECT_FALSE(player.sees("REACH LEVEL 2"));
    player.tap("TOURNAMENT");
    EXPECT_EQ(opened(), 1);
    EXPECT_FALSE(player.sees("You unlocked the Daily Tournament."));
    player.until("Play Game");
    player.wait(300ms);
    player.tap(art::dailyTour["closeup"]);
    lobby().restoreLobby();
    player.wait(1s);
    EXPECT_FALSE(player.sees("You unlocked the Daily Tournament.")) << "it shows once";
    player.tap("TOURNAMENT");
    EXPECT_EQ(opened(), 2);
}

TEST_F(Lobby, badges_tell_what_waits) {
    player.toLobby();
    // Set between arriving and the wait, which is why this test doesn't use arrive().
    state().setSHOWDailyChallenge(1);
    player.wait(3s);
    state().setnotClaimedDailyChest(1, 1);
    state().setnotClaimedDailyChest(2, 1);
    state().setnotClaimedDailyChest(3, 2); // taken
    // Two daily chests and this weekly one wait, which makes the badge's 3. The daily chest with
    // the value 2 doesn't count, and the 1 belongs to the cities.
    state().getNotClaimedWeeklyChest()[4] = 1;
    state().setCityCounter(1);
    lobby().restoreLobby();
    EXPECT_THAT(player.texts(), AllOf(Contains("3"), Contains("1")));
    player.tap("CHALLENGE");
    EXPECT_EQ(logged("button_dailyChallengeIcon", "dayId").size(), 1);
    EXPECT_TRUE(player.sees("DAILY TASK"));
    EXPECT_THAT(player.texts(), Not(Contains("3"))) << "the player is looking at them";
    // One daily chest fewer leaves one daily and one weekly, hence the 2 once the window is
    // closed.
    state().setnotClaimedDailyChest(1, 0);
    player.wait(300ms);
    player.tap(art::dailyQuest["closeup"]);
    player.wait(100ms);
    EXPECT_THAT(player.texts(), Contains("2")) << "what is left";
    player.tap("CITIES");
    EXPECT_EQ(state().getCityCounter(), 0);
}

TEST_F(Lobby, a_new_day_begins_a_new_challenge) {
    arrive();
    state().setUserBingoDC(4);
    // A restart within the same day must keep the 4 bingos; only the one after the server's day
    // has ended may clear them.
    player.restart();
    arrive();
    EXPECT_EQ(state().getUserBingoDC(), 4);
    player.server().endDay();
    player.restart();
    arrive();
    EXPECT_EQ(state().getUserBingoDC(), 0);
    EXPECT_EQ(state().getTotalBingoDC(), 5);
}

TEST_F(Lobby, timers_are_the_servers_after_a_pause) {
    arrive();
    player.engine->suspend();
    player.engine->resume(1h);
    // Left to itself this timer could only run down from 5. Seeing more than 60 proves that the
    // server's value has replaced it.
    state().setDailyTourTimer(5);
    player.until([&] { return state().getDailyTourTimer() > 60; });
}

TEST_F(Lobby, remote_values_name_the_puzzles_and_the_challenge) {
    // Set before the player arrives, so that the values are there when the game first asks for
    // them.
    player.server().remoteConfig.update({{"puzzleIds", {"puzzle3", "puzzle1"}}, {"totalBingos", {{"totalBingos", 9}}}});
    arrive();
    EXPECT_EQ(state().getPuzzleImageName(), Record::array({"puzzle3", "puzzle1"}));
    EXPECT_EQ(state().getTotalBingoDC(), 9);
}

TEST_F(Lobby, only_a_vip_asks_for_the_daily_power_ups) {
    arrive();
    for (const bool vip : {false, true}) {
        state().setVIP(vip);
        topMenu().cbBtnVIPandMainMenu();
        player.wait(500ms);
        // The count runs over both passes: still 0 after the first, and 1 after the second.
        EXPECT_EQ(player.asked("premiumRewardPowerUp"), vip ? 1 : 0);
    }
}
