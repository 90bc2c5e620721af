/*
 * Finds fonts by name and keeps them open in the sizes asked for. Fonts loads a Face on first use,
 * and find() also keeps one that failed, so that the same name is neither searched nor reported
 * again. Each Face that loads holds its font of 128 pixels at sizes[0], which measuring and has()
 * rely on; at() adds others behind it.
 */
#include "engine/inside/fonts.h"

#include "base/log.h"

#include <algorithm>
#include <cmath>
#include <fcntl.h>
#include <sys/mman.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {
constexpr float MEASURED = 128; // pixels; widths of all sizes follow from this one
constexpr size_t SIZES = 24;    // of a face that are kept ready

std::string fallbackName(size_t index) { return index == 0 ? "default.ttf" : fmt::format("default-{}.ttf", index + 1); }

// A font has megabytes, of which a text needs a few letters: the system reads what is looked at. Null when there is no file.
std::shared_ptr<const std::string_view> mapped(const fs::path& file) {
    const int opened = open(file.c_str(), O_RDONLY | O_CLOEXEC);
    if (opened < 0) return nullptr;
    const auto size = static_cast<size_t>(lseek(opened, 0, SEEK_END)); // of this file, also when another takes its place now
    void* bytes = mmap(nullptr, size, PROT_READ, MAP_PRIVATE, opened, 0);
    // The mapping outlasts its descriptor and goes with the last owner. An empty file ends as null
    // too, as mmap refuses a length of 0.
    close(opened);
    if (bytes == MAP_FAILED) return nullptr;
    return {new std::string_view(static_cast<const char*>(bytes), size), [bytes](const std::string_view* content) {
                munmap(bytes, content->size());
                delete content;
            }};
}
} // namespace

Face::Face(const fs::path& file) : content(mapped(file)) {
    auto font = content ? open(MEASURED) : nullptr;
    if (!font) return;
    // Measures are shares of the font size: 116 pixels of 128 become about 0.91. SDL_ttf gives the
    // descent as negative, hence the sign.
    ascent = TTF_FontAscent(font.get()) / MEASURED;
    descent = -TTF_FontDescent(font.get()) / MEASURED;
    lineHeight = TTF_FontLineSkip(font.get()) / MEASURED;
    sizes.push_back({font, MEASURED, 0});
    const auto advance = [&](char32_t letter) {
        int pixels = 0;
        TTF_GlyphMetrics32(font.get(), letter, nullptr, nullptr, nullptr, nullptr, &pixels);
        return static_cast<float>(pixels);
    };
    // At 128 pixels a blank counts as narrow up to an advance of 23, a point up to 24.
    narrowBlank = advance(' ') < MEASURED * 0.18f;
    narrowPoint = advance('.') < MEASURED * 0.19f;
}

std::shared_ptr<TTF_Font> Face::open(float pixels) const {
    // A point at this many dots an inch: sizes may be fractions of a pixel.
    const auto dots = static_cast<unsigned>(std::lround(pixels * 72));
    // Nothing is copied here: the mapped content has to outlive every font opened from it.
    auto* source = SDL_RWFromConstMem(content->data(), static_cast<int>(content->size()));
    auto* font = source ? TTF_OpenFontDPIRW(source, 1, 1, dots, dots) : nullptr;
    if (!font) return nullptr;
    TTF_SetFontHinting(font, TTF_HINTING_NONE); // hints cost time at every new size, and our letters are large
    return {font, TTF_CloseFont};
}

bool Face::has(char32_t letter) const { return TTF_GlyphIsProvided32(sizes[0].font.get(), letter); }

// Sizes go in eighths, so 17.3 shares the font of 17.25. If a size can't be opened, the font of
// 128 pixels serves. The pointer is only lent: a later call with a new size may drop that font.
TTF_Font* Face::at(float pixels) {
    pixels = std::clamp(std::round(pixels * 8) / 8, 4.0f, 600.0f);
    for (auto& size : sizes)
        if (size.pixels == pixels) {
            size.used = ++uses;
            return size.font.get();
        }
    auto font = open(pixels);
    if (!font) return sizes[0].font.get();
    // Drops the size unused for longest, but never the first, which the face needs for measuring.
    if (sizes.size() > SIZES)
        sizes.erase(std::min_element(sizes.begin() + 1, sizes.end(), [](auto& a, auto& b) { return a.used < b.used; }));
    sizes.push_back({font, pixels, ++uses});
    return font.get();
}

// In font sizes: 320 pixels at 128 give 2.5.
float Face::width(const std::string& text) {
    int width = 0;
    TTF_SizeUTF8(sizes[0].font.get(), text.c_str(), &width, nullptr);
    return width / MEASURED;
}

Fonts::Fonts(fs::path packs) : folder(std::move(packs) / "data/fonts") { TTF_Init(); }

Fonts::~Fonts() {
    // Fonts have to be closed before SDL_ttf shuts down.
    faces.clear();
    TTF_Quit();
}

Face* Fonts::load(const fs::path& file) {
    auto& face = faces[file.filename().string()];
    if (!face) face = std::make_unique<Face>(file);
    return *face ? face.get() : nullptr;
}

// Folders in the name are ignored, and the name is tried as it is, then with each ending. An empty
// or unusable one gives the default font, which may itself be null.
Face* Fonts::find(const std::string& name) {
    const auto plain = fs::path(name).filename().string();
    if (plain.empty()) return fallback(0);
    if (const auto known = faces.find(plain); known != faces.end()) return *known->second ? known->second.get() : fallback(0);
    fs::path file = folder / plain;
    for (const char* ending : {"", ".ttf", ".otf"})
        if (const auto candidate = folder / (plain + ending); fs::is_regular_file(candidate)) {
            file = candidate;
            break;
        }
    auto face = std::make_unique<Face>(file);
    if (!*face) reportMissing("font", plain);
    auto& kept = faces[plain] = std::move(face);
    return *kept ? kept.get() : fallback(0);
}

Face* Fonts::fallback(size_t index) {
    const auto name = fallbackName(index);
    if (const auto known = faces.find(name); known != faces.end()) return *known->second ? known->second.get() : nullptr;
    const auto file = folder / name;
    // Further defaults are optional, so the end of their row isn't reported; only default.ttf has
    // to exist.
    if (index > 0 && !fs::exists(file)) return nullptr;
    auto* face = load(file);
    if (!face) reportMissing("font", name);
    return face;
}

// Goes through default.ttf, default-2.ttf and so on up to the first gap; fonts numbered after it
// are not reached. If none has the letter, the preferred face stays, which must not be null.
Face* Fonts::holding(char32_t letter, Face* preferred) {
    if (preferred->has(letter)) return preferred;
    for (size_t i = 0;; ++i) {
        auto* face = fallback(i);
        if (!face) return preferred;
        if (face->has(letter)) return face;
    }
}
