// Nothing that a player paid for gets lost, and nothing pays twice: with clients that try.
#include "base/files.h"
#include "rules/power_ups.h"
#include "server/gifts.h"
#include "server/results.h"
#include "server/worth.h"
#include "tests/server/gambler.h"
#include "tests/support/accounts_file.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {
// Puts purchases, gifts, rounds and rewards through full disks, restarts, dropped lines and
// repeated requests, and compares what the player is left with. A test acts through a Gambler,
// then reads either the account in the server's memory or the entry that a new client on the same
// device gets, which shows what has survived. FullDisk works on the same database file as the
// running server, so it reaches the server from outside, for as long as its scope lasts. Much
// depends on order: time moves only by hand, and pushes are taken in only while a client waits for
// a reply.
std::filesystem::path fileOf(LoneServer& server) { return server.folder.path / "server/accounts.db"; }

// While it lives, the database takes no account.
struct FullDisk : AccountsFile {
    explicit FullDisk(LoneServer& server) : AccountsFile(fileOf(server)) {
        // The trigger is part of the database file, so it stops the server's own connection as
        // well, and it outlasts a server.start() within the scope. Only the destructor takes it
        // away.
        ask("CREATE TRIGGER no_room BEFORE INSERT ON accounts BEGIN SELECT RAISE(ABORT, 'disk full'); END");
    }
    ~FullDisk() { ask("DROP TRIGGER no_room"); }
};
} // namespace

TEST(Gifts, wait_in_their_file_until_they_are_saved_and_are_given_once) {
    LoneServer server;
    std::string uid;
    const auto file = server.folder.path / "gifts.txt";
    // Goes through server-> at each call, because the accounts belong to another GameServer after
    // start().
    const auto give = [&] { return server::giveGifts(server->accounts, file); };
    {
        Gambler anna(server, "phone");
        uid = anna.uid;
        anna.signIn("f", "anna");
        anna.askInCodes("updateUsername", {{"username", "Anna"}});
        anna.ask("loginBonusReward");
    }
    // Kept to show further down that a gift waits in manual_reward and isn't added to the balance.
    const int tokens = server->player(uid)->tokens();
    writeGifts(file, uid + " 60 0 0\nanna 5 0 0\n");
    {
        const FullDisk disk(server);
        // Asked twice, since a gift that can't be saved has to be refused again and not count as
        // done after the first look.
        EXPECT_TRUE(give().empty());
        EXPECT_TRUE(give().empty());
        writeGifts(file, uid + " 200 0 0\n"); // the operator tries again meanwhile
        // Restarted while the disk is still full: whatever only the memory knew of the gifts is
        // gone now, and the files have to be enough.
        server.start();
    }
    for (int look = 0; look < 3; ++look) give();
    Gambler anna(server, "phone");
    // 60 by uid and 5 by name from the first file, 200 from the second: 265. A lost file would
    // make it less, a repeated one more, and so would a look that gives again.
    EXPECT_EQ(server->player(uid)->extended()["manual_reward"]["t"], 265);
    EXPECT_EQ(server->player(uid)->tokens(), tokens);
    // The gifts file is gone, and no set-aside copy of it is left beside the server's own folder.
    EXPECT_EQ(listFolder(file.parent_path()), std::vector<std::string>{"server"});
}

TEST(Gifts, come_again_with_the_same_file_and_not_before_it_is_whole) {
    LoneServer server;
    const Gambler anna(server, "phone");
    const auto file = server.folder.path / "gifts.txt";
    const auto lastWeek = std::filesystem::file_time_type::clock::now() - std::chrono::days(7);
    for (int week = 0; week < 2; ++week) { // as `cp -p` brings it
        writeFile(file, anna.uid + " 5 0 0\n");
        EXPECT_TRUE(server::giveGifts(server->accounts, file).empty()) << "the operator may still be writing";
        // Both weeks bring the same text with the same old time, so neither can serve as a sign
        // that a file was given already. An old time only says that nobody is writing any more.
        std::filesystem::last_write_time(file, lastWeek);
        EXPECT_EQ(server::giveGifts(server->accounts, file).size(), 1u) << week;
    }
    // 5 from each week, and nothing from the two looks that came too early.
    EXPECT_EQ(server->player(anna.uid)->extended()["manual_reward"]["t"], 10);
}

TEST(Chests, hold_every_kind_also_for_who_plays_single_cards) {
    LoneServer server;
    Gambler anna(server, "phone");
    anna.ask("setEventName", {{"eventName", server->keyFile["eventName"]}});
    // Plays rounds with one card, each from the same stock, and lists what the chest held. Without
    // the reset the rewards of one round would change what the next one lacks.
    const auto foundIn = [&](int rounds, int powerUps, int tokens) {
        std::vector<std::string> found;
        for (int round = 0; round < rounds; ++round) {
            // Adds the difference, which may be negative, so that the balance is exactly tokens
            // whatever was won or spent before.
            anna.account().addTokens(tokens - anna.account().tokens());
            anna.account().profile()["collections"][0] = 0;
            for (int kind = 1; kind <= rules::powerUpCount; ++kind)
                anna.account().addPowerUps(kind, -anna.account().powerUps(kind));
            // All power-ups are of one kind; the others were brought to zero just above.
            anna.account().addPowerUps(1, powerUps);
            anna.buy(1);
            anna.start();
            const Record& numbers = anna.dealt["card"][0];
            // The chest lies on numbers, while daub() wants cells, so the place of each number on
            // the card is looked up first.
            for (const Record& number : anna.dealt["numberRewards"][0]["chest"])
                anna.daub(static_cast<int>(std::find(numbers.begin(), numbers.end(), number) - numbers.begin()));
            anna.finish();
            anna.ask("leaveRoom");
            // The results are pushed before the reply to leaveRoom, so they are the last push
            // taken in.
            const auto& chests = anna.pushes.back()["reward"]["chests"]["rewards"];
            EXPECT_EQ(chests[0], "item");
            // Six letters are enough to tell the kinds apart and drop whatever follows, as in
            // "poweru".
            found.push_back(asText(chests[1]).substr(0, 6));
        }
        return found;
    };
    EXPECT_THAT(foundIn(5, 50, 500), ElementsAre("token", "potion", "cash", "potion", "cash"));
    EXPECT_THAT(foundIn(4, 50, 10), ElementsAre("potion", "token", "potion", "token")) << "cash makes room for what is lacking";
    // Both are scarce here, and the power-ups win the place that the tokens had with 50 of them in
    // stock.
    EXPECT_THAT(foundIn(4, 2, 10), ElementsAre("potion", "poweru", "potion", "poweru"));
    EXPECT_THAT(foundIn(4, 50, 5000), ElementsAre("potion", "cash", "potion", "cash")) << "more tokens would be worth nothing";
}

TEST(Repairs, mend_an_account_of_an_earlier_version_once_and_again_only_when_they_were_cut) {
    LoneServer server;
    // The client is a temporary: its line is closed again when the entry has been copied, so each
    // call is a fresh sign-in.
    const auto enter = [&] { return BareClient(server, "phone").entry; };
    const Record nothing{{"a", Record::array()}, {"f", Record::array()}, {"d", Record::array()}};
    enter();
    const auto account = server->accounts.findBy("device", "phone");
    auto& anna = *account;
    const auto takeTreasure = [&] { // as it was when it brought no looks
        anna.extended()["city_building"][0] = -1;
        anna.extended()["reward_unlock"] = nothing;
        server->accounts.commit();
    };
    takeTreasure();
    enter();
    EXPECT_EQ(anna.extended()["reward_unlock"], nothing) << "she has begun with this version";

    // Without its version the account counts as one from before, which is what sets the repair off
    // at the next entry.
    anna.own().erase("version");
    anna.own().update({{"paidTokens", 30}, {"bought", {{"tokens6", 1}, {"cash6", 1}, {"boost_auto_bingo1", 1}}}});
    // Both boosts run for another minute, but only auto_bingo is among the things bought, so only
    // that one may be marked as paid for below.
    anna.extra()["auto_bingo"] = anna.extra()["auto_daub"] = server->now().ms() + 60'000;
    anna.stats()["cards_played"] = 7;
    takeTreasure();
    {
        FullDisk disk(server);
        // The repair can't be saved, so the entry is refused as a whole, and the next check finds
        // the account as unmended as before.
        EXPECT_FALSE(enter().contains("uid"));
    }
    EXPECT_EQ(anna.extended()["reward_unlock"], nothing);
    enter();
    EXPECT_EQ(anna.extended()["reward_unlock"], (Record{{"a", {2}}, {"f", {2, 102}}, {"d", {2}}}));
    EXPECT_EQ(server::roundsPlayed(anna), 7);
    // Of all her tokens 30 were paid for, and the rest counts as earned.
    EXPECT_EQ(anna.earnedTokens(), anna.tokens() - 30);
    EXPECT_EQ(anna.own()["paid"]["profileData"]["coins"], anna.cash()) << "all that is left may be what she has paid for";
    EXPECT_EQ(anna.own()["paid"]["extraDetails"], (Record{{"auto_bingo", anna.extra()["auto_bingo"]}}));

    // The same gap once more, but now the version is there, so the repair must not run a second
    // time.
    takeTreasure();
    enter();
    EXPECT_EQ(anna.extended()["reward_unlock"], nothing) << "she is mended";

    // With all three marks gone the account is taken for an old one again. The 20 then replace the
    // 30 of the first repair and aren't added to them.
    for (const char* key : {"version", "paid", "bought"}) anna.own().erase(key);
    anna.own()["paidTokens"] = 20; // with which a guest of hers came
    enter();
    EXPECT_EQ(anna.earnedTokens(), anna.tokens() - 20);
}

TEST(Boosts, and_memberships_that_end_during_a_round_still_double_its_experience) {
    for (const bool vip : {false, true}) {
        LoneServer server;
        Gambler anna(server, "phone");
        // A reference to whichever field is tried, so that the same lines below can set the end,
        // in milliseconds, and later move it.
        Record& ends = vip ? anna.account().own()["vipUntil"] : anna.account().extra()["double_xp"];
        ends = server->now().ms() + 60'000;
        anna.buy(1);
        anna.start();
        anna.daub(0);
        // One millisecond after the start of 1970: long over when the round is settled, though it
        // was running when the round began.
        ends = 1;
        anna.finish();
        anna.ask("leaveRoom");
        EXPECT_EQ(anna.pushes.back()["reward"]["xp"], 2 * server::worth::daubXp(1));
    }
}

TEST(Boosts, that_have_just_ended_still_double_the_experience) {
    LoneServer server;
    Gambler anna(server, "phone");
    // Minutes from now to the end of the boost. One that ended half an hour ago still doubles the
    // round, one that ended a full hour ago doesn't.
    for (const auto& [minutes, times] : {std::pair{60, 2}, {-30, 2}, {-60, 1}}) {
        anna.account().extra()["double_xp"] = server->now().ms() + minutes * 60'000;
        anna.buy(1), anna.start(), anna.daub(0), anna.finish();
        anna.ask("leaveRoom");
        EXPECT_EQ(anna.pushes.back()["reward"]["xp"], times * server::worth::daubXp(1)) << minutes;
    }
}

TEST(Failures, inside_a_request_change_nothing_and_get_the_refusal_of_the_route) {
    LoneServer server;
    Gambler anna(server, "phone"), ben(server, "tablet");
    // Changes her own account, somebody else's and the index of names before it throws, so the
    // checks see whether all three are taken back and not just the account that asked.
    const auto stumble = [&](server::Request& request) -> Record {
        request.account().addTokens(5);
        request.server.accounts.find(ben.uid)->addTokens(5);
        request.server.accounts.link("name", "anna", anna.uid);
        throw std::runtime_error("half way");
    };
    // The last argument is what the route answers when its handler throws.
    server->add("stumble", stumble, {{"update", false}});
    EXPECT_EQ(anna.ask("stumble"), (Record{{"update", false}}));
    EXPECT_FALSE(server->accounts.findBy("name", "anna"));
    EXPECT_EQ(ben.account().tokens(), 50);
    {
        FullDisk disk(server);
        // Neither the cards nor the price may stay: the room has no cards for her, and the balance
        // is still 50 below.
        EXPECT_EQ(anna.buy(4), (Record{{"code", 500}}));
        EXPECT_FALSE(anna.room->hasCards(anna.uid));
        EXPECT_FALSE(anna.redeem("tokens1", "o1").contains("success")); // the game asks again
        EXPECT_TRUE(flag(anna.signIn("f", "anna"), "isError"));
        EXPECT_EQ(anna.account().tokens(), 50);
        Gambler stranger(server, "watch");
        // An account that can't be saved isn't opened, and the line is closed after the refusal.
        EXPECT_EQ(stranger.entry, (Record{{"isError", true}}));
        stranger.untilDismissed();
    }
    // The same order as in the failed try, now paid: 50 + 10 = 60. Had the failure used the order
    // up, the balance would have stayed at 50.
    EXPECT_EQ(anna.redeem("tokens1", "o1")["credits"], 60);
    // These clients have entered nothing, so there is no account that the routes could work on.
    for (const char* route : {"auth", "updateUsername"}) EXPECT_EQ(BareClient(server).ask(route), (Record{{"t", true}}));
}

TEST(Failures, at_the_end_of_a_round_break_it_off_and_give_the_cards_back) {
    LoneServer server;
    Gambler anna(server, "phone");
    anna.buy(4);
    anna.start();
    {
        FullDisk disk(server);
        // The last ball and the seconds after it fall into the full disk, so the results can't be
        // saved.
        anna.finish();
    }
    // Any harmless request will do: while waiting for its reply the client takes in the pushes
    // that came before it.
    anna.ask("getUTCtime");
    EXPECT_TRUE(flag(anna.pushes.back(), "gameCrash"));
    EXPECT_EQ(Gambler(server, "phone").entry["refunds"], Record({4}));
}

TEST(Failures, as_somebody_leaves_a_finished_round_show_no_results_that_arent_saved) {
    LoneServer server;
    Gambler anna(server, "phone");
    anna.buy(4);
    anna.start();
    while (anna.room->running()->callBall()) continue;
    // Empties the line of what the round itself has sent, so that the check below sees only what
    // came of leaving.
    anna.ask("getUTCtime");
    anna.pushes.clear();
    {
        FullDisk disk(server);
        // Leaving would settle the round, whose balls are all called while no time has passed to
        // settle it otherwise.
        EXPECT_TRUE(flag(anna.ask("leaveRoom"), "isError"));
    }
    for (const auto& push : anna.pushes) EXPECT_FALSE(push.contains("reward")) << push;
    EXPECT_EQ(Gambler(server, "phone").entry["refunds"], Record({4}));
}

TEST(Failures, of_a_settlement_as_somebody_leaves_keep_nothing_of_it) {
    // The round is settled either as she leaves or, when displaced, as a second client signs in on
    // her device while the first is still connected.
    for (const bool displaced : {false, true}) {
        LoneServer server;
        Gambler anna(server, "phone");
        anna.buy(4);
        anna.start();
        ASSERT_TRUE(anna.win());
        while (anna.room->running()->callBall()) continue;
        // A list where an object is expected makes the settlement throw in the middle, after it
        // has begun to change the account.
        anna.account().data["statsData"] = Record::array(); // on which a settlement stumbles when half is credited
        if (!displaced) EXPECT_TRUE(flag(anna.ask("leaveRoom"), "success"));
        const auto entry = Gambler(server, "phone").entry;
        EXPECT_EQ(entry["refunds"], Record({4})) << displaced;
        // 50 less the 4 she paid. The 4 are announced as a refund and aren't yet in the balance of
        // this entry; the experience of 0 shows that nothing half credited was kept.
        EXPECT_EQ(entry["profileData"]["credits"], 46) << displaced;
        EXPECT_EQ(entry["profileData"]["experience"], 0) << displaced;
    }
}

TEST(PaidCards, come_back_unless_they_were_played) {
    using Story = void (*)(LoneServer&, Gambler&);
    // She pays 4 of her 50 tokens before each story. A story in which she asks for the time after
    // buying shows the server that her line was alive when the cards had been sent.
    const std::tuple<const char*, Story, int, int> cases[]{
        // what comes back, and what of it was lost with a round
        {"stopped in the waiting room", [](auto& server, auto&) { server.start(); }, 4, 0},
        {"stopped in the round", [](auto& server, auto& anna) { anna.start(), server.start(); }, 4, 4},
        {"left before the round", [](auto&, auto& anna) { anna.ask("leaveRoom"); }, 4, 0},
        {"closed before the round", [](auto& server, auto&) { server->disconnectEverybody(); }, 4, 0},
        {"changed for fewer", [](auto&, auto& anna) { anna.buy(1), anna.start(), anna.ask("leaveRoom"); }, 3, 0},
        {"stopped after a change", [](auto& server, auto& anna) { anna.buy(1), anna.start(), server.start(); }, 4, 1},
        {"walked out", [](auto&, auto& anna) { anna.start(), anna.ask("leaveRoom"); }, 0, 0},
        {"played", [](auto& server, auto& anna) { anna.start(), anna.finish(), server.start(); }, 0, 0},
        {"lost with a line that was dead", [](auto& server, auto& anna) { anna.start(), server->disconnectEverybody(); }, 4, 4},
        {"lost before the first ball", [](auto&, auto& anna) { anna.ask("getUTCtime"), anna.start(); }, 4, 4},
        {"lost", [](auto& server, auto& anna) { anna.ask("getUTCtime"), anna.start(), server.pass(5); }, 0, 0},
    };
    for (const auto& [name, story, back, lost] : cases) {
        SCOPED_TRACE(name);
        LoneServer server;
        Gambler anna(server, "phone");
        anna.buy(4);
        story(server, anna);
        Gambler again(server, "phone");
        // Stopped after a change gives 46 + 4 - 1 = 49 with a refund of 1, since 3 came back with
        // the change. The next entry has 50 and tells of no refund.
        EXPECT_EQ(again.entry["profileData"]["credits"], 46 + back - lost);
        EXPECT_EQ(again.entry["refunds"], lost ? Record({lost}) : Record::array());
        const Record later = Gambler(server, "phone").entry;
        EXPECT_EQ(later["profileData"]["credits"], 46 + back);
        EXPECT_EQ(later["refunds"], Record::array()); // once
    }
}

TEST(PaidCards, bring_back_the_power_ups_that_were_used_for_them) {
    LoneServer server;
    Gambler anna(server, "phone");
    anna.account().own()["created"] = 0;
    const int kind = rules::doublePayOut, held = anna.account().powerUps(kind);
    // Uses the power-up in a round, lets end decide how that round is over, and reads the stock
    // from a new sign-in.
    const auto leftAfterwards = [&](auto end) {
        Gambler player(server, "phone");
        player.buy(1), player.start();
        // Three called numbers fill the meter, without which the power-up would be refused.
        for (int cell = 0; cell < 3; ++cell) player.daub(cell);
        EXPECT_TRUE(player.usePowerUp(kind));
        end(player);
        // The list counts from zero and the kinds from one.
        return Gambler(server, "phone").entry["profileData"]["power_ups"][kind - 1];
    };
    EXPECT_EQ(leftAfterwards([&](auto&) { server.start(); }), held);
    EXPECT_EQ(leftAfterwards([&](auto& player) { server->crashRound(player.uid); }), held);
    // The stock carries over from call to call: a played round costs one, and the round that she
    // leaves below costs a second.
    EXPECT_EQ(leftAfterwards([](auto& player) { player.finish(); }), held - 1);
    EXPECT_EQ(leftAfterwards([](auto& player) { player.ask("leaveRoom"); }), held - 2);
}

TEST(PaidCards, cannot_be_looked_at_with_the_first_balls_and_given_back_again_and_again) {
    LoneServer server;
    // She sends nothing after the round has begun, so the server can't tell a line that died early
    // from a player who watches twelve seconds of balls and then pulls the plug.
    const auto lookAndCut = [&](bool tournament) {
        Gambler anna(server, "phone");
        if (tournament) anna.enterTournament();
        else anna.buy(4);
        anna.start();
        server.pass(12);
        server->disconnectEverybody();
        return server->accounts.find(anna.uid);
    };
    for (int day = 0; day < 2; ++day) {
        // Three lost rounds a day are given back, the fourth is not.
        for (const int back : {4, 4, 4, 0}) EXPECT_EQ(whole(lookAndCut(false)->own(), "unplayed"), back);
        // In the tournament only the first loss of the day is forgiven: the count stays at 0 once
        // and then rises with each.
        for (const int played : {0, 1, 2}) EXPECT_EQ(whole(lookAndCut(true)->tournament(), "userGamePlayed"), played);
        // The allowances start afresh, so the second turn has to give the same numbers.
        server->endDay();
    }
}

TEST(PaidCards, a_bought_game_of_eight_plays_once) {
    LoneServer server;
    Gambler anna(server, "phone");
    EXPECT_TRUE(flag(anna.buy(8), "noCard")) << "eight are closed to newcomers";
    // Opens games of eight to her, so that from here on only the price is at stake.
    anna.account().profile()["level"] = 10;
    anna.redeem("card8_1", "o1");
    EXPECT_EQ(anna.buy(8)["cost"], 0);
    anna.start();
    // Asked directly, because buy() joins the room first, and that would take her out of the round
    // she is in.
    EXPECT_EQ(anna.ask("getCard", {{"cityId", 1}, {"noOfCards", 8}}), (Record{{"noCard", true}})); // she is playing
    // The bought game went with the first round, so this one costs all eight.
    EXPECT_EQ(anna.buy(8)["cost"], 8);                                                             // she has walked out
}

TEST(PaidCards, eight_that_are_lost_with_the_line_are_made_up_for_once_a_day) {
    LoneServer server;
    Gambler(server, "phone").account().profile()["level"] = 10;
    const auto costOfALostRound = [&] {
        Gambler anna(server, "phone");
        anna.buy(8);
        anna.start();
        server.pass(5); // to the first ball
        server->disconnectEverybody();
        // The default of -1 keeps a reply without a cost apart from a game that is free.
        return whole(anna.dealt, "cost", -1);
    };
    // The first is paid and lost, so the second is free. Losing the free one earns no other, and
    // the third is paid again.
    for (const int cost : {8, 0, 8}) EXPECT_EQ(costOfALostRound(), cost);
    server->endDay();
    for (const int cost : {8, 0}) EXPECT_EQ(costOfALostRound(), cost);

    server->endDay();
    // Nothing beats for her while time passes, so after 25 seconds of silence she counts as gone,
    // and a free game takes the place of the round.
    for (const int silence : {0, 25}) { // the round has gone on without her
        Gambler anna(server, "phone");
        anna.buy(8), anna.start(), server.pass(silence), anna.finish();
        const int rounds = whole(anna.account().own(), "rounds");
        EXPECT_EQ(Gambler(server, "phone").entry["specials"].contains("card"), silence > 0);
        // Still 1 after the second turn: the first round was played and counted, the second was
        // made good and so isn't counted.
        EXPECT_EQ(rounds, 1) << "either paid or made good";
    }
}

TEST(PaidCards, a_tournament_round_counts_from_its_start) {
    LoneServer server;
    Gambler anna(server, "phone");
    const auto played = [&] { return whole(anna.account().tournament(), "userGamePlayed"); };
    anna.enterTournament(), anna.ask("leaveTournament");
    EXPECT_EQ(played(), 0);
    anna.enterTournament(), anna.start(), anna.ask("leaveTournament");
    EXPECT_EQ(played(), 1);
    anna.enterTournament(), anna.start(), anna.finish();
    EXPECT_EQ(played(), 2);
    // A restart breaks the round off, so the count stays at 2.
    anna.enterTournament(), anna.start(), server.start(); // not her fault
    const auto today = Gambler(server, "phone").entry["dailyTournament"];
    EXPECT_EQ(today["userGamePlayed"], 2);
    EXPECT_EQ(today["coins"].size(), 2u);
    for (const bool cardsSeen : {false, true}) { // the line may have been dead when they were sent
        Gambler lost(server, "phone");
        lost.enterTournament();
        // A request after the cards were sent proves that her line still worked, so this lost
        // round counts: 3 instead of 2.
        if (cardsSeen) lost.ask("getUTCtime");
        lost.start(), server.pass(20);
        EXPECT_EQ(Gambler(server, "phone").entry["dailyTournament"]["userGamePlayed"], cardsSeen ? 3 : 2);
    }

    Gambler ben(server, "tablet");
    ben.enterTournament(), ben.start();
    // The server comes back on the next day and finds a broken round of the day before. Making up
    // for it must not touch the new day's count, which begins at 0.
    server.utc += 86'400;
    server.start();
    EXPECT_EQ(Gambler(server, "tablet").entry["dailyTournament"]["userGamePlayed"], 0);
}

TEST(PaidCards, a_tournament_set_that_was_paid_for_and_not_begun_waits_for_the_next_day) {
    LoneServer server;
    Gambler(server, "phone").redeem("daily_tournament", "o1");
    // Plays so many tournament rounds to their end, lets the day pass and returns the sets that
    // are open afterwards.
    const auto setsOnTheDayAfter = [&](int rounds) {
        Gambler anna(server, "phone");
        for (int round = 0; round < rounds; ++round) anna.enterTournament(), anna.start(), anna.finish();
        server->endDay();
        return Gambler(server, "phone").entry["dailyTournament"]["gameMode"];
    };
    for (const int rounds : {0, 3, 5}) EXPECT_EQ(setsOnTheDayAfter(rounds), (Record{1, 2})) << rounds << " free ones";
    // The sixth round is the first of the set she paid for. Once begun it is used up with its day,
    // so only the free set is left, on the following day too.
    EXPECT_EQ(setsOnTheDayAfter(6), Record::array({1}));
    EXPECT_EQ(setsOnTheDayAfter(0), Record::array({1}));
}

TEST(Meter, has_to_be_filled_with_called_numbers) {
    LoneServer server;
    Gambler anna(server, "phone");
    anna.buy(1);
    anna.start();
    // The meter is empty at the start and still short with two daubs; the third fills it.
    EXPECT_FALSE(anna.usePowerUp(7));
    anna.daub(0), anna.daub(1);
    EXPECT_FALSE(anna.usePowerUp(10));
    anna.daub(2);
    // Sets which power-up she gets, so that the test can ask for just that one.
    anna.account().own()["freePowerUp"] = 10;
    EXPECT_TRUE(anna.usePowerUp(10));
    for (const int number : anna.cells[0]) EXPECT_TRUE(anna.daubNumber(number)); // what it daubs doesn't fill it again
    anna.account().own()["freePowerUp"] = 10;
    // The daubs in between were of numbers that the power-up had picked, not the balls, so the
    // meter is as empty as after its use.
    EXPECT_FALSE(anna.usePowerUp(10));
}

TEST(Meter, uses_up_no_power_up_that_would_change_nothing) {
    for (const int kind : {rules::doubleRoundXp, rules::doublePayOut, rules::superCharger}) {
        LoneServer server;
        Gambler anna(server, "phone");
        anna.account().own()["created"] = 0;
        const int held = anna.account().powerUps(kind);
        anna.buy(1);
        anna.start();
        // The cell is the lambda's own and goes on counting: the first call daubs cells 0 to 2,
        // the second 3 to 5, so each call fills the meter with fresh numbers.
        auto use = [&, cell = 0]() mutable {
            for (int daubs = 0; daubs < 3; ++daubs) anna.daub(cell++);
            return anna.usePowerUp(kind);
        };
        EXPECT_TRUE(use());
        EXPECT_EQ(anna.account().powerUps(kind), held - 1);
        // Answered as a success, but nothing is taken from the stock, because the same effect
        // already lasts for the round.
        EXPECT_TRUE(use()) << "older games may ask for it";
        EXPECT_EQ(anna.account().powerUps(kind), held - 1);
    }
}

TEST(Meter, gives_back_the_power_up_that_the_end_of_the_round_overtook) {
    for (const int kind : {rules::singleDaub, rules::superCharger, rules::doublePayOut}) {
        for (const bool inTime : {false, true}) {
            LoneServer server;
            Gambler anna(server, "phone");
            anna.account().own()["created"] = 0;
            const int held = anna.account().powerUps(kind);
            anna.buy(1);
            anna.start();
            for (int cell = 0; cell < 3; ++cell) anna.daub(cell);
            EXPECT_TRUE(anna.usePowerUp(kind));
            // One more daub after the power-up is what gives it an effect; without it the round
            // ends before it could do anything.
            if (inTime) anna.daub(8);
            anna.finish();
            // Doubling the pay-out needs no further daub, so it is used up either way. The other
            // two come back when the end was faster.
            EXPECT_EQ(anna.account().powerUps(kind), inTime || kind == rules::doublePayOut ? held - 1 : held) << kind;
        }
    }
}

TEST(Meter, draws_no_free_power_up_that_would_change_nothing) {
    LoneServer server;
    Gambler anna(server, "phone");
    anna.account().own()["freePowerUp"] = int(rules::doubleRoundXp); // and then she has bought the boost
    anna.account().extra()["double_xp"] = server->now().ms() + 3'600'000;
    anna.buy(1);
    EXPECT_EQ(anna.dealt["powerUp"].size(), 1u);
    // The ids sent with the cards count from zero, hence one less than the kind.
    EXPECT_NE(anna.dealt["powerUp"][0]["id"], rules::doubleRoundXp - 1);
}

TEST(Receipts, pay_once_whoever_brings_them) {
    LoneServer server;
    Gambler anna(server, "phone"), ben(server, "tablet");
    // 50 to begin with and 750 from the pack. The same order again gives the same answer without
    // paying, and Ben, who brings it too, stays at his 50.
    EXPECT_EQ(anna.redeem("tokens7", "o1")["credits"], 800);
    EXPECT_EQ(anna.redeem("tokens7", "o1")["credits"], 800);
    EXPECT_EQ(ben.redeem("tokens7", "o1")["credits"], 50);
}

TEST(Receipts, pay_once_also_when_their_account_is_deleted) {
    LoneServer server;
    Gambler(server, "phone").redeem("tokens7", "o1");
    const auto uid = Gambler(server, "phone").uid;
    // Stopped first, so that no running server holds the account in memory and writes it back
    // after the row is deleted.
    server.game = nullptr;
    AccountsFile(fileOf(server)).ask(fmt::format("DELETE FROM accounts WHERE uid = '{}'", uid));
    server.start();
    // The device gets a new account with 50 tokens. The order has to be remembered apart from the
    // deleted account, or the pack would be paid a second time.
    EXPECT_EQ(Gambler(server, "phone").redeem("tokens7", "o1", uid)["credits"], 50);
}

TEST(Receipts, leave_accounts_small_and_are_answered_alike_after_a_restart) {
    LoneServer server;
    Gambler anna(server, "phone");
    anna.ask("setEventName", {{"eventName", server->keyFile["eventName"]}});
    const Record spin = anna.redeem("premium_spin", "o1"), pack = anna.redeem("tokens7", "o2");
    const auto size = [&] { return anna.account().data.dump().size(); };
    const size_t before = size();
    for (int i = 0; i < 20; ++i) anna.redeem("tokens7", fmt::format("more{}", i));
    // Twenty purchases may add fewer than twenty characters, less than one each: room for longer
    // numbers, but not for a list of orders.
    EXPECT_LT(size(), before + 20);
    const int tokens = anna.account().tokens();

    server.start();
    Gambler again(server, "phone");
    // The answer has to come from what was stored with the order, since a new draw could give
    // other rewards. That nothing is paid again shows in the unchanged tokens.
    EXPECT_EQ(again.redeem("premium_spin", "o1")["rewards"], spin["rewards"]);
    EXPECT_EQ(again.redeem("tokens7", "o2")["tmpPotionsArr"], pack["tmpPotionsArr"]);
    EXPECT_EQ(again.account().tokens(), tokens);
}

TEST(Receipts, move_out_of_accounts_that_still_hold_them) {
    LoneServer server;
    Gambler anna(server, "phone");
    // The old layout, with the stored answer inside the account. The second order gets a link
    // only, without an answer.
    anna.account().own()["receipts"]["o1"] = {{"success", true}, {"credits", 800}, {"tmpPotionsArr", {0, 4, 0, 0, 0}}};
    for (const char* order : {"o1", "o2"}) server->accounts.link("receipt", order, anna.uid);
    // Version 0 makes the next start treat the file as one from before the move. The row with
    // broken JSON must not keep that start from succeeding.
    AccountsFile(fileOf(server)).ask("PRAGMA user_version = 0; INSERT INTO accounts VALUES ('damaged', '{')");
    // The first start moves the receipts; the second finds them moved and has to answer just the
    // same.
    for (int start = 0; start < 2; ++start) {
        server.start();
        Gambler again(server, "phone");
        EXPECT_EQ(again.redeem("tokens7", "o1")["tmpPotionsArr"], (Record{0, 4, 0, 0, 0}));
        // Known but without a stored answer: it isn't paid again, and she hears only her balance.
        EXPECT_EQ(again.redeem("tokens7", "o2")["credits"], 50);
        EXPECT_FALSE(again.account().own().contains("receipts"));
    }
}

TEST(Receipts, pay_the_account_that_opened_the_purchase) {
    LoneServer server;
    Gambler anna(server, "phone"), ben(server, "tablet");
    // Ben brings the receipt, but it names Anna as the buyer. He hears of success without any
    // balance, and the second time pays nobody: she has 50 + 750 = 800.
    for (int times = 0; times < 2; ++times) EXPECT_EQ(ben.redeem("tokens7", "o1", anna.uid), (Record{{"success", true}}));
    EXPECT_EQ(anna.account().tokens(), 800);
    EXPECT_EQ(ben.account().tokens(), 50);
    anna.ask("getUTCtime");
    EXPECT_TRUE(anna.pushes.size() == 1 && flag(anna.pushes[0], "news")); // so that her game enters anew and shows them
    EXPECT_EQ(ben.redeem("nothing", "o2", anna.uid), (Record{{"success", false}}));
    // No such buyer exists, so whoever brings the receipt is paid: 50 + 10 = 60.
    EXPECT_EQ(ben.redeem("tokens1", "o3", "nobody")["credits"], 60);
}

TEST(Failures, of_a_sign_in_leave_nobody_at_anothers_account) {
    LoneServer server;
    Gambler old(server, "tablet"), rich(server, "phone");
    // Ties the name to the tablet's account first, so that the phone finds it taken when it signs
    // in with the same one.
    old.signIn("g", "anna");
    rich.signIn("g", "anna");
    FullDisk disk(server);
    // Asks to change over to the tablet's account, which can't be saved now. The line is closed,
    // so no client goes on without a clear account behind it.
    rich.askInCodes("auth", {{"replace", false}});
    rich.untilDismissed();
}

TEST(Boosts, and_memberships_add_up_wherever_they_come_from) {
    LoneServer server;
    Gambler anna(server, "phone");
    anna.ask("setEventName", {{"eventName", server->keyFile["eventName"]}});
    anna.account().extended()["event_req"] = {9, 9, 9, 9, 9};
    const double later = server->now().ms() + 3 * 3'600'000.;
    // What a way has added to the three hours that were left. A boost of one hour counted from now
    // instead of from the old end would give -2.
    const auto hoursLater = [&] { return (number(anna.account().extra(), "daub_alert") - later) / 3'600'000; };
    const std::pair<const char*, std::function<void()>> ways[]{
        {"bought", [&] { anna.redeem("boost_daub_alert1", "o1"); }},
        {"free", [&] { anna.ask("freePurchase", {{"purchaseName", "daub_alert"}}); }},
        {"video", [&] { anna.ask("adsBoosterReward", {{"rewardName", "daub_alert"}}); }},
        {"brewed", [&] { anna.ask("combineEvents", {{"cArr", {{"cominationString", "23"}}}}); }}};
    for (const auto& [way, take] : ways) {
        // Set back for each way, so that none profits from the one before it.
        anna.account().extra()["daub_alert"] = later;
        take();
        EXPECT_GT(hoursLater(), 0) << way;
    }
    for (const char* order : {"o2", "o3"}) anna.redeem("vip_premium", order);
    // Each membership brings about a month. More than 59 days left means that the second began
    // where the first one ends.
    EXPECT_GT(number(anna.account().own(), "vipUntil"), server->now().ms() + 59 * 86'400'000.);
}

TEST(PaidCards, that_are_the_first_in_a_new_city_are_free) {
    LoneServer server;
    Gambler anna(server, "phone");
    // Enough experience for one settled round to open the second city, which the assertion below
    // makes sure of.
    anna.account().profile()["experience"] = 1'000'000;
    anna.buy(1), anna.start(), anna.finish();
    ASSERT_EQ(anna.account().cities(), 2);
    for (const bool free : {true, false}) {
        // The first cards in the new city cost nothing; the second time she pays, though she has
        // played there only once.
        EXPECT_EQ(anna.buy(4, 2)["cost"] == 0, free);
        anna.start(), anna.finish();
    }
}

TEST(Bingos, are_told_again_when_the_answer_was_lost_and_paid_also_to_who_falls_silent) {
    LoneServer server;
    Gambler anna(server, "phone");
    anna.account().profile()["level"] = 10;
    anna.buy(8), anna.start();
    EXPECT_TRUE(anna.win());
    // The claim is repeated as if the first answer had been lost. It is confirmed again, but the
    // count at the end is still 1.
    EXPECT_TRUE(anna.claim());
    // She is silent long enough to count as gone, yet the bingo was made before that and has to be
    // credited.
    server.pass(25), anna.finish();
    EXPECT_EQ(whole(anna.account().stats(), "total_bingos"), 1);
}

TEST(Bingos, count_for_ten_seconds_after_the_last_ball) {
    LoneServer server;
    for (const bool inTime : {true, false}) {
        Gambler anna(server, "phone");
        anna.buy(1), anna.start();
        for (int cell = 0; cell < 5; ++cell) anna.daub(cell);
        // Calls all the balls that are left without moving the clock, so the ten seconds begin
        // now; 9 and 11 lie on either side of the limit.
        while (anna.room->running()->callBall()) {
        }
        server.pass(inTime ? 9 : 11);
        EXPECT_EQ(anna.claim(), inTime);
    }
}

TEST(DailyChallenge, its_spin_is_earned_with_bingos_outside_of_london) {
    LoneServer server;
    server->remoteConfig["totalBingos"] = {{"totalBingos", 2}};
    Gambler anna(server, "phone");
    anna.account().profile()["cities"] = 2;
    // Draws a prize and then tries to cash in just the value that was drawn, so a refusal can only
    // mean that the spin wasn't earned.
    const auto spins = [&] {
        const Record prize = anna.ask("dailySpinner", {{"dailyRewards", true}})["rewards1"];
        return flag(anna.ask("updateCCB", {{"dailyRewards", true}, {"creditsValue", prize["value"]}}), "update");
    };
    EXPECT_FALSE(spins());
    // Checked before each round: two bingos in the first city count for nothing, and one in the
    // second isn't enough. Only after the fourth round are there the two that were set above.
    for (const int city : {1, 1, 2, 2}) {
        EXPECT_FALSE(spins()) << city;
        anna.buy(1, city), anna.start();
        EXPECT_TRUE(anna.win());
        anna.finish();
    }
    EXPECT_TRUE(spins());
    EXPECT_FALSE(spins());
    server->endDay();
    // The bingos of the day before don't carry over.
    EXPECT_FALSE(spins());
}

TEST(Invitations, are_for_newcomers) {
    LoneServer server;
    Gambler host(server, "host");
    host.signIn("f", "host");
    host.askInCodes("updateUsername", {{"username", "Host_1"}});
    const auto claims = [&](Gambler& guest, const std::string& inviter = "Host_1") {
        return flag(guest.ask("giveDynamicReward", {{"hostId", inviter}}), "taken");
    };
    Gambler regular(server, "phone");
    // A day later the phone's account is no newcomer any more, while the tablet's is opened only
    // now.
    server.utc += 86'400;
    // Her first visit is cut short. The second sign-in on the same device must still count as a
    // newcomer's.
    Gambler(server, "tablet").ask("getOtherInfo"); // and the line goes before the answer
    Gambler newcomer(server, "tablet");
    EXPECT_FALSE(claims(regular));
    EXPECT_TRUE(claims(newcomer));
    EXPECT_FALSE(claims(newcomer));

    for (int i = 0; i < 12; ++i) { // whoever they are: accounts cost nothing
        Gambler guest(server, fmt::format("guest {}", i));
        EXPECT_TRUE(claims(guest, host.uid));
    }
    // Thirteen guests have claimed and each got a gift, but the host is paid for ten of them: 10 *
    // 25 = 250.
    EXPECT_EQ(whole(host.account().extra(), "invite_given"), 10 * 25);
    EXPECT_EQ(host.ask("getOtherInfo")["invitesLeft"], 0);
}
