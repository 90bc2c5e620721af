// The gift in the lobby. It always looks the same; the offer that a tap on it shows changes every few seconds.
#pragma once
#include "base/task.h"
#include "engine/display.h"
#include "game/shell/config.h"

#include <string>

class IconAds {
public:
    ~IconAds() { ticking.cancel(); }
    void create(Group& parent, float x, float y); // in the place of the one before; without a record nothing shows
    void load(); // the remote values have come, perhaps after the lobby, or other ones than yesterday's
    void setVisibilty(bool visible) { group->visible = visible; }
    void destroy();

    const Record& get(); // {show, data: {o, p, u}, time}; null while there is none that is switched on

private:
    void tick();

    Record record;
    Ref<Group> group, gift;
    std::string current;
    Timer ticking; // goes on while the lobby is away
};

inline IconAds& iconAds() { return *config.classes.iconAds; }
