// The window with its renderer, or a picture of the same size where nobody looks.
#pragma once
#include "base/geometry.h"
#include "engine/screen.h"

#include <filesystem>
#include <memory>
#include <optional>
#include <string>

struct SDL_Renderer;
struct SDL_Surface;
struct SDL_Texture;
struct SDL_Window;
using Renderer = std::shared_ptr<SDL_Renderer>; // textures watch it and end with it
using Surface = std::shared_ptr<SDL_Surface>;
Surface own(SDL_Surface* surface);

// Opens when it is first drawn on: opening takes a while, in which pictures can be decoded.
class Window {
public:
    struct Options {
        std::string title;
        int width, height;               // in pixels; less when the display is smaller
        bool hidden;                     // draws all the same
        std::filesystem::path icon = {}; // a picture for the desktop's lists of windows
        bool fullScreen = false;         // then the picture has the display's shape, as far as a phone's can be
    };
    explicit Window(Options options); // throws when there is no display, as do the first drawings
    Window(const Window&) = delete;
    Window& operator=(const Window&) = delete;

    void fullScreen(bool on);
    void toggleFullScreen() { fullScreen(!options.fullScreen); }
    void restoreFullScreen() { fullScreen(options.fullScreen); } // which a system may have ended meanwhile

    Point size() const;  // in pixels
    Box picture() const; // where the game shows, in pixels; once the window has taken another shape there are bars
    Transform scaling(const Screen& screen) const; // from the game's units to pixels
    Point fromMouse(int x, int y, const Screen& screen) const;

    const Renderer& renderer();
    void clear(SDL_Texture* instead = nullptr); // before drawing, here or on a canvas
    void show();                                // what was drawn
    Surface read();                             // the same, before it is shown

private:
    struct Library { // SDL's part for windows
        explicit Library(bool hidden);
        ~Library();
    };
    struct Device {
        explicit Device(const Options& options);
        Library library;
        std::shared_ptr<SDL_Window> window;
        Renderer renderer;
    };
    Options options;
    bool maximised = false; // before it filled the screen
    std::optional<Library> library;
    std::shared_ptr<Device> device;
    std::shared_ptr<SDL_Texture> canvas; // stands in for the window when it is hidden
};
