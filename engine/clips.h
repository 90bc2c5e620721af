// Skeletal clips: parts that move together, each with a picture. art/clips/build.py tells how their files look.
//
//   auto gift = stage().make<Skeleton>("icons", SkeletonOptions{.scale = 0.8f});
//   gift->play("icon_gift", {.loop = true});
//   gift->advance(0.033f);      // once a frame
//
// Clips run on tracks: a part that several of them move follows the highest.
#pragma once
#include "base/clock.h"
#include "engine/display.h"

#include <array>
#include <functional>
#include <string_view>

struct SkeletonOptions {
    float scale = 1;            // at which it is read; the object's own scale comes on top
    std::string_view skin = {}; // another look, for those that have some
};

struct Playback {
    bool loop = false;
    int track = 0;
};

class Skeleton : public Object {
public:
    static constexpr int TRACKS = 3;

    Skeleton() = default;                                                   // without parts: every clip is missing
    explicit Skeleton(std::string_view name, SkeletonOptions options = {}); // a missing one is logged, and has no parts

    // Where another clip still stands on the track, the new one takes over within 0.2 seconds, else at once.
    // A missing clip is logged, shows nothing, and is over in the next advance().
    void play(std::string_view clip, Playback options = {});
    // While nothing plays: how the clip will begin. play() goes on from there.
    void show(std::string_view clip);
    void clear(int track); // its parts stay as they are until the next clip
    void clear();
    void advance(float seconds);

    // Called from advance() at the end of every pass of a clip, also of a loop. It may play on and remove the skeleton.
    std::function<void()> onComplete;

    bool has(std::string_view clip) const;
    Millis length(std::string_view clip) const;
    Box area(std::string_view clip) const; // that the clip fills, in the skeleton's own coordinates
    Box drawn() const;                     // what its parts cover right now

protected:
    void draw(Painter& painter) override;
    Box ownBox() const override; // the area of the clip that was started last
    void release() override;

private:
    struct Clip;
    struct Figure;
    struct Pose { // how a part stands, relative to its rest
        float x = 0, y = 0, turn = 0, wide = 1, high = 1, alpha = 0;
        int picture = -1;
    };
    struct Placed {
        Transform at;
        float alpha = 0;
    };
    struct Track {
        const Clip* clip = nullptr;
        float time = 0; // milliseconds
        bool loop = false, over = false;
    };
    void follow(const Track& track);
    void blend();
    void stand();
    template <class F> void eachPicture(F&& show) const;

    std::shared_ptr<const Figure> figure; // what the file says, shared by all skeletons of its name
    std::shared_ptr<Texture> pixels;
    const std::vector<int>* skin = nullptr; // the picture that shows in place of each
    std::array<Track, TRACKS> tracks;
    std::vector<Pose> poses, before; // of each part: now, and when the last clip was replaced
    std::vector<Placed> placed;
    float blending = 0; // milliseconds until the new clip has taken over
    float size = 1;
    Box covered;
};
