// Something that happens again and again, for all who want to hear of it. A listener goes with its scope.
//
//   resumed.listen(scope, [this] { restartCountdown(); });      somewhere else:  resumed.tell();
#pragma once
#include "base/task.h"

class Signal {
public:
    void listen(Scope& scope, std::function<void()> listener) {
        std::erase_if(listeners, [](const auto& known) { return known.expired(); });
        auto held = std::make_shared<std::function<void()>>(scope.guard(std::move(listener)));
        listeners.push_back(held);
        scope.onClose([held] {});
    }
    void tell() const {
        for (const auto& known : std::vector(listeners)) // a listener may bring or end others
            if (const auto listener = known.lock()) guarded(*listener);
    }

private:
    std::vector<std::weak_ptr<std::function<void()>>> listeners;
};
