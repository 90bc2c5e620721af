// The window with its renderer, or a picture of the same size where nobody looks.
#pragma once
#include "engine/geometry.h"
#include "engine/screen.h"

#include <filesystem>
#include <memory>
#include <string>

struct SDL_Renderer;
struct SDL_Surface;
struct SDL_Texture;
struct SDL_Window;
using Renderer = std::shared_ptr<SDL_Renderer>; // textures watch it and end with it
using Surface = std::shared_ptr<SDL_Surface>;
Surface own(SDL_Surface* surface);

class Window {
public:
    struct Options {
        std::string title;
        int width, height; // in pixels
        bool hidden;       // draws all the same
    };
    explicit Window(Options options); // throws when there is no display to open it on
    Window(const Window&) = delete;
    Window& operator=(const Window&) = delete;

    Point size() const; // in pixels
    Box picture() const; // where the game shows, in pixels; once the window has taken another shape there are bars
    Transform scaling(const Screen& screen) const; // from the game's units to pixels
    Point fromMouse(int x, int y, const Screen& screen) const;

    void clear(); // before drawing
    void show();  // what was drawn
    Surface read() const; // the same, before it is shown

    const Renderer& renderer() const { return device->renderer; }

private:
    struct Device { // SDL's window, whose memory the graphics library shares
        explicit Device(const Options& options);
        ~Device();
        std::shared_ptr<SDL_Window> window;
        Renderer renderer;
    };
    std::shared_ptr<Device> device;
    std::shared_ptr<SDL_Texture> canvas; // stands in for the window when it is hidden
    Point startSize;
};
