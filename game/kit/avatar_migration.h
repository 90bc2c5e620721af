// The avatars 2 to 31 of earlier versions live on as 32 to 61, since their old numbers name the cities' avatars now. Each
// installation renumbers what the player owns once, and keeps the new numbers.
#pragma once
#include "base/preferences.h"
#include "engine/engine.h"
#include "game/shell/config.h"

#include <vector>

class AvatarMigration {
public:
    static AvatarMigration& getInstance() { return *config.classes.avatarMigration; }
    static void setAvatarShown() { engine().preferences->set("avatarMigratePopupShown", true); } // its notice is dealt with

    void migrate(const Record& unlockedAvatars);
    void updateOldAvatars(int id); // one that was chosen on another device
    bool isMigrated() const;
    std::vector<int> getAvatars() const; // in the order in which they came
};
