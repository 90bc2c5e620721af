// Does the game hold what the server holds? A file of its own, so that the tour does without the test library.
#include "game/state/player.h"
#include "game/top_bar/top_menu.h"
#include "tests/support/player.h"

#include <gtest/gtest.h>

namespace {
std::string difference(std::string_view what, const Record& here, const Record& there) {
    return here == there ? "" : fmt::format("{}: {} here, {} on the server. ", what, writeRecord(here), writeRecord(there));
}

std::string shownDifferences(const server::Account& account) {
    if (!topMenu().isBuilt()) return "";
    const auto shown = [](Balance balance) { return topMenu().counter(balance).shown(); };
    int powerUps = 0;
    for (int kind = 1; kind <= tables::powerUpCount; ++kind) powerUps += account.powerUps(kind);
    return difference("The top bar's tokens", shown(Balance::tokens), account.tokens()) +
           difference("The top bar's cash", shown(Balance::cash), account.cash()) +
           difference("The top bar's power-ups", shown(Balance::powerUps), powerUps);
}
} // namespace

std::string Player::heldDifferences() {
    std::string all;
    for (const char* name : {"credits", "coins", "power_ups", "level"})
        all += difference(name, field(player().getProfileData(), name), field(account().profile(), name));
    return all;
}

testing::AssertionResult Player::agreesWithServer(Millis patience) {
    for (const auto end = engine->clock.now() + patience;; engine->step()) {
        const auto differences = heldDifferences() + shownDifferences(account());
        if (differences.empty()) return testing::AssertionSuccess();
        if (engine->clock.now() >= end) return testing::AssertionFailure() << differences;
    }
}
