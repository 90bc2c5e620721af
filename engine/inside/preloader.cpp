/*
 * Textures pass from added to waiting to decoded. The game's thread fills added and empties it
 * into waiting at a frame's end; helpers decode from there, and frame sends the results to the
 * renderer. The guard covers waiting and decoded but not added, so add and frame belong on one
 * thread.
 */
#include "engine/inside/preloader.h"

#include <SDL_image.h>

Preloader::Preloader(int helperCount) {
    IMG_Init(IMG_INIT_PNG | IMG_INIT_JPG); // not to be done by two threads at once
    for (int i = 0; i < helperCount; ++i) helpers.emplace_back([this](std::stop_token stop) { help(stop); });
}

void Preloader::add(const std::shared_ptr<Texture>& texture) { added.push_back(texture); }

void Preloader::help(std::stop_token stop) {
    const auto work = [&] {
        std::unique_lock lock(guard);
        return more.wait(lock, stop, [&] { return !waiting.empty(); });
    };
    while (work() && !stop.stop_requested()) decodeNext();
}

bool Preloader::decodeNext() {
    std::unique_lock lock(guard);
    if (waiting.empty()) return false;
    auto texture = waiting.front().lock();
    waiting.pop_front();
    if (!texture) return true;
    // Decoding runs without the lock, so other helpers and the frame can go on meanwhile.
    lock.unlock();
    texture->decode();
    lock.lock();
    decoded.push_back(std::move(texture));
    return true;
}

void Preloader::frame(const Renderer& renderer) {
    if (!added.empty()) {
        const std::lock_guard lock(guard);
        waiting.insert(waiting.end(), added.begin(), added.end());
        added.clear();
        more.notify_all();
    }
    constexpr int PIXELS = 1'000'000; // a frame can carry these beside its own work
    constexpr int EACH = 20'000;      // a new texture is as much work as these
    const auto next = [&] {
        const std::lock_guard lock(guard);
        return decoded.empty() ? nullptr : decoded.front();
    };
    // At most 1,000,000 / 20,000 = 50 textures a frame. An unfinished one stays in front for the
    // next frame.
    for (int budget = PIXELS; budget > 0; budget -= EACH) {
        const auto texture = next();
        if (!texture || !texture->advance(renderer, budget)) return;
        // Helpers only append, so the front is still the texture just finished.
        const std::lock_guard lock(guard);
        decoded.pop_front();
    }
}
