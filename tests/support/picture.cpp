/*
 * Turns a function of the coordinates into a PNG file, and a PNG file back into colours that a
 * test can compare. Both ways use four bytes a pixel, in the order red, green, blue, alpha, while
 * colours outside are fractions from 0 to 1. A picture that can't be saved or loaded ends in an
 * exception with SDL's words.
 */
#include "tests/support/picture.h"

#include <SDL_image.h>
#include <cmath>
#include <cstdio>
#include <stdexcept>

void paintPicture(const std::filesystem::path& png, int width, int height, const Paint& paint) {
    std::shared_ptr<SDL_Surface> surface(SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_RGBA32),
                                         SDL_FreeSurface);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            const Color color = paint(x, y);
            auto* pixel = static_cast<uint8_t*>(surface->pixels) + y * surface->pitch + x * 4;
            // The fourth part makes each pixel opaque. Rounding turns 0.5 into 128, where cutting
            // off would give 127.
            for (float part : {color.r, color.g, color.b, 1.0f}) *pixel++ = std::lround(part * 255);
        }
    if (IMG_SavePNG(surface.get(), png.c_str())) throw std::runtime_error(SDL_GetError());
}

Pixels::Pixels(const std::filesystem::path& png) : surface(IMG_Load(png.c_str()), SDL_FreeSurface) {
    if (!surface) throw std::runtime_error(SDL_GetError());
    // A PNG may have a palette or no alpha; pixel() relies on four bytes.
    surface = {SDL_ConvertSurfaceFormat(surface.get(), SDL_PIXELFORMAT_RGBA32, 0), SDL_FreeSurface};
}

int Pixels::width() const { return surface->w; }
int Pixels::height() const { return surface->h; }

const uint8_t* Pixels::pixel(int x, int y) const {
    if (x < 0 || y < 0 || x >= width() || y >= height()) throw std::out_of_range("no such pixel");
    // Rows lie pitch bytes apart, which can be more than width * 4.
    return static_cast<const uint8_t*>(surface->pixels) + y * surface->pitch + x * 4;
}

Color Pixels::at(int x, int y) const {
    const auto* parts = pixel(x, y);
    return {parts[0] / 255.0f, parts[1] / 255.0f, parts[2] / 255.0f};
}

bool Pixels::isOpaque(int x, int y) const { return pixel(x, y)[3] > 127; }

bool Pixels::near(int x, int y, Color wanted) const {
    const Color seen = at(x, y);
    // The differences add up: one part may be off by 10 of 255 (0.039), but not by 11 (0.043).
    const bool same = std::abs(seen.r - wanted.r) + std::abs(seen.g - wanted.g) + std::abs(seen.b - wanted.b) < 0.04f;
    if (!same) std::printf("at %d, %d: %.2f %.2f %.2f\n", x, y, seen.r, seen.g, seen.b);
    return same;
}
