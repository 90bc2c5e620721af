// The profile window: statistics, styles of daubs, frames, the cities' buildings and achievements, each on a tab.
#pragma once
#include "game/kit/news_badge.h"
#include "game/profile/tab.h"

#include <array>

class ProfileTab : public Popup {
public:
    static Task show(Ref<Group> host);

private:
    ProfileTab(const Ref<Group>& host, Bookmarks& bookmarks);
    void addButton(size_t tab);
    void select(size_t tab);
    void activateButton(size_t tab);
    void update();

    struct Place {
        Ref<> inActiveButton, activeButton;
        NewsBadge badge;
        std::unique_ptr<Tab> content; // from its first selection on
    };
    Bookmarks& bookmarks;
    std::array<Place, 5> tabs; // from top to bottom
    size_t shown = 0;
};
