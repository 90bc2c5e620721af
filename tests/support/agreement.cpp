// Does the game hold what the server holds? A file of its own, so that the tour does without the test library.
#include "base/preferences.h"
#include "game/state/player.h"
#include "game/top_bar/top_menu.h"
#include "rules/looks.h"
#include "tests/support/player.h"

#include <gtest/gtest.h>

namespace {
// Equal values give an empty text, so callers can join the results of many comparisons and take an
// empty whole for agreement.
std::string difference(std::string_view what, const Record& here, const Record& there) {
    return here == there ? "" : fmt::format("{}: {} here, {} on the server. ", what, writeRecord(here), writeRecord(there));
}

// Compares the numbers the bar displays, which can trail the held ones while a counter is still
// running. Before the bar is built there is nothing to compare.
std::string shownDifferences(const server::Account& account) {
    if (!topMenu().isBuilt()) return "";
    const auto shown = [](Balance balance) { return topMenu().counter(balance).shown(); };
    int powerUps = 0;
    // The kinds are numbered from 1, and the bar shows only their sum.
    for (int kind = 1; kind <= rules::powerUpCount; ++kind) powerUps += account.powerUps(kind);
    return difference("The top bar's tokens", shown(Balance::tokens), account.tokens()) +
           difference("The top bar's cash", shown(Balance::cash), account.cash()) +
           difference("The top bar's power-ups", shown(Balance::powerUps), powerUps);
}
} // namespace

// Looks at the game's own profile, not at the screen, so it can be used during a round as well.
std::string Player::heldDifferences() {
    std::string all;
    for (const char* name : {"credits", "coins", "power_ups", "level"})
        all += difference(name, field(player().getProfileData(), name), field(account().profile(), name));
    return all;
}

std::string Player::taskDifferences() {
    const Record& here = player().getCurrentWeeklyCData();
    if (whole(here, "weekId") != server().now().week()) return ""; // the next lobby begins the new week
    return difference("The week's tasks", here, field(field(account().data, "extdProfileDetails"), "quest_info"));
}

// Checks what depends on time: the event, the clock, the day's tasks, the week's chests and the
// league.
std::string Player::calendarDifferences() {
    auto& here = player();
    const auto now = server().now();
    const Record& week = field(account().own(), "week");
    auto all = difference("The event", here.getEventName(), text(server().keyFile, "eventName"));
    // In seconds; together they allow the two clocks to be 32 apart, either way, before it counts
    // as a difference.
    constexpr double waited = 30, rounded = 2; // the answer that told it
    if (std::abs(here.getUTCTime() - now.utc) > waited + rounded) all += "The server's clock goes wrong here. ";
    if (here.isNewDay() || here.isNewWeek()) all += "The tasks are those of another day, or the chests of another week. ";
    // Bingos shown here are stale unless the server has some for the present week. A game that
    // shows none is never at fault.
    const bool inLeague = whole(week, "id") == now.week() && whole(week, "bingos") > 0;
    if (here.getWeeklyBingo() > 0 && !inLeague) all += "The league is last week's. ";
    return all;
}

std::string Player::otherDifferences() {
    auto& here = player();
    const Record& there = account().data;
    const Record &profile = field(there, "profileData"), &extended = field(there, "extdProfileDetails"),
                 &today = field(there, "dailyTournament"), &bought = field(field(there, "server"), "bought");
    auto all = difference("specials", here.getSpecials(), field(there, "specials"));
    for (const char* name : {"avatar", "current_frame", "cflag"})
        all += difference(name, field(here.getProfileData(), name), field(profile, name));
    if (field(here.getDailyTourData(), "timerId") == field(today, "timerId")) // else its lobby fetches the new day
        for (const char* name : {"gameMode", "userGamePlayed", "coins"})
            all += difference(fmt::format("The tournament's {}", name), field(here.getDailyTourData(), name), field(today, name));

    // Only having more here than on the server is a difference: 3 here against 5 there passes, 6
    // against 5 is reported.
    const auto potions = numbersFrom(field(extended, "event_req")); // those of the last rounds are told in the kitchen
    for (size_t kind = 0; kind < potions.size(); ++kind)
        if (const auto name = rules::potions[kind].count; whole(here.getPotionsData(), name) > potions[kind])
            all += difference(name, here.getPotionsData()[name], potions[kind]);

    // A style is a whole number, 1 if none was chosen. Numbers above the last city look don't name
    // the style themselves, so the image is read in its place. Either must be among the player's
    // daubers or the rewards of an event.
    Record daub = asWhole(engine->preferences->get("currentDaub"), 1);
    if (daub > rules::lastCityLook) daub = engine->preferences->get("currentDaubImage");
    if (!rules::lists(field(profile, "daubers"), daub) && !rules::lists(field(field(extended, "event_reward"), "d"), daub))
        all += fmt::format("The daub style {} isn't the player's. ", writeRecord(daub));

    // Both products remove the ads, so one purchase of each makes two and is reported as paid
    // twice.
    const int removals = whole(bought, "remove_ads") + whole(bought, "remove_ads_2021");
    for (const auto& [product, times] : {std::pair{"unlock_8_cards", whole(bought, "unlock_8_cards")}, {"remove_ads", removals}})
        if (times > 1) all += fmt::format("{} was paid {} times. ", product, times);
    return all;
}

// Steps the engine until nothing differs or the patience runs out, since answers and running
// counters need time. The comparison comes before the look at the clock, so even a patience of
// zero compares once. A failure carries the differences of the last try.
testing::AssertionResult Player::agreesWithServer(Millis patience) {
    for (const auto end = engine->clock.now() + patience;; engine->step()) {
        const auto differences = heldDifferences() + shownDifferences(account());
        if (differences.empty()) return testing::AssertionSuccess();
        if (engine->clock.now() >= end) return testing::AssertionFailure() << differences;
    }
}
