// Who the player is: the picture in its frame, with the level and the badge of a VIP. The top bar and the side menu show it.
#pragma once
#include "game/kit/texture_manager.h"

#include "engine/display.h"

#include <functional>

class Portrait {
public:
    struct Look {
        const Art& sheet;
        std::string_view back, level, mask; // what stands behind the picture, the level's badge, and the picture's outline
        float frameWider;                   // than the back
    };
    static const Look topBar, sideMenu;

    Portrait() = default;
    Portrait(Group& parent, Point at, const Look& look, std::function<void()> onTap);
    void update(); // shows what the player's state holds

    Ref<Group> view; // its origin is the middle of the picture

private:
    const Look* look = nullptr;
    Ref<Group> picture, frame;
    Ref<Image> vip;
    Ref<Text> level;
    std::optional<int> shownAvatar, shownFrame;
};
