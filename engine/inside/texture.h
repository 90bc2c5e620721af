// The pixels of a picture. They go to the graphics card when they are first drawn.
//
// Colours are multiplied by their alpha, so that edges stay clean when a picture is scaled or fades over another.
#pragma once
#include "engine/inside/window.h"

#include <atomic>
#include <functional>
#include <mutex>

class Texture : public std::enable_shared_from_this<Texture> {
public:
    using Source = std::function<bool(SDL_Surface&)>; // sets all pixels, on any thread; false when its file is broken
    Texture(std::string name, Point size, Source source);
    // Reads the file when it is needed. A photograph lets nothing shine through.
    Texture(const std::filesystem::path& file, Point size, bool photograph = false);
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;
    virtual ~Texture() = default;

    // What holds the pixels of an area, and where: a sheet keeps each of its frames apart. Null when nothing does.
    struct Part {
        Texture* texture = nullptr;
        Box area;
    };
    virtual Part part(const Box& area) { return {this, area}; }

    Point size() const { return extent; }
    SDL_Texture* on(const Renderer& renderer); // null when the file turns out to be broken

    // Ahead of that, so that no frame has to wait: the preloader gets it, if there is one. That decodes it on any thread, and
    // brings it to the card so many pixels at a time, which are taken off. True when done.
    void prepare();
    void decode();
    bool advance(const Renderer& renderer, int& budget);
    // A large picture file takes more time than a frame can spare. Nobody waits for that: it shows when the preloader has decoded
    // it.
    bool isSlow() const { return slow; }
    bool comesLater();

    bool isOpaque() const { return photograph && onCard && rowsLeft == 0; } // and all there

    // Without colours, and as a mask: white lets everything through, black nothing. A mask has an empty border of one pixel.
    // Made once.
    Texture& grey();
    Texture& mask();
    bool hasGrey() const { return inGrey != nullptr; }

private:
    void start(const Renderer& renderer);
    std::shared_ptr<Texture> variant(Point size, Source source) const;

    const std::string name;
    const Point extent;
    const Source source;
    Surface pixels; // only on their way to the card
    std::mutex decoding;
    std::atomic<bool> decoded = false; // or found broken
    bool prepared = false, slow = false, photograph = false;
    std::weak_ptr<SDL_Renderer> home;
    std::shared_ptr<SDL_Texture> onCard;
    int rowsLeft = 0; // that are not there yet
    std::shared_ptr<Texture> inGrey, asMask;
};

// All four parts of a pixel times share / 255, rounded: two at a time.
inline uint32_t dimmed(uint32_t pixel, uint32_t share) {
    const auto times = [&](uint32_t parts) {
        parts = parts * share + 0x800080;
        return (parts + (parts >> 8 & 0xff00ff)) >> 8 & 0xff00ff;
    };
    return times(pixel & 0xff00ff) | times(pixel >> 8 & 0xff00ff) << 8;
}

// Of all that is on the card (see textureBytes), and of all pixels that textures hold beside it.
int64_t pictureBytes();
// A texture that the card can draw on.
std::shared_ptr<SDL_Texture> canvas(const Renderer& renderer, int width, int height);
