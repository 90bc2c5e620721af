/*
 * Opens SDL's window with its renderer, or for a hidden window a texture on a shared offscreen
 * device, and converts between game units, pixels and the mouse. A frame goes clear, drawing, read
 * if wanted, then show. It is clear that points the renderer at this window, so hidden windows,
 * which share one renderer, have to finish their frames one after another. The size is asked anew
 * at each call and held against startSize, the first one; picture, scaling and fromMouse build on
 * that.
 */
#include "engine/window.h"

#include "engine/log.h"
#include "engine/texture.h"

#include <SDL.h>
#include <cmath>
#include <stdexcept>

Surface own(SDL_Surface* surface) {
    return surface ? Surface(surface, [](SDL_Surface* s) { SDL_FreeSurface(s); }) : nullptr;
}

Window::Device::Device(const Options& options) {
    int width = options.width, height = options.height;
    // Has to come before the video system starts. The override beats a driver named in the
    // environment.
    if (options.hidden) SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
    SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengl,opengles2"); // masks need a blend mode that "software" lacks
    SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
    SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO)) throw std::runtime_error(SDL_GetError());
    SDL_Rect free;
    if (!options.hidden && !SDL_GetDisplayUsableBounds(0, &free)) { // leaves room for the window's own frame
        // One factor for both sides keeps the shape, and the 1 keeps it from growing. 1600 x 1200
        // on a usable 1920 x 1080: the height decides with 972 / 1200 = 0.81, which makes 1296 x
        // 972.
        const float fit = std::min({1.0f, free.w * 0.95f / width, free.h * 0.9f / height});
        width = std::lround(width * fit), height = std::lround(height * fit);
    }
    const auto flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
    // A shared_ptr calls its deleter for null as well, hence the test in it.
    window = {SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height, flags),
              [](SDL_Window* w) { if (w) SDL_DestroyWindow(w); }};
    if (!window) throw std::runtime_error(SDL_GetError());
    const auto wishes = SDL_RENDERER_ACCELERATED | SDL_RENDERER_TARGETTEXTURE;
    auto* made = SDL_CreateRenderer(window.get(), -1, options.hidden ? wishes : wishes | SDL_RENDERER_PRESENTVSYNC);
    if (!made) throw std::runtime_error(SDL_GetError());
    renderer = {made, [](SDL_Renderer* r) { SDL_DestroyRenderer(r); }};
}

Window::Device::~Device() {
    // The members would go only after this body, too late for SDL: the renderer has to end before
    // its window, and both before the video system.
    renderer = nullptr;
    window = nullptr;
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

Window::Window(Options options) {
    if (options.hidden) {
        // Opening takes a while. All hidden windows draw on one device, which lives as long as the program.
        static const auto* shared = new std::shared_ptr(std::make_shared<Device>(Options{"", 16, 16, true}));
        device = *shared;
        canvas = ::canvas(renderer(), options.width, options.height);
    } else {
        device = std::make_shared<Device>(options);
    }
    // After the canvas is made, because size() measures that when there is one.
    startSize = size();
}

Point Window::size() const {
    int width = 0, height = 0;
    if (canvas) SDL_QueryTexture(canvas.get(), nullptr, nullptr, &width, &height);
    else SDL_GetRendererOutputSize(renderer().get(), &width, &height);
    return {static_cast<float>(width), static_cast<float>(height)};
}

void Window::clear() {
    // Without a canvas this is null, which means the window itself.
    SDL_SetRenderTarget(renderer().get(), canvas.get());
    SDL_RenderSetClipRect(renderer().get(), nullptr);
    SDL_SetRenderDrawColor(renderer().get(), 0, 0, 0, 255);
    SDL_RenderClear(renderer().get());
}

void Window::show() {
    if (canvas) SDL_RenderFlush(renderer().get());
    else SDL_RenderPresent(renderer().get());
}

Box Window::picture() const {
    const Point whole = size();
    // The smaller ratio fits the whole picture in. Started at 1000 x 500 and now 1000 x 800:
    // min(1, 1.6) = 1, so 1000 x 500 is shown with bars of 150 above and below.
    const Point shown = startSize * std::min(whole.x / startSize.x, whole.y / startSize.y);
    const Point bar = (whole - shown) * 0.5f;
    return {bar.x, bar.y, bar.x + shown.x, bar.y + shown.y};
}

Transform Window::scaling(const Screen& screen) const {
    const Box box = picture();
    // The game's area and the screen differ by a unit or so in shape: better cut than leave a gap.
    const float scale = std::max(box.width() / screen.width, box.height() / screen.height);
    const Point middle = box.middle();
    // What sticks out is cut equally on both sides. A screen of 800 x 500 in a box of 1000 x 600
    // at the origin: scale 1.25, height 625, y = 300 - 312.5 = -12.5.
    return {.xx = scale, .yy = scale, .x = middle.x - screen.width * scale / 2, .y = middle.y - screen.height * scale / 2};
}

Point Window::fromMouse(int x, int y, const Screen& screen) const {
    int width = 1, height = 1; // the mouse doesn't count in pixels on every display
    SDL_GetWindowSize(device->window.get(), &width, &height);
    const Point pixels = size();
    return scaling(screen).inverse()({x * pixels.x / width, y * pixels.y / height});
}

Surface Window::read() const {
    const Point pixels = size();
    auto surface = own(SDL_CreateRGBSurfaceWithFormat(0, pixels.x, pixels.y, 24, SDL_PIXELFORMAT_RGB24));
    // Reads the renderer's current target, so this window must be the one cleared last. Rows may
    // be padded, which is why the surface's own pitch goes along.
    if (!surface || SDL_RenderReadPixels(renderer().get(), nullptr, SDL_PIXELFORMAT_RGB24, surface->pixels, surface->pitch)) {
        log("Can't read the screen: {}", SDL_GetError());
        return nullptr;
    }
    return surface;
}
