// The lobby's player: a skeleton in a group of its own, which also runs on while it is hidden. Each create operation is
// made for one kind of use.
//
//   auto chest = std::make_shared<AnimationClass>();
//   chest->cityBuildTreasureAnimation({.parent = view, .skeleton = "giftbox", .clip = "reward_boxin",
//                                      .completed = [=] { chest->changeAnimation("reward_boxidle", {.loop = true}); }});
//   ...
//   chest->clear();
//
// Completions that have begun to wait when the player is cleared still come: guard them with the screen's scope.
#pragma once
#include "game/kit/clip_player.h"

#include <optional>

struct ClipOptions {
    Ref<Group> parent;
    float x = 0, y = 0;
    std::string skeleton, clip;
    float scale = 1;
    std::string skin = {};
    bool loop = false;
    Completion completed = {};
};

class AnimationClass : public ClipPlayer {
public:
    // The completion comes 300 ms after the end of a clip that was created without loop. With repeat the clip plays again
    // 3 s after each end. The clip "progress" lays a blocker over the whole screen until clear().
    void createAnimation(const ClipOptions& options, bool repeat = false);
    // The completion comes at once.
    void cityBuildTreasureAnimation(const ClipOptions& options);
    // The completion comes 300 ms after the end of a clip that the last changeAnimation() started without loop.
    void createAnimationEventGame(const ClipOptions& options);
    // A city arrow, "arrowleft" or "arrowright": a touch offers the neighbour of the active city, if there is one.
    // `swiped` hears of the touch first, and takes the end of one that was a swipe.
    void createAnimationArrowBtn(const ClipOptions& options, std::function<void(int city)> listener, TouchListener swiped = {});
    // Created again it shows up at its new place and plays anew. Speed is a factor.
    void createAnimation1(const ClipOptions& options, float speed = 1);
    // The treasure on the main menu, with a listener for touches.
    void createTreasureAnimation(const ClipOptions& options, Completion listener = {});
    // The curtain of clouds before the main menu, above everything. The first time it holds, closed, and completes after
    // 1.5 s; playSecondANimation opens it. Created again it closes, completes at once and waits to be opened.
    void createCloudAnimation(const ClipOptions& options, bool hold = false);
    void playSecondANimation(Completion opening); // told when the clouds begin to part

    void changeAnimation(std::string clip, Playing how = {}); // the old clip's completion is dropped
    void invisibleGroupSkelton();                             // a restartable clip stops at the end of its pass
    void visibleGroupSkelton() { animationGroup->visible = true; }
    void startGroupSkelton(std::optional<Point> at = {}); // shows it in front and loops the clip it was created with
    void clear();

    Ref<Group> animationGroup;

private:
    enum class Kind { plain, treasure, event, restartable, clouds };
    bool create(Kind kind, const ClipOptions& options);
    void restart(const ClipOptions& options);
    void completeAfter(Millis delay);
    void touchArea(Point middle, float width, float height, Completion released, TouchListener swiped = {});
    float speed() const override { return kind == Kind::clouds ? (firstTimeFlag == true ? 3 : 1) : factor; }
    void passed() override;
    void lost() override { clear(); }

    Kind kind = Kind::plain;
    std::string animationName;
    Completion callback;
    bool loop = false;           // as it was created
    std::optional<bool> repeat1; // the loop flag of the last changeAnimation
    bool animationStopFlag = false;
    float factor = 1;
    bool delayflag = false; // the clip repeats
    Timer animTIMER;
    Ref<Shape> backGroundAnimation, rect;
    std::optional<bool> firstTimeFlag; // of the clouds: closing or closed, opening, open
    bool dontPlaySecndFlag = false;    // they stay closed until playSecondANimation
};
