// Font files, and which of them holds a letter.
#pragma once
#include <SDL_ttf.h>
#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <vector>

class Face {
public:
    explicit Face(const std::filesystem::path& file); // test it: a broken file makes an empty face
    explicit operator bool() const { return !sizes.empty(); }

    bool has(char32_t letter) const;
    TTF_Font* at(float pixels);           // ready to draw letters of this size
    float width(const std::string& text); // for a size of 1, as are these:
    float ascent = 0, descent = 0, lineHeight = 0;
    bool narrowBlank = false; // words would run together; each blank is set twice
    bool narrowPoint = false; // $4.99 would read $499; its point gets some air

private:
    struct Size {
        std::shared_ptr<TTF_Font> font;
        float pixels;
        uint64_t used;
    };
    std::shared_ptr<TTF_Font> open(float pixels) const;
    std::shared_ptr<const std::string_view> content;
    std::vector<Size> sizes; // the first one measures
    uint64_t uses = 0;
};

class Fonts {
public:
    explicit Fonts(std::filesystem::path packs);
    ~Fonts();

    // "data/fonts/NAME" or "NAME", with its ending or without. The default face when it is missing; null when that is, too.
    Face* find(const std::string& name);
    Face* holding(char32_t letter, Face* preferred); // the default faces hold what others lack

private:
    Face* load(const std::filesystem::path& file);
    Face* fallback(size_t index);
    const std::filesystem::path folder;
    std::map<std::string, std::unique_ptr<Face>> faces; // by the name that was asked for
};
