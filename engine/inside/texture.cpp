/*
 * Brings pictures from their source to textures on the graphics card. decode() may fill the pixels
 * ahead, on another thread; otherwise start() fills them itself and copies them at once. Pixels
 * decoded ahead are copied by advance() in portions, and on() finishes what is left when the
 * picture must be drawn. The lock guards only the filling of the pixels, so the upload has to stay
 * on one thread. Grey and mask versions are further textures that wrap the same source.
 */
#include "engine/inside/texture.h"

#include "base/log.h"
#include "engine/inside.h"
#include "engine/inside/blending.h"
#include "engine/picture.h"

#include <SDL.h>
#include <SDL_image.h>
#include <limits>

namespace {
constexpr auto FORMAT = SDL_PIXELFORMAT_RGBA32;

// Not atomic, unlike bytesBeside: decode() gets memory on other threads, while textures must come
// and go on one.
int64_t bytesOnCard = 0;
std::atomic<int64_t> bytesBeside = 0;

// The card's textures end with the renderer, whoever still holds them.
std::shared_ptr<SDL_Texture> kept(const Renderer& renderer, SDL_Texture* texture) {
    if (!texture) log("No texture: {}", SDL_GetError());
    int width = 0, height = 0;
    if (texture) SDL_QueryTexture(texture, nullptr, nullptr, &width, &height);
    const int64_t bytes = int64_t{4} * width * height;
    bytesOnCard += bytes;
    // Runs even for a null texture, whose bytes are 0. SDL destroys a renderer's textures along
    // with it, so destroying one after that would free it twice.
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

size_t pixelCount(Point size) { return static_cast<size_t>(size.x) * static_cast<size_t>(size.y); }

// Its pixels are not set.
Surface surfaceOn(const std::shared_ptr<uint32_t[]>& memory, Point size) {
    const int width = static_cast<int>(size.x), height = static_cast<int>(size.y);
    auto* surface = SDL_CreateRGBSurfaceWithFormatFrom(memory.get(), width, height, 32, width * 4, FORMAT);
    // SDL neither copies nor frees these pixels, so the deleter's capture keeps the memory alive
    // as long as the surface.
    return surface ? Surface(surface, [memory](SDL_Surface* s) { SDL_FreeSurface(s); }) : nullptr;
}

std::shared_ptr<uint32_t[]> counted(size_t pixels) {
    const auto bytes = static_cast<int64_t>(4 * pixels);
    bytesBeside += bytes;
    return {new uint32_t[pixels], [bytes](const uint32_t* memory) {
                bytesBeside -= bytes;
                delete[] memory;
            }};
}

Surface newSurface(Point size) { return surfaceOn(counted(pixelCount(size)), size); }

// For pixels that go on to the card at once. It is always the same memory: getting new one takes longer than filling it.
Surface passingSurface(Point size) {
    constexpr size_t ROOM = 2'100'000; // a picture that fills the screen
    // Two such surfaces would overwrite each other: one must be on the card before the next is
    // filled. 1920 by 1080 is 2,073,600 pixels and still fits.
    static const auto memory = counted(ROOM);
    return pixelCount(size) <= ROOM ? surfaceOn(memory, size) : newSurface(size);
}

Surface filled(const Texture::Source& source, Surface surface) { return surface && source(*surface) ? surface : nullptr; }

uint32_t* row(SDL_Surface& surface, int y) {
    return reinterpret_cast<uint32_t*>(static_cast<uint8_t*>(surface.pixels) + y * surface.pitch);
}

void changeEachPixel(SDL_Surface& surface, auto change) {
    for (int y = 0; y < surface.h; ++y) std::transform(row(surface, y), row(surface, y) + surface.w, row(surface, y), change);
}

bool readPicture(const std::filesystem::path& file, SDL_Surface& into) {
    auto from = own(IMG_Load(file.c_str()));
    const bool opaque = from && from->format->BytesPerPixel == 3 && !SDL_HasColorKey(from.get());
    if (from && !opaque && from->format->format != FORMAT) from = own(SDL_ConvertSurfaceFormat(from.get(), FORMAT, 0));
    if (!from || from->w != into.w || from->h != into.h) return false;
    if (SDL_ConvertPixels(into.w, into.h, from->format->format, from->pixels, from->pitch, FORMAT, into.pixels, into.pitch))
        return false;
    // Alpha is set to 255 first, so that multiplying by itself leaves it as it was: red 200 with
    // alpha 128 becomes red 100, alpha still 128.
    if (!opaque) changeEachPixel(into, [](uint32_t pixel) { return dimmed(pixel | 0xff000000, pixel >> 24); });
    return true;
}

// The weights add up to 256, so white stays 255, and pure red gives 255 * 77 >> 8 = 76.
uint32_t brightness(uint32_t pixel) { return ((pixel & 0xff) * 77 + (pixel >> 8 & 0xff) * 150 + (pixel >> 16 & 0xff) * 29) >> 8; }
} // namespace

int64_t textureBytes() { return bytesOnCard; }
int64_t pictureBytes() { return bytesOnCard + bytesBeside; }

std::shared_ptr<SDL_Texture> canvas(const Renderer& renderer, int width, int height) {
    auto texture = kept(renderer, SDL_CreateTexture(renderer.get(), FORMAT, SDL_TEXTUREACCESS_TARGET, width, height));
    if (texture) SDL_SetTextureBlendMode(texture.get(), blending::over());
    return texture;
}

Texture::Texture(std::string name, Point size, Source source) : name(std::move(name)), extent(size), source(std::move(source)) {}

Texture::Texture(const std::filesystem::path& file, Point size, bool photograph)
    : Texture(file.string(), size, [file](SDL_Surface& into) { return readPicture(file, into); }) {
    slow = pixelCount(size) > 250'000;
    this->photograph = photograph;
}

void Texture::prepare() {
    auto* parts = Engine::Inside::current();
    // The order counts: prepared is set only when a preloader is there, so a call without one can
    // be repeated later.
    if (parts && parts->preloader && !onCard && !std::exchange(prepared, true)) parts->preloader->add(shared_from_this());
}

bool Texture::comesLater() {
    if (!slow || decoded) return false;
    prepare();
    return prepared && Engine::Inside::current()->preloader;
}

void Texture::decode() {
    // If start() holds the lock first, it sets decoded and nothing is filled here; if it comes
    // second, it waits and finds the pixels.
    const std::lock_guard lock(decoding);
    if (!decoded) pixels = filled(source, newSurface(extent));
    decoded = true;
}

// Starts to bring the pixels to the card. Those that were decoded ahead may follow later, see advance().
void Texture::start(const Renderer& renderer) {
    // This is also the way to another renderer: pixels still waiting are used again from the first
    // row, otherwise the source is asked anew.
    home = renderer;
    onCard = nullptr;
    const std::lock_guard lock(decoding);
    decoded = true;
    const bool passing = !pixels;
    if (passing) pixels = filled(source, passingSurface(extent));
    if (!pixels && !name.empty()) reportMissing("picture", name);
    if (!pixels) return;
    onCard = kept(renderer, SDL_CreateTexture(renderer.get(), FORMAT, SDL_TEXTUREACCESS_STATIC, pixels->w, pixels->h));
    if (onCard) SDL_SetTextureBlendMode(onCard.get(), blending::over());
    if (onCard && passing) copyRows(onCard.get(), pixels, 0, pixels->h);
    rowsLeft = onCard && !passing ? pixels->h : 0;
}

bool Texture::advance(const Renderer& renderer, int& budget) {
    if (home.lock() != renderer) start(renderer);
    if (rowsLeft > 0) {
        // At least one row goes even when the budget is used up, so it can turn negative. With
        // 100,000 left and 1,024 per row, 97 rows go and 99,328 are taken off.
        const int rows = std::min(rowsLeft, std::max(1, budget / pixels->w));
        copyRows(onCard.get(), pixels, pixels->h - rowsLeft, rows);
        rowsLeft -= rows;
        budget -= rows * pixels->w;
    }
    // Done without the lock: start() has set decoded, so decode() doesn't touch the pixels any
    // more.
    if (rowsLeft == 0) pixels = nullptr;
    return rowsLeft == 0;
}

SDL_Texture* Texture::on(const Renderer& renderer) {
    if (int all = std::numeric_limits<int>::max(); rowsLeft > 0 || home.lock() != renderer) advance(renderer, all);
    return onCard.get();
}

std::shared_ptr<Texture> Texture::variant(Point size, Source other) const {
    auto made = std::make_shared<Texture>(name, size, std::move(other));
    made->slow = slow;
    return made;
}

Texture& Texture::grey() {
    if (!inGrey)
        inGrey = variant(extent, [source = source](SDL_Surface& into) {
            if (!source(into)) return false;
            changeEachPixel(into, [](uint32_t pixel) { return (pixel & 0xff000000) | brightness(pixel) * 0x010101; });
            return true;
        });
    return *inGrey;
}

Texture& Texture::mask() {
    if (!asMask)
        asMask = variant(extent + Point{2, 2}, [source = source](SDL_Surface& into) {
            SDL_FillRect(&into, nullptr, 0);
            // A view into the same memory, one pixel in from the left and top and with the same
            // pitch, so the source writes inside the border: 100 by 50 pixels sit in 102 by 52.
            const auto inner =
                own(SDL_CreateRGBSurfaceWithFormatFrom(row(into, 1) + 1, into.w - 2, into.h - 2, 32, into.pitch, FORMAT));
            if (!inner || !source(*inner)) return false;
            // Alpha gets the brightness too, so white becomes 0xffffffff and black 0.
            changeEachPixel(*inner, [](uint32_t pixel) { return brightness(pixel) * 0x01010101; });
            return true;
        });
    return *asMask;
}
