// Advertisements, and the offers around them.
#include "game/connection/connection.h"
#include "game/kit/audio_manager.h"
#include "game/offers/ads_in_app_popup.h"
#include "game/offers/yodo1.h"
#include "game/store/in_app_shopping_manager.h"
#include "game/top_bar/top_menu.h"
#include "tests/offers/customer.h"
#include "tests/support/analytics.h"
#include "tests/support/heard.h"

#include <gmock/gmock.h>

using server::Mishap;
using testing::ElementsAre;

namespace {
// Plays the game on a simulated phone whose ad service and store give the answers a test has set,
// against a local server that can refuse, delay or lose its replies. A test sets those answers
// first, opens a window or asks for an ad, touches what is on the screen and waits for the result.
// Then it compares the power-ups, tokens and boosts in the game with the server's account and the
// logged events. Viewer sets the number of picture offers to zero and lets videos be watched to
// their end, unless a test chooses another answer. Before another ad or offer is expected,
// moreMayCome clears the stored preference that would hold it back.
struct Viewer : Customer {
    explicit Viewer(std::string platform = "Android")
        : Customer({.platform = std::move(platform), .prepare = [](auto& server) { server.remoteConfig["ids"]["max"] = 0; }}) {
        adService().answer = LocalAds::watched;
    }
    // Tests that want a touch to come too early, or while a window is going, use tap directly and
    // so leave out this pause.
    void press(const std::string& words) {
        until(words);
        wait(800ms); // its window has come up and takes touches, and the next video is loaded
        tap(words);
    }
    int powerUps() { return player().getPowerUpsCount(); }
    // Returns when both the picture for one card and the word Seconds are there, so that the next
    // step finds the card selection complete.
    void chooseCards() {
        tap("PLAY");
        until([&] { return sees(art::cardSelection["1card"]) && sees("Seconds"); });
    }
};
} // namespace

TEST(Ads, the_screen_goes_on_however_an_ad_ends) {
    Viewer player;
    // However the ad ends, show has to finish within the 60 seconds that outcome allows, and the
    // rewarded video has to end as closedEarly.
    for (const auto answer : {LocalAds::failed, LocalAds::silence, LocalAds::closedEarly}) {
        player.adService().answer = answer;
        player.moreMayCome();
        player.outcome(ads().show());
        player.wait(400ms);
        const auto video = ads().showRewardVideo();
        player.until("Ad closed in-between.");
        // The result is held back until the message has been answered, so whoever waits for the
        // video doesn't go on underneath it.
        EXPECT_FALSE(video.ready());
        player.press("OKAY");
        EXPECT_EQ(player.outcome(video), Video::closedEarly);
    }
    // An interstitial that fails still finishes, but the offer to remove ads doesn't follow it.
    player.adService().answer = LocalAds::failed;
    player.moreMayCome();
    player.outcome(ads().showInterstitial());
    EXPECT_TRUE(logged("removeAds_popup").empty());

    // One video is already loaded, so it plays and is rewarded although the service has nothing
    // more to give. The load after it fails, and turning fills on again two seconds before the
    // next asking doesn't bring another.
    player.adService().answer = LocalAds::run;
    player.adService().fills = false;
    EXPECT_EQ(player.outcome(ads().showRewardVideo()), Video::rewarded);
    player.adService().fills = true;
    player.wait(2s);
    EXPECT_EQ(player.outcome(ads().showRewardVideo(), 0s), Video::notReady) << "a failed load isn't repeated";
}

TEST(Ads, that_nobody_has_chosen_spare_payers) {
    Viewer player;
    // The order matters: becomePayer isn't undone, so the pass without payment has to come first.
    for (const bool payer : {false, true}) {
        if (payer) player.becomePayer();
        player.moreMayCome();
        const auto over = ads().show();
        // For a payer the result is there as soon as show returns; for the others it is still
        // open, because an ad is playing.
        EXPECT_EQ(over.ready(), payer);
        player.outcome(over);
        player.wait(2s); // the next one is loaded
    }
}

TEST(RemoveAds, follows_an_ad_and_makes_a_payer) {
    for (const auto& [platform, product] : {std::pair{"Android", "remove_ads"}, {"ios", "remove_ads_2021"}}) {
        Viewer player(platform);
        const auto over = ads().showInterstitial();
        // The first attempt fails at the store, so that the same window has to stay usable for the
        // second one.
        player.till().answer = LocalStore::fail;
        player.until("$5.99");
        // Touched as soon as the price appears, without the 800 ms of press. The window must
        // ignore this touch, so no click on its button is logged.
        player.tap("$5.99");
        EXPECT_TRUE(logged("buyBtnremoveAds").empty()) << "the second half of a double tap that closed the ad";
        player.press("$5.99");
        player.until([&] { return !logged("unsucces_remAds").empty(); });
        player.till().answer = LocalStore::buy;
        // Made after the failed attempt, so the single sound expected below belongs to the
        // purchase that succeeded.
        const Heard till(*player.engine, sounds::BUTTON_PURCHASE);
        // The text itself is kept, since the test asks later whether this very one is still shown
        // behind the congratulations and gone after Collect.
        const auto offer = player.all("300% EXTRA").front();
        player.press("$5.99");
        player.until("CONGRATULATIONS!");
        EXPECT_TRUE(offer->shown()) << "it fades behind what it has brought";
        player.press("Collect");
        EXPECT_FALSE(offer->shown());
        EXPECT_EQ(till.times, 1);
        // The local variable hides the global function of the same name, hence the leading colons
        // for the game's own player. The balance still shows 50 here and 2250 at the end, so the
        // purchase brings 2200 tokens.
        EXPECT_EQ(::player().getShown(Balance::tokens), 50);
        player.until("1,925 Tokens");
        // The interstitial's result includes the offer after it: it stays open until the tokens
        // have been handed out.
        EXPECT_FALSE(over.ready());
        player.outcome(over);
        EXPECT_EQ(::player().getShown(Balance::tokens), 2250);
        EXPECT_THAT(logged("purchase_success", "productId"), ElementsAre(product));
        EXPECT_FALSE(::player().getIsAllowToShowAds());
    }
}

TEST(RemoveAds, is_sold_once_and_hands_out_its_tokens_also_when_closed_meanwhile) {
    Viewer player;
    const auto over = ads().showInterstitial();
    player.till().answer = LocalStore::buy;
    // The verdict takes three seconds, while the second press and the closing together need less
    // than two. The window is therefore left with the purchase still under way.
    player.server().mishap("verifyPurchase", {.kind = Mishap::delay, .seconds = 3});
    player.press("$5.99");
    // Touched again during the purchase; the single verifyPurchase at the end shows that this
    // starts no second one.
    player.press("$5.99");
    player.tap(art::purchase_popups["closeup"]);
    // One second is allowed, so the offer can't be waiting for the delayed verdict. The
    // congratulations come later, on their own.
    player.outcome(over, 1s);
    player.press("Collect");
    player.until([&] { return !player.sees("CONGRATULATIONS!"); });
    EXPECT_EQ(::player().getShown(Balance::tokens), 2250);
    EXPECT_EQ(player.asked("verifyPurchase"), 1);
}

TEST(RemoveAds, asks_for_the_verdict_and_not_for_another_payment) {
    for (const char* platform : {"Android", "ios"}) {
        Viewer player(platform);
        const auto over = ads().showInterstitial();
        player.till().answer = LocalStore::buy;
        // Each mishap meets one request: the purchase and the first Collect after reopening are
        // refused, and the second Collect gets through.
        for (int failures = 0; failures < 2; ++failures)
            player.server().mishap("verifyPurchase", {.kind = Mishap::refuse, .refusal = {{"isError", true}}});
        player.press("$5.99");
        player.until("Collect");
        // The store has taken the payment, so the button now asks for the goods instead of naming
        // a price.
        EXPECT_FALSE(player.sees("$5.99"));
        player.tap(art::purchase_popups["closeup"]);
        player.outcome(over, 1s);

        player.wait(2s); // the next ad is loaded
        player.moreMayCome();
        ads().showInterstitial();
        player.until("REMOVE ADS!");
        // Closing the window hasn't made it forget the payment: a new one begins with Collect as
        // well.
        EXPECT_FALSE(player.sees("$5.99"));
        player.press("Collect");
        player.until([&] { return player.asked("verifyPurchase") == 2; });
        player.press("Collect");
        player.until("CONGRATULATIONS!");
        EXPECT_TRUE(logged("unsucces_remAds").empty()) << "it has been paid";
        player.press("Collect");
        player.until([&] { return !player.sees("CONGRATULATIONS!"); });
        EXPECT_EQ(::player().getShown(Balance::tokens), 2250);
        // The server's account is compared too, since the shown balance alone wouldn't prove that
        // the tokens were booked.
        EXPECT_EQ(player.account().tokens(), 2250);
    }
}

TEST(GameEndVideo, comes_after_every_fourth_round_until_the_player_pays) {
    Viewer player;
    const int before = player.powerUps();
    std::string rounds;
    // Goes through four round ends and writes V when a card opened and a dash when the result was
    // ready at once. A deal has to lead to the card's closing, because outcome waits for that.
    const auto endRounds = [&](const std::function<void()>& deal) {
        for (int round = 0; round < 4; ++round) {
            player.moreMayCome();
            const auto closed = player.open(AdsInAppPopup::getAdsPowerupGameEnd({}));
            rounds += closed.ready() ? "-" : "V";
            if (!closed.ready()) deal();
            player.outcome(closed);
        }
    };
    endRounds([&] {
        EXPECT_FALSE(player.sees("You are out of powerups."));
        player.press("Skip");
    });
    // A refused reward must still let the card close, and it must leave the number of power-ups as
    // it was.
    endRounds([&] {
        player.server().mishap("adsPowerUp", {.kind = Mishap::refuse, .refusal = {{"success", false}}});
        player.press("Get");
    });
    EXPECT_EQ(player.powerUps(), before);
    endRounds([&] { player.press("Get"), player.until("+2"); });
    EXPECT_EQ(player.powerUps(), before + 3);
    endRounds([&] { // the grant comes when the card has gone
        player.server().mishap("adsPowerUp", {.kind = Mishap::delay, .seconds = 2});
        // The video for this round is loaded already; what fails is the load after it. That is why
        // the next four rounds meet the message that there are no ads.
        player.adService().fills = false;
        player.press("Get");
        player.press("Skip");
    });
    endRounds([&] { player.press("Get"), player.until("Sorry, no ads are"), player.press("OKAY"); });
    player.becomePayer();
    endRounds([] {});
    // Six calls of four rounds give 24 signs. The card comes in the first round of each four, and
    // the last four rounds belong to a payer, who gets none.
    EXPECT_EQ(rounds, "V---V---V---V---V-------");
    EXPECT_EQ(logged("no_reward_ad_").size(), 1u);
    EXPECT_TRUE(player.agreesWithServer());
    // Two of the five cards paid, three power-ups each: the one that was waited for and the one
    // whose grant came late. Skipping, the refusal and the missing video gave nothing.
    EXPECT_EQ(player.powerUps(), before + 6);
}

TEST(GameEndVideo, the_old_offer_only_takes_the_turn) {
    Viewer player;
    // This call uses up the turn on which the card would have come, so the next three askings stay
    // empty and the fourth brings it.
    AdsInAppPopup::getAdsTokenGameEndOld();
    for (const bool shows : {false, false, false, true})
        EXPECT_EQ(!player.open(AdsInAppPopup::getAdsPowerupGameEnd({})).ready(), shows);
}

TEST(FreeBonus, gives_a_power_up_for_each_video_from_level_eight_and_not_to_payers) {
    Viewer player;
    const auto icon = art::cityUnlock["freebonusicon"];
    // Opening and closing the shop makes the lobby decide anew about the icon, which a changed
    // level or payment alone isn't expected to do here.
    const auto shows = [&] {
        topMenu().openParticularShop("token", [] {}); // the lobby looks again when the shop closes
        player.wait(500ms);
        player.tap(art::shop["Close_up"]);
        player.wait(100ms);
        return player.sees(icon);
    };
    // reachLevel changes the server's account and the running game together, so the two don't
    // disagree about the level.
    player.reachLevel(7);
    EXPECT_FALSE(shows());
    player.reachLevel(8);
    ASSERT_TRUE(shows());

    const int before = player.powerUps();
    player.tap(icon);
    // Get More takes the first reward and asks for a second video, which is why two power-ups have
    // come in the end.
    player.press("Get More");
    player.until("Claimed");
    player.until([&] { return player.sees("+1") && !player.sees("Claimed"); });
    // Measured while the window is still growing. Had the old window merely stayed, its width
    // would be the same 200 ms later.
    const float growing = player.where("Video Bonus").width();
    player.wait(200ms);
    EXPECT_LT(growing, player.where("Video Bonus").width()) << "it comes anew";
    player.press("Collect");
    player.until([&] { return !player.sees("Video Bonus"); });
    EXPECT_EQ(player.powerUps(), before + 2);

    player.wait(200ms);
    // The reply to the claim is lost, so the window has to close by itself within eleven seconds
    // and the player has to be told about the connection.
    player.server().mishap("adsPowerUp", {.kind = Mishap::drop});
    player.tap(icon);
    player.press("Collect");
    player.until([&] { return !player.sees("Video Bonus"); }, 11s);
    EXPECT_TRUE(player.sees("Connection Interrupted"));

    player.becomePayer();
    EXPECT_FALSE(shows());
}

TEST(FreeBonus, is_paid_also_when_the_game_ends_before_it_is_collected) {
    Viewer player;
    player.reachLevel(8);
    const int before = player.powerUps();
    player.wait(2s); // the lobby looks around
    player.tap(art::cityUnlock["freebonusicon"]);
    player.until("Please Collect your reward for watching!");
    // The video has been watched but Collect hasn't been touched. The reward must outlast the
    // restart and arrive without a further touch.
    player.restart();
    player.toLobby();
    player.wait(3s);
    EXPECT_EQ(player.powerUps(), before + 1);
    EXPECT_TRUE(player.agreesWithServer());
}

TEST(FreeBonus, is_paid_also_when_the_card_selection_is_about_to_come_back) {
    Viewer player;
    player.reachLevel(8);
    const int before = player.powerUps();
    player.chooseCards();
    // Leaving the game in the card selection and returning a second later ends in the lobby, with
    // the way back to the cards still pending. The video is started in that gap.
    player.engine->suspend();
    player.engine->resume(1s);
    player.wait(2s);
    player.adService().answer = LocalAds::run;
    player.tap(art::cityUnlock["freebonusicon"]);
    player.until("Advertisement");
    player.until([&] { return !player.sees("Advertisement"); }, 11s);
    player.press("Collect");
    player.until([&] { return !player.sees("Video Bonus"); });
    EXPECT_EQ(player.powerUps(), before + 1);
    EXPECT_TRUE(player.sees(art::mainmenu["playup"])) << "the player has turned to something else";
    EXPECT_TRUE(player.agreesWithServer());
}

TEST(RunOutOffer, goes_through_its_kinds_and_each_video_gives_what_its_card_shows) {
    Viewer player;
    int left = 0;
    // The task reads left through the lambda's captures, so the lambda has to live as long as its
    // windows; a named one in the test does.
    const auto offer = [&]() -> Task { co_await AdsInAppPopup::createPopup({}, {.leave = [&] { ++left; }, .gone = [] {}}); };
    ::player().setActiveCity(2); // London needs no Daub Alert
    // Eight askings below level five open nothing, and they don't move the cycle on either, since
    // it starts with its first card afterwards.
    for (int below = 0; below < 8; ++below) EXPECT_TRUE(player.open(offer()).ready());
    player.reachLevel(5);
    // powerUps is what the video gives, kind the sort it is booked under and boost the booster it
    // starts. A zero means that the card has none, and the checks below pass over it.
    const struct {
        const char* name;
        int powerUps, kind, boost;
    } cycle[]{{"3 Pack", 3},           {"Double Daub", 2, 4}, {"Auto Daub", 0, 0, 4}, {"Triple Daubs", 1, 10},
              {"Daub Alert", 0, 0, 1}, {"Instant Win", 2, 7}, {"Supercharger", 2, 8}, {"Daub Alert", 0, 0, 1}};
    for (const auto& step : cycle) {
        const int all = player.powerUps(), ofKind = step.kind ? player.account().powerUps(step.kind) : 0;
        player.moreMayCome();
        const auto closed = player.open(offer());
        EXPECT_TRUE(player.sees(step.name));
        EXPECT_TRUE(!step.kind || player.sees(art::cityUnlock[fmt::format("x{}", step.powerUps)])) << step.name;
        player.press("Collect");
        player.outcome(closed);
        EXPECT_EQ(player.powerUps(), all + step.powerUps) << step.name;
        EXPECT_TRUE(!step.kind || player.account().powerUps(step.kind) == ofKind + step.powerUps) << step.name;
        EXPECT_TRUE(!step.boost || ::player().getBoosterActive(step.boost)) << step.name;
        // A boost that is still running isn't offered again, and Daub Alert stands in the cycle
        // twice.
        for (const auto boost : rules::boosts) ::player().getActiveBoostTime()[std::string(boost)] = 0; // it has run out
    }
    // One call for each of the eight cards; the askings below level five called nothing.
    EXPECT_EQ(left, 8);
    // The server keeps the end in milliseconds. It should lie 600 seconds after its present time,
    // with 15 allowed for the steps since the grant.
    EXPECT_NEAR(number(player.account().extra(), "daub_alert") / 1000, player.server().now().utc + 600, 15);

    // After eight cards the cycle is back at its first one. Its video gave three power-ups, while
    // buying it gives fifteen.
    const int all = player.powerUps();
    player.moreMayCome();
    const auto closed = player.open(offer());
    player.till().answer = LocalStore::buy;
    player.press("Buy");
    player.press("Continue");
    player.outcome(closed);
    EXPECT_EQ(player.powerUps(), all + 15);
    EXPECT_THAT(logged("buy_outOf", "popupName"), ElementsAre("outOfpowerup"));
    EXPECT_TRUE(player.agreesWithServer());
}

TEST(RunOutOffer, sells_no_power_ups_on_the_first_day_and_no_boost_to_who_has_it) {
    Viewer player;
    player.reachLevel(8);
    ::player().setFirstDayLeft(3'600'000);
    EXPECT_FALSE(AdsInAppPopup::offersFreeBonus());
    EXPECT_TRUE(player.open(AdsInAppPopup::getAdsPowerupGameEnd({})).ready());
    const auto offer = [&] {
        player.moreMayCome();
        // The lambda itself is gone before its task has finished, which works because it captures
        // nothing.
        return player.open([]() -> Task { co_await AdsInAppPopup::createPopup({}, {.leave = [] {}, .gone = [] {}}); }());
    };
    // Auto Daub is what remains here: cards with power-ups are left out on the first day, and Daub
    // Alert has no use in this city. Cancelling keeps it on offer; buying it leaves nothing to
    // offer.
    for (int times = 0; times < 2; ++times) { // in London
        const auto closed = offer();
        EXPECT_TRUE(player.sees("Auto Daub"));
        player.till().answer = times ? LocalStore::buy : LocalStore::cancel;
        player.press("Buy");
        if (times) player.press("Continue");
        player.outcome(closed);
    }
    EXPECT_FALSE(AdsInAppPopup::hasUseForOne());
    EXPECT_TRUE(offer().ready());
}

TEST(RunOutOffer, each_costs_what_its_card_shows) {
    Viewer player;
    ::player().setActiveCity(2);
    player.reachLevel(5);
    // One price is changed at the store and the products are loaded again, so a card with a price
    // of its own would differ from the till.
    player.till().prices["k_misc_8"] = "$1.23";
    shopping().loadProducts();
    // Gives the text that comes just before the given words on the screen. The words have to be
    // there, and not as the first text.
    const auto above = [&](const char* words) {
        const auto texts = player.texts();
        return *std::prev(std::find(texts.begin(), texts.end(), words));
    };
    const auto offer = []() -> Task { co_await AdsInAppPopup::createPopup({}, {.leave = [] {}, .gone = [] {}}); };
    for (int kind = 0; kind < 8; ++kind) {
        player.moreMayCome();
        const auto closed = player.open(offer());
        player.wait(400ms);
        const auto price = above("Buy");
        player.tap("Buy");
        // The card's button says Buy and the till's says BUY, so this waits for the till.
        player.until("BUY");
        EXPECT_EQ(price, above("Nothing is charged."));
        player.tap("CANCEL");
        player.outcome(closed);
    }
}

// The end of the offer leads on to the next cards, and before them the game asks for an ad.
TEST(RunOutOffer, a_purchase_that_ends_it_during_the_video_does_not_cost_the_reward) {
    for (const bool lateReceipt : {false, true}) {
        Viewer player;
        player.reachLevel(5);
        const int before = player.powerUps();
        // The cards have been asked for once by now; the second getCard below marks the moment
        // when the game goes on.
        player.chooseCards();
        while (::player().getSpinCount() < ::player().getAlterNativeData().spin) ::player().setSpinCount(); // no wheel today
        player.moreMayCome();
        player.tap(art::cardSelection["1card"]);
        player.till().answer = LocalStore::buy;
        player.adService().answer = LocalAds::run;
        // With the reply lost, the purchase isn't settled yet when the video starts, so there is
        // no Continue to press.
        if (lateReceipt) player.server().mishap("verifyPurchase", {.kind = Mishap::drop});
        player.press("Buy");
        if (lateReceipt) player.wait(3s);
        else player.press("Continue");
        // Touched without the pause of press, because the purchase is about to end the offer.
        player.tap("Collect");
        player.until("Advertisement");
        // Nine seconds on, the advertisement must still be there: neither the purchase nor the
        // next cards may cut it short.
        player.wait(9s);
        EXPECT_TRUE(player.sees("Advertisement"));
        player.until([&] { return player.asked("getCard") == 2; }); // it goes on with the same cards
        EXPECT_EQ(player.asked("adsPowerUp"), 1);
        EXPECT_EQ(player.powerUps(), before + 3 + 15);
        EXPECT_TRUE(logged("buy_outOfUn").empty());
        EXPECT_TRUE(player.agreesWithServer());
    }
}

TEST(Ads, their_windows_go_with_the_lobby_and_nothing_is_lost) {
    Viewer player;
    player.reachLevel(8);
    player.till().answer = LocalStore::buy;
    // Takes the lobby away under an open window and comes back to it. The window mustn't return,
    // and game and server have to agree on what the player owns.
    const auto reloadUnder = [&](const std::string& words) {
        player.until(words);
        player.engine->suspend();
        player.engine->resume();
        player.wait(300ms);
        config.ui.loadingScene(true);
        player.wait(100ms);
        player.toLobby();
        player.wait(3s);
        EXPECT_FALSE(player.sees(words));
        EXPECT_TRUE(player.agreesWithServer()) << words;
    };
    const auto over = ads().showInterstitial();
    reloadUnder("REMOVE ADS!");
    // Whoever waited for the offer is released as well, although nobody closed it.
    EXPECT_TRUE(over.ready());

    const auto icon = art::cityUnlock["freebonusicon"];
    player.adService().answer = LocalAds::closedEarly;
    player.tap(icon);
    reloadUnder("Ad closed in-between.");

    const int before = player.powerUps();
    player.adService().answer = LocalAds::watched;
    player.tap(icon);
    player.press("Collect");
    reloadUnder("Claimed");
    EXPECT_EQ(player.powerUps(), before + 1);

    player.moreMayCome();
    ads().showInterstitial();
    player.press("$5.99");
    reloadUnder("CONGRATULATIONS!");
    EXPECT_EQ(::player().getShown(Balance::tokens), 2250);
}

TEST(Videos, are_paid_for_twenty_times_a_day) {
    Viewer player;
    const auto ask = [&](const std::string& route, const Record& body) {
        return bool(player.outcome(connection().requestGoods("connector.entryHandler." + route, body)));
    };
    const auto powerUp = [&] { return ask("adsPowerUp", {{"type", "triple"}, {"uid", "asd"}}); };
    const auto boost = [&] { return ask("adsBoosterReward", {{"rewardName", "auto_daub"}}); };
    // Unknown rewards are refused and don't count towards the limit, as the twenty requests below
    // still succeed.
    EXPECT_FALSE(ask("adsPowerUp", {{"type", "everything"}}));
    EXPECT_FALSE(ask("adsBoosterReward", {{"rewardName", "invite_reward"}}));
    // Both kinds share one limit: ten pairs make twenty videos.
    for (int pair = 0; pair < 10; ++pair) EXPECT_TRUE(powerUp() && boost());
    // The second request is sent because the first one fails, so this line tries both kinds.
    EXPECT_FALSE(powerUp() || boost());
    player.server().endDay();
    EXPECT_TRUE(powerUp());
}

TEST(Videos, are_offered_as_long_as_they_pay) {
    Viewer player;
    player.reachLevel(8);
    player.account().own()["videos"] = {{"day", player.server().now().day()}, {"watched", 19}}; // on another device
    // The game learns of the 19 videos when it connects anew and asks getOtherInfo a second time.
    // One of twenty is left.
    player.server().disconnectEverybody();
    player.until([&] { return player.asked("getOtherInfo") == 2; }, 20s);
    player.wait(1s);
    const auto icon = art::cityUnlock["freebonusicon"];
    const int before = player.powerUps();
    player.tap(icon);
    player.until("Collect");
    // This video is the last that pays, so the window offers its reward but no further video.
    EXPECT_FALSE(player.sees("Get More"));
    player.press("Collect");
    player.until([&] { return !player.sees("Video Bonus"); });
    EXPECT_EQ(player.powerUps(), before + 1);
    player.until([&] { return !player.sees(icon); }, 2s);
    EXPECT_TRUE(player.open(AdsInAppPopup::getAdsPowerupGameEnd({})).ready());
    const auto offer = player.open([]() -> Task { co_await AdsInAppPopup::createPopup({}, {.leave = [] {}, .gone = [] {}}); }());
    // The offer can still be bought when videos no longer pay; just its Collect is missing.
    EXPECT_TRUE(player.sees("Buy"));
    EXPECT_FALSE(player.sees("Collect"));
    player.till().answer = LocalStore::cancel;
    player.press("Buy");
    player.outcome(offer);

    ::player().setUTCTime(::player().getUTCTime() + 86'400);
    player.until([&] { return player.sees(icon); }, 2s); // tomorrow
}

TEST(Videos, that_a_broken_line_has_left_unpaid_are_paid_with_the_next_and_once) {
    // Three moments at which the line can break between watching and being paid. Each leaves the
    // player connected, or about to connect again.
    const std::function<void(Viewer&)> mishaps[]{
        [](Viewer& player) { // the line goes behind the video
            player.adService().answer = LocalAds::run;
            player.press("Get");
            player.until("Advertisement");
            player.unplug();
            player.until([&] { return !player.sees("Advertisement") && !player.sees("Get More Powerups"); });
            player.plug();
        },
        [](Viewer& player) { // and the game with it
            player.unplug();
            player.press("Get");
            player.wait(1s);
            player.quit();
            player.plug();
            player.start();
            player.toLobby();
        },
        [](Viewer& player) { // only the answer is lost
            player.server().mishap("adsPowerUp", {.kind = Mishap::drop});
            player.press("Get");
            player.until([&] { return !player.sees("Get More Powerups"); }, 12s);
            player.server().disconnectEverybody();
        }};
    for (const auto& happen : mishaps) {
        Viewer player;
        const int before = player.powerUps();
        player.open(AdsInAppPopup::getAdsPowerupGameEnd({}));
        happen(player);
        // Nothing more is touched: the claim has to be made up for by the new connection itself.
        player.until([&] { return player.powerUps() == before + 3; });
        // Another new connection gives a claim that was kept by mistake the chance to be paid
        // twice. In the third case the server had already paid before its reply was lost.
        player.server().disconnectEverybody();
        const int asked = player.asked("getOtherInfo");
        player.until([&] { return player.asked("getOtherInfo") > asked; });
        player.wait(2s);
        EXPECT_EQ(player.powerUps(), before + 3);
        EXPECT_TRUE(player.agreesWithServer());
    }
}
