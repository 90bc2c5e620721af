// The potion event, played with taps.
#include "engine/clips.h"
#include "game/events/halloween_game_ui.h"
#include "game/top_bar/top_menu.h"
#include "tests/events/event_player.h"
#include "tests/results/ended_round.h"
#include "tests/support/analytics.h"
#include "tests/support/finger.h"

#include <gtest/gtest.h>

namespace {
using Shelf = std::vector<std::string>;
// Plays the potion event with taps: potions go from shelf to mixture, the server answers, and
// rewards and ranks are revealed. The kinds stand in the order of rules::potions, of the server's
// "event_req" and of the counts on the shelf, so one index serves them all. Most tests fill the
// account first, open the kitchen and mix, and then compare the open game with the account. Others
// delay, lose or replace an answer to see that no potion is spent twice. The level bars are tested
// at the end on their own.
enum Kind : size_t { yellow, red, green, pink, blue };
constexpr Millis aMix = 3300ms; // until the screen takes touches again

// For moments when no answer is under way: experience, unlocked rewards, potion counts and boost
// times have to match the account one by one.
void expectTheServersWord(EventPlayer& player) {
    EXPECT_TRUE(player.agreesWithServer());
    Record& extended = player.account().extended();
    EXPECT_EQ(::player().getEventXp(), extended["event_xp"]);
    EXPECT_EQ(::player().getRewardUnlock(), extended["reward_unlock"]);
    for (size_t kind = 0; kind < rules::potions.size(); ++kind)
        EXPECT_EQ(field(::player().getPotionsData(), rules::potions[kind].count), extended["event_req"][kind]) << kind;
    for (const auto boost : rules::boosts)
        EXPECT_EQ(number(::player().getActiveBoostTime(), boost), number(player.account().extra(), boost)) << boost;
}
} // namespace

TEST(Potions, go_from_a_round_to_the_shelf_and_into_the_mixture_and_back) {
    EventPlayer player;
    player.openKitchen();
    EXPECT_TRUE(player.sees("You don’t have any potions."));
    player.choose(red);
    EXPECT_FALSE(player.sees(player.inMixture(red)));
    player.tap("BACK");

    settle(player, {.chests = {"potion_red", "potion_red", "potion_blue"}});
    player.openKitchen();
    EXPECT_EQ(player.shelf(), (Shelf{"x0", "x2", "x0", "x0", "x1"}));
    player.choose(blue);
    // With one potion in the mixture this does nothing; the count of requests below stays at 0.
    player.tap("COMBINE"); // not yet
    // The mixture holds two. Blue and the first red fill it, so the second red stays on the shelf
    // and x1 is left.
    player.choose(red), player.choose(red);
    EXPECT_EQ(player.shelf(), (Shelf{"x0", "x1", "x0", "x0", "x0"}));
    EXPECT_TRUE(player.sees("something amazing."));
    player.tap(player.inMixture(blue));
    EXPECT_TRUE(player.sees("Add 2 potions to the mixture."));
    player.tap("COMBINE");
    EXPECT_EQ(player.asked("combineEvents"), 0);

    Record sent;
    // Takes the place of the server's own answer: it keeps what was sent and refuses the mix.
    player.server().add("combineEvents",
                        [&](server::Request& request) { return sent = request.body["cArr"], Record{{"isError", true}}; });
    // One red is still in the mixture from before, so this makes the pair.
    player.choose(red);
    player.tap("COMBINE");
    player.wait(200ms);
    // Kinds are numbered from 1 here, so red, the second, is 2, unlike its index in Kind.
    EXPECT_EQ(sent["cominationString"], "22");
    EXPECT_EQ(sent["cominationVal"], 4);
    EXPECT_EQ(sent["potionsArr"], (Record{{"yellow", 0}, {"red", 2}, {"green", 0}, {"pink", 0}, {"blue", 0}}));
    EXPECT_EQ(player.shelf(), (Shelf{"x0", "x2", "x0", "x0", "x1"})); // a refusal costs nothing
}

TEST(Potions, count_once_when_the_player_chooses_before_the_server_has_told_them) {
    EventPlayer player;
    player.holdPotions({0, 2, 0, 0, 0});
    player.openKitchen();
    player.tap("BACK");
    // The kitchen opens with the counts it knew and hears the server's 2 seconds later, when a red
    // already stands in the mixture.
    player.server().mishap("getEventInfo", {.kind = server::Mishap::delay, .seconds = 2});
    player.openKitchen();
    player.choose(red);
    player.wait(3s);
    // The account still says 2. The one in the mixture has to be taken off that, or it would be
    // there twice.
    EXPECT_EQ(player.shelf()[red], "x1");
    player.tap(player.inMixture(red));
    EXPECT_EQ(player.shelf()[red], "x2");
    player.choose(red);
    // Closing puts the potion in the mixture back, so the game again agrees with the account.
    player.tap("BACK");
    expectTheServersWord(player);

    player.server().mishap("getEventInfo", {.kind = server::Mishap::delay, .seconds = 5});
    player.openKitchen();
    // Both reds are spent before the delayed answer arrives, and that answer must not bring them
    // back.
    player.combine(red, red);
    player.wait(7s);
    EXPECT_EQ(player.shelf()[red], "x0") << "what was told late is old";
    expectTheServersWord(player);
}

TEST(Potions, the_only_one_is_not_denied_while_it_stands_in_the_mixture) {
    EventPlayer player;
    player.holdPotions({0, 1, 0, 0, 0});
    player.openKitchen();
    player.tap("BACK");
    player.holdPotions({0, 0, 0, 0, 0}); // it is mixed on another device
    player.server().mishap("getEventInfo", {.kind = server::Mishap::delay, .seconds = 2});
    player.openKitchen();
    player.choose(red);
    EXPECT_FALSE(player.sees("You don’t have any potions."));
    EXPECT_TRUE(player.sees("Add 2 potions to the mixture."));
    player.wait(3s);
    // The server says 0 and one red stands in the mixture; the shelf stays at 0 instead of going
    // below it.
    EXPECT_EQ(player.shelf()[red], "x0");
}

TEST(Potions, a_hand_shows_the_way_until_the_first_mix) {
    EventPlayer player;
    // The fixture marks the tutorial as done, so it is undone before the kitchen opens.
    player.engine->preferences->set("eventTutorial", false);
    player.holdPotions({0, 5, 0, 0, 0});
    player.openKitchen();
    player.wait(500ms);
    player.tap("Go Play");
    player.wait(200ms);
    EXPECT_TRUE(player.sees(art::halloween_event["finger"]));
    player.choose(red), player.choose(red);
    EXPECT_TRUE(player.sees("mixture by tapping on it."));
    // The hand's way includes taking a potion out and putting one in again before COMBINE.
    player.tap(player.inMixture(red));
    player.choose(red);
    EXPECT_TRUE(player.sees("something amazing."));
    player.tap("COMBINE");
    player.wait(aMix);
    EXPECT_FALSE(player.sees(art::halloween_event["finger"]));
    EXPECT_EQ(player.engine->preferences->get("eventTutorial"), true);

    // The help can still be opened by its button, but the kitchen no longer shows it unasked.
    player.tap(art::halloween_event["helpup"]);
    player.tap("Go Play");
    player.tap("BACK");
    player.openKitchen();
    EXPECT_FALSE(player.sees("Go Play"));
}

TEST(Potions, every_pair_brews_a_reward) {
    EventPlayer player;
    // Six of each is just enough: a kind meets the four others once and itself once, and that pair
    // takes two.
    player.holdPotions({6, 6, 6, 6, 6}, 300);
    player.openKitchen();
    // other never passes one, so each pair comes once: 1 + 2 + 3 + 4 + 5 = 15 mixes.
    for (size_t one = yellow; one <= blue; ++one)
        for (size_t other = yellow; other <= one; ++other) {
            // A copy of what a mix can add to, so that before doesn't change along with the
            // account.
            const auto goods = [&] { return Record{player.account().profile(), player.account().extra()}; };
            const Record before = goods();
            player.combine(one, other);
            player.wait(aMix);
            EXPECT_NE(goods(), before) << one << other;
        }
    expectTheServersWord(player);
    EXPECT_EQ(::player().getEventXp(), 390);
    for (int boost = 1; boost <= 4; ++boost) EXPECT_TRUE(::player().getBoosterActive(boost));
    const auto events = logged("event_combineBtn");
    ASSERT_EQ(events.size(), 15u);
    // The second mix is red with yellow, logged with the lower number first whatever the order of
    // the taps.
    EXPECT_EQ(events[1]["potions"], "12"); // red was tapped first
    // The first mix took two yellows and the second one, which leaves 3 of the 6.
    EXPECT_EQ(events[1]["event_yellow"], "3");
}

TEST(Potions, a_brewed_boost_lights_up_in_the_kitchen) {
    EventPlayer player;
    player.holdPotions({6, 6, 6, 6, 6}, 300);
    player.openKitchen();
    // A boost counts as lit when an animation stands in front of its place in the top menu.
    const auto lit = [] {
        return std::ranges::any_of(
            rules::boosts, [](std::string_view boost) { return bool(inFront(topMenu().boostPlace(boost)).as<Skeleton>()); });
    };
    const auto boosts = [&] { return player.account().extra(); };
    for (size_t one = yellow; one <= blue; ++one)
        for (size_t other = yellow; other <= one; ++other) {
            const Record before = boosts();
            player.combine(one, other);
            player.until([&] { return player.account().extended()["event_req"][one] != 6; });
            if (boosts() == before) {
                player.wait(aMix);
                continue;
            }
            player.until(lit, aMix + 3s);
            // The first boost settles it; the remaining pairs aren't mixed.
            return;
        }
    FAIL() << "no pair brews a boost";
}

TEST(Potions, five_ranks_each_reveal_their_rewards) {
    EventPlayer player;
    ::player().setSHOWAvatar(1);
    for (int level = 1; level <= 5; ++level) {
        // Four points short of the next rank, so one mix reaches it: 21 for the first, which
        // begins at 25.
        player.holdPotions({0, 0, 0, 0, 2}, rules::eventSteps[level - 1] - 4);
        player.openKitchen();
        const auto rank = fmt::format("Lvl {}", level);
        const int tokens = player.account().tokens();
        EXPECT_TRUE(player.sees(rank));
        player.combine(blue, blue);
        player.until("+10");
        player.awaitReveal();
        EXPECT_FALSE(player.sees(rank));
        // The rank's tokens, 10 for the first and 50 for the fifth, stand in one column with their
        // label.
        EXPECT_EQ(player.where(std::to_string(10 * level)).middle().x, player.where("Token").middle().x);
        EXPECT_TRUE(player.sees("Avatar") && player.sees("Dauber") && player.sees("Frame"));
        EXPECT_EQ(::player().getShown(Balance::tokens), tokens + 10); // the mix's, not yet the level's
        player.tap(player.skipButton());
        player.skipReveal(); // a second press does nothing
        player.tap("BACK");
        expectTheServersWord(player);
        // Each rank adds an avatar, a dauber and a frame.
        EXPECT_EQ(::player().getNewLooks(), 3 * level);
    }
    EXPECT_EQ(::player().getRewardUnlock()["d"], (Record{"e1_d1", "e1_d2", "e1_d3", "e1_d4", "e1_d5"}));
    EXPECT_EQ(logged("event_levelup").size(), 5u);
}

TEST(Potions, a_reward_of_0_is_none_and_leaves_the_levels_tokens_to_the_reveal) {
    EventPlayer player;
    const int tokens = player.account().tokens(), cash = player.account().cash();
    // A made-up answer: nothing but two power-ups from the mix, and a rank whose token value is
    // the new balance and not the gain.
    player.server().add("combineEvents", [&](server::Request&) {
        return Record{{"newXp", 25},
                      {"combinationReward", {{"token", 0}, {"cash", 0}, {"mainPowerUps", {0, 0, 0, 2}}}},
                      {"levelUpReward", {{"token", tokens + 77}}}};
    });
    player.holdPotions({2, 0, 0, 0, 0});
    player.openKitchen();
    player.combine(yellow, yellow);
    player.until("+2");
    player.awaitReveal();
    // The reveal shows the gain, the new balance less the old.
    EXPECT_EQ(player.all("77").size(), 1u);
    // The shown balance waits for the reveal to hand the tokens over. A 0 from the mix must not be
    // read as an empty purse either.
    EXPECT_EQ(::player().getShown(Balance::tokens), tokens);
    EXPECT_EQ(::player().getCash(), cash);
}

TEST(Potions, the_row_of_ranks_glides_to_the_one_that_fills_unless_a_finger_holds_it) {
    EventPlayer player;
    for (const auto& [xp, next] : {std::pair{600, "Lvl 5"}, {1300, "COMING SOON"}}) {
        SCOPED_TRACE(next);
        // In view means that the whole label lies left of the screen's right edge.
        const auto isInView = [&] { return player.where(next).right < screen().width; };
        player.holdPotions({0, 0, 0, 0, 0}, xp);
        for (const bool held : {false, true}) {
            player.openKitchen();
            EXPECT_FALSE(isInView());
            // Holds the row for two seconds. Even after the lift it stays where it is, so the next
            // rank is in view only in the round without a finger.
            if (held) player.engine->press({900, 90});
            player.wait(2s);
            if (held) player.engine->lift();
            player.wait(2s);
            EXPECT_NE(isInView(), held);
            player.tap("BACK");
        }
    }
}

TEST(Potions, a_mix_that_goes_wrong_costs_nothing) {
    EventPlayer player;
    player.holdPotions({9, 0, 9, 0, 0});
    player.openKitchen();

    // The answer takes 12 seconds. BACK is tapped after 9 and must not close the kitchen while the
    // mix is under way.
    player.server().mishap("combineEvents", {.kind = server::Mishap::delay, .seconds = 12});
    player.combine(yellow, green);
    player.wait(9s);
    player.tap("BACK");
    ASSERT_TRUE(player.sees("COMBINE"));
    player.wait(2s);
    player.tap("Continue"); // after "Connection Interrupted"
    EXPECT_FALSE(player.sees(player.inMixture(green)));
    // The potions are already spent on the shelf, though the answer is still out; the experience
    // follows with it.
    EXPECT_EQ(player.shelf(), (Shelf{"x8", "x0", "x8", "x0", "x0"}));
    player.wait(2s);
    EXPECT_EQ(::player().getEventXp(), 4);
    expectTheServersWord(player);

    // The game still shows 8 greens, so it sends the mix and the server refuses. The yellow comes
    // back, and the green takes the server's count.
    player.account().extended()["event_req"][green] = 0; // spent on another device
    player.combine(yellow, green);
    player.wait(200ms);
    EXPECT_EQ(player.shelf(), (Shelf{"x8", "x0", "x0", "x0", "x0"}));

    player.server().keyFile.erase("eventName"); // the event ends
    player.combine(yellow, yellow);
    player.until("The event is over!");
    EXPECT_FALSE(player.sees("COMBINE"));
    player.tap("OKAY");
    player.wait(2s);
    EXPECT_FALSE(player.sees(translated("VUZIVE DEDOVUV_1")));
    // Neither the interrupted mix nor the two refused ones are logged.
    EXPECT_TRUE(logged("event_combineBtn").empty());
    expectTheServersWord(player);
    player.restart();
    player.toLobby();
    EXPECT_FALSE(player.sees("POTION"));
}

TEST(Potions, a_mix_whose_answer_is_lost_counts_once) {
    EventPlayer player;
    int mixes = 0;
    for (const auto mishap : {server::Mishap::drop, server::Mishap::cut}) {
        SCOPED_TRACE(mishap);
        // One point below the next step. mixes is raised here, so mixes - 1 is that same step in
        // the condition below.
        player.holdPotions({4, 0, 0, 0, 0}, rules::eventSteps[mixes++] - 1);
        player.openKitchen();
        player.server().mishap("combineEvents", {mishap});
        player.combine(yellow, yellow);
        player.tap("COMBINE"); // a second tap
        // Passing the step shows that the outcome reached the game although the first answer was
        // lost.
        player.until([&] { return player.engine->step(200ms), ::player().getEventXp() > rules::eventSteps[mixes - 1]; }, 40s);
        player.wait(2s);
        if (player.sees("BACK")) { // a new connection may bring a new lobby
            EXPECT_FALSE(player.sees(player.inMixture(yellow)));
            EXPECT_EQ(player.shelf().front(), "x2");
            player.tap("BACK");
        }
        expectTheServersWord(player);
        // One request counted per mix, in spite of the second tap and the lost answer.
        EXPECT_EQ(player.asked("combineEvents"), mixes);
        player.openKitchen();
        EXPECT_EQ(player.shelf().front(), "x2");
        player.tap("BACK");
        EXPECT_FALSE(player.sees("COMBINE"));
    }
}

TEST(Potions, closing_in_the_middle_loses_nothing) {
    EventPlayer player;
    ::player().setSHOWAvatar(1);
    // Moments from just after the tap on COMBINE until well into the reveal.
    for (const Millis time : {0ms, 100ms, 800ms, 2200ms, 3200ms, 4500ms, 6300ms, 7700ms}) {
        SCOPED_TRACE(time.count());
        player.holdPotions({2, 0, 0, 0, 0}, 24);
        player.account().extended()["reward_unlock"]["a"].clear(); // or it would be no news
        // The kitchen runs in the scope of a group of its own, so removing the group ends it
        // wherever it stands.
        const auto host = stage().group();
        host->scope().start(HalloweenGameUI::show(host));
        player.wait(200ms);
        player.combine(yellow, yellow);
        player.wait(time);
        host->remove();
        player.wait(200ms);
        expectTheServersWord(player);
    }
    // Eight closings, eight new avatars: none is missed and none counted twice.
    EXPECT_EQ(::player().getAvatarCounter(), 8);
    EXPECT_EQ(::player().getRewardUnlock()["a"], Record{"e1_a1"});
}

TEST(LevelBar, follows_the_experience) {
    // The experience before, the server's reply, and the level and fill in percent that have to
    // come out.
    struct Row {
        int xp;
        Record reply;
        int level;
        double fill;
    };
    const auto reply = [](int newXp, int startVal, int endVal) {
        return Record{{"newXp", newXp}, {"startVal", startVal}, {"endVal", endVal}};
    };
    EventPlayer player;
    // The fill is the way from one step to the next: 200 lies between 115 and 275, so 85 of 160
    // gives 53.13. A reply's startVal and endVal are the steps to measure by. In the last row the
    // reply's 10 is less than the 20 already reached, and the bar stays at 80.
    for (const Row& row : std::initializer_list<Row>{{24, {}, 0, 96},
                                                     {25, {}, 1, 0},
                                                     {200, {}, 2, 53.13},
                                                     {274, {}, 2, 99.38},
                                                     {1300, {}, 5, 0.28},
                                                     {0, reply(5, 0, 25), 0, 20},
                                                     {100, reply(120, 115, 275), 2, 3.13},
                                                     {25, reply(120, 115, 275), 2, 3.13},
                                                     {20, reply(125, 115, 275), 1, 6.25}, // one level a reply
                                                     {20, {{"newXp", 40}}, 1, 1},
                                                     {20, reply(10, 0, 25), 0, 80}}) {
        ::player().setEventXp(row.xp);
        // A new bar for each row, after the experience is set, so that nothing carries over from
        // the row before.
        PotionLevelBar bar(*stage().group());
        bar.updateProgressBar(row.reply);
        EXPECT_EQ(bar.level, row.level) << row.xp << row.reply;
        EXPECT_NEAR(bar.currentProg, row.fill, 0.01) << row.xp << row.reply;
    }

    PuzzleLevelupUI puzzles(*stage().group());
    // A reply without startVal and endVal leaves this bar empty.
    puzzles.testingFunction({{"newXp", 1}});
    EXPECT_EQ(puzzles.currentProg, 0);
    // 2 of 2 fills the bar. The level follows about three seconds later, between the looks at 2.9
    // and 3.1 seconds.
    puzzles.testingFunction(reply(2, 0, 2));
    player.wait(2900ms);
    EXPECT_EQ(puzzles.level, 0); // the full bar shows first
    player.wait(200ms);
    EXPECT_EQ(puzzles.level, 1);
}
