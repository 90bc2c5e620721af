// What the engine can draw: text, button, a moving picture and a mask.
#include "engine/widgets.h"
#include "game/kit/new_button.h"
#include "game/kit/texture_manager.h"
#include "tests/tour/tour.h"

static Chapter engineScene(1, "engine", [](Tour& tour) {
    Player player({.start = false});
    player.start();
    auto view = stage().group();
    // One unit larger than 1920 by 1080 on every side, reaching from -1 to 1921 across, so that no
    // edge of the background can show.
    view->rect({.x = 960, .y = 540, .width = 1922, .height = 1082, .color = rgb(0x4C8DFF)});
    view->text("Text, a button, a moving picture and a mask",
               {.x = 960, .y = 140, .size = 70, .translate = false, .outline = 0.15f});
    newButton(*view, {.up = art::mainmenu["playup"],
                      .down = art::mainmenu["playdown"],
                      .x = 960,
                      .y = 420,
                      .txt = {.text = "PLAY", .size = 90, .outline = 0.15f, .outlineColor = rgb(0x713004)}});
    auto star = view->image(art::game["star"], {.x = 300, .y = 420});
    // The picture is taken after 500 ms, half of this second, so the star is caught on its way
    // between x 300 and 600 and partly turned. A pause of a second or more would show it at rest.
    move(star, {.x = 600, .rotation = 90, .time = 1s});
    const auto mask = loadPicture("build/packs/images/mask/loadingMask.png");
    auto bar = view->rect({.x = 960, .y = 800, .width = 880, .height = 200, .color = rgb(0xFFC933)});
    bar->setMask(mask);
    player.wait(500ms);
    tour.picture(player, "engine");
});
