// The engine: owns the window, the clock and everything that runs in a frame. There is one at a time.
//
// A frame: input and network events, timers, transitions, frame functions, drawing.
#pragma once
#include "base/clock.h"
#include "base/random.h"
#include "base/settings.h"
#include "base/timers.h"
#include "engine/display.h"
#include "engine/frame_functions.h"
#include "engine/move.h"
#include "engine/scenes.h"
#include "engine/screen.h"

#include <filesystem>
#include <memory>

class Audio;
class Device;
class Files;
class Http;
class Network;
class Phone;
class Preferences;

struct EngineOptions {
    int width = 1920, height = 1080; // of the window, in pixels; a phone in landscape
    bool ownClock = false;           // the clock only turns in step(): tests and pictures
    double utc = 0;                  // with ownClock: the calendar at the start, seconds since 1970
};

class Engine {
public:
    explicit Engine(Settings settings = {}, EngineOptions options = {});
    ~Engine();
    Engine(const Engine&) = delete;
    Engine& operator=(const Engine&) = delete;

    const Settings settings;
    Clock clock;
    Timers timers{clock};
    Motions motions{clock};
    FrameFunctions frames{clock};
    Random random;
    Screen screen;
    Scenes scenes;

    std::unique_ptr<Files> files;             // the packs, the documents, the temporary folder
    std::unique_ptr<Preferences> preferences; // what stays on the device
    std::unique_ptr<Device> device;           // what kind of phone this is
    std::unique_ptr<Network> network;         // sockets, polled once a frame
    std::unique_ptr<Http> http;
    std::unique_ptr<Audio> audio;
    std::unique_ptr<Phone> phone; // store, ads, sign-in and the phone's other services

    Group& stage();
    void clearStage(); // all scenes, and whatever else shows

    void run();                    // until quit(), 30 frames a second
    void quit();                   // at the end of this frame
    void step(Millis time = 33ms); // one frame; with ownClock the clock turns by this much
    bool running() const;

    // Work that is done once a frame beside the network, such as a server in the same process.
    // Answers true when it had something to do: then everybody is asked again before the frame goes on.
    void addPoll(std::function<bool()> poll);

    // The finger, for tests and the tour. The real one comes from SDL.
    void press(Point at);
    void moveFinger(Point to);
    void lift();
    void tap(Point at);                  // press and lift, each followed by a frame
    void type(std::string_view letters); // into the text field that has the keyboard

    // The app goes to the background and comes back: sound pauses, the game clock stands still. So it is when the machine has
    // slept.
    void suspend();
    void resume(Millis away = 0ms);
    std::function<void()> onSuspend, onResume;

    void keepAwake(bool on); // the screen, which else goes to sleep when nobody touches the machine

    void draw(); // what step() does by itself when there is a window
    // One screen goes before the next one is there: what was drawn last stays, until somebody lets go of it. Then it fades over
    // what has come.
    void holdPicture(Millis atMost = Millis{0});
    void letPictureGo() { held = std::min(held, clock.now()); }
    bool savePicture(const std::filesystem::path& png); // the screen as it is now

    struct Inside; // the engine's own parts, for each other

private:
    void readEvents();
    void pollNetwork();
    const EngineOptions options;
    std::unique_ptr<Inside> inside;
    Millis held{0};     // until then the picture stays
    bool drawn = false; // since it was kept
};

Engine& engine(); // the running one
bool hasEngine();
inline Screen& screen() { return engine().screen; }
