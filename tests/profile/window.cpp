// The profile window: its ways in and out, its badges, and the tabs that only tell.
#include "game/kit/name_resolver.h"
#include "tests/profile/dresser.h"
#include "tests/round/seat.h"
#include "tests/support/analytics.h"

#include <gtest/gtest.h>

// Plays through the screen to check how the profile window opens, what its tabs tell, and how it
// closes, by the player's hand or because a round ends behind it. Most checks look for texts and
// pictures that belong to one tab, so "Total Bingos" stands for the statistics and "MENU" for the
// screen behind the window. Taps are followed by short waits, since menus and pages need time to
// move. Several tests speed up the server's pace to bring a round to its end while the window is
// open.
TEST(ProfileWindow, opens_on_the_statistics_from_everywhere_and_tells_of_it_once) {
    Dresser player;
    const auto bySideMenu = [&](const Frame& picture) {
        player.tap("MENU");
        player.wait(500ms);
        player.tap(picture);
    };
    const std::function<void()> ways[]{
        [&] { player.tap(art::mainmenu["profilepic1"]); },  [&] { player.tap(art::mainmenu["profileprogressbase1"]); },
        [&] { bySideMenu(art::slidemenu["profileup"]); },   [&] { bySideMenu(art::slidemenu["profilepic2"]); },
        [&] { bySideMenu(art::slidemenu["cuntryflag1"]); },
    };
    for (const auto& way : ways) {
        way();
        player.wait(300ms);
        ASSERT_TRUE(player.sees("Total Bingos")) << &way - ways;
        EXPECT_FALSE(player.sees("MENU"));
        // Tapping the tab that is already open must not be logged again: five openings give five
        // stats_tab events below, not ten.
        player.tap(art::profile["statson"]);
        player.turnTo("frames");
        EXPECT_FALSE(player.sees("Total Bingos"));
        player.close();
        EXPECT_TRUE(player.sees("MENU"));
    }
    // Across all five ways the opening itself is logged a single time, while each closing asks for
    // an offer.
    EXPECT_EQ(logged("profile_tab_opened").size(), 1);
    EXPECT_EQ(logged("stats_tab").size(), 5);
    EXPECT_EQ(player.offersAsked("return_to_mainMenu"), 5);
}

TEST(ProfileWindow, brings_no_offer_over_the_card_selection) {
    AtTheRoom player;
    player.enter();
    player.tap("MENU");
    player.wait(500ms);
    player.tap("Profile");
    player.wait(300ms);
    player.tap(art::profile["closeup"]);
    player.wait(200ms);
    EXPECT_FALSE(player.sees("Total Bingos"));
    EXPECT_EQ(player.offersAsked("return_to_mainMenu"), 0);
}

TEST(ProfileWindow, the_next_round_daubs_in_the_chosen_style_and_its_end_closes_the_window) {
    AtTheRoom player({}, [](server::Account& account) { account.profile()["daubers"] = {1, 4}; });
    auto& room = player.server().cityRoom(1);
    const auto open = [&] {
        player.tap("MENU");
        player.wait(500ms);
        player.tap("Profile");
        player.wait(300ms);
    };
    open();
    player.tap("Daub Styles");
    // Style 1 is chosen and style 4 is the other one owned, so "Select" can only be found on the
    // card of style 4.
    player.tap("Select");
    player.tap(art::profile["closeup"]);
    player.enter();
    player.tap(art::cardSelection["1card"]);
    player.until([&] { return room.hasCards(player.account().uid()); });
    player.wait(1s);
    room.startNow();
    player.until("Ready!");

    // The number is read from the server's own copy of the card, so the call below is sure to hit
    // it.
    const auto number = room.running()->seat(player.account().uid())->cards[0].numbers[0];
    player.wait(3s);
    room.running()->callNext({number});
    player.wait(1s);
    // The called number can stand in several places at once; the size of the text picks out the
    // one that can be daubed.
    for (const auto& text : player.all(std::to_string(number)))
        if (text->size() == 70) player.tap(text->bounds().middle()); // on the card
    player.until([&] { return player.sees(art::daubs["daub4"]); }, 2s);

    open();
    ASSERT_TRUE(player.sees("Total Bingos"));
    // The faster pace lets the round run out while the window is open. Nobody closes it here, so
    // the end of the round has to.
    player.server().pace = 20;
    player.until("Continue");
    EXPECT_FALSE(player.sees("Total Bingos"));
    EXPECT_TRUE(player.sees("MENU"));
}

TEST(ProfileWindow, badges_count_until_their_place_is_opened) {
    Dresser player;
    auto& state = ::player();
    state.setSHOWAvatar(1);
    // Each call adds one, so 701 calls make a badge of 701. Three large and different counts can
    // be found by their text without being mistaken for each other or for another number on the
    // screen.
    for (int i = 0; i < 701; ++i) state.setDauberCounter(1);
    for (int i = 0; i < 702; ++i) state.setFrameCounter(1);
    for (int i = 0; i < 703; ++i) state.setAvatarCounter(1);
    const auto badges = [&] {
        std::string shown;
        for (const char* count : {"701", "702", "703"})
            if (!player.all(count).empty()) shown += count + std::string(" ");
        return shown;
    };
    player.open();
    EXPECT_EQ(badges(), "701 702 703 ");
    player.turnTo("daubstyles");
    player.turnTo("stats");
    // Opening the styles clears their count only. The avatars' count waits for the picker, and the
    // frames' count outlives the closing of the window until their own tab is opened.
    EXPECT_EQ(badges(), "702 703 ");
    player.openPicker();
    player.close();
    EXPECT_EQ(badges(), "702 ");
    player.close();
    EXPECT_EQ(badges(), "702 ") << "on the top bar";
    player.open("frames");
    player.close();
    EXPECT_EQ(badges(), "");
}

TEST(ProfileWindow, tells_statistics_buildings_and_achievements) {
    Dresser player([](server::Account& account) {
        account.data["signup_date"] = "2018-04-03T10:00:00";
        account.stats() = {{"total_bingos", 128}, {"cards_played", 1460}};
        // The three values stand for three states: -1 is a finished city whose treasure is taken,
        // 12345 a finished one whose treasure still waits, and 132 a city with three of five
        // buildings. That gives "Completed" twice, "3/5" once and "Claimed" once.
        for (const auto& [city, built] : {std::pair{0, -1}, {1, 12345}, {2, 132}})
            account.extended()["city_building"][city] = built;
    });
    player.open();
    for (const std::string words : {"128", "17", "600", "1,460", "03 Apr\n 2018", "0/100", ::player().getLocalID().c_str()})
        EXPECT_FALSE(player.all(words).empty()) << words;

    player.turnTo("collection");
    EXPECT_EQ(player.all("Completed").size(), 2) << "with and without its treasure taken";
    EXPECT_EQ(player.all("3/5").size(), 1);
    player.forward(7);
    EXPECT_TRUE(player.sees("Krakow"));
    EXPECT_FALSE(player.sees(art::profile["arrowright"]));

    player.turnTo("achievement");
    EXPECT_TRUE(player.sees("1/35"));
    EXPECT_EQ(player.all("Claimed").size(), 1);
    ::player().getCityBuildingData()[1] = -1;
    // The change above takes the treasure of city 1, but the achievements are on the screen at
    // that moment. Leaving the tab and coming back shows the second "Claimed".
    player.turnTo("collection");
    EXPECT_TRUE(player.sees(art::profile["collectioncity35"])) << "it keeps its page";
    player.turnTo("achievement");
    EXPECT_EQ(player.all("Claimed").size(), 2);
    EXPECT_EQ(logged("achievements_tab").back()["achievementsCompleted"], "2");

    player.tap(art::profile["arrowdown"]);
    player.wait(400ms);
    // The position of the row after scrolling is kept to compare it once the window has been
    // closed and opened again.
    const Box row = player.where("Istanbul City Completion");
    player.close();
    player.open("achievement");
    EXPECT_NEAR(player.where("Istanbul City Completion").top, row.top, 1) << "both are found as they were left";
    player.turnTo("collection");
    EXPECT_TRUE(player.sees(art::profile["collectioncity35"]));
    player.tap(art::profile["arrowleft"]);
    player.wait(450ms);
    EXPECT_TRUE(player.sees("Tokyo"));
}

TEST(ProfileWindow, pages_turn_by_arrows_and_by_swipes_that_buy_nothing) {
    Dresser player;
    player.open("daubstyles");
    const auto onFirstPage = [&] { return player.sees("Default"); };
    EXPECT_FALSE(player.sees(art::profile["arrowleft"]));
    // A swipe of 50 is still too short to turn the page, and the one of 51 below is enough. The
    // swipe of 200 goes the other way, where the first page has nothing before it.
    player.swipe(player.footOf(0), -50);
    player.swipe(player.footOf(0) - Point{0, 140}, 200);
    EXPECT_TRUE(onFirstPage());
    player.swipe(player.footOf(1), -51); // from a price
    EXPECT_FALSE(onFirstPage());
    EXPECT_EQ(player.asked("unlockRewardGenrator"), 0);

    // The arrows are tapped with no wait between them, so the turns overlap. Two to the right and
    // three to the left end on the first page, with the last tap having nowhere to go.
    for (const char* arrow : {"arrowright", "arrowright", "arrowleft", "arrowleft", "arrowleft"}) player.tap(art::profile[arrow]);
    player.wait(450ms);
    EXPECT_TRUE(onFirstPage());
    EXPECT_EQ(player.cards().size(), 10) << "the pages that it passed have gone";
}

TEST(ProfileWindow, a_rounds_end_takes_picker_and_spinner_away_and_the_purchase_still_counts) {
    Seat player({.prepare = [](server::Account& account) {
        account.extended()["reward_unlock"]["a"] = {2};
        ::player().setRewardUnlock(account.extended()["reward_unlock"]);
    }});
    player.wait(3s);
    for (const char* words : {"MENU", "Profile", "Change"}) {
        player.tap(words);
        player.wait(500ms);
    }
    player.server().pace = 50;
    // The round must be over before the purchase starts, as its end is what will close the picker.
    // The pace then returns to normal.
    player.until([&] { return !player.round(); });
    player.server().pace = 1;
    // The answer takes 9 s, while picker and spinner must be gone within 8. So the avatar isn't
    // owned yet when they vanish and becomes owned afterwards, with no window left to receive it.
    player.server().mishap("unlockRewardGenrator", {.kind = server::Mishap::delay, .seconds = 9});
    player.tap("500");
    player.until([&] { return !player.sees("Avatar & Flag"); }, 8s);
    EXPECT_FALSE(NameResolver::ownsAvatar(2));
    player.until([] { return NameResolver::ownsAvatar(2); }, 10s);
    EXPECT_EQ(player.heldDifferences(), "");
}

TEST(ProfileWindow, stays_in_front_of_a_card_selection_that_is_opened_anew) {
    AtTheRoom player;
    player.enter();
    for (const char* words : {"MENU", "Profile", "Change"}) {
        player.tap(words);
        player.wait(500ms);
    }
    // Joins are counted before the game is suspended, so a higher count later proves that the card
    // selection was opened anew behind the window.
    const int joined = player.asked("joinRoom");
    player.engine->suspend();
    player.engine->resume();
    player.until([&] { return player.asked("joinRoom") > joined; }, 10s);
    player.wait(1s);
    player.tap(art::avatarNFlag["flag3"]);
    // The first tap closes the picker and the second the profile window. No getCard may be counted
    // afterwards, which would mean that a tap had reached the card selection behind them.
    for (int window = 0; window < 2; ++window) {
        player.tap(art::profile["closeup"]);
        player.wait(300ms);
    }
    EXPECT_EQ(::player().getCurrentFlag(), 3);
    EXPECT_EQ(player.asked("getCard"), 0);
    player.tap("MENU");
    player.until("Return to cities", 1s);
}
