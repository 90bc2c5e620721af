// Sound: numbered channels for short sounds, and one stream of music. Volumes go from 0 to 1.
//
// How long a channel is taken is told by the game's clock. So a test that turns the clock hears what a player hears, and a
// machine without a sound device plays everything silently.
#pragma once
#include "base/clock.h"

#include <filesystem>
#include <functional>
#include <memory>
#include <optional>

// A short sound, held in memory for as long as somebody keeps it or a channel plays it.
class Sound {
public:
    explicit Sound(std::filesystem::path file);
    ~Sound();
    const std::filesystem::path file;

private:
    friend class Audio;
    struct Samples;
    std::unique_ptr<Samples> samples;
};

struct PlayOptions {
    int loops = 0;                  // how often it is repeated; -1 for ever
    std::optional<Millis> duration; // cut off after this time
};

class Audio {
public:
    static constexpr int CHANNELS = 32; // counted from 1

    explicit Audio(const Clock& clock);
    ~Audio();

    // Returns at once: a helper thread decodes the file, or the first play when that comes sooner.
    // A file that is missing or broken is reported, and silent.
    std::shared_ptr<Sound> load(const std::filesystem::path& file);

    std::optional<int> freeChannel(int from = 1) const; // the lowest one
    void play(int channel, std::shared_ptr<Sound> sound, PlayOptions options = {});
    const Sound* playing(int channel) const;   // null when silent
    void setVolume(int channel, float volume); // stays until it is set again
    float volume(int channel) const;

    // Streamed from its file, in place of the music before it.
    void playMusic(const std::filesystem::path& file, int loops = -1);
    void stopMusic();
    std::filesystem::path music() const;          // empty when none plays
    void setMusicVolume(float volume);            // at once; ends a fade
    void fadeMusic(Millis time);                  // to silence, in which the music then runs on
    void stepMusicBack(float share, Millis time); // glides to this share of whatever its volume is; 1 is all of it
    float musicVolume() const;                    // as it is heard

    void pause(); // everything, while the app is suspended
    void resume();
    void whileNobodyListens(const std::function<void()>& wait); // the device's thread sleeps, too
    void frame();                                               // once a frame

private:
    struct Inside;
    std::unique_ptr<Inside> inside;
};
