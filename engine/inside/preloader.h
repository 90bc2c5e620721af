// Gets pictures ready before they are seen: helper threads decode them, then they go to the graphics card
// piece by piece. Whatever is drawn before its turn has come is fetched at that moment, unless it is large.
#pragma once
#include "engine/inside/texture.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

class Preloader {
public:
    explicit Preloader(int helperCount = 2);
    void add(const std::shared_ptr<Texture>& texture);
    void frame(const Renderer& renderer); // after it has been drawn
    bool decodeNext();                    // a helper's work, on the caller's thread; false when nothing waits

private:
    void help(std::stop_token stop);
    std::vector<std::weak_ptr<Texture>> added; // wait for the frame's end: what it draws, it fetches sooner than a helper
    std::mutex guard;
    std::condition_variable_any more;
    std::deque<std::weak_ptr<Texture>> waiting;   // a picture that nobody wants any more is skipped
    std::deque<std::shared_ptr<Texture>> decoded; // only the game's thread may let go of a texture
    std::vector<std::jthread> helpers;            // last, so that they end first
};
