#include "game/round/game_boost_details.h"

#include "engine/engine.h"
#include "game/kit/texture_manager.h"
#include "game/shell/config.h"
#include "game/state/player.h"

namespace {
constexpr float dim = 0.5f, gap = 10;

// From a boost's place on the panel to its number in the player's state, and back.
int exchanged(int number) {
    constexpr int _ids[] = {2, 1, 4, 3, 5, 6};
    return number >= 1 && number <= 6 ? _ids[number - 1] : 0;
}
} // namespace

GameBoostDetails::GameBoostDetails(Group& parent, int tier) {
    const std::string chest = "treasureboxicon" + (tier > 1 ? std::to_string(tier) : "");
    const std::string frames[] = {"2xxpicon", "doubalert", "autodoubicon", "autobingoicon", "2xpayouticon", chest};

    auto panel = parent.group({.y = screen().height * 0.4f});
    const auto base = panel->image(art::game["boosterbase"]);
    const Point icon = art::game.size(frames[0]);
    for (int i = 0; i < 6; ++i) {
        const float x = (i % 2 - 0.5f) * (icon.x + gap), y = (i / 2 - 1) * (icon.y + gap);
        const bool lit = i < 4 && player().getBoosterActive(exchanged(i + 1));
        icons[i] = panel->image(art::game[frames[i]], {.x = x - 8, .y = y - 4, .alpha = lit ? 1 : dim});
    }
    chests = panel->text("", {.x = icons[5]->x + 30, .y = icons[5]->y + 30, .size = 40, .translate = false, .outline = 0.15f});

    const float place = config.isIphoneX() ? base->width - 30 : base->width / 2;
    panel->x = -base->width;
    move(panel, {.x = place, .time = 500ms});
}

bool GameBoostDetails::isActive(int place) const {
    if (place < 1 || place > 6) return false;
    return place > 4 ? icons[place - 1]->alpha == 1 : player().getBoosterActive(exchanged(place));
}

void GameBoostDetails::activate(int kind) {
    const int place = exchanged(kind);
    if (!place || icons[place - 1]->alpha == 1) return;
    scope.after(300ms, [icon = icons[place - 1]] {
        icon->alpha = 1;
        const float width = icon->width, height = icon->height;
        icon->width += 10, icon->height += 10;
        move(icon, {.width = width, .height = height, .time = 300ms});
    });
}

void GameBoostDetails::incrementBox() {
    ++_count;
    icons[5]->alpha = 1;
    scope.after(300ms, [this] { chests->set(fmt::format("x{}", _count)); });
}
