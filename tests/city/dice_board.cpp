// The dice board, with its switch on.
#include "tests/city/builder.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using server::Mishap;

namespace {
// A Builder whose dice board is switched on, with the steps that the tests below share. The keys
// and the cash are what the account starts with.
struct Roller : Builder {
    explicit Roller(int keys = 0, int cash = 100'000) : Builder({.cash = cash, .keys = keys, .diceBoard = true}) {}
    bool panelShows() const { return sees(art::city["Close_up"]); }
    // Returns when the game no longer waits for the answer or when a panel has opened over the
    // board, whichever comes first. A caller that goes on must close that panel itself.
    void roll() {
        tap(art::city["rollbutton_off"]);
        until([this] { return !waiting() || panelShows(); }, 15s);
    }
    // Scripts the reply to the next roll: the server sends this record in place of its own, so its
    // account does not follow what the game is told.
    void roll(const Record& reply) {
        server().mishap("diceReward", {Mishap::refuse, reply});
        roll();
    }
    // The profile is raised to level 3 with two cities first, and comeBack lets the game take it
    // over. Only then are the tournament's button tapped and a card bought, and the wait gives the
    // cards time to come.
    void buyTournamentCard() {
        account().profile().update({{"level", 3}, {"cities", 2}, {"experience", 200}, {"minXp", 200}, {"maxXp", 350}});
        comeBack();
        tap(translated("Daily Tournament_1") + "\n" + translated("Daily Tournament_2"));
        wait(300ms);
        tap("Play Game");
        until("Seconds");
        tap(art::dailyTour["dt_1card"]);
        wait(3s);
    }
    // Tiles are asked for city 1 only, where these tests play.
    static int tile() { return ::player().getPlayerObjPosition(1); }
};
} // namespace

TEST(DiceBoard, is_off_for_players) {
    Builder player;
    EXPECT_FALSE(player.sees(art::city["rollbutton_off"]));
    EXPECT_TRUE(::player().getDiceCirclePositions().empty());
}

TEST(DiceBoard, rolls_cost_and_pay_what_the_server_says) {
    Roller player;
    EXPECT_FALSE(player.sees(art::cityBuild["build_up"]));
    for (int roll = 0; roll < 8; ++roll) {
        const int from = player.tile();
        player.roll();
        if (player.panelShows()) player.tap(art::city["Close_up"]);
        // Tiles run from 1 to 16, so the sum is taken from zero and shifted back. From 14 with a
        // 4: (14 + 4 - 1) % 16 + 1 = 2.
        EXPECT_EQ(player.tile(), (from + ::player().getPreviousAnimationValue() - 1) % 16 + 1);
        EXPECT_TRUE(player.agreesWithServer()) << roll;
        // The server keeps the keys as JSON text, so the game's value is dumped before the two are
        // compared.
        EXPECT_EQ(::player().getCitiesKeyValues().dump(), text(player.account().extra(), "dice_keys"));
    }
    EXPECT_EQ(player.asked("diceReward"), 8);
    EXPECT_GT(::player().getDicePlayed(), 0);
    // One offer is asked for with each game that was counted.
    EXPECT_EQ(player.offersAsked("ads_dice_game"), ::player().getDicePlayed());
}

TEST(DiceBoard, the_third_key_opens_the_treasure) {
    // Keys are added up as 1, 2 and 4. The 5 stands for the first and the third, so the second is
    // still to be won and makes it 7.
    Roller player(5);
    player.tap(Point{screen().width - 120, screen().height * 0.23f}); // the chest
    player.wait(300ms);
    // With a key missing the chest opens its panel, but there is nothing to collect yet.
    EXPECT_FALSE(player.sees(art::city["collectoff"]));
    player.tap(art::city["Close_up"]);
    player.wait(100ms);

    ::player().setPlayerObjPosition(1, 3);
    // Both replies name key1, though only the second one brings a new key: the name does not
    // decide which it is.
    player.roll({{"cash", 700}, {"rewards", {{"id", 2}, {"name", "key1"}}}});
    EXPECT_FALSE(player.panelShows()) << "that one is held already";
    player.roll({{"cash", 400}, {"rewards", {{"id", 4}, {"name", "key1"}}}}); // the tile says which it is
    EXPECT_EQ(::player().getCitiesKeyValues()[0], 7);

    player.tap(art::city["collectoff"]); // the server knows of two keys only
    player.wait(1s);
    // The claim is turned down, and the panel stays open for another try.
    EXPECT_TRUE(player.panelShows());
    EXPECT_FALSE(::player().getCollectKeyReward(1));

    // The scripted rolls never reached the server's account, so its keys are brought up to date by
    // hand. Once the treasure is paid, the 7 becomes 8.
    player.account().extra()["dice_keys"] = "[7]";
    player.tap(art::city["collectoff"]);
    player.until([&] { return player.sees(art::avatarNFlag["avatar32"]); }, 3s);
    player.until([&] { return player.sees(art::avatarNFlag["frame102"]); }, 3s);
    player.wait(4s);
    EXPECT_TRUE(::player().getCollectKeyReward(1));
    EXPECT_EQ(::player().getProfileData()["frames"], player.account().profile()["frames"]);
    EXPECT_EQ(player.account().extra()["dice_keys"], "[8]");
}

TEST(DiceBoard, comes_to_rest_whatever_the_answer) {
    Roller player;
    // An answer without rewards still sets the cash, but moves nobody.
    player.roll({{"cash", 700}});
    EXPECT_EQ(::player().getCash(), 700);
    EXPECT_EQ(player.tile(), 1);

    ::player().setPlayerObjPosition(1, 14);
    // From tile 14 the 4 leads past the end of the circle to 2. The unknown name must neither stop
    // the move nor add power-ups.
    player.roll({{"cash", 400}, {"rewards", {{"id", 4}, {"name", "wildDaub"}, {"value", 3}}}}); // of no kind
    EXPECT_EQ(player.tile(), 2);
    EXPECT_EQ(::player().getPowerUpsCount(), 20);

    // The answer takes 13 seconds, longer than the game waits. So roll() returns with the player
    // still on 2, and the late answer makes the move afterwards.
    player.server().mishap("diceReward", {.kind = Mishap::delay, .seconds = 13});
    player.roll();
    EXPECT_EQ(player.tile(), 2);
    player.wait(3s);
    EXPECT_GT(player.tile(), 2);
    EXPECT_TRUE(player.agreesWithServer());
    player.tap("Continue"); // after "Connection Interrupted"

    ::player().setCash(299);
    player.tap(art::city["rollbutton_off"]);
    player.wait(1s);
    // The three are the two scripted rolls and the late one. With 299 cash the tap sends no
    // request and offers to convert instead.
    EXPECT_EQ(player.asked("diceReward"), 3);
    EXPECT_TRUE(player.sees("Convert"));
}

// Runs once with bought cards and once with those of the tournament, as both leave the player
// waiting in the city.
TEST(DiceBoard, can_be_played_while_the_cards_wait_but_not_in_the_last_seconds) {
    for (const bool tournament : {false, true}) {
        SCOPED_TRACE(tournament);
        Roller player;
        const auto rolls = [&] { return player.sees(art::city["rollbutton_off"]); };
        if (tournament) player.buyTournamentCard();
        else player.buyCard();
        player.tap(art::city["rollbutton_off"]);
        player.until([&] { return player.asked("diceReward") == 1; }, 1s);
        // The button has to be gone while the countdown shows five seconds.
        player.until([&] { return !rolls(); });
        EXPECT_FALSE(player.all("5 Seconds").empty());
    }
}
