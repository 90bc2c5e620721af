// Small pictures that tests paint, and the pixels of those that the game has drawn.
#pragma once
#include "base/geometry.h"

#include <filesystem>
#include <functional>
#include <memory>

struct SDL_Surface;

using Paint = std::function<Color(int x, int y)>;
void paintPicture(const std::filesystem::path& png, int width, int height, const Paint& paint);

class Pixels {
public:
    explicit Pixels(const std::filesystem::path& png);
    Color at(int x, int y) const;
    bool near(int x, int y, Color wanted) const; // by eye
    bool isOpaque(int x, int y) const;           // rather than clear
    int width() const;
    int height() const;

private:
    const uint8_t* pixel(int x, int y) const; // red, green, blue and how opaque it is
    std::shared_ptr<SDL_Surface> surface;
};
