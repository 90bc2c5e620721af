// The bar that all screens share, and the side menu behind its MENU button.
#include "game/lobby/top_menu.h"
#include "game/state/player.h"
#include "tests/tour/tour.h"

static Chapter topBar(25, "top_bar", [](Tour& tour) {
    Player player({.start = false});
    player.start();
    ::player().setProfileData({{"credits", 12500}, {"coins", 8640}, {"power_ups", {5, 4, 3, 2, 1, 7, 5, 4, 3, 3}}, {"level", 24},
                               {"experience", 700}, {"minXp", 0}, {"maxXp", 1000}, {"avatar", 31}, {"current_frame", 22}});
    auto view = stage().group();
    view->rect({.x = 960, .y = 540, .width = 1922, .height = 1082, .color = rgb(0x7FC4FF)});
    config.classes.topMenu->windows.shop = [](auto&&...) {};
    config.classes.topMenu->createTopArea({.group = view});
    player.wait(500ms);
    tour.picture(player, "bar");
    config.classes.topMenu->rewardCollection({{Balance::tokens, 100}, {Balance::cash, -500}});
    player.wait(1500ms);
    tour.picture(player, "count-up");
});
