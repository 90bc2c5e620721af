// The shop, and the smaller windows of the store.
#include "game/store/converter.h"
#include "game/store/manual_reward_popup.h"
#include "game/store/purchase_popup.h"
#include "game/store/vip.h"
#include "tests/store/shopper.h"
#include "tests/tour/tour.h"

namespace {
// The base constructor runs to its end before the wait, so the four seconds count from a player
// who is already set up with the given options.
struct Visitor : Shopper {
    explicit Visitor(PlayerOptions options = {}) : Shopper(std::move(options)) { wait(4s); } // the clouds part
};

// Tabs are opened by these fixed names and not by their captions, so the same loop serves a
// Russian or Japanese shop. The suffix keeps the picture names of different visitors apart: "cash"
// with "-es" becomes "shop-cash-es".
void everyTab(Tour& tour, Shopper& player, const std::string& suffix) {
    for (const std::string tab : {"token", "cash", "power", "boost"}) {
        player.open(tab);
        tour.picture(player, "shop-" + tab + suffix);
    }
}

// The scope that holds the window's task lives until this function returns, so the picture has to
// be taken in here. The task is handed over before the wait, which gives the window half a second
// to appear.
void show(Tour& tour, Player& player, const std::string& name, Task window) {
    Scope scope;
    scope.start(std::move(window));
    player.wait(500ms);
    tour.picture(player, name);
}
} // namespace

static Chapter shop(70, "shop", [](Tour& tour) {
    // The key is erased from this visitor's own server, through the callback in the options. The
    // later chapters build their visitors without it.
    Visitor player({.prepare = [](server::GameServer& server) { server.keyFile.erase("eventName"); }});
    everyTab(tour, player, "");
    player.open("token");
    player.tapPrice(2);
    player.until("Purchase Complete");
    player.wait(400ms);
    tour.picture(player, "purchase-complete");
    player.confirm();
    player.wait(1s);
    tour.picture(player, "tokens-count-up");
    player.tap("Cash");
    player.tapPrice(2);
    player.confirm();
    player.wait(1s);
    tour.picture(player, "cash-count-up");
    // With the second before the picture, four seconds lie between buying the cash and opening the
    // next tab.
    player.wait(3s);
    player.tap("Powerups");
    player.tapPrice(3);
    player.confirm();
    player.wait(300ms);
    tour.picture(player, "power-ups-fly");
    player.wait(1s);
    player.tap("Boost");
    tour.picture(player, "boost-runs");
});

static Chapter specialShop(71, "shop_special", [](Tour& tour) {
    Visitor player;
    player.remote("special_shop", "true");
    // These are kinds of goods, not names of tabs: the tab "power" has its free offer under
    // "powerup". They are left free before the tabs are opened, since the "-free" pictures are to
    // show them.
    for (const char* kind : {"token", "cash", "powerup", "daub_alert", "double_xp"}) player.leaveFree(kind);
    everyTab(tour, player, "-free");
    ::player().setVIP(true);
    // VIP and the claim come after the "-free" pictures, because both change what the shop shows.
    // The boost tab is then opened again for a picture of the new state.
    claimFreePurchase("free_daub_alert");
    player.open("boost");
    tour.picture(player, "shop-vip");
});

// The first two visitors stand in blocks of their own, so each is destroyed before the next one is
// built with another language and screen. The last one ends with the chapter.
static Chapter shopLanguages(72, "shop_languages", [](Tour& tour) {
    {
        Visitor player({.language = "ru", .width = 1440, .height = 1080});
        everyTab(tour, player, "-tablet-ru");
    }
    {
        Visitor player({.language = "es"});
        everyTab(tour, player, "-es");
        ::player().setManualReward({{"t", 100}, {"c", 500}, {"p", 5}});
        // The popup is given no amounts here. The reward has to be set in the player's state
        // beforehand, as the line above does.
        show(tour, player, "gift-es", ManualRewardPopup::show({}));
    }
    Visitor player({.language = "ja", .width = 2520, .height = 1080});
    everyTab(tour, player, "-long-phone-ja");
});

static Chapter goods(73, "goods", [](Tour& tour) {
    Visitor player;
    ::player().setManualReward({{"t", 100}, {"c", 500}, {"p", 5}});
    show(tour, player, "gift", ManualRewardPopup::show({}));
    show(tour, player, "bundle", PurchasePopup::show({}, {{"powerup", 100}}, "k_misc_2", {}));
    Record all{
        {"credits", 200}, {"cash", 13000}, {"powerup", 50}, {"potionsArr", {2, 0, 1, 0, 0}}, {"tmpPotionsArr", {2, 0, 1, 0, 0}}};
    // The record has no "bArr" until this loop: indexing creates it together with an entry for
    // each boost.
    for (const char* boost : {"daub_alert", "auto_daub"}) all["bArr"][boost]["maxTime"] = 3'600'000;
    show(tour, player, "with-potions", PurchasePopup::show({}, all, "", {}));
    show(tour, player, "converter", Converter::show({}));
});

static Chapter followed(80, "purchases-followed", [](Tour& tour) {
    for (const char* language : {"en", "ru"}) {
        Visitor player({.language = language});
        Record goods{{"credits", 128}, {"cash", 13000}, {"mainPowerUps", {5, 0, 0, 8}}, {"products", {"daily_tournament"}}};
        goods["bArr"] = {{"daub_alert", {{"maxTime", 35 * 60'000}}}, {"auto_bingo", {{"maxTime", 7'200'000}}}};
        show(tour, player, fmt::format("your-purchases-{}", language), PurchasePopup::showEarlier({}, goods));
        // Assigning replaces the whole record, so this picture has potions alone and the last one
        // the tournament alone. With an update, the credits and boosts of the first picture would
        // still be there.
        goods = {{"tmpPotionsArr", {5, 0, 10, 8, 0}}};
        show(tour, player, fmt::format("your-potions-{}", language), PurchasePopup::showEarlier({}, goods));
        goods = {{"products", {"daily_tournament"}}};
        show(tour, player, fmt::format("your-tournament-{}", language), PurchasePopup::showEarlier({}, goods));
    }
});

// The number decides the place in the tour, not the position in the source: 74 comes before the
// followed purchases with 80.
static Chapter vip(74, "vip", [](Tour& tour) {
    Visitor player({.platform = "ios"});
    show(tour, player, "vip-ios", VIPPopup::show({}));
    show(tour, player, "vip-bought", PurchasePopup::show({}, {{"success", true}}, "vip_premium", {}));
    // The remote value is a string, so the record is written out as text first. Its link is built
    // from this player's storage setting and must therefore be put together at run time.
    player.remote(
        "vip_icon",
        writeRecord({{"show", true}, {"name", "vip.png"}, {"link", player.settings.storage + "/popups/vip_click_android.png"}}));
    config.classes.vipIcon->load();
    // Loading is begun after the remote value is set, and the promotion is shown once the icon
    // itself reports that it can be.
    player.until([] { return config.classes.vipIcon->canShow(); });
    show(tour, player, "vip-promotion-ios", config.classes.vipIcon->show({}));
});
