// What the server tells at the entry, in the player's state.
#include "base/preferences.h"
#include "engine/phone/local.h"
#include "game/connection/connection.h"
#include "game/state/player.h"
#include "tests/support/player.h"

#include <gtest/gtest.h>

// Checks what the game takes into its state when it enters the server, and what it sends there on
// its own. The usual test goes to the lobby first, so that the server has an account to change. It
// then edits that account, the settings or the saved purchases and restarts, so that the next
// entry meets the change. player.account() is the server's side and ::player() the game's, and a
// test compares what should have passed between them; player.asked() tells how often the game made
// a request.
TEST(Intake, takes_the_account_with_its_waiting_gifts) {
    Player player;
    player.toLobby();
    auto& account = player.account();
    account.extended()["city_building"] = {132, -1, 4}; // too short a list
    account.extended()["manual_reward"] = {{"t", 0}, {"c", 300}, {"p", 0}};
    account.extended()["event_req"] = {1, 0, 2, 0, 0};
    account.extended()["puzzle_info"] = "39,4,7,0";
    // This list comes as text, and one of its entries is no number; that must not stop the rest of
    // the intake.
    account.extra()["dice_keys"] = "[3,8,\"x\"]";
    account.extra()["daub_alert"] = 1772500000000;
    account.profile()["cities"] = 4;
    // The state keeps the sum of this list: 3 and 4 are read as 7 below.
    account.data["refunds"] = {3, 4};
    account.data["winningReward"] = {{"score", 900}, {"token", 20}, {"cash", 0}, {"powerup", 0}};
    account.data["specials"] = {{"card", 2}};
    player.restart();
    player.until("Continue as guest");
    // The local variable hides the function of the same name, so the game's state can only be
    // reached with the leading colons.
    auto& state = ::player();
    // Three values were sent, but the state still holds its full 35.
    EXPECT_EQ(state.getCityBuildingData().size(), 35u);
    EXPECT_EQ(state.getCollectionCountArray(1), 3);
    EXPECT_EQ(state.getCollectionCountArray(2), -1);
    EXPECT_EQ(state.getManualReward()->cash, 300);
    EXPECT_EQ(whole(state.getPotionsData(), "greenCount"), 2);
    EXPECT_EQ(state.getUnlockedPuzzle(), 39);
    EXPECT_EQ(state.getCitiesTreaserKey(1), 2);
    EXPECT_EQ(state.getCitiesTreaserKey(2), 3);
    EXPECT_TRUE(state.getCollectKeyReward(2));
    EXPECT_EQ(state.getCitiesKeyValues()[1], 7);
    EXPECT_EQ(state.getUnLockedCities(), 4);
    EXPECT_EQ(state.getRefunds(), 7);
    EXPECT_EQ(whole(state.getDTRewards(), "token"), 20);
    EXPECT_EQ(whole(state.getSpecials(), "card"), 2);
    EXPECT_EQ(number(state.getActiveBoostTime(), "daub_alert"), 1772500000000);
    EXPECT_NEAR(state.getUTCTime(), player.engine->clock.utc(), 2);
    player.server().disconnectEverybody(); // a second entry takes all in again, and adds nothing twice
    // The count is taken after the cut and before any time passes, so a higher one can only come
    // from the second entry. Without this wait the last check would read the state of the first
    // entry again.
    const int entries = player.asked("getOtherInfo");
    player.until([&] { return player.asked("getOtherInfo") > entries; });
    player.wait(1s);
    EXPECT_EQ(state.getCitiesTreaserKey(2), 3);
}

TEST(Intake, odd_records_harm_nobody) {
    Player player;
    player.toLobby();
    auto& data = player.account().data;
    for (const char* key : {"extdProfileDetails", "refunds", "specials", "extraDetails", "dailyTournament"}) data.erase(key);
    // Each value has another type than the first test sends, or is text that can't be parsed, such
    // as a lone brace. Together with the keys erased above, this covers both missing and misshapen
    // records.
    player.account().extended() = {{"city_building", "no list"},     {"manual_reward", 7}, {"quest_info", "{"},
                                   {"puzzle_info", Record::array()}, {"event_req", 5},     {"reward_unlock", Record::object()}};
    data["refunds"] = Record::array();
    data["dailyTournament"] = Record::object();
    data["extraDetails"] = {{"dice_keys", "nonsense"}};
    player.restart();
    player.until("Continue as guest");
    // Reaching the choice with the 50 tokens of a new account shows that the entry was completed.
    EXPECT_EQ(::player().getCredits(), 50);
}

TEST(Intake, a_new_week_begins_its_counters_anew) {
    Player player;
    player.toLobby();
    ::player().setWeeklyCards(5);
    // This restart falls in the same week and must keep the 5. Otherwise a counter that is lost at
    // every start would also pass the check for 0 below.
    player.restart();
    player.until("Continue as guest");
    EXPECT_EQ(::player().getWeeklyCards(), 5);
    player.server().endWeek();
    player.restart();
    player.until("Continue as guest");
    EXPECT_EQ(::player().getWeeklyCards(), 0);
}

TEST(Intake, the_push_token_is_told_once) {
    Player player;
    player.toLobby();
    player.wait(1s);
    EXPECT_EQ(text(player.account().own(), "pushToken"), config.token);
    // How often it is told at first is left open; the restart with the same token must add nothing
    // to it.
    const int times = player.asked("updateNotificationToken");
    EXPECT_GE(times, 1);
    player.restart();
    player.until("Continue as guest");
    player.wait(1s);
    EXPECT_EQ(player.asked("updateNotificationToken"), times);
}

TEST(Intake, a_new_push_token_is_told_at_once_and_at_the_next_start) {
    Player player;
    player.toLobby();
    const auto told = [&](const char* token) { return player.account().own()["pushToken"] == token; };
    // The first token has to arrive before the next one is handed over, or the change would not be
    // seen as a change.
    player.until([&] { return told(config.token.c_str()); });
    player.wait(1s);
    engine().phone->notifications->onToken("second");
    player.until([&] { return told("second"); }, 5s);
    // The settings apply from the next start, so this token reaches the game without a call of
    // onToken().
    player.settings.other["pushToken"] = "third";
    player.restart();
    player.until("Continue as guest");
    player.until([&] { return told("third"); }, 5s);
}

TEST(Intake, a_purchase_that_was_paid_when_the_game_ended_is_settled) {
    Player player;
    player.toLobby();
    const auto receipt = writeRecord({{"orderId", "order1"}, {"productId", "card8_2"}});
    connection().addPurchase({{"receipt", receipt}, {"backupId", "card8_2"}});
    // The server turns this receipt down. It is asked about all the same and leaves the list like
    // the good one, but adds no cards: the total stays at the 2 of the first purchase.
    connection().addPurchase({{"receipt", "forged"}, {"backupId", "card8_3"}});
    player.restart();
    player.until("Continue as guest");
    EXPECT_EQ(player.asked("verifyPurchase"), 2); // not just forgotten
    EXPECT_TRUE(connection().getPurchases().empty());
    EXPECT_EQ(whole(player.account().data["specials"], "card"), 2);
    EXPECT_EQ(whole(::player().getSpecials(), "card"), 2);
}

TEST(Intake, who_was_invited_gets_the_reward_once) {
    Player player;
    player.toLobby();
    // Taken before the change of device, since account() means the friend's account afterwards.
    const auto host = player.account().uid();
    player.settings.other["inviter"] = host;
    player.takeDevice("friend");
    player.toLobby();
    player.wait(2s);
    const auto guest = player.account().uid();
    EXPECT_EQ(::player().getInviteReward(), 25);
    EXPECT_TRUE(player.agreesWithServer());
    EXPECT_EQ(player.account().powerUps(1), 7);
    EXPECT_EQ(whole(player.server().player(host)->extra(), "invite_given"), 25);
    EXPECT_EQ(text(::player().getExtraData(), "invite_link"), "https://pellory.example/invite?by=" + guest);
    // The inviter is still in the settings at this start, yet no second request may follow.
    player.restart();
    player.until("Continue as guest");
    player.wait(1s);
    EXPECT_EQ(player.asked("giveDynamicReward"), 1);
}

// Who installs the game and starts it, and only then goes back to the friend's message.
TEST(Intake, an_invitation_that_is_opened_while_the_game_runs_pays_without_a_restart) {
    // Four rounds: each platform with the line up and with the line cut when the link arrives.
    for (const char* platform : {"Android", "ios"})
        for (const bool cutOff : {false, true}) {
            SCOPED_TRACE(fmt::format("{} {}", platform, cutOff));
            Player player({.platform = platform});
            player.toLobby();
            const auto host = player.account().uid();
            player.takeDevice("friend");
            player.toLobby();
            player.wait(2s);
            // The link then comes in while nothing can be sent, so the game has to remember it
            // until the line is back.
            if (cutOff) player.unplug();
            engine().phone->links->onLink("https://pellory.example/invite?by=" + host);
            player.wait(1s);
            if (cutOff) player.plug();
            player.until("Thank you for accepting");
            EXPECT_EQ(player.account().powerUps(1), 7);
            EXPECT_EQ(whole(player.server().player(host)->extra(), "invite_given"), 25);
            // The same link once more must not lead to a second request.
            engine().phone->links->onLink("https://pellory.example/invite?by=" + host);
            player.wait(1s);
            EXPECT_EQ(player.asked("giveDynamicReward"), 1);
        }
}
