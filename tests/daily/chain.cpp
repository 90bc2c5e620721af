// What waits for a player who enters the lobby, with taps only.
#include "game/connection/connection.h"
#include "game/kit/reconnect_ui.h"
#include "game/top_bar/top_menu.h"
#include "tests/daily/collector.h"
#include "tests/server/bare_client.h"
#include "tests/support/analytics.h"

#include <gtest/gtest.h>

using server::Account, server::Mishap;

namespace {
int offersAsked(const Player& player) {
    return player.offersAsked("after_rank") + player.offersAsked("after_weekly_reward") +
           player.offersAsked("after_daily_tour_reward");
}
int64_t shown(Balance balance) { return topMenu().counter(balance).shown(); }
// PLAY gets through when nothing covers the lobby, so this tells whether the chain has ended. On
// success the card selection stays open, and the caller has to leave it before going on in the
// lobby.
bool canPlay(Collector& player) {
    player.tap("PLAY");
    player.pass(3s);
    return player.sees(art::cardSelection["1card"]);
}
} // namespace

TEST(Chain, a_newcomer_counts_up_from_nothing_and_is_welcomed_once) {
    Collector player({.newcomer = true});
    EXPECT_TRUE(player.reads("Welcome Bonus"));
    EXPECT_EQ(shown(Balance::tokens), 0);
    EXPECT_EQ(shown(Balance::powerUps), 0);
    player.press("Collect");
    // A second touch on the same button must not pay again: the account holds 50 below, not 100.
    player.tap("Collect");
    player.until([] { return ::player().getCityTutorial("firstOpen"); });
    EXPECT_TRUE(player.agreesWithServer());
    EXPECT_EQ(player.account().tokens(), 50);
    EXPECT_EQ(player.asked("resetQuestData"), 1);

    player.comeBack();
    EXPECT_FALSE(player.reads("Welcome Bonus"));
    player.tap("Skip Tutorial"); // until then PLAY is pointed at, and nothing else
    player.comeBack();
    EXPECT_TRUE(player.sees("You unlocked the Daily Challenge"));
}

TEST(Chain, an_invitation_brings_both_players_what_it_promises_and_tells_them_once) {
    Collector player({.newcomer = true});
    // The inviter's uid is taken before the device changes. The friend's device then enters with
    // it and is thanked; back on the first device the inviter, who has not collected her own
    // welcome yet, hears of the download.
    player.settings.other["inviter"] = player.account().uid();
    for (const auto& [device, words] : {std::pair{"friend", "Thank you for accepting"}, {"device", "downloaded the game"}}) {
        player.takeDevice(device);
        player.arrive();
        player.press("Collect"); // the welcome
        player.until(words, 10s);
        player.press("ACCEPT");
        player.until("I am Wexley", 10s);
        EXPECT_EQ(whole(lastLogged("refer_reward_collected"), "tokenReceived"), 25);
        // The 20 power-ups of a new account and 25 for the invitation, the same for either side.
        EXPECT_EQ(::player().getPowerUpsCount(), 20 + 25);
        EXPECT_TRUE(player.agreesWithServer());
        player.comeBack();
        EXPECT_FALSE(player.reads("Referral Bonus"));
    }
}

TEST(Chain, an_inviter_hears_of_her_bonus_while_she_plays) {
    Collector player;
    // A second client on the player's own server accepts the invitation, so the news reaches a
    // game that is already running and does not enter anew.
    LoneServer server(player.server());
    BareClient ben(server, "another phone");
    EXPECT_TRUE(flag(ben.ask("giveDynamicReward", {{"hostId", player.account().uid()}}), "taken"));
    player.until("downloaded the game", 10s);
    player.press("ACCEPT");
    player.pass(5s);
    EXPECT_EQ(::player().getPowerUpsCount(), 20 + 25);
    EXPECT_TRUE(player.agreesWithServer());
}

// What is drawn of the lobby behind all veils: 1 is bright.
static float brightness(const Ref<Group>& group) {
    float light = 1;
    for (size_t i = 0; i < group->count(); ++i) {
        const auto child = group->child(i);
        const auto veil = child.as<Shape>();
        if (!child->shown()) continue;
        if (veil && veil->color == black && veil->bounds().width() > screen().width) light *= 1 - veil->alpha;
        else if (const auto inner = child.as<Group>()) light *= brightness(inner);
    }
    return light;
}

TEST(Chain, between_two_windows_the_veil_stands_in_every_frame) {
    Collector player;
    player.comeBack(owedEverything);
    const auto stage = Ref<Group>(std::static_pointer_cast<Group>(engine().stage().shared_from_this()));
    player.await("Login Bonus");
    // The first veil gets time to darken fully before anything is measured.
    player.pass(1s);
    for (const auto& [button, next] :
         {std::pair{"Collect", "DAILY TASK"}, {"Continue", "Congratulations!"}, {"Collect", "and gain better rewards"}}) {
        player.press(button);
        // The expectation sits inside the condition, so it is checked as often as the condition is
        // asked and not just when the next window is there. A failure ends the wait, or the same
        // message would be repeated until time runs out.
        player.until([&, next = next] {
            EXPECT_LT(brightness(stage), 0.6f) << "before " << next;
            return player.reads(next) || testing::Test::HasFailure();
        });
    }
}

TEST(Chain, everything_comes_in_its_order_and_is_paid_once) {
    Collector player;
    player.comeBack(owedEverything);
    ::player().addInviteReward(5);
    // The order is part of the expectation: await has to find these words one after another, and a
    // window out of its turn would hold up the loop.
    const std::pair<const char*, const char*> windows[]{
        {"Login Bonus", "Collect"},        {"DAILY TASK", "Continue"},
        {"Congratulations!", "Collect"},   {"and gain better rewards", "Awesome!"},
        {"in Weekly Ranking!", "Collect"}, {"in Daily Tournament", "Collect"},
        {"Your Lost Tokens", "ACCEPT"},    {"Referral Bonus", "ACCEPT"}};
    for (const auto& [words, button] : windows) {
        player.await(words);
        player.press(button);
        // The tap on PLAY has to fall into the gap, so the loop first waits until the old words
        // are gone. Had a tap got through, the player would be in a game at the end.
        player.until([&, words = words] { return !player.reads(words); });
        player.tap("PLAY"); // nothing gets in between two windows
    }
    player.until("Thank you for accepting");
    player.press("ACCEPT");
    player.pass(5s);
    // After the starting 50 the terms follow the windows: login bonus 200, daily task 50, gift 7,
    // weekly ranking 50, tournament 100 and refund 30, together 487. A prize paid twice would show
    // in this sum.
    EXPECT_EQ(player.account().tokens(), 50 + 200 + 50 + 7 + 50 + 100 + 30);
    EXPECT_EQ(player.account().cash(), 1000 + 700 + 1000);
    EXPECT_EQ(::player().getPowerUpsCount(), 20 + 14 + 5 + 3 + 25);
    EXPECT_TRUE(player.agreesWithServer());
    EXPECT_EQ(offersAsked(player), 0) << "three windows were enough";
    EXPECT_FALSE(::player().getInGame());
    const std::tuple<const char*, const char*, int> events[]{{"collectDW", "weekId", player.server().now().week()},
                                                             {"weekly_challenge_reward_collected", "powerups", 5},
                                                             {"daily_tournament_24reward_collected", "cash", 1000},
                                                             {"refund_collected", "tokenReceived", 30},
                                                             {"refund", "tokens", 30},
                                                             {"refer_reward_collected", "tokenReceived", 5}};
    for (const auto& [event, name, value] : events) EXPECT_EQ(whole(lastLogged(event), name), value) << event;

    // Nothing is owed on this visit, so no window may stand between the player and PLAY.
    player.comeBack([](Account& account) { account.own()["week"]["bingos"] = 0; });
    EXPECT_TRUE(canPlay(player));
}

// Every case opens a single window that counts towards offers, and its own placement has to be
// asked for once after it.
TEST(Chain, one_counted_window_is_followed_by_its_offer) {
    const std::tuple<void (*)(Account&), const char*, const char*> cases[]{{winTournament, "Collect", "after_daily_tour_reward"},
                                                                           {winLeague, "Collect", "after_weekly_reward"},
                                                                           {joinLeague, "Awesome!", "after_rank"}};
    Collector player;
    int offers = 0;
    for (const auto& [earn, button, placement] : cases) {
        player.comeBack(earn);
        player.press(button);
        player.pass(6s);
        EXPECT_EQ(player.offersAsked(placement), 1) << placement;
        // The total over all three placements may grow by one per round. An offer asked for under
        // a wrong placement would pass the check above but not this one.
        EXPECT_EQ(offersAsked(player), ++offers);
    }
    ::player().setSHOWDailyChallenge(0);
    player.comeBack();
    EXPECT_TRUE(player.reads("7")) << "bingos to go";
    EXPECT_TRUE(player.reads("silver League") && player.reads("10,000"));
    player.press("Awesome!");
    EXPECT_TRUE(player.sees("You unlocked the Daily Challenge"));
    EXPECT_EQ(offersAsked(player), offers) << "the introduction takes the offer's place";
}

TEST(Chain, a_lone_prize_stands_in_the_middle_but_the_tournaments_at_its_side) {
    Collector player;
    // Gives the side on which an amount is drawn: -1 for left, 0 for the middle, 1 for right. It
    // also collects the prize, so the next call starts with nothing left over.
    const auto place = [&](const char* amount, const std::function<void(Account&)>& earn) {
        player.comeBack(earn);
        player.await("Collect");
        // Measured after half a second, when the window has had time to settle.
        player.pass(500ms);
        const float x = player.where(amount).middle().x - screen().middle().x;
        player.press("Collect");
        player.pass(5s);
        return std::abs(x) < 60 ? 0 : x < 0 ? -1 : 1; // the picture beside the number is no wider
    };
    const auto tournament = [](int tokens, int cash) {
        // Captured by value, because the numbers are parameters of a call that has returned by the
        // time the account is filled.
        return [=](Account& account) {
            account.data["winningReward"] = {{"score", 900}, {"token", tokens}, {"cash", cash}, {"powerup", 0}};
        };
    };
    // A tournament's tokens stay on the left and its cash on the right even when the other is
    // missing. The league's prize, alone as well, moves to the middle.
    EXPECT_EQ(place("77", tournament(77, 0)), -1);
    EXPECT_EQ(place("770", tournament(0, 770)), 1);
    EXPECT_EQ(place("78",
                    [](Account& account) {
                        account.own()["leagueReward"] = {{"lName", "gold"}, {"tokens", 78}, {"cash", 0}, {"powerUps", {0}}};
                    }),
              0);
}

// Both prizes are due, and the first collection fails, once by refusal and once without an answer.
// Either way the chain stops, no congratulation appears and the lobby is free.
TEST(Chain, a_collection_that_fails_ends_it_and_loses_nothing) {
    Collector player;
    winLeague(player.account());
    winTournament(player.account());
    for (const Mishap& mishap : {Mishap{Mishap::refuse, {{"update", false}}}, Mishap{Mishap::drop}}) {
        player.comeBack();
        player.server().mishap("collectWCRewards", mishap);
        player.press("Collect");
        // Twelve seconds outlast the wait for an answer that does not come.
        player.pass(12s);
        EXPECT_FALSE(player.reads("CONGRATULATIONS!"));
        EXPECT_TRUE(canPlay(player));
    }
    // The unanswered collection did pay the league's prize on the server, so the tournament's
    // window comes first now, and this time its collection is refused.
    player.comeBack();
    player.server().mishap("collectDTRewards", {Mishap::refuse, {{"update", false}}});
    player.press("Collect");
    player.pass(5s);
    EXPECT_TRUE(canPlay(player));
    // Leaving the card selection counts as a visit to the lobby, so the refused prize is offered
    // again without a new entry.
    player.tap(art::cardSelection["Close_up"]); // the next visit
    player.press("Collect");
    player.pass(5s);
    // 50 to begin with, 50 from the league and 100 from the tournament: the league was paid once
    // in spite of three visits with its window or its lost answer.
    EXPECT_EQ(player.account().tokens(), 200);
    EXPECT_TRUE(player.agreesWithServer());
}

TEST(Chain, a_refused_login_bonus_stays_due_and_a_lost_claim_can_be_repeated) {
    Collector player;
    player.comeBack([](Account& account) {
        account.own()["loginBonus"] = "due";
        account.extended()["quest_info"]["reward"] = {50, 0, 0};
    });
    player.server().mishap("loginBonusReward", {Mishap::refuse});
    player.server().mishap("clearQuestReward", {Mishap::drop});
    player.press("Collect");
    // The short limit shows that a refusal does not hold up the chain: the next window follows
    // within half a second.
    player.until("DAILY TASK", 500ms);
    // The refused bonus is not marked as taken, so it can be offered another time.
    EXPECT_EQ(::player().isActiveLBReward(), "active");
    player.press("Continue");
    player.pass(3s);
    // The claim is still waiting for its answer after three seconds. Pressing again must end the
    // wait without a second payment.
    EXPECT_TRUE(player.seesRing());
    player.press("Continue");
    player.pass(3s);
    EXPECT_FALSE(player.reads("DAILY TASK"));
    // 50 and the task's 50. The login bonus was refused and adds nothing.
    EXPECT_EQ(player.account().tokens(), 100);
    EXPECT_TRUE(player.agreesWithServer());
}

TEST(Chain, what_was_paid_without_an_answer_is_not_offered_again) {
    const std::tuple<void (*)(Account&), const char*, const char*, const char*> cases[]{
        {winLeague, "collectWCRewards", "in Weekly Ranking!", "Collect"},
        {winTournament, "collectDTRewards", "in Daily Tournament", "Collect"},
        {[](Account& account) { account.extended()["manual_reward"] = {{"t", 7}, {"c", 0}, {"p", 0}}; }, "getManualReward",
         "Congratulations!", "Collect"},
        {[](Account& account) { account.extended()["quest_info"]["reward"] = {50, 0, 0}; }, "clearQuestReward", "DAILY TASK",
         "Continue"},
        {[](Account& account) { account.own()["loginBonus"] = "due"; }, "loginBonusReward", "Login Bonus", "Collect"}};
    for (const auto& [earn, route, window, button] : cases)
        for (const auto mishap : {Mishap::drop, Mishap::cut}) {
            SCOPED_TRACE(fmt::format("{} {}", route, static_cast<int>(mishap)));
            Collector player;
            player.comeBack(earn);
            player.await(window);
            player.server().mishap(route, {mishap});
            player.press(button);
            player.pass(30s);
            EXPECT_TRUE(player.reads("Connection Interrupted"));
            const int tokens = player.account().tokens();
            // More than the starting 50 proves that the server has paid, although the game shows
            // an interruption.
            EXPECT_GT(tokens, 50);
            // Loading the lobby anew makes the game take the server's word again. The window must
            // stay away and the tokens must not move, or the prize would be paid twice.
            config.ui.loadingScene(true);
            player.pass(250ms);
            player.arrive();
            EXPECT_FALSE(player.reads(window));
            EXPECT_EQ(player.account().tokens(), tokens);
            EXPECT_TRUE(player.agreesWithServer());
        }
}

// A window names an amount, and meanwhile the server comes to owe more. Collecting has to pay what
// was named, keep the difference on the account and offer it at the next entry.
TEST(Chain, a_payout_that_grows_under_its_window_pays_what_that_names_and_then_the_rest) {
    Collector player;
    player.comeBack([](Account& account) {
        winLeague(account);
        winTournament(account);
    });
    player.await("in Weekly Ranking!");
    // Changed while the league's window is open: a further week ends with 4 bingos and adds to the
    // reward behind it.
    player.account().own()["week"]["bingos"] = 4;
    player.server().endWeek();
    player.press("Collect");
    player.await("in Daily Tournament");
    // The open window names 100 tokens, and the account now owes 150. Cash and power-ups stay the
    // same, so the rest is 50 tokens.
    player.account().data["winningReward"] = {{"score", 900}, {"token", 150}, {"cash", 1000}, {"powerup", 3}};
    player.press("Collect");
    player.pass(5s);
    // Just the named amounts: 50 tokens and 5 power-ups from the league; 100 tokens, 1000 cash and
    // 3 power-ups from the tournament.
    EXPECT_EQ(::player().getBalances(), (Amounts{50 + 50 + 100, 1000 + 1000, 20 + 5 + 3}));
    EXPECT_TRUE(player.agreesWithServer());

    player.comeBack();
    for (const char* window : {"in Weekly Ranking!", "in Daily Tournament"}) {
        player.await(window);
        player.press("Collect");
    }
    player.pass(5s);
    // Once the rest is paid too, neither prize may leave a trace on the account, or it would come
    // up again.
    EXPECT_EQ(player.account().data["winningReward"], 0);
    EXPECT_FALSE(player.account().own().contains("leagueReward"));
    // The tournament's 150 arrived in two parts, 100 and 50. The league's rest brings no tokens,
    // so it shows in the cash below.
    EXPECT_EQ(::player().getBalances().tokens, 50 + 50 + 150);
    EXPECT_GT(::player().getBalances().cash, 2000);
    EXPECT_TRUE(player.agreesWithServer());
}

TEST(Chain, a_late_or_cut_answer_pays_once_and_frees_the_lobby) {
    Collector player;
    for (const Mishap& mishap : {Mishap{Mishap::delay, {}, 15}, Mishap{Mishap::cut}}) {
        // Read anew in each round, since the first one leaves its 100 tokens on the account.
        const int tokens = player.account().tokens();
        player.comeBack(winTournament);
        player.server().mishap("collectDTRewards", mishap);
        player.press("Collect");
        player.tap(screen().middle());
        // Longer than the delay of 15 seconds, so the late answer has come in by then and could
        // have paid a second time.
        player.pass(30s);
        EXPECT_TRUE(player.sees("Connection Interrupted"));
        EXPECT_EQ(player.account().tokens(), tokens + 100);
        EXPECT_TRUE(player.agreesWithServer());
        // The game's own copy of the prize has to be gone as well; otherwise the lobby would offer
        // it again.
        EXPECT_TRUE(::player().getDTRewards().is_null());
        EXPECT_TRUE(canPlay(player));
    }
}

TEST(Chain, a_refund_that_comes_after_it_shows_when_nothing_else_is_open) {
    Collector player;
    player.tapWheelIcon();
    player.await("COLLECT");
    // The refund is entered on the server while the wheel is open, and the new entry brings it to
    // the game. It has to wait until the wheel is closed.
    player.account().data["refunds"] = {8};
    connection().enterAgain();
    player.pass(5s);
    EXPECT_FALSE(player.reads("Your Lost Tokens"));
    player.tap(art::dailySpin["Close_up"]);
    player.press("ACCEPT");
    // The window must not return after it has been accepted: 50 and 8 make 58, once.
    player.pass(6s);
    EXPECT_FALSE(player.reads("Your Lost Tokens"));
    EXPECT_EQ(player.account().tokens(), 58);
    EXPECT_TRUE(player.agreesWithServer());
    EXPECT_TRUE(canPlay(player));
}

TEST(Chain, nothing_opens_behind_the_notice_of_a_lost_connection) {
    Collector player;
    // The notice is open before the refund arrives. Continue closes it, and the refund's window
    // may follow.
    reconnectUI().create(true);
    player.account().data["refunds"] = {8};
    connection().enterAgain();
    player.pass(5s);
    EXPECT_FALSE(player.reads("Your Lost Tokens"));
    player.press("Continue");
    player.press("ACCEPT");
    EXPECT_TRUE(player.agreesWithServer());
}

TEST(Chain, the_challenge_is_introduced_when_the_player_looks) {
    // The player leaves the lobby two seconds after it appears, before the introduction has come.
    // It must not open over the shop, the city or the card selection, and it has to come within
    // three seconds of the return.
    for (const std::string way : {"shop", "Build", "PLAY"}) {
        SCOPED_TRACE(way);
        Collector player;
        ::player().setSHOWDailyChallenge(0);
        player.restart();
        player.toLobby();
        player.pass(2s); // the clouds part
        if (way == "shop") topMenu().openParticularShop("token", [] {});
        else player.tap(way);
        player.pass(10s);
        EXPECT_FALSE(player.sees("You unlocked the Daily Challenge"));
        if (way == "Build") player.tap("Back to cities");
        else player.tap(way == "PLAY" ? art::cardSelection["Close_up"] : art::shop["Close_up"]);
        player.pass(3s);
        EXPECT_TRUE(player.sees("You unlocked the Daily Challenge"));
    }
}

TEST(Chain, the_challenge_is_no_news_to_who_has_found_it) {
    Collector player;
    ::player().setSHOWDailyChallenge(0);
    player.restart();
    player.toLobby();
    player.pass(2s);
    // The same early departure, but into the challenge itself. Whoever has opened it needs no
    // introduction on returning.
    player.tap("CHALLENGE");
    player.pass(10s);
    player.tap(art::dailyQuest["closeup"]);
    player.pass(3s);
    EXPECT_FALSE(player.sees("You unlocked the Daily Challenge"));
}

TEST(Chain, a_gift_waits_for_a_short_visit_and_for_the_line) {
    Collector player;
    player.tap("PLAY");
    player.pass(3s);
    player.account().extended()["manual_reward"] = {{"t", 7}, {"c", 0}, {"p", 0}};
    // The gift is added during the visit to the card selection, and the server tells the game of
    // it there. Its window opens soon after the player is back in the lobby.
    player.server().tellNews(player.account().uid());
    player.pass(2s);
    player.tap(art::cardSelection["Close_up"]);
    player.pass(1250ms);
    EXPECT_TRUE(player.reads("Congratulations!"));
    player.pass(1s);
    // The line is cut just before Collect, so the first claim fails. The gift stays open behind
    // the notice and can be collected again, which gives 50 + 7.
    player.server().disconnectEverybody();
    player.tap("Collect");
    player.press("Continue"); // past the notice of the lost line
    player.press("Collect");
    player.pass(5s);
    EXPECT_EQ(player.account().tokens(), 57);
    EXPECT_TRUE(player.agreesWithServer());
    EXPECT_TRUE(canPlay(player));
}

TEST(Chain, a_lobby_that_is_loaded_anew_under_any_window_loses_nothing) {
    Collector player;
    player.comeBack(owedEverything);
    const std::pair<const char*, const char*> windows[]{{"Login Bonus", "Collect"},         {"DAILY TASK", "Continue"},
                                                        {"Congratulations!", "Collect"},    {"in Weekly Ranking!", "Collect"},
                                                        {"in Daily Tournament", "Collect"}, {"Your Lost Tokens", "ACCEPT"}};
    for (const auto& [words, button] : windows) {
        SCOPED_TRACE(words);
        // The league's standing has a window of its own, which is not in the table because it pays
        // nothing. It may come up between two prizes and has to be cleared first.
        if (player.reads("Awesome!")) player.press("Awesome!");
        player.await(words);
        player.press(button);
        player.pass(500ms);
        // The lobby is replaced half a second after the button was pressed, while the collection
        // may still be under way. The prize has to be paid, and its window must not come back.
        config.ui.loadingScene(true);
        player.pass(250ms);
        player.arrive();
        EXPECT_FALSE(player.reads(words));
    }
    // The same 487 tokens as when the windows are collected without interruption.
    EXPECT_EQ(player.account().tokens(), 50 + 200 + 50 + 7 + 50 + 100 + 30);
    EXPECT_EQ(player.heldDifferences(), "");
}
