// The rewards that wait in the lobby, the daily reward and the wheels.
#include "game/daily/daily_challenge_ui.h"
#include "game/daily/notices.h"
#include "game/daily/power_up_spinner.h"
#include "tests/daily/collector.h"
#include "tests/tour/tour.h"

namespace {
// The table is also the order in which the windows must come: a row is awaited by words found in
// its window, and its button has to be pressed before the next row is looked for. A window that
// comes out of turn stops the walk at that row.
void everythingThatWaits(Tour& tour, Collector& player, const std::string& suffix) {
    player.comeBack(owedEverything);
    const std::tuple<const char*, const char*, const char*> windows[]{
        {"login-bonus", "Login Bonus", "Collect"},          {"task-payout", "DAILY TASK", "Continue"},
        {nullptr, "Congratulations!", "Collect"},           {"league-news", "and gain better rewards", "Awesome!"},
        {"league-reward", "in Weekly Ranking!", "Collect"}, {"tournament-payout", "in Daily Tournament", "Collect"},
        {"refund", "Your Lost Tokens", "ACCEPT"},           {"referral", "Referral Bonus", "ACCEPT"}};
    for (const auto& [name, words, button] : windows) {
        player.await(words);
        player.pass(1500ms);
        // A row without a name is a window that gets no picture. It still has to be awaited and
        // closed, since the next one waits behind it.
        if (name) tour.picture(player, name + suffix);
        player.press(button);
    }
    player.wait(600ms);
    // The flight is pictured for English alone, whose suffix is empty; the other languages just
    // let it pass.
    if (suffix.empty()) tour.picture(player, "reward-flies");
    player.pass(5s);
}

void aDaysWheels(Tour& tour, Collector& player, const std::string& suffix) {
    // The time runs from the moment the words are found, so a slow window does not shift what the
    // picture catches.
    const auto picture = [&](const std::string& name, const char* words, Millis after) {
        player.await(words);
        player.pass(after);
        tour.picture(player, name + suffix);
    };
    player.deal("free", 5);
    player.tapWheelIcon();
    picture("daily-reward", "COLLECT", 1500ms);
    player.press("COLLECT");
    picture("free-wheel", "SPIN", 1s);
    player.tap(art::dailySpin["upgrade"]);
    picture("double-wheel", "double_reward_1", 1s);
    // The double wheel is only looked at. Waiting for Daily_Spin_1 makes sure the change back is
    // done before SPIN is pressed.
    player.tap(art::dailySpin["downgrade"]);
    player.await("Daily_Spin_1");
    player.press("SPIN");
    // SPIN is still to be found while the wheel turns, so this picture falls 1.5 s into the turn.
    // COLLECT in the next line marks its end.
    picture("wheel-turns", "SPIN", 1500ms);
    picture("wheel-prize", "COLLECT", 2s);
    player.collectPrize();
    picture("golden-wheel", "Golden_Spin_1", 1s);
    player.closeWheel();
    player.pass(200ms);
    tour.picture(player, "spin-countdown" + suffix);
}

// The scope is a local, so it ends with the call and every window shown this way starts in a scope
// of its own.
void show(Tour& tour, Collector& player, const std::string& name, Task window) {
    Scope scope;
    scope.start(std::move(window));
    player.pass(1500ms);
    tour.picture(player, name);
}

// Wraps the tab in a plain Task, as show() takes one; what the tab gives back is dropped.
Task wheelWithTiers() { co_await PowerUpSpinner::spinnerTab(nullptr, {.tiers = true}); }
} // namespace

static Chapter rewards(85, "rewards", [](Tour& tour) {
    {
        // The block ends the newcomer before the next Collector is made, so the two never play
        // side by side.
        Collector newcomer({.newcomer = true});
        newcomer.pass(1s);
        tour.picture(newcomer, "welcome-bonus");
    }
    Collector player;
    everythingThatWaits(tour, player, "");
});

static Chapter dailySpin(86, "daily_spin", [](Tour& tour) {
    Collector player;
    aDaysWheels(tour, player, "");
});

static Chapter inGerman(87, "daily_german", [](Tour& tour) {
    Collector player({.language = "de"});
    aDaysWheels(tour, player, "-de");
    everythingThatWaits(tour, player, "-de");
});

static Chapter inItalian(64, "daily_italian", [](Tour& tour) {
    Collector player({.language = "it"});
    aDaysWheels(tour, player, "-it");
    everythingThatWaits(tour, player, "-it");
});

static Chapter powerUpWheel(88, "power_up_wheel", [](Tour& tour) {
    Collector player;
    // The count is saved before the wheel is made, because the tiers are to be drawn from it.
    for (const int spins : {1, 5}) {
        ::player().saveTierValues(spins);
        show(tour, player, fmt::format("tiers-after-{}-spins", spins), wheelWithTiers());
    }
    ::player().setSHOWFortuneWheel(1);
    player.account().own()["created"] = 0; // on the first day nothing sells power-ups
    ::player().setFirstDayLeft(0);
    player.deal("powerups", 15);
    player.tap("PLAY");
    player.until("Seconds");
    player.tap(art::cardSelection["2card"]);
    player.await("SPIN");
    player.pass(1s);
    tour.picture(player, "waiting-room-wheel");
    player.press("SPIN");
    player.await("COLLECT");
    player.pass(1750ms);
    tour.picture(player, "mega-win");
});

static Chapter unopened(89, "daily_rare", [](Tour& tour) {
    Collector player;
    player.becomeVip();
    player.tapWheelIcon();
    player.pass(2s);
    tour.picture(player, "daily-reward-vip");
    player.tap(art::dailySpin["Close_up"]);

    // Declared outside the loop, so it outlives both windows made from it. The number of bingos is
    // set before each of them is created.
    DailyChallengeUI challenge;
    for (const int bingos : {3, 10}) {
        ::player().setUserBingoDC(bingos);
        show(tour, player, fmt::format("challenge-{}-bingos", bingos), challenge.createDailyChallengUI(nullptr));
    }
    show(tour, player, "new-avatars", avatarMigrationPopup(nullptr));
    show(tour, player, "event-invitation", halloweenEvent(nullptr));

    // Has to be in place before the roulette starts. It gives the same 350 coins on each run, so
    // the pictures can be compared.
    player.server().add("connector.gameHandler.GiveTreasure",
                        [](server::Request&) { return Record{{"msg", "CN"}, {"coins", 350}, {"giftId", 50}}; });
    Scope scope;
    scope.start(TreasureRoulette::show(nullptr, std::make_shared<TreasureNotes>()));
    // Just the first entry spells out std::pair; the others take their type from it. The times add
    // up: the pictures are taken 2750, 8000 and 10500 ms after the start.
    for (const auto& [name, after] :
         {std::pair{"treasure-opens", 2750ms}, {"treasure-rolls", 5250ms}, {"treasure-prize", 2500ms}}) {
        player.pass(after);
        tour.picture(player, name);
    }
});
