/*
 * Tests the top bar by itself, in a group of the player's view. Its counters show a copy of the
 * state, which changes when updateData() is called and not when the state does. Taps reach the
 * shop through a callback that has to be set before the bar is created.
 */
#include "tests/lobby/top_bar.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

TEST(TopMenu, shows_what_the_state_holds_when_it_is_told) {
    TopBarPlayer player;
    auto& bar = player.bar();
    bar.updateData(); // before there is a bar nothing happens
    EXPECT_EQ(bar.counter(Balance::tokens).shown(), 0);
    bar.createTopArea({.group = player.view});
    EXPECT_EQ(bar.counter(Balance::tokens).shown(), 12500);
    player.state().setCredits(1500);
    player.state().setPowerUps(Record::array());
    EXPECT_EQ(bar.counter(Balance::tokens).shown(), 12500);
    bar.updateData();
    EXPECT_EQ(bar.counter(Balance::tokens).shown(), 1500);
    EXPECT_EQ(bar.counter(Balance::powerUps).shown(), 37); // an empty list says nothing
    EXPECT_EQ(bar.counter(Balance::tokens).number->size(), 30);
}

TEST(TopMenu, counters_open_their_tab_of_the_shop_once_there_is_one) {
    TopBarPlayer player;
    auto& bar = player.bar();
    bar.createTopArea({.group = player.view});
    EXPECT_FALSE(player.sees(art::mainmenu["plusup"]));
    std::vector<std::string> opened;
    bar.windows.shop = [&](const std::string& tab, auto) { opened.push_back(tab); };
    int closedCityList = 0;
    bar.createTopArea({.group = player.view, .openProfileCallback = [&] { ++closedCityList; }});
    player.tap("12500");
    player.tap("8640");
    player.tap("37");
    player.tap(bar.boostPlace());
    // The finger goes down on the counter but lifts elsewhere, which is no tap. So both the shop
    // and the callback that closes the city list count four.
    player.engine->press(bar.counter(Balance::cash).place());
    player.engine->moveFinger({900, 500});
    player.engine->lift();
    EXPECT_THAT(opened, ElementsAre("token", "cash", "power", "boost"));
    EXPECT_EQ(closedCityList, 4);
}
