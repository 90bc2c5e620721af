// Whatever happens to the connection, the player ends with what the server holds.
#include "game/connection/connection.h"
#include "tests/results/ended_round.h"
#include "tests/round/seat.h"
#include "tests/round/tournament_cards.h"
#include "tests/server/bare_client.h"

#include <gtest/gtest.h>

using server::Mishap;

namespace {
// The shapes a failed answer can take: a flagged error, a record with nothing but "t", an empty
// record, and a bare text that is no record at all.
const Record failures[]{{{"isError", true}}, {{"t", true}}, Record::object(), "?"};

// Breaks every connection and waits until the game has entered anew. The count is taken before the
// break, so that an entry made at once is not missed. The last wait leaves time for the answer to
// be taken in.
void reconnect(Player& player) {
    const int entries = player.asked("getOtherInfo");
    player.server().disconnectEverybody();
    player.until([&] { return player.asked("getOtherInfo") > entries; });
    player.wait(200ms);
}

// Ten tokens with every request, told as a total.
void addGifts(server::GameServer& server) {
    // A total, unlike a difference, does harm when answers arrive in the wrong order, which is
    // what the tests below rely on.
    server.add("getManualReward", [](server::Request& request) {
        request.account().addTokens(10);
        return Record{{"credits", request.account().tokens()}};
    });
}

void askForGift(Player& player) {
    connection().requestGoods("connector.entryHandler.getManualReward", {{"pp", 2}});
    player.wait(100ms);
}
} // namespace

TEST(Balances, cards_that_were_paid_and_never_came_are_caught_up_with) {
    AtTheRoom player;
    // One pass loses the connection along with the answer, the other loses the answer alone. The
    // game notices the first by itself, so the ways back to the lobby differ.
    for (const auto kind : {Mishap::cut, Mishap::drop}) {
        // Taken anew in each pass: the price must have come back completely before the next one
        // starts.
        const int tokens = player.account().tokens();
        player.enter();
        player.server().pace = 0;
        player.server().mishap("getCard", {kind});
        player.tap(art::cardSelection[kind == Mishap::cut ? "2card" : "4card"]);
        const int entries = player.asked("entry");
        player.wait(12s);
        if (kind == Mishap::drop) {
            EXPECT_EQ(player.asked("entry"), entries); // not in the waiting room
            // A lost answer is not asked after while the player sits in the waiting room; leaving
            // it leads to the entry that returns the tokens.
            player.tap(art::cardSelection["Close_up"]);
        } else {
            player.tap("Continue");
        }
        player.until([&] { return player.account().tokens() == tokens; }, 15s); // an entry brings them back
        player.wait(5s);
        EXPECT_FALSE(player.sees("Your Lost Tokens")) << "no round was lost";
        EXPECT_TRUE(player.agreesWithServer());
        // Back to the usual pace, so that the second pass begins like the first.
        player.server().pace = 1;
    }
    // Once caught up, the game has no reason to enter again: 25 quiet seconds must pass without an
    // entry.
    const int entries = player.asked("entry");
    player.wait(25s);
    EXPECT_EQ(player.asked("entry"), entries);
}

TEST(Balances, an_older_total_never_overwrites_a_newer_one) {
    AtTheRoom player({.prepare = addGifts});
    // Only the first request is held back. With T tokens at the start, the second answer says T +
    // 20 and is followed by the first with T + 10. Whoever took the latest to arrive would lose
    // ten.
    player.server().mishap("getManualReward", {.kind = Mishap::delay, .seconds = 2});
    askForGift(player);
    askForGift(player);
    // A hundred frames of 33 ms are 3.3 seconds, so the checks run past the moment when the late
    // answer comes.
    for (int frame = 0; frame < 100; ++frame, player.wait(33ms)) ASSERT_EQ(player.heldDifferences(), "");

    player.server().mishap("getManualReward", {.kind = Mishap::drop});
    player.server().mishap("entry", {.kind = Mishap::drop}); // catching up is tried until it works
    // This gift's answer is lost, and so is that of the first entry meant to make up for it, hence
    // the long time allowed.
    askForGift(player);
    EXPECT_TRUE(player.agreesWithServer(40s));
}

TEST(Balances, refunds_of_an_entry_that_newer_goods_have_overtaken_are_told_too) {
    // Two ways in which newer balances arrive while an entry is still on its way: an answer to a
    // request, and a push from the server.
    const std::function<void(AtTheRoom&)> goods[]{
        askForGift,
        [](AtTheRoom& player) { // a round ends
            const Record reward = settle(player, {.daubs = 5, .places = {1}, .cash = 150});
            player.server().push(player.account().uid(), {{"start", true}, {"reward", reward}});
        },
    };
    for (const auto& overtake : goods) {
        AtTheRoom player({.prepare = addGifts});
        // Lets the first entry and the lobby's own look for news pass, so that they cannot take
        // the refund set next.
        player.wait(4s);
        player.account().data["refunds"] = {5};
        player.server().mishap("entry", {.kind = Mishap::delay, .seconds = 2});
        connection().enterAgain();
        // Gives the entry time to reach the server before the goods do. Its balances are then the
        // older ones and may be ignored, but its refund of 5 must still be told.
        player.wait(100ms);
        overtake(player);
        player.until("Your Lost Tokens", 10s);
        EXPECT_EQ(player.heldDifferences(), "");
    }
}

TEST(Balances, what_is_bought_on_another_device_shows_in_the_lobby) {
    AtTheRoom player;
    LoneServer running(player.server());
    // The tablet is a second client of the same server and buys for this player's account, so the
    // game learns of the purchases only from the server.
    BareClient tablet(running, "tablet");
    tablet.buyFor(player.account().uid(), "cash8");
    EXPECT_TRUE(player.agreesWithServer(3s));
    // The second purchase comes while the cards are being chosen. It has to show once the player
    // is back in the lobby.
    player.enter();
    tablet.buyFor(player.account().uid(), "tokens7");
    player.wait(2s);
    player.tap(art::cardSelection["Close_up"]);
    EXPECT_TRUE(player.agreesWithServer(15s));
    EXPECT_EQ(::player().getCredits(), 800);
    EXPECT_EQ(::player().getCash(), 76000);
}

TEST(Balances, refunds_count_at_once_and_wait_for_their_popup) {
    AtTheRoom player;
    player.wait(4s);  // the lobby has looked for what waits
    blocker(stage()); // and something is open over it
    const int tokens = player.account().tokens();
    player.account().data["refunds"] = {3, 4};
    reconnect(player);
    player.account().data["refunds"] = {5};
    // The second reconnection brings 5 on top of 3 + 4. The third one finds no refunds, and may
    // neither add the 12 again nor clear them.
    reconnect(player);
    reconnect(player);
    EXPECT_EQ(player.account().tokens(), tokens + 12);
    EXPECT_TRUE(player.agreesWithServer());
    // Reading takes the sum out, so the second call finds 0 and a popup cannot tell it twice.
    EXPECT_EQ(::player().getRefunds(), 12);
    EXPECT_EQ(::player().getRefunds(), 0);
}

TEST(Balances, who_has_invited_somebody_gets_the_bonus_once) {
    Player player;
    player.toLobby();
    const auto before = ::player().getPowerUpsCount();
    // The next account to be made on this copy of the game names the first player as its inviter.
    // The setting is removed before the first device comes back, so that nobody else is counted.
    player.settings.other["inviter"] = player.account().uid();
    player.takeDevice("friend");
    player.toLobby();
    player.wait(2s);
    player.settings.other.erase("inviter");
    player.takeDevice("device");
    player.toLobby();
    // One more entry after the bonus has come: the 25 power-ups must not turn into 50.
    reconnect(player);
    EXPECT_TRUE(player.agreesWithServer());
    EXPECT_EQ(::player().getPowerUpsCount(), before + 25);
    EXPECT_EQ(::player().getInviteGiven(), 25);
    EXPECT_EQ(::player().getInviteReward(), 0);
}

TEST(Balances, news_of_an_entry_whose_answer_got_lost_are_told_once) {
    AtTheRoom player;
    player.wait(4s);
    blocker(stage()); // something is open over the lobby
    player.account().data["refunds"] = {3, 4};
    player.account().extra()["invite_given"] = 25;
    player.account().own().update({{"cameAlong", {{"cash", 900}}}, {"missedGame", true}});
    const int entries = player.asked("entry");
    // The server handles this entry and takes the news as told, but its answer never arrives. The
    // game then enters a second time by itself.
    player.server().mishap("entry", {Mishap::cut});
    player.server().disconnectEverybody();
    player.until([&] { return player.asked("entry") > entries; });
    // Read between the two entries, while the server still notes what has not been heard.
    const Record unheard = field(player.account().own(), "unheard");
    player.until([&] { return player.asked("entry") > entries + 1; });
    player.wait(200ms);
    // With the note put back, a third entry tells the same news again. The game has to recognise
    // them: 3 + 4 stays 7 and does not become 14.
    player.account().own()["unheard"] = unheard; // as if nothing had been heard of the game after its second entry
    reconnect(player);
    EXPECT_EQ(::player().getRefunds(), 7);
    EXPECT_EQ(::player().getInviteGiven(), 25);
    EXPECT_EQ(::player().getPurchases(), (Record{{"cash", 900}}));
    EXPECT_TRUE(::player().getMissedGame());
    EXPECT_TRUE(player.agreesWithServer());
}

TEST(Balances, one_account_leaves_nothing_to_the_next) {
    Player player;
    player.toLobby();
    // The same state object serves both accounts, which is why values of the first could stay
    // behind in it.
    auto& state = ::player();
    player.account().data["refunds"] = {3};
    player.account().profile()["isPurchased"] = true;
    reconnect(player);
    ASSERT_TRUE(state.getIsPurchased());
    // Set by hand, as these need no server to be left over.
    state.setLeagueId(3);
    state.setFrameCounter(1);
    state.setVIP(true);
    state.setWeeklyCards(8);
    state.setWCRewards({{"token", 5}});

    const auto first = state.getLocalID();
    // The device's hash no longer leads to this account, so the next connection gets another one.
    player.server().accounts.link("hash", text(player.account().data, "hash"), ""); // it has moved to another device
    player.account().data["isGuest"] = false;
    player.server().disconnectEverybody();
    // Both must hold: another id, and the old lobby taken down. Otherwise toLobby could find the
    // first account's lobby still standing.
    player.until([&] { return state.getLocalID() != first && !topMenu().isBuilt(); });
    player.toLobby();
    EXPECT_TRUE(player.agreesWithServer());
    EXPECT_FALSE(state.getIsPurchased());
    EXPECT_FALSE(state.getLeagueId());
    EXPECT_FALSE(state.getVIP());
    // The sum is zero only if none of the three counts has survived.
    EXPECT_EQ(state.getNewLooks() + state.getWeeklyCards() + state.getRefunds(), 0);
    EXPECT_TRUE(state.getWCRewards().is_null());
}

// The same push is sent twice, as may happen around a reconnection. The balances follow the
// server, and the city counter stands at 1, not at 2.
TEST(Balances, the_end_of_a_round_counts_whatever_shows) {
    AtTheRoom player;
    const Record push{{"start", true}, {"reward", settle(player, {.daubs = 200, .places = {1}, .cash = 150})}};
    for (int often = 0; often < 2; ++often) player.server().push(player.account().uid(), push);
    EXPECT_GT(player.account().level(), 1);
    EXPECT_TRUE(player.agreesWithServer());
    EXPECT_EQ(::player().getUnLockedCities(), player.account().cities());
    EXPECT_EQ(::player().getCityCounter(), 1);
}

TEST(Balances, cards_that_come_after_their_round_began_keep_nobody_waiting) {
    AtTheRoom player;
    player.enter();
    auto& room = player.server().cityRoom(1);
    // The cards are asked for at once but come after four seconds, when the round has been running
    // for about three.
    player.server().mishap("getCard", {.kind = Mishap::delay, .seconds = 4});
    player.tap(art::cardSelection["1card"]);
    player.wait(1s);
    room.startNow();
    player.wait(5s);
    ASSERT_TRUE(room.running());
    // The faster pace is set only after the round is known to run. It shortens the wait for its
    // end, which must bring the player back without cards ever having been played.
    player.server().pace = 12;
    player.until([&] { return player.inLobby(); }, 120s);
    EXPECT_TRUE(player.agreesWithServer());
}

TEST(Balances, who_leaves_a_round_says_so) {
    // The three ways out: by the menu, by news of a game with another id, and by the loading scene
    // clearing the lobby.
    const std::function<void(Seat&)> ways[]{
        [](Seat& player) {
            player.tap("MENU");
            player.wait(500ms);
            player.tap("Return to cities");
        },
        [](Seat& player) { player.server().push(player.uid(), {{"gid", "another"}}); },
        [](Seat&) { config.ui.loadingScene(true); },
    };
    for (const auto& leave : ways) {
        Seat player;
        player.wait(3s);
        // Counted before leaving, as the message may go out at once.
        const int left = player.asked("leaveRoom");
        leave(player);
        player.until([&] { return player.asked("leaveRoom") > left; }, 20s);
        // The round itself may be over by then, so it is checked before its seat is looked up.
        EXPECT_FALSE(player.round() && player.round()->seat(player.uid()));
    }
}

TEST(Balances, a_power_up_is_taken_off_when_the_server_does) {
    // On the first day the server gives this power-up for free, and the stock of two stays as it
    // is. Otherwise it falls from 2 to 1 and then to 0.
    for (const bool firstDay : {false, true}) {
        // The prepare step brings the stock to exactly two, whatever the account starts with: from
        // 5 it would add -3.
        Seat player(SeatOptions{.powerUp = firstDay ? 0 : 2,
                                .prepare = [](server::Account& account) { account.addPowerUps(2, 2 - account.powerUps(2)); }});
        for (const int left : {1, 0}) {
            // Each activation needs a full meter, so it is filled again before the second one.
            player.seat().meter = player.seat().fullMeter;
            // Granted anew in each pass, so that both activations are free.
            if (firstDay) player.account().own()["freePowerUp"] = 2;
            connection().request("connector.entryHandler.activatePowerUp", {{"id", 2}, {"gid", player.round()->gid}});
            player.wait(200ms);
            EXPECT_EQ(player.account().powerUps(2), firstDay ? 2 : left);
            // Compared right after each activation, so that a power-up taken off twice, or not at
            // all, shows at once.
            EXPECT_EQ(player.heldDifferences(), "");
        }
    }
}

TEST(Refusals, give_neither_a_seat_nor_cards) {
    AtTheRoom player;
    // Every shape of failure is tried on the seat first and then on the cards, with one player. A
    // failure that left something behind would spoil the next pass.
    for (const Record& failure : failures) {
        SCOPED_TRACE(failure.dump());
        const int joins = player.asked("joinRoom");
        player.server().mishap("joinRoom", {Mishap::refuse, failure});
        player.tap(art::mainmenu["playup"]);
        // The lobby still shows until the request goes out, so without this wait the next line
        // would be satisfied too early.
        player.until([&] { return player.asked("joinRoom") > joins; });
        player.until([&] { return player.inLobby(); }, 2s);

        // The same player can enter normally after the refused seat.
        player.enter();
        player.server().mishap("getCard", {Mishap::refuse, failure});
        player.tap(art::cardSelection["1card"]);
        player.until([&] { return player.inLobby(); }, 2s);
    }
    EXPECT_TRUE(player.agreesWithServer());
}

TEST(Refusals, deal_no_cards_of_the_tournament) {
    TournamentCards player;
    player.server().mishap("getTournamentCard", {Mishap::refuse, failures[0]});
    player.tap(art::dailyTour["dt_1card"]);
    player.wait(1s);
    EXPECT_EQ(player.closed, false);
}

TEST(Refusals, let_nobody_into_the_lobby) {
    for (const char* route : {"entry", "getOtherInfo"}) {
        // The refusals are set while the server is being prepared, before the game's first entry
        // can reach it.
        Player player({.prepare = [&](server::GameServer& server) {
            server.mishap(route, {Mishap::refuse, failures[0]});
            server.mishap(route, {Mishap::refuse, failures[2]});
        }});
        // Two refusals are queued, with different shapes, so the third request is the first to be
        // answered properly. When it has just been sent, the lobby must not be built yet.
        player.until([&] { return player.asked(route) == 3; }, 90s);
        EXPECT_FALSE(topMenu().isBuilt());
        player.toLobby();
        EXPECT_TRUE(player.agreesWithServer());
    }
}

TEST(ClearedLobby, leaves_nothing_behind) {
    // Each function plays on until a certain popup of the round's end is open; the lobby is then
    // cleared under it.
    const std::function<void(Seat&)> moments[]{
        [](Seat& player) { player.until("CONGRATULATIONS!"); },
        [](Seat& player) {
            player.until("Continue");
            player.wait(500ms);
            player.tap(art::game["checkmark"]);
            player.tap("Continue");
            player.until("Level up!");
        },
    };
    for (const auto& reach : moments) {
        Seat player;
        // 900 daubs are enough to raise the level, which the second moment waits for.
        player.server().push(player.uid(), {{"start", true}, {"reward", settle(player, {.daubs = 900, .cash = 50})}});
        reach(player);
        config.ui.loadingScene(true);
        player.wait(200ms);
        // Whatever else is still on the stage must cover no area. If something does, the texts in
        // view help to tell what it is.
        for (size_t i = 1; i < stage().count(); ++i) // the first is the loading scene
            EXPECT_TRUE(stage().child(i)->bounds().empty()) << testing::PrintToString(player.texts());
        // Clearing the popups must not lose the rewards that they were showing.
        EXPECT_EQ(player.heldDifferences(), "");
    }
}
