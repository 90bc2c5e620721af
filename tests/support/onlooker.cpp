/*
 * Hooks into the running engine to draw, prepare pictures and measure the work of each frame. join
 * wraps the engine's polls so that their time can be taken off, and endFrame reports the rest and
 * then lets the preloader work. Both reach the living onlooker through one shared pointer.
 */
#include "tests/support/onlooker.h"

#include "engine/inside.h"
#include "tests/support/thread_time.h"

namespace {
Onlooker* present = nullptr;
}

Onlooker::Onlooker(OnlookerOptions options) : options(std::move(options)) { present = this; }

Onlooker::~Onlooker() { present = nullptr; }

int Onlooker::shrink() { return present ? present->options.shrink : 1; }

void Onlooker::join() {
    if (!present) return;
    auto& inside = *Engine::Inside::current();
    inside.preloader.emplace(0);
    inside.onlooker = [] {
        if (present) present->endFrame();
    };
    for (auto& poll : inside.polls)
        poll = [server = std::move(poll)] {
            bool busy = false;
            const double time = threadTimeOf([&] { busy = server(); });
            if (present) present->serving += time;
            return busy;
        };
    present->serving = present->helped = 0;
    present->begun = threadTime();
}

void Onlooker::endFrame() {
    auto& inside = *Engine::Inside::current();
    if (++frames % options.drawEvery == 0) engine().draw();
    inside.preloader->frame(inside.window.renderer());
    options.onFrame(threadTime() - begun - serving);

    // Time overdrawn is carried on: with 33 allowed and 40 used, 7 remain in helped and the next
    // frame's helpers get 26. Unused time is not saved up.
    for (bool more = true; more && helped < options.helping;)
        helped += threadTimeOf([&] { more = inside.preloader->decodeNext(); });
    helped = std::max(0.0, helped - options.helping);
    serving = 0;
    // Taken last, so the helpers' work stays out of the next frame's time.
    begun = threadTime();
}
