// The services of a machine that is no phone: what a player does with their sheets, and what the game hears of it.
#include "base/files.h"
#include "engine/device.h"
#include "engine/phone/local.h"
#include "tests/support/finger.h"
#include "tests/support/peers.h"
#include "tests/support/quiet_engine.h"
#include <gtest/gtest.h>

#include <gmock/gmock.h>
#include <thread>

using Told = std::vector<std::string>;

namespace {
// Makes the settings of one test: `other` carries what the services are to find there, such as the
// accounts, the inviter or the push token in the tests below. The platform matters too, since the
// store and the sign-in answer differently on "ios".
Settings with(Record other, std::string platform = "Android") {
    Settings settings;
    settings.platform = std::move(platform);
    settings.other = std::move(other);
    return settings;
}

// A store whose listener writes down what it hears. The listener is set in the body of the
// constructor, when `told` and `receipts` exist although they are declared last. `store` refers
// into the engine, so `engine` has to stay declared before it.
struct StoreTest : testing::Test {
    StoreTest(Settings settings = {}) : engine(std::move(settings)) {
        store.init([this](const auto& transaction) {
            // The state of a transaction is the index here, so the words must keep the order of
            // that enumeration.
            constexpr const char* states[] = {"purchased", "restored", "cancelled", "failed"};
            // A call without a transaction says that the store is ready. It has to return here,
            // since the lines below dereference the transaction.
            if (!transaction) return told.push_back("ready");
            told.push_back(fmt::format("{} {}", states[transaction->state], transaction->productIdentifier));
            // "ready" adds no receipt, so a receipt stands one place before its line in `told`:
            // receipts[3] belongs to told[4].
            receipts.push_back(transaction->receipt);
            // Finishing is part of each answer. On "ios" it also uses up a purchase that doesn't
            // last; on "Android" the purchase stays until consumePurchase.
            store.finishTransaction(*transaction);
        });
        engine.step();
    }
    // Buys with one tap on the sheet, and the step lets the answer arrive. A failed ASSERT_TRUE
    // leaves this method but not the test that called it.
    void buy(const std::string& id, const char* button) {
        store.purchase(id);
        ASSERT_TRUE(tapText(engine, button));
        engine.step();
    }
    QuietEngine engine;
    LocalStore& store = local<LocalStore>(engine.phone->store);
    Told told, receipts;
};
struct IphoneStoreTest : StoreTest {
    IphoneStoreTest() : StoreTest(with({}, "ios")) {}
};
} // namespace

TEST_F(StoreTest, every_purchase_has_one_answer) {
    store.prices["tokens1"] = "$4.99";
    store.purchase("tokens1");
    store.purchase("tokens5"); // while the sheet of the first is open
    EXPECT_TRUE(findText("$4.99"));
    EXPECT_TRUE(tapText(engine, "CANCEL"));
    engine.step();
    EXPECT_FALSE(findText("$4.99"));
    buy("tokens1", "FAIL");
    EXPECT_TRUE(tapText(engine, "CLOSE")); // who has read that it failed
    engine.step();
    buy("tokens1", "BUY");
    // The paid tokens1 is still held, so this sheet has nothing to sell: it is closed, and the
    // answer is a failure. After consumePurchase the same product can be bought again.
    buy("tokens1", "CLOSE"); // not used up yet
    store.consumePurchase("tokens1");
    buy("tokens1", "BUY");
    // The failure of tokens5 comes before the cancelling of tokens1, though it was asked for
    // later: a second purchase is refused while a sheet is open, and the first waits for its
    // button. Each of the six purchases has one line after "ready".
    EXPECT_EQ(told, (Told{"ready", "failed tokens5", "cancelled tokens1", "failed tokens1", "purchased tokens1", "failed tokens1",
                          "purchased tokens1"}));
    // These are the receipts of the two successful purchases, told[4] and told[6]. They name the
    // same product but must differ in their order.
    const auto first = readRecord(receipts[3]), second = readRecord(receipts[5]);
    EXPECT_EQ(text(*first, "productId"), "tokens1");
    EXPECT_NE(text(*first, "orderId"), text(*second, "orderId"));
}

TEST_F(StoreTest, tells_again_what_was_paid_and_not_used_up) {
    // With this answer the store buys without a tap, so several purchases can follow each other
    // before a single step.
    store.answer = LocalStore::buy;
    store.purchase("tokens1");
    store.purchase("tokens5");
    store.subscribe("vip_premium");
    engine.step();
    store.consumePurchase("tokens5");
    told.clear();
    store.restore();
    engine.step();
    // Of three things paid, tokens5 was consumed and is missing here. The closing "restored" has
    // an empty product, which leaves the space at its end; it tells that the list is complete.
    EXPECT_EQ(told, (Told{"purchased tokens1", "purchased vip_premium", "restored "}));
}

TEST_F(IphoneStoreTest, finishing_uses_up_what_does_not_last) {
    store.answer = LocalStore::buy;
    // What is named here outlives its finishing. So the second purchase of tokens1 succeeds, as
    // the listener's finishing used up the first, while the second one of remove_ads fails.
    store.lasting = {"remove_ads"};
    store.purchase("tokens1");
    store.purchase("remove_ads");
    engine.step();
    store.purchase("tokens1");
    store.purchase("remove_ads");
    engine.step();
    EXPECT_EQ(told, (Told{"ready", "purchased tokens1", "purchased remove_ads", "purchased tokens1", "failed remove_ads"}));
}

TEST(PhoneSheet, lies_over_everything_and_takes_every_touch) {
    QuietEngine engine;
    bool touched = false;
    // Covers the whole stage with a listener that notes the touch and also takes it, because the
    // assignment returns true. A touch that gets past the sheet can't go unseen.
    auto below = [&] {
        stage().rect({.x = 960, .y = 540, .width = 1920, .height = 1080})->onTouch([&](const Touch&) { return touched = true; });
    };
    below();
    engine.phone->sharing->mail("help@pellory.example", "Support", "It rains.");
    below(); // a popup of the game comes up meanwhile
    engine.step();
    const auto words = findText("Your mail to help@pellory.example isn't sent from here. It lies in");
    ASSERT_TRUE(words);
    // One tap lies far from the words and one right on them: the sheet must stop both. The first
    // is repeated after CLOSE, to show that it was the sheet that held it back.
    engine.tap({20, 20});
    engine.tap(words->bounds().middle());
    EXPECT_FALSE(touched);
    EXPECT_TRUE(tapText(engine, "CLOSE"));
    engine.step();
    engine.tap({20, 20});
    EXPECT_TRUE(touched);
}

TEST(PhoneAds, come_unasked_only_after_ten_minutes_of_play_and_then_seldom) {
    QuietEngine engine;
    auto& ads = *engine.phone->ads;
    local<LocalStore>(engine.phone->store).answer = LocalStore::buy;
    ads.init([](Ads::Event) {});
    // Asks for an interstitial and plays second by second until one is loaded. It returns the
    // minutes this took, or 0 if none came within `atMost`. The minutes of earlier calls still
    // count for the ads, so the calls build on each other.
    const auto comesAfter = [&](int atMost) {
        ads.load(Ads::interstitial);
        for (int minutes = 0; minutes < atMost; ++minutes) {
            for (int second = 0; second < 60; ++second) engine.step(1s);
            if (ads.isLoaded(Ads::interstitial)) return minutes + 1;
        }
        return 0;
    };
    EXPECT_EQ(comesAfter(6), 0);
    engine.suspend();
    engine.resume(8h); // a night is no play
    // The 6 minutes before the pause and these 4 make the ten; the 8 hours between them add
    // nothing.
    EXPECT_EQ(comesAfter(6), 4);
    ads.show(Ads::interstitial);
    // Once one has been shown, the next comes after 5 minutes and not after another ten.
    EXPECT_EQ(comesAfter(9), 5);
    engine.phone->store->purchase("tokens1");
    ads.load(Ads::rewardedVideo);
    // The interstitial loaded a moment ago is gone after a purchase, and the wait starts again:
    // nothing for these 4 minutes, then one in the first minute of the last call, 5 in all.
    EXPECT_EQ(comesAfter(4), 0);
    EXPECT_TRUE(ads.isLoaded(Ads::rewardedVideo)) << "the player asks for it";
    EXPECT_EQ(comesAfter(4), 1);
}

TEST(PhoneAds, a_video_pays_only_who_watches_it) {
    QuietEngine engine;
    auto& ads = local<LocalAds>(engine.phone->ads);
    // Without this an interstitial would have to wait for minutes of play, and the one second that
    // `watch` gives it to load would not do.
    ads.sparing = false;
    Told told;
    // The event is the index, so the words must stand in the order of Ads::Event.
    ads.init([&](Ads::Event event) { told.push_back(std::array{"ready", "earned", "closed", "failure"}[event]); });
    engine.step();
    ads.show(Ads::rewardedVideo); // none is loaded
    engine.step();
    // Loads one ad, shows it and lets `time` pass in steps of 100 ms. Showing uses up what was
    // loaded, so each call loads anew.
    auto watch = [&](Ads::Kind kind, Millis time) {
        ads.load(kind);
        engine.step(1s);
        ASSERT_TRUE(ads.isLoaded(kind));
        ads.show(kind);
        EXPECT_FALSE(ads.isLoaded(kind));
        for (Millis passed{0}; passed < time; passed += 100ms) engine.step(100ms);
    };
    watch(Ads::rewardedVideo, 12s);
    watch(Ads::rewardedVideo, 5s);
    EXPECT_TRUE(tapText(engine, "CLOSE"));
    engine.step();
    watch(Ads::interstitial, 6s);
    // After "ready", the show with nothing loaded gives "failure". Twelve seconds of video give
    // "earned" and "closed"; five seconds and a tap on CLOSE give "closed" alone. The interstitial
    // closes within its 6 seconds and earns nothing.
    EXPECT_EQ(told, (Told{"ready", "failure", "earned", "closed", "closed", "closed"}));
}

TEST(PhoneSignIn, gives_the_token_of_the_chosen_account) {
    struct Case {
        const char* platform;
        const char* button;
        // A plain function pointer, so the lambdas in the table can't capture anything; they get
        // the service as their argument.
        Later<Record> (*ask)(SignIn&);
        Record answer;
    };
    const Record cancelled{{"isError", true}, {"canceled", true}, {"errorMessage", "cancelled"}};
    auto facebook = [](SignIn& signIn) { return signIn.facebook(); };
    // The name of the field depends on platform and service: Facebook's token is "facebookToken"
    // on Android and "token" on ios. A space in an account becomes an underscore, so "Ben K."
    // gives "test:Ben_K.".
    const Case cases[] = {
        {"Android", "Anna", facebook, {{"facebookToken", "test:Anna"}}},
        {"ios", "Ben K.", facebook, {{"token", "test:Ben_K."}}},
        {"ios", "CANCEL", facebook, cancelled},
        {"ios", "Anna", [](SignIn& signIn) { return signIn.google(); }, {{"authCode", "test:Anna"}}},
        {"ios", "Anna", [](SignIn& signIn) { return signIn.apple(); }, {{"email", "test:Anna"}}},
        {"Android", "CANCEL", [](SignIn& signIn) { return signIn.gameServicesLogin(true); }, cancelled},
        {"Android", "Anna", [](SignIn& signIn) { return signIn.gameServicesLogin(true); }, {{"isError", false}}},
    };
    for (auto& [platform, button, ask, answer] : cases) {
        // Each case has an engine of its own, so no open sheet and no chosen account reaches the
        // next one.
        QuietEngine engine(with({{"accounts", {"Anna", "Ben K."}}}, platform));
        Record got;
        ask(*engine.phone->signIn).then([&](const Record& result) { got = result; });
        EXPECT_TRUE(tapText(engine, button));
        engine.step();
        EXPECT_EQ(got, answer) << platform << " " << button;
    }
}

TEST(PhoneServices, events_mails_and_reminders_are_files_that_can_be_read) {
    QuietEngine engine;
    engine.phone->analytics->logEvent("refund", {{"dayId", 3.0}, {"uid", "u7"}});
    // The line begins with the engine's own clock, which starts at eight in the morning. A whole
    // number loses its fraction: 3.0 is written as 3.
    EXPECT_EQ(readFile(engine.path / "events.log"), "2026-03-02 08:00:00 refund {\"dayId\":3,\"uid\":\"u7\"}\n");
    engine.phone->sharing->mail("help@pellory.example", "Support", "It rains.");
    EXPECT_EQ(readFile(engine.path / "mails/0001.txt"), "To: help@pellory.example\nSubject: Support\n\nIt rains.\n");
    engine.phone->notifications->schedule("Bonus", "Spin!", 20, 30);
    engine.phone->notifications->schedule("Bonus!", "Spin the wheel!", 8, 0); // this minute has begun: tomorrow's
    EXPECT_EQ(readFile(engine.path / "reminders.log"),
              "2026-03-02 20:30:00 Bonus: Spin!\n2026-03-03 08:00:00 Bonus!: Spin the wheel!\n");
    // The file keeps a line for both reminders, but the service holds just one: the second
    // schedule has replaced the first.
    EXPECT_EQ(local<LocalNotifications>(engine.phone->notifications).reminder->title, "Bonus!") << "there is one";
}

TEST(PhoneServices, the_log_of_events_begins_anew_when_it_has_grown_large) {
    QuietEngine engine;
    // Twelve events of 1 MiB of words each are twice what the file may hold below, so it must have
    // begun anew on the way. The small event after them must still arrive whole at its end.
    for (int i = 0; i < 12; ++i) engine.phone->analytics->logEvent("chatter", {{"words", std::string(1 << 20, 'w')}});
    engine.phone->analytics->logEvent("refund", {{"dayId", 3}});
    const auto log = readFile(engine.path / "events.log").value();
    EXPECT_LT(log.size(), 6 << 20);
    EXPECT_TRUE(log.ends_with(" refund {\"dayId\":3}\n"));
}

TEST(PhoneServices, remote_values_are_texts_and_stay_when_a_fetch_fails) {
    HttpPeer storage;
    Settings settings;
    settings.storage = storage.address("");
    QuietEngine engine(settings);
    storage.attach(engine);
    auto& remote = *engine.phone->remoteConfig;
    EXPECT_EQ(remote.getFetchedData("special_shop"), std::nullopt);

    const std::string content = R"({"special_shop": "true", "totalBingos": {"totalBingos": 5}})";
    // The good answer comes first and fills the values. The two bad ones, an error status and a
    // body that can't be parsed, must leave them as they are.
    for (const auto& answer : {httpPage(content), httpPage("sorry", "500 Internal Server Error"), httpPage("no JSON")}) {
        storage.answer = [&](auto&) { return answer; };
        int told = 0;
        remote.fetchData().then([&] { ++told; });
        // The answer takes real time to arrive, so each turn steps the engine and also sleeps for
        // a millisecond. The loop ends with the answer, or after 3000 turns, and then the next
        // check fails instead of hanging.
        for (int i = 0; i < 3000 && !told; ++i) engine.step(1ms), std::this_thread::sleep_for(1ms);
        // A failed fetch is answered as well, and also once, so a caller that waits for it goes
        // on.
        EXPECT_EQ(told, 1);
        EXPECT_EQ(remote.getFetchedData("special_shop"), "true");
        // A value that is no text comes back as its JSON, written without spaces.
        EXPECT_EQ(remote.getFetchedData("totalBingos"), R"({"totalBingos":5})");
    }
    EXPECT_EQ(storage.asked.front(), "/production/remote_config.json");
}

TEST(PhoneServices, invitations_and_push_tokens) {
    QuietEngine engine(with({{"inviter", "u42"}, {"pushToken", "push-1"}}));
    std::string link, inviter, token;
    engine.phone->notifications->onToken = [&](const std::string& told) { token = told; };
    engine.phone->notifications->listen();
    engine.phone->links->getLink("u7").then([&](const LinkAnswer& answer) { link = answer.link; });
    engine.phone->links->fetchDynamicLink().then([&](const std::string& id) { inviter = id; });
    engine.step();
    // Takes what follows the first "=". In a link without one, find gives npos, and npos + 1 is 0,
    // so the whole link would be compared.
    EXPECT_EQ(link.substr(link.find('=') + 1), "u7"); // what a game that the link opens reads in it
    EXPECT_EQ(inviter, "u42");
    EXPECT_EQ(token, "push-1");
}
