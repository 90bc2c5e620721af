/*
 * Builds one page of the city strip and switches it between locked and open. The constructor puts
 * the picture and one game, build mode or the dice board, into a group of its own; look() then
 * sets the grey, the lock, its text and the game's locked state together.
 */
#include "game/city/city_ui.h"

#include "game/city/city_art.h"
#include "game/kit/by_language.h"
#include "game/kit/fitted_text.h"
#include "game/shell/plural.h"
#include "game/shell/translations.h"
#include "game/state/player.h"

CityUI::CityUI(Group& strip, float x, int city, const CitySurroundings& around)
    : city(city), mainCityGroup(strip.group({.x = x})) {
    const auto middle = screen().middle();
    // Only the picture's grey is set here; the lock itself stays hidden until look() is called
    // with true.
    cityImg = mainCityGroup->image(packedPicture(fmt::format("images/allcities/city{0}/city{0}.jpg", city)),
                                   {.x = middle.x, .y = middle.y, .grey = city > player().getUnLockedCities() ? 1.0f : 0});
    if (diceBoard)
        board =
            std::make_unique<DiceBoardUI>(*mainCityGroup, city, around.lobby, around.cityAnimationObj, around.scrollDownCallback);
    else cityBuildClassObj = std::make_unique<CityBuildUI>(*mainCityGroup, city, around.lobby, around.cityBuildCallback);

    lockedCityImg = mainCityGroup->group({.x = middle.x, .y = screen().height / 1.7f, .visible = false});
    lockedCityImg->image(art::city["map_lockicon"], {.y = -30});
}

void CityUI::writeCondition() {
    // The old text goes first, so repeated calls don't pile up lines.
    condition->remove();
    condition = lockedCityImg->group({.y = 110});
    const float size = 48 * byLanguage({{"ru", 0.68f}, {"pt", 0.8f}});
    // Any number of rounds but 0 takes precedence over the level.
    if (const int rounds = player().getRoundsToCity(city)) {
        // The pattern comes from a translation and isn't known when compiling, hence fmt::runtime
        // below.
        const auto later = counted("Opens after {rounds} more rounds", rounds);
        fitted(*condition,
               rounds == 1 ? translated("Opens after the next round")
                           : fmt::format(fmt::runtime(later), fmt::arg("rounds", rounds)),
               {.size = size, .translate = false, .outline = ink::line});
        return;
    }
    const auto words = fitted(*condition, "Unlocks at", {.size = size, .outline = ink::line});
    const auto level =
        fitted(*condition, std::to_string(player().getlevelArr()[city - 1]),
               {.size = 56, .color = rgb(0xE62A40), .translate = false, .outline = ink::line, .outlineColor = white});
    // Both texts are centred on their x. With words 200 wide and a level 60 wide the line is 274:
    // the words go to -37, the level to 107, and the gap between them is 14.
    const float width = words->width + 14 + level->width; // one line: the words, then the level
    words->x = (words->width - width) / 2;
    level->x = (width - level->width) / 2;
}

CityUI::~CityUI() { mainCityGroup->remove(); }

void CityUI::look(bool locked) {
    cityImg->grey = locked ? 1 : 0;
    lockedCityImg->visible = locked;
    // Written anew on each locking, since the rounds still to play may have changed.
    if (locked) writeCondition();
    if (board) board->setLocked(locked);
    else cityBuildClassObj->locNunLocCityBuildUI(locked);
}
