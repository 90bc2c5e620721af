// Channels, volumes and music, on the clock that the test turns.
#include "engine/audio.h"
#include "base/files.h"
#include "base/log.h"
#include "engine/inside/limiter.h"
#include "tests/support/quiet_engine.h"

#include <gtest/gtest.h>
#include <thread>

namespace {
// Sound time is simulated: the clock moves only in `pass`. `clock` must stay declared before
// `audio`, which is built on it.
class Sounds : public testing::Test {
protected:
    // The clock moves before each frame, so the frame sees the new time. pass(290ms) makes 29
    // frames; a length that is no multiple of 10 ms is rounded up.
    void pass(Millis time) {
        for (; time > 0ms; time -= 10ms) {
            clock.advance(10ms);
            audio.frame();
        }
    }

    // A quiet hum as a WAV file of 8000 samples a second.
    std::filesystem::path hum(const std::string& name, Millis length) {
        // Copies the lowest bytes straight from memory, which gives the low-byte-first order of
        // WAV on a little-endian machine.
        const auto number = [](uint32_t value, int bytes) { return std::string(reinterpret_cast<char*>(&value), bytes); };
        const uint32_t size = length.count() * 8;
        // The 36 is the header of 44 bytes less the 8 that RIFF does not count. One byte a sample
        // makes 300 ms take 2400 bytes.
        std::string wave = "RIFF" + number(36 + size, 4) + "WAVEfmt " + number(16, 4) + number(1, 2) + number(1, 2) +
                           number(8000, 4) + number(8000, 4) + number(1, 2) + number(8, 2) + "data" + number(size, 4);
        // Eight-bit samples are unsigned around 128, so these swing by 8 each way; 40 samples of
        // each make a square wave of 100 Hz.
        for (uint32_t i = 0; i < size; ++i) wave += char(i / 40 % 2 ? 120 : 136);
        writeFile(folder.path / name, wave);
        return folder.path / name;
    }

    TemporaryFolder folder;
    Clock clock;
    Audio audio{clock};
};
} // namespace

// Channel 3 plays once and ends at 300 ms, channel 4 repeats once and ends at 600 ms, channel 5
// would repeat forever but its duration ends it at 1000 ms. The checks stand 10 ms before or after
// these times.
TEST_F(Sounds, take_the_lowest_channel_that_is_free_until_they_end) {
    const auto sound = audio.load(hum("a.wav", 300ms));
    EXPECT_EQ(audio.freeChannel(3), 3);
    audio.play(3, sound);
    audio.play(4, sound, {.loops = 1});
    audio.play(5, sound, {.loops = -1, .duration = 1000ms});
    EXPECT_EQ(audio.freeChannel(3), 6);
    EXPECT_EQ(audio.freeChannel(), 1);
    pass(290ms);
    EXPECT_EQ(audio.playing(3), sound.get());
    pass(20ms);
    EXPECT_EQ(audio.freeChannel(3), 3);
    pass(280ms);
    EXPECT_TRUE(audio.playing(4));
    pass(20ms);
    EXPECT_FALSE(audio.playing(4));
    EXPECT_TRUE(audio.playing(5));
    pass(400ms);
    EXPECT_FALSE(audio.playing(5));

    for (int channel = 1; channel <= Audio::CHANNELS; ++channel) audio.play(channel, sound);
    EXPECT_EQ(audio.freeChannel(), std::nullopt);
}

TEST_F(Sounds, live_as_long_as_somebody_needs_them) {
    auto sound = audio.load(hum("a.wav", 300ms));
    const std::weak_ptr<Sound> watched = sound;
    // Moving gives up the test's own reference, so the weak one shows how long the audio side
    // holds the sound.
    audio.play(1, std::move(sound));
    pass(250ms);
    EXPECT_FALSE(watched.expired());
    pass(500ms);
    for (int i = 0; i < 400 && !watched.expired(); ++i) std::this_thread::sleep_for(5ms); // the helper thread may hold it still
    EXPECT_TRUE(watched.expired());
}

TEST_F(Sounds, that_cannot_be_played_are_reported_once_and_silent) {
    clearMissingThings();
    writeFile(folder.path / "noise.mp3", "this is no sound");
    for (const char* name : {"noise.mp3", "absent.mp3"}) {
        for (int i = 0; i < 3; ++i) audio.play(3, audio.load(folder.path / name));
        EXPECT_FALSE(audio.playing(3));
        audio.playMusic(folder.path / name);
        EXPECT_TRUE(audio.music().empty());
    }
    // Two files, each reported once as a sound and once as music; the repeated plays add nothing.
    EXPECT_EQ(missingThings().size(), 4);

    const auto neverPlayed = audio.load(folder.path / "gone.mp3");
    for (int i = 0; i < 400 && missingThings().size() < 5; ++i) {
        std::this_thread::sleep_for(5ms); // the helper thread finds out
        audio.frame();
    }
    EXPECT_EQ(missingThings().size(), 5);
    clearMissingThings();
}

TEST_F(Sounds, music_fades_to_silence_and_starts_anew) {
    const auto file = hum("music.wav", 500ms);
    audio.setMusicVolume(0.4);
    audio.playMusic(file);
    EXPECT_EQ(audio.music(), file);
    audio.fadeMusic(2000ms);
    pass(1000ms);
    EXPECT_NEAR(audio.musicVolume(), 0.2, 0.01);
    pass(1000ms);
    EXPECT_EQ(audio.musicVolume(), 0);
    EXPECT_EQ(audio.music(), file);

    audio.setMusicVolume(0.3);
    audio.fadeMusic(2000ms);
    pass(500ms);
    audio.setMusicVolume(0.3); // ends the fade
    pass(1000ms);
    EXPECT_FLOAT_EQ(audio.musicVolume(), 0.3);

    // The step is a factor on the volume that was set: 0.3 times 0.5 gives 0.15.
    audio.stepMusicBack(0.5, 100ms);
    pass(100ms);
    EXPECT_FLOAT_EQ(audio.musicVolume(), 0.15);
    audio.fadeMusic(200ms);
    audio.stepMusicBack(1, 100ms);
    pass(300ms);
    EXPECT_EQ(audio.musicVolume(), 0); // a fade goes on behind other sounds
}

TEST(Limiter, keeps_a_loud_mix_below_full_scale_and_leaves_a_quiet_one_alone) {
    Limiter limiter;
    // The mix is one second of interleaved stereo, so `i / 2` gives both channels the same sample.
    // The peak must stay below 1 from the start, but the level is taken after 22050 frames, once
    // the limiter has settled.
    const auto loudest = [&](float level) { // of the second half of a second
        std::vector<float> mix(2 * 44100);
        for (size_t i = 0; i < mix.size(); ++i) mix[i] = level * std::sin(static_cast<float>(i / 2) * 0.06f);
        limiter.pass(mix);
        EXPECT_LT(*std::max_element(mix.begin(), mix.end()), 1);
        return *std::max_element(mix.begin() + 44100, mix.end());
    };
    EXPECT_NEAR(loudest(2.5f), Limiter::ceiling, 0.001);
    // The same limiter has just handled the loud mix, so this also checks that it lets go within
    // half a second.
    EXPECT_NEAR(loudest(0.5f), 0.5, 0.001);
}
