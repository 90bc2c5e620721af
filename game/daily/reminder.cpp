/*
 * Schedules the daily bonus notification for a given hour and minute, either at a fixed evening
 * time or at the present time of day.
 */
#include "game/daily/reminder.h"

#include "engine/engine.h"
#include "game/shell/config.h"
#include "game/shell/firebase.h"
#include "game/shell/translations.h"
#include "game/state/player.h"

namespace {
void remindAt(int hour, int minute) {
    config.classes.firebase->scheduleNotification(translated("{game}: Daily bonus ready!"),
                                                  translated("Come and collect your Daily Reward"), hour, minute);
}
} // namespace

// At six in the evening, unless the free spin is still counting down by then.
void remindOfDailyBonus() {
    const auto& details = player().getExtraData();
    if (!details.is_object()) return;
    constexpr double dayWithSlack = 86403;
    // With 7200 seconds left no reminder is set; zero, a negative rest, or 90000, which is more
    // than a day with its slack, counts as no countdown and goes on to schedule one.
    const double left = number(details, "daily_spin_timer") - player().getUTCTime();
    if (left > 0 && left <= dayWithSlack) return;
    remindAt(18, 0);
}

void remindAtThisTimeTomorrow() {
    const LocalTime now = engine().clock.local();
    remindAt(now.hour, now.minute);
}
