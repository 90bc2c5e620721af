/*
 * Brings pictures from files or memory to the graphics card and makes grey and mask versions of
 * them. decode() can read the pixels ahead; advance() starts the texture if needed and copies some
 * rows at each call, and on() copies all that are left. home remembers the renderer: with another
 * one, start() begins again. Pixels read from a file get their colours multiplied by alpha before
 * they go to the card.
 */
#include "engine/texture.h"

#include "engine/blending.h"
#include "engine/log.h"

#include <SDL.h>
#include <SDL_image.h>
#include <cmath>
#include <limits>

namespace {
constexpr auto FORMAT = SDL_PIXELFORMAT_RGBA32;

int64_t bytesOnCard = 0;

// The card's textures end with the renderer, whoever still holds them.
std::shared_ptr<SDL_Texture> kept(const Renderer& renderer, SDL_Texture* texture) {
    if (!texture) log("No texture: {}", SDL_GetError());
    int width = 0, height = 0;
    if (texture) SDL_QueryTexture(texture, nullptr, nullptr, &width, &height);
    const int64_t bytes = int64_t{4} * width * height;
    bytesOnCard += bytes;
    // The deleter holds the renderer weakly, so no texture keeps it alive. SDL destroys a
    // renderer's textures with it, so afterwards only the count of bytes is brought down.
    return {texture, [home = std::weak_ptr(renderer), bytes](SDL_Texture* t) {
                bytesOnCard -= bytes;
                if (t && !home.expired()) SDL_DestroyTexture(t);
            }};
}

// Rows of pixels, as the card will hold them.
void copyRows(SDL_Texture* texture, const Surface& pixels, int from, int count) {
    const SDL_Rect rows{0, from, pixels->w, std::min(count, pixels->h - from)};
    SDL_UpdateTexture(texture, &rows, static_cast<const uint8_t*>(pixels->pixels) + from * pixels->pitch, pixels->pitch);
}

// Calls for every pixel: change(uint8_t* rgba).
template <class F> void eachPixel(const Surface& surface, F change) {
    for (int y = 0; y < surface->h; ++y) {
        auto* row = static_cast<uint8_t*>(surface->pixels) + y * surface->pitch;
        for (int x = 0; x < surface->w; ++x) change(row + x * 4);
    }
}

Surface read(const std::filesystem::path& file) { return file.empty() ? nullptr : premultiplied(own(IMG_Load(file.c_str()))); }

// The weights add up to 256, so the shift divides by their sum and white stays 255.
uint8_t brightness(const uint8_t* rgba) { return (rgba[0] * 77 + rgba[1] * 150 + rgba[2] * 29) >> 8; }
} // namespace

int64_t textureBytes() { return bytesOnCard; }

Surface premultiplied(const Surface& surface) {
    if (!surface) return nullptr;
    // Pixels that have the format already are changed in place, so the caller's surface changes
    // too; a second call would darken them again.
    auto result = surface->format->format == FORMAT ? surface : own(SDL_ConvertSurfaceFormat(surface.get(), FORMAT, 0));
    if (!result) return nullptr;
    for (int y = 0; y < result->h; ++y) { // two colours of a pixel at a time, several pixels at once
        auto* row = reinterpret_cast<uint32_t*>(static_cast<uint8_t*>(result->pixels) + y * result->pitch);
        for (int x = 0; x < result->w; ++x) {
            const uint32_t pixel = row[x], alpha = pixel >> 24;
            const auto times = [&](uint32_t colors) { // times alpha / 255, rounded
                // Each product fits in 16 bits, so the two colours don't touch. For 200 at alpha
                // 128: 25600 + 128 = 25728, plus 100 is 25828, and a shift by 8 gives 100.
                colors = colors * alpha + 0x800080;
                return (colors + (colors >> 8 & 0xff00ff)) >> 8 & 0xff00ff;
            };
            row[x] = times(pixel & 0xff00ff) | times(pixel >> 8 & 0xff) << 8 | alpha << 24;
        }
    }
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
    // After start() has run, a late call finds used set and reads nothing, or it would load pixels
    // that are on the card already.
    if (!used && !pixels) pixels = read(file);
}

// Starts to bring the pixels to the card. The last ones may follow later, see advance().
void Texture::start(const Renderer& renderer) {
    home = renderer;
    greys.clear();
    asMask = nullptr;
    onCard = nullptr;
    const std::lock_guard lock(decoding);
    used = true;
    if (!pixels) pixels = read(file);
    if (!pixels && !file.empty()) reportMissing("picture", file.string());
    if (!pixels) return;
    onCard = kept(renderer, SDL_CreateTexture(renderer.get(), FORMAT, SDL_TEXTUREACCESS_STATIC, pixels->w, pixels->h));
    if (onCard) SDL_SetTextureBlendMode(onCard.get(), blending::over());
    rowsLeft = onCard ? pixels->h : 0;
}

bool Texture::advance(const Renderer& renderer, int count) {
    if (home.lock() != renderer) start(renderer);
    if (rowsLeft > 0) {
        // At least one row, so that it goes on even for a small count: 10000 pixels of a picture
        // 300 wide are 33 rows.
        const int rows = std::min(rowsLeft, std::max(1, count / pixels->w));
        copyRows(onCard.get(), pixels, pixels->h - rowsLeft, rows);
        rowsLeft -= rows;
    }
    // Pixels from a file are given up once they are on the card, as start() can read them again;
    // those without a file have no other source and stay.
    if (rowsLeft == 0 && !file.empty()) pixels = nullptr;
    return rowsLeft == 0;
}

SDL_Texture* Texture::on(const Renderer& renderer) {
    if (rowsLeft > 0 || home.lock() != renderer) advance(renderer, std::numeric_limits<int>::max());
    return onCard.get();
}

Surface Texture::copy(const Renderer& renderer, const Box& area) {
    auto* source = on(renderer);
    const SDL_Rect from{static_cast<int>(area.left), static_cast<int>(area.top), static_cast<int>(area.width()),
                        static_cast<int>(area.height())};
    auto result = own(SDL_CreateRGBSurfaceWithFormat(0, from.w, from.h, 32, FORMAT));
    auto target = source ? canvas(renderer, from.w, from.h) : nullptr;
    if (!result || !target) return nullptr;
    // SDL reads pixels back from the render target, so the area is drawn to a canvas first.
    // Without blending, colours and alpha arrive unchanged. Target and blend mode are put back for
    // whoever draws next.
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
    // Comes before the lookup: with a new renderer it runs start(), which clears greys and would
    // leave the reference below dangling.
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
        // Brightness goes into all four bytes, alpha included, so dark parts of the picture become
        // see-through.
        eachPixel(pixels, [](uint8_t* p) { p[0] = p[1] = p[2] = p[3] = brightness(p); });
        SDL_Rect inside{1, 1, pixels->w, pixels->h};
        // Blending would mix the pixels with the empty surface; this copies them as they are,
        // inside an empty border of one pixel.
        SDL_SetSurfaceBlendMode(pixels.get(), SDL_BLENDMODE_NONE);
        SDL_BlitSurface(pixels.get(), nullptr, bordered.get(), &inside);
    }
    return asMask = std::make_shared<Texture>(bordered);
}
