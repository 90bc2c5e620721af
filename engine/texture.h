// The pixels of a picture. They go to the graphics card when they are first drawn.
//
// Colours are multiplied by their alpha, so that edges stay clean when a picture is scaled or fades over another.
#pragma once
#include "engine/window.h"

#include <map>
#include <mutex>

class Texture {
public:
    Texture(std::filesystem::path file, Point size); // reads the file when it is needed
    explicit Texture(Surface pixels);
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;

    Point size() const { return extent; }
    SDL_Texture* on(const Renderer& renderer); // null when the file turns out to be broken

    // Ahead of that, so that no frame has to wait: on any thread, and then a number of pixels at a time. True when done.
    void decode();
    bool advance(const Renderer& renderer, int pixels);

    // A part of it without colours, and the whole of it as a mask: white lets everything through, black nothing.
    // A mask has an empty border of one pixel. Made once.
    const std::shared_ptr<Texture>& grey(const Renderer& renderer, const Box& area);
    const std::shared_ptr<Texture>& mask(const Renderer& renderer);

private:
    void start(const Renderer& renderer);
    Surface copy(const Renderer& renderer, const Box& area);

    const std::filesystem::path file; // empty: the pixels were made here, and stay
    Surface pixels;                   // from a file: only on their way to the card
    std::mutex decoding;
    bool used = false;
    Point extent;
    std::weak_ptr<SDL_Renderer> home;
    std::shared_ptr<SDL_Texture> onCard;
    int rowsLeft = 0;                                                  // that are not there yet
    std::map<std::pair<float, float>, std::shared_ptr<Texture>> greys; // by their top left corner
    std::shared_ptr<Texture> asMask;
};

// Colours times alpha: from this on. Pictures of any format become one that the card takes as it is.
Surface premultiplied(const Surface& surface);
// Of all that is on the card.
int64_t textureBytes();
// A texture that the card can draw on.
std::shared_ptr<SDL_Texture> canvas(const Renderer& renderer, int width, int height);
