/*
 * Plays effects, music and the caller's voice, and keeps them out of each other's way. Effects are
 * loaded at construction and voice clips by setVoicePath(), both into one table by name, from
 * which play() starts them on a free channel; music is started from its file. The voice also
 * tracks until when it is speaking, so others can wait for a gap, and it lowers the music
 * meanwhile. The preferences for sound, music and voice are read at the moment of playing.
 */
#include "game/kit/audio_manager.h"

#include "base/files.h"
#include "base/preferences.h"
#include "engine/engine.h"

#include <algorithm>
#include <array>

namespace {
// A name missing here is reported and not played, unless a voice clip has been loaded under it.
constexpr std::string_view EFFECTS[] = {sounds::BUTTON_COLLECT,
                                        sounds::BUTTON_MAIN,
                                        sounds::BUTTON_MISC,
                                        sounds::BUTTON_MISC2,
                                        sounds::BUTTON_MISC3,
                                        sounds::BUTTON_PURCHASE,
                                        sounds::BUTTON_SLEEVE,
                                        sounds::BUTTON_SUB,
                                        sounds::BOOST_ACTIVE,
                                        sounds::CITY_CHANGE,
                                        sounds::DAILY_SPIN,
                                        sounds::INGAME_BADCALL,
                                        sounds::INGAME_DAUB,
                                        sounds::INGAME_FINALBINGO,
                                        sounds::INGAME_LASTBINGOS,
                                        sounds::INGAME_POWERUP_READY,
                                        sounds::INGAME_REWARD_DAUB,
                                        sounds::INGAME_REWARDSCR_OPEN,
                                        sounds::INGAME_REWARDSCR_OPEN_APPEAR,
                                        sounds::REWARD_TOKEN,
                                        sounds::REWARD_CASH,
                                        sounds::REWARD_MISC,
                                        sounds::REWARD_MISC2,
                                        sounds::REWARD_MISC3,
                                        sounds::DICE_ROLLBTN,
                                        sounds::DICE_ROLLSPIN,
                                        sounds::DICE_REWARD_APPEAR,
                                        sounds::DICE_REWARD_APPEAR2,
                                        sounds::BTN_BUILD,
                                        sounds::CITY_BUILDING,
                                        sounds::CITY_COMPLETE,
                                        sounds::STAR_FILL};
constexpr std::string_view MUSIC[] = {sounds::INGAME_BG1, sounds::INGAME_BG2};
// With three takes of each of these nine words, "b1" to "roundover3", and 75 numbers, a voice has
// 27 + 75 = 102 clips.
constexpr std::string_view WORDS[] = {"b", "i", "n", "g", "o", "bingo", "ready", "go", "roundover"};
constexpr int TAKES = 3, VOICES = 3, NUMBERS = 75;

constexpr int FIRST_CHANNEL = 3; // of effects and voices
constexpr Millis FADE_OUT = 2000ms;
constexpr float BEHIND_THE_CALLER = 0.5; // of the music's volume
constexpr Millis STEP_BACK = 100ms, STEP_FORWARD = 400ms;
constexpr Millis LONGEST_WAIT = 1500ms; // when balls come faster than he speaks, he leaves some out

std::filesystem::path soundFile(std::string_view name) {
    return engine().files->packs / fmt::format("audios/sounds/{}.mp3", name);
}

// An unset preference isn't true, so it counts as off; playMusic() compares with false instead,
// and plays.
bool wanted(std::string_view preference) { return engine().preferences->get(preference) == true; }
} // namespace

AudioManager::AudioManager() {
    for (const auto name : EFFECTS) loaded[std::string(name)] = engine().audio->load(soundFile(name));
}

bool AudioManager::play(std::string_view name, const SoundOptions& options) {
    const auto sound = loaded.find(name);
    const auto channel = engine().audio->freeChannel(FIRST_CHANNEL);
    if (sound == loaded.end()) reportMissing("sound", name);
    // The answer lets playVoice() leave the music and the speaking time alone when nothing was
    // started.
    if (sound == loaded.end() || !channel) return false;
    if (options.volume) engine().audio->setVolume(*channel, *options.volume);
    engine().audio->play(*channel, sound->second, {.loops = options.loops, .duration = options.duration});
    return true;
}

// Several of a kind that begin in one frame are one, only louder than anything else.
void AudioManager::playSound(std::string_view name, SoundOptions options) {
    const Millis now = engine().clock.now();
    // The start value of -1 ms differs from any clock time from 0 on, so the first call passes.
    const auto last = begun.try_emplace(std::string(name), -1ms).first;
    if (std::exchange(last->second, now) != now && wanted("sound")) play(name, options);
}

void AudioManager::playMusic(std::string_view name, MusicOptions options) {
    if (name.empty()) return;
    // An empty name leaves the current track running, whereas an unknown one stops it and is
    // reported.
    stopMusic();
    if (std::ranges::find(MUSIC, name) == std::end(MUSIC)) return reportMissing("sound", name);
    const bool muted = engine().preferences->get("music") == false; // before the first choice it plays
    // A muted track still runs, at volume 0, so raising the volume later is enough to hear it.
    engine().audio->setMusicVolume(muted ? 0 : options.volume);
    engine().audio->playMusic(soundFile(name), options.loops);
}

void AudioManager::muteGameMusic() { engine().audio->setMusicVolume(0); }

void AudioManager::unMuteGameMusic() { engine().audio->setMusicVolume(ROUND_MUSIC); }

void AudioManager::stopMusic() {
    fadeEnd.cancel(); // the next track must not end with the fade of this one
    engine().audio->stopMusic();
}

void AudioManager::stopMusicWithFadeOut() {
    if (engine().audio->music().empty()) return;
    engine().audio->fadeMusic(FADE_OUT);
    // The timer of an earlier fade would cut this one short.
    fadeEnd.cancel();
    fadeEnd = engine().timers.after(FADE_OUT, [] { engine().audio->stopMusic(); });
}

void AudioManager::setVoicePath(std::optional<int> set) {
    const auto folder =
        engine().files->packs / "audios/voiceover" / std::to_string(set.value_or(engine().random.whole(1, VOICES)));
    // The names carry no folder, so a new voice replaces the clips of the one before.
    const auto load = [&](const std::string& clip) { loaded[clip] = engine().audio->load(folder / (clip + ".mp3")); };
    for (const auto word : WORDS) // first, since a round begins with "ready" and "go"
        for (int take = 1; take <= TAKES; ++take) load(fmt::format("{}{}", word, take));
    for (int number = 1; number <= NUMBERS; ++number) load(std::to_string(number));
}

void AudioManager::playVoice(int number) { playVoice(std::to_string(number)); }

void AudioManager::playVoice(std::string_view word, SoundOptions options) {
    if (!wanted("voice")) return;
    std::string clip(word);
    std::ranges::transform(clip, clip.begin(), [](unsigned char letter) { return std::tolower(letter); });
    // A bare letter gets a random take, "B" becoming "b2" for example; numbers and names such as
    // "ready3" stay as they are.
    if (clip.size() == 1 && std::string_view("bingo").find(clip) != std::string_view::npos)
        clip += std::to_string(engine().random.whole(1, TAKES));
    if (!play(clip, options)) return;
    // A longer span may already be reserved by callerIsFree(), and must not be shortened.
    speaksUntil = std::max(speaksUntil, engine().clock.now() + WORD);
    engine().audio->stepMusicBack(BEHIND_THE_CALLER, STEP_BACK);
    stepForward.cancel(); // between a letter and its number it stays there
    stepForward = engine().timers.after(WORD, [] { engine().audio->stepMusicBack(1, STEP_FORWARD); });
}

Async<bool> AudioManager::callerIsFree(Millis words) {
    // With voices off there is nothing to wait for, so the asking story goes straight on.
    if (!wanted("voice")) co_return true;
    const auto now = [] { return engine().clock.now(); };
    // Checked again after each wait, because another word may have begun meanwhile. If he speaks
    // for another 600 ms, this waits that long and then reserves the time; with 4 s to go it gives
    // up after 1500 ms and answers false.
    for (const Millis latest = now() + LONGEST_WAIT; now() < std::min(speaksUntil, latest);)
        co_await wait(std::min(speaksUntil, latest) - now());
    const bool free = now() >= speaksUntil;
    // Reserved at once, so that a second waiter woken in the same frame finds him busy.
    if (free) speaksUntil = now() + words;
    co_return free;
}

void AudioManager::sayInTurn(std::string word) { speech.start(speak(std::move(word))); }

Task AudioManager::speak(std::string word) {
    // A word said in turn isn't left out after a refusal; it asks again until a gap comes.
    while (!co_await callerIsFree(WORD)) {
    }
    say(word);
}

void say(std::string_view word) {
    // The take is added here, so the name is longer than one letter and playVoice() adds no second
    // one.
    config.libs.audioManager->playVoice(fmt::format("{}{}", word, engine().random.whole(1, TAKES)));
}
