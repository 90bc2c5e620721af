/*
 * Opens SDL's window and renderer at the first drawing or, for a hidden window, a canvas on a
 * device that hidden windows share. A frame goes clear(), drawing, perhaps read(), then show().
 * Until the device is open, sizes come from the options, which the constructor has fitted to the
 * display. scaling() places the game's units inside picture(), and fromMouse() goes back through
 * the same transform.
 */
#include "engine/inside/window.h"

#include "base/log.h"
#include "engine/inside/texture.h"

#include <SDL.h>
#include <SDL_image.h>
#include <cmath>
#include <stdexcept>

Surface own(SDL_Surface* surface) {
    return surface ? Surface(surface, [](SDL_Surface* s) { SDL_FreeSurface(s); }) : nullptr;
}

Window::Library::Library(bool hidden) {
    // The hints come before video starts and a renderer is made, which is when SDL reads them.
    // Override priority beats a driver chosen in the environment.
    if (hidden) SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
    SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengl,opengles2"); // masks need a blend mode that "software" lacks
    SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
    SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1"); // the tap that wakes the window counts
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO)) throw std::runtime_error(SDL_GetError());
    // SDL falls back on drawing where nobody sees it.
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    if (!SDL_GetHint(SDL_HINT_VIDEODRIVER) && (driver == "offscreen" || driver == "dummy" || driver == "evdev")) {
        // The destructor doesn't run when the constructor throws, so what was started is stopped
        // here.
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        throw std::runtime_error("the display doesn't answer");
    }
}

// SDL counts the starts, so video ends only with the last Library.
Window::Library::~Library() { SDL_QuitSubSystem(SDL_INIT_VIDEO); }

// The library is the first member: video starts before the window and stops after it, also when a
// later step throws.
Window::Device::Device(const Options& options) : library(options.hidden) {
    const auto flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI |
                       (options.fullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
    window = {SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, options.width,
                               options.height, flags),
              [](SDL_Window* w) {
                  if (w) SDL_DestroyWindow(w);
              }};
    if (!window) throw std::runtime_error(fmt::format("the window can't be made: {}", SDL_GetError()));
    if (const auto icon = own(IMG_Load(options.icon.c_str()))) SDL_SetWindowIcon(window.get(), icon.get());
    else if (!options.icon.empty()) reportMissing("picture", options.icon.string());
    const auto wishes = SDL_RENDERER_ACCELERATED | SDL_RENDERER_TARGETTEXTURE;
    auto* made = SDL_CreateRenderer(window.get(), -1, options.hidden ? wishes : wishes | SDL_RENDERER_PRESENTVSYNC);
    if (!made) throw std::runtime_error(SDL_GetError());
    renderer = {made, [](SDL_Renderer* r) { SDL_DestroyRenderer(r); }};
}

Window::Window(Options wanted) : options(std::move(wanted)) {
    SDL_Rect free, display;
    if (!options.hidden) library.emplace(false);
    if (!options.hidden && options.fullScreen && !SDL_GetDisplayBounds(0, &display)) { // from a tablet's shape to a long phone's
        // Keeps the shape between 4:3 and 13:6. A display of 2560 by 1080 gives 2340 by 1080, one
        // of 1280 by 1024 gives 1280 by 960.
        options.height = std::min(display.h, display.w * 3 / 4);
        options.width = std::min(display.w, options.height * 13 / 6);
    }
    if (!options.hidden && !SDL_GetDisplayUsableBounds(0, &free)) { // leaves room for the window's own frame
        // Never enlarges. With 1920 by 1080 free, a wish for 1600 by 1200 gets min(1, 1.14, 0.81)
        // and becomes 1296 by 972.
        const float fit = std::min({1.0f, free.w * 0.95f / options.width, free.h * 0.9f / options.height});
        options.width = std::lround(options.width * fit), options.height = std::lround(options.height * fit);
    }
}

const Renderer& Window::renderer() {
    if (device) return device->renderer;
    if (!options.hidden) {
        device = std::make_shared<Device>(options);
        return device->renderer;
    }
    // Opening takes a while. All hidden windows draw on one device, which lives as long as the program.
    static const auto* shared = new std::shared_ptr(std::make_shared<Device>(Options{"", 16, 16, true}));
    device = *shared;
    // The shared device is only 16 by 16, so each hidden window gets its size from its own canvas.
    canvas = ::canvas(device->renderer, options.width, options.height);
    return device->renderer;
}

void Window::fullScreen(bool on) {
    const bool changes = std::exchange(options.fullScreen, on) != on;
    if (!device || canvas) return;
    auto* window = device->window.get();
    // Read before the switch, and only on a real change: restoreFullScreen() comes here too, and
    // must not overwrite what was noted.
    if (changes && on) maximised = SDL_GetWindowFlags(window) & SDL_WINDOW_MAXIMIZED;
    SDL_SetWindowFullscreen(window, on ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
    if (changes && !on && maximised) SDL_MaximizeWindow(window);
}

Point Window::size() const {
    int width = options.width, height = options.height;
    if (device && !canvas) SDL_GetRendererOutputSize(device->renderer.get(), &width, &height);
    return {static_cast<float>(width), static_cast<float>(height)};
}

void Window::clear(SDL_Texture* instead) {
    auto* target = renderer().get();
    // renderer() has made a hidden window's canvas by now. Null stands for the window itself.
    SDL_SetRenderTarget(target, instead ? instead : canvas.get());
    SDL_RenderSetClipRect(target, nullptr);
    SDL_SetRenderDrawColor(target, 0, 0, 0, 255);
    SDL_RenderClear(target);
}

void Window::show() {
    // With batching, drawing commands may still be queued; a hidden window has nothing to present.
    if (canvas) SDL_RenderFlush(renderer().get());
    else SDL_RenderPresent(renderer().get());
}

Box Window::picture() const {
    const Point whole = size(), shape(options.width, options.height);
    const Point shown = shape * std::min(whole.x / shape.x, whole.y / shape.y);
    // A shape of 1600 by 900 in a window of 1600 by 1200 leaves bars of 150 above and below.
    const Point bar = (whole - shown) * 0.5f;
    return {bar.x, bar.y, bar.x + shown.x, bar.y + shown.y};
}

Transform Window::scaling(const Screen& screen) const {
    const Box box = picture();
    // The game's area and the screen differ by a unit or so in shape: better cut than leave a gap.
    const float scale = std::max(box.width() / screen.width, box.height() / screen.height);
    const Point middle = box.middle();
    // Centred, so both sides lose the same: 400 by 300 units in a box of 800 by 606 give a scale
    // of 2.02, and 4 pixels go left and right.
    return {.xx = scale, .yy = scale, .x = middle.x - screen.width * scale / 2, .y = middle.y - screen.height * scale / 2};
}

Point Window::fromMouse(int x, int y, const Screen& screen) const {
    int width = options.width, height = options.height; // the mouse doesn't count in pixels on every display
    if (device) SDL_GetWindowSize(device->window.get(), &width, &height);
    const Point pixels = size();
    // Mouse units become pixels first: 100 in a window 800 wide with 1600 pixels is pixel 200.
    return scaling(screen).inverse()({x * pixels.x / width, y * pixels.y / height});
}

Surface Window::read() {
    const Point pixels = size();
    auto surface = own(SDL_CreateRGBSurfaceWithFormat(0, pixels.x, pixels.y, 24, SDL_PIXELFORMAT_RGB24));
    // SDL reads from the target that clear() set last.
    if (!surface || SDL_RenderReadPixels(renderer().get(), nullptr, SDL_PIXELFORMAT_RGB24, surface->pixels, surface->pitch)) {
        log("Can't read the screen: {}", SDL_GetError());
        return nullptr;
    }
    return surface;
}
