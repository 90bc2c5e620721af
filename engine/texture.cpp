#include "engine/texture.h"

#include "engine/blending.h"
#include "engine/log.h"

#include <SDL.h>
#include <SDL_image.h>
#include <cmath>

namespace {
constexpr auto FORMAT = SDL_PIXELFORMAT_RGBA32;

// The card's textures end with the renderer, whoever still holds them.
std::shared_ptr<SDL_Texture> kept(const Renderer& renderer, SDL_Texture* texture) {
    if (!texture) log("No texture: {}", SDL_GetError());
    return {texture, [home = std::weak_ptr(renderer)](SDL_Texture* t) {
                if (t && !home.expired()) SDL_DestroyTexture(t);
            }};
}

std::shared_ptr<SDL_Texture> upload(const Renderer& renderer, const Surface& pixels) {
    auto texture = kept(renderer, SDL_CreateTexture(renderer.get(), FORMAT, SDL_TEXTUREACCESS_STATIC, pixels->w, pixels->h));
    if (!texture) return nullptr;
    SDL_UpdateTexture(texture.get(), nullptr, pixels->pixels, pixels->pitch);
    SDL_SetTextureBlendMode(texture.get(), blending::over());
    return texture;
}

// Calls for every pixel: change(uint8_t* rgba).
template <class F> void eachPixel(const Surface& surface, F change) {
    for (int y = 0; y < surface->h; ++y) {
        auto* row = static_cast<uint8_t*>(surface->pixels) + y * surface->pitch;
        for (int x = 0; x < surface->w; ++x) change(row + x * 4);
    }
}

Surface read(const std::filesystem::path& file) {
    return file.empty() ? nullptr : premultiplied(own(IMG_Load(file.c_str())));
}

uint8_t brightness(const uint8_t* rgba) { return (rgba[0] * 77 + rgba[1] * 150 + rgba[2] * 29) >> 8; }
} // namespace

Surface premultiplied(const Surface& surface) {
    if (!surface) return nullptr;
    auto result = surface->format->format == FORMAT ? surface : own(SDL_ConvertSurfaceFormat(surface.get(), FORMAT, 0));
    if (!result) return nullptr;
    eachPixel(result, [](uint8_t* p) {
        const unsigned alpha = p[3];
        if (alpha == 255) return;
        for (int c = 0; c < 3; ++c) p[c] = (p[c] * alpha + 127) / 255;
    });
    return result;
}

std::shared_ptr<SDL_Texture> canvas(const Renderer& renderer, int width, int height) {
    auto texture = kept(renderer, SDL_CreateTexture(renderer.get(), FORMAT, SDL_TEXTUREACCESS_TARGET, width, height));
    if (texture) SDL_SetTextureBlendMode(texture.get(), blending::over());
    return texture;
}

Texture::Texture(std::filesystem::path file, Point size) : file(std::move(file)), extent(size) {}

Texture::Texture(Surface pixels) : pixels(std::move(pixels)) {
    if (this->pixels) extent = {static_cast<float>(this->pixels->w), static_cast<float>(this->pixels->h)};
}

void Texture::decode() {
    const std::lock_guard lock(decoding);
    if (!used && !pixels) pixels = read(file);
}

SDL_Texture* Texture::on(const Renderer& renderer) {
    if (isOn(renderer)) return onCard.get();
    home = renderer;
    greys.clear();
    asMask = nullptr;
    const std::lock_guard lock(decoding);
    used = true;
    if (!pixels) pixels = read(file);
    if (!pixels && !file.empty()) reportMissing("picture", file.string());
    onCard = pixels ? upload(renderer, pixels) : nullptr;
    if (!file.empty()) pixels = nullptr;
    return onCard.get();
}

Surface Texture::copy(const Renderer& renderer, const Box& area) {
    auto* source = on(renderer);
    const SDL_Rect from{static_cast<int>(area.left), static_cast<int>(area.top), static_cast<int>(area.width()),
                        static_cast<int>(area.height())};
    auto result = own(SDL_CreateRGBSurfaceWithFormat(0, from.w, from.h, 32, FORMAT));
    auto target = source ? canvas(renderer, from.w, from.h) : nullptr;
    if (!result || !target) return nullptr;
    auto* before = SDL_GetRenderTarget(renderer.get());
    SDL_SetRenderTarget(renderer.get(), target.get());
    SDL_SetTextureBlendMode(source, SDL_BLENDMODE_NONE);
    SDL_RenderCopy(renderer.get(), source, &from, nullptr);
    SDL_RenderReadPixels(renderer.get(), nullptr, FORMAT, result->pixels, result->pitch);
    SDL_SetTextureBlendMode(source, blending::over());
    SDL_SetRenderTarget(renderer.get(), before);
    return result;
}

const std::shared_ptr<Texture>& Texture::grey(const Renderer& renderer, const Box& area) {
    on(renderer);
    auto& known = greys[{area.left, area.top}];
    if (known && known->size() == Point{area.width(), area.height()}) return known;
    auto pixels = copy(renderer, area);
    if (pixels) eachPixel(pixels, [](uint8_t* p) { p[0] = p[1] = p[2] = brightness(p); });
    return known = std::make_shared<Texture>(pixels);
}

const std::shared_ptr<Texture>& Texture::mask(const Renderer& renderer) {
    on(renderer);
    if (asMask) return asMask;
    auto pixels = copy(renderer, {0, 0, extent.x, extent.y});
    auto bordered = pixels ? own(SDL_CreateRGBSurfaceWithFormat(0, pixels->w + 2, pixels->h + 2, 32, FORMAT)) : nullptr;
    if (bordered) {
        eachPixel(pixels, [](uint8_t* p) { p[0] = p[1] = p[2] = p[3] = brightness(p); });
        SDL_Rect inside{1, 1, pixels->w, pixels->h};
        SDL_SetSurfaceBlendMode(pixels.get(), SDL_BLENDMODE_NONE);
        SDL_BlitSurface(pixels.get(), nullptr, bordered.get(), &inside);
    }
    return asMask = std::make_shared<Texture>(bordered);
}
