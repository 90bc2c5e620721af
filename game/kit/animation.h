// The round's and the results' player: one skeleton, one clip at a time, which pauses on the last picture of a clip.
//
//   auto spinner = Animation::create({.skeleton = "progresscirlce", .parent = view, .x = 960, .y = 540});
//   spinner->playWithDelay("progress", 30ms, {.loop = true});
//   spinner->destroyInTime();   // in case that no answer comes
#pragma once
#include "base/task.h"
#include "game/kit/clip_player.h"

struct AnimationOptions {
    std::string_view skeleton;
    Ref<Group> parent = {}; // none: above everything
    float x = 0, y = 0;
    float scale = 1;
    std::string_view skin = {};
    bool dontClear = false; // clearAllAnimations() leaves it alone
    std::string atlasName = {};
    std::function<void(const std::string& atlasName)> onDestroy = {};
};

class Animation : public ClipPlayer {
public:
    static std::shared_ptr<Animation> create(AnimationOptions options); // shows nothing until it plays
    ~Animation() override;

    void play(std::string clip, Playing how = {});
    void playWithDelay(std::string clip, Millis delay, Playing how = {});
    Later<> playOnce(std::string clip, Millis delay = 0ms); // for stories: told at its end

    void show() { skeleton->visible = true; }
    void hide() { skeleton->visible = false; } // the clip stands still meanwhile
    void setXY(float x, float y) { skeleton->x = x, skeleton->y = y; }
    Ref<Skeleton> getGroup() const { return skeleton; } // harmless once destroyed

    void destroy(); // for good; no completion comes any more
    void destroyInTime(Millis delay = 10s, Completion afterwards = {});
    static void clearAllAnimations(); // of the whole game

    bool _pause = true;
    float count = 1;          // how fast the clip runs
    const float x = 0, y = 0; // where it was created

private:
    explicit Animation(const AnimationOptions& options);
    float speed() const override { return _pause || !skeleton->visible ? 0 : count; }
    void passed() override;
    void lost() override { destroy(); }

    bool _stop = false;
    bool _dontClear = false;
    std::string _atlasName;
    std::function<void(const std::string&)> _onDestroy;
    Playing playing;
};
