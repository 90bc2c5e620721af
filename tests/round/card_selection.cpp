// The way into a round, as a player takes it.
#include "base/preferences.h"
#include "engine/phone/local.h"
#include "game/connection/connection.h"
#include "game/connection/round_end.h"
#include "game/round/card_selection_t.h"
#include "game/round/tier_selector.h"
#include "game/round/waiting_offers.h"
#include "game/store/worthwhile.h"
#include "tests/round/at_the_room.h"
#include "tests/round/tournament_cards.h"
#include "tests/support/analytics.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using server::Account, server::Mishap;
using testing::ElementsAre;

namespace {
const auto rich = [](Account& account) { account.addTokens(450); }; // 500 in all
// Far enough on that all three tiers are open and eight cards can be had for tokens.
const auto traveller = [](Account& account) {
    account.addTokens(450);
    account.profile()["cities"] = 25;
    account.profile()["level"] = 90;
};
// The month ends a day after the morning of the test, in milliseconds. AtTheRoom doesn't copy this
// field to the client, so the client's side is set here as well.
const auto vipTraveller = [](Account& account) {
    traveller(account);
    account.own()["vipUntil"] = (QuietEngine::morning + 86'400) * 1000;
    ::player().setVIP(true);
};

const auto withoutPowerUps = [](Account& account) {
    // Kinds count from 1, and adding the negative of what is there leaves zero of each.
    for (int kind = 1; kind <= rules::powerUpCount; ++kind) account.addPowerUps(kind, -account.powerUps(kind));
};

// Clips that show in the very middle of the screen.
int ringsIn(Group& group) {
    // Searches all visible groups below the given one. A clip counts only at that exact spot and
    // with something drawn, so one that has stopped showing doesn't count even if it is still in
    // the tree.
    int rings = 0;
    for (size_t i = 0; i < group.count(); ++i) {
        const auto child = group.child(i);
        if (!child->visible) continue;
        if (const auto clip = child.as<Skeleton>())
            rings += Point{clip->x, clip->y} == Point{screen().middle().x, screen().bottom() - 254} && !clip->drawn().empty();
        else if (const auto inner = child.as<Group>()) rings += ringsIn(*inner);
    }
    return rings;
}

// Starts with the selection of the first city already open. The helpers whose names speak of cards
// or tier ask the server's room, while tokens() is what the client believes, so the tests can
// compare the two sides.
struct Selecting : AtTheRoom {
    explicit Selecting(std::function<void(Account&)> prepare = {}) : AtTheRoom({}, std::move(prepare)) {
        account().own()["created"] = 0; // on the first day nothing sells power-ups
        ::player().setFirstDayLeft(0);
        enter();
    }
    ~Selecting() { quit(); }
    // A client that doesn't know its tokens gives -1, which can't be taken for an empty purse.
    int tokens() { return ::player().getCredits().value_or(-1); }
    void tapFrame(const char* frame) { tap(art::cardSelection[frame]); }
    // The price button has no text to search for, so it is hit 286 below the middle of the text
    // that names the cards.
    void tapPrice(const std::string& cards) { tap(where(cards).middle() + Point{0, 286}); }
    void returnToCities() {
        tap("MENU");
        wait(1s);
        tap("Return to cities");
        until([this] { return inLobby() && !choosing(); });
        wait(1s);
    }
    bool atTokenShop() const { return sees("Token Pack 1"); }
    bool hasCards() { return server().cityRoom(1).hasCards(account().uid()); }
    // Needs a seat in the room; call it only after the cards have been dealt.
    int tier() { return server().cityRoom(1).seatOf(account().uid())->tier; }
    bool seesPrice(int digit) const { return sees(art::cardSelection[std::to_string(digit)]); } // on one of the buttons
    void chooseMega() {
        // Two steps lead from the first tier to the third. The second of rest after each is
        // needed, because a tap that follows too fast doesn't count.
        for (int tier = 1; tier < 3; ++tier) tapFrame("Boost_+_button_up"), wait(1s);
    }
    void loseEightCards() { // with the connection, in the middle of their round
        tapPrice("8 cards");
        until([&] { return hasCards(); });
        wait(1s);
        server().cityRoom(1).startNow();
        until("Ready!");
        // One ball must have been called, so that the round has really begun before the line is
        // cut.
        until([&] { return !server().cityRoom(1).running()->soFar().empty(); });
        server().disconnectEverybody();
        until("Connection Interrupted");
        until([&] { return inLobby(); });
        wait(3s); // until the server has said whether the next one is free
        tap("Continue");
        enter();
    }
};
} // namespace

TEST(CardSelection, a_card_costs_its_price_and_leads_into_the_round) {
    Selecting player;
    player.tapFrame("1card");
    // The client's tokens are awaited and then the server's compared: one card in the first tier,
    // 50 - 1 = 49.
    player.until([&] { return player.tokens() == 49; });
    EXPECT_EQ(player.account().tokens(), 49);
    player.wait(4s);
    EXPECT_TRUE(player.sees("Round will start after"));
    EXPECT_FALSE(player.choosing());
    player.until("Starting");
    player.until("Go!");
    EXPECT_FALSE(player.sees("Starting"));
}

TEST(CardSelection, higher_tiers_cost_more_once_their_city_is_open) {
    {
        Selecting newcomer(rich);
        newcomer.tapFrame("Boost_+_button_up");
        EXPECT_TRUE(newcomer.sees("Unlocks at Bingo city: Hong Kong"));
        EXPECT_FALSE(newcomer.sees(art::cardSelection["greenbutton_up"]));
        newcomer.tapFrame("1card");
        newcomer.wait(1s);
        // A locked tier must not even send a request, so nothing can be charged.
        EXPECT_EQ(newcomer.asked("getCard"), 0);
    }
    Selecting player(traveller);
    player.tapFrame("Boost_+_button_up");
    player.tapFrame("Boost_+_button_up"); // too fast to count
    player.wait(1s);
    player.tapFrame("2card");
    // Two cards at two tokens each. Had the hurried second tap counted, the third tier would have
    // made it 500 - 3 * 2.
    player.until([&] { return player.tokens() == 500 - 2 * 2; });
    EXPECT_EQ(player.account().tokens(), player.tokens());
}

TEST(CardSelection, a_tier_opens_with_its_city) {
    AtTheRoom player({}, [](Account& account) { account.profile()["cities"] = 8; });
    ::player().setUnLockedCities(8);
    EXPECT_EQ(openTier(), 1);
    // Only the end of the round is taken in, without its popups; the ninth city alone has to open
    // the next tier.
    takeRoundEnd({{"cities", 9}});
    EXPECT_EQ(openTier(), 2);
}

TEST(CardSelection, eight_cards_open_by_level_or_by_purchase) {
    {
        Selecting veteran(traveller);
        veteran.tapPrice("8 cards");
        veteran.until([&] { return veteran.tokens() == 492; });
    }
    Selecting player(rich);
    auto& store = local<LocalStore>(engine().phone->store);
    player.tap("Unlock");
    // The first attempt is broken off in the store and must leave the offer as it was; the second
    // one buys.
    store.answer = LocalStore::cancel;
    player.tap("$7.99");
    player.wait(500ms);
    EXPECT_FALSE(player.sees("Congratulations!"));
    store.answer = LocalStore::buy;
    player.tap("$7.99");
    player.until("Congratulations!");
    EXPECT_TRUE(flag(player.account().data["specials"], "newCard"));
    player.tap("OKAY"); // and the selection opens anew
    // The second joinRoom tells the new selection from the one that was open before the purchase.
    player.until([&] { return player.asked("joinRoom") == 2 && player.choosing() && player.sees("Seconds"); });
    EXPECT_TRUE(player.all("Unlock").empty());
    player.tapPrice("8 cards");
    player.until([&] { return player.tokens() == 492; });
}

TEST(CardSelection, a_bought_game_of_eight_is_free_at_any_level) {
    const auto buy = [](Account& account) { account.data["specials"]["card"] = 2; };
    // Either the free games are there when the selection opens, or they arrive while it is open
    // and only the tap on "Unlock" finds them. Both ways must end in a free game and not in an
    // offer.
    for (const bool before : {true, false}) {
        SCOPED_TRACE(before);
        Selecting player([&](Account& account) {
            rich(account);
            if (before) buy(account);
        });
        if (!before) {
            buy(player.account());
            ::player().setSpecials(player.account().data["specials"]);
            player.tap("Unlock");
        }
        EXPECT_TRUE(player.sees("FREE"));
        EXPECT_TRUE(player.sees("4 Shadow cards"));
        player.tapPrice("8 cards");
        player.until([&] { return player.hasCards(); });
        EXPECT_EQ(player.tokens(), 500);
    }
}

TEST(CardSelection, the_unlock_is_paid_once_however_its_receipt_fares) {
    // The receipt's answer is lost, comes back as an error, or takes four seconds.
    const Mishap silence{.kind = Mishap::drop}, failure{.kind = Mishap::refuse, .refusal = {{"isError", true}}},
        slowness{.kind = Mishap::delay, .seconds = 4};
    for (const bool reopened : {false, true})
        for (const auto& mishap : {silence, failure, slowness}) {
            SCOPED_TRACE(fmt::format("{} {}", int(mishap.kind), reopened));
            Selecting player(rich);
            local<LocalStore>(engine().phone->store).answer = LocalStore::buy;
            player.server().mishap("verifyPurchase", mishap);
            player.tap("Unlock");
            player.tap("$7.99");
            // After one second the receipt is still under way and the offer is closed and opened
            // again; after eleven the first attempt has had its time.
            player.wait(reopened ? 1s : 11s);
            if (reopened) {
                player.tapFrame("closeup");
                player.tap("Unlock");
            }
            // As long as a payment is unsettled the price must not show, or the player could pay a
            // second time.
            EXPECT_FALSE(player.sees("$7.99"));
            for (int tries = 0; tries < 2 && !player.sees("Congratulations!"); ++tries) {
                if (player.sees("Connection Interrupted")) player.tap("Continue");
                player.tap("Unlock");
                player.wait(11s);
            }
            EXPECT_TRUE(player.sees("Congratulations!"));
            // The whole record is compared, so a second purchase would show, however many tries it
            // took.
            EXPECT_EQ(player.account().own()["bought"], (Record{{"unlock_8_cards", 1}}));
            EXPECT_TRUE(logged("card8_unSucces").empty());
        }
}

TEST(CardSelection, an_unlock_that_arrives_behind_the_closed_offer_shows_the_price_before_it_is_taken) {
    Selecting player(rich);
    local<LocalStore>(engine().phone->store).answer = LocalStore::buy;
    player.server().mishap("verifyPurchase", {.kind = Mishap::delay, .seconds = 2});
    player.tap("Unlock");
    player.tap("$7.99");
    // Closed before the answer, which takes two seconds and so finds no offer on the screen.
    player.tapFrame("closeup");
    player.wait(3s);
    player.tap("Unlock");
    player.wait(1s);
    // The tap on "Unlock" may only reveal the price. The eight tokens go with the next tap, when
    // the player has seen it: 500 - 8 = 492.
    EXPECT_EQ(player.tokens(), 500);
    EXPECT_TRUE(player.all("Unlock").empty());
    player.tapPrice("8 cards");
    player.until([&] { return player.tokens() == 492; });
}

TEST(CardSelection, too_few_tokens_lead_to_the_shop_and_back) {
    // Adding the difference leaves exactly 3, one too few for four cards.
    Selecting player([](Account& account) { account.addTokens(3 - account.tokens()); });
    player.tapFrame("4card");
    player.wait(500ms);
    EXPECT_TRUE(player.atTokenShop());
    // The client knows that it has too little and opens the shop without asking the server.
    EXPECT_EQ(player.asked("getCard"), 0);
    topMenu().closeShop();

    // Now the server has 1 while the client still believes in 3, so the request goes out, is
    // turned down, and the client must correct its number.
    player.account().addTokens(-2); // by another device
    player.tapFrame("2card");
    player.until([&] { return player.atTokenShop() && player.agreesWithServer(); });
    EXPECT_TRUE(player.choosing());
    local<LocalStore>(engine().phone->store).answer = LocalStore::buy;
    player.tap("$0.99");
    player.until("Purchase Complete");
    player.wait(1s);
    player.tap("Continue");
    player.wait(1s);
    player.tap(art::shop["Close_up"]);
    player.tapFrame("2card");
    player.until([&] { return player.hasCards(); });
    // One token was left, the pack brings ten and two cards cost two.
    EXPECT_EQ(player.account().tokens(), 9);
    EXPECT_TRUE(player.agreesWithServer());
}

TEST(CardSelection, asks_for_no_more_tokens_than_it_takes) {
    struct Case {
        const char* cards;
        int tier, gift, tokens;
    };
    // Each case holds exactly the price, tier times cards: 2 * 1 = 2 and 3 * 4 = 12. With the gift
    // of a new city, -1, the price is nothing and no token is needed. Zero left at the end shows
    // that the shop didn't step in.
    for (const auto& [cards, tier, gift, tokens] : {Case{"1 card", 2, 0, 2}, {"4 cards", 3, 0, 12}, {"2 cards", 1, -1, 0}}) {
        SCOPED_TRACE(cards);
        Selecting player([&, gift = gift, tokens = tokens](Account& account) {
            traveller(account);
            account.profile()["gifts"][0] = gift;
            account.addTokens(tokens - account.tokens());
        });
        for (int step = 1; step < tier; ++step) player.tapFrame("Boost_+_button_up"), player.wait(1s);
        player.tapPrice(cards);
        player.until([&] { return player.hasCards(); });
        EXPECT_EQ(player.account().tokens(), 0);
    }
}

TEST(CardSelection, tells_who_has_run_out_of_tokens_what_is_free) {
    Selecting player([](Account& account) { account.addTokens(-account.tokens()); });
    EXPECT_EQ(player.offersAsked("card_selection_no_token"), 1);
    EXPECT_EQ(player.offersAsked("card_selection"), 0);
    // The free offers and the usual line about boosting share a place, so one has to be gone when
    // the other shows.
    const auto reads = [&](const char* what, const std::string& how) {
        player.wait(1s); // the room tells the time
        EXPECT_TRUE(player.sees(what) && player.sees(how)) << what << ", " << how;
        EXPECT_FALSE(player.sees("Boost your cards"));
    };
    reads("FREE", "DAILY SPIN");
    ::player().setDailySpinTimer(::player().getUTCTime() + 7200);
    // 7200 seconds less the one that reads() waits make 01:59:59.
    reads("Free tokens in", "01:59:59");
    ::player().getProfileData()["level"] = 2;
    // With the spin still hours away, level 2 brings the tournament in as the next free thing.
    reads("Daily Tournament", "5 free rounds left");
    ::player().setCredits(3);
    player.wait(1s);
    EXPECT_TRUE(player.sees("Boost your cards"));
    countCards(4); // as the last time: one is missing
    reads("Daily Tournament", "5 free rounds left");
}

TEST(CardSelection, asks_for_free_tokens_also_when_only_the_usual_cards_are_too_dear) {
    AtTheRoom player({}, [](Account& account) { account.addTokens(3 - account.tokens()); });
    // Three tokens would buy one or two cards, but the four of the last time are what counts.
    countCards(4);
    player.enter();
    EXPECT_EQ(player.offersAsked("card_selection_no_token"), 1);
}

TEST(CardSelection, its_rules_have_two_pages_and_go_with_it) {
    Selecting player;
    player.tapFrame("Info");
    player.wait(300ms);
    EXPECT_FALSE(player.choosing());
    // The arrow that leads no further leaves the second page where it is; "active-1" leads back to
    // the first.
    for (const auto& [arrow, second] : {std::pair{"active", true}, {"inactive", true}, {"active-1", false}, {"active", true}}) {
        player.tapFrame(arrow);
        EXPECT_EQ(player.sees("BOOST CARDS FOR BIGGER REWARDS!"), second) << arrow;
        EXPECT_EQ(player.sees("ROUND LEADERBOARD"), !second) << arrow;
    }
    player.tapFrame("Close_up");
    EXPECT_TRUE(player.choosing());
    EXPECT_FALSE(player.sees("ROOM & CARD INFORMATION"));

    player.tapFrame("Info");
    EXPECT_TRUE(player.sees("ROUND LEADERBOARD"));
    // The rules lie over the selection, so when the server ends the round they have to go with it
    // and not stay over the lobby.
    player.server().push(player.account().uid(), {{"gameCrash", true}});
    player.until([&] { return player.inLobby() && !player.sees("ROOM & CARD INFORMATION"); }, 2s);
}

TEST(CardSelection, a_refused_purchase_leads_back_to_the_lobby) {
    Selecting player(rich);
    // An error code and a reply that there are no cards must end alike: in the lobby, with all 500
    // tokens.
    for (const Record& refusal : {Record{{"code", 500}}, {{"noCard", true}}}) {
        player.server().mishap("getCard", {.kind = Mishap::refuse, .refusal = refusal});
        player.tapFrame("1card");
        player.until([&] { return player.inLobby() && !player.choosing(); });
        EXPECT_EQ(player.tokens(), 500);
        player.wait(1s);
        player.enter();
    }
}

TEST(CardSelection, an_answer_that_comes_late_still_counts) {
    Selecting player(rich);
    // The client gives up before the twelve seconds are over, so the answer meets a player who has
    // already been told that something went wrong.
    player.server().mishap("getCard", {.kind = Mishap::delay, .seconds = 12});
    player.tapFrame("2card");
    player.wait(11s);
    EXPECT_TRUE(player.sees("Something went wrong"));
    EXPECT_FALSE(player.sees("Seconds"));
    player.tapFrame("1card"); // the first answer may still come
    player.wait(500ms);
    // A second request could be charged on top of the first, so the tap must have no effect.
    EXPECT_EQ(player.asked("getCard"), 1);
    player.tapFrame("Close_up");
    // The window is closed and the late answer is still booked: two cards, 500 - 2 = 498.
    player.until([&] { return player.tokens() == 498; });
    EXPECT_TRUE(player.inLobby());
}

TEST(CardSelection, that_no_cards_came_is_still_said_when_their_round_has_begun) {
    Selecting player(rich);
    player.server().mishap("getCard", {.kind = Mishap::delay, .seconds = 60});
    player.tapFrame("2card");
    player.until("Something went wrong", 11s);
    auto& room = player.server().cityRoom(1);
    room.startNow();
    // Waits for the first ball, since the start of the round is what could take the message away.
    player.until([&] { return room.running() && !room.running()->soFar().empty(); });
    player.wait(500ms);
    EXPECT_TRUE(player.sees("Something went wrong"));
}

TEST(CardSelection, without_a_seat_the_lobby_stays) {
    AtTheRoom player;
    // A refusal and an answer that never comes; after both, the way in at the end of the test must
    // still work.
    for (const Mishap& mishap : {Mishap{.kind = Mishap::refuse, .refusal = {{"success", false}}}, {.kind = Mishap::drop}}) {
        player.server().mishap("joinRoom", mishap);
        player.tap("PLAY");
        player.wait(5s);
        player.until([&] { return player.inLobby() && !player.choosing(); });
    }
    player.enter();
}

TEST(CardSelection, a_lost_connection_closes_it_and_says_so) {
    Selecting player;
    player.server().disconnectEverybody();
    player.until("Connection Interrupted");
    EXPECT_FALSE(player.choosing());
    player.tap("Continue");
    player.wait(10s);
    player.enter();
}

TEST(CardSelection, who_chooses_too_long_gets_the_next_round) {
    Selecting player;
    player.until("Joining new room");
    EXPECT_FALSE(player.sees("Round will start after"));
    player.until("25 Seconds");
    // The line was missing while a new room was being joined, and returns with the new countdown.
    EXPECT_TRUE(player.sees("Round will start after"));
    EXPECT_EQ(player.asked("joinRoom"), 2);
    player.tapFrame("1card");
    player.until("Go!");
}

TEST(CardSelection, a_break_repeats_the_purchase_with_its_stake_and_costs_nothing_more) {
    Selecting player(traveller);
    player.chooseMega();
    player.tapFrame("4card_3");
    player.wait(5s);
    Record left;
    // Takes the place of the usual handler to keep the request, so it has to leave the rooms and
    // answer by itself.
    player.server().add("leaveRoom", [&](server::Request& request) {
        left = request.body;
        request.server.leaveRooms(request.session);
        return Record{{"success", true}};
    });
    player.engine->suspend();
    player.wait(100ms);
    // Checked while the game is still suspended: going away alone must not send a leave with
    // "force".
    EXPECT_FALSE(left.contains("force"));
    player.engine->resume(20s);
    player.until([&] { return player.asked("getCard") == 2; });
    EXPECT_EQ(field(left, "force"), false);
    player.until("Go!");
    EXPECT_EQ(player.tier(), 3);
    // getCard was asked twice, but only one set of cards is paid: 500 - 12 = 488.
    EXPECT_EQ(player.tokens(), 500 - 3 * 4);
    EXPECT_EQ(player.account().tokens(), player.tokens());
}

// A repeated purchase may only cost what the first one did. In these cases there is nothing to
// repeat or the price or the purse has changed, so the selection opens again and the choice is the
// player's.
TEST(CardSelection, what_is_no_longer_as_it_was_is_left_to_the_player_after_a_break) {
    const struct {
        const char* what;
        std::string cards;
        std::function<void(Selecting&)> meanwhile;
    } cases[]{
        {"nothing was bought yet", "", [](Selecting&) {}},
        {"a VIP's eight cards were free", "8 cards",
         [](Selecting& player) {
             player.account().own()["vipUntil"] = 0;
             ::player().setVIP(false);
         }},
        {"the city has become dearer", "2 cards",
         [](Selecting& player) {
             player.server().bend = [](const std::string& route, Record& reply) {
                 if (route.ends_with("joinRoom")) reply["cost"] = 2;
             };
         }},
        {"the tokens were spent on another device", "2 cards",
         [](Selecting& player) {
             // Cards that were given up pay for the next ones through "unplayed", so this has to
             // go too, or the player could still afford them.
             player.account().own()["unplayed"] = 0;
             player.account().addTokens(-player.account().tokens());
             player.server().disconnectEverybody();
         }},
    };
    for (const auto& [what, cards, meanwhile] : cases) {
        SCOPED_TRACE(what);
        Selecting player(cards == "8 cards" ? vipTraveller : traveller);
        player.chooseMega();
        if (!cards.empty()) {
            player.tapPrice(cards);
            player.until([&] { return player.hasCards(); });
        }
        player.engine->suspend();
        // During a break nobody runs the frames, so the engine is stepped by hand and the server
        // polled after it.
        player.engine->step(1s), player.server().poll();
        meanwhile(player);
        // Taken after the change, so that only what the return itself does is measured. Tokens for
        // given-up cards may come back, hence at least as many and not exactly as many.
        const int before = player.account().tokens();
        player.engine->resume(20s);
        player.until([&] { return player.asked("joinRoom") == 2; });
        player.wait(3s);
        // The third tier is still chosen; only the purchase is left open.
        EXPECT_TRUE(player.choosing() && player.sees("Mega"));
        EXPECT_FALSE(player.hasCards() || player.atTokenShop());
        EXPECT_GE(player.account().tokens(), before);
    }
}

TEST(CardSelection, a_break_repeats_cards_whose_answer_was_late_or_is_then) {
    // The delay hits either the first purchase or the one that repeats it after the break.
    for (const bool first : {true, false}) {
        Selecting player(traveller);
        const auto answerLate = [&] {
            player.server().mishap("getCard", {.kind = Mishap::delay, .seconds = 11});
            // Somebody who hasn't chosen keeps the room waiting, so the round can't start before
            // the late answer is in.
            player.server().cityRoom(1).enter({"somebody who still chooses"});
        };
        if (first) answerLate();
        player.chooseMega();
        player.tapPrice("4 cards");
        player.wait(first ? 13s : 3s);
        player.engine->suspend();
        player.engine->step(1s), player.server().poll();
        player.server().disconnectEverybody();
        player.engine->step(1s), player.server().poll();
        player.engine->resume(1h);
        if (!first) answerLate();
        player.until([&] { return player.asked("getCard") == 2; });
        player.until("Go!");
        EXPECT_EQ(player.tier(), 3);
        // Twelve tokens once, although the server dealt twice.
        EXPECT_EQ(player.account().tokens(), 500 - 3 * 4);
        EXPECT_EQ(::player().getRefunds(), 0) << "they have paid for the same cards again";
    }
}

TEST(CardSelection, no_refund_is_announced_that_has_paid_for_the_same_cards_again) {
    Selecting player(rich);
    player.tapFrame("4card");
    player.wait(5s);
    player.engine->suspend();
    player.server().disconnectEverybody();
    // Five seconds in which the server notices that the player is gone, and can give the cards up.
    for (int seconds = 0; seconds < 5; ++seconds) player.engine->step(1s), player.server().poll();
    player.engine->resume(3h);
    player.unplug(); // a phone that wakes up has no line at first
    player.wait(8s);
    player.plug();
    // The repetition has to wait for the line and then go through without a tap.
    player.until([&] { return player.hasCards(); });
    EXPECT_EQ(player.account().tokens(), 496);
    // The returned tokens were spent on the same cards at once, 500 - 4 = 496, so there is nothing
    // to tell the player.
    EXPECT_EQ(::player().getRefunds(), 0);
}

TEST(CardSelection, play_just_after_a_break_opens_one_selection_and_leaves_no_ring) {
    AtTheRoom player;
    player.wait(6s);                                                            // for the clouds
    player.server().mishap("leaveRoom", {.kind = Mishap::delay, .seconds = 4}); // the first selection still waits for it
    player.tap("PLAY");
    player.until([&] { return player.asked("leaveRoom") == 1; });
    player.engine->suspend();
    player.engine->resume(1s);
    player.wait(500ms);
    // The starting point: exactly one waiting ring is turning before "PLAY" is tapped again.
    ASSERT_EQ(ringsIn(stage()), 1);
    player.enter();
    player.wait(7s);
    EXPECT_TRUE(player.choosing());
    // The tap and the return from the break both want a selection, and together they may join only
    // once.
    EXPECT_EQ(player.asked("joinRoom"), 1);
    EXPECT_EQ(ringsIn(stage()), 0);
}

TEST(CardSelection, the_way_back_to_the_cities_is_open_right_after_a_break) {
    Selecting player(rich);
    player.tapFrame("4card");
    player.wait(5s);
    player.engine->suspend();
    player.engine->resume(1s);
    player.wait(1s);
    player.tap("MENU");
    player.wait(500ms);
    player.tap("Return to cities");
    // Two seconds are all it gets: the menu must not wait for the selection that is about to open
    // again.
    player.until([&] { return player.inLobby(); }, 2s);
    EXPECT_EQ(ringsIn(stage()), 0);
    player.wait(7s);
    // Seven seconds later the repetition would have come; the player's own decision to leave has
    // to have cancelled it.
    EXPECT_TRUE(player.inLobby() && !player.choosing());
    EXPECT_EQ(player.asked("joinRoom"), 1);
}

TEST(CardSelection, a_repeated_purchase_outlasts_the_countdown_that_overtakes_it) {
    Selecting player(rich);
    player.tapFrame("4card");
    player.wait(5s);
    player.engine->suspend();
    player.engine->resume(1s);
    // Set after the return, so that it delays the joining that belongs to the repeated purchase.
    player.server().mishap("joinRoom", {.kind = Mishap::delay, .seconds = 2});
    player.until([&] { return player.asked("joinRoom") == 2; });
    // The countdown reaches 1 while that joining is still unanswered, and must not end the
    // purchase.
    player.server().push(player.account().uid(), {{"count", 1}});
    player.until([&] { return player.hasCards(); }, 10s);
    EXPECT_EQ(player.account().tokens(), 496);
}

TEST(CardSelection, opens_again_after_a_break_unless_the_player_has_opened_something_else) {
    for (const bool opensAWindow : {false, true}) {
        AtTheRoom player;
        player.wait(6s); // for the clouds
        player.enter();
        player.engine->suspend();
        player.engine->resume(1s);
        player.wait(500ms);
        // Opened within the short time before the selection would come back, which must then stay
        // away.
        if (opensAWindow) player.tap("CHALLENGE");
        player.wait(7s);
        EXPECT_EQ(player.choosing(), !opensAWindow);
        EXPECT_EQ(ringsIn(stage()), 0);
    }
}

TEST(CardSelection, nothing_comes_over_the_open_side_menu) {
    AtTheRoom player;
    // The late answer arrives when the menu is already open, and would put new things on the
    // stage.
    player.server().mishap("joinRoom", {.kind = Mishap::delay, .seconds = 2});
    player.tap("PLAY");
    player.until([&] { return player.choosing(); });
    player.tap("MENU");
    player.wait(3s);
    ASSERT_TRUE(player.sees("Return to cities"));
    // The last text on the stage lies in front, so nothing of the selection may have come after
    // the menu.
    EXPECT_EQ(player.texts().back(), "Support"); // its last row
    player.server().disconnectEverybody();
    player.until([&] { return player.inLobby(); });
    EXPECT_FALSE(player.sees("Return to cities")); // the player is there
}

TEST(CardSelection, a_countdown_that_runs_out_during_a_break_or_just_after_it_costs_nothing_more) {
    struct {
        Millis away;
        // Away for 40 seconds, long enough for the countdown to run out, or back at once so that
        // it runs out afterwards. Two cases also visit the store first, which must not change how
        // the break is handled.
        const char* atStoreFor;
    } const cases[]{{40s, ""}, {0s, ""}, {40s, "tokens"}, {40s, "eight cards"}};
    for (const auto& [away, atStoreFor] : cases) {
        SCOPED_TRACE(atStoreFor);
        Selecting player(rich);
        // The visits to the store end without a purchase, so the tokens depend on the cards alone.
        local<LocalStore>(engine().phone->store).answer = LocalStore::cancel;
        if (atStoreFor == std::string("eight cards")) {
            player.tap("Unlock");
            player.wait(300ms);
            player.tap("$7.99");
            player.wait(1s);
            player.tap(art::cardSelection["closeup"]);
            player.wait(300ms);
        }
        player.tapFrame("4card");
        player.wait(5s);
        if (atStoreFor == std::string("tokens")) {
            topMenu().openParticularShop("token");
            player.wait(300ms);
            player.tap("$0.99");
            player.wait(300ms);
        }
        player.engine->suspend();
        // With no time away the loop doesn't run, and startNow below ends the countdown instead.
        for (auto time = 0s; time < away; time += 1s) player.engine->step(1s), player.server().poll();
        player.engine->resume();
        player.wait(1s);
        player.server().cityRoom(1).startNow();
        player.until(
            [&] { return player.server().cityRoom(1).hasCards(player.account().uid()) && player.asked("getCard") == 2; });
        // Two requests, one payment: 500 - 4.
        EXPECT_EQ(player.account().tokens(), 496);
    }
}

TEST(CardSelection, cards_given_up_come_back_as_tokens_after_a_restart) {
    Selecting player([](Account& account) { account.addTokens(1 - account.tokens()); });
    player.tapFrame("1card");
    player.wait(4s);
    player.restart();
    player.toLobby();
    // The restart gives the seat up, and the single token is back on the server and on the client.
    EXPECT_EQ(player.account().tokens(), 1);
    EXPECT_TRUE(player.agreesWithServer());
}

TEST(CardSelection, cards_given_up_pay_for_the_next_ones) {
    Selecting player([](Account& account) { account.addTokens(1 - account.tokens()); });
    // The same token buys a card twice: on the way back to the cities it is given up and pays for
    // the next visit.
    for (int visit = 0; visit < 2; ++visit) {
        player.tapFrame("1card");
        player.wait(4s);
        EXPECT_EQ(player.tokens(), 0);
        EXPECT_FALSE(player.atTokenShop());
        EXPECT_TRUE(player.sees("Round will start after"));
        player.returnToCities();
        player.enter();
    }
    EXPECT_EQ(player.account().tokens(), 0);
}

TEST(CardSelection, cards_given_up_pay_for_several_rounds) {
    // Four tokens buy four cards that are given up. One then pays for a round that begins and is
    // used up, so three are left: too few for four cards, enough for two, and one stays
    // "unplayed".
    Selecting player([](Account& account) { account.addTokens(4 - account.tokens()); });
    player.tapFrame("4card");
    player.wait(4s);
    player.returnToCities();
    player.enter();
    player.tapFrame("1card");
    player.until([&] { return player.hasCards(); });
    player.wait(1s);
    player.server().cityRoom(1).startNow();
    player.until("Go!");
    // Leaving after the start gives nothing back, unlike the visit before it.
    player.wait(3s);
    player.returnToCities();
    player.enter();
    player.tapFrame("4card"); // three are left
    player.wait(500ms);
    EXPECT_TRUE(player.atTokenShop());
    topMenu().closeShop();
    player.tapFrame("2card");
    player.until([&] { return player.hasCards(); });
    EXPECT_EQ(whole(player.account().own(), "unplayed"), 1);
}

TEST(CardSelection, cards_given_up_for_some_that_cost_too_much_are_not_played) {
    Selecting player([](Account& account) { account.addTokens(1 - account.tokens()); });
    auto& room = player.server().cityRoom(1);
    player.tapFrame("1card");
    player.until([&] { return room.hasCards(player.account().uid()); });
    // Sent past the selection, whose own check would have opened the shop: four cards, with only
    // one token's worth to give.
    connection().request("connector.entryHandler.getCard", {{"noOfCards", 4}, {"cityId", 1}}, [](const Record&) {});
    player.wait(200ms);
    EXPECT_EQ(whole(player.account().own(), "unplayed"), 1); // pays for the next ones
    // The old card is given up before the new ones are refused, so the seat is empty but its token
    // isn't lost.
    EXPECT_FALSE(room.hasCards(player.account().uid()));
}

TEST(CardSelection, gifts_last_until_their_round_is_played) {
    const double tomorrow = (QuietEngine::morning + 86'400) * 1000;
    // Two gifts at once: a VIP's eight cards for the day and the free cards of a new city. The
    // level rules out that eight cards are simply open.
    Selecting player([&](Account& account) {
        account.profile()["level"] = 9; // a level too low to buy eight cards
        account.profile()["gifts"][0] = -1;
        account.own()["vipUntil"] = tomorrow;
        ::player().setVIP(true);
    });
    // Each visit takes up another of the two gifts and leaves before the round, so both have to be
    // whole again for the next one.
    for (const char* cards : {"8 cards", "1 card"}) {
        player.tapPrice(cards);
        player.wait(4s);
        player.returnToCities();
        // 50 is what the account began with, so neither choice may have cost a token.
        EXPECT_EQ(player.account().tokens(), 50);
        EXPECT_EQ(player.account().profile()["gifts"][0], -1);
        EXPECT_EQ(whole(player.account().own(), "vipCardsOn"), 0);
        player.enter();
        EXPECT_FALSE(player.seesPrice(8)) << "eight cards are still free";
        EXPECT_FALSE(player.seesPrice(4)) << "and so are fewer";
    }
    EXPECT_EQ(player.asked("getCard"), 2);
}

TEST(CardSelection, a_new_citys_free_cards_are_for_one_round_that_has_begun) {
    for (const bool late : {false, true}) {
        Selecting player([](Account& account) { account.profile()["gifts"][0] = -1; });
        ASSERT_FALSE(player.seesPrice(4));
        EXPECT_TRUE(player.sees("Unlock")) << "eight cards aren't sold yet";
        // With this delay the round begins on the server before the client has heard of its cards;
        // the gift is used up just the same.
        if (late) player.server().mishap("getCard", {.kind = Mishap::delay, .seconds = 12});
        player.tapPrice("1 card");
        player.until([&] { return player.hasCards(); });
        player.wait(1s);
        player.server().cityRoom(1).startNow();
        player.wait(11s);
        if (late) player.tapFrame("Close_up");
        else player.returnToCities();
        player.wait(3s);
        player.enter();
        EXPECT_TRUE(player.seesPrice(4)) << late;
        // The client reckons for itself that the gift is gone, and has to reach what the server
        // has.
        EXPECT_EQ(::player().getProfileData()["gifts"], player.account().profile()["gifts"]);
    }
    Selecting player([](Account& account) { account.profile()["gifts"][0] = -1; });
    player.tapPrice("1 card");
    player.until([&] { return player.hasCards(); });
    player.wait(1s);
    player.server().cityRoom(1).startNow();
    player.until("Ready!");
    // The counterpart to the loop above: this round began too, but the server ended it, so the
    // price stays hidden.
    player.server().crashRound(player.account().uid());
    player.until([&] { return player.inLobby(); });
    player.tap("Continue");
    player.enter();
    EXPECT_FALSE(player.seesPrice(4)) << "the server has broken it off, and gives them back";
}

TEST(CardSelection, a_free_game_of_eight_cards_leaves_the_price_of_fewer_as_it_is) {
    // Measures the price as the difference in the server's tokens, and then checks that the client
    // has the same.
    const auto four = [](Selecting& player, int price) {
        const int before = player.account().tokens();
        player.tapPrice("4 cards");
        player.until([&] { return player.hasCards(); });
        EXPECT_EQ(before - player.account().tokens(), price);
        EXPECT_TRUE(player.agreesWithServer());
    };
    Selecting unlucky(traveller);
    unlucky.chooseMega();
    unlucky.loseEightCards();
    EXPECT_TRUE(unlucky.seesPrice(4));
    EXPECT_FALSE(unlucky.seesPrice(8)) << "the next eight are free";
    EXPECT_TRUE(unlucky.sees("FREE")) << "and say so";
    // The selection has opened anew in the first tier, so four cards cost 4; the VIP below is in
    // the third and pays 12. The free eight cards may not lower either price.
    four(unlucky, 4);
    // Ends this player before the next one begins, as both live in the same test. The destructor
    // will call quit() again.
    unlucky.quit();

    Selecting vip(vipTraveller);
    vip.chooseMega();
    four(vip, 12);
}

// The selection promises two shadow cards to a VIP and four to the owner of a bought game, and the
// cards dealt by the server are counted against that.
TEST(CardSelection, a_free_game_promises_the_shadow_cards_that_it_deals) {
    for (const bool vip : {false, true}) {
        Selecting player([&](Account& account) {
            if (vip) return vipTraveller(account);
            traveller(account);
            account.data["specials"] = {{"card", 2}};
        });
        player.chooseMega();
        const int promised = vip ? 2 : 4;
        EXPECT_TRUE(player.sees(fmt::format("{} Shadow cards", promised)));
        player.tapPrice("8 cards");
        player.until([&] { return player.hasCards(); });
        player.wait(1s);
        auto& room = player.server().cityRoom(1);
        room.startNow();
        // startNow only sets the start going, so the round has to be awaited before its seat can
        // be read.
        player.until([&] { return room.running() != nullptr; });
        const auto& cards = room.running()->seat(player.account().uid())->cards;
        EXPECT_EQ(std::ranges::count(cards, true, &server::Card::shadow), promised);
    }
}

TEST(CardSelection, a_vips_free_game_is_made_good_once_when_the_line_goes) {
    Selecting player(vipTraveller);
    // The first lost round is made good and the second isn't. The check at the top of the loop
    // sees eight free cards both times, and after the loop they have their price: 500 - 8 = 492.
    for (int lost = 0; lost < 2; ++lost) {
        EXPECT_FALSE(player.seesPrice(8));
        player.loseEightCards();
    }
    EXPECT_TRUE(player.seesPrice(8));
    player.tapPrice("8 cards");
    player.until([&] { return player.hasCards(); });
    EXPECT_EQ(player.account().tokens(), 492);
}

TEST(CardSelection, a_vip_plays_for_free_again_as_soon_as_the_server_has_midnight) {
    Selecting player(vipTraveller);
    auto& clock = player.engine->clock;
    // Moves the clock to one minute before the server's midnight: the time now, plus the seconds
    // left of the day, less 60.
    clock.setUtc(clock.utc() + static_cast<double>(player.server().now().msToEndOfDay()) / 1000 - 60);
    ::player().setUTCTime(clock.utc());
    // Marks today's free game as played, so only the change of day can bring it back.
    player.account().own()["vipCardsOn"] = player.server().now().day();
    ::player().setLastFreeCards();
    // The first pass sees the price and waits past midnight with the selection open. The tap then
    // only corrects what is shown; closed and opened again, the second pass finds eight cards
    // free.
    for (const bool free : {false, true}) {
        player.tapFrame("Close_up");
        player.wait(1s);
        player.enter();
        EXPECT_EQ(player.seesPrice(8), !free);
        if (free) continue;
        player.wait(60s);
        player.tapPrice("8 cards");
        player.wait(1s);
        EXPECT_FALSE(player.seesPrice(8)) << "what the open selection says is the day before's";
        EXPECT_FALSE(player.hasCards());
    }
    player.tapPrice("8 cards");
    player.until([&] { return player.hasCards(); });
    EXPECT_EQ(player.account().tokens(), 500);
}

TEST(CardSelection, a_vips_eight_cards_have_their_price_once_played_elsewhere_or_when_the_month_is_over) {
    Selecting player(vipTraveller);
    // The month ends five seconds from now, and the wait below runs two seconds past it.
    const double ends = player.server().now().utc + 5;
    player.account().own()["vipUntil"] = ends * 1000;
    ::player().setVIP(true, ends * 1000);
    player.wait(7s);
    EXPECT_FALSE(player.seesPrice(8)) << "it was free when the selection opened";
    player.tapPrice("8 cards");
    // The tap must not buy at a price that the player hasn't seen; it shows the price and deals
    // nothing.
    player.wait(1s);
    EXPECT_TRUE(player.seesPrice(8));
    EXPECT_FALSE(player.hasCards()) << "now the player knows what it costs";

    player.tapFrame("Close_up");
    vipTraveller(player.account());
    player.account().own()["vipCardsOn"] = player.server().now().day(); // on another device
    // Reconnecting makes the client ask for its other information again, and that is how it hears
    // of a round on another device.
    player.server().disconnectEverybody();
    player.until([&] { return player.asked("getOtherInfo") == 2; }, 20s);
    player.wait(1s);
    player.enter();
    EXPECT_TRUE(player.seesPrice(8));

    player.tapFrame("Close_up");
    // The reverse of the step before: zero means that today's free game hasn't been used.
    player.account().own()["vipCardsOn"] = 0; // given back: their round broke off
    player.server().disconnectEverybody();
    player.until([&] { return player.asked("getOtherInfo") == 3; }, 20s);
    player.wait(1s);
    player.enter();
    EXPECT_FALSE(player.seesPrice(8));
}

TEST(CardSelection, a_free_game_that_began_before_its_cards_came_is_used_up) {
    for (const bool vip : {false, true}) {
        Selecting player([&](Account& account) {
            if (vip) return vipTraveller(account);
            traveller(account);
            account.data["specials"] = {{"card", 1}};
        });
        ASSERT_FALSE(player.seesPrice(8));
        player.server().mishap("getCard", {.kind = Mishap::delay, .seconds = 12});
        player.tapPrice("8 cards");
        // The server has dealt although its answer is held back, so the round can start without
        // the client knowing its cards.
        player.until([&] { return player.hasCards(); });
        player.server().cityRoom(1).startNow();
        player.wait(11s);
        player.tapFrame("Close_up");
        player.wait(3s);
        player.enter();
        // The free game was played as far as the server is concerned, so the next eight cost 8,
        // and the client has to know that before the tap.
        EXPECT_TRUE(player.seesPrice(8)) << vip;
        player.tapPrice("8 cards");
        player.until([&] { return player.hasCards(); });
        EXPECT_EQ(player.account().tokens(), 492);
        // Both sides must count the same free games, or the next selection would promise the wrong
        // price.
        EXPECT_EQ(::player().getSpecials(), player.account().data["specials"]);
    }
}

TEST(CardSelection, free_cards_whose_round_breaks_off_before_they_came_stay_free) {
    const auto bought = [](Account& account) { traveller(account), account.data["specials"] = {{"card", 1}}; };
    const auto newCity = [](Account& account) { account.profile()["gifts"][0] = -1; };
    // The last number is the digit on the price button, which must be missing as long as the cards
    // are free.
    const std::tuple<std::function<void(Account&)>, const char*, int> cases[]{
        {bought, "8 cards", 8}, {vipTraveller, "8 cards", 8}, {newCity, "4 cards", 4}};
    for (const auto& [prepare, cards, price] : cases) {
        Selecting player(prepare);
        ASSERT_FALSE(player.seesPrice(price));
        player.server().mishap("getCard", {.kind = Mishap::delay, .seconds = 12});
        player.tapPrice(cards);
        player.until([&] { return player.hasCards(); });
        player.server().cityRoom(1).startNow();
        player.wait(3s);
        // The round is broken off inside the twelve seconds of the delay, so the client hears of
        // the end before it hears of its cards.
        player.server().crashRound(player.account().uid());
        player.until([&] { return player.inLobby() && !player.choosing(); });
        player.wait(3s);
        EXPECT_EQ(::player().getSpecials(), player.account().data["specials"]);
        player.enter();
        EXPECT_FALSE(player.seesPrice(price)) << cards;
    }
}

TEST(CardSelection, no_ball_is_lost_before_the_round_shows) {
    Selecting player(rich);
    player.tapFrame("1card");
    player.until("Starting");
    auto& room = player.server().cityRoom(1);
    player.server().pace = 10; // the first ball comes while the round is being built
    player.until([&] { return room.running() && !room.running()->soFar().empty(); });
    // Stops the calling, so the first ball is the one to look for and no later one pushes it away.
    player.server().pace = 0;
    // If the round were already on the screen, this test would show nothing about the time before
    // it.
    ASSERT_FALSE(player.sees("Ready!"));
    const auto ball = std::to_string(room.running()->soFar()[0]);
    player.until([&] {
        const auto shown = player.all(ball);
        return std::any_of(shown.begin(), shown.end(), [](auto& text) { return text->size() < 70; }); // not on the card
    });
}

TEST(WaitingRoom, offers_come_in_turn_and_end_before_the_round) {
    Selecting player(rich);
    const auto wheel = art::dailySpin["powerupspinner"];
    ::player().setAlterNativeData({{"alternative", {{"spin", 2}, {"invite", 1}}}});
    ::player().setSHOWFortuneWheel(1);
    player.tapFrame("1card");
    player.until([&] { return player.sees(wheel); });
    // Opens the shop as well, so that the start of the round has more than the wheel to clear
    // away.
    config.classes.topMenu->openParticularShop("token");
    EXPECT_TRUE(player.atTokenShop());
    player.until("Starting");
    EXPECT_FALSE(player.sees("SPIN"));
    EXPECT_FALSE(player.atTokenShop());
    player.until("Go!");

    std::vector<bool> wheels;
    for (int i = 0; i < 3; ++i) {
        player.engine->preferences->set("uninvited", nullptr); // days later
        WaitingOffers offers(stage().group(), {});
        offers.openNext(20s);
        player.wait(200ms);
        wheels.push_back(player.sees("SPIN"));
    }
    // The weights are two spins to one invitation. The wheel in the waiting room was the first
    // spin, so the next three turns are a spin, the invitation and a spin again.
    EXPECT_THAT(wheels, ElementsAre(true, false, true));
    EXPECT_EQ(::player().getShowedPW(), 1) << "the offer has had its turn in between";
}

TEST(WaitingRoom, an_offer_that_comes_too_late_has_had_its_turn) {
    Selecting player(rich);
    ::player().setSHOWFortuneWheel(1);
    // Only six seconds are left when the card is bought, too few for the wheel to open.
    player.until([&] { return !player.all("6 Seconds").empty(); });
    player.tapFrame("1card");
    player.until([&] {
        // Inside the condition, so it is checked each time until() asks and a wheel that only
        // flashed up would be caught.
        EXPECT_FALSE(player.sees("SPIN"));
        EXPECT_EQ(player.all("1 Seconds").size(), 0u);
        return player.sees("Starting");
    });
    // The turn is counted although nothing was shown, so the next offer in line comes next.
    EXPECT_EQ(::player().getSpinCount(), 1);
}

TEST(WaitingRoom, the_notice_of_the_wheel_leaves_the_countdown_in_sight) {
    Selecting player(withoutPowerUps);
    // Keeps the room waiting, so the notice has time to appear before the round starts.
    player.server().cityRoom(1).enter({"somebody who still chooses"});
    player.tapFrame("1card");
    player.until("You are out of powerups.");
    EXPECT_FALSE(player.sees("Try the fortune spinner")) << "it comes after the first line";
    // The first child beside the text is the dark ground behind it. Its lower edge must lie above
    // the countdown; y grows downwards.
    const auto dark = player.all("You are out of powerups.").at(0)->parent()->child(0);
    EXPECT_LT(dark->bounds().bottom, player.where("Round will start after").middle().y);
    player.until("SPIN", 3s);
}

TEST(WaitingRoom, the_wheel_can_be_looked_at_also_when_nobody_is_waited_for) {
    // Nobody else is choosing here, so the room could start at once; the wheel still has to stay
    // for three seconds.
    Selecting player(withoutPowerUps);
    player.tapFrame("1card");
    player.until("SPIN");
    player.wait(3s);
    EXPECT_TRUE(player.sees("SPIN"));
    EXPECT_TRUE(::player().getSHOWFortuneWheel()) << "introduced";
}

TEST(WaitingRoom, who_spins_while_the_round_starts_plays_the_next_one_with_the_same_cards) {
    Selecting player(traveller);
    local<LocalStore>(player.engine->phone->store).answer = LocalStore::buy;
    player.account().own()["dealt"]["powerups"] = 9; // five single daubs
    ::player().setSHOWFortuneWheel(1);
    player.chooseMega();
    player.tapPrice("2 cards");
    player.until("SPIN");
    player.wait(500ms);
    player.tap("SPIN");
    player.until("COLLECT");
    EXPECT_FALSE(player.sees("Seconds")) << "that round is no longer the player's";
    // Longer than the countdown: as long as the prize isn't collected, no round may open behind
    // it.
    player.wait(30s);
    EXPECT_FALSE(player.sees(art::game["Bingo_on"]));
    player.tap("COLLECT");
    // Collecting is what buys the cards again, in the same tier and number, and the payment stays
    // at 500 - 3 * 2 = 494.
    player.until([&] { return player.asked("getCard") == 2; });
    player.until("Go!");
    EXPECT_EQ(player.tier(), 3);
    EXPECT_EQ(player.account().tokens(), 500 - 3 * 2);
    EXPECT_EQ(player.account().powerUps(1), 7);
    EXPECT_EQ(player.heldDifferences(), "");
}

TEST(Tournament, cards_are_free_and_lead_into_a_round) {
    TournamentCards player([](Account& account) { account.tournament()["playerCount"] = 318; });
    EXPECT_TRUE(player.sees("ROUNDS REMAINING TODAY") && player.sees("5"));
    EXPECT_EQ(player.all("318").size(), 1u) << "players";
    // One refusal only: the same button has to work at the second tap, without the selection
    // closing in between.
    player.server().mishap("getTournamentCard", {.kind = Mishap::refuse, .refusal = {{"noCard", true}}});
    player.tap(art::dailyTour["dt_2card"]);
    player.wait(1s);
    player.tap(art::dailyTour["dt_2card"]); // none came: once more
    player.until([&] { return !player.sees("Free"); });
    player.until("Go!");
    EXPECT_EQ(player.closed, true);
    // The 50 tokens of a new account are untouched.
    EXPECT_EQ(player.account().tokens(), 50);
}

TEST(Tournament, a_round_whose_cards_never_came_is_not_used_up) {
    // The answer with the cards is lost, or arrives two seconds late when the round has already
    // begun without the player.
    for (const Mishap& mishap : {Mishap{Mishap::drop}, {.kind = Mishap::delay, .seconds = 2}}) {
        TournamentCards player;
        player.server().mishap("getTournamentCard", mishap);
        player.tap(art::dailyTour["dt_2card"]);
        auto& room = player.server().tournamentRoom();
        player.until([&] { return room.hasCards(player.account().uid()); });
        room.startNow();
        player.until("Joining new room", 2s);
        player.wait(3s);
        // The server had dealt, but a round that the client couldn't show may not cost one of the
        // day's five.
        EXPECT_EQ(whole(player.account().tournament(), "userGamePlayed"), 0);
        player.tap(art::dailyTour["dt_1card"]);
        player.until("Go!");
        EXPECT_EQ(whole(player.account().tournament(), "userGamePlayed"), 1);
    }
}

TEST(Tournament, who_chooses_too_long_or_is_refused_can_go_on) {
    TournamentCards player;
    player.until("Joining new room");
    player.until("25 Seconds");
    player.server().mishap("getTournamentCard", {.kind = Mishap::refuse, .refusal = {{"code", 500}}});
    player.tap(art::dailyTour["dt_4card"]);
    // The refusal ends the selection with false, where a round that begins ends it with true.
    player.until([&] { return player.closed == false; });
}
