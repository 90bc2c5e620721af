/*
 * Passes each event to the lasting services first, then to the current table, or keeps it after
 * handOver() until setListeners() brings the next one.
 */
#include "game/connection/callback_helper.h"

#include <utility>

void CallbackHelper::setListeners(Listeners next) {
    _listeners = std::make_shared<const Listeners>(std::move(next));
    keeping = false;
    // Goes through tell() again, so events are kept once more if a listener calls handOver()
    // meanwhile.
    for (auto& event : std::exchange(kept, {})) tell(std::move(event));
}

void CallbackHelper::clearListeners() {
    // After handOver() this does nothing, or the kept events would be lost.
    if (!keeping) setListeners({});
}

void CallbackHelper::handOver() {
    _listeners = std::make_shared<const Listeners>();
    keeping = true;
}

void CallbackHelper::dispatch(Event event) {
    for (size_t i = 0; i < services.size(); ++i) event(services[i]);
    tell(std::move(event));
}

void CallbackHelper::tell(Event event) {
    if (keeping) return kept.push_back(std::move(event));
    const auto listeners = _listeners;
    event(*listeners);
}
