/*
 * Runs the fortune wheel from the offer to the collected prize. spinnerTab() repeats visit(), and
 * every visit builds a new wheel, waits for the player's wish in wanted, and gets the goods
 * through spin(), by purchase or as a free request. Only then does the wheel turn to the prize
 * that came with the reply. options.free holds for the first visit alone, and an embedded wheel
 * has just one.
 */
#include "game/daily/power_up_spinner.h"

#include "base/preferences.h"
#include "game/connection/online.h"
#include "game/daily/flash_notice.h"
#include "game/kit/busy.h"
#include "game/kit/by_language.h"
#include "game/shell/firebase.h"
#include "game/state/player.h"
#include "game/store/in_app_shopping_manager.h"
#include "game/store/price.h"
#include "game/top_bar/top_menu.h"

namespace {
constexpr const char* product = "premium_spin";
constexpr WheelLook look{"powerupspinner",   "spinnerbase",      "button_off",      "button_on",       "spinnercollection",
                         "fortunewheelidle", "fortunewheelspin", "FORTUNE_WHEEL_1", "FORTUNE_WHEEL_2", "FortuneWheeltext"};

// The common parameters go in last but one and replace a given value of the same key; spinnerCount
// replaces both.
void logSpinner(const std::string& event, Record parameters = Record::object()) {
    parameters.update(player().commonEventParams());
    parameters["spinnerCount"] = player().getPowerUpSpins();
    logEvent(event, parameters);
}

// Names without a picture of their own get the one of singleDaub. The result points to a literal,
// so it may be kept across waits.
std::string_view iconOf(const Prize& prize) {
    for (const std::string_view pictured :
         {"doubleDaub", "doubleXp", "doublePayOut", "instantWin", "superCharger", "wildDaub", "tripleDaubs"})
        if (prize.name == pictured) return pictured;
    return "singleDaub";
}
} // namespace

Async<bool> PowerUpSpinner::spinnerTab(Ref<Group> host, SpinnerOptions options) {
    PowerUpSpinner window(host, options);
    // visit() gives false only when the player closes the wheel. A spin that failed or whose prize
    // couldn't be read gives true, and the window goes on to the next visit.
    while (co_await window.visit()) {
        if (options.embedded) co_return true;
        window.options.free = false;
    }
    co_return false;
}

PowerUpSpinner::PowerUpSpinner(const Ref<Group>& host, SpinnerOptions wishes)
    : Popup({.x = wishes.embedded ? 200.f : 0,
             .y = wishes.embedded || wishes.tiers ? 65.f : 0,
             .veil = wishes.embedded ? 0 : veils::deep,
             .popIn = false,
             .parent = host,
             .sheets = {art::dailySpin}}),
      options(std::move(wishes)) {
    player().getIsPurchased(); // from now on the payers' numbers hold
    if (options.embedded || options.tiers) view->setScale(0.8f);
    if (!options.embedded)
        move(view->image(art::dailySpin["bg"], {.y = 30, .scale = 0.8f, .alpha = 0}), {.scale = 1, .alpha = 1, .time = 400ms});
    if (options.tiers) tiers.emplace(*layer);
}

Async<bool> PowerUpSpinner::visit() {
    logSpinner("powerUp_spinner_tab");
    PrizeWheel wheel(*view, look, [this] { wanted.set(true); });
    if (!options.embedded) wheel.addWexley();
    wheel.showPrice(options.free ? "FREE" : priceOf(product).value_or(""));
    wheel.title->child(1)->setScale(byLanguage({{"ru", 0.8f}}));
    const Point corner = options.embedded ? Point{230, -310} : Point{700, -310};
    const auto closeBtn = wheelCloseButton(*view, corner, [this] { wanted.set(false); });
    co_await wheel.enter();

    Goods goods;
    while (!goods) {
        // During a free spin the button stays hidden and disabled, as wheelCloseButton() made it.
        if (!options.free) fadeButton(closeBtn, true);
        // Needed on every round, since spin() switches the button off.
        wheel.spinBtn->setEnabled(true);
        // A fresh wish for each round; otherwise the press that was answered before would count
        // again.
        if (!co_await (wanted = {})) {
            close(); // with the wheel in it
            co_return false;
        }
        // Checked before spin(), so that no purchase starts offline. The player can then press
        // again.
        if (!co_await isOnline()) {
            flashNotice(layer, "No internet Connection", nearTheTop, 2500ms);
            continue;
        }
        fadeButton(closeBtn, false);
        goods = co_await spin(wheel);
        // After a failed purchase in the window the player may try again or close it. An embedded
        // or free wheel ends here instead.
        if (!goods && (options.embedded || options.free)) break;
    }
    closeBtn->remove();
    if (!goods) co_return true;

    player().saveTierValues();
    if (tiers) tiers->updateTiers();
    flashBoosts(field(goods.reply, "boostArr"));
    // Counted before the prize is read: if the prize makes no sense, only the show is skipped, not
    // the count.
    player().countPowerUpSpin();
    const auto prize = Prize::from(field(goods.reply, "rewards"));
    if (!prize) co_return true;
    logSpinner(options.free ? "SuccessFull_free_powerUp_Spin" : "SuccessFull_powerUp_Spin",
               {{"rewardName", prize->name}, {"rewardValue", prize->value}});
    // The steps must keep this order: reveal() makes the icon, the number and the button that
    // collect() uses.
    co_await wheel.turn(prize->id);
    co_await wheel.reveal(*prize, iconOf(*prize));
    if (player().getPS24Done()) wheel.collectAtOnce();
    co_await wheel.collect(goods.gain, layer);
    co_await wheel.leave();
    co_return true;
}

Async<Goods> PowerUpSpinner::spin(PrizeWheel& wheel) {
    options.onSpinStart();
    // Off until visit() starts another round, so that a second press can't order a second spin.
    wheel.spinBtn->setEnabled(false);
    // Lives until this coroutine ends, and so covers the whole wait for the shop or the server.
    const Busy busy(*wheel.view, {0, 0});
    if (!options.free)
        co_return co_await shopping().purchase({.purchaseId = product, .purchaseType = "spinner", .type = "power_spinner"});
    // The free spin's reply is stored on the player here; a purchase goes through the shop and
    // doesn't run this callback.
    co_return co_await connection().requestGoods("connector.entryHandler.powerUpSpinner",
                                                 {{"id", player().getPowerUpSpins()}, {"tierId", 1}}, [](const Record& reply) {
                                                     player().setPowerUpSpinnerRewards(reply);
                                                     player().setDailyChallengeCollect(true);
                                                 });
}

// One boost lights Daub Alert, whichever it was.
void PowerUpSpinner::flashBoosts(const Record& boosts) {
    if (!boosts.is_object()) return;
    topMenu().celebrateBoost("daub_alert", layer);
    // Either timer alone lights only Daub Alert; both together light Auto Daub too.
    if (boosts.contains("daubAlertTimer") && boosts.contains("autoDaubTimer")) topMenu().celebrateBoost("auto_daub", layer);
}
