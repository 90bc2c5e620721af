// The store's smaller windows: what a purchase has added, gifts, the converter, and the VIP offers.
#include "base/files.h"
#include "game/store/converter.h"
#include "game/store/manual_reward_popup.h"
#include "game/store/purchase_popup.h"
#include "game/store/vip.h"
#include "server/gifts.h"
#include "tests/store/shopper.h"
#include "tests/support/accounts_file.h"
#include "tests/support/analytics.h"

#include <gtest/gtest.h>

using server::Mishap;

// The last argument of show is what the player held before. The expected texts take credits as a
// new total, so 255 against 200 reads +55, while cash counts as an amount and 150 stays +150. The
// parts of mainPowerUps are summed, 10 + 0 + 50 = 60, and the powerup of 5 beside them adds
// nothing.
TEST(PurchaseComplete, shows_what_was_added) {
    Player player;
    const std::pair<const char*, std::vector<const char*>> cases[]{
        {R"({"credits":255,"cash":150})", {"+55", "+150"}},
        {R"({"mainPowerUps":[10,0,50],"powerup":5})", {"+60"}},
        {R"({"powerup":13,"bArr":{"auto_daub":{"maxTime":5400000},"double_xp":{"timer":1}}})", {"+13", "+1 HR"}}};
    for (const auto& [reply, amounts] : cases) {
        Scope scope;
        scope.start(PurchasePopup::show({}, *readRecord(reply), "", {.tokens = 200, .cash = 200}));
        auto shown = player.texts();
        // Only texts with a plus sign are compared, in the order the popup shows them, so titles
        // and buttons may change without breaking this test.
        std::erase_if(shown, [](const std::string& words) { return !words.starts_with('+'); });
        EXPECT_EQ(shown, std::vector<std::string>(amounts.begin(), amounts.end())) << reply;
    }
}

// The whole way of a gift to a player who is already in the lobby: a line in the file, the
// account, the news over the open connection, the popup and the counter.
TEST(Gifts, reach_who_is_in_the_lobby) {
    Shopper player;
    player.wait(5s);
    const auto file = player.home() / "gifts.txt";
    writeGifts(file, fmt::format("{} 60 0 0\n", player.account().uid()));
    // giveGifts returns the accounts that received something, and each of them has to be told,
    // since the player doesn't restart here.
    for (const auto& uid : server::giveGifts(player.server().accounts, file)) player.server().tellNews(uid);
    player.until("Congratulations!", 10s);
    player.wait(1s);
    player.tap("Collect");
    player.wait(5s);
    // 50 at the start and 60 from the file.
    EXPECT_EQ(::player().getCredits(), 110);
    EXPECT_TRUE(player.agreesWithServer());
}

// Two lines for the same player add up, 60 + 40 = 100, while the unknown name and the line with -7
// change nothing.
TEST(Gifts, wait_until_the_server_has_handed_them_out) {
    Shopper player;
    const auto file = player.home() / "gifts.txt";
    writeGifts(file, fmt::format("nobody 1 1 1\n{0} 60 0 5\n{0} 40 0 0\n{0} -7 0 0\n", player.account().uid()));
    server::giveGifts(player.server().accounts, file);
    // A second run over the same file must not give again: the popup below still expects +100, not
    // +200.
    server::giveGifts(player.server().accounts, file);
    player.restart();
    player.until("Continue as guest");
    player.wait(500ms);

    Scope chain;
    // Opens the popup, checks its sums, collects and waits until it has closed. It runs twice, so
    // the sums must be the same after a refused attempt.
    const auto collect = [&] {
        chain.start(ManualRewardPopup::show({}));
        player.wait(400ms);
        EXPECT_TRUE(player.sees("+100") && player.sees("+5") && !player.sees("CASH"));
        player.tap(art::dailyPayout["collect_green_button_up"]);
        player.until([&] { return !player.sees("Congratulations!"); });
    };
    // Spoils the first attempt only. The popup closes all the same, but the counter stays at 50
    // and the gift remains to be collected.
    player.server().mishap("getManualReward", {.kind = Mishap::refuse});
    collect();
    EXPECT_EQ(::player().getCredits(), 50);
    collect();
    EXPECT_EQ(::player().getCredits(), 150);
    EXPECT_FALSE(::player().getManualReward());
    // Asks once more without the popup, after the gift has been collected. The account must stay
    // at 150, so the server itself has to keep a gift from being paid twice.
    connection().request("connector.entryHandler.getManualReward", {{"pp", 2}});
    player.wait(200ms);
    EXPECT_EQ(player.account().tokens(), 150);
    EXPECT_TRUE(player.holdsWhatTheServerHolds());
}

TEST(Converter, exchanges_no_more_tokens_than_the_player_has) {
    Shopper player;
    // Leaves 50 - 47 = 3 tokens. The game's own counter is set to match on the next line, because
    // the account is changed here behind its back.
    player.account().addTokens(-47);
    ::player().setCredits(3);
    const int cash = player.account().cash();
    Scope board;
    board.start(Converter::show({}));
    player.wait(300ms);
    // After these taps the amount stands at 3, all the player has, and the arrow upwards
    // disappears. One tap down then leaves 2 to convert.
    for (int i = 0; i < 3; ++i) player.tap(art::converter["arrow_top_up"]);
    EXPECT_FALSE(player.sees(art::converter["arrow_top_up"]));
    player.tap(art::converter["arrow_bottom_up"]);
    player.server().mishap("updateConverterValues", {.kind = Mishap::refuse});
    // The first tap meets the refusal and the second succeeds, so 2 tokens become 200 cash once.
    // The window has to stay usable after a refusal.
    for (int i = 0; i < 2; ++i) player.tap("Convert"), player.wait(300ms);
    player.until("+200");
    EXPECT_EQ(player.account().cash(), cash + 200);
    // Amounts the window wouldn't offer, sent directly: 2 is more than the 1 token left, and -5
    // would turn a payment into a gain. The server must leave the account at 1 for both.
    for (const int forged : {2, -5})
        connection().request("connector.entryHandler.updateConverterValues", {{"creditsValue", forged}});
    player.wait(2s);
    player.tap(art::converter["closeup"]);
    EXPECT_FALSE(player.sees("Convert"));
    EXPECT_EQ(player.account().tokens(), 1);
    EXPECT_TRUE(player.agreesWithServer());
}

TEST(StoreWindows, can_be_left_when_the_server_has_gone) {
    Shopper player;
    // Lets the request go out, then moves time on by 10 s so that the wait for an answer ends, and
    // gives the window a moment to react.
    const auto giveUp = [&] { player.wait(100ms), player.engine->step(10s), player.wait(500ms); };
    ::player().setManualReward({{"t", 100}});
    player.unplug();
    Scope opener;

    opener.start(ManualRewardPopup::show({}));
    player.wait(400ms);
    player.tap("Collect");
    giveUp();
    EXPECT_FALSE(player.sees("Congratulations!"));
    // The reward must outlive the failed attempt, or the player would lose it without having
    // received it.
    EXPECT_TRUE(::player().getManualReward());

    opener.start(Converter::show({}));
    player.wait(300ms);
    player.tap(art::converter["arrow_top_up"]);
    player.tap("Convert");
    giveUp();
    player.tap(art::converter["closeup"]);
    EXPECT_FALSE(player.sees("Convert"));

    opener.start(VIPPopup::show({}));
    player.wait(300ms);
    // The phone's store takes the money, but the server can't confirm it. That is neither success
    // nor failure: no VIP yet, and no failure in the analytics either.
    player.tap("Become a VIP");
    giveUp();
    EXPECT_FALSE(::player().getVIP());
    EXPECT_TRUE(logged("VIP_Purchase_failed").empty());
    player.tap(art::mainmenu["closeup"]);
    EXPECT_FALSE(player.sees("Become a VIP"));

    player.plug();
    // With the server back, the next start settles the open purchase without another payment.
    player.restart();
    player.enter();
    EXPECT_TRUE(::player().getVIP()); // it was paid
    EXPECT_TRUE(player.agreesWithServer());
}

TEST(Vip, is_bought_and_comes_back_after_a_restart) {
    for (const std::string platform : {"Android", "ios"}) {
        SCOPED_TRACE(platform);
        Shopper player({.platform = platform});
        // The Scope lasts until then() has returned, so the window stays under the test's control
        // while its outcome is awaited.
        const auto visit = [&](const char* button, const std::function<void()>& then) {
            Scope lobby;
            lobby.start(VIPPopup::show({}));
            player.wait(300ms);
            player.tap(button);
            then();
        };
        const auto succeeds = [&] {
            player.confirm();
            player.until([&] { return !player.sees("Become a VIP"); });
        };
        // Nothing has been bought yet, so restoring has to end in a logged failure and must not
        // make the player a VIP.
        if (platform == "ios")
            visit("Restore Purchase", [&] { player.until([&] { return !logged("VIP_Purchase_failed").empty(); }); });
        EXPECT_FALSE(::player().getVIP());
        visit("Become a VIP", succeeds);
        EXPECT_TRUE(::player().getVIP());
        EXPECT_EQ(sumOf(::player().getVIPPowerUps()), 3);
        // A copy, to compare with after the restart: getting the purchase back must neither
        // lengthen the month nor add to the 3 power-ups.
        const Record until = player.account().own()["vipUntil"];

        player.restart();
        player.enter();
        // On Android the VIP has to be back just by entering; on ios the button is tried too, and
        // must succeed this time.
        if (platform == "ios") visit("Restore Purchase", succeeds);
        EXPECT_TRUE(::player().getVIP());
        EXPECT_EQ(sumOf(::player().getVIPPowerUps()), 3);
        EXPECT_EQ(player.account().own()["vipUntil"], until);
    }
}

TEST(Vip, can_be_bought_again_when_its_month_is_over) {
    for (const std::string platform : {"Android", "ios"}) {
        SCOPED_TRACE(platform);
        Shopper player({.platform = platform});
        for (int months = 1; months <= 2; ++months) {
            EXPECT_FALSE(::player().getVIP());
            Scope lobby;
            lobby.start(VIPPopup::show({}));
            player.wait(300ms);
            player.tap("Become a VIP");
            player.confirm();
            EXPECT_TRUE(::player().getVIP());
            player.restart();
            // The month runs out between the restart and the entry. The check at the top of the
            // second round then proves that VIP has ended, and the purchase after it that the
            // product can be sold again.
            player.engine->step(31 * 24h);
            player.enter();
        }
        EXPECT_EQ(player.account().own()["bought"], (Record{{"vip_premium", 2}}));
    }
}

TEST(Vip, links_to_its_terms) {
    Shopper player({.platform = "ios"});
    Scope lobby;
    lobby.start(VIPPopup::show({}));
    player.wait(300ms);
    player.tap("Privacy Policy");
    player.tap("Terms of Use");
    // The phone records what it was asked to open, in the order of the taps. The window has to
    // stay open behind it.
    EXPECT_EQ(local<LocalSharing>(player.engine->phone->sharing).opened,
              (std::vector<std::string>{"https://pellory.example/privacy", "https://pellory.example/terms"}));
    EXPECT_TRUE(player.sees("Become a VIP"));
}

TEST(Vip, promotion_keeps_its_picture_among_the_documents) {
    Shopper player;
    const auto documents = player.engine->files->documents;
    // Publishes a promotion and loads it. canShow must become true even where the picture can't be
    // fetched or a name is unacceptable, or the wait here would fail.
    const auto load = [&](const std::string& name, const std::string& previous, const std::string& picture) {
        player.remote(
            "vip_icon",
            writeRecord(
                {{"show", true}, {"name", name}, {"prev", previous}, {"link", player.settings.storage + "/popups/" + picture}}));
        VipIcon promotion;
        promotion.load();
        player.until([&] { return promotion.canShow(); });
    };
    writeFile(documents / "old.png", "old");
    writeFile(documents / ".." / "precious", "precious");
    // A picture that can't be fetched must not cost the old one, which is removed only once its
    // successor is there.
    load("new.png", "old.png", "missing.png");
    // A name that leads out of the documents must not be written, and the old picture stays then
    // too.
    load("../outside.png", "old.png", "vip_click_android.png");
    EXPECT_TRUE(exists(documents / "old.png") && !exists(documents / "new.png") && !exists(documents / ".." / "outside.png"));
    // The same rule for removal: prev may name a file among the documents, but not one above them.
    load("other.png", "../precious", "vip_click_android.png");
    EXPECT_TRUE(exists(documents / ".." / "precious"));
    load("new.png", "old.png", "vip_click_android.png");
    EXPECT_TRUE(!exists(documents / "old.png") && exists(documents / "new.png"));

    Scope lobby;
    config.classes.vipIcon->load();
    lobby.start(config.classes.vipIcon->show({}));
    player.wait(300ms);
    // A tap beside the picture closes the window without buying; the tap in the middle further
    // down buys.
    player.tap(Point{20, 540}); // beside the picture
    EXPECT_FALSE(player.sees(art::mainmenu["closeup"]));
    player.wait(100ms);
    lobby.start(config.classes.vipIcon->show({}));
    player.wait(300ms);
    player.tap(Point{960, 540});
    player.confirm();
    EXPECT_TRUE(::player().getVIP());
}
