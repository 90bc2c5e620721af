/*
 * Keeps the wheel button's caption up to date and decides what a tap opens. createDailySpinTimer
 * works out whether a countdown runs, at the start and whenever the player's timers change; tick
 * then renews the caption each second. The flag counting also decides in open between the golden
 * wheel and the free one.
 */
#include "game/daily/daily_spin.h"

#include "engine/engine.h"
#include "game/connection/online.h"
#include "game/daily/daily_reward.h"
#include "game/daily/daily_wheel.h"
#include "game/daily/flash_notice.h"
#include "game/kit/busy.h"
#include "game/shell/firebase.h"
#include "game/shell/regional.h"
#include "game/state/player.h"
#include "game/store/in_app_shopping_manager.h"

#include <cmath>

namespace {
int64_t secondsLeft() {
    // Rounded up, so 1.3 seconds left show as 2. Without a stored timer the result is far below
    // zero, and no countdown starts.
    const auto next = secondsFrom(field(player().getExtraData(), "daily_spin_timer"));
    return static_cast<int64_t>(std::ceil(next.value_or(0) - player().getUTCTime()));
}
} // namespace

DailySpin::DailySpin(std::function<void(const std::string&)> tell) : caption(std::move(tell)) {
    createDailySpinTimer();
    player().timersChanged.listen(scope, [this] { createDailySpinTimer(); });
    // A purchase granted late may be a golden spin whose prize is still owed.
    shopping().grantedLate.listen(scope, DailyWheel::settlePaidSpin);
    scope.every(1s, [this] {
        if (counting) tick();
    });
}

void DailySpin::createDailySpinTimer() {
    counting = secondsLeft() > 0;
    tick();
}

// It rests on 00:00:00 for two seconds, by when the server's clock is surely there too.
void DailySpin::tick() {
    if (secondsLeft() <= -2) counting = false;
    caption(counting ? clockTime(std::max<int64_t>(0, secondsLeft())) : "Daily Spin");
}

Async<bool> DailySpin::open(Ref<Group> host, Point icon) {
    // A second tap during the first is turned away here; opening is cleared only when the windows
    // are done.
    if (std::exchange(opening, true)) co_return false;
    std::optional<Busy> busy(std::in_place, *host, icon); // the network may take a moment to answer
    busy->sparesRing();
    const bool online = co_await isOnline();
    busy.reset();
    if (online) {
        logEvent("Daily_spin_btn_mainMenu", player().commonEventParams());
        player().setTutorial("dailyReward");
        if (counting) co_await DailyWheel::spinnerTab(host, DailyWheel::golden);
        else if (whole(player().getExtraData(), "daily_reward") != 0 || co_await DailyReward::rewardTab(host))
            co_await DailyWheel::spinnerTab(host, DailyWheel::basic);
    } else {
        flashNotice(host, noInternet, screen().middle().y, 1s);
    }
    opening = false;
    co_return online;
}
