// The game's window, on a display that nobody sees.
#include "engine/audio.h"
#include "engine/inside.h"
#include "engine/still.h"
#include "tests/support/picture.h"
#include "tests/support/quiet_engine.h"

#include <SDL.h>
#include <fstream>
#include <gtest/gtest.h>
#include <unistd.h>

namespace {
// Steers a real window through SDL and asks SDL, not the engine, what became of it. The helpers go
// through the current engine, so one has to be alive when they are called. send() queues an event
// and steps once so that the engine takes it in, and press() and become() build on it. The tests
// cover full screen and the screen saver, touches in the bars beside the picture, and memory while
// the window is resized.
SDL_Window* window() { return SDL_RenderGetWindow(Engine::Inside::current()->window.renderer().get()); }
// SDL's borderless desktop mode contains this same bit, so both kinds of full screen count.
bool fillsTheScreen() { return SDL_GetWindowFlags(window()) & SDL_WINDOW_FULLSCREEN; }

void send(SDL_Event event) {
    SDL_PushEvent(&event);
    engine().step();
}
void press(SDL_Keycode key) { send({.key = {.type = SDL_KEYDOWN, .keysym = {.sym = key}}}); }
// Only tells the engine of the new state; the window itself is neither minimized nor restored.
void become(SDL_WindowEventID state) {
    send({.window = {.type = SDL_WINDOWEVENT, .windowID = SDL_GetWindowID(window()), .event = static_cast<Uint8>(state)}});
}
// Home and packs are set after parsing, since parse() makes the whole object. The packs' path is
// relative, so the tests have to run from the folder that holds build.
Settings settingsIn(const TemporaryFolder& home, const char* written = "{}") {
    auto settings = Settings::parse(written);
    settings.home = home.path;
    settings.packs = "build/packs";
    return settings;
}
double megabytesInUse() {
    size_t all = 0, resident = 0;
    // The second number is the resident memory in pages: 25000 pages of 4096 bytes give 102.4. If
    // the file can't be read, both stay 0.
    std::ifstream("/proc/self/statm") >> all >> resident;
    return static_cast<double>(resident) * static_cast<double>(getpagesize()) / 1e6;
}
} // namespace

TEST(Window, fills_the_screen_when_the_player_wants_it) {
    { // keeps the display's library loaded, which is never all given back
        QuietEngine hidden;
        hidden.draw();
    }
    const TemporaryFolder home;
    for (const bool chosen : {false, true}) {
        Engine engine(settingsIn(home, chosen ? R"({"fullScreen": true})" : "{}"), {.ownClock = true});
        engine.step();
        EXPECT_EQ(fillsTheScreen(), chosen);
        press(SDLK_F11);
        EXPECT_EQ(fillsTheScreen(), !chosen);
        press(SDLK_F11);
        become(SDL_WINDOWEVENT_MINIMIZED);
        // Takes full screen away behind the engine's back, so on its return the engine has to set
        // what it remembers rather than what it finds.
        SDL_SetWindowFullscreen(window(), 0);
        become(SDL_WINDOWEVENT_RESTORED);
        EXPECT_EQ(fillsTheScreen(), chosen) << "it comes back as it was left";

        EXPECT_TRUE(SDL_IsScreenSaverEnabled());
        engine.keepAwake(true); // for a round
        EXPECT_FALSE(SDL_IsScreenSaverEnabled());
        // The wish to stay awake outlives this: minimized, the screen may sleep, and restored, it
        // may not, without a second call to keepAwake().
        become(SDL_WINDOWEVENT_MINIMIZED);
        EXPECT_TRUE(SDL_IsScreenSaverEnabled());
        become(SDL_WINDOWEVENT_RESTORED);
        EXPECT_FALSE(SDL_IsScreenSaverEnabled());
    }
}

TEST(Window, hears_no_finger_beyond_the_screen) {
    const TemporaryFolder home;
    Engine engine(settingsIn(home), {.ownClock = true});
    engine.step();
    // Read before the resize, because the taps below are measured in the old size.
    const int width = engine.screen.width, height = engine.screen.height;
    SDL_SetWindowSize(window(), 2 * width, height);
    engine.step();
    int heard = 0;
    // Large enough to lie under each of the three taps, so only the bars can keep one from being
    // heard.
    engine.stage().rect({.width = 9000, .height = 9000})->onTouch([&](const Touch& touch) {
        heard += touch.phase == Touch::began;
        return true;
    });
    // At double width the picture fills the middle, from half a width to one and a half, so the
    // first and the last tap fall into the bars.
    for (const int x : {width / 4, width, 2 * width - 10}) { // in the bars, but for the second
        send({.button = {.type = SDL_MOUSEBUTTONDOWN, .button = SDL_BUTTON_LEFT, .x = x, .y = height / 2}});
        send({.button = {.type = SDL_MOUSEBUTTONUP, .button = SDL_BUTTON_LEFT, .x = x, .y = height / 2}});
    }
    EXPECT_EQ(heard, 1);
}

TEST(Window, that_is_dragged_by_its_edge_keeps_no_memory_of_each_size) {
    const TemporaryFolder home;
    Engine engine(settingsIn(home), {.ownClock = true});
    paintPicture(home.path / "mask.png", 100, 100, [](int, int) { return white; });
    const auto masked = engine.stage().rect({.x = 400, .y = 400, .width = 300, .height = 300});
    masked->setMask(loadPicture(home.path / "mask.png"));
    const auto dragTo = [&](int width) {
        SDL_SetWindowSize(window(), width, width / 2);
        engine.step();
        engine.draw();
    };
    // Done once before measuring, so that what the first drawing sets up isn't counted.
    dragTo(1600);
    const double before = megabytesInUse();
    // A hundred sizes. One picture of four bytes a pixel kept for each would come to nearly 400
    // MB, twice the limit.
    for (int width = 1600; width > 1200; width -= 4) dragTo(width);
    EXPECT_LT(megabytesInUse() - before, 200);
}
