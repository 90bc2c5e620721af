// The packs hold every sound, and the game plays them when the player wants them.
#include "base/files.h"
#include "base/log.h"
#include "base/preferences.h"
#include "engine/audio.h"
#include "engine/engine.h"
#include "game/kit/audio_manager.h"
#include "tests/support/quiet_engine.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <regex>
#include <sstream>

namespace {
// "x{1-3}" stands for x1, x2 and x3.
std::vector<std::string> each(const std::string& files) {
    // Expands the first range and calls itself for what follows it. "b{1-2}_{1-2}" has the prefix
    // "b" and the rest "_{1-2}", which gives "_1" and "_2", so the result is b1_1, b1_2, b2_1,
    // b2_2. The match points into files, which therefore has to live until the end.
    std::smatch range;
    // A name without a range stands for itself; this also ends the recursion.
    if (!std::regex_search(files, range, std::regex(R"(\{(\d+)-(\d+)\})"))) return {files};
    std::vector<std::string> all;
    for (int i = std::stoi(range[1]); i <= std::stoi(range[2]); ++i)
        for (const auto& rest : each(range.suffix())) all.push_back(range.prefix().str() + std::to_string(i) + rest);
    return all;
}

class Listening : public testing::Test {
protected:
    // Effects and voices stay silent until they have been switched on, so the three switches are
    // saved before a test begins.
    Listening() { engine.preferences->save({{"sound", true}, {"music", true}, {"voice", true}}); }

    ~Listening() override { clearMissingThings(); } // some ask for what nobody has recorded

    // The files that sound right now, by channel.
    std::string heard() {
        // Goes through the channels in order and gives, for example, "3:button_sub 4:building";
        // silence is an empty string. Music has no channel here and is looked at separately.
        std::string names;
        for (int channel = 1; channel <= Audio::CHANNELS; ++channel)
            if (const Sound* sound = engine.audio->playing(channel))
                names += fmt::format("{}{}:{}", names.empty() ? "" : " ", channel, sound->file.stem().string());
        return names;
    }
    void pass(Millis time) {
        // Time goes in steps of 50 ms, so that fades and endings are worked out along the way.
        // Anything between is rounded up: 120 ms would take three steps.
        for (; time > 0ms; time -= 50ms) engine.step(50ms);
    }

    QuietEngine engine;
    AudioManager audio;
};
} // namespace

TEST(Packs, hold_every_sound_and_voice_at_its_length) {
    Clock clock;
    Audio audio(clock);
    std::istringstream table(readFile("art/sounds.tsv").value());
    std::string kind, files;
    int ms = 0, count = 0;
    std::getline(table, files); // the names of the columns
    // The kind is read only to get past its column. A line that can't be read ends the loop
    // without a word, which the count at the end would show.
    while (table >> kind >> files >> ms)
        for (const auto& file : each(files)) {
            SCOPED_TRACE(file);
            audio.play(1, audio.load("build/packs/" + file));
            // One millisecond before its time the sound still plays, and with the next it is over,
            // so the table has to be exact.
            clock.advance(Millis(ms - 1));
            EXPECT_TRUE(audio.playing(1));
            clock.advance(1ms);
            EXPECT_FALSE(audio.playing(1));
            ++count;
        }
    // 32 + 2 + 306 makes 340 files, counted after the ranges are expanded.
    EXPECT_EQ(count, 32 + 2 + 3 * 102);
}

TEST_F(Listening, effects_take_free_channels_from_the_third_on) {
    audio.playSound(sounds::BUTTON_SUB);
    audio.playSound(sounds::CITY_BUILDING, {.volume = 0.5, .loops = 1});
    // An unknown name and an empty one take no channel and stop nothing.
    audio.playSound("no such sound");
    audio.playSound("");
    EXPECT_EQ(heard(), "3:button_sub 4:building");
    pass(1500ms);
    EXPECT_EQ(heard(), "4:building");
    pass(500ms);
    EXPECT_EQ(heard(), "");

    // The duration cuts the sound short: after 300 ms its channel is free again.
    audio.playSound(sounds::DAILY_SPIN, {.duration = 300ms});
    pass(300ms);
    EXPECT_EQ(heard(), "");
    for (const auto sound : {sounds::BUTTON_SUB, sounds::BUTTON_SUB, sounds::CITY_BUILDING}) audio.playSound(sound);
    EXPECT_EQ(heard(), "3:button_sub 4:building") << "two of a kind in one frame would only be louder";
    EXPECT_FLOAT_EQ(engine.audio->volume(4), 0.5); // a channel keeps its volume

    // Nothing is compared here. The loop asks for a hundred effects 1 ms apart, and running out of
    // channels must simply be survived.
    for (int i = 0; i < 100; ++i) audio.playSound(sounds::DAILY_SPIN), engine.step(1ms); // more than there are channels
}

TEST_F(Listening, only_what_the_player_wants_to_hear_is_played) {
    // A voice is chosen first, so that the silence below comes from the switch and not from a
    // missing caller.
    audio.setVoicePath(1);
    // The two values are switched off and not chosen yet. Both silence effects and voices, but
    // only a real false turns the music's volume to 0; an empty Record isn't equal to false.
    for (const Record& off : {Record(false), Record()}) {
        engine.preferences->save({{"sound", off}, {"voice", off}, {"music", off}});
        audio.playSound(sounds::BUTTON_SUB);
        audio.playVoice(7);
        EXPECT_EQ(heard(), "");
        audio.playMusic(sounds::INGAME_BG1, {.volume = 0.3});
        EXPECT_FLOAT_EQ(engine.audio->musicVolume(), off == false ? 0 : 0.3); // music plays before the first choice
    }
}

TEST_F(Listening, the_caller_says_letters_in_three_takes_and_numbers) {
    audio.playVoice(17); // nobody is there yet
    EXPECT_EQ(heard(), "");
    audio.setVoicePath(3);
    audio.playVoice(75);
    audio.playVoice("Bingo2");
    audio.playVoice("roundover");
    audio.playVoice(76);
    // Of the four calls two are heard: names are found whatever their case, while "roundover" and
    // 76 have no recording and take no channel.
    EXPECT_EQ(heard(), "3:75 4:bingo2");
    EXPECT_EQ(engine.audio->playing(3)->file.parent_path().filename(), "3");

    std::set<std::string> takes;
    for (int i = 0; i < 30; ++i) {
        // A second is enough for the last call to end, so heard() holds one name and the voice is
        // back on channel 3.
        pass(1000ms);
        audio.playVoice(i % 2 ? "B" : "b");
        // The set drops repeats and sorts, so thirty calls have to leave just the three takes, for
        // "B" and "b" alike.
        takes.insert(heard());
    }
    EXPECT_THAT(takes, testing::ElementsAre("3:b1", "3:b2", "3:b3"));

    std::set<std::string> voices;
    for (int i = 0; i < 20; ++i) {
        pass(1000ms);
        // Without a number a voice is picked for the player; twenty picks have to bring up all
        // three folders.
        audio.setVoicePath();
        audio.playVoice(1);
        voices.insert(engine.audio->playing(3)->file.parent_path().filename());
    }
    EXPECT_THAT(voices, testing::ElementsAre("1", "2", "3"));
}

TEST_F(Listening, one_track_of_music_plays_fades_and_gives_way) {
    const auto track = [&] { return engine.audio->music().stem(); };
    audio.playMusic(sounds::INGAME_BG1, {.volume = 0.3});
    // Muting keeps the track and remembers its volume, which is why 0.3 comes back without playing
    // it anew.
    audio.muteGameMusic();
    EXPECT_EQ(engine.audio->musicVolume(), 0);
    audio.unMuteGameMusic();
    EXPECT_FLOAT_EQ(engine.audio->musicVolume(), 0.3);
    // An empty name is no wish for silence: the current track goes on.
    audio.playMusic("");
    EXPECT_EQ(track(), "ingame_bg1");

    audio.stopMusicWithFadeOut();
    pass(1000ms);
    // The fade takes two seconds, so halfway through 0.3 has sunk to 0.15. The track itself stops
    // only when the fade is over.
    EXPECT_NEAR(engine.audio->musicVolume(), 0.15, 0.01);
    EXPECT_EQ(track(), "ingame_bg1");
    pass(1100ms);
    EXPECT_EQ(track(), "");

    audio.playMusic(sounds::INGAME_BG1);
    audio.stopMusicWithFadeOut();
    pass(500ms);
    // The new track starts 500 ms into the old one's fade. What is left of that fade must neither
    // lower its volume nor stop it, so the wait goes well past the two seconds.
    audio.playMusic(sounds::INGAME_BG2, {.volume = 0.3}); // the next round begins soon
    pass(3000ms);
    EXPECT_EQ(track(), "ingame_bg2");
    EXPECT_FLOAT_EQ(engine.audio->musicVolume(), 0.3);
    // An effect's name given as music ends the current track and starts nothing in its place.
    audio.playMusic(sounds::BUTTON_SUB); // no music
    EXPECT_EQ(track(), "");
}
