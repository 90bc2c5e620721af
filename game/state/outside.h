// What the player's state needs from the rest of the game. Tests put their own in place.
#pragma once
#include "base/clock.h"
#include "base/preferences.h"
#include "base/random.h"
#include "base/timers.h"
#include "engine/screen.h"

#include <filesystem>
#include <functional>
#include <string>

struct Outside {
    const Clock& clock;
    Timers& timers;
    Preferences& preferences;
    Random& random;
    std::filesystem::path temporary = {}; // the folder of downloaded pictures
    Screen screen = {};
    bool ios = false;

    std::function<void(const std::string& event, const Record& parameters)> logEvent = [](auto&&...) {};

    // Asks the game server; the reply may never come.
    using Reply = std::function<void(const Record&)>;
    std::function<void(const std::string& route, const Record& body, Reply reply)> request = [](auto&&...) {};

    // From the public asset storage into the temporary folder.
    std::function<void(const std::string& path, const std::string& name)> download = [](auto&&...) {};

    // A profile has arrived: the avatars of an older numbering get their new ids.
    std::function<void(Record& profile)> migrateAvatars = [](auto&&...) {};
};
