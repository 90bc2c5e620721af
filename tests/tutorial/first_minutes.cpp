// A player's first ten minutes: the whole way, the short cut, and a break at every step.
#include "base/preferences.h"
#include "game/top_bar/top_menu.h"
#include "tests/support/analytics.h"
#include "tests/tutorial/newcomer.h"

#include <gtest/gtest.h>

// Takes a new player through the first ten minutes and checks at the stops what is shown, what can
// be touched and what the server has stored. Newcomer does the walking: goOnTo() performs the
// touches up to a step, and the test looks around there. Besides the whole way there are cards
// that don't come, skipping, a lost connection and play in a later city. The last test breaks off
// at a given step in one of three ways and then taps along until the cards are offered again.
TEST(FirstMinutes, from_the_clouds_to_the_first_building_and_back_to_play) {
    Newcomer player;
    // Reads the number on display, which can differ from the credits the player has: it is 0 until
    // the welcome bonus is collected and equals them afterwards.
    const auto tokensShown = [] { return topMenu().counter(Balance::tokens).shown(); };
    EXPECT_EQ(tokensShown(), 0);
    player.goOnTo(Newcomer::buildModePanel);
    EXPECT_EQ(tokensShown(), ::player().getCredits());
    player.tap(Point{screen().middle().x, screen().bottom() - 170}); // the panel covers PLAY
    EXPECT_EQ(logged("button_playBtn").size(), 0u);

    player.goOnTo(Newcomer::play);
    EXPECT_TRUE(player.sees("Start a new Bingo game!"));
    player.tap("MENU");
    EXPECT_EQ(logged("button_menu").size(), 0u) << "nothing else can be touched";

    player.goOnTo(Newcomer::cards);
    EXPECT_FALSE(player.sees("Skip Tutorial"));
    EXPECT_FALSE(player.sees(art::cardSelection["Close_up"]));
    EXPECT_EQ(logged("button_play").size(), 1u);
    EXPECT_EQ(logged("card_selection_tut").size(), 1u);

    player.goOnTo(Newcomer::shadowCard);
    // The middle of the words has to lie on the screen, since a text found there could still be
    // out of view. The extra parentheses keep the commas in the braces from splitting the macro's
    // arguments.
    EXPECT_TRUE((Box{0, 0, screen().width, screen().height}.contains(player.where("shadow card.").middle())));
    EXPECT_TRUE(player.sees("shadow card."));
    player.goOnTo(Newcomer::bingo);
    EXPECT_FALSE(player.sees("Possible Bingo Patterns"));
    player.goOnTo(Newcomer::rewards);
    // All three hints belong to the round and must be gone when the rewards appear.
    for (const char* hint : {"hint_powerup", "bingoeffect", "hint_shadowcard"})
        EXPECT_FALSE(player.sees(art::tutorial[hint])) << hint;

    player.goOnTo(Newcomer::firstBuilding);
    EXPECT_EQ(whole(player.account().stats(), "total_bingos"), 1);
    EXPECT_FALSE(player.sees("Your daily reward is ready.")) << "while Wexley speaks";
    player.tap("MENU");
    EXPECT_EQ(logged("button_menu").size(), 0u);
    player.goOnTo(Newcomer::buildMode);
    player.tap(::player().getBuildingAxises(1));
    player.wait(300ms);
    // Several texts can read "Build". The one to press lies inside the right edge and more than
    // 100 above the bottom.
    for (const auto& build : player.all("Build"))
        if (const Point at = build->bounds().middle(); at.y < screen().bottom() - 100 && at.x < screen().right()) player.tap(at);
    // Waits for the server's record of the first city to reach 1, not merely for the picture to
    // change.
    player.until([&] { return asWhole(player.account().extended()["city_building"][0]) == 1; }, 5s);
    player.wait(10s);
    player.tap("Back to cities");
    player.wait(2s);
    EXPECT_TRUE(player.agreesWithServer());

    player.tap("PLAY");
    player.until("Seconds");
    player.wait(1s);
    // The second visit to the cards is an ordinary one: no hint, and the close button that was
    // missing the first time.
    EXPECT_FALSE(player.sees(art::tutorial["hint_card"]));
    EXPECT_TRUE(player.sees(art::cardSelection["Close_up"]));
}

TEST(FirstMinutes, cards_that_never_come_leave_a_way_out_and_back) {
    Newcomer player;
    player.goOnTo(Newcomer::cards);
    // Has to be set before the tap, which sends the request that gets no answer.
    player.server().mishap("getCard", {.kind = server::Mishap::drop});
    player.tap(art::cardSelection["4card"]);
    player.wait(11s);
    EXPECT_FALSE(player.sees(art::tutorial["hint_card"])) << "there is nothing to choose any more";
    player.tap(art::cardSelection["Close_up"]);
    player.until([&] { return player.sees(art::mainmenu["playup"]); });
    player.wait(1s);
    player.tap(art::mainmenu["playup"]);
    player.until("Seconds");
    // The dropped answer was for one request, so this second try gets its cards.
    player.tap(art::cardSelection["4card"]);
    player.until([&] { return player.room().hasCards(player.account().uid()); });
}

TEST(FirstMinutes, no_stake_that_is_still_closed_stands_under_the_hint_about_the_cards) {
    Newcomer player;
    player.goOnTo(Newcomer::play);
    player.tap(art::mainmenu["playup"]);
    const auto boost = art::cardSelection["Boost_+_button_up"];
    // Raises the stake whenever the button can be seen, so that it stands as high as it will go
    // when the hint comes up.
    for (const auto hint = art::tutorial["hint_card"]; !player.sees(hint); player.wait(100ms))
        if (player.sees(boost)) player.tap(boost);
    EXPECT_FALSE(player.sees("Unlocks at Bingo city:"));
    // The stake reached must also be one that can be played, so the server has to deal a card for
    // it.
    player.tap(art::cardSelection["1card"]);
    player.until([&] { return player.room().hasCards(player.account().uid()); });
}

TEST(FirstMinutes, skipping_leads_to_the_lobbys_hints) {
    Newcomer player;
    player.goOnTo(Newcomer::play);
    player.tap("Skip Tutorial");
    EXPECT_FALSE(player.sees("Start a new Bingo game!"));
    EXPECT_TRUE(player.sees("You can access more options"));
    // A touch right after a hint appears is ignored, so PLAY is tapped a little later.
    player.wait(600ms);
    player.tap("PLAY");
    player.until("Seconds");
    player.wait(1s);
    EXPECT_FALSE(player.sees("You can access more options"));
    EXPECT_FALSE(player.sees(art::tutorial["hint_card"]));

    // Skipping has to outlast a restart: the lobby's hints go on and the offer to skip doesn't
    // come back.
    player.restart();
    player.toLobby();
    player.until("You unlocked the Daily Challenge.");
    player.tapAnywhere(); // what lies over a hint keeps the touch from it
    player.wait(5s);
    EXPECT_FALSE(player.sees("Skip Tutorial"));
    ASSERT_TRUE(player.sees("Your daily reward is ready."));
    const Box hint = player.all("Collect it now!").at(0)->parent()->bounds();
    player.tap(Point{hint.left + 90, hint.bottom + 50}); // where it points
    player.until("COLLECT", 5s);
    EXPECT_FALSE(player.sees("Your daily reward is ready."));
    player.wait(5s);
    // Closing the daily spin brings the next hint of the chain.
    player.tap(art::dailySpin["Close_up"]);
    player.until("New cities will unlock when", 2s);
}

TEST(FirstMinutes, play_is_still_pointed_at_when_no_room_could_be_reached) {
    Newcomer player;
    player.goOnTo(Newcomer::play);
    // Cut off before PLAY is touched, so the room can't be reached at all.
    player.unplug();
    player.tap(art::mainmenu["playup"]);
    player.until("Connection Interrupted");
    player.plug();
    player.wait(300ms);
    player.tap("Continue");
    player.tap("CITIES");
    EXPECT_FALSE(::player().getTutorial("navigate")) << "the veil lies over the whole lobby";
    // The step still stands at play, so this touches PLAY again and waits for the hint about the
    // cards.
    player.goOnTo(Newcomer::cards);
}

TEST(FirstMinutes, no_window_can_be_opened_before_play_is_pointed_at_again) {
    Newcomer player;
    player.goOnTo(Newcomer::play);
    player.restart();
    player.toLobby();
    // Taps MENU at each look until the hint covers it. A tap that gets through ends the wait too,
    // and the check below then fails at once.
    player.until([&] {
        player.tap("MENU");
        return player.sees("Start a new Bingo game!") || !logged("button_menu").empty();
    });
    EXPECT_EQ(logged("button_menu").size(), 0u) << "it would stay open under the hint, and under the round";
}

TEST(FirstMinutes, outside_the_first_city_the_bingo_glows_steadily_until_it_is_called) {
    for (const int city : {1, 2}) {
        SCOPED_TRACE(city);
        Newcomer player;
        player.goOnTo(Newcomer::play);
        // Written to the server's account before the restart, which is when the client reads it
        // again.
        player.account().profile()["cities"] = 2; // played on another device
        ::player().setActiveCity(city);
        player.restart();
        player.toLobby();
        player.until("Start a new Bingo game!");
        player.goOnTo(Newcomer::bingo);
        // If the restart fell back to the first city, the second pass would repeat the first and
        // prove nothing.
        ASSERT_EQ(::player().getActiveCity(), city);

        const auto glows = [&] { return player.sees(art::tutorial["bingoeffect"]); };
        bool steady = true; // the card's own glow comes and goes
        // Steps frame by frame, so a single frame without the glow makes steady false. That is
        // expected in city 1, where the glow blinks, but not in city 2.
        for (int frame = 0; frame < 120; ++frame, player.engine->step()) steady &= glows();
        EXPECT_EQ(steady, city == 2);
        player.callBingo();
        EXPECT_FALSE(glows());
    }
}

namespace {
// Killed restarts the game, unplugged takes the connection away for two seconds, away suspends the
// game for three.
enum Break { killed, unplugged, away };
// The step at which the break comes, and the kind of break.
struct Interrupted : testing::TestWithParam<std::tuple<Newcomer::Step, Break>> {};
} // namespace

TEST_P(Interrupted, the_player_finds_back_to_the_cards_and_sees_nothing_twice) {
    const auto [step, how] = GetParam();
    Newcomer player;
    player.goOnTo(step);
    if (how == killed) {
        player.restart();
        player.toLobby();
    } else if (how == away) {
        player.engine->suspend();
        player.engine->resume(3s);
        // From the shadow card to the bingo a round is running. It is played to its end without
        // the player, so that the way back can lead to new cards.
        if (step >= Newcomer::shadowCard && step <= Newcomer::bingo) player.sitOutRound();
    } else {
        player.unplug();
        player.wait(2s);
        player.plug();
    }

    // Whether a hint must not show any more. Those of earlier steps are over; that of the step
    // itself only after a restart, since otherwise it may still be on the screen. Broken off at
    // the greeting, Wexley may go on after a lost connection but not begin again after a restart.
    const auto over = [&](Newcomer::Step hint) { return step > hint || (step == hint && how == killed); };
    bool pointedAtPlay = false;
    // The waits add up to 103.5 seconds at most, 4 for the first look and half a second for each
    // of the other 199. The goal is a card on offer with the countdown running.
    for (int look = 0; look < 200 && !(player.sees(art::cardSelection["1card"]) && player.sees("Seconds")); ++look) {
        player.wait(look == 0 ? 4s : 500ms);
        ASSERT_FALSE(step > Newcomer::welcomeBonus && player.sees("Welcome Bonus"));
        ASSERT_FALSE(over(Newcomer::greeting) && player.sees("I am Wexley"));
        ASSERT_FALSE(over(Newcomer::buildModePanel) && player.sees("Go Play"));
        ASSERT_FALSE(over(Newcomer::firstBuilding) && (player.sees("Cool! You have enough") || player.sees("Skip Tutorial")));
        // Gathered over all looks, because the hint may come and go long before the cards are
        // reached.
        pointedAtPlay |= player.sees("Start a new Bingo game!");
        player.tapOn();
        // One way on is taken per look. PLAY comes last because a panel can cover it.
        if (player.sees("Go Play")) player.tap("Go Play");
        else if (player.sees("button to start building")) player.tap(screen().middle() + Point{0, 75});
        else if (player.sees("Back to cities")) player.tap("Back to cities");
        else if (player.sees(art::mainmenu["playup"])) player.tap(art::mainmenu["playup"]);
    }
    EXPECT_TRUE(player.sees(art::cardSelection["1card"])) << testing::PrintToString(player.texts());
    // Killed at the rewards, the player is shown PLAY again; killed at the first building, no
    // longer.
    if (how == killed) EXPECT_EQ(pointedAtPlay, step < Newcomer::firstBuilding) << "until a round has been played to its end";
}

// Eleven steps with three breaks each make 33 cases. The build mode after them is left out.
INSTANTIATE_TEST_SUITE_P(FirstMinutes, Interrupted,
                         testing::Combine(testing::Values(Newcomer::welcomeBonus, Newcomer::greeting, Newcomer::buildModePanel,
                                                          Newcomer::play, Newcomer::cards, Newcomer::patterns,
                                                          Newcomer::shadowCard, Newcomer::powerUp, Newcomer::bingo,
                                                          Newcomer::rewards, Newcomer::firstBuilding),
                                          testing::Values(killed, unplugged, away)));
