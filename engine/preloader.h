// Gets pictures ready before they are seen: helper threads decode them, then they go to the graphics card
// piece by piece. Whatever is drawn before its turn has come is fetched at that moment.
#pragma once
#include "engine/texture.h"

#include <array>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

class Preloader {
public:
    Preloader();
    void add(const std::shared_ptr<Texture>& texture);
    void frame(const Renderer& renderer);

private:
    void decode(std::stop_token stop);
    std::mutex guard;
    std::condition_variable_any more;
    std::deque<std::weak_ptr<Texture>> waiting;   // a picture that nobody wants any more is skipped
    std::deque<std::shared_ptr<Texture>> decoded; // only the game's thread may let go of a texture
    std::array<std::jthread, 2> helpers;          // last, so that they end first
};
