/*
 * Builds the popup that tells the player's weekly league and rank, the bingos still needed for the
 * next league, and that league's rewards. weeklyChallengeInfo() asks hasLeagueNews() first,
 * because the drawing helpers read the league, the rank and the bingo count without checking that
 * they are there. The three parts are then drawn from top to bottom, and the popup stays until its
 * button is pressed.
 */
#include "game/daily/league_news.h"

#include "game/daily/reward_popup.h"
#include "game/daily/row.h"
#include "game/kit/by_language.h"
#include "game/kit/fitted_text.h"
#include "game/shell/plural.h"
#include "game/shell/regional.h"
#include "game/state/player.h"

namespace {
constexpr float room = 1200;

// League ids start at 1, the list at 0. An id outside the list makes at() throw.
const rules::League& league(int id) { return player().getWeeklyLeagueInfo().at(static_cast<size_t>(id - 1)); }
std::string nameOf(int id) { return std::string(League::getWeeklyChallLeagueNames(id)); }
// One more than the league's highest count is needed: with a highest of 20 and 15 bingos won, 6
// are to go.
int bingosToGo() { return league(*player().getLeagueId()).highest + 1 - *player().getWeeklyBingo(); }

void words(Group& row, std::string_view piece, float size, Color color = ink::brown) {
    fitted(row, piece, {.size = size, .color = color});
}

void standing(Group& view, int id) {
    const auto row = view.group({.y = -232});
    words(*row, "You're in the_1", 52);
    row->image(art::dailyPayout[nameOf(id)]);
    words(*row, nameOf(id) + " League", 52, ink::blue);
    words(*row, "You're in the_2", 52);
    lineUp(*row, room);

    const auto rank = "# " + grouped(*player().getLeagueRank());
    view.image(art::dailyPayout["rankingslot1"], {.y = -110});
    // Longer ranks get slightly smaller type: "# 7" has 3 characters and is set at 97.
    fitted(
        view, rank,
        {.y = -114, .size = 100 - static_cast<float>(rank.size()), .color = rgb(0xFFE45C), .maxWidth = 350, .translate = false});
}

void wayUp(Group& view, int next) {
    const float size = 40 * byLanguage({{"ja", 0.75f}});
    const auto row = view.group({.y = 0});
    words(*row, "Win_1", size);
    const auto plate = row->image(art::dailyPayout["rankingslot3"]);
    fitted(*row, counted("Win_2", bingosToGo()), {.size = size, .color = ink::brown, .translate = false});
    row->image(art::dailyPayout[nameOf(next) + "_small"]);
    words(*row, nameOf(next) + " League", size, ink::blue);
    words(*row, "Win_3", size);
    lineUp(*row, room);
    // Written after lineUp(), when the plate has its final x; the number lies on the plate and
    // isn't a piece of the row.
    fitted(*row, std::to_string(bingosToGo()), {.x = plate->x, .y = -2, .size = 42, .maxWidth = 70});
}

void rewards(Group& view, const rules::League& next) {
    const auto row = view.group({.y = 130});
    words(*row, "and gain better rewards", 40);
    const auto plate = row->image(art::dailyPayout["rankingslot2"]);
    lineUp(*row, room);
    std::vector<std::pair<const char*, int>> shown{
        {"payOutPowerUp", next.powerUps}, {"payOutToken", next.tokens}, {"payOutCash", next.cash}};
    std::erase_if(shown, [](const auto& reward) { return reward.second <= 0; });
    // Centres the icons on the plate, 140 apart: three start 140 to its left, two start 70 to its
    // left.
    float x = plate->x - 70 * (static_cast<float>(shown.size()) - 1);
    for (const auto& [icon, amount] : shown) {
        row->image(art::dailyPayout[icon], {.x = x, .y = -24, .scale = 0.5f});
        fitted(*row, grouped(amount), {.x = x, .y = 46, .size = 40, .maxWidth = 128, .outline = ink::line});
        x += 140;
    }
}
} // namespace

bool hasLeagueNews() {
    const int id = player().getLeagueId().value_or(0);
    // A missing id becomes 0 and fails the first test. The order matters: bingosToGo() may run
    // only when the id is valid and the bingo count is there. An id below leagueCount leaves room
    // for the next league.
    return id >= 1 && id < rules::leagueCount && player().getLeagueRank() && player().getWeeklyBingo() && bingosToGo() > 0;
}

Async<bool> weeklyChallengeInfo(Ref<Group> host) {
    if (!hasLeagueNews()) co_return false;
    const int id = *player().getLeagueId();
    RewardPopup popup(host, art::dailyPayout["ranking_congratspopup"], "CONGRATULATIONS!");
    standing(*popup.view, id);
    wayUp(*popup.view, id + 1);
    rewards(*popup.view, league(id + 1));
    popup.line("Good luck with your progress!", 250, 40);
    popup.addButton({.up = art::dailyPayout["awesome_btnup"],
                     .down = art::dailyPayout["awesome_btndown"],
                     .txt = {.text = "Awesome!", .outlineColor = ink::gold}},
                    byLanguage({{"ja", 0.9f}, {"pt", 0.8f}, {"ru", 0.8f}}));
    co_await popup.pressed;
    co_return true;
}
