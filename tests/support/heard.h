// Listens for one sound: how often it has begun, and how many at once.
#pragma once
#include "engine/audio.h"
#include "engine/engine.h"

// Looks at the channels in a function called with the frames. The sound's name is kept as a view,
// so its text must outlive this object.
class Heard {
public:
    Heard(Engine& engine, std::string_view sound)
        : frames(engine.frames), listening(frames.add([this, &audio = *engine.audio, sound](Millis) {
              int now = 0;
              for (int channel = 1; channel <= Audio::CHANNELS; ++channel)
                  if (const Sound* playing = audio.playing(channel)) now += playing->file.stem() == sound;
              // Only a rise counts: from 1 to 3 playing channels gives 2, a fall gives 0.
              const int begun = std::max(0, now - std::exchange(before, now));
              times += begun;
              atOnce = std::max(atOnce, begun);
              return true;
          })) {}
    // The function holds this, so it must not outlive the object.
    ~Heard() { frames.remove(listening); }
    Heard(const Heard&) = delete;

    int times = 0, atOnce = 0;

private:
    FrameFunctions& frames;
    int before = 0;
    const FrameFunctions::Id listening;
};
