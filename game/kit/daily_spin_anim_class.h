// The player for skeletons that run several clips at a time or change them by hand: the wheels, the daily reward, flying
// rewards and Wexley. Its completion comes at once, at every end of every clip, also of loops.
//
//   auto wexley = std::make_shared<DailySpinAnimClass>();
//   wexley->createAnimation({.parent = view, .skeleton = "Character_animationfinal", .clip = "intro1", .loop = true});
//   wexley->playTut("intro2");
#pragma once
#include "game/kit/animation_class.h"

struct DelayedStart {
    bool start = false; // without it the clip waits for play()
    Millis delay = 0ms;
    float speed = 1;
};

class DailySpinAnimClass : public ClipPlayer {
public:
    void createAnimation(const ClipOptions& options, float speed = 1);           // on track 0
    void createAnimationWithDelay(const ClipOptions& options, DelayedStart how); // on track 1, always looping
    // At once. Its completion replaces the one before, also by none.
    void play(int track, const std::string& clip, Playing how = {});
    void playTut(std::string clip); // on track 0, looping; the completion stays
    void clear();

    Ref<Group> animationGroup;

private:
    bool create(const ClipOptions& options, float speed);
    float speed() const override { return factor; }
    void passed() override;
    void lost() override { clear(); }

    Completion completed;
    float factor = 1;
};
