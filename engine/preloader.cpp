/*
 * Passes textures from a waiting queue through two helper threads to a decoded queue, which the
 * game empties by calling frame(). One lock guards both queues but isn't held during the slow
 * work.
 */
#include "engine/preloader.h"

#include <SDL_image.h>

Preloader::Preloader() {
    IMG_Init(IMG_INIT_PNG | IMG_INIT_JPG); // not to be done by two threads at once
    for (auto& helper : helpers) helper = std::jthread([this](std::stop_token stop) { decode(stop); });
}

void Preloader::add(const std::shared_ptr<Texture>& texture) {
    std::lock_guard lock(guard);
    waiting.push_back(texture);
    more.notify_one();
}

void Preloader::decode(std::stop_token stop) {
    std::unique_lock lock(guard);
    // After a stop request this still yields true while pictures wait, so the helpers finish the
    // queue before they end.
    while (more.wait(lock, stop, [&] { return !waiting.empty(); })) {
        auto texture = waiting.front().lock();
        waiting.pop_front();
        lock.unlock();
        if (texture) texture->decode();
        lock.lock();
        if (texture) decoded.push_back(std::move(texture));
    }
}

void Preloader::frame(const Renderer& renderer) {
    constexpr int PIXELS = 2'000'000; // a frame can carry these beside its own work
    std::shared_ptr<Texture> next;
    {
        const std::lock_guard lock(guard);
        if (decoded.empty()) return;
        // It stays at the front until advance() returns true; helpers append only at the back, so
        // the later pop takes this same texture.
        next = decoded.front();
    }
    if (!next->advance(renderer, PIXELS)) return;
    const std::lock_guard lock(guard);
    decoded.pop_front();
}
