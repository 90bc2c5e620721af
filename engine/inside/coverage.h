// How much of each pixel a shape covers, 0 to 255. The letters of a text are drawn once, into this; their outline, shadow and
// edges all follow from it, which is many times faster than having the font draw each.
#pragma once
#include <cstdint>
#include <vector>

struct SDL_Surface;

class Coverage {
public:
    void clear(int width, int height);                     // keeps its memory
    void add(const SDL_Surface& shape, int left, int top); // of one byte a pixel
    void widen(const Coverage& shape, int radius);         // becomes that shape after a round pen has gone along its edge
    // In a colour (RGBA, times its alpha) over what a surface of the same size shows.
    void paint(SDL_Surface& paper, uint32_t color, int right, int down) const;

private:
    int width = 0, height = 0;
    std::vector<uint8_t> shares;
    std::vector<int16_t> reached; // by the pen
};
