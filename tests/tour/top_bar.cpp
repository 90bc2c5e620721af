// The bar that all screens share, and the side menu behind its MENU button.
#include "tests/lobby/top_bar.h"
#include "tests/tour/tour.h"

static Chapter topBar(25, "top_bar", [](Tour& tour) {
    TopBarPlayer player;
    player.state().setLeagueId(3);
    player.state().setLeagueRank(12);
    player.state().setFrameCounter(1);
    player.view->rect({.x = 960, .y = 540, .width = 1922, .height = 1082, .color = rgb(0x7FC4FF)});
    player.bar().windows.shop = [](auto&&...) {};
    player.bar().windows.profile = [](auto&&...) {};
    player.bar().windows.dailyTournament = [](auto&&...) {};
    player.bar().createTopArea({.group = player.view});
    player.wait(500ms);
    player.bar().updateData();
    player.wait(600ms);
    tour.picture(player, "bar");
    player.wait(4400ms);
    tour.picture(player, "bar2");
    player.bar().rewardCollection({{Balance::tokens, 100}, {Balance::cash, -500}});
    player.wait(1500ms);
    tour.picture(player, "count-up");
    player.bar().closeRewardCollection();
    player.tap("MENU");
    player.wait(500ms);
    tour.picture(player, "side-menu");
    player.tap("Change Language");
    player.wait(500ms);
    tour.picture(player, "languages");
});
