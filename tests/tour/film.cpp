/*
 * Saves each frame the window delivers as a numbered JPEG and gathers those that differ into
 * contact sheets. The onlooker calls shoot() for a frame; shoot() puts a small numbered copy into
 * chosen, and develop() lays these out once a sheet is full. The destructor develops what is left.
 * The number on a small copy is that of its JPEG.
 */
#include "tests/tour/film.h"

#include "engine/inside.h"

#include <SDL_image.h>

namespace {
constexpr int COLUMNS = 7, ROWS = 7, WIDE = 224, HIGH = 126; // of a sheet

Surface paper(int width, int height) { return own(SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_RGB888)); }

// Enough for an eye to notice: a piece that turns, but no cloud on its way.
bool differ(const SDL_Surface& before, const SDL_Surface& now) {
    // Also keeps the loop below from reading past the smaller frame.
    if (before.w != now.w || before.h != now.h) return true;
    int different = 0;
    for (int y = 0; y < now.h; ++y) {
        const auto* a = static_cast<const uint8_t*>(before.pixels) + y * before.pitch;
        const auto* b = static_cast<const uint8_t*>(now.pixels) + y * now.pitch;
        // Expects three bytes a pixel and compares the first two: differences of 40 and 25 make 65
        // and count.
        for (int x = 0; x < now.w * 3; x += 3) different += std::abs(a[x] - b[x]) + std::abs(a[x + 1] - b[x + 1]) > 60;
    }
    // One pixel in 400: of 640 by 360, more than 576.
    return different > now.w * now.h / 400;
}

Surface numbered(SDL_Surface& frame, int number) {
    const float scale = std::min(static_cast<float>(WIDE) / frame.w, static_cast<float>(HIGH) / frame.h);
    const auto small = paper(frame.w * scale, frame.h * scale);
    // The linear stretch needs both surfaces in the same 32-bit format.
    SDL_SoftStretchLinear(own(SDL_ConvertSurface(&frame, small->format, 0)).get(), nullptr, small.get(), nullptr);
    auto* font = Engine::Inside::current()->fonts.find("RobotoCondensed-Bold")->at(16);
    const auto label = own(TTF_RenderUTF8_Shaded(font, std::to_string(number).c_str(), {255, 255, 0, 255}, {0, 0, 0, 255}));
    SDL_BlitSurface(label.get(), nullptr, small.get(), nullptr);
    return small;
}
} // namespace

Film::Film(const std::filesystem::path& folder, const Chapter& chapter)
    : Tour(folder), frames(folder / chapter.name / "frames"), sheets(folder / chapter.name) {
    // The frames lie inside this folder, so those of an earlier run go too.
    std::filesystem::remove_all(sheets);
    std::filesystem::create_directories(frames);
}

void Film::shoot() {
    const auto frame = Engine::Inside::current()->window.read();
    if (!frame) return;
    IMG_SaveJPG(frame.get(), (frames / fmt::format("{:05}.jpg", ++shot)).c_str(), 90);
    // Compared with the last chosen frame, not the previous one, so slow changes add up until they
    // count.
    if (last && !differ(*last, *frame)) return;
    last = frame;
    chosen.push_back(numbered(*frame, shot));
    if (chosen.size() == COLUMNS * ROWS) develop();
}

void Film::develop() {
    if (chosen.empty()) return;
    const auto sheet = paper(COLUMNS * WIDE, ROWS * HIGH);
    for (int place = 0; const auto& frame : chosen) {
        // Place 9 is column 2, row 1: x 448, y 126.
        SDL_Rect at{place % COLUMNS * WIDE, place / COLUMNS * HIGH, WIDE, HIGH};
        SDL_BlitSurface(frame.get(), nullptr, sheet.get(), &at);
        ++place;
    }
    IMG_SavePNG(sheet.get(), (sheets / fmt::format("{:03}.png", ++developed)).c_str());
    chosen.clear();
}
