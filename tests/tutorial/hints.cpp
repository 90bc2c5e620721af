// The lobby's chain of hints, and those of the round that the first minutes don't meet.
#include "base/preferences.h"
#include "game/tutorial/tutorial.h"
#include "tests/round/seat.h"

#include <gtest/gtest.h>

namespace {
// Checks which hint comes when, where it stands and how it goes away, by calling the tutorial
// directly instead of playing up to it. What a player has already seen is kept in the "tutorial"
// preference, and replacing it puts a test at a chosen point of the chain. The lobby's tests read
// the hint on display from its picture. Those of the round use bare groups on the stage, or a seat
// in a real round where numbers have to be called and daubed.
void haveSeen(const Record& hints) { engine().preferences->set("tutorial", hints); }

// Joins the names of all the hints on display, so two at once give something like "rollmenu" and
// fail a comparison with either. An empty string means none.
std::string hintShown(const Player& player) {
    std::string shown;
    for (const char* hint : {"dailyreward", "roll", "menu", "unlockcity", "booster", "collection", "navigate"})
        if (player.sees(art::tutorial[fmt::format("hint_{}", hint)])) shown += hint;
    return shown;
}

struct InTheLobby : Player {
    explicit InTheLobby(PlayerOptions options = {}) : Player(std::move(options)) {
        toLobby();
        wait(4s);
    }
    void dismiss() {
        // A touch that comes too early leaves the hint standing, so this waits first.
        wait(1100ms);
        tap(Point{screen().middle().x, 170});
    }
};
} // namespace

TEST(LobbyHints, each_call_shows_the_next_one_that_is_due) {
    InTheLobby player;
    // The lobby's hints come only after "gameplay" has been seen and as long as "finished" has
    // not.
    haveSeen({{"gameplay", true}});
    const auto anchor = stage().group({.x = 400, .y = 1000});
    // Whichever hint is due, the call is the same: dailyReward() shows the next unseen one, and
    // dismissing it lets the following call move on.
    const auto next = [&] {
        tutorial().dailyReward(anchor, {});
        const auto shown = hintShown(player);
        player.dismiss();
        EXPECT_EQ(hintShown(player), "");
        return shown;
    };
    // The chain stops after the collection, because the hint about the cities waits for a second
    // city to be unlocked.
    for (const char* hint : {"dailyreward", "roll", "menu", "unlockcity", "booster", "collection", ""}) EXPECT_EQ(next(), hint);
    ::player().setUnLockedCities(2);
    EXPECT_EQ(next(), "navigate");
    EXPECT_EQ(next(), "");
}

TEST(LobbyHints, none_comes_at_the_wrong_time) {
    InTheLobby player;
    // First nothing has been seen, so the first game is still to come; then the whole tutorial is
    // finished. Neither is a time for hints.
    for (const Record& seen : {Record(), Record{{"gameplay", true}, {"finished", true}}}) {
        haveSeen(seen);
        tutorial().rollBtn({});
        EXPECT_EQ(hintShown(player), "") << seen;
    }
    haveSeen({{"gameplay", true}});
    // Without an anchor the daily reward can't be pointed at, and no other hint may take its
    // place.
    tutorial().dailyReward({}, {});
    EXPECT_EQ(hintShown(player), "") << "nothing to point at";
    ::player().setRewardClaimed(1);
    tutorial().dailyReward(stage().group({.x = 400, .y = 1000}), {});
    EXPECT_EQ(hintShown(player), "roll") << "the reward was taken on another device";
    // The hint on display has to go first, or the check below would find it instead of a new one.
    tutorial().removeLobbyHint();
    ::player().setInGame(true);
    tutorial().rollBtn({});
    EXPECT_EQ(hintShown(player), "");

    ::player().setInGame(false);
    tutorial().rollBtn({});
    // Clearing must leave the tutorial usable: the next call has to build what it needs again.
    tutorial().clear();
    EXPECT_EQ(hintShown(player), "");
    tutorial().menuBtn({});
    EXPECT_EQ(hintShown(player), "menu") << "with a new layer and a new sheet";
}

TEST(LobbyHints, none_follows_a_daily_spin_that_could_not_be_opened) {
    InTheLobby player;
    haveSeen({{"gameplay", true}});
    player.unplug();
    player.tap("DAILY SPIN");
    player.until("No Internet Connection", 3s);
    player.wait(200ms);
    EXPECT_EQ(hintShown(player), "");
}

TEST(LobbyHints, an_early_touch_leaves_the_hint_and_a_later_one_works_what_it_hits) {
    InTheLobby player;
    // With the menu and the cities already seen, the booster is the next one due.
    haveSeen({{"gameplay", true}, {"menuButton", true}, {"unlockCity", true}});
    tutorial().menuBtn({});
    player.tap(Point{screen().middle().x, 170});
    EXPECT_EQ(hintShown(player), "booster");
    player.wait(500ms);
    // One touch does two things: it ends the hint, which then counts as seen, and it presses the
    // button below.
    player.tap("PLAY");
    EXPECT_TRUE(::player().getTutorial("booster"));
    player.until("Card Selection");
}

TEST(LobbyHints, they_stand_beside_their_things_on_every_screen) {
    for (const auto& [width, height] : {std::pair{1024, 768}, {1280, 720}, {1680, 720}}) {
        InTheLobby player({.width = width, .height = height});
        // With the collection marked as seen and two cities open, four hints are left: menu,
        // cities, booster and navigation.
        haveSeen({{"gameplay", true}, {"collection", true}});
        ::player().setUnLockedCities(2);
        // Has to follow the order of the chain, because each call below shows whichever hint is
        // due next.
        const std::pair<const char*, Point> things[] = {
            {"in this menu", player.where("MENU").middle()},
            {"you reach higher levels", {screen().width - 120, screen().height * 0.7f}},
            {"which gives bonuses in game", topMenu().boostPlace()},
            {"easily here", player.where("CITIES").middle()}};
        for (const auto& [words, thing] : things) {
            SCOPED_TRACE(fmt::format("{} at {}x{}", words, width, height));
            tutorial().menuBtn({});
            const Box hint = player.all(words).at(0)->parent()->bounds();
            // What the hint shares with the screen is the whole hint, so no part of it sticks out.
            EXPECT_EQ(hint, hint.shared({0, 0, screen().width, screen().height}));
            EXPECT_FALSE(hint.contains(thing));
            // The thing may lie at most 90 outside the hint on each side. For a hint from 100 to
            // 300 across, that is from 10 to 390.
            EXPECT_TRUE((Box{hint.left - 90, hint.top - 90, hint.right + 90, hint.bottom + 90}.contains(thing)));
            player.dismiss();
        }
    }
}

TEST(LobbyHints, their_words_are_sized_by_language_but_stay_readable) {
    InTheLobby player({.language = "ja"});
    haveSeen({{"gameplay", true}});
    tutorial().dailyReward(stage().group({.x = 400, .y = 1000}), {});
    // In Japanese this line shrinks to nine tenths, 35 to 31.5, while the one below has to stand
    // at exactly 30.
    EXPECT_FLOAT_EQ(player.all(translated("Collect it now!")).at(0)->size(), 35 * 0.9f);
    EXPECT_FLOAT_EQ(player.all(translated("Your daily reward is ready.")).at(0)->size(), 30);
}

TEST(RoundHints, the_shadow_card_is_explained_once_also_after_the_first_game) {
    Player player;
    haveSeen({{"gameplay", true}});
    const auto cards = stage().group();
    tutorial().shadowCard(cards->group({.x = 600, .y = 600}), cards);
    EXPECT_TRUE(player.sees("shadow card."));
    player.wait(3800ms);
    // The hint counts as seen when it ends, not when it appears: not yet after 3.8 seconds, but
    // after 4.1.
    EXPECT_FALSE(::player().getTutorial("shadowCard"));
    player.wait(300ms);
    EXPECT_TRUE(::player().getTutorial("shadowCard"));
    EXPECT_FALSE(player.sees("shadow card."));
    // Called again, it must show nothing, even for another card.
    tutorial().shadowCard(cards->group(), cards);
    EXPECT_FALSE(player.sees("shadow card."));
}

TEST(RoundHints, the_power_ups_hint_stays_until_it_is_used_or_the_round_is_left) {
    // Forgets all hints and turns auto off when the round begins, so the power-up waits for the
    // player.
    Seat player({.powerUp = 3, .begun = [](Seat&) { haveSeen({}), ::player().setAutoPowerUp(false); }});
    // Calls the first three numbers of a column and daubs them, which is enough to make the
    // power-up ready.
    const auto charge = [&](int letter) {
        auto numbers = player.column(letter);
        numbers.resize(3);
        player.call(numbers);
        for (const int number : numbers) player.daub(number);
        player.until("Powerup is ready.", 10s);
        player.wait(2s);
    };
    charge(0);
    player.tap(art::game["MoneySquare"]);
    EXPECT_FALSE(player.sees("Powerup is ready."));
    player.wait(8s);
    // Another column, since the first three numbers of the first one are already marked.
    charge(1);
    player.unplug();
    // Losing the connection ends in the lobby, and the hint must not be carried along.
    player.until([&] { return player.inLobby(); });
    EXPECT_FALSE(player.sees("Powerup is ready."));
}

TEST(RoundHints, who_has_auto_on_can_read_why_uncalled_numbers_are_marked) {
    Seat player({.powerUp = 4, .begun = [](Seat&) { haveSeen({}); }});
    auto numbers = player.column(0);
    numbers.resize(3);
    player.call(numbers);
    for (const int number : numbers) player.daub(number);
    player.until("Auto uses your powerup.", 10s);
    EXPECT_TRUE(player.sees("It daubs uncalled numbers"));
    // The hint stands to the right of the card and doesn't cover its numbers.
    EXPECT_GT(player.where(art::tutorial["hint_powerup"]).left, player.where(art::game["card"]).right);
    player.wait(3900ms);
    // Three daubed numbers, the free cell and two that the power-up marked make six.
    EXPECT_EQ(std::ranges::count(player.card().marked, true), 6) << "with the free cell";
    EXPECT_TRUE(player.sees("It daubs uncalled numbers"));
    player.wait(300ms);
    EXPECT_FALSE(player.sees("It daubs uncalled numbers"));

    // The round above has told it once, so the first call here is the second time and still shows
    // it; the next call shows nothing.
    for (const bool told : {true, false}) { // twice is enough
        tutorial().gamePowerUp(stage().group(), true);
        player.wait(300ms);
        EXPECT_EQ(player.sees("It daubs uncalled numbers"), told);
        tutorial().removePowerUp(0ms);
        player.wait(500ms);
    }
}

TEST(RoundHints, the_bingo_glow_is_for_the_first_game_unless_it_is_forced) {
    Player player;
    const auto card = stage().group({.x = 500, .y = 300});
    const auto bingo = button(*card, {.up = art::game["Bingo_on"], .down = art::game["Bingo_on"], .y = 400});
    const auto glows = [&] { return player.sees(art::tutorial["bingoeffect"]); };
    // No first game is under way, so without being forced there is no glow.
    tutorial().bingo(bingo);
    EXPECT_FALSE(glows());
    tutorial().bingo(bingo, card, true);
    EXPECT_TRUE(glows());
    // The forced glow isn't steady: it has to be out at some moment within two seconds.
    player.until([&] { return !glows(); }, 2s);

    // With nothing seen yet this counts as the first game, and the glow comes without being
    // forced.
    haveSeen({});
    tutorial().bingo(bingo);
    // The glow is the last child of the card. The button stands at 300 + 400 = 700 on the screen,
    // and the glow's middle lies 5 above it.
    EXPECT_EQ(card->child(card->count() - 1)->bounds().middle(), (Point{500, 695}));
    card->remove();
    EXPECT_FALSE(glows());
}
