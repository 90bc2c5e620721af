// The popups that tell of a lost connection or round.
#include "engine/phone/local.h"
#include "game/kit/reconnect_ui.h"
#include "tests/support/analytics.h"
#include "tests/support/player.h"

#include <gtest/gtest.h>

// Opens the popups of reconnectUI() directly, without going to the lobby, and checks what a press
// does. There is one popup at most: opening another replaces it. Buttons close the popup before
// they run the callback, so a callback may open the next one; the support button leaves it open.
TEST(Reconnect, one_popup_at_a_time_and_continue_closes_it_first) {
    Player player;
    // Starts as true, so the test also fails if the callback is never run.
    bool openAtContinue = true;
    reconnectUI().create(true);
    EXPECT_TRUE(player.sees("Connection Interrupted"));
    reconnectUI().reconnectEightCardUI();
    EXPECT_FALSE(player.sees("Connection Interrupted"));
    EXPECT_TRUE(player.sees("You Missed the Game!"));
    reconnectUI().create(false, "No internet Connection", [&] { openAtContinue = reconnectUI().isOpen(); });
    EXPECT_FALSE(player.sees("You Missed the Game!"));
    EXPECT_TRUE(player.sees("Are you still there?"));
    EXPECT_TRUE(player.sees("No internet Connection"));
    player.wait(300ms);
    player.tap("Continue");
    EXPECT_FALSE(openAtContinue);
    EXPECT_FALSE(player.sees("Are you still there?"));
    EXPECT_EQ(takeLogged().back(), "reconnect_continue_button");
    reconnectUI().clear(); // nothing to close: no harm
}

TEST(Reconnect, the_screen_beside_the_panel_stays_live) {
    Player player;
    int below = 0;
    // Covers the whole stage below the popup and counts the taps that get through: none at the
    // panel in the middle, one near the corner.
    stage().rect({.x = 960, .y = 540, .width = 1920, .height = 1080})->onTap([&](const Touch&) { return ++below; });
    reconnectUI().create(true);
    player.wait(300ms);
    player.tap(Point{960, 400});
    EXPECT_EQ(below, 0);
    player.tap(Point{100, 100});
    EXPECT_EQ(below, 1);
}

TEST(Reconnect, support_gets_a_fresh_report_at_each_press) {
    Player player;
    reconnectUI().create(true);
    player.wait(300ms);
    player.tap("Contact Support");
    // Just over a minute, so that the time in the second mail must move from 08:00 to 08:01.
    player.wait(61s);
    player.tap("CLOSE"); // where the mail lies has been told
    player.tap("Contact Support");
    auto& mails = local<LocalSharing>(player.engine->phone->sharing).mails;
    ASSERT_EQ(mails.size(), 2u);
    EXPECT_EQ(mails[0].recipient, "support@pellory.example");
    EXPECT_EQ(mails[0].subject, "Pellory support");
    EXPECT_EQ(std::count(mails[0].body.begin(), mails[0].body.end(), '\n'), 13);
    EXPECT_NE(mails[0].body.find("UTC Time : Mon Mar  2 08:00:"), std::string::npos) << mails[0].body;
    EXPECT_NE(mails[1].body.find("UTC Time : Mon Mar  2 08:01:"), std::string::npos) << mails[1].body;
    EXPECT_TRUE(reconnectUI().isOpen());
}

TEST(Reconnect, no_only_closes_and_yes_may_open_the_next_popup) {
    Player player;
    reconnectUI().disconnectionEightCardUI([] { reconnectUI().create(true); });
    player.wait(300ms);
    player.tap("NO");
    // Had NO run the callback, a new popup would be open now.
    EXPECT_FALSE(reconnectUI().isOpen());
    reconnectUI().disconnectionEightCardUI([] { reconnectUI().create(true); });
    player.wait(300ms);
    player.tap("YES");
    // The new popup would be gone if the old one were closed after the callback.
    EXPECT_TRUE(player.sees("Connection Interrupted"));
}
