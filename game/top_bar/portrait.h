// Who the player is: the picture in its frame, the level with the way to the next one, and the badge of a VIP. The top bar and
// the side menu show it.
#pragma once
#include "engine/task.h"
#include "game/kit/progress_bar.h"

class Portrait {
public:
    struct Look {
        const Art& sheet;
        const char* tapped;                 // what events call a tap on the picture
        std::string_view back, mask, level; // what stands behind the picture, the picture's outline, the level's badge
        float frameWider;                   // than the back
        std::string_view experience, experienceBase, experienceMask;
        Point experienceAt; // from the middle of the picture
    };
    static const Look topBar, sideMenu;

    Portrait(Group& parent, Point at, const Look& look, std::function<void()> onTap);
    void update(); // shows what the player's state holds

    Ref<Group> view; // its origin is the middle of the picture

private:
    void wear(int avatar, int frame);
    const Look& look;
    const float size; // of the back
    Ref<Group> picture, frame;
    int shownAvatar = 0, shownFrame = 0;
    ProgressBarClass experience;
    Ref<Image> vip;
    Ref<Text> level;
    Scope scope;
};
