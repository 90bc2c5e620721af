#include "game/shell/system_event_handler.h"

#include "engine/engine.h"
#include "game/shell/config.h"
#include "game/shell/firebase.h"
#include "game/state/player.h"

SystemEventHandler::SystemEventHandler() {
    engine().onSuspend = [this] {
        logEvent("on_pause");
        onSuspend();
    };
    engine().onResume = [this] {
        logEvent("on_resume");
        onResume();
    };
}

SystemEventHandler::~SystemEventHandler() { engine().onSuspend = engine().onResume = nullptr; }

void SystemEventHandler::onSuspend() {
    remindOfDailyBonus();
    if (pause) guarded(pause);
    pause = nullptr; // also one that was installed while it ran
}

void SystemEventHandler::onResume() {
    if (auto action = resume) guarded(action); // it may install the next one
}

// At six in the evening, unless the free spin is still counting down by then.
void SystemEventHandler::remindOfDailyBonus() {
    if (!config.classes.setGetClass || !config.classes.firebase) return;
    const auto& details = player().getExtraData();
    if (!details.is_object()) return;
    constexpr double dayWithSlack = 86403;
    const double left = number(details, "daily_spin_timer") - engine().clock.utc();
    if (left > 0 && left <= dayWithSlack) return;
    config.classes.firebase->scheduleNotification("Pellory: Daily bonus ready!", "Come and collect your Daily Reward",
                                                  18, 0);
}
