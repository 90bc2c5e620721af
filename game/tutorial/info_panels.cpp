// How a game goes, in three pictures with words under them. Whoever opens a panel knows whether it is due.
#include "engine/engine.h"
#include "game/kit/by_language.h"
#include "game/kit/new_button.h"
#include "game/kit/popup.h"
#include "game/tutorial/tutorial.h"

#include <array>

namespace {
// The columns stand at -510, 0 and 510; with 470 of room for each, 40 stays free between
// neighbours.
constexpr float stepsApart = 510, stepRoom = 470, linesApart = 50;

struct Explanation {
    Frame panel;
    std::string_view title;
    float titleSize;
    std::array<std::vector<std::string_view>, 3> steps; // a single line wraps
    float buttonSize = 65;
};

// The point is the middle of the block, so the first line moves up by half the distance from first
// to last: three lines around 778 stand at 728, 778 and 828, two at 753 and 803. There must be at
// least one line.
void caption(Group& view, const std::vector<std::string_view>& lines, Point at) {
    at.y -= linesApart * static_cast<float>(lines.size() - 1) / 2;
    for (const auto line : lines) {
        TextOptions style{.x = at.x, .y = at.y, .size = 35, .outline = ink::line};
        (lines.size() == 1 ? style.width : style.maxWidth) = stepRoom;
        view.text(line, style);
        at.y += linesApart;
    }
}

// Both parameters are taken by value because the coroutine outlives the call that made them; they
// and the popup stay in its frame until popup.left() is done.
Task explain(Ref<Group> host, Explanation what) {
    Popup popup({.panel = what.panel, .y = -0.05f * screen().height, .veil = 1, .parent = host});
    const float top = -popup.panel->height / 2;
    popup.view->text(what.title, {.y = top + 125, .size = what.titleSize, .maxWidth = 1400, .outline = ink::line});
    float x = -stepsApart;
    // std::exchange hands out the old x and moves it on by a column, so the three steps get -510,
    // 0 and 510.
    for (const auto& step : what.steps) caption(*popup.view, step, {std::exchange(x, x + stepsApart), top + 778});
    // The handler may hold the popup by reference, since the co_await below keeps it in place
    // until it has been left.
    newButton(*popup.view, {.up = art::cityBuild["goplay_up"],
                            .down = art::cityBuild["goplay_down"],
                            .y = 530,
                            .onRelease = [&] { popup.close(); },
                            .txt = {.text = "Go Play", .size = what.buttonSize, .outlineColor = ink::green}});
    co_await popup.left();
}
} // namespace

Task Tutorial::cityBuildInfo(Ref<Group> host) {
    return explain(host, {.panel = art::cityBuild["info"],
                          .title = "Build mode",
                          .titleSize = 70,
                          .steps = {{{"Play bingo and collect the collection items."},
                                     {"Use the collection items and cash to build the city and collect the stars."},
                                     {"Claim the MEGA Reward after completing each cities!"}}}});
}

// The longer steps are broken by hand, so a changed text needs new breaks. In German the button's
// text shrinks to 65 * 0.8 = 52.
Task Tutorial::eventCityInfo(Ref<Group> host) {
    return explain(host,
                   {.panel = art::halloween_event["halloweeninfo"],
                    .title = "VUZIV'E DEDOVUV",
                    .titleSize = 60,
                    .steps = {{{"1.Play bingo and get potions."},
                               {"2.Mix different potions and brew", "items to gain experience and", "become the top Wizard"},
                               {"3.Claim the MEGA Reward after", "reaching each milestone!"}}},
                    .buttonSize = 65 * byLanguage({{"de", 0.8f}})});
}
