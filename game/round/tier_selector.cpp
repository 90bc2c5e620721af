/*
 * A bar of card tiers with a minus and a plus button at its ends. A press goes through step, which
 * changes the selected tier, lets draw give each segment its look, and then tells the owner. How
 * many tiers are open depends on the player's cities.
 */
#include "game/round/tier_selector.h"

#include "engine/engine.h"
#include "game/kit/ink.h"
#include "game/kit/texture_manager.h"
#include "game/shell/config.h"
#include "game/state/player.h"
#include "rules/cities.h"

#include <fmt/format.h>

namespace {
constexpr Millis stepPause = 1s;
constexpr float segmentWidth = 180;
} // namespace

int openTier() {
    // The simulator has every city; a profile that doesn't say counts as one city.
    const int cities = config.isSimulator() ? rules::cityCount : whole(player().getProfileData(), "cities", 1);
    return rules::openTier(cities);
}

TierSelector::TierSelector(Group& parent, Point at, int tier, std::function<void()> changed)
    : selected(std::min(tier, open)), onChange(std::move(changed)) {
    for (size_t i = 0; i < segments.size(); ++i) {
        // Indices 0, 1 and 2 lie at -180, 0 and +180 from the middle.
        const float x = at.x + segmentWidth * (static_cast<float>(i) - 1);
        segments[i] = parent.image(art::cardSelection["boostbar1_active"], {.x = x, .y = at.y});
        labels[i] = parent.text(rules::cardTiers[i].label,
                                {.x = x, .y = at.y - 52, .size = 36, .maxWidth = segmentWidth - 12, .outline = ink::line});
    }
    // Half of three segments and 62 more: 270 + 62 = 332 to either side.
    const auto end = segmentWidth * 1.5f + 62;
    const auto sign = [&](const char* name, float x, int by) {
        // The buttons keep this, so the selector must stay in place as long as they can be
        // pressed.
        return newButton(parent, {.up = art::cardSelection[fmt::format("Boost_{}_button_up", name)],
                                  .down = art::cardSelection[fmt::format("Boost_{}_button_down", name)],
                                  .x = x,
                                  .y = at.y,
                                  .onRelease = [this, by] { step(by); }});
    };
    minus = sign("-", at.x - end, -1);
    plus = sign("+", at.x + end, +1);
    draw();
}

void TierSelector::setEnabled(bool on) {
    minus->setEnabled(on);
    plus->setEnabled(on);
}

void TierSelector::step(int by) {
    const auto now = engine().clock.now();
    if (now - lastStep < stepPause) return;
    // Set even if the tier then stays the same, so a press at the end of the bar also starts the
    // one-second pause.
    lastStep = now;
    // There is no check against open here: a closed tier can be selected, and draw shows it as
    // locked.
    const int next = rules::toTier(selected + by);
    if (next == selected) return;
    selected = next;
    draw();
    onChange();
}

void TierSelector::draw() {
    for (size_t i = 0; i < segments.size(); ++i) {
        const int tier = static_cast<int>(i) + 1;
        const bool filled = tier <= selected, closed = tier > open;
        // With 2 selected and 1 open, the first segment is active, the second activelocked and the
        // third inactive. An open tier above the selected one is disabled.
        const char* look = filled ? (closed ? "activelocked" : "active") : (closed ? "inactive" : "disabled");
        segments[i]->setFrame(art::cardSelection[fmt::format("boostbar{}_{}", tier, look)]);
        labels[i]->visible = tier == selected;
    }
}
