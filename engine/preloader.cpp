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
    std::unique_lock lock(guard);
    while (!decoded.empty()) {
        const auto texture = std::move(decoded.front());
        decoded.pop_front();
        if (texture->isOn(renderer)) continue;
        lock.unlock();
        texture->on(renderer);
        return;
    }
}
