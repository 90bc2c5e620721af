/*
 * Draws a gauge that is renewed with each frame while it shows. A tap takes labelUpdater out of
 * the engine's frame functions or puts it back, and update holds its place there. A timer turns
 * the frames counted by labelUpdater into a figure per second.
 */
#include "game/shell/performance.h"

#include "engine/engine.h"

#include <cmath>
#include <fstream>
#include <unistd.h>

namespace {
// The second number in statm is the resident size in pages: 50,000 pages of 4096 bytes give 204.
// If the file can't be read, the result is 0.
int megabytesInUse() {
    long all = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> all >> resident;
    return static_cast<int>(resident * sysconf(_SC_PAGESIZE) / 1'000'000);
}
} // namespace

void Performance::newPerformanceMeter() {
    const float x = screen().width / 2;
    back = stage().rect({.x = x, .y = 240, .width = 500, .height = 262, .color = black, .alpha = 0.5f});
    gauge =
        stage().text("00 00.00 000",
                     {.x = x, .y = 120, .size = 50, .font = "default.ttf", .anchor = top, .maxWidth = 470, .translate = false});
    auto show = [this] { update = engine().frames.add([this](Millis now) { return labelUpdater(now); }); };
    back->onTap([this, show](const Touch&) {
        if (update) {
            engine().frames.remove(std::exchange(update, 0));
            back->alpha = gauge->alpha = 0.01f; // still there for the next tap
        } else {
            show();
            back->alpha = 0.5f;
            gauge->alpha = 1;
        }
        return true;
    });
    show();
    scope.every(1s, [this] { fp = std::exchange(count, 0); });
}

Performance::~Performance() {
    // The frame function holds this object, so it must not outlive it.
    if (update) engine().frames.remove(update);
    back->remove();
    gauge->remove();
}

bool Performance::labelUpdater(Millis now) {
    ++count;
    const int before = std::exchange(memory, megabytesInUse());
    // A jump of more than 3 megabytes starts the range afresh. This also lifts low from its
    // initial 0 on the first frame.
    if (std::abs(memory - before) > 3) {
        high = before;
        low = memory;
    }
    high = std::max(high, memory);
    low = std::min(low, memory);
    // At least 1, to keep the division below from failing when two frames bear the same time; 16
    // ms show as 62 frames per second.
    const auto passed = std::max<Millis::rep>((now - previous).count(), 1);
    gauge->set(fmt::format(" FPS : {}\n Memory : {:.2f}\n MemUsage: {},{},{}\n Prev fps:{}", 1000 / passed,
                           textureBytes() / 10'000 / 100.0, memory, low, high, fp));
    back->toFront();
    gauge->toFront();
    previous = now;
    return true;
}
