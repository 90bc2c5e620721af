#include "game/city/city_ui.h"

#include "engine/engine.h"
#include "engine/files.h"
#include "game/kit/fitted_text.h"
#include "game/kit/ink.h"
#include "game/kit/texture_manager.h"
#include "game/state/player.h"

CityUI::CityUI(Group& strip, float x, int city) {
    const auto middle = screen().middle();
    mainCityGroup = strip.group({.x = x + middle.x, .y = middle.y});
    const auto file = engine().files->packs / fmt::format("images/allcities/city{0}/city{0}.jpg", city);
    cityImg = mainCityGroup->image(loadPicture(file));

    lock = mainCityGroup->group({.visible = false});
    lock->image(art::city["map_lockicon"], {.y = -30});
    const auto words = fitted(*lock, "Unlocks at", {.y = 110, .size = 48, .outline = ink::line});
    const auto level = fitted(*lock, std::to_string(player().getlevelArr()[city - 1]),
                              {.y = 110, .size = 48, .color = rgb(0xFFE958), .translate = false, .outline = ink::line});
    const float width = words->width + 14 + level->width; // one line: the words, then the level
    words->x = (words->width - width) / 2;
    level->x = (width - level->width) / 2;
}

CityUI::~CityUI() { mainCityGroup->remove(); }

void CityUI::look(bool locked) {
    cityImg->grey = locked ? 1 : 0;
    lock->visible = locked;
}
