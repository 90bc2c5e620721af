// Signing in: accounts that move between devices, guests that keep or lose their progress, and sign-ins that come to nothing.
#include "base/preferences.h"
#include "game/connection/connection.h"
#include "game/kit/reconnect_ui.h"
#include "game/sign_in/auth_handler.h"
#include "game/store/in_app_shopping_manager.h"
#include "tests/loading/guest.h"
#include "tests/support/analytics.h"

#include <gtest/gtest.h>

// Plays whole sign-ins from the guest's choice, through the provider and the server's "auth"
// request, to the lobby. A new account leads to the name dialog, and a known one is entered at
// once unless the guest has got further, which brings up the choice between LOAD OLD and REPLACE
// WITH. The server's mishaps spoil the coming requests of a kind in the order they were added, so
// a test adds one just before the step it should hit. takeDevice() changes the device but keeps
// the server, and from then on account() means the account in use there.
TEST(SignIn, gives_a_new_account_a_name_and_keeps_the_guests_progress) {
    Guest player;
    // A new account has 50 tokens, so 120 below shows that the guest's own account was kept and
    // given a name.
    player.account().addTokens(70);
    const auto uid = player.account().uid();
    player.signUp(anna, "Anna_1");
    EXPECT_EQ(player.account().uid(), uid);
    EXPECT_EQ(::player().getUserName(), "Anna_1");
    EXPECT_EQ(::player().getCredits(), 120);
    EXPECT_EQ(::player().isActiveLBReward(), "active");
    player.restart(); // no choice any more
    player.toLobby();
    EXPECT_EQ(::player().getUserName(), "Anna_1");
}

TEST(SignIn, and_purchases_tell_when_the_server_asks_nobody_whether_they_are_real) {
    // Set before the game starts, so the server is strict from the first request on.
    Guest player({.prepare = [](server::GameServer& server) { server.testMode = false; }});
    player.signIn(anna);
    player.until("You can't sign in this way on this server.");
    player.tap("Continue");
    player.tap("Continue as guest");
    player.toLobby();
    // The phone's store agrees to the purchase, so the refusal can only come from the server, and
    // the tokens stay at 50.
    local<LocalStore>(player.engine->phone->store).answer = LocalStore::buy;
    shopping().purchase({.purchaseId = "tokens1", .purchaseType = "tokenpack1"});
    player.until("Purchases aren't possible on this server.");
    EXPECT_EQ(::player().getCredits(), 50);
}

TEST(SignIn, brings_the_account_to_another_device) {
    Guest player;
    player.reachLevel(7);
    player.signUp(anna, "Anna_1");
    const auto uid = player.account().uid();

    player.takeDevice("tablet");
    player.toLobby();
    EXPECT_NE(player.account().uid(), uid);
    player.restart();
    player.until("Continue as guest");
    player.signIn(anna, "LOGIN WITH GOOGLE"); // another provider is another account
    player.until("OKAY", 30s);
    // Leaving at the name dialog loses nothing: the account exists without a name, and the next
    // start asks for it again.
    player.restart();
    player.until("OKAY");
    player.wait(300ms);
    player.type("AnnaG");
    player.tap("OKAY");
    player.toLobby();
    EXPECT_NE(player.account().uid(), uid);

    player.takeDevice("laptop");
    player.toLobby();
    player.restart();
    player.until("Continue as guest");
    player.signIn(anna); // known, and further than this device: no question
    player.toLobby();
    EXPECT_EQ(player.account().uid(), uid);
    EXPECT_EQ(::player().getUserName(), "Anna_1");
    EXPECT_EQ(::player().getCurrentLevel(), 7);
    EXPECT_EQ(logged("action_LoginSuccessful").size(), 1u);

    player.takeDevice("device"); // the first one has lost it, says so by asking, and can have it back
    player.until("Continue as guest");
    player.signIn(anna);
    player.toLobby();
    EXPECT_EQ(player.account().uid(), uid);
}

// Anna's account has level 3 and 50 tokens, the guest on the tablet level 5 and 550. Both ways end
// in Anna's account with her id and name; only the progress in it differs.
TEST(SignIn, lets_the_player_choose_between_two_progresses) {
    const Record looksAndTasks{{"currentDaub", 6}, {"old_avatars", {35}}, {"spinReward", {{"id", 1}}}, {"partQuest", 2}};
    for (const bool replace : {false, true}) {
        Guest player;
        player.reachLevel(3);
        player.signUp(anna, "Anna_1");
        const auto uid = player.account().uid();
        // These lie on the first device only. They are looked at again at the end, when that
        // device returns.
        player.engine->preferences->save(looksAndTasks);
        player.takeDevice("tablet");
        player.toLobby();
        player.reachLevel(5);
        player.account().addTokens(500);
        // Differs from the 6 on the first device, so it shows whose settings are in use: the 4
        // stays only when the guest's progress replaces the old one.
        player.engine->preferences->set("currentDaub", 4);
        player.restart();
        player.until("Continue as guest");
        player.signIn(anna);
        player.until("LOAD OLD");
        player.wait(300ms);
        EXPECT_TRUE(player.sees("3") && player.sees("5"));
        if (replace) {
            // Replacing destroys a progress, so it takes a typed word. An empty field must do
            // nothing, and cancel must lead back to a question that can still be answered.
            player.tap("REPLACE WITH");
            player.wait(300ms);
            player.tap("OKAY"); // nothing typed
            player.wait(300ms);
            player.tap("cancel");
            player.wait(100ms);
            player.tap("REPLACE WITH");
            player.wait(300ms);
            player.type("confirm");
            player.tap("OKAY");
        } else {
            player.tap("LOAD OLD");
        }
        player.toLobby();
        EXPECT_EQ(player.account().uid(), uid);
        EXPECT_EQ(::player().getUserName(), "Anna_1");
        EXPECT_EQ(::player().getCurrentLevel(), replace ? 5 : 3);
        EXPECT_EQ(::player().getCredits(), replace ? 550 : 50);
        EXPECT_EQ(player.engine->preferences->get("currentDaub") == 4, replace);

        player.takeDevice("device"); // which remembers the old progress
        player.until("Continue as guest");
        player.signIn(anna);
        player.toLobby();
        EXPECT_EQ(::player().getCurrentLevel(), replace ? 5 : 3);
        // After LOAD OLD the first device still fits the account and keeps its settings. After
        // REPLACE WITH they belong to a progress that is gone, so none of them may remain.
        for (const auto& [key, value] : looksAndTasks.items())
            EXPECT_EQ(player.engine->preferences->get(key) == value, !replace) << key;
    }
}

TEST(SignIn, that_comes_to_nothing_leaves_the_choice_usable) {
    Guest player;
    // Proves that the choice works again by starting another sign-in, seeing the phone's sheet and
    // calling it off. The time given is how long the game may take to get over the failure before.
    const auto again = [&](const char* what, Millis afterwards) {
        SCOPED_TRACE(what);
        player.wait(afterwards);
        player.signIn(LocalSignIn::ask);
        player.wait(200ms);
        EXPECT_TRUE(player.sees("Sign in with Facebook")); // the phone's sheet is open
        player.tap("CANCEL");
        player.wait(200ms);
    };
    player.signIn(LocalSignIn::cancel);
    again("cancelled", 1s);
    player.signIn(LocalSignIn::silence);
    // The buttons must come back although the provider never answers. That does not limit a slow
    // player: the next test signs in after 150 seconds.
    again("no answer from the provider", 130s);
    // Refusals of several shapes, down to an empty record; none may be taken for a sign-in.
    for (const Record& refusal : {Record{{"t", true}}, Record{{"isError", true}}, Record{{"r", "?"}}, Record::object()}) {
        player.server().mishap("auth", {server::Mishap::refuse, refusal});
        player.signIn(anna);
        again("refused", 1s);
    }
    // The server stays silent this time, so the game has to stop waiting by itself, within 12
    // seconds.
    player.server().mishap("auth", {server::Mishap::drop});
    player.signIn(anna);
    again("no answer from the server", 12s);
    player.tap("Continue as guest");
    player.toLobby();
    EXPECT_TRUE(::player().getUserName().empty());
}

TEST(SignIn, takes_the_time_that_the_player_needs_at_his_provider) {
    for (const bool inTheLobby : {false, true}) {
        Guest player;
        // The second round signs in from the lobby's own button instead of the first choice.
        if (inTheLobby) {
            player.toLobby();
            player.wait(4s);
            player.tap(art::mainmenu["loginup"]);
            player.wait(300ms);
        }
        player.signIn(LocalSignIn::ask);
        player.until("Sign in with Facebook");
        player.wait(150s);
        player.tap("Anna");
        player.until("OKAY");
        EXPECT_FALSE(player.sees(art::loading["wexley"])) << "he stands at the dialog";
        player.wait(300ms);
        player.type("Anna_1");
        player.tap("OKAY");
        player.toLobby();
        EXPECT_EQ(::player().getUserName(), "Anna_1");
        EXPECT_TRUE(player.agreesWithServer());
    }
}

TEST(SignIn, survives_a_connection_that_breaks_during_the_check) {
    Guest player;
    // The line breaks before the answer arrives, so the name dialog can only appear if the game
    // asks again once it is connected.
    player.server().mishap("auth", {server::Mishap::cut});
    player.signIn(anna);
    player.until("OKAY");
}

TEST(SignIn, waits_for_a_slow_line_that_must_be_made_anew) {
    Guest player({.weakLine = true});
    player.delay(3s);
    player.server().disconnectEverybody();
    // The button is pressed while the new connection is still being made over a line with 3
    // seconds of delay. The sign-in has to wait for it rather than fail.
    player.wait(4s);
    player.signIn(anna);
    player.until("OKAY");
}

TEST(SignIn, gives_up_for_good_when_the_connection_stays_broken) {
    Guest player;
    player.server().mishap("auth", {server::Mishap::drop});
    player.signIn(anna);
    // The request must have reached the server before the line is cut, or the test would only
    // cover a sign-in that was never sent.
    player.until([&] { return player.asked("auth") == 1; });
    player.unplug();
    player.wait(11s);
    player.plug();
    player.until([] { return connection().isConnected(); });
    player.wait(1s);
    // The sign-in was given up during the 11 seconds without a line. Sending it now would sign in
    // a player who may have chosen otherwise meanwhile.
    EXPECT_EQ(player.asked("auth"), 0);
    player.signIn(anna);
    player.until("OKAY");
}

TEST(SignIn, with_apple_gives_an_account_too_and_a_refused_name_is_reported) {
    Guest player({.platform = "ios"});
    player.signIn(anna, "Sign in with Apple");
    player.until("OKAY");
    EXPECT_TRUE(player.account().own()["providers"].contains("a"));
    player.wait(300ms);
    player.type("Anna_1");
    // Added only now, when the name is about to be sent, and the failure must be logged under the
    // provider that was used.
    player.server().mishap("updateUsername", {server::Mishap::refuse, {{"t", true}}});
    player.tap("OKAY");
    player.wait(1s);
    EXPECT_EQ(logged("action_RegistrationFailed", "RegistrationType"), std::vector<std::string>{"apple"});
}

TEST(SignIn, refused_when_the_account_should_change_is_no_success) {
    Guest player;
    // Level 5 against Anna's 3, so the question must come up.
    player.besideAnna(5);
    const auto guest = player.account().uid();
    player.signIn(anna);
    player.until("LOAD OLD");
    player.wait(300ms);
    // The check before the question is an "auth" request too, so the refusal may only be added
    // once the question is open.
    player.server().mishap("auth", {server::Mishap::refuse, {{"t", true}}});
    player.tap("LOAD OLD");
    player.wait(2s);
    EXPECT_EQ(logged("action_LoginSuccessful").size(), 0u);
    // The game must still hold the guest's id, as the server has not changed the account.
    EXPECT_EQ(::player().getLocalID(), guest);
    player.tap("LOAD OLD"); // the dialog is still there to be used
    player.toLobby();
    EXPECT_EQ(::player().getUserName(), "Anna_1");
}

TEST(SignIn, an_answer_that_is_lost_costs_no_progress) {
    Guest player;
    player.besideAnna(5);
    player.signIn(anna);
    player.until("LOAD OLD");
    player.wait(300ms);
    player.tap("REPLACE WITH");
    player.wait(300ms);
    player.type("confirm");
    player.server().mishap("auth", {server::Mishap::cut});
    player.tap("OKAY"); // the server has done it, but nobody hears of it
    player.wait(8s);
    // The same request goes out a second time to a server that has already replaced the progress.
    // It must end in the same state, with Anna's name and level 5, and not in an error.
    player.tap("OKAY");
    player.toLobby();
    EXPECT_EQ(::player().getUserName(), "Anna_1");
    EXPECT_EQ(::player().getCurrentLevel(), 5);
}

TEST(SignIn, goes_on_when_the_line_has_dropped_at_the_choice) {
    Guest player;
    player.besideAnna(5);
    // The line is down when the button is pressed, so the check has to wait for the new
    // connection.
    player.server().disconnectEverybody();
    player.wait(100ms);
    player.signIn(anna);
    player.until("LOAD OLD");
    player.wait(30s); // the player thinks it over
    player.tap("LOAD OLD");
    player.toLobby();
    EXPECT_EQ(::player().getUserName(), "Anna_1");
}

TEST(SignIn, whose_last_answer_is_lost_leaves_a_guest_on_both_sides) {
    Guest player;
    // Level 1 is behind Anna's 3, so no question comes up and the game sends its second "auth"
    // request straight after the check.
    player.besideAnna(1);
    const auto guest = player.account().uid();
    player.server().mishap("auth", {.kind = server::Mishap::delay}); // the check is answered
    // This one meets the second request, since the first mishap is used up by the check.
    player.server().mishap("auth", {server::Mishap::drop});
    player.signIn(anna);
    player.wait(12s);
    player.tap("Continue as guest");
    player.toLobby();
    EXPECT_EQ(::player().getLocalID(), guest);
    // The server too must see only the guest as connected; otherwise Anna's account would be
    // charged for what the guest buys.
    EXPECT_EQ(player.server().players(), std::vector{guest}); // who pays for the next cards
}

TEST(SignIn, without_a_network_gives_up_at_once_and_for_good) {
    Guest player;
    player.unplug();
    player.wait(500ms);
    player.signIn(anna);
    // Much shorter than the 12 seconds allowed for a silent server: without a line the choice is
    // free again at once.
    player.wait(3s);
    player.tap("Continue as guest");
    // The lobby can be reached without a connection.
    player.until([&] { return player.sees(art::mainmenu["playup"]); }, 15s);
    player.plug();
    player.until([] { return connection().isConnected(); });
    player.wait(1s);
    // The new connection must not bring the abandoned sign-in back.
    EXPECT_TRUE(flag(player.account().data, "isGuest"));
}

TEST(SignIn, from_the_lobby_leads_through_the_question_to_the_account) {
    Guest player;
    player.besideAnna(5);
    player.toLobby();
    player.wait(4s);
    player.tap(art::mainmenu["loginup"]);
    player.wait(300ms);
    player.signIn(anna);
    player.until("LOAD OLD");
    player.wait(300ms);
    EXPECT_FALSE(player.sees("Brag to your friends")) << "the question takes its place";
    // The second of delay leaves time to open the popup below before the lobby is left.
    player.server().mishap("auth", {.kind = server::Mishap::delay, .seconds = 1});
    player.tap("LOAD OLD");
    reconnectUI().create(true); // belongs to the lobby, and goes with it
    player.until([&] { return player.engine->scenes.current() == "loadingScene"; });
    player.wait(100ms);
    EXPECT_FALSE(player.sees("Connection Interrupted"));
    player.toLobby();
    EXPECT_EQ(::player().getUserName(), "Anna_1");
    // The level of the account, not the 5 of the guest.
    EXPECT_EQ(::player().getCurrentLevel(), 3);
    EXPECT_TRUE(player.agreesWithServer());
}

// An offer may lead to it there.
TEST(SignIn, during_a_round_lets_the_round_go_on_and_outlives_it) {
    Guest player;
    player.besideAnna(5);
    player.toLobby();
    player.wait(4s);
    player.tap(art::mainmenu["playup"]);
    player.until([&] { return player.sees(art::cardSelection["1card"]) && player.sees("9 Seconds"); });
    player.tap(art::cardSelection["1card"]);
    auto& room = player.server().cityRoom(::player().getActiveCity());
    // The round must not be started before the server has given out the card, or the player would
    // not be in it.
    player.until([&] { return room.hasCards(::player().getLocalID()); });
    player.wait(1s);
    room.startNow();
    player.until("Ready!");
    player.wait(3s);
    // This message opens the sign-in window in the middle of the round.
    player.engine->phone->notifications->onInAppMessage({{"type", "register"}, {"extra", ""}});
    player.wait(500ms);
    player.signIn(anna);
    player.until("LOAD OLD");
    player.wait(20s);
    EXPECT_EQ(::player().getScreen(), "game");
    EXPECT_TRUE(connection().isConnected());

    // Hurries the rest of the round along; the normal pace is set again before the waits that
    // follow.
    player.server().pace = 50;
    player.until([&] { return !room.running(); });
    player.server().pace = 1;
    player.wait(5s);
    player.server().disconnectEverybody();
    // First the loss has to be noticed. Otherwise the next line would be content with the old
    // connection.
    player.until([] { return !connection().isConnected(); });
    player.until([] { return connection().isConnected(); });
    player.wait(1s);
    player.tap("LOAD OLD");
    player.toLobby();
    EXPECT_EQ(::player().getUserName(), "Anna_1");
}

TEST(SignIn, a_message_offers_it_in_one_window_and_only_to_guests) {
    Guest player;
    const auto ask = [&] {
        player.engine->phone->notifications->onInAppMessage({{"type", "register"}, {"extra", ""}});
        // Counts the windows, so a second message while the first window is open must still give
        // 1.
        player.wait(500ms);
        return player.all("LOG IN TO SAVE").size();
    };
    player.toLobby();
    player.wait(3s);
    EXPECT_EQ(ask(), 1u);
    EXPECT_EQ(ask(), 1u);
    // Uses the window that is already open.
    player.signUp(anna, "Anna_1");
    player.wait(3s);
    EXPECT_EQ(ask(), 0u);
}

TEST(SignIn, names_are_checked_while_typing_and_by_the_server) {
    Guest player;
    player.signUp(anna, "Anna_1");
    player.takeDevice("tablet");
    player.toLobby();
    player.restart();
    player.until("Continue as guest");
    player.signIn(ben);
    player.until("OKAY");
    player.wait(300ms);
    player.type("Ann");
    EXPECT_TRUE(player.sees("Username cannot be less than 4 characters"));
    player.tap("OKAY");              // the grey one
    // Typing adds to the "Ann" that is there, which makes 19 letters; the last three, "234", are
    // dropped.
    player.type("a_12345678901234"); // the seventeenth letter and more are cut off
    player.wait(100ms);
    EXPECT_TRUE(player.sees("Anna_12345678901"));
    // What was typed but never sent is not kept, so the field starts empty again.
    player.restart();
    player.until("OKAY"); // signed in, still without a name
    player.wait(300ms);
    // Differs from Anna's name only in capitals and still counts as taken.
    player.type("ANNA_1");
    player.tap("OKAY");
    player.until("This name is taken.");
    // Added to the refused name, which stays in the field and becomes ANNA_12.
    player.type("2");
    player.server().mishap("updateUsername", {server::Mishap::drop});
    player.tap("OKAY");
    player.until("You have lost connection to the game.", 11s);
    player.tap("OKAY"); // once more
    player.toLobby();
    EXPECT_EQ(::player().getUserName(), "ANNA_12");
}

TEST(SignIn, rules_of_names) {
    // An empty text means that the name is allowed. Where several rules are broken the order
    // decides: "a b" is short and has a space, and the length is what is told. Sixteen letters
    // pass and seventeen don't. The nine accented letters take 18 bytes in UTF-8, but the
    // complaint is about the letters, not the length.
    const std::pair<const char*, const char*> cases[]{
        {"abc", "Username cannot be less than 4 characters"},
        {"abcdefghijklmnopq", "Username cannot be greater than 16"},
        {"a b", "Username cannot be less than 4 characters"},
        {"ab cd", "Username cannot contain SPACE."},
        {"ab.cd", "Only a-z, 0-9 and special characters  - _ are allowed."},
        {"abcdé", "Cannot contain emoji's!"},
        {"ééééééééé", "Cannot contain emoji's!"},
        {"Anna-B_1", ""},
        {"abcdefghijklmnop", ""},
        {"ab\tcd", ""},
    };
    for (const auto& [name, rule] : cases) EXPECT_EQ(AuthHandler::checkUsername(name), rule) << name;
}

// What other players can see of an account is no key to it.
TEST(SignIn, an_id_never_opens_an_account) {
    Guest player;
    player.signUp(anna, "Anna_1");
    const auto uid = player.account().uid();
    player.takeDevice("thief");
    // The game is closed while its preferences are changed, and the block below ends the second
    // engine before start(), so two engines never share the same home.
    player.quit();
    {
        QuietEngine engine({.home = player.home()}); // the preferences of the thief's device claim to be Anna
        engine.preferences->set("userId", uid);
        engine.preferences->save("app", {{"USERNAME", "Anna_1"}, {"HASH", uid}});
    }
    player.start();
    player.until([&] { return !player.server().players().empty(); });
    player.until("Continue as guest");
    // The claimed id and name are ignored: the device gets an account of its own, without a name.
    EXPECT_NE(player.account().uid(), uid);
    EXPECT_TRUE(::player().getUserName().empty());
}

TEST(SignIn, an_account_that_moves_away_takes_its_screen_along) {
    Guest player;
    player.signUp(anna, "Anna_1");
    // This line and the next make the server treat the account as belonging to another device,
    // while the game knows nothing of it yet.
    player.server().accounts.link("hash", text(player.account().data, "hash"), "");
    player.account().data["hash"] = "held by another device";
    // Forces a new entry, in which the game learns of the loss. It must go back to the choice by
    // itself and forget the name, without a restart.
    player.server().disconnectEverybody();
    player.until("Continue as guest");
    EXPECT_TRUE(::player().getUserName().empty());
}
