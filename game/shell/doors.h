// A room calls the rooms before it directly. The few calls the other way go through these doors, all of which start.cpp fills.
#pragma once
#include "base/task.h"
#include "engine/display.h"

#include <functional>
#include <string>

struct Doors {
    // Windows: each stands in its host for as long as it is awaited.
    std::function<Task(Ref<Group> host, std::string tab)> shop;
    std::function<Task(Ref<Group> host)> profile, dailyTournament;

    std::function<Later<>()> ad;                              // between two screens, if one is loaded
    std::function<Later<bool>(std::string placement)> offers; // false: there was none

    std::function<void(bool reloading)> loadingScene; // in place of the scene that shows, which may end the caller
};
