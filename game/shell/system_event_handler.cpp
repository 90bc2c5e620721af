#include "game/shell/system_event_handler.h"

#include "engine/engine.h"
#include "game/shell/firebase.h"

SystemEventHandler::SystemEventHandler(std::function<void()> leaving) : leaving(std::move(leaving)) {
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
    guarded(leaving);
    if (atStore) return;
    if (const auto action = std::exchange(pause, nullptr)) guarded(action);
    pause = nullptr; // also one that was installed while it ran
}

void SystemEventHandler::onResume() {
    if (auto action = resume) guarded(action); // it may install the next one
    resumed.tell();
}
