// The player's state on a device of its own, whose clock, disk, events and requests are in the test's hands.
#pragma once
#include "game/state/player.h"
#include "tests/support/quiet_engine.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

inline namespace fixtures { // the phone has a Store too
class Store : public testing::Test {
protected:
    Store() {
        clock.setZone(0);
        clock.setUtc(QuietEngine::morning);
        start();
    }

    void start() { // the game, once more on the same device
        state.reset();
        preferences.emplace(folder.path / "preferences");
        state.emplace(Outside{
            .clock = clock,
            .timers = timers,
            .preferences = *preferences,
            .random = random,
            .temporary = folder.path,
            .logEvent = [this](auto& name, auto& parameters) { events.push_back({name, parameters}); },
            .request = [this](auto& route, auto& body, auto answer) { requests.push_back({route, body, answer}); },
            .download = [this](auto& path, auto& name) { downloads.push_back(path + " as " + name); },
            .migrateAvatars =
                [this](Record& profile) {
                    if (migration) migration(profile);
                },
        });
    }
    SetGetClass& player() { return *state; }

    void pass(Millis time) {
        for (; time > 0ms; time -= 500ms) {
            clock.advance(std::min(time, Millis(500)));
            timers.run();
        }
    }
    void sleep(Millis time) { clock.advance(0ms, time); } // the phone, with the game in the background

    std::vector<std::string> eventNames() { // since the last question
        std::vector<std::string> names;
        for (const auto& [name, parameters] : std::exchange(events, {})) names.push_back(name);
        return names;
    }

    struct Event {
        std::string name;
        Record parameters;
    };
    struct Request {
        std::string route;
        Record body;
        Outside::Reply answer;
    };
    std::vector<Event> events;
    std::vector<Request> requests;
    std::vector<std::string> downloads;
    std::function<void(Record&)> migration;

    TemporaryFolder folder;
    Random random{1};
    Clock clock;
    Timers timers{clock};
    std::optional<Preferences> preferences;
    std::optional<SetGetClass> state;
};
} // namespace fixtures
