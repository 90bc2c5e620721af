// What belongs to an account goes with it and comes back with it, whichever way the player changes accounts and devices.
#include "base/preferences.h"
#include "game/connection/connection.h"
#include "game/kit/reconnect_ui.h"
#include "game/store/free_claims.h"
#include "game/store/in_app_shopping_manager.h"
#include "tests/loading/guest.h"
#include "tests/server/bare_client.h"
#include "tests/support/accounts_file.h"

#include <gtest/gtest.h>

namespace {
// Adds to Guest the moves these tests share. The tests look at two sides: account(), at() and
// server() show what the server holds, while ::player() is what the game on the device believes.
// agreesWithServer() compares the two. account() is the account in use at that moment, so a uid
// has to be kept before a change if the old account is to be looked at afterwards.
struct Wanderer : Guest {
    using Guest::Guest;
    // Another phone signs in to this player's account: this one isn't let in to it any more.
    void loseAccount() {
        // The old hash is read from the account here, so the link has to be cut before the next
        // line overwrites it. Only then is everybody disconnected: the device tries to come back
        // with a hash that no longer fits and ends at the sign-in window.
        server().accounts.link("hash", text(account().data, "hash"), "");
        account().data["hash"] = "held by another phone";
        server().disconnectEverybody();
        until("Continue as guest");
    }
    void arrive() {
        toLobby();
        // The windows that greet a player follow the lobby by a moment; the tests look for them
        // after this wait.
        wait(3s);
    }
    void comeBackAs(LocalSignIn::Answer who) {
        // The restart brings back the sign-in window, where the choice of an account is made. What
        // the device has stored stays, unlike with takeDevice().
        restart();
        until("Continue as guest");
        signIn(who);
        arrive();
    }
    // The uid must be known to the server, as the pointer isn't checked. An account that may be
    // gone has to be asked for through server().player().
    server::Account& at(const std::string& uid) { return *server().player(uid); }
    void buy(const std::string& product) {
        // From here on the local store agrees to purchases by itself, without a tap on BUY.
        local<LocalStore>(engine->phone->store).answer = LocalStore::buy;
        shopping().purchase({.purchaseId = product, .purchaseType = "purchase"});
        wait(2s);
        // Not every purchase has to end in this window, so it is closed only if it is there.
        if (sees("Purchase Complete")) tap("Continue"), wait(500ms);
    }
    // All that is told of what came along, window after window.
    std::string readPurchases() {
        std::string all;
        // The login bonus stands in front of the purchases and has to be collected first, if it is
        // offered.
        if (sees("Login Bonus")) wait(1s), tap("Collect"), wait(5s);
        wait(3s);
        // Each window is read before it is closed, and the pause lets the next one come up. If
        // there was none the result is empty, which is how the tests check that nothing is told
        // twice.
        while (sees("Your Purchases")) {
            for (const auto& words : texts()) all += words + "\n";
            tap("Continue");
            wait(2s);
        }
        return all;
    }
};
} // namespace

TEST(ChangeOfAccount, a_first_name_brings_its_bonus_wherever_it_is_given) {
    for (const bool answered : {true, false}) {
        SCOPED_TRACE(answered);
        Wanderer player;
        player.signIn(anna);
        player.until("OKAY");
        player.restart(); // signed in, and still without a name
        player.until("OKAY");
        player.wait(300ms);
        player.type("Anna");
        // The line breaks in the middle of typing. Waiting first for the loss and then for the
        // return makes sure that a whole reconnection lies between the two halves of the name.
        player.server().disconnectEverybody();
        player.until([] { return !connection().isConnected(); });
        player.until([] { return connection().isConnected(); });
        player.wait(2s);
        player.type("_1"); // what was typed before is still there
        EXPECT_TRUE(player.sees("Anna_1"));
        // In the second round the connection is cut at the request that carries the name. The name
        // and its bonus still have to arrive, and just once.
        if (!answered) player.server().mishap("updateUsername", {server::Mishap::cut});
        player.tap("OKAY");
        player.toLobby();
        EXPECT_EQ(::player().getUserName(), "Anna_1");
        player.until("Login Bonus", 10s);
        player.wait(1s);
        player.tap("Collect");
        player.wait(5s);
        // A new account begins with 50 tokens; the other 200 are bonuses. A bonus lost or paid
        // twice would show here.
        EXPECT_EQ(player.account().tokens(), 250);
        EXPECT_TRUE(player.agreesWithServer());
    }
}

TEST(ChangeOfAccount, a_guest_who_has_never_played_and_comes_back_after_weeks_simply_begins_anew) {
    Wanderer player;
    const auto uid = player.account().uid();
    player.quit();
    // The server has to see the guest as gone before the days pass, or he might count as still
    // present.
    player.server().disconnectEverybody();
    for (int day = 0; day < 30; ++day) player.server().endDay(), player.server().poll();
    // The rest of the test makes sense only if the server has really dropped the account by now.
    ASSERT_FALSE(player.server().player(uid));
    player.start();
    player.until("Continue as guest");
    EXPECT_FALSE(player.sees("another device"));
    player.toLobby();
    EXPECT_EQ(player.account().tokens(), 50);
    EXPECT_TRUE(player.agreesWithServer());
    player.restart();
    player.toLobby();
    // One account is left, the new one: the restart came back to it instead of making another.
    EXPECT_EQ(player.server().players(), std::vector{player.account().uid()});
}

TEST(ChangeOfAccount, who_is_signed_out_by_another_device_reads_why) {
    const auto signInElsewhere = [](Wanderer& player) {
        // The player's own server is lent to a bare client for the length of this lambda, so the
        // second sign-in happens on the same accounts. The client signs in with the first of the
        // local accounts, which has to be the one used in the moments below.
        LoneServer running(player.server());
        BareClient(running, "tablet").signIn(LocalSignIn::accounts().front());
    };
    // Three stages of signing in: the name is asked for, it is asked for again after a restart,
    // and the account is complete. The reason has to reach the player in each of them.
    const std::function<void(Wanderer&)> moments[]{
        [](Wanderer& player) { player.signIn(anna), player.until("OKAY"); }, // asks for a name
        [](Wanderer& player) { player.signIn(anna), player.until("OKAY"), player.restart(), player.until("OKAY"); },
        [](Wanderer& player) { player.signUp(anna, "Anna_1"); },
    };
    for (const auto& reach : moments) {
        Wanderer player;
        EXPECT_FALSE(player.sees("another device"));
        reach(player);
        signInElsewhere(player);
        player.until("You signed in on another device.", 30s);
        player.tap("Continue as guest");
        player.arrive();
        // The reason is told once. The next start shows the sign-in window without it.
        player.restart();
        player.until("Continue as guest");
        EXPECT_FALSE(player.sees("another device"));
    }
}

TEST(ChangeOfAccount, what_a_guest_has_bought_for_good_goes_along_whichever_progress_stays) {
    for (const char* choice : {"LOAD OLD", "REPLACE WITH"}) {
        Wanderer player;
        // With 5 the guest has enough progress for a choice to be offered, and the window with
        // LOAD OLD comes. The tests that pass 1 are not asked.
        player.besideAnna(5);
        player.toLobby();
        player.wait(3s);
        local<LocalStore>(player.engine->phone->store).answer = LocalStore::buy;
        for (const char* product : {"vip_premium", "unlock_8_cards"}) {
            shopping().purchase({.purchaseId = product, .purchaseType = "subscription"});
            player.wait(2s);
        }
        player.restart();
        player.until("Continue as guest");
        player.signIn(anna);
        player.until("LOAD OLD");
        player.wait(300ms);
        player.tap(choice);
        // Of the two choices one may ask for a typed confirmation; the wait before the condition
        // gives that window time to appear.
        if (player.wait(300ms); player.sees("confirm")) player.type("confirm"), player.tap("OKAY");
        player.arrive();
        EXPECT_EQ(::player().getUserName(), "Anna_1");
        // The VIP status, the eight cards and the mark of a payer belong to the buyer, so they
        // must hold with either choice.
        EXPECT_TRUE(::player().getVIP() && flag(::player().getSpecials(), "newCard") && ::player().isPayer()) << choice;
    }
}

TEST(ChangeOfAccount, what_a_guest_has_bought_and_not_spent_comes_along_and_is_told) {
    Wanderer player;
    player.besideAnna(1);
    player.toLobby();
    player.wait(4s);
    const auto guest = player.account().uid();
    for (const char* product : {"tokens5", "cash6", "pack12", "boost_auto_bingo1", "card8_1", "daily_tournament", "daily_spin1"})
        player.buy(product);
    player.tap("PLAY"); // some tokens lie in cards as he thinks better of it
    player.until([&] { return player.sees(art::cardSelection["4card"]); });
    player.tap(art::cardSelection["4card"]);
    // 50 to begin with and 55 bought, less 4 for the four cards, makes 101. Waiting for this sum
    // makes sure that the server has taken the stake before the player leaves.
    player.until([&] { return player.account().tokens() == 50 + 55 - 4; });
    player.wait(3s);
    player.tap("MENU");
    player.wait(1s);
    player.tap("Return to cities");
    player.wait(3s);
    player.tap(art::mainmenu["loginup"]);
    player.wait(300ms);
    player.signIn(anna);
    player.until([&] { return player.engine->scenes.current() == "loadingScene"; });
    player.arrive();
    const auto told = player.readPurchases();
    // One sign for each kind of thing that was bought; the whole text is printed when one is
    // missing.
    for (const char* words : {"+5,500", "+13", "AUTO BINGO", "Mins", "8 cards", "Daily Tournament"})
        EXPECT_NE(told.find(words), std::string::npos) << words << " in " << told;
    EXPECT_EQ(::player().getUserName(), "Anna_1");
    // Anna's account holds 1000 and the guest's purchase adds 5500. The guest's own 1000 stays
    // behind, because only what was bought comes along.
    EXPECT_EQ(player.account().cash(), 1000 + 5500);
    EXPECT_GT(player.account().tokens(), 50 + 55) << "the golden wheel's are among them";
    // The 1 is the set everybody has for the day and the 2 is the bought one, which has moved over
    // to her account.
    EXPECT_EQ(player.account().tournament()["gameMode"], (Record{1, 2}));
    // The guest's account is back at what it began with. If it kept the purchases as well, they
    // could be spent twice.
    EXPECT_EQ(player.at(guest).tokens(), 50);
    EXPECT_EQ(player.at(guest).cash(), 1000);
    EXPECT_TRUE(player.agreesWithServer());
    EXPECT_EQ(player.otherDifferences(), "");
    player.restart();
    player.arrive();
    EXPECT_EQ(player.readPurchases(), "") << "once";
}

TEST(ChangeOfAccount, what_came_along_is_told_also_when_nothing_else_is_left) {
    // Each case leaves one single thing to be told. In the first the tokens are taken away again
    // on the server, so only what came with them remains.
    const std::pair<const char*, std::function<void(Wanderer&)>> cases[]{
        {"x", [](Wanderer& player) { player.buy("tokens1"), player.account().addTokens(-player.account().tokens()); }}, // potions
        {"DAUB ALERT", [](Wanderer& player) { player.account().own()["freeAlerts"] = 1; }}, // which an offer has left
    };
    for (const auto& [words, leaveOnly] : cases) {
        Wanderer player;
        player.besideAnna(1);
        player.toLobby();
        player.wait(4s);
        leaveOnly(player);
        player.comeBackAs(anna);
        player.until("Login Bonus", 10s);
        EXPECT_NE(player.readPurchases().find(words), std::string::npos) << words;
    }
}

TEST(ChangeOfAccount, a_bought_set_of_the_tournament_goes_on_where_the_guest_left_it) {
    for (const bool amidAnother : {false, true}) { // among whose rounds his would come: he plays the set anew
        SCOPED_TRACE(amidAnother);
        Wanderer player;
        player.besideAnna(1);
        player.toLobby();
        const auto guest = player.account().uid();
        const auto hers = player.server().accounts.findBy("name", "anna_1");
        ASSERT_TRUE(hers);
        // She has played one round of her own set, so her coins already hold a result when his
        // rounds would arrive.
        if (amidAnother) hers->tournament().update({{"coins", {900}}, {"userGamePlayed", 1}});
        // Two sets and seven rounds: the first five results fill the day's own set, and 600 and
        // 700 are the first two of the bought one.
        player.account().tournament().update(
            {{"gameMode", {1, 2}}, {"coins", {10, 20, 30, 40, 50, 600, 700}}, {"userGamePlayed", 7}});
        player.comeBackAs(anna);
        const auto& today = player.account().tournament();
        EXPECT_EQ(today["coins"], amidAnother ? Record({900}) : Record({600, 700}));
        // A set has five rounds. When hers is untouched, 3 are left of his set and 5 of hers. When
        // she has begun, his set starts over with 5 and 4 are left of hers.
        EXPECT_EQ(::player().getDTRoundsLeft(), amidAnother ? 5 + 4 : 3 + 5);
        EXPECT_EQ(player.at(guest).tournament()["gameMode"].size(), 1u);
        // The bought set and its two rounds have left the guest's account: one set stays, with the
        // five rounds that belong to it.
        EXPECT_EQ(whole(player.at(guest).tournament(), "userGamePlayed"), 5);
        EXPECT_NE(player.readPurchases().find("Daily Tournament"), std::string::npos);
    }
}

TEST(ChangeOfAccount, what_was_added_waits_for_its_own_player_until_it_is_told) {
    Wanderer player;
    player.besideAnna(1);
    player.toLobby();
    player.wait(4s);
    player.buy("cash6");
    player.buy("card8_1");
    player.comeBackAs(anna);
    // The two rounds must add up and not replace each other: 5 + 7 gives the 12 that is looked for
    // below, and the invitation's 25 comes twice and gives 50.
    for (const int credits : {5, 7}) { // more comes, and all of it lies behind the same window
        auto& account = player.account();
        account.own().update({{"cameAlong", {{"credits", credits}, {"mainPowerUps", {nullptr, credits}}}}, {"missedGame", true}});
        account.data["refunds"] = {credits};
        account.extra()["invite_given"] = 25;
        player.restart();
        player.arrive();
        // The bonus is left uncollected, so the other windows wait behind it and nothing has been
        // told when the second round adds more.
        ASSERT_TRUE(player.sees("Login Bonus"));
    }
    player.loseAccount();
    player.tap("Continue as guest");
    player.arrive();
    // What waits on this device belongs to Anna; the guest who follows her must not be offered it.
    EXPECT_FALSE(::player().hasBonusesToShow());

    player.comeBackAs(anna);
    player.wait(1s);
    player.tap("Collect");
    // Title, words and button of each window, in the order in which they have to appear.
    const std::tuple<const char*, const char*, const char*> windows[]{{"You Missed the Game!", "FREE TO PLAY", "Continue"},
                                                                      {"Your Purchases", "+5,500", "Continue"},
                                                                      {"Your Purchases", "8 cards", "Continue"},
                                                                      {"Your Lost Tokens", "12", "ACCEPT"},
                                                                      {"Refer a friend Bonus", "50", "ACCEPT"}};
    for (const auto& [title, words, button] : windows) {
        player.until(title, 15s);
        player.until(words, 1s);
        // Both amounts are 5 + 7, so "+12" has to stand there twice, once for each.
        if (player.sees("+5,500")) EXPECT_EQ(player.all("+12").size(), 2u) << "tokens and power-ups";
        player.wait(1s);
        // After the first purchase window the game is restarted instead of tapped. That window
        // must not come again, while the loop still expects the three after it.
        if (player.sees("+5,500")) player.restart(), player.arrive(); // it has been read, and the next ones haven't
        else player.tap(button);
    }
    player.wait(8s);
    EXPECT_TRUE(player.agreesWithServer());
    player.restart();
    player.arrive();
    // By now each window has been shown, so a further start brings none of them back.
    EXPECT_FALSE(player.sees("Your Purchases") || player.sees("Your Lost Tokens") || player.sees("You Missed the Game!"));
}

TEST(ChangeOfAccount, whose_account_was_deleted_reads_so_and_begins_a_new_one) {
    for (const bool signsIn : {true, false}) {
        Wanderer player;
        player.signUp(anna, "Anna_1");
        const auto uid = player.account().uid();
        // The server is taken away while the row is deleted from its file, so that it reads the
        // accounts anew and doesn't go on with what it had in memory.
        player.unplug();
        AccountsFile(player.accountsFile()).ask(fmt::format("DELETE FROM accounts WHERE uid = '{}'", uid));
        player.plug();
        player.until("Your account is no longer on this server.", 60s);
        // A deleted account and one taken over by another device both end at the sign-in window,
        // but the reasons must not be mixed up.
        EXPECT_FALSE(player.sees("another device"));
        // The same name can be given again, since it went with the deleted account.
        if (signsIn) player.signUp(anna, "Anna_1");
        else player.tap("Continue as guest"), player.toLobby();
        EXPECT_EQ(::player().getUserName(), signsIn ? "Anna_1" : "");
        EXPECT_TRUE(player.agreesWithServer());
        player.restart();
        player.wait(5s);
        EXPECT_FALSE(player.sees("no longer"));
    }
}

TEST(ChangeOfAccount, what_a_guest_has_paid_for_follows_him_also_when_it_is_confirmed_later) {
    for (const bool restarts : {true, false}) {
        SCOPED_TRACE(restarts);
        Wanderer player;
        player.besideAnna(1); // her progress is greater, and nobody asks
        player.toLobby();
        const auto guest = player.account().uid();
        player.wait(4s);
        local<LocalStore>(player.engine->phone->store).answer = LocalStore::buy;
        shopping().purchase({.purchaseId = "tokens5", .purchaseType = "tokenpack2"}); // confirmed at once, and not spent
        player.until([&] { return player.account().tokens() == 105; });
        player.until("Purchase Complete");
        player.wait(350ms);
        player.tap("Continue");
        player.wait(3s);
        // Three purchases are refused once each, and with a restart once more at the next start,
        // which makes six. So the receipts are still open when Anna signs in, and they are
        // confirmed only then.
        for (int answer = 0; answer < (restarts ? 6 : 3); ++answer) // to each purchase now, and at the next start
            player.server().mishap("verifyPurchase", {server::Mishap::refuse, {{"isError", true}}});
        for (const char* product : {"vip_premium", "unlock_8_cards", "tokens7"}) {
            shopping().purchase({.purchaseId = product, .purchaseType = "subscription"});
            player.wait(2s);
        }
        if (restarts) {
            player.comeBackAs(anna);
        } else {
            reconnectUI().clear();
            player.tap(art::mainmenu["loginup"]);
            player.wait(300ms);
            player.signIn(anna);
            player.until([&] { return player.engine->scenes.current() == "loadingScene"; });
            player.arrive();
        }
        // Each entry offers the open receipts to the server again. The limit of five turns a
        // receipt that never gets through into a failed check instead of an endless loop.
        for (int entries = 0; entries < 5 && !connection().getPurchases().empty(); ++entries) {
            connection().enterAgain();
            player.wait(2s);
        }
        EXPECT_EQ(::player().getUserName(), "Anna_1");
        EXPECT_TRUE(::player().getVIP() && flag(::player().getSpecials(), "newCard") && ::player().isPayer());
        EXPECT_EQ(player.at(guest).tokens(), 50);
        // tokens7 brings 750 and tokens5 brings 55. The first was confirmed after the change and
        // the second before it, and both have to end up here.
        EXPECT_GE(player.account().tokens(), 750 + 55);
        // The window names one sum, 750 + 55 = 805, though the two came along in different ways.
        EXPECT_NE(player.readPurchases().find("+805"), std::string::npos) << "of both purchases";
        EXPECT_TRUE(player.agreesWithServer());
    }
}

TEST(ChangeOfAccount, a_new_phone_knows_of_gifts_that_wait) {
    Wanderer player;
    player.signUp(anna, "Anna_1"); // and leaves the bonus for later
    // The gift is set on the server only. The tablet has no trace of it, so what it knows at the
    // end must have come with the sign-in.
    player.account().own()["freeAlerts"] = 1;
    player.takeDevice("tablet");
    player.toLobby();
    player.comeBackAs(anna);
    player.until("Login Bonus", 10s);
    EXPECT_TRUE(getFreePurchaseId("daub_alert"));
}

TEST(ChangeOfAccount, its_tasks_free_items_and_looks_wait_for_their_account) {
    const Record targets{7, 8, 9};
    // The same three targets are entered eleven times, so whichever entry is drawn the result is
    // 7, 8 and 9.
    Wanderer player({.prepare = [&](server::GameServer& server) { server.keyFile["dq"] = Record(11, targets); }});
    player.signUp(anna, "Anna_1");
    player.until("Login Bonus", 10s); // and leaves it for later
    auto& preferences = *player.engine->preferences;
    ::player().resetDailyNWeeklyData();
    const auto tasks = ::player().getCurrentRandomSet();
    ::player().setRawDataForDailyQuest(tasks[1].kind);
    const Record day = ::player().getCurrentDailyQData();
    // Values that a new guest wouldn't have by himself; otherwise the comparison after the change
    // would say nothing.
    const Record hers{{"freeclaims", {"ids59"}},
                      {"ids59_", 0},
                      {"ids60_", 1},
                      {"currentDaub", 4},
                      {"currentDaubColor", 3},
                      {"spinReward", {{"id", 1}}},
                      {"orderedBuildings", {{1, 5}}}};
    preferences.save(hers);

    player.loseAccount();
    player.tap("Continue as guest");
    player.arrive();
    // Stored on the same device, yet none of her values may show through to the guest.
    for (const auto& [key, value] : hers.items()) EXPECT_NE(player.engine->preferences->get(key), value) << key;
    EXPECT_FALSE(::player().isActiveLBReward() == "active");
    const auto others = ::player().getCurrentRandomSet();
    ASSERT_EQ(others.size(), 3u);
    for (size_t slot = 0; slot < others.size(); ++slot) {
        // The guest's tasks have to be complete, in the set as well as in the progress shown,
        // although Anna's were put aside a moment ago.
        EXPECT_EQ(others[slot].target, targets[slot]) << "drawn like every day's";
        EXPECT_EQ(::player().getDailyProgress()[slot].target, targets[slot]);
    }

    player.comeBackAs(anna);
    player.account().own()["loginBonus"] = "paid"; // on the next device nothing shall stand in the way
    // The tasks, the progress of the day and the preferences come back as they were, so they were
    // kept for her and not just deleted.
    EXPECT_EQ(::player().getCurrentRandomSet(), tasks);
    EXPECT_EQ(::player().getCurrentDailyQData(), day);
    for (const auto& [key, value] : hers.items()) EXPECT_EQ(player.engine->preferences->get(key), value) << key;
    EXPECT_TRUE(player.sees("Login Bonus"));

    player.takeDevice("tablet"); // which knows nothing of her day
    player.arrive();
    player.comeBackAs(anna);
    // The tablet has no stored day for her, so her progress must be set up with the drawn targets
    // and not stay empty.
    for (size_t slot = 0; slot < others.size(); ++slot) EXPECT_EQ(::player().getDailyProgress()[slot].target, targets[slot]);
}

TEST(ChangeOfAccount, what_is_paid_goes_to_the_account_that_opened_the_till) {
    Wanderer player;
    player.signUp(anna, "Anna_1");
    const auto uid = player.account().uid();
    shopping().purchase({.purchaseId = "tokens7", .purchaseType = "tokenpack4"});
    // The till is open from here on, and the account changes before the payment. The purchase has
    // to remember who began it.
    player.until("$49.99");
    player.loseAccount();
    player.tap("BUY");
    // 50 and the 750 of tokens7. The account is looked up by the uid kept above, since account()
    // is the guest's by now.
    player.until([&] { return player.at(uid).tokens() == 800; }, 10s);
    player.wait(1s);
    EXPECT_NE(player.account().uid(), uid);
    EXPECT_EQ(player.account().tokens(), 50);
    EXPECT_FALSE(::player().isPayer());
    EXPECT_FALSE(player.sees("Purchase Complete"));
    // The receipt is settled although another account is signed in, so it isn't sent again on each
    // start.
    EXPECT_TRUE(connection().getPurchases().empty());

    // A receipt that waits for its answer is no one else's either.
    player.signIn(anna);
    player.arrive();
    local<LocalStore>(player.engine->phone->store).answer = LocalStore::buy;
    // The refusals keep the receipt open, so that it is still waiting when the account is lost.
    for (int entry = 0; entry < 3; ++entry)
        player.server().mishap("verifyPurchase", {server::Mishap::refuse, {{"isError", true}}});
    shopping().purchase({.purchaseId = "unlock_8_cards", .purchaseType = "eight"});
    player.wait(1s);
    player.loseAccount();
    // The guest doesn't own the eight cards, so the shop must go on offering them to him.
    EXPECT_TRUE(shopping().sells("unlock_8_cards"));
    for (int entry = 0; entry < 3 && !connection().getPurchases().empty(); ++entry) {
        player.restart();
        player.until("Continue as guest");
        player.wait(1s);
    }
    EXPECT_FALSE(flag(::player().getSpecials(), "newCard"));
    EXPECT_TRUE(flag(player.at(uid).data["specials"], "newCard"));
    EXPECT_TRUE(connection().getPurchases().empty());
}

TEST(ChangeOfAccount, each_has_a_first_day_of_its_own) {
    const auto sign = [] { return art::mainmenu["infinityicon"]; };
    Wanderer player;
    player.signUp(anna, "Anna_1");
    player.account().own()["loginBonus"] = "paid";                       // its window would hide the sign
    // Twenty hours on, another date has begun, but the 24 hours of her first day aren't over.
    player.engine->clock.setUtc(player.engine->clock.utc() + 20 * 3600); // over midnight

    player.takeDevice("tablet");
    player.toLobby();
    player.restart();
    player.until("Continue as guest");
    // Mishaps are used up in order: the delay is spent on the check at the start, so the refusal
    // after it meets the sign-in itself.
    player.server().mishap("auth", {.kind = server::Mishap::delay}); // the check is answered
    player.server().mishap("auth", {server::Mishap::refuse, {{"t", true}}});
    player.signIn(anna);
    player.wait(2s);
    player.tap("Continue as guest");
    player.arrive();
    EXPECT_TRUE(player.sees(sign())) << "a sign-in that came to nothing ends no first day";

    player.comeBackAs(anna);
    EXPECT_TRUE(player.sees(sign())) << "hers has four hours left";
    // 24 less 20 hours leaves 4, and the little time played since makes it three hours and some
    // minutes.
    EXPECT_EQ(::player().getRemainingTimePowerUp().value().hours, 3);
    // 20 and 5 hours make 25, so her first day is over by now.
    player.engine->clock.setUtc(player.engine->clock.utc() + 5 * 3600);
    player.restart();
    player.arrive();
    EXPECT_FALSE(player.sees(sign()));

    player.loseAccount();
    player.tap("Continue as guest");
    player.arrive();
    // The tablet's guest began 20 hours after Anna. At 25 hours he is 5 hours into his day, and 19
    // are left.
    EXPECT_TRUE(player.sees(sign())) << "the tablet's guest has begun a day later";
}

TEST(ChangeOfAccount, a_vip_stays_one_after_a_restart_and_no_longer_than_the_server_says) {
    for (const char* platform : {"Android", "ios"}) {
        SCOPED_TRACE(platform);
        Wanderer player({.platform = platform});
        player.tap("Continue as guest");
        player.arrive();
        local<LocalStore>(player.engine->phone->store).answer = LocalStore::buy;
        shopping().purchase({.purchaseId = "vip_premium", .purchaseType = "subscription"});
        player.until("Purchase Complete");
        player.wait(500ms);
        EXPECT_TRUE(player.sees("Daub Alert, Auto Bingo and Double XP, always on"));
        // Her power-ups are always on, so the window must not list them as a count of none.
        EXPECT_FALSE(player.sees("x0"));
        player.restart();
        player.until("Continue as guest");
        player.wait(1s);
        EXPECT_TRUE(::player().getVIP());
        EXPECT_EQ(::player().getVIPPowerUps(), player.account().own()["vipPowers"]);

        // 31 days cover the longest month, and no restart lies between this line and the next
        // check.
        player.engine->clock.advance(0ms, 31 * 24h);
        EXPECT_FALSE(::player().getVIP()) << "the month ends also while the game is open";
        // Entering again brings the account from the server anew, and this must not revive the VIP
        // status that has run out.
        player.server().disconnectEverybody();
        player.until([] { return !connection().isConnected(); });
        player.until([] { return connection().isConnected(); });
        player.wait(1s);
        EXPECT_FALSE(::player().getVIP());
    }
}

TEST(ChangeOfAccount, only_a_new_account_is_welcomed) {
    Wanderer player({.newcomer = true});
    // The level is raised before the sign-up, so the account that Anna takes over is visibly no
    // beginner's.
    player.account().profile().update({{"level", 7}, {"experience", 2000}});
    player.signUp(anna, "Anna_1");
    player.engine->clock.setUtc(player.engine->clock.utc() + 5 * 86400);

    player.takeDevice("new phone");
    player.arrive();
    // The new phone starts with a guest of its own, who is rightly welcomed. After the sign-in the
    // same device must not treat Anna like him.
    EXPECT_TRUE(player.sees("Welcome Bonus"));
    player.restart();
    player.until("Continue as guest");
    player.signIn(anna);
    player.arrive();
    EXPECT_EQ(::player().getCurrentLevel(), 7);
    EXPECT_FALSE(player.sees("You unlocked"));
    // Greetings may follow the lobby late; without this wait their absence would prove little.
    player.wait(3s);
    EXPECT_FALSE(player.sees("Welcome Bonus"));
    EXPECT_FALSE(player.sees("Hey there! I am Wexley"));
    EXPECT_FALSE(player.sees("Skip Tutorial"));
    EXPECT_TRUE(player.agreesWithServer());
}

TEST(ChangeOfAccount, a_reload_takes_as_long_as_a_start) {
    Wanderer player({.weakLine = true}); // on which also a farewell takes a moment
    // Measures by the engine's clock and not by the machine's, so the result doesn't depend on how
    // fast the test runs.
    const auto untilLobby = [&] {
        const auto began = player.engine->clock.now();
        player.until([&] { return player.engine->scenes.current() == "mainMenuScene"; });
        return player.engine->clock.now() - began;
    };
    player.signUp(anna, "Anna_1");
    // The measured start is that of an account already signed in, as the reload below is too, so
    // the two can be compared.
    player.restart();
    const Millis start = untilLobby();
    player.wait(3s);
    config.ui.loadingScene(true); // as after another language
    // The reload may be quicker; it may take at most half a second longer than the start did.
    EXPECT_LE(untilLobby(), start + 500ms);
}
