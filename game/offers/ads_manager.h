// Offers that show at certain places of the game, such as "game_end". The remote configuration says which, when and how often.
#pragma once
#include "engine/task.h"
#include "game/shell/config.h"

#include <string>

class AdsManager { // UNBUILT
public:
    virtual ~AdsManager() = default;
    virtual Later<bool> show(const std::string& placement) {
        return atOnce(false);
    } // told once they have closed; false: there was none
};

inline AdsManager& offers() { return *config.classes.adsManager; }
