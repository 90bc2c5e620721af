#include "engine/engine.h"

#include "base/files.h"
#include "base/http.h"
#include "base/log.h"
#include "base/network.h"
#include "base/preferences.h"
#include "engine/audio.h"
#include "engine/device.h"
#include "engine/inside.h"
#include "engine/inside/sheet_texture.h"
#include "engine/phone.h"
#include "engine/widgets.h"

#include <SDL.h>
#include <SDL_image.h>
#include <atomic>
#include <cassert>
#include <csignal>
#include <thread>

namespace {
Engine* current = nullptr;
constexpr auto FRAME = std::chrono::nanoseconds(1s) / 30;
constexpr Millis LONGEST = 100ms; // a frame that took longer slows the game down instead of making things jump
constexpr Millis ASLEEP = 10s;    // none takes that long: the machine has slept
constexpr Millis NAP = 1s;        // out of sight, so long unless something happens to the window
constexpr int ROUNDS = 1000;      // of network events in one frame

// Runs on while the machine sleeps, as the standard library's clocks don't.
std::chrono::nanoseconds sinceBoot() {
    timespec time{};
    clock_gettime(CLOCK_BOOTTIME, &time);
    return std::chrono::seconds(time.tv_sec) + std::chrono::nanoseconds(time.tv_nsec);
}

std::atomic<bool> toldToStop = false;

// Ctrl-C and kill end the game as closing its window does. The same signal again ends one that hangs.
void listenForStop() {
    struct sigaction action = {};
    action.sa_handler = [](int) { toldToStop = true; };
    action.sa_flags = SA_RESETHAND | SA_RESTART;
    for (const int signal : {SIGINT, SIGTERM}) sigaction(signal, &action, nullptr);
}
} // namespace

Engine& engine() {
    assert(current && "the engine has to run");
    return *current;
}
bool hasEngine() { return current; }
Group& stage() { return engine().stage(); }
Engine::Inside* Engine::Inside::current() { return ::current ? ::current->inside.get() : nullptr; }

Engine::Engine(Settings wanted, EngineOptions options) : settings(std::move(wanted)), options(options) {
    assert(!current && "one engine at a time");
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1"); // run() listens; until then a signal ends the program
    if (options.ownClock) clock.setUtc(options.utc);
    else clock.followMachine();
    files = std::make_unique<Files>(settings.packs, settings.home);
    preferences = std::make_unique<Preferences>(settings.home / "preferences.db");
    device = std::make_unique<Device>(settings, *preferences);
    const Window::Options window{device->appName,           options.width,      options.height, !settings.window,
                                 files->packs / "icon.png", settings.fullScreen};
    inside = std::make_unique<Inside>(files->packs, window, screen);
    if (settings.window) inside->preloader.emplace();
    const Point size = inside->window.size();
    screen = Screen::forPixels(size.x, size.y);
    current = this;
    setStoryTimers(&timers);
    network = std::make_unique<Network>(clock);
    http = std::make_unique<Http>(clock, settings.name);
    audio = std::make_unique<Audio>(clock);
    phone = std::make_unique<Phone>();
}

void Engine::clearStage() {
    scenes.clear();
    inside->stage.root().removeChildren();
    inside->stage.sweep();
    timers.sweep();
}

Engine::~Engine() {
    clearStage();
    inside = nullptr;
    setStoryTimers(nullptr);
    current = nullptr;
}

Group& Engine::stage() { return inside->stage.root(); }
bool Engine::running() const { return inside->running; }
void Engine::quit() { inside->running = false; }
void Engine::addPoll(std::function<bool()> poll) { inside->polls.push_back(std::move(poll)); }

void Engine::run() {
    listenForStop();
    auto next = std::chrono::steady_clock::now();
    auto last = sinceBoot();
    while (running() && !toldToStop) {
        const auto now = std::chrono::steady_clock::now();
        const auto passed = std::chrono::duration_cast<Millis>(sinceBoot() - last);
        step(passed);
        last += passed;                     // fractions of a millisecond stay for the next frame
        next = std::max(next + FRAME, now); // late frames are not caught up
        if (inside->suspended) audio->whileNobodyListens([] { SDL_WaitEventTimeout(nullptr, NAP.count()); });
        else std::this_thread::sleep_until(next);
    }
}

void Engine::step(Millis time) {
    if (settings.window) readEvents();
    if (time >= ASLEEP && !options.ownClock && !inside->suspended) {
        suspend();
        resume(std::exchange(time, 0ms));
    }
    if (inside->suspended) {
        clock.advance(0ms, time);
        return;
    }
    clock.advance(options.ownClock ? time : std::min(time, LONGEST), time);
    pollNetwork();
    scenes.run();
    timers.run();
    motions.run();
    frames.run();
    audio->frame();
    if (settings.window) {
        draw();
        inside->preloader->frame(inside->window.renderer());
    }
    if (inside->onlooker) inside->onlooker();
    inside->stage.sweep();
    if (clock.now() >= inside->nextTidying) {
        inside->nextTidying = clock.now() + SheetTexture::PATIENCE;
        SheetTexture::tidy();
    }
}

// Answers bring new questions, also to a server in this process: asks around until all are quiet. A long download goes on
// in the next frame.
void Engine::pollNetwork() {
    const auto late = std::chrono::steady_clock::now() + 8ms;
    bool busy = true;
    for (int round = 0; busy && round < ROUNDS; ++round) {
        if (!options.ownClock && std::chrono::steady_clock::now() > late) break;
        busy = network->poll();
        busy = http->poll() || busy;
        for (size_t i = 0; i < inside->polls.size(); ++i) guarded([&] { busy = inside->polls[i]() || busy; });
    }
}

void Engine::readEvents() {
    const auto finger = [&](int x, int y) { return inside->window.fromMouse(x, y, screen); };
    const auto field = [&] { return inside->keyboard.as<TextField>(); };
    SDL_Event event;
    while (SDL_PollEvent(&event)) switch (event.type) { // the first finger on a touch screen comes as the mouse
        case SDL_QUIT: quit(); break;
        case SDL_MOUSEBUTTONDOWN:
            if (const Point at = finger(event.button.x, event.button.y); // none reaches beyond the phone's screen
                event.button.button == SDL_BUTTON_LEFT && Box{0, 0, screen.width, screen.height}.contains(at))
                press(at);
            break;
        case SDL_MOUSEMOTION: moveFinger(finger(event.motion.x, event.motion.y)); break;
        case SDL_MOUSEBUTTONUP:
            if (event.button.button != SDL_BUTTON_LEFT) break;
            moveFinger(finger(event.button.x, event.button.y));
            lift();
            break;
        case SDL_TEXTINPUT: field()->typed(event.text.text); break;
        case SDL_TEXTEDITING: field()->composing(event.edit.text); break;
        case SDL_KEYDOWN:
            if (event.key.keysym.sym == SDLK_BACKSPACE) field()->erase();
            if (event.key.keysym.sym == SDLK_RETURN || event.key.keysym.sym == SDLK_KP_ENTER) field()->submit();
            if (event.key.keysym.sym == SDLK_F11 && !event.key.repeat) inside->window.toggleFullScreen();
            break;
        case SDL_WINDOWEVENT:
            if (event.window.event == SDL_WINDOWEVENT_MINIMIZED || event.window.event == SDL_WINDOWEVENT_HIDDEN) suspend();
            if (event.window.event == SDL_WINDOWEVENT_RESTORED || event.window.event == SDL_WINDOWEVENT_SHOWN) resume();
            break;
        }
}

void Engine::press(Point at) { inside->touches.press(at); }
void Engine::moveFinger(Point to) { inside->touches.move(to); }
void Engine::lift() { inside->touches.lift(); }

void Engine::tap(Point at) {
    press(at);
    step();
    lift();
    step();
}

void Engine::type(std::string_view letters) {
    if (auto field = inside->keyboard.as<TextField>()) field->typed(std::string(letters));
}

void Engine::suspend() {
    if (inside->suspended) return;
    inside->touches.cancel();
    audio->pause();
    inside->suspended = true;
    keepAwake(inside->awake); // a screen without the game may sleep
    if (onSuspend) guarded(onSuspend);
}

void Engine::resume(Millis away) {
    if (!inside->suspended) return;
    tzset(); // the player may have travelled
    inside->suspended = false;
    keepAwake(inside->awake);
    clock.advance(0ms, away);
    inside->window.restoreFullScreen();
    audio->resume();
    if (onResume) guarded(onResume);
}

void Engine::keepAwake(bool on) {
    inside->awake = on;
    if (!settings.window) return;
    if (on && !inside->suspended) SDL_DisableScreenSaver();
    else SDL_EnableScreenSaver();
}

void Engine::holdPicture(Millis atMost) {
    if (std::exchange(drawn, false)) inside->painter.keep(stage());
    held = std::max(held, clock.now() + atMost);
}

void Engine::draw() {
    constexpr float fading = 200; // milliseconds
    const Millis since = clock.now() - held;
    if (scenes.changing() || since < 0ms) return;
    inside->painter.frame(stage());
    inside->painter.drawKept(1 - since.count() / fading);
    inside->window.show();
    drawn = true;
}

bool Engine::savePicture(const std::filesystem::path& png) {
    // The first time texts may still be on their way; the second time everything rests and is sharp.
    for (int i = 0; i < 2; ++i) inside->painter.frame(stage());
    const auto picture = inside->window.read();
    if (picture && IMG_SavePNG(picture.get(), png.c_str()) == 0) return true;
    log("Can't save {}: {}", png.string(), SDL_GetError());
    return false;
}
