/*
 * Plays short sounds on numbered mixer channels and one music stream beside them, through
 * SDL_mixer. A channel is taken until a moment on the game clock that play() works out from the
 * sound's length; frame() then fades what was cut, lets sounds go and moves the music volume.
 * Three threads meet here: the game's, the device's, which runs each mix through the limiter, and
 * a helper that decodes what load() queues. The mutex guard covers the queue and the list of
 * broken files, door covers the flag that puts the device's thread to sleep.
 */
#include "engine/audio.h"

#include "base/log.h"
#include "engine/inside.h"
#include "engine/inside/limiter.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <algorithm>
#include <array>
#include <cassert>
#include <cmath>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <utility>
#include <vector>

namespace {
constexpr int RATE = 44100;
constexpr int BYTES_A_SECOND = RATE * 2 * sizeof(float); // mixed as floats, so that the limiter sees the whole sum
constexpr Millis FOR_EVER = Millis::max();
constexpr Millis CUT_FADE = 20ms; // a sound that stops dead clicks
constexpr Millis LATE = 200ms;    // by this much the device may lag behind the clock

int mixerVolume(float volume) { return std::lround(std::clamp(volume, 0.f, 1.f) * MIX_MAX_VOLUME); }

void openDevice() {
    // No changes are allowed, so SDL converts where the device differs, and RATE and
    // BYTES_A_SECOND stay true.
    const auto open = [] { return Mix_OpenAudioDevice(RATE, AUDIO_F32SYS, 2, 1024, nullptr, 0) == 0; };
    if (open()) return;
    log("no sound device, playing silently: {}", Mix_GetError());
    // The audio system must go down first: the driver hint is read only when it starts again.
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, "dummy", SDL_HINT_OVERRIDE);
    if (!open()) log("no sound: {}", Mix_GetError());
}
} // namespace

struct Sound::Samples {
    Mix_Chunk* chunk = nullptr;
    std::once_flag once;

    // On whichever thread comes first; the other one waits for it.
    Mix_Chunk* decoded(const std::filesystem::path& file) {
        // One try only: a file that failed leaves chunk null for good. The 1 lets the loader close
        // the source.
        std::call_once(once, [&] {
            if (SDL_RWops* source = SDL_RWFromFile(file.c_str(), "rb")) chunk = Mix_LoadWAV_RW(source, 1);
        });
        return chunk;
    }
    ~Samples() { Mix_FreeChunk(chunk); }
};

Sound::Sound(std::filesystem::path file) : file(std::move(file)), samples(std::make_unique<Samples>()) {}
Sound::~Sound() = default;

struct Audio::Inside {
    explicit Inside(const Clock& clock) : clock(clock) {}
    const Clock& clock;
    Limiter limiter; // the device's thread turns it, about forty times a second

    std::mutex door; // where that thread waits while nobody listens
    std::condition_variable opened;
    bool closed = false;
    void mixed(std::span<float> sound) {
        limiter.pass(sound);
        std::unique_lock lock(door);
        opened.wait(lock, [this] { return !closed; });
    }
    void close(bool on) {
        std::lock_guard lock(door);
        closed = on;
        opened.notify_all();
    }

    struct Channel {
        std::shared_ptr<Sound> sound;
        Millis end{0};
        bool cut = false; // the sound itself would go on
        float volume = 1;
    };
    std::array<Channel, CHANNELS> channels;
    Channel& channel(int number) {
        assert(number >= 1 && number <= CHANNELS);
        return channels[number - 1];
    }

    struct Music {
        Mix_Music* stream = nullptr;
        std::filesystem::path file;
        float volume = 1;
        struct Glide {
            Millis start, time;
            float from, to;
            float at(Millis now) const {
                // A glide from 1 to 0 over 1000 ms is at 0.75 after 250. With a time of 0 it is at
                // its end from the start, and nothing is divided by 0.
                return now - start < time ? from + (to - from) * float((now - start).count()) / time.count() : to;
            }
        };
        std::optional<Glide> fade;
        Glide step{.start = 0ms, .time = 0ms, .from = 1, .to = 1}; // back behind the other sounds
    } music;
    float heardMusic() const { return music.volume * music.step.at(clock.now()); }
    void turnMusic() {
        const int volume = mixerVolume(heardMusic());
        // The mixer hears only of changed whole steps; the -1 in turned lets the first one
        // through.
        if (std::exchange(turned, volume) != volume) Mix_VolumeMusic(volume);
    }
    int turned = -1;

    // Shared with the helper thread.
    std::mutex guard;
    std::condition_variable_any moreToDecode;
    std::deque<std::weak_ptr<Sound>> toDecode;
    std::vector<std::string> broken;
    std::jthread decoder{[this](std::stop_token stop) { decode(stop); }}; // last, so that it ends first

    void decode(std::stop_token stop) {
        std::unique_lock lock(guard);
        // A stop ends the loop only once the queue is empty; until then the wait still says true.
        while (moreToDecode.wait(lock, stop, [&] { return !toDecode.empty(); })) {
            auto sound = toDecode.front().lock();
            toDecode.pop_front();
            if (!sound) continue; // nobody wants it any more
            // Decoding takes long, and load() and frame() need the lock meanwhile.
            lock.unlock();
            const bool good = sound->samples->decoded(sound->file);
            lock.lock();
            if (!good) broken.push_back(sound->file);
            sound = nullptr;
        }
        SDL_TLSCleanup(); // SDL keeps its error text for each thread
    }
};

Audio::Audio(const Clock& clock) {
    Mix_Init(MIX_INIT_MP3 | MIX_INIT_OGG);
    openDevice();
    Mix_AllocateChannels(CHANNELS);
    // After the device is open, since the helper thread starts here and SDL_mixer decodes into the
    // device's format.
    inside = std::make_unique<Inside>(clock);
    const auto mixed = [](void* inside, Uint8* mix, int bytes) {
        static_cast<Inside*>(inside)->mixed({reinterpret_cast<float*>(mix), bytes / sizeof(float)});
    };
    Mix_SetPostMix(mixed, inside.get());
}

Audio::~Audio() {
    stopMusic();
    // Unhooked before inside goes, or the device's thread would call into freed memory. Inside in
    // turn goes before the device closes, because the helper may still be decoding and channels
    // hold chunks.
    Mix_SetPostMix(nullptr, nullptr);
    inside = nullptr;
    Mix_CloseAudio();
    Mix_Quit();
}

std::shared_ptr<Sound> Audio::load(const std::filesystem::path& file) {
    auto sound = std::make_shared<Sound>(file);
    if (hasEngine() && !Engine::Inside::current()->preloader) return sound; // nobody minds a late frame: decoded when played
    std::lock_guard lock(inside->guard);
    inside->toDecode.push_back(sound);
    inside->moreToDecode.notify_one();
    return sound;
}

std::optional<int> Audio::freeChannel(int from) const {
    for (int number = from; number <= CHANNELS; ++number)
        if (!playing(number)) return number;
    return {};
}

void Audio::play(int number, std::shared_ptr<Sound> sound, PlayOptions options) {
    auto& channel = inside->channel(number);
    Mix_Chunk* chunk = sound->samples->decoded(sound->file);
    if (!chunk) return reportMissing("sound", sound->file.string());

    // 352800 bytes are one second. In 32 bits the product would overflow from about 4.3 MB on.
    const Millis now = inside->clock.now(), length{int64_t{chunk->alen} * 1000 / BYTES_A_SECOND};
    // A sound of 1000 ms with 2 loops lasts 3000. A duration of 2500 cuts it, one of 5000 doesn't.
    const Millis whole = options.loops < 0 ? FOR_EVER : now + length * (options.loops + 1);
    const Millis end = options.duration ? std::min(whole, now + *options.duration) : whole;
    Mix_HaltChannel(number - 1); // ends a fade, too
    Mix_PlayChannel(number - 1, chunk, options.loops);
    // The channel lets go of its old sound only here, after it was halted; its volume stays.
    channel = {.sound = std::move(sound), .end = end, .cut = end < whole, .volume = channel.volume};
}

const Sound* Audio::playing(int number) const {
    const auto& channel = inside->channel(number);
    // The clock decides, so a channel is free again while frame() may still hold its sound.
    return inside->clock.now() < channel.end ? channel.sound.get() : nullptr;
}

void Audio::setVolume(int number, float volume) {
    inside->channel(number).volume = volume;
    Mix_Volume(number - 1, mixerVolume(volume));
}

float Audio::volume(int number) const { return inside->channel(number).volume; }

void Audio::playMusic(const std::filesystem::path& file, int loops) {
    stopMusic();
    auto& music = inside->music;
    if (SDL_RWops* source = SDL_RWFromFile(file.c_str(), "rb")) music.stream = Mix_LoadMUS_RW(source, 1);
    if (!music.stream) return reportMissing("music", file.string());
    music.file = file;
    inside->turnMusic();
    // Here loops counts repeats, for SDL_mixer it counts plays: 0 becomes 1.
    Mix_PlayMusic(music.stream, loops < 0 ? -1 : loops + 1);
}

void Audio::stopMusic() {
    auto& music = inside->music;
    if (music.stream) Mix_FreeMusic(music.stream);
    music.stream = nullptr;
    music.file.clear();
    music.fade = {};
}

std::filesystem::path Audio::music() const { return inside->music.file; }

void Audio::setMusicVolume(float volume) {
    inside->music.volume = volume;
    inside->music.fade = {};
    inside->turnMusic();
}

void Audio::fadeMusic(Millis time) {
    auto& music = inside->music;
    music.fade = {.start = inside->clock.now(), .time = time, .from = music.volume, .to = 0};
}

void Audio::stepMusicBack(float share, Millis time) {
    const Millis now = inside->clock.now();
    auto& step = inside->music.step;
    // Starts from where the running glide is, so that a new one midway doesn't jump: 1 to 0.4,
    // turned back halfway, starts at 0.7.
    step = {.start = now, .time = time, .from = step.at(now), .to = share};
}

float Audio::musicVolume() const { return inside->heardMusic(); }

void Audio::pause() {
    Mix_Pause(-1);
    Mix_PauseMusic();
}

void Audio::resume() {
    Mix_Resume(-1);
    Mix_ResumeMusic();
}

void Audio::whileNobodyListens(const std::function<void()>& wait) {
    const char* driver = SDL_GetCurrentAudioDriver();
    const bool ours = !driver || std::string_view(driver) != "pipewire"; // its thread serves others, too
    // The device's thread falls asleep inside the mixer's callback and holds the mixer's lock
    // there, so wait() must keep away from the mixer.
    inside->close(ours);
    wait();
    inside->close(false);
}

void Audio::frame() {
    const Millis now = inside->clock.now();
    for (int number = 1; number <= CHANNELS; ++number) {
        auto& channel = inside->channel(number);
        if (!channel.sound || now < channel.end) continue;
        if (std::exchange(channel.cut, false)) Mix_FadeOutChannel(number - 1, CUT_FADE.count());
        // Letting go frees the samples if nobody else holds them, and that would silence a device
        // that lags behind. A sound that ends at 1000 is kept through 1200.
        if (now - channel.end > LATE) channel.sound = nullptr;
    }

    // A finished fade stays and holds the volume at 0 until setMusicVolume() or stopMusic().
    if (auto& music = inside->music; music.fade) music.volume = music.fade->at(now);
    inside->turnMusic();

    std::vector<std::string> broken;
    {
        std::lock_guard lock(inside->guard);
        // Swapped out, so that the reports are made without the lock and on the thread that calls
        // frame().
        broken.swap(inside->broken);
    }
    for (const auto& file : broken) reportMissing("sound", file);
}
