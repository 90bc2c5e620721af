/*
 * Runs the prize wheels: the basic one, the doubled one that costs a video, and the golden one
 * that costs a purchase. spinnerTab keeps one window and lets visit show wheel after wheel, each
 * visit naming the next kind or ending the chain. Within a visit the server deals the prize first,
 * the player then earns the spin, the wheel turns to what was dealt, and only then is the prize
 * credited. Two records in the preferences outlast the window: doubledSpin for a video already
 * watched, and spinReward for a golden prize that may still be owed.
 */
#include "game/daily/daily_wheel.h"

#include "base/preferences.h"
#include "game/connection/online.h"
#include "game/daily/flash_notice.h"
#include "game/daily/reminder.h"
#include "game/daily/row.h"
#include "game/kit/busy.h"
#include "game/kit/fitted_text.h"
#include "game/offers/yodo1.h"
#include "game/shell/firebase.h"
#include "game/shell/translations.h"
#include "game/state/player.h"
#include "game/store/in_app_shopping_manager.h"
#include "game/store/price.h"
#include "game/top_bar/top_menu.h"
#include "rules/power_ups.h"

namespace {
constexpr const char *product = "daily_spin1", *updateCCB = "connector.entryHandler.updateCCB";
constexpr int vipsSecondSpin = 2; // of the day's codes

// Indexed by DailyWheel::Kind, as is spinEvents below, so the rows have to stay in the order of
// that enum: basic, doubled, golden.
constexpr WheelLook looks[]{
    {"basicspinner", "basicspinnerbase", "basicspinnerbutton_off", "basicspinnerbutton_on", "basicspinnercollection",
     "Basicspinnerarrowidle", "basicspinnerarrowspin", "Daily_Spin_1", "Daily_Spin_2"},
    {"spinner2", "spinnerbase2", "basicspinnerbutton_off", "basicspinnerbutton_on", "spinnercollection2", "Basicspinnerarrowidle",
     "basicspinnerarrowspin", "double_reward_1", "double_reward_2"},
    {"spinner", "spinnerbase", "button_off", "button_on", "spinnercollection", "goldenspinnerarrowidle", "goldenspinnerarrowspin",
     "Golden_Spin_1", "Golden_Spin_2"},
};
constexpr const char* spinEvents[]{"SuccessFull_Free_Spin", "SuccessFull_ads_Spin", "SuccessFull_Paid_Spin"};

Preferences& preferences() { return *engine().preferences; }

// A watched video doubles the prize that was dealt then, whatever keeps the wheel from bringing it at once.
constexpr auto doubledSpin = "doubledSpin";
// The whole record is compared, so a saved video counts only for a deal equal to the one it was
// watched for.
bool isDoubled(const Record& dealt) { return dealt.is_object() && preferences().get(doubledSpin) == dealt; }

int rewardClaimed() { return whole(player().getExtraData(), "daily_reward"); }

void logWith(const std::string& event, const Record& more = Record::object()) {
    Record parameters = player().commonEventParams();
    parameters.update(more);
    logEvent(event, parameters);
}

std::string_view iconOf(const Prize& prize) {
    for (const std::string_view pictured : {"cash", "singleDaub", "doublePayOut", "instantWin", "superCharger"})
        if (prize.name == pictured) return pictured;
    return "token";
}

Record creditBody(const Prize& prize) {
    Record body{{"dailyRewards", true}, {"isVIP", player().getVIP()}};
    const Balance balance = prize.balance();
    body[balance == Balance::tokens ? "creditsValue" : balance == Balance::cash ? "cashValue" : "powerUpValue"] = prize.value;
    const auto& kinds = player().getPowerUpList();
    // Power-ups are numbered from 1 by their place in the player's list: the first is sent as 1,
    // the third as 3.
    if (balance == Balance::powerUps) body["powerUpId"] = std::ranges::find(kinds, prize.name) - kinds.begin() + 1;
    return body;
}

// While a purchase is on its way the server may not know of the spin yet.
void paidSpinCredited(const Record&) {
    Record saved = preferences().get("spinReward");
    // While the shop is unsettled the owed mark stays, and settlePaidSpin asks again later;
    // otherwise only the mark is erased and the rest of the record is kept.
    if (!saved.is_object() || !shopping().isSettled()) return;
    saved.erase("owed");
    preferences().set("spinReward", saved);
}

// After the day's last free spin. Without the server's word on the next one, a new entry brings it.
void restartCountdown() {
    const auto store = [](const Record& reply) {
        player().setDailySpinTimer(field(field(reply, "extra_details"), "daily_spin_timer"));
        // Makes listeners such as DailySpin work out their countdown anew from the timer just
        // stored.
        player().timersChanged.tell();
    };
    connection()
        .request("connector.entryHandler.updateDailySpinTimer", {{"newTimer", std::floor(player().getUTCTime())}}, store)
        .then([](const std::optional<Record>& reply) {
            // Both silence and a refusal leave the device without the new timer, so it enters
            // again to fetch it.
            if (!reply || isFailure(*reply)) connection().enterAgain();
        });
    remindAtThisTimeTomorrow();
}

void dress(PrizeWheel& wheel, DailyWheel::Kind kind, bool watched) {
    wheel.addWexley();
    if (kind == DailyWheel::golden) {
        const auto price = priceOf(product).value_or("");
        wheel.showPrice(fmt::format(fmt::runtime(translated("for {price}")), fmt::arg("price", price)));
    }
    if (kind != DailyWheel::doubled) return;
    // The title's lines move 50 to the right to make room for the 2x at its left.
    for (size_t line = 0; line < wheel.title->count(); ++line) wheel.title->child(line)->x += 50;
    fitted(*wheel.title, "2x",
           {.x = -130, .size = 84, .color = rgb(0xFFE45C), .translate = false, .outline = ink::line, .outlineColor = ink::red});
    // With the video already watched the button keeps its plain look, without the picture that
    // announces one.
    if (watched) return;
    wheel.spinBtn->image(art::dailySpin["videoadicon"], {.y = -32, .scale = 0.9f});
    wheel.spinBtn->txt->setSize(40);
    wheel.spinBtn->txt->anchor = {0.5f, -0.05f};
}

Ref<Group> bottomBar(Group& parent, DailyWheel::Kind kind) {
    const auto bar = parent.group({.y = 456, .alpha = 0});
    const auto& language = config.classes.translations->newLang();
    const bool wordy = language == "de" || language == "it" || language == "ru";
    // The double wheel's sentence needs the broad plate only in these three languages; the golden
    // wheel has it in all of them.
    const bool wide = kind == DailyWheel::golden || (kind == DailyWheel::doubled && wordy);
    const auto plate = bar->image(art::dailySpin[wide ? "textbar2" : "textbar"]);
    const auto row = bar->group({.y = -3});
    const auto words = [&](std::string_view piece) { fitted(*row, piece, {.size = 48}); };
    if (kind == DailyWheel::basic) {
        words("WIN FREE DAILY REWARDS");
    } else if (kind == DailyWheel::doubled) {
        words("WATCH AN AD");
        row->image(art::dailySpin["videoadicon"]);
        words("TO GET DOUBLE THE REWARDS");
    } else {
        words("SPIN & WIN UPTO");
        row->image(art::dailySpin["token"], {.scale = 0.75f});
        row->image(art::dailySpin["500"]);
        words("BINGO TOKENS");
    }
    lineUp(*row, plate->width - 100);
    move(bar, {.alpha = 1, .time = 400ms});
    return bar;
}

Task bob(Ref<> button) {
    // The resting height is read once, before the first jump, so that repeated jumps don't let the
    // button drift. The loop has no end of its own.
    for (const float rest = button->y;;) {
        co_await move(button, {.y = rest - 30, .time = 200ms, .ease = Ease::out});
        co_await move(button, {.y = rest, .time = 500ms, .ease = Ease::outBounce});
    }
}
} // namespace

Task DailyWheel::spinnerTab(Ref<Group> host, Kind first, Occasion occasion) {
    DailyWheel window(host, occasion);
    // An empty answer from visit ends the chain; a kind opens the next wheel in the same window.
    for (std::optional next = first; next;) next = co_await window.visit(*next);
}

DailyWheel::DailyWheel(const Ref<Group>& parent, Occasion why)
    : Popup({.veil = 0.5f, .popIn = false, .parent = parent, .sheets = {art::dailySpin}}), host(parent), occasion(why),
      spinnerTabBase(view->image(art::dailySpin["bg"], {.y = 30, .scale = 0.8f, .alpha = 0})) {}

Async<std::optional<DailyWheel::Kind>> DailyWheel::visit(Kind kind) {
    logWith("daily_spinner_tab");
    auto prize = co_await deal(kind);
    if (!prize) co_return std::nullopt;
    // A video watched for this very deal on an earlier visit turns even a basic wheel into the
    // doubled one. The golden wheel is left out, as its prize is paid for.
    const bool watched = kind != golden && isDoubled(spinRewards);
    if (watched) kind = doubled;
    // Doubled once, here, so that the credit, the log and the reveal agree: a dealt 25 is 50 in
    // all three.
    if (kind == doubled) prize->value *= 2;

    move(spinnerTabBase, {.scale = 1, .alpha = 1, .time = 400ms, .ease = Ease::out});
    PrizeWheel wheel(*view, looks[kind], choose(Wish::spin));
    dress(wheel, kind, watched);
    // No panel where there is nothing to switch to: on the golden wheel, after a watched video,
    // and on a VIP's second spin, where after() turns the wish for a doubled wheel into basic.
    const auto offer = kind == golden || watched || after(doubled) != doubled ? nullptr : upgradePanel(wheel, kind);
    // After a watched video the bar takes the basic words, as there is no advertisement left to
    // ask for.
    const auto bar = bottomBar(*view, watched ? basic : kind);
    const auto closeBtn = wheelCloseButton(*view, {700, -310}, choose(Wish::close));
    const auto leave = [&]() -> Task {
        closeBtn->remove();
        move(bar, {.alpha = 0, .time = 400ms, .delay = 600ms});
        co_await wheel.leave();
        bar->remove();
    };
    co_await wheel.enter();

    // Each round is one press. Losing the line, a refused payment or a video not seen through
    // leads back to the top, where the buttons are enabled again.
    for (bool earned = false; !earned;) {
        fadeButton(closeBtn, true);
        wheel.spinBtn->setEnabled(true);
        const Wish chosen = co_await (wish = {});
        if (chosen == Wish::close) {
            close(); // with the wheel in it
            co_return std::nullopt;
        }
        wheel.spinBtn->setEnabled(false);
        if (chosen == Wish::toggle) {
            logWith("btn_upgrade_spin", kind == doubled ? Record{{"ads", true}} : Record::object());
            co_await wait(200ms);
            co_await leave();
            // Switching ends this visit, and the next one asks the server for a deal of its own,
            // so the prize held here is neither turned to nor credited.
            co_return after(kind == basic ? doubled : basic);
        }
        if (!co_await isOnline()) {
            flashNotice(layer, noInternet, nearTheTop, 2500ms);
            continue;
        }
        fadeButton(closeBtn, false);
        if (kind == golden) {
            const auto payment = co_await pay(wheel);
            // Nobody knows yet whether the payment went through, so the spinReward record stays
            // marked as owed and the window ends instead of offering a second payment.
            if (payment == Goods::unanswered) { // the prize comes with the next connection
                co_await tellWhyItFailed(host);
                co_return std::nullopt;
            }
            earned = payment == Goods::granted;
        } else {
            // The basic spin is free. For the doubled one isDoubled is asked before the video: if
            // the video was watched but the line was then lost, the next press goes straight on to
            // the spin.
            earned = kind == basic || isDoubled(spinRewards) || co_await watchVideo();
        }
    }

    if (offer) co_await wheel.slidePanel(false);
    offer->remove();
    // The prize was settled by the deal, so the turn only has to end on its id; the credit is
    // asked for once the wheel has stopped.
    co_await wheel.turn(prize->id);
    Goods goods;
    {
        Busy busy(*wheel.view, {0, 0});
        busy.sparesRing();
        goods = co_await credit(kind, *prize);
    }
    if (!goods) {
        co_await tellWhyItFailed(host);
        co_return std::nullopt;
    }
    logWith(spinEvents[kind], {{"rewardName", prize->name}, {"rewardValue", prize->value}});
    co_await wheel.reveal(*prize, iconOf(*prize));
    co_await wheel.collect(goods.gain, layer);
    co_await leave();
    // Asked after the credit has renewed rewardClaimed: normally the golden wheel comes next, but
    // a VIP whose count now stands at 2 gets another basic one first.
    co_return after(golden);
}

DailyWheel::Kind DailyWheel::after(Kind wanted) const {
    // Holds only for the daily occasion. A VIP with the count at 2 gets basic whatever was wanted;
    // in all other cases the wish is granted.
    return player().getVIP() && rewardClaimed() == vipsSecondSpin && occasion == daily ? basic : wanted;
}

Async<std::optional<Prize>> DailyWheel::deal(Kind kind) {
    const auto loadingText = fitted(*view, "Loading...", {.size = 60, .outline = ink::line, .alpha = 0});
    move(loadingText, {.alpha = 1, .time = 100ms, .delay = 300ms}); // an answer is mostly quicker
    std::optional<Record> reply;
    if (co_await isOnline()) {
        // A golden prize still owed is asked for before new rewards are dealt.
        settlePaidSpin();
        reply = co_await connection().request("connector.entryHandler.dailySpinner", {{"dailyRewards", true}});
    }
    // One answer carries both deals, rewards2 for the golden wheel and rewards1 for the other two.
    // Offline the record is empty, so no prize comes of it and the reason is shown for a second.
    spinRewards = field(reply.value_or(Record()), kind == golden ? "rewards2" : "rewards1");
    auto prize = Prize::from(spinRewards, kind == golden ? "credits" : "");
    if (!prize) {
        loadingText->set(translated(whyItFailed()));
        loadingText->alpha = 1;
        co_await wait(1s);
    }
    loadingText->remove();
    co_return prize;
}

// Beside the wheel: the way to the double wheel, and back.
Ref<Group> DailyWheel::upgradePanel(PrizeWheel& wheel, Kind kind) {
    const bool up = kind == basic;
    wheel.startWithPanel();
    const auto offer = wheel.panel->group({.y = -6, .scale = 0.92f});
    offer->image(art::dailySpin["upgradebase"]);
    fitted(*offer, up ? "Upgrade to get" : "Click to return to", {.y = -140, .size = 34, .color = ink::blue, .maxWidth = 236});
    fitted(*offer, up ? "2X rewards" : "normal Spin",
           {.y = -92, .size = 46, .color = rgb(0xFFE45C), .maxWidth = 236, .outline = ink::line, .outlineColor = ink::blue});
    offer->image(art::dailySpin[up ? "upgradeprogressbase" : "upgradeprogressfill"], {.y = 108});
    offer->image(art::dailySpin["upgradeprogressfill"], {.y = 140});
    const auto button =
        pressable(*offer, art::dailySpin[up ? "upgrade" : "downgrade"], {0, up ? 28.f : 14}, choose(Wish::toggle));
    // Started in the button's own scope, because bob never returns by itself and has to end with
    // the button.
    if (up) button->scope().start(bob(button));
    return offer;
}

Async<bool> DailyWheel::watchVideo() {
    std::optional<Busy> busy(std::in_place, *layer);
    co_await wait(200ms);
    logWith("reward_ad_call");
    const Later<Video> over;
    // The callback keeps its own copy of the deal and touches nothing of the window, so the double
    // prize is remembered even if the window has gone by the time the video ends.
    ads().showRewardVideo().then([over, dealt = spinRewards](Video video) {
        if (video == Video::rewarded) preferences().set(doubledSpin, dealt);
        over.set(video);
    });
    const Video video = co_await over;
    // After a rewarded video the busy sign stays on during the check of the line; in the other
    // cases it goes before the notice about missing advertisements.
    if (video != Video::rewarded) busy.reset();
    if (video == Video::notReady) {
        logWith("no_reward_ad");
        co_await ads().createNoAdsPopup();
    }
    if (video != Video::rewarded) co_return false;
    logWith("watch_reward_ad");
    const bool online = co_await isOnlineWithin(2s);
    if (!online) flashNotice(layer, noInternet, nearTheTop, 2500ms);
    // False after a rewarded video only means that the line is down: doubledSpin is already saved,
    // and the next press won't ask for the video again.
    co_return online;
}

// From here on the device remembers that a prize may be owed, whatever becomes of the game.
Async<Goods::Outcome> DailyWheel::pay(PrizeWheel& wheel) {
    const Busy busy(*wheel.view, {0, 0});
    const Record before = preferences().get("spinReward");
    Record owed = spinRewards;
    owed["owed"] = true;
    // Written before the purchase starts, so that a game closed in the middle still finds the owed
    // prize at its next start.
    preferences().set("spinReward", owed);
    const Goods goods = co_await shopping().purchase({.purchaseId = product, .purchaseType = "spinner", .type = "token_spinner"});
    // Only a refusal puts back the former record, which may itself hold an owed prize. After a
    // grant or silence the mark stays until paidSpinCredited removes it.
    if (goods.outcome == Goods::refused) preferences().set("spinReward", before);
    co_return goods.outcome;
}

Async<Goods> DailyWheel::credit(Kind kind, Prize prize) {
    // The free prizes have no such record to fall back on, so they wait up to 10 seconds for the
    // line.
    if (!co_await isOnlineWithin(kind == golden ? 0s : 10s)) co_return Goods{}; // the golden one's comes with the next connection
    Record body = creditBody(prize);
    // The day's spin sends the present count along; a spin earned by the challenge sends none and
    // marks the challenge as collected before the answer arrives.
    if (occasion == daily) body["rewardClaimed"] = rewardClaimed();
    else player().setDailyChallengeCollect(true);
    if (kind == golden) {
        body["paid"] = true;
        co_return co_await connection().requestGoods(updateCCB, body, paidSpinCredited);
    }
    // An owed golden prize in the same record must not be overwritten by a free one, or
    // settlePaidSpin could no longer ask for it.
    if (!flag(preferences().get("spinReward"), "owed")) {
        spinRewards["timer"] = std::floor(player().getUTCTime());
        preferences().set("spinReward", spinRewards);
    }
    co_return co_await connection().requestGoods(updateCCB, body, [daysOwn = occasion == daily](const Record& reply) {
        // The video is used up once its prize has been answered; otherwise an equal deal would be
        // doubled again.
        preferences().set(doubledSpin, nullptr);
        player().setRewardClaimed(field(reply, "rewardClaimed"));
        // Judged by the count the reply has just set. Without VIP the first spin ends the day's
        // free ones; a VIP's countdown starts when the count is back at 0, so at 2 the second spin
        // is still open. Spins from the challenge leave the countdown alone.
        if (daysOwn && (!player().getVIP() || rewardClaimed() == 0)) restartCountdown();
    });
}

// Asks again for a golden prize from the saved record alone, so it needs no window and can run at
// any time. Without a readable prize or the owed mark it does nothing. The body is built as in
// credit, and paidSpinCredited clears the mark on the same terms.
void DailyWheel::settlePaidSpin() {
    const Record saved = preferences().get("spinReward");
    const auto prize = Prize::from(saved, "credits");
    if (!prize || !flag(saved, "owed")) return;
    Record body = creditBody(*prize);
    body["paid"] = true;
    connection().settleGoods(updateCCB, body, paidSpinCredited).then([](Goods goods) {
        // During a game the gain isn't played into the top bar; the request itself has been made
        // all the same.
        if (goods.gain && !player().getInGame()) topMenu().rewardCollection(goods.gain);
    });
}
