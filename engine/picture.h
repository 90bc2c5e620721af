// Pictures in memory, and sheets of named frames. Both share their pixels: the last user gives them back.
#pragma once
#include "base/geometry.h"

#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class Texture; // the pixels, known to the painter

// A picture file as a whole. Empty when the file is missing or broken.
struct Picture {
    std::shared_ptr<Texture> texture;
    float width = 0, height = 0;
    explicit operator bool() const { return texture != nullptr; }
};
Picture loadPicture(const std::filesystem::path& file); // PNG or JPEG, told apart by content; logs what fails

// A rectangle of a sheet. Empty when the sheet doesn't hold the name.
struct Frame {
    std::shared_ptr<Texture> texture;
    Box area;
    explicit operator bool() const { return texture != nullptr; }
};

// sheets/KEY.frames, with their names and places in sheets/KEY.tsv.
class Sheet {
public:
    static std::shared_ptr<Sheet> load(const std::filesystem::path& withoutEnding); // null when missing or broken

    Frame find(std::string_view name) const; // empty, and silent, when there is none
    bool has(std::string_view name) const { return frames.contains(name); }
    Frame frame(std::string_view name) const; // like find, but a missing name is logged
    std::vector<std::string> names() const;

private:
    std::string key;
    Point size;
    std::shared_ptr<Texture> texture;
    std::map<std::string, Box, std::less<>> frames;
};

// What all of them take on the graphics card.
int64_t textureBytes();
