/*
 * Builds the side panel of cities: a tab, a panel that slides, and a scroll view with one row per
 * city. The constructor makes the rows from the player's state; cities count from 1, `rows` from
 * 0. A tap on a row only reports its city through the options, and the row lights up when `choose`
 * is called. `changeLockTOunLockTab` later replaces the rows that are out of date. The callbacks
 * hold a plain `this`, so the list must stay at one address while they can run.
 */
#include "game/lobby/city_list.h"

#include "engine/device.h"
#include "engine/engine.h"
#include "game/kit/audio_manager.h"
#include "game/kit/fitted_text.h"
#include "game/kit/ink.h"
#include "game/kit/texture_manager.h"
#include "game/shell/plural.h"
#include "game/shell/translations.h"
#include "game/state/player.h"

namespace {
constexpr Millis SLIDE{50};
constexpr float ROW = 90;          // from one to the next
constexpr int SHOWN = 9;           // rows at a time
constexpr float FACE = -4;         // the middle of a row, above its lip
constexpr float SHADOW = 14;       // below the panel
constexpr float LOCKED_PART = 160; // the darker left end of a locked row
constexpr int ROWS_A_TAP = 5;
constexpr float NOTCH = 80;              // so far it may reach into the screen
constexpr float UPPER = -21, LOWER = 13; // lines there
constexpr Color grey = rgb(0x3A4260), yellow = rgb(0xFFE958);
} // namespace

CityList::CityList(CityListOptions wanted) : options(std::move(wanted)) {
    const auto& screen = ::screen();
    const Point size = art::mainmenu.size("citiesbase");
    width = size.x;
    // The group's x is the left edge of the panel and the right edge of the tab, so at the
    // screen's edge only the tab shows. `open` moves both left by `width`.
    cityGroup = options.parent->group({.x = screen.right(), .y = screen.height * 0.48f});
    levelsImg = newButton(*cityGroup, {.up = art::mainmenu["citiesup"],
                                       .down = art::mainmenu["citiesdown"],
                                       .anchor = right,
                                       .onRelease = [this] { toggle(); },
                                       .sound = sounds::BUTTON_SLEEVE});
    fitted(*levelsImg, "CITIES",
           {.x = -28, .size = 40, .maxWidth = 170, .outline = ink::line, .outlineColor = ink::gold, .rotation = -90});
    if (engine().device->notch) widenTab();
    auto panel = cityGroup->image(art::mainmenu["citiesbase"], {.anchor = left});
    panel->shield = true;
    panel->onTouch([](const Touch&) { return true; });

    // The rows stand in the middle of the panel less its shadow. In a panel 900 high, 9 rows of 90
    // take 810, (900 - 14 - 810) / 2 leaves 38 above them, and `top` is -450 + 38 = -412.
    const float height = SHOWN * ROW, top = -size.y / 2 + (size.y - SHADOW - height) / 2;
    cityScrollView = scrollView(*cityGroup, {.y = top, .width = width, .height = height, .horizontal = false});
    for (int city = 1; city <= player().getCityCount(); ++city) rows.push_back(makeRow(city));
    cityScrollView->setContentSize(width, ROW * rows.size());

    const auto arrow = [&](const char* frame, float y, int way) {
        pressable(*cityGroup, art::mainmenu[frame], {width / 2, y}, [this, way] { scrollBy(way * ROWS_A_TAP); });
    };
    arrow("arrowup1", top - 28, -1);
    arrow("arrowdown", top + height + 28, 1);
}

// A finger finds it beside the notch. A wider one behind it reaches to the edge of the screen.
void CityList::widenTab() {
    const Point size = art::mainmenu.size("citiesup");
    const auto rest = cityGroup->image(art::mainmenu["citiesup"], {.width = size.x + NOTCH, .height = size.y, .anchor = right});
    // Added after the tab, it would lie over it. The tab then moves 80 to the left, and `onFace`
    // gives this piece the same pressed look.
    rest->toBack();
    rest->onTap([this](const Touch&) { return toggle(), true; });
    levelsImg->x = -NOTCH;
    levelsImg->onFace = [rest](bool down) { rest->setFrame(art::mainmenu[down ? "citiesdown" : "citiesup"]); };
}

// A text in two lines: the first ends with its number, or before it where a language says nothing after it.
static std::pair<std::string, std::string> aroundNumber(const std::string& text, std::string_view number) {
    // In "In {rounds} rounds" the number runs from 3 to 11, which gives "In {rounds}" and
    // "rounds". If the number isn't found, both places are the text's length: the first part is
    // the whole text, the second is empty.
    const size_t place = std::min(text.find(number), text.size()), after = std::min(place + number.size(), text.size());
    const size_t cut = after < text.size() ? after : place;
    return {text.substr(0, cut), text.substr(std::min(text.find_first_not_of(' ', cut), text.size()))};
}

CityList::Row CityList::makeRow(int city) {
    Row row{.locked = city > player().getUnLockedCities(), .rounds = player().getRoundsToCity(city)};
    row.view = cityScrollView->content->group({.x = width / 2, .y = ROW * (city - 0.5f)});
    row.picture = pressable(*row.view, art::mainmenu[row.locked ? "disabledbutton" : "citybutton"], {}, [this, city] {
        if (city != chosen) options.onCity(city);
    });
    const float half = art::mainmenu.size("citybutton").x / 2;
    const auto name = player().getCityName(city);
    if (!row.locked) {
        fitted(*row.view, name, {.y = FACE, .size = 42, .maxWidth = 2 * half - 60, .outline = ink::line});
        return row;
    }
    // The left 160 belong to the condition, with `label` as their middle. The middle of the rest
    // lies 160 / 2 = 80 right of the row's middle, where the name goes.
    const float label = -half + LOCKED_PART / 2, rest = 2 * half - LOCKED_PART;
    fitted(*row.view, name,
           {.x = LOCKED_PART / 2, .y = FACE, .size = 40, .maxWidth = rest - 40, .outline = ink::line, .outlineColor = grey});
    const auto line = [&](std::string_view words, float y, Color color) {
        fitted(*row.view, words,
               {.x = label,
                .y = y,
                .size = 32,
                .color = color,
                .maxWidth = LOCKED_PART - 28,
                .translate = false,
                .outline = ink::line,
                .outlineColor = grey});
    };
    if (row.rounds > 0) { // "In 2", "rounds"
        // The text is cut while it still holds the placeholder; the number is filled in
        // afterwards, in whichever half has it.
        const auto [upper, lower] = aroundNumber(counted("In {rounds} rounds", row.rounds), "{rounds}");
        for (const auto& [words, y] : {std::pair(upper, UPPER), {lower, LOWER}})
            line(fmt::format(fmt::runtime(words), fmt::arg("rounds", row.rounds)), y, yellow);
        return row;
    }
    line(translated("Reach Level_11"), UPPER, white);
    auto words =
        fitted(*row.view, "Reach Level_22",
               {.x = label, .y = LOWER, .size = 32, .maxWidth = LOCKED_PART - 70, .outline = ink::line, .outlineColor = grey});
    auto level =
        fitted(*row.view, std::to_string(player().getlevelArr()[city - 1]),
               {.y = LOWER, .size = 32, .color = yellow, .translate = false, .outline = ink::line, .outlineColor = grey});
    // Words and number are centred as one, with a gap of 8. Widths of 70 and 30 make 108: the
    // words go 19 left of `label`, the number 39 right, and together they reach 54 to each side.
    const float both = words->width + 8 + level->width;
    words->x = label - (both - words->width) / 2;
    level->x = label + (both - level->width) / 2;
    return row;
}

void CityList::light(int city, bool on) {
    // `chosen` is 0 until the first `choose`, so putting out the old row has to pass over a city
    // that doesn't exist.
    if (city < 1 || city > static_cast<int>(rows.size())) return;
    const auto& row = rows[city - 1];
    const auto frame = art::mainmenu[row.locked ? (on ? "selecteddisabledbutton" : "disabledbutton")
                                                : (on ? "active_citybutton" : "citybutton")];
    row.picture->setFrames(frame, frame);
}

void CityList::choose(int city) {
    light(chosen, false);
    light(chosen = city, true);
}

void CityList::changeLockTOunLockTab() {
    for (int city = 1; city <= static_cast<int>(rows.size()); ++city) {
        auto& row = rows[city - 1];
        // A row that is still right keeps its view. Otherwise the old view goes before `makeRow`
        // adds another at the same place, or both would be drawn.
        if (row.locked == (city > player().getUnLockedCities()) && row.rounds == player().getRoundsToCity(city)) continue;
        row.view->remove();
        row = makeRow(city);
    }
}

void CityList::scrollBy(int count) { cityScrollView->scrollTo({0, cityScrollView->offset().y + ROW * count}, 200ms); }

void CityList::toggle() {
    if (openCitiesSlide) close();
    else open();
    options.onTab();
}

void CityList::open() {
    if (std::exchange(openCitiesSlide, true)) return;
    // Brings the middle of the chosen row to the middle of the view, before the slide begins: for
    // city 10 the offset is 90 * 9.5 - 810 / 2 = 450.
    cityScrollView->scrollTo({0, ROW * (chosen - 0.5f) - cityScrollView->height / 2}, 0ms);
    move(cityGroup, {.x = screen().right() - width, .time = SLIDE});
}

void CityList::close() {
    if (!std::exchange(openCitiesSlide, false)) return;
    move(cityGroup, {.x = screen().right(), .time = SLIDE});
}
