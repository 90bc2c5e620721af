// What the game's three clip players share: a skeleton on the screen and a step on every frame that turns it.
//
// A player lives as long as its skeleton is shown, also when nobody holds it any more. It ends itself when the screen
// that it stands on is removed.
#pragma once
#include "base/timers.h"
#include "engine/clips.h"
#include "engine/frame_functions.h"

#include <functional>
#include <memory>
#include <string>

using Completion = std::function<void()>;

struct Playing {
    bool loop = false;
    Completion completed = {}; // when the clip has reached its end, by the rules of the player
};

class ClipPlayer : public std::enable_shared_from_this<ClipPlayer> {
public:
    virtual ~ClipPlayer() = default;

    Ref<Skeleton> skeleton; // screens move, fade, hide and mask it

protected:
    static constexpr Millis START{50}; // from a player's order until the clip moves; its first picture shows at once

    void place(Group& parent, std::string_view name, Point at, SkeletonOptions options);
    void start(Millis delay, std::string clip, Playback options); // takes the place of a start that still waits
    void stop();                                                  // the skeleton goes

    virtual float speed() const { return 1; } // 0: the clip stands still
    virtual void passed() = 0;                // a clip has come to its end
    virtual void lost() = 0;                  // somebody else removed the skeleton

    Timer starting;

private:
    bool step(Millis now);
    FrameFunctions::Id frame = 0;
    Millis last{0};
};
