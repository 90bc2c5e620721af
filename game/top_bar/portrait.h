// Who the player is: the picture in its frame, the level with the way to the next one, and the badge of a VIP. The top bar and
// the side menu show it.
#pragma once
#include "base/task.h"
#include "game/kit/progress_bar.h"

// The player's own picture in its frame, around the parent's origin. Each is swapped in place when the player wears another.
class UpdatePFF {
public:
    UpdatePFF(Group& parent, std::string_view maskPath, float pictureSize, float frameSize);
    void update(); // to what the player's state holds

    // What has to be fetched comes later; until then, and when it can't be had, the old one stays.
    void changeProfileFunction(int avatar);
    void updateFrameImages(int frame);
    static void updateFlagImages(const Ref<Image>& shown, int flag);

private:
    struct Worn {
        Ref<Image> image;
        int id = 0; // that shows or is on its way
    };
    void swap(Worn& worn, int id, const Later<Frame>& coming);
    Worn picture, ring;
    Scope scope;
};

std::string shownName();                           // a guest goes by the id
std::optional<ProgressUpdate> experienceInLevel(); // nothing when the profile doesn't tell
void whenProfileChanges(Scope& scope, std::function<void()> action);

class Portrait {
public:
    struct Look {
        const Art& sheet;
        const char* tapped;                 // what events call a tap on the picture
        bool tellsEveryPhase = false;       // of the touch; else its end alone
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
    std::optional<UpdatePFF> updatePFF;
    ProgressBarClass experience;
    Ref<Image> vip;
    Ref<Text> level;
};
