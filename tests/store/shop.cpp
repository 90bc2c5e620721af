// The shop's window and its four tabs, played with taps.
#include "engine/clips.h"
#include "game/kit/audio_manager.h"
#include "game/shell/regional.h"
#include "rules/levels.h"
#include "tests/round/seat.h"
#include "tests/store/shopper.h"
#include "tests/support/analytics.h"
#include "tests/support/finger.h"
#include "tests/support/heard.h"

#include <gtest/gtest.h>

using server::Mishap;

namespace {
// The end is kept in milliseconds: with the UTC time at 1,000 s, 80 gives (1,000 + 80) * 1000 =
// 1,080,000. Negative seconds give a boost that has already ended.
void boostEndsIn(const char* boost, int seconds) {
    player().getActiveBoostTime()[boost] = (player().getUTCTime() + seconds) * 1000;
}

// Ends at the choice of cards with no card taken, so a test can open the shop over it or tap a
// card first. The further second lets the choice settle after its text has appeared.
void toCardSelection(Player& player) {
    player.tap("PLAY");
    player.until("1 card");
    player.wait(1s);
}
} // namespace

class EveryPack : public testing::TestWithParam<const char*> {};
INSTANTIATE_TEST_SUITE_P(Shop, EveryPack, testing::Values("Android", "ios"));

// Each of the sixteen packs goes through the till three times on one account, so the counts at the
// end also show that a cancelled or failed payment gave nothing.
TEST_P(EveryPack, is_cancelled_failed_and_bought_at_the_price_on_its_button) {
    Shopper player({.platform = GetParam()});
    struct Tab {
        const char *label, *event, *card; // which shows its amount so
        std::array<const char*, 4> prices, adds;
    };
    // The card's pattern gets the amount without its sign: "+10" and "X{}" make "X10", "+5" and
    // "{} Pack" make "5 Pack". The boosts' "60" has no placeholder, so their names are ignored by
    // the formatting.
    const Tab tabs[]{
        {"Token", "tokenpack", "X{}", {"$0.99", "$4.99", "$9.99", "$49.99"}, {"+10", "+55", "+130", "+750"}},
        {"Cash", "cashpack", "X{}", {"$0.99", "$4.99", "$9.99", "$49.99"}, {"+1,000", "+5,500", "+13,000", "+75,000"}},
        {"Boost",
         "boostpack",
         "60",
         {"$0.99", "$0.99", "$0.99", "$1.99"},
         {"DAUB ALERT", "DOUBLE XP", "AUTO BINGO", "AUTO DAUB"}},
        {"Powerups", "powerpack", "{} Pack", {"$1.99", "$4.99", "$19.99", "$39.99"}, {"+5", "+13", "+60", "+120"}}};
    // The till now stays open until the test taps one of its choices.
    player.store().answer = LocalStore::ask;
    player.open("token");
    const Heard till(*player.engine, sounds::BUTTON_PURCHASE);
    for (const Tab& tab : tabs) {
        player.tap(tab.label);
        for (size_t pack = 0; pack < 4; ++pack) {
            const auto event = tab.event + std::to_string(pack + 1);
            SCOPED_TRACE(event);
            // The + 1 is on the pointer and skips the plus sign of the amount.
            EXPECT_FALSE(player.all(fmt::format(fmt::runtime(tab.card), tab.adds[pack] + 1)).empty());
            for (const char* choice : {"CANCEL", "FAIL", "BUY"}) {
                // Counted afresh before each till, as a price can stand on several cards: three
                // boosts cost $0.99. The till then shows it once more.
                const size_t onButtons = player.all(tab.prices[pack]).size();
                // The other tabs keep their prices after a purchase, so there the card's own index
                // serves. Of the boosts, the bought one drops out and the next moves to index 0.
                player.tapPrice(event.starts_with("boost") ? 0 : pack); // a running boost has no price
                EXPECT_EQ(player.all(tab.prices[pack]).size(), onButtons + 1);
                player.tap(choice);
                player.wait(50ms);
                // Only the failed payment brings this message, and it has to be gone before the
                // next price is tapped. The comma keeps the wait under the same condition.
                if (player.sees("The payment failed.")) player.tap("CLOSE"), player.wait(50ms);
            }
            player.until(tab.adds[pack]);
            player.confirm();
            player.engine->step(2100ms);
            player.wait(50ms);
            // Both CANCEL and FAIL are logged as a cancel, hence two for each pack; the one BUY
            // makes the success.
            EXPECT_EQ(logged(event + "_cancel").size(), 2u);
            EXPECT_EQ(logged(event + "_success").size(), 1u);
        }
    }
    player.close();
    // The account begins with 50 tokens and the four token packs add 945, which makes 995; the
    // other tabs must leave the tokens alone.
    EXPECT_EQ(player.account().tokens(), 50 + 10 + 55 + 130 + 750);
    EXPECT_TRUE(player.agreesWithServer());
    EXPECT_EQ(logged("purchase_success").size(), 16u);
    EXPECT_EQ(till.times, 16);
}

TEST(Shop, shows_the_light_of_a_new_boost) {
    Shopper player;
    player.open("boost");
    player.tapPrice(0);
    player.confirm();
    // The light is a Skeleton in front of the boost's place in the top bar; it has to be there
    // within a second of the confirmation.
    player.until([] { return bool(inFront(topMenu().boostPlace("daub_alert")).as<Skeleton>()); }, 1s);
}

TEST(Shop, opens_on_the_tab_that_is_asked_for) {
    Shopper player;
    player.tap(topMenu().counter(Balance::cash).place());
    player.until("Cash Pack 1");
    player.wait(300ms);
    player.close();
    EXPECT_FALSE(player.sees("SHOP"));
    // Several names lead to one tab: "power" and "powerup" to the power-ups, a boost's own name to
    // the boosts, and "tokens1" to the tokens.
    for (const auto& [tab, words] : {std::pair{"token", "Token Pack 4"},
                                     {"power", "EPIC"},
                                     {"powerup", "EPIC"},
                                     {"auto_daub", "Auto Daub"},
                                     {"tokens1", "Token Pack 4"}}) {
        // The shop isn't closed between these calls, so the single "SHOP" below proves that asking
        // again doesn't stack a second window.
        player.open(tab);
        EXPECT_TRUE(player.sees(words)) << tab;
        EXPECT_EQ(player.all("SHOP").size(), 1u);
    }
    EXPECT_TRUE(::player().getTutorial("booster"));
}

// The second tap falls where the cross was, by then on the top bar, whose counters and boosts open
// the shop themselves. It must not reach them.
TEST(Shop, stays_closed_when_a_window_over_the_top_bar_is_closed_with_two_taps) {
    Shopper player;
    const auto closeWithTwoTaps = [&](const Frame& cross) {
        player.until([&] { return player.sees(cross); }, 5s);
        player.wait(300ms);
        // The place is taken once, before the first tap, since the cross may be gone by the
        // second.
        const Point at = player.where(cross).middle();
        player.tap(at), player.wait(150ms), player.tap(at);
        player.wait(500ms);
        EXPECT_FALSE(player.sees("SHOP") || player.sees(cross));
    };
    player.open("boost");
    closeWithTwoTaps(art::shop["Close_up"]);
    player.tap("MENU");
    closeWithTwoTaps(art::slidemenu["closemenuup"]);
    // A single tap on the bar some time later must still open the shop, so the closing window may
    // hold taps back for a moment only.
    player.tap(topMenu().boostPlace());
    player.until("SHOP", 1s);
}

TEST(Shop, that_a_message_has_opened_makes_its_offer_when_it_closes) {
    Shopper player;
    player.engine->phone->notifications->onInAppMessage({{"type", "shop"}, {"extra", "token"}});
    player.until("Token Pack 1");
    player.wait(300ms);
    player.close();
    EXPECT_EQ(player.offersAsked("return_to_mainMenu_shop"), 1);
}

// Two messages come in while the game is still loading. The shop opens once the lobby is there, on
// the tab of the later one, and the earlier one is dropped.
TEST(Shop, that_a_message_opens_waits_for_the_lobby) {
    Shopper player;
    const auto send = [&](const char* tab) {
        player.engine->phone->notifications->onInAppMessage({{"type", "shop"}, {"extra", tab}});
    };
    player.restart();
    send("cash");
    send("token");
    player.toLobby();
    player.until("Token Pack 1", 10s);
    player.wait(300ms);
    EXPECT_EQ(player.all("SHOP").size(), 1u);
    player.close();
    // Time enough for a second shop to appear, had the "cash" message been kept as well.
    player.wait(3s);
    EXPECT_FALSE(player.sees("SHOP"));
}

TEST(Shop, leads_back_to_the_cards_without_an_offer) {
    const auto visit = [](Player& player, const char* behind) {
        // ASSERT_EQ returns from this lambda alone, not from the test, and compiles here because
        // the lambda returns nothing.
        ASSERT_EQ(::player().getScreen(), behind);
        player.engine->phone->notifications->onInAppMessage({{"type", "shop"}, {"extra", "token"}});
        player.until("Token Pack 1");
        player.wait(300ms);
        ::player().setScreen("shop"); // as a purchase does
        // The screen is named "shop" at this point, so the closing shop itself has to bring back
        // the name of what lies behind it; leaving the name untouched would fail below.
        player.tap(art::shop["Close_up"]);
        player.wait(100ms);
        EXPECT_FALSE(player.sees("SHOP"));
        EXPECT_EQ(::player().getScreen(), behind);
        EXPECT_EQ(player.offersAsked("return_to_mainMenu_shop"), 0);
    };
    {
        // The block ends this player before the Seat below begins, so the two never live side by
        // side.
        AtTheRoom player;
        player.enter();
        visit(player, "card_selection");
    }
    Seat player;
    visit(player, "game");
}

// The till has taken the money but the check by the server goes unanswered. The shop must free its
// buttons without calling the purchase complete or cancelled, and the purchase must be kept until
// a later connection settles it.
TEST(Shop, gives_its_buttons_back_without_a_server_and_the_goods_come_later) {
    Shopper player;
    player.open("cash");
    player.server().mishap("verifyPurchase", {.kind = Mishap::drop});
    player.tapPrice(0);
    player.wait(100ms);
    // This tap on the cross is meant to do nothing: the shop still waits for the answer. The same
    // call works after the ten seconds below.
    player.close(); // nothing can be touched meanwhile
    EXPECT_TRUE(player.sees("SHOP"));
    player.engine->step(10s);
    player.wait(100ms);
    EXPECT_FALSE(player.sees("Purchase Complete"));
    player.close();
    EXPECT_FALSE(player.sees("SHOP"));
    EXPECT_TRUE(logged("cashpack1_cancel").empty()) << "they have been paid";
    // The new connection that follows sends the kept purchase again; the list of purchases becomes
    // empty once the server has dealt with it, and only then is the success logged.
    player.server().disconnectEverybody();
    player.until([] { return connection().getPurchases().empty(); });
    EXPECT_EQ(logged("purchase_success").size(), 1u);
    EXPECT_TRUE(player.agreesWithServer());
}

// A phone's till is another app: coming back from it opens the choice of cards anew.
TEST(Shop, stays_in_front_when_the_room_under_it_is_opened_anew) {
    Shopper player;
    toCardSelection(player);
    player.open("token");
    player.tapPrice(0);
    // Suspending and resuming stands for the visit to the phone's till.
    player.engine->suspend();
    player.engine->resume();
    // Read right before the wait, so that the joinRoom of the first visit to the cards doesn't end
    // it too early.
    const int joined = player.asked("joinRoom");
    player.until([&] { return player.asked("joinRoom") > joined; }, 10s);
    player.wait(1s);
    // The message lies over the top bar, so this tap must neither open the cash tab nor take the
    // message away.
    player.tap(topMenu().counter(Balance::cash).place()); // behind the veil
    player.wait(300ms);
    ASSERT_TRUE(player.sees("Purchase Complete"));
    player.confirm();
    player.close();
    EXPECT_FALSE(player.sees("SHOP") || player.sees("Purchase Complete"));
    // The 50 tokens of the start and the 10 of the first pack: paid once, though the room was
    // joined twice.
    EXPECT_EQ(player.account().tokens(), 60);
    EXPECT_TRUE(player.agreesWithServer());
}

// The shop goes away with its lobby while the till is still open. BUY then reaches a game without
// a shop, and the purchase must still be checked by the server and credited, with no message and
// no logged cancel.
TEST(Shop, goes_with_a_lobby_that_is_loaded_anew_under_the_till) {
    Shopper player;
    player.store().answer = LocalStore::ask;
    player.open("cash");
    player.tapPrice(0);
    config.ui.loadingScene(true);
    player.until([&] { return !player.sees("SHOP"); });
    player.tap("BUY");
    player.toLobby();
    EXPECT_FALSE(player.sees("Purchase Complete"));
    EXPECT_EQ(logged("cashpack1_cancel").size(), 0u);
    // An empty list of purchases means that none is left to be sent again, and the payer's mark
    // that this one has counted.
    EXPECT_TRUE(connection().getPurchases().empty() && ::player().isPayer());
    EXPECT_TRUE(player.agreesWithServer());
}

// Played once with the game in front and once with it suspended for forty seconds while the till
// is open. Either way the shop must not lie over the round, and the tokens must arrive in it.
TEST(Shop, sells_to_a_player_whose_round_starts_behind_the_till) {
    for (const bool away : {false, true}) {
        Shopper player;
        toCardSelection(player);
        player.tap(art::cardSelection["1card"]);
        player.wait(500ms);
        const int before = player.account().tokens();
        player.store().answer = LocalStore::ask;
        player.open("token");
        player.tapPrice(0);
        if (away) {
            player.engine->suspend();
            // The server is polled after each step so that it gets on as well while the game is
            // suspended; one long step would give it no turn in between.
            for (int second = 0; second < 40; ++second) player.engine->step(1s), player.server().poll();
            player.engine->resume();
        }
        player.until("Ready!");
        player.tap("BUY");
        player.wait(500ms);
        EXPECT_FALSE(player.sees("SHOP") || player.sees("Purchase Complete"));
        // The shown number is compared, not just the held one: the ten tokens have to be visible
        // during the round.
        EXPECT_EQ(::player().getShown(Balance::tokens), before + 10);
        // The payment and the return to the game must not make it fetch its card a second time.
        EXPECT_EQ(player.asked("getCard"), 1);
        EXPECT_EQ(player.heldDifferences(), "");
    }
}

// In the three cases the answer is late, never comes, or is lost with the connection. The shop has
// to stay usable each time, and the claim may vanish only if the server has granted it.
TEST(Shop, outlasts_every_mishap_of_a_free_claim) {
    Shopper player;
    struct Case {
        const char *kind, *tab;
        Mishap mishap;
        bool claimed;
    };
    for (const auto& [kind, tab, mishap, claimed] : {Case{"token", "token", {.kind = Mishap::delay, .seconds = 12}, true},
                                                     {"powerup", "power", {.kind = Mishap::drop}, false},
                                                     {"double_xp", "boost", {.kind = Mishap::cut}, true}}) {
        SCOPED_TRACE(kind);
        player.leaveFree(kind);
        player.open(tab);
        player.server().mishap("freePurchase", mishap);
        const int asked = player.asked("freePurchase");
        // Taken before the taps because the word may leave the button after the first. The last
        // "Free" is used, as others may show behind it.
        const Point button = player.all("Free").back()->bounds().middle();
        for (int taps = 0; taps < 2; ++taps) player.tap(button);
        // Thirteen seconds outlast the delay of twelve, so the late answer has arrived before
        // anything is checked.
        for (int second = 0; second < 13; ++second) player.engine->step(1s), player.wait(50ms);
        // Two taps, one request: the second must be ignored while the first is under way.
        EXPECT_EQ(player.asked("freePurchase"), asked + 1);
        // An id that is still there means an open claim, which is what the dropped request must
        // leave behind.
        EXPECT_EQ(!getFreePurchaseId(kind), claimed);
        player.close();
        EXPECT_FALSE(player.sees("SHOP"));
    }
    // 50 of the start and 200 of the free tokens; the late answer paid them once.
    EXPECT_EQ(player.account().tokens(), 250);
    EXPECT_TRUE(::player().getBoosterActive(2)); // told by the new connection
    EXPECT_TRUE(player.agreesWithServer());
}

// The connection is cut in the middle of each claim, so the server has paid but the game wasn't
// told. The game is then either left running or killed at once, and must not offer the item again
// in either case.
TEST(Shop, pays_a_free_item_once_also_when_its_answer_was_lost) {
    for (const bool killed : {false, true}) {
        SCOPED_TRACE(killed);
        Shopper player;
        const std::pair<const char*, const char*> items[]{
            {"token", "token"}, {"cash", "cash"}, {"powerup", "power"}, {"auto_daub", "boost"}};
        // Hands back the point it tapped, so that the same spot can be tapped again after the word
        // "Free" has gone.
        const auto tapFree = [&] {
            const Point button = player.all("Free").back()->bounds().middle();
            player.tap(button);
            return button;
        };
        for (const auto& [kind, tab] : items) {
            player.leaveFree(kind);
            player.open(tab);
            player.server().mishap("freePurchase", {.kind = Mishap::cut});
            const Point button = tapFree();
            player.wait(50ms);
            // A killed game has no shop left to tap or close, so the rest of this turn is skipped.
            if (killed) {
                player.restart();
                player.enter();
                continue;
            }
            player.wait(10s);
            const int asked = player.asked("freePurchase");
            player.tap(button); // the card has stayed where it was
            player.wait(500ms);
            // The claim was settled over the new connection, so a further tap sends nothing.
            EXPECT_EQ(player.asked("freePurchase"), asked);
            player.close();
        }
        // The server gives each kind once a day. On a new day it would pay again, so from here
        // only the game's own knowledge keeps the items from being claimed twice.
        player.server().endDay();
        connection().enterAgain(); // which tells the game so
        player.wait(500ms);
        for (const auto& [kind, tab] : items) {
            // Puts the offer's record back without leaving a new claim; "Free" would show only if
            // the old claim were still open.
            player.offerFree(kind);
            player.open(tab);
            EXPECT_TRUE(player.all("Free").empty()) << kind;
        }
        EXPECT_EQ(player.account().tokens(), 250);

        player.leaveFree("token"); // another one
        player.open("token");
        tapFree();
        player.wait(200ms);
        // A newly left claim is paid as usual: 250 + 200.
        EXPECT_EQ(player.account().tokens(), 450);
    }
}

// The tap is made without a connection, so the server never learns of it. The claim has to survive
// the end of the game and two hours, and still be offered.
TEST(Shop, keeps_a_free_item_that_the_server_has_never_been_asked_for) {
    Shopper player;
    struct Case {
        const char *kind, *tab;
        Millis offline; // for so long before the tap
        int earned;     // meanwhile on another device
    };
    // With 0 ms the tap follows the unplugging at once; with 200 ms the game has had time to
    // notice. The five tokens of the last case change the balance elsewhere, which must not pass
    // for the payment of the claim.
    for (const auto& [kind, tab, offline, earned] :
         {Case{"token", "token", 0ms, 0}, {"auto_daub", "boost", 0ms, 0}, {"token", "token", 200ms, 5}}) {
        player.leaveFree(kind);
        player.open(tab);
        player.unplug();
        player.wait(offline);
        player.tap(player.all("Free").back()->bounds().middle());
        player.wait(100ms);
        player.plug();
        player.account().addTokens(earned);
        player.quit();
        player.start();
        player.engine->step(2h);
        player.enter();
        // Only the record is offered again, so a "Free" below can come only from the claim left
        // before the tap.
        player.offerFree(kind);
        player.open(tab);
        EXPECT_FALSE(player.all("Free").empty()) << kind << earned;
    }
}

// The round begins while "Purchase Complete" is still open. Shop and message must both go without
// being confirmed, and the power-ups must show in the round.
TEST(Shop, is_put_away_when_the_round_starts_and_loses_nothing) {
    Shopper player;
    toCardSelection(player);
    player.tap(art::cardSelection["1card"]);
    player.wait(500ms);
    const int before = ::player().getPowerUpsCount();
    player.open("power");
    // Index 1 is the second pack, of 13 power-ups.
    player.tapPrice(1);
    player.until("Purchase Complete");
    // Nobody taps here; the start of the round has to close the shop.
    player.until([&] { return !player.sees("SHOP"); });
    EXPECT_FALSE(player.sees("Purchase Complete"));
    player.until("Ready!");
    EXPECT_EQ(::player().getShown(Balance::powerUps), before + 13);
    EXPECT_EQ(logged("powerpack2_success").size(), 1u);
}

TEST(Shop, hands_out_what_offers_have_left_once) {
    Shopper player;
    struct Claim {
        const char *kind, *tab, *button, *card; // which shows the amount so, a boost's in minutes
    };
    // Adds up unlike things on purpose: since a claim changes one of them, the difference before
    // and after is the amount it paid.
    const auto held = [&](const char* kind) { // each claim adds to one of these
        const auto [tokens, cash, powerUps] = ::player().getBalances();
        // A boost's end is held in milliseconds. With 3,599,800 ms left, the division gives 59.997
        // and the rounding 60 minutes, so the moments spent waiting don't matter. An end in the
        // past counts as 0.
        const double left = number(player.account().extra(), kind) - static_cast<double>(player.server().now().ms());
        return tokens + cash + powerUps + std::max(0L, std::lround(left / 60'000));
    };
    for (const auto& [kind, tab, button, card] : {Claim{"token", "token", "Free", "X{}"},
                                                  {"cash", "cash", "Free", "X{}"},
                                                  {"powerup", "power", "Free", "{} Pack"},
                                                  {"daub_alert", "boost", "Activate", "{}"},
                                                  {"auto_daub", "boost", "Free", "{}"}}) {
        SCOPED_TRACE(kind);
        player.leaveFree(kind);
        player.open(tab);
        const auto tapFree = [&, words = button] { player.tap(player.all(words).back()->bounds().middle()), player.wait(200ms); };
        // The first tap is refused by the server. The claim has to stay open, or the second tap
        // would have nothing to claim.
        player.server().mishap("freePurchase", {.kind = Mishap::refuse, .refusal = {{"success", false}}});
        tapFree();
        EXPECT_TRUE(getFreePurchaseId(kind));
        // Read before the claim, because the card may change once the item is taken.
        const auto promised = player.texts();
        const auto before = held(kind);
        tapFree();
        // Writes the difference the way the card does, so 200 tokens become "X200"; that very text
        // must have stood in the shop before.
        const auto paid = fmt::format(fmt::runtime(card), grouped(held(kind) - before));
        EXPECT_GT(std::ranges::count(promised, paid), 0) << paid;
        EXPECT_FALSE(getFreePurchaseId(kind));
        EXPECT_EQ(player.engine->preferences->get(fmt::format("free_{}_", kind)), 1);
        EXPECT_TRUE(player.all(button).empty());
        // What the button returns to: a boost runs, the others show the price of their first pack.
        // The std::string makes these comparisons of text rather than of pointers.
        EXPECT_TRUE(player.sees(tab == std::string("boost") ? "Active" : tab == std::string("power") ? "$1.99" : "$0.99"));
    }
    EXPECT_EQ(player.account().tokens(), 250);
    EXPECT_TRUE(::player().getBoosterActive(1) && ::player().getBoosterActive(4));

    player.leaveFree("token"); // the server gives each kind once a day
    player.open("token");
    // The card now counts down to the next day, with 15 hours and fifty-odd minutes left. Tapping
    // it must not pay a second time: the tokens stay at 250.
    player.tap("15:5");
    player.wait(200ms);
    EXPECT_EQ(player.account().tokens(), 250);
    // The list of offers no longer names the token one, so the claim that was left must not show
    // either.
    player.remote("ids", R"(["free_cash"])");
    player.open("token");
    EXPECT_FALSE(player.sees("Free Token")) << "its offer is withdrawn";
    player.close();
    EXPECT_TRUE(player.agreesWithServer());
}

TEST(Shop, shows_when_what_was_taken_on_another_device_comes_again) {
    Shopper player;
    player.leaveFree("token");
    player.open("token");
    // Marks today's tokens as taken on the server alone, as another device would; the game still
    // shows "Free" until its request is turned down.
    player.account().own()["freeOn"]["token"] = player.server().now().day();
    player.tap(player.all("Free").back()->bounds().middle());
    player.until("15:5", 5s);
    // The countdown stood below 16 hours, so moving the clock by 16 carries it past the change of
    // day.
    player.engine->clock.setUtc(player.engine->clock.utc() + 16 * 3600);
    connection().enterAgain(); // which brings the time
    player.until([&] { return !player.sees("15:5"); }, 5s);
    player.tap(player.all("Free").back()->bounds().middle());
    player.wait(200ms);
    EXPECT_EQ(player.account().tokens(), 250);

    player.close();
    player.leaveFree("cash");
    ::player().getOtherInfo()["freeOn"] = 1e99; // nobody can read that
    player.open("cash");
    // The unreadable record must not stop the claim, and afterwards it has to be readable again,
    // with a wait until cash can be claimed.
    player.tap(player.all("Free").back()->bounds().middle());
    player.wait(200ms);
    EXPECT_GT(freeAgainIn("cash"), 0);

    auto& info = ::player().getOtherInfo();
    info["freeOn"] = {{"daub_alert", ::player().getServerDay()}};
    EXPECT_GT(freeAgainIn("daub_alert"), 0);
    // An alert that an offer has left can be had at once, even though today's was taken already.
    info["freeAlerts"] = 1; // which an offer has left
    EXPECT_EQ(freeAgainIn("daub_alert"), 0);
}

TEST(Shop, counts_boosts_down_and_knows_a_vip) {
    Shopper player;
    const auto pass = [&](int seconds) {
        // Goes second by second, so that the countdown runs through its ends instead of leaping
        // over them.
        for (int i = 0; i < seconds; ++i) player.engine->step(1s);
    };
    boostEndsIn("double_xp", 7200);
    boostEndsIn("auto_daub", 80);
    boostEndsIn("auto_bingo", -5);
    player.open("boost");
    EXPECT_TRUE(player.sees("02:00:00"));
    EXPECT_EQ(player.all("Active").size(), 2u);
    // Opening the shop clears an end that has passed, which is why only two boosts are active.
    EXPECT_EQ(::player().getActiveBoostTime()["auto_bingo"], 0);
    // 7,200 - 61 = 7,139 s, shown as 01:58:59; the 80 seconds of the other boost still have 19 to
    // go.
    pass(61);
    EXPECT_TRUE(player.sees("01:58:"));
    EXPECT_FALSE(player.sees("$1.99")) << "it still works";
    // 81 seconds in all, one past the end of the second boost: its price returns and its end is
    // cleared.
    pass(20);
    EXPECT_TRUE(player.sees("$1.99"));
    EXPECT_EQ(::player().getActiveBoostTime()["auto_daub"], 0);

    ::player().setVIP(true);
    // Leaving the tab and coming back builds its cards anew, now for a VIP.
    player.tap("Cash");
    player.tap("Boost");
    EXPECT_EQ(player.all("VIP").size(), 3u);
    EXPECT_FALSE(player.sees("$0.99"));

    player.leaveFree("daub_alert"); // which would be wasted now
    player.open("boost");
    EXPECT_EQ(player.all("VIP").size(), 3u);
    ::player().setVIP(false);
    player.open("boost");
    // The claim was hidden from the VIP, not used up, and comes back when the status ends.
    EXPECT_TRUE(player.sees("Activate"));
}

TEST(Shop, sells_no_double_xp_to_who_has_reached_the_last_level) {
    Shopper player;
    // Counts the texts that begin with a dollar sign while the boosts show. They are read before
    // the shop closes.
    const auto pricesAt = [&](int level) {
        ::player().setCurrentLevel(level);
        player.open("boost");
        const auto words = player.texts();
        player.close();
        return std::ranges::count_if(words, [](auto& text) { return text.starts_with('$'); });
    };
    const auto before = pricesAt(rules::levelCount - 1);
    // At the last level exactly one price fewer shows than at the level before.
    EXPECT_EQ(pricesAt(rules::levelCount), before - 1);
}

TEST(Shop, says_when_power_ups_can_be_used) {
    Shopper player;
    for (const bool firstDay : {true, false}) {
        ::player().setFirstDayLeft(firstDay ? 3'600'000 : 0);
        player.open("power");
        EXPECT_EQ(player.sees("Yours from tomorrow"), firstDay);
        // 25 hours pass with the shop open, well beyond the one hour left of the first day, so the
        // note has to go without the tab being opened again. The second turn has nothing to wait
        // for.
        player.sleep(firstDay ? 25h : 0h);
        player.wait(2s);
        EXPECT_FALSE(player.sees("Yours from tomorrow")) << "it is tomorrow";
        player.close();
    }
}

TEST(Shop, marks_the_special_offer_and_counts_to_sunday) {
    Shopper player;
    player.remote("special_shop", "true");
    const auto countsToSunday = [&] {
        const auto now = player.engine->clock.local();
        // Hours and minutes left until weekday 6 is over: on weekday 4 at 10:20 that is 2 * 24 +
        // 13 = 61 hours and 39 minutes, "061:39:5". The final 5 needs the clock to be in the first
        // ten seconds of a minute.
        return player.sees(fmt::format("{:03}:{:02}:5", (6 - now.weekday) * 24 + 23 - now.hour, 59 - now.minute));
    };
    player.open("power");
    EXPECT_TRUE(player.sees(art::shop["plusdaubalert2"]));
    EXPECT_TRUE(countsToSunday());
    player.sleep(3h);
    player.wait(2s);
    EXPECT_TRUE(countsToSunday());
    // With the check dropped, the purchase stays in the list, where its mark for the special offer
    // can be read.
    player.server().mishap("verifyPurchase", {.kind = Mishap::drop});
    player.tapPrice(0);
    player.wait(100ms);
    EXPECT_EQ(whole(connection().getPurchases().at(0), "shop_offer"), 1);
}

TEST(Shop, in_build_mode_leaves_one_cash_counter_behind) {
    Shopper player;
    // Counts the texts that show the account's present cash and reach below the screen's upper
    // edge; a counter that has been moved out above it doesn't count.
    const auto counters = [&] {
        return std::ranges::count_if(player.all(grouped(player.account().cash())),
                                     [](const Ref<Text>& number) { return number->bounds().bottom > 0; });
    };
    player.wait(2s);
    player.tap("Build");
    player.until("Back to cities");
    player.tap(topMenu().cityCash().place());
    player.until("Cash Pack 1");
    player.wait(300ms);
    player.tapPrice(1);
    player.until("+5,500");
    player.confirm();
    player.wait(100ms);
    player.close();
    player.wait(1500ms);
    // The top bar's counter has come down beside the city's own for the purchase; it must be gone
    // after the further two and a half seconds.
    EXPECT_EQ(counters(), 2) << "the purchase is still being counted";
    player.wait(2500ms);
    EXPECT_EQ(counters(), 1);
}
