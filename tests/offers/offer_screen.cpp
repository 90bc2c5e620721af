// The offers' pictures on the device, and what a tap on one does.
#include "base/files.h"
#include "base/log.h"
#include "game/connection/connection.h"
#include "game/kit/audio_manager.h"
#include "game/offers/custom_popup.h"
#include "game/offers/inapp_message_handler.h"
#include "game/shell/translations.h"
#include "game/top_bar/top_menu.h"
#include "tests/offers/customer.h"
#include "tests/support/analytics.h"
#include "tests/support/heard.h"
#include "tests/support/peers.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {
// Checks how the offers' pictures get onto the phone and are replaced there, and what follows when
// one is touched. A test gives the server a few offers as remote values, each a list of key,
// design, picture and action, and Customer waits until they are loaded. A picture is stored under
// the offer's id, the language and its own name, so the folder's contents show which one is in
// use. The later tests open offers by id or place, buy at the simulated store, and compare the
// logs, the account and what is still on the screen.
Record offerOf(const char* key, const char* action, const char* picture = "cash_pack_1.png") {
    return {key, "design", picture, action};
}

// Leaves out the one picture that belongs to no offer. Tests compare the names in order, so a
// leftover file fails them as well as a missing one.
std::vector<std::string> stored() {
    auto files = listFolder(engine().files->documents);
    std::erase(files, "vip_icon.png");
    return files;
}

// Runs after Customer's own preparation and replaces the whole ids entry, so max is the number of
// offers given here, zero for an empty object. The offers are copied into the function because it
// is called later.
PlayerOptions withOnly(Record offers) {
    return {.prepare = [offers](server::GameServer& server) {
        server.remoteConfig["ids"] = {{"max", offers.size()}};
        server.remoteConfig.update(offers);
    }};
}
} // namespace

TEST(OfferPictures, every_offer_has_one_and_leads_to_a_price_or_a_tab_of_the_shop) {
    const std::vector<std::string> tabs{"token", "cash", "power", "boost", "daub_alert"};
    Customer player;
    EXPECT_EQ(stored().size(), 62u);
    for (int number = 1; number <= 62; ++number) {
        const auto offer = customAds().getInfo(fmt::format("ids{}", number));
        ASSERT_TRUE(offer) << number;
        // An offer for the shop has to name one of its tabs. For any other action the key has to
        // be a product that the store has a price for.
        EXPECT_TRUE(offer->action == "shop" ? std::ranges::count(tabs, offer->key) : player.till().prices.contains(offer->key))
            << offer->key;
    }
}

TEST(OfferPictures, follow_language_and_configuration_and_stay_until_their_successor_has_come) {
    Customer player(withOnly({{"ids1", offerOf("k_cash_1", "purchase")}, {"ids2", offerOf("k_cash_2", "purchase")}}));
    // configure merges: what isn't named keeps its earlier value, so offers and max carry over
    // from one step to the next.
    const auto settle = [&](const Record& values) {
        player.configure(values);
        player.wait(2s);
        return stored();
    };
    EXPECT_THAT(stored(), ElementsAre("ids1_en_cash_pack_1.png", "ids2_en_cash_pack_1.png"));
    // Both offers want a French picture now. ids2 gets one, while ids1 names a picture that can't
    // be had and therefore keeps the English one.
    config.classes.translations->setNewLang("fr");
    EXPECT_THAT(settle({{"ids1", offerOf("k_cash_1", "purchase", "gone.png")}}),
                ElementsAre("ids1_en_cash_pack_1.png", "ids2_fr_cash_pack_1.png"));

    // An answer that is no picture, and names that lead out of the folder.
    EXPECT_THAT(settle({{"linkt", player.settings.storage + "/"},
                        {"ids1", offerOf("k_cash_1", "purchase", "page/remote_config.json")},
                        {"ids", {{"ignore", {"2"}}, {"misc", {"../up", ""}}}},
                        {"../up", offerOf("k_cash_1", "purchase")}}),
                ElementsAre("ids1_en_cash_pack_1.png"));
    // The offer under this id is complete, so it is the id that is turned down. ids2 has lost its
    // picture because ignore names its number, although max still counts it.
    EXPECT_FALSE(customAds().getInfo("../up"));
    customAds().show("ids1");
    EXPECT_EQ(player.offer(), "ids1");
    EXPECT_FALSE(player.outcome(customAds().show("ids1"), 0s)) << "one at a time";
    player.closeOffer();

    // The file begins like a picture but ends at once. Showing it has to fail without opening
    // anything, and the file has to go.
    writeFile(engine().files->documents / "ids1_en_cash_pack_1.png", "\x89PNG and no more");
    EXPECT_FALSE(player.outcome(customAds().show("ids1"), 0s));
    EXPECT_THAT(stored(), testing::IsEmpty());
    clearMissingThings(); // the broken one
}

TEST(OfferPictures, a_phone_that_kept_one_gets_another_with_another_price) {
    Customer player;
    // Gives the picture's file name as the click logged it. Comparing it before and after the
    // restart shows whether the phone took a new picture.
    const auto tapped = [&] {
        customAds().show("ids20");
        player.wait(300ms);
        player.tapOffer();
        return logged("ads_click", "file").back();
    };
    const auto before = tapped();
    player.until("$0.99");

    TemporaryFolder packs; // as the next start makes them after data/offer_prices.tsv was edited
    // A link keeps its target as written, and a relative one would be looked up from the temporary
    // folder, hence the absolute path.
    const auto old = std::filesystem::absolute(player.settings.packs);
    // Everything but data is merely linked. data is copied, since changing a linked table would
    // change the real one.
    for (const auto& room : std::filesystem::directory_iterator(old))
        if (room.path().filename() != "data") create_directory_symlink(room.path(), packs.path / room.path().filename());
    copy(old / "data", packs.path / "data", std::filesystem::copy_options::recursive);
    auto prices = readFile(old / "data" / "offer_prices.tsv").value();
    const std::string line = "k_cash_1\t$0.99";
    // The line has to stand in the table exactly like this, with its tab; if it isn't found,
    // replace throws and the test fails.
    writeFile(packs.path / "data" / "offer_prices.tsv", prices.replace(prices.find(line), line.size(), "k_cash_1\t$1.23"));

    player.quit();
    player.unplug();
    // Game and line are both down while the packs change, so the next start meets the new prices
    // with the old pictures still on the phone.
    player.settings.packs = packs.path;
    player.plug();
    player.start();
    player.toLobby();
    player.untilLoaded();
    player.wait(3s);
    EXPECT_NE(tapped(), before);
    player.until("$1.23");
    // Still one picture for each offer: the new ones have taken the place of the old instead of
    // joining them.
    EXPECT_EQ(stored().size(), 62u);
}

TEST(OfferPictures, one_that_never_arrives_holds_up_no_screen) {
    Customer player(withOnly({{"ids1", offerOf("k_cash_1", "purchase")}}));
    const Record storage = player.server().remoteConfig["linkt"];
    // Takes the connection but never answers, so the download neither succeeds nor fails.
    EchoPeer silent(*player.engine, {.silent = true});
    player.configure({{"linkt", fmt::format("http://127.0.0.1:{}/", silent.port())},
                      {"ids", {{"misc", {"ids50"}}}},
                      {"ids50", offerOf("k_cash_2", "purchase", "cash_pack_2.png")}});
    // The place has to go on within 600 ms without an offer, rather than wait for the picture.
    player.outcome(offers().show("after_rank"), 600ms);
    EXPECT_THAT(logged("ads_show"), testing::IsEmpty());

    // A new configuration must replace the download that is still hanging; otherwise ids50 would
    // never get its picture.
    player.configure({{"linkt", storage}, {"ids50", offerOf("k_cash_3", "purchase", "cash_pack_3.png")}}); // takes over
    player.wait(1s);
    customAds().show("ids50");
    EXPECT_EQ(player.offer(), "ids50");
}

TEST(OfferScreen, stays_after_a_failed_purchase_and_can_be_left_during_one) {
    Customer player(withOnly({{"ids1", offerOf("k_bundle_1", "purchase")}}));
    const auto closed = customAds().show("ids1", "game_end");
    player.till().answer = LocalStore::cancel;
    player.tapOffer();
    player.wait(1s);
    EXPECT_EQ(player.offer(), "ids1");

    player.till().answer = LocalStore::buy;
    player.server().mishap("verifyPurchase", {.kind = server::Mishap::delay, .seconds = 3});
    player.tapOffer();
    player.tapOffer();
    // Three touches, two clicks: one for the cancelled purchase and one for the pair, whose second
    // touch falls into the running purchase.
    EXPECT_THAT(logged("ads_click", "type"), ElementsAre("cash", "cash"));
    player.closeOffer();
    // Closing ends the offer at once with false, although the verdict is still on its way. The
    // goods are announced afterwards all the same.
    EXPECT_FALSE(player.outcome(closed));
    player.until("Purchase Complete");
    player.wait(1s);
    player.tap("Continue");
    EXPECT_TRUE(player.agreesWithServer());
    EXPECT_EQ(player.account().tokens(), 70);
}

TEST(OfferScreen, carries_out_each_action) {
    Customer player(withOnly({{"ids1", offerOf("cash", "shop")},
                              {"ids2", offerOf("", "register")},
                              {"ids3", offerOf("", "tornament")},
                              {"ids4", offerOf("k_misc_5", "multipur")}}));
    const auto closed = customAds().show("ids1");
    player.tapOffer();
    player.wait(500ms);
    EXPECT_TRUE(player.sees("Cash Pack"));
    EXPECT_EQ(player.offer(), "ids1") << "below the shop";
    player.tap(art::shop["Close_up"]);
    // Closing the shop closes the offer beneath it too, and the result says that nothing was
    // bought through it.
    EXPECT_FALSE(player.outcome(closed));

    customAds().show("ids2");
    player.tapOffer();
    player.wait(300ms);
    EXPECT_TRUE(player.sees(art::mainmenu["loginfbup"]));
    // The sign-in and the offer use the same picture for closing. The first touch reaches the
    // window on top, the second the offer.
    player.closeOffer(); // the sign-in's button
    EXPECT_FALSE(player.sees(art::mainmenu["loginfbup"]));
    EXPECT_EQ(player.offer(), "ids2");
    player.closeOffer();

    customAds().show("ids3");
    player.tapOffer();
    player.closeOffer();
    EXPECT_EQ(player.offer(), "");

    player.till().answer = LocalStore::buy;
    const auto last = customAds().show("ids4");
    player.tapOffer();
    player.until("Purchase Complete");
    player.wait(1s);
    player.tap("Continue");
    EXPECT_TRUE(player.agreesWithServer());
    EXPECT_EQ(::player().getCredits(), 150);
    // A completed purchase leaves this offer open, so the loading scene below is what takes it
    // away.
    EXPECT_EQ(player.offer(), "ids4");

    config.ui.loadingScene(true);
    EXPECT_FALSE(player.outcome(last)) << "it goes with the lobby";
}

TEST(OfferScreen, the_plain_one_goes_at_any_touch_and_acts_only_on_its_picture) {
    Customer player(withOnly({{"ids1", offerOf("cash", "shop")}}));
    const auto& folder = engine().files->documents;
    // The plain screen looks for the picture under the bare id, without language or picture name,
    // so a copy is put there.
    writeFile(folder / "ids1.png", *readFile(folder / "ids1_en_cash_pack_1.png"));
    for (const bool onPicture : {false, true}) {
        customAds().showScreen("design");
        EXPECT_FALSE(player.outcome(customAds().show("ids1"), 0s)) << "one at a time";
        // Both touches close the screen, or the second pass couldn't open it again. The touch
        // beside the picture must not lead to the shop.
        player.tap(onPicture ? screen().middle() : Point{50, 500});
        player.wait(500ms);
        EXPECT_EQ(player.sees("Cash Pack"), onPicture);
    }
}

TEST(OfferActions, a_granted_vip_is_told_to_the_lobby) {
    Customer player(withOnly(Record::object()));
    int heard = 0;
    topMenu().onVip([&] { ++heard; });
    // The grant is complete as soon as the call returns, and the listener has been told exactly
    // once.
    EXPECT_TRUE(inappMessaging().completePurchase(InappMessageHandler::Grant::vip, {}).ready());
    EXPECT_TRUE(::player().getVIP());
    EXPECT_EQ(heard, 1);
}

TEST(RemoteMessage, sells_only_after_the_player_has_agreed) {
    Customer player(withOnly(Record::object()));
    player.engine->phone->notifications->onInAppMessage({{"type", "purchase"}, {"extra", "k_boost_1"}});
    player.until("BUY");
    // The message alone must change nothing; the boost starts after BUY has been touched.
    EXPECT_FALSE(::player().getBoosterActive(1));
    player.tap("BUY");
    player.until("Purchase Complete");
    player.wait(6s);
    const auto light = art::mainmenu["daubalert"];
    EXPECT_TRUE(player.sees(light));
    player.tap("Continue");
    // Once Continue is touched the light goes out within a second and then comes back, while the
    // boost itself stays active.
    player.until([&] { return !player.sees(light); }, 1s);
    player.until([&] { return player.sees(light); }, 6s);
    EXPECT_TRUE(::player().getBoosterActive(1));
}

TEST(OfferScreen, what_can_be_owned_once_is_sold_once) {
    Customer player(withOnly(Record::object()));
    player.till().answer = LocalStore::buy;
    const auto ask = [&](const char* product) {
        player.engine->phone->notifications->onInAppMessage({{"type", "purchase"}, {"extra", product}});
    };
    const std::vector<std::string> products{"remove_ads", "unlock_8_cards", "card8_2", "vip_premium"};
    for (const auto& product : products) {
        SCOPED_TRACE(product);
        player.configure({{"ids", {{"max", 1}}}, {"ids1", offerOf(product.c_str(), "purchase")}});
        player.untilLoaded();
        player.wait(1s);
        // Two requests for a verdict are refused, so some of the five askings come while the
        // product is paid for but not yet confirmed.
        for (int failures = 0; failures < 2; ++failures)
            player.server().mishap("verifyPurchase", {.kind = server::Mishap::refuse, .refusal = {{"isError", true}}});
        for (int times = 0; times < 5; ++times) {
            ask(product.c_str());
            player.wait(2s);
            if (player.sees("Purchase Complete")) player.tap("Continue");
            // From the first payment on, the picture offer for the same product stays closed too,
            // even before the server has confirmed it.
            EXPECT_FALSE(player.outcome(customAds().show("ids1"), 0s));
        }
        EXPECT_EQ(player.account().own()["bought"][product], 1);
        // Nothing may be left waiting for confirmation, or the next product would start with an
        // old purchase.
        EXPECT_TRUE(connection().getPurchases().empty());
    }
    // Something that can be bought repeatedly still sells after all this, so the lock holds for
    // the single products and not for the till.
    ask("tokens1");
    player.until("Purchase Complete");
}

TEST(UltraCombo, shows_the_list_of_its_place_and_sells_what_it_shows) {
    Customer player(withOnly(Record::object()));
    // This place has no list, so the window is over before it opens. An unknown place gets the
    // list for the main menu instead.
    EXPECT_TRUE(player.open(CustomPopup::show({}, "card_selection")).ready());

    auto closed = player.open(CustomPopup::show({}, "elsewhere"));
    player.wait(300ms);
    EXPECT_THAT(logged("custom_popup", "screenName"), ElementsAre("return_to_mainMenuElse"));
    // The amount has to stand in the column of its kind, give or take two units.
    EXPECT_NEAR(player.where("x21").middle().x, player.all("Uncommon").front()->bounds().middle().x, 2);
    const Amounts before = ::player().getBalances();
    const Heard till(*player.engine, sounds::BUTTON_PURCHASE);
    player.tap("$14.99");
    player.until("BUY");
    EXPECT_GE(player.all("$14.99").size(), 2u) << "on the button and at the till";
    player.tap("BUY");
    player.until("Purchase Complete");
    player.wait(1s);
    player.tap("Continue");
    EXPECT_TRUE(player.agreesWithServer());
    // The difference is taken from balances read before the purchase, so it shows just what this
    // list has brought.
    EXPECT_EQ(::player().getBalances() - before, (Amounts{.cash = 2000, .powerUps = 63}));
    EXPECT_TRUE(::player().getBoosterActive(1));
    player.until([&] { return !logged("succes_custmAd").empty(); });
    player.wait(1s);
    EXPECT_EQ(till.times, 1);
    player.tap(Art("multipleOffers")["closeup"]);
    player.outcome(closed);

    ::player().setCustomAdsData(Record::parse(R"({"gameEnd": [3, {"name": "DA", "purIosId": "a_token_101",
        "include": {"DA": {"time": 2, "name": "Hrs"}, "AB": {"time": 5, "name": "Hrs"}}}]})"));
    player.open(CustomPopup::show({}, "game_end"));
    player.wait(300ms);
    // The boosts are placed in the window's own order: AB stands left of DA, although the list
    // names DA first.
    EXPECT_LT(player.where("5 Hrs").middle().x, player.where("2 Hrs").middle().x);
    player.tap("$8.99");
    player.wait(300ms);
    EXPECT_FALSE(player.sees("BUY")) << "it has no product for this phone";
}
