/*
 * Tests the top bar's counters, the lights of the boosts, the free power-ups, the hint at new
 * looks and the cash counter of build mode. A test sets the state, lets updateData() or the
 * passing time bring it to the bar, and reads what shows. Shop, offers and profile are replaced in
 * config.ui by functions that note how they were called. The last test signs a guest in instead,
 * from the popup through the name dialog to the reload.
 */
#include "engine/phone/local.h"
#include "game/offers/inapp_message_handler.h"
#include "game/sign_in/login_popup.h"
#include "tests/top_bar/top_bar.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

TEST(TopMenu, shows_what_the_state_holds) {
    TopBarPlayer player;
    auto& bar = player.bar();
    bar.updateData(); // before there is a bar nothing happens
    EXPECT_EQ(bar.counter(Balance::tokens).shown(), 0);
    bar.createTopArea({.group = player.view});
    EXPECT_EQ(bar.counter(Balance::tokens).shown(), 12500);
    EXPECT_EQ(bar.counter(Balance::cash).shown(), 8640);
    EXPECT_FALSE(player.sees("#12"));

    player.state().setCredits(1500);
    // The counter below stays at the sum of the profile's list: 5 + 4 + 3 + 2 + 1 + 7 + 5 + 4 + 3
    // + 3 = 37.
    player.state().setPowerUps(Record::array());
    player.state().setCurrentLevel(25);
    player.state().setLeagueId(3);
    player.state().setLeagueRank(12);
    bar.updateData();
    player.wait(33ms);
    EXPECT_EQ(bar.counter(Balance::tokens).shown(), 1500);
    EXPECT_EQ(bar.counter(Balance::tokens).number->size(), 40);
    EXPECT_EQ(bar.counter(Balance::powerUps).shown(), 37); // an empty list says nothing
    EXPECT_TRUE(player.sees("25"));
    EXPECT_TRUE(player.sees("#12"));
    EXPECT_TRUE(player.sees(art::mainmenu["gold_icon"]));
    // The rank of 12 is still in the state, but without a bingo this week it must not show.
    player.state().setWeeklyBingo(0);
    bar.updateData();
    EXPECT_FALSE(player.sees("#12")) << "before the week's first bingo";
}

TEST(TopMenu, counters_open_their_tab_of_the_shop) {
    TopBarPlayer player;
    auto& bar = player.bar();
    std::vector<std::string> opened, placements;
    Later<> shopCloses;
    // Each opening puts a fresh Later into shopCloses, so set() ends only the shop opened last;
    // the earlier ones stay unanswered.
    config.ui.shop = [&](Ref<Group>, std::string tab) -> Task {
        opened.push_back(tab);
        co_await (shopCloses = {});
    };
    config.ui.offers = [&](std::string placement) { return placements.push_back(placement), atOnce(false); };
    int closedCityList = 0, freeBonus = 0, heard = 0;
    bar.createTopArea(
        {.group = player.view, .openProfileCallback = [&] { ++closedCityList; }, .updateMainMenuCallback = [&] { ++freeBonus; }});
    player.tap("12,500");
    player.tap("8,640");
    player.tap(bar.counter(Balance::powerUps).place());
    player.tap(bar.boostPlace());
    const auto pressAndMove = [&](Point at) {
        player.engine->press(at);
        player.engine->moveFinger(at + Point{25, 0});
        player.engine->lift();
    };
    // A finger that moves by 25 no longer opens the shop from a counter or the boosts, while the
    // plus still takes it. With the four taps before, that makes five openings.
    pressAndMove(bar.counter(Balance::tokens).place());
    pressAndMove(bar.boostPlace());
    EXPECT_THAT(opened, ElementsAre("token", "cash", "power", "boost"));
    pressAndMove(bar.counter(Balance::cash).plus->bounds().middle());
    EXPECT_EQ(opened.back(), "cash");
    EXPECT_EQ(closedCityList, 5);

    // With a listener, the end of the shop calls it and no offers are asked for. Without one, the
    // offers are asked for under the placement of the return.
    bar.openParticularShop("auto_daub", [&] { ++heard; });
    shopCloses.set();
    EXPECT_THAT((std::vector{freeBonus, heard}), ElementsAre(1, 1));
    EXPECT_THAT(placements, ElementsAre()) << "the opener goes on";
    bar.openParticularShop("token");
    shopCloses.set();
    EXPECT_THAT(placements, ElementsAre("return_to_mainMenu_shop"));
    bar.openParticularShop("token", [&] { ++heard; });
    // closeShop() itself calls the listener, though shopCloses is never set for this shop.
    bar.closeShop();
    EXPECT_EQ(heard, 2) << "nobody waits for a shop that was put away";
}

// Counts the objects below a group at every depth: two children, one of them a group of three,
// make 5.
static size_t partsOf(Group& group) {
    size_t all = group.count();
    for (size_t i = 0; i < group.count(); ++i)
        if (const auto inner = group.child(i).as<Group>()) all += partsOf(*inner);
    return all;
}

TEST(TopMenu, boosts_are_lit_until_their_time) {
    // One digit for each light, in the order of the list. A 1 needs the lit picture to show and
    // the inactive one not to, so a light over its dark twin counts as 0.
    const auto lit = [](TopBarPlayer& player) {
        std::string all;
        for (const auto* light : {"doublexp", "daubalert", "autobingo", "autodaub"})
            all += player.sees(art::mainmenu[light]) && !player.sees(art::mainmenu[light + std::string("inactive")]) ? '1' : '0';
        return all;
    };
    TopBarPlayer player;
    // In seconds, while the ends of the boosts are kept in milliseconds, hence the factor of 1000.
    const double now = player.state().getUTCTime();
    player.state().setActiveBoostTime(
        {{"double_xp", (now + 8) * 1000}, {"daub_alert", now * 1000}, {"auto_daub", (now + 60) * 1000}});
    player.bar().createTopArea({.group = player.view});
    // double_xp has 8 s left, daub_alert none, autobingo has no entry and auto_daub has a minute.
    // After 11 s only the last is still running.
    EXPECT_EQ(lit(player), "1001");
    EXPECT_EQ(player.state().getActiveBoostTime()["daub_alert"], 0); // over in this very second: forgotten
    player.wait(11s);
    EXPECT_EQ(lit(player), "0001");
    player.state().setVIP(true);
    player.wait(5s);
    EXPECT_EQ(lit(player), "1111");

    player.bar().createTopArea({.group = player.view}); // a VIP's from the start
    // Counted once the bar is built anew, to show that the animation plays inside it and leaves
    // nothing behind.
    const size_t inBar = partsOf(*player.view);
    inappMessaging().boosterAnimation("daub_alert"); // plays in the place of the light
    EXPECT_EQ(lit(player), "1011");
    EXPECT_GT(partsOf(*player.view), inBar) << "and not above the windows";
    player.wait(6s);
    EXPECT_EQ(lit(player), "1111");
    EXPECT_EQ(partsOf(*player.view), inBar);

    EXPECT_TRUE(player.sees(art::avatarNFlag["vipbadge"]));
    // The membership ends after 1 s. At the check below 11 + 5 + 6 + 6 = 28 s of auto_daub's own
    // minute have passed, so its light stays on while the others go out.
    player.state().setVIP(true, (player.state().getUTCTime() + 1) * 1000);
    player.wait(6s);
    EXPECT_EQ(lit(player), "0001");
    EXPECT_FALSE(player.sees(art::avatarNFlag["vipbadge"])) << "the membership has ended";
}

TEST(TopMenu, power_ups_are_free_on_the_first_day) {
    struct Case {
        const char* what;
        Millis played;
        std::vector<std::pair<int, std::string>> shows; // after so many more seconds
    };
    // The label's seconds run from the making of the bar, not from the time played: 58 after one
    // step, 01 after 58, then 59 with a minute less. Where the minutes would come to 00 with an
    // hour left, that hour is skipped: 01:01:01 is followed by 00:00:59.
    for (const auto& [what, played, shows] : {
             Case{"no minute shows 00 while hours remain",
                  18h + 29min + 30s,
                  {{0, "23:00:00"}, {1, "05:30:58"}, {57, "05:30:01"}, {1, "05:29:59"}}},
             Case{"the last hour is left out", 22h + 58min + 30s, {{58, "01:01:01"}, {1, "00:00:59"}, {58, "00:00:01"}}},
         }) {
        TopBarPlayer player;
        player.engine->step(played);
        player.bar().createTopArea({.group = player.view});
        const auto& powerUps = player.bar().counter(Balance::powerUps);
        // Relies on how the bar builds the strip: the label is the second child of its first
        // group.
        const auto timeLeft = powerUps.strips->child(0).as<Group>()->child(1).as<Text>();
        for (const auto& [seconds, text] : shows) {
            // The counts add up within a case: 0, 1, 57 and 1 look after 0, 1, 58 and 59 s.
            for (int i = 0; i < seconds; ++i) player.engine->step(1s);
            EXPECT_EQ(timeLeft->content(), text) << what;
            EXPECT_FALSE(powerUps.number->visible);
        }
        player.bar().coverPowerUps(false);
        EXPECT_TRUE(powerUps.number->visible);
        player.bar().coverPowerUps(true);
        EXPECT_FALSE(powerUps.number->visible);
        // Only the second case gets to the last second; the first stops at 05:29:59.
        if (timeLeft->content() != "00:00:01") continue;
        player.engine->step(1s);
        // The next second takes the label away and brings the number back, without a call to
        // coverPowerUps().
        EXPECT_FALSE(timeLeft);
        EXPECT_TRUE(powerUps.number->visible);
    }
}

TEST(TopMenu, introduces_new_looks_once) {
    TopBarPlayer player;
    int opened = 0;
    config.ui.profile = [&](Ref<Group>) -> Task { co_return void(++opened); };
    // The bar only reports that there are new looks; the hint shows because this callback asks for
    // it.
    player.bar().createTopArea({.group = player.view, .newLooksCallback = [&] { player.bar().introduceLooks(); }});
    player.state().setSHOWAvatar(0);
    player.state().setFrameCounter(1);
    player.state().setAvatarCounter(1);
    player.bar().slide(true); // in build mode there is no picture to point at
    player.wait(700ms);
    // The hint is put off, not used up: the same looks are introduced once the bar is back.
    player.bar().updateData();
    EXPECT_FALSE(player.sees("There are new looks for you"));
    player.bar().slide(false);
    player.wait(700ms);
    player.bar().updateData();
    EXPECT_TRUE(player.sees("There are new looks for you"));
    EXPECT_FALSE(player.sees("MENU"));
    player.wait(3100ms);
    EXPECT_FALSE(player.sees("There are new looks for you"));
    EXPECT_TRUE(player.sees("MENU"));
    player.bar().updateData();
    EXPECT_FALSE(player.sees("There are new looks for you"));
    EXPECT_TRUE(player.sees("2"));
    player.tap(player.bar().counter(Balance::tokens).place() - Point{490, 0}); // the picture
    EXPECT_EQ(opened, 1);
}

TEST(TopMenu, build_mode_has_a_cash_counter_of_its_own) {
    TopBarPlayer player({{"coins", 1000}});
    auto& bar = player.bar();
    bar.createTopArea({.group = player.view});
    auto city = stage().group();
    EXPECT_EQ(bar.cashPurchaseCityBuild(*city).shown(), 1000);
    bool done = false;
    bar.updateCashRewardsCity(player.gain({.cash = 250})).then([&] { done = true; });
    player.wait(100ms);
    // Nothing has moved after 100 ms. By the end of the first second the counter is at 1250, and
    // the answer follows within 2 s more.
    EXPECT_EQ(bar.cityCash().shown(), 1000);
    player.wait(900ms);
    EXPECT_EQ(bar.cityCash().shown(), 1250);
    EXPECT_TRUE(player.sees("+250"));
    EXPECT_FALSE(done);
    player.wait(2000ms);
    EXPECT_TRUE(done);

    // First the counter's group goes while the count runs, then there is none from the start.
    // Either way the answer must come within 100 ms, and the bar's own counter must agree with the
    // state.
    for (const char* when : {"build mode closes in the middle", "there is no counter"}) {
        done = false;
        bar.updateCashRewardsCity(player.gain({.cash = 1})).then([&] { done = true; });
        city->remove();
        player.wait(100ms);
        EXPECT_TRUE(done) << when;
        EXPECT_EQ(bar.counter(Balance::cash).shown(), player.state().getCash()) << when;
    }
}

TEST(TopMenu, a_guest_can_save_the_progress) {
    Player player;
    player.toLobby();
    auto& bar = *config.classes.topMenu;
    bar.createTopArea({.group = stage().group()});
    auto& accounts = local<LocalSignIn>(player.engine->phone->signIn);
    // Declared after the player, so it is destroyed before the game in which its popup runs.
    Scope opener;
    opener.start(loginPopUp({}));
    player.wait(300ms);
    player.tap(art::mainmenu["closeup"]);
    EXPECT_FALSE(player.sees(art::mainmenu["login"]));

    opener.start(loginPopUp({}));
    player.wait(300ms);
    accounts.answer = LocalSignIn::cancel;
    player.tap(art::mainmenu["loginfbup"]);
    player.wait(3s);
    accounts.answer = LocalSignIn::first;
    player.tap(art::mainmenu["loginfbup"]); // still there for another try
    player.until("OKAY");
    EXPECT_FALSE(player.sees(art::mainmenu["login"])) << "the dialog takes its place";
    player.wait(300ms);
    player.type("Anna_1");
    player.tap("OKAY");
    // The name is followed by a reload, and the account is compared only after it has begun.
    player.until([&] { return player.engine->scenes.current() == "loadingScene"; });
    EXPECT_EQ(text(player.account().data, "username"), "Anna_1");
    EXPECT_FALSE(flag(player.account().data, "isGuest"));
}
