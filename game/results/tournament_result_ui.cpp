/*
 * Builds the panel with the rounds of the current tournament set, read from the player's
 * tournament data when the popup is constructed. presentSet() picks the rounds, the constructor
 * lays out a row for each place in the set and a total below, and show() keeps the popup alive
 * until it has been left.
 */
#include "game/results/tournament_result_ui.h"

#include "engine/engine.h"
#include "game/kit/fitted_text.h"
#include "game/kit/new_button.h"
#include "game/kit/shine.h"
#include "game/kit/texture_manager.h"
#include "game/shell/config.h"
#include "game/shell/regional.h"
#include "game/shell/translations.h"
#include "game/state/player.h"
#include "game/top_bar/top_menu.h"

#include <numeric>

namespace {
constexpr int setOfRounds = rules::roundsASet;
constexpr Color gold = rgb(0xFFE45C);

std::vector<int> presentSet(const Record& tournament) {
    const auto rounds = numbersFrom(field(tournament, "coins"));
    // A tournament without rounds gives an empty set: all rows then invite to play, and the total
    // is 0.
    if (rounds.empty()) return {};
    // Skips the full sets before the present one. With sets of five, 7 rounds give 6 / 5 * 5 = 5,
    // so rounds six and seven remain. Subtracting 1 keeps a set that has just been filled: 5
    // rounds give 4 / 5 * 5 = 0, and all five are shown.
    return {rounds.begin() + static_cast<int>(rounds.size() - 1) / setOfRounds * setOfRounds, rounds.end()};
}

float panelY() { return (screen().height - art::dailyTour.size("dt_rr_base").y) / 2 - 17; } // on the lower edge
} // namespace

Task TournamentResultUI::show(Ref<Group> host, bool hasNews) {
    // Lives in the coroutine until left() is through. The button's handler points to this object.
    TournamentResultUI results(host, hasNews);
    co_await results.left();
}

TournamentResultUI::TournamentResultUI(const Ref<Group>& host, bool hasNews)
    : Popup({.panel = art::dailyTour["dt_rr_base"], .y = panelY(), .veil = 0, .popIn = false, .parent = host}) {
    const auto earned = presentSet(player().getDailyTourData());
    const float height = panel->height;
    view->text("ROUND RESULTS", {.y = -height / 2 + 78, .size = 76, .maxWidth = 900, .outline = 0.15f});
    const auto players = view->text(
        "Players", {.x = 400, .y = -height / 2 + 78, .size = 44, .anchor = ::left, .maxWidth = 260, .outline = ink::line});
    goldBehind(players, 44, grouped(whole(player().getDailyTourData(), "playerCount")));

    constexpr float labelX = -330, valueX = 130, step = 84;
    const float top = -height / 2 + 190;
    const auto cash = [&](int amount, float y, float size) {
        view->image(art::dailyTour["dt_rr_cash"], {.x = valueX - 40, .y = y});
        return view->text(grouped(amount), {.x = valueX + 10, .y = y, .size = size, .anchor = ::left, .outline = 0.15f});
    };
    for (size_t i = 0; i < setOfRounds; ++i) {
        const float y = top + step * static_cast<float>(i);
        view->rect({.y = y, .width = 1100, .height = step - 12, .color = rgb(0x2F0E66), .corner = 26, .alpha = 0.55f});
        view->text(fmt::format("{} {}", translated("ROUND"), i + 1),
                   {.x = labelX, .y = y, .size = 48, .maxWidth = 330, .translate = false});
        // Rounds that are still to come: with two earned, the last three rows of five end here.
        if (i >= earned.size()) {
            view->text("Play round", {.x = valueX + 60, .y = y, .size = 40, .color = rgb(0xD9B8FF), .maxWidth = 400});
            continue;
        }
        cash(earned[i], y, 48);
        // The newest round is the last one earned, not the last row.
        if (hasNews && i + 1 == earned.size())
            bump(view->text("NEW!", {.x = 430, .y = y, .size = 46, .color = gold, .maxWidth = 180, .outline = 0.15f}), 1.5f);
    }
    const float total = top + step * setOfRounds + 14;
    view->text("TOTAL", {.x = labelX, .y = total, .size = 60, .color = gold, .maxWidth = 330, .outline = 0.15f});
    cash(std::accumulate(earned.begin(), earned.end(), 0), total, 60);
    newButton(*view, {.up = art::dailyTour["dt_rr_green_button_up"],
                      .down = art::dailyTour["dt_rr_green_button_down"],
                      .x = 620,
                      .y = total,
                      .onRelease = [this] { close(); },
                      .txt = {.text = "CONTINUE", .size = 56, .outline = 0.15f, .outlineColor = rgb(0x0B4A20)}});
    topMenu().updateData();
}
