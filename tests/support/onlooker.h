// While an onlooker lives, the games that players start go as they do in a window: frames are drawn, and pictures are made ready
// ahead. The helper threads' work is done between the frames, so what a frame needs at once it has to do all by itself.
#pragma once
#include <functional>

struct OnlookerOptions {
    int drawEvery = 1;   // frames
    double helping = 33; // milliseconds that the helpers get after each frame
    int shrink = 1;      // 3: the games' windows are a third as wide and high
    // After each frame, with the milliseconds of work since the one before: touches count, the game server doesn't.
    std::function<void(double)> onFrame;
};

class Onlooker {
public:
    explicit Onlooker(OnlookerOptions options);
    ~Onlooker();
    Onlooker(const Onlooker&) = delete;
    static void join(); // the running engine, if there is an onlooker
    static int shrink();

private:
    void endFrame();
    const OnlookerOptions options;
    int frames = 0;
    double begun = 0, serving = 0; // of this frame
    double helped = 0;             // beyond the helpers' time so far
};
