// Requests that wait for their reply, by the number that the reply will carry.
#pragma once
#include "base/record.h"

#include <array>
#include <functional>
#include <optional>
#include <utility>

// Called once: with the reply, or with nothing when none can come any more.
using Answer = std::function<void(std::optional<Record>)>;

class CallbackHandler {
public:
    // Numbers go from 1 to 126 and start again, across all connections of a run. A request that still waits for the
    // number's last use is lost.
    uint32_t add(Answer answer) {
        const uint32_t id = last = last % most + 1;
        const auto lost = std::exchange(waiting[id], std::move(answer));
        if (lost) lost(std::nullopt); // which may ask again at once
        return id;
    }
    void answerWith(uint32_t id, std::optional<Record> reply) {
        if (id > most) return;
        if (auto answer = std::exchange(waiting[id], nullptr)) answer(std::move(reply));
    }
    void clear() {
        for (auto& answer : std::exchange(waiting, {}))
            if (answer) answer(std::nullopt);
    }

private:
    static constexpr uint32_t most = 126;
    std::array<Answer, most + 1> waiting;
    uint32_t last = 0;
};
