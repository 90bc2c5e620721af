// What the game sounds like: effects by name, the round's music, and the caller of the balls.
//
//   playSound(sounds::BUTTON_SUB);
//   config.libs.audioManager->playVoice(17);
#pragma once
#include "base/task.h"
#include "engine/audio.h"
#include "game/shell/config.h"

#include <map>
#include <string>
#include <string_view>

namespace sounds {
inline constexpr std::string_view BUTTON_COLLECT = "button_collect", BUTTON_MAIN = "button_main", BUTTON_MISC = "button_misc",
                                  BUTTON_MISC2 = "button_misc2", BUTTON_MISC3 = "button_misc3",
                                  BUTTON_PURCHASE = "button_purchase", BUTTON_SLEEVE = "button_sleeve", BUTTON_SUB = "button_sub",
                                  BOOST_ACTIVE = "boost_active", CITY_CHANGE = "citychange", DAILY_SPIN = "dailyspin_spin",
                                  INGAME_BADCALL = "ingame_badcall", INGAME_DAUB = "ingame_daub",
                                  INGAME_FINALBINGO = "ingame_finalbingo", INGAME_LASTBINGOS = "ingame_lastbingos",
                                  INGAME_POWERUP_READY = "ingame_powerup_ready", INGAME_REWARD_DAUB = "ingame_reward_daub",
                                  INGAME_REWARDSCR_OPEN = "ingame_rewardscreen_open",
                                  INGAME_REWARDSCR_OPEN_APPEAR = "ingame_rewardscreen_reward_appear",
                                  REWARD_TOKEN = "reward_bingotoken_update", REWARD_CASH = "reward_cash_update",
                                  REWARD_MISC = "reward_misc", REWARD_MISC2 = "reward_misc2", REWARD_MISC3 = "reward_misc3",
                                  DICE_ROLLBTN = "rollgame_button_roll", DICE_ROLLSPIN = "rollgame_diceroll",
                                  DICE_REWARD_APPEAR = "rollgame_reward_appear", DICE_REWARD_APPEAR2 = "rollgame_reward_appear2",
                                  BTN_BUILD = "btn_build", CITY_BUILDING = "building", CITY_COMPLETE = "city_complete",
                                  STAR_FILL = "starfill";
// Music.
inline constexpr std::string_view INGAME_BG1 = "ingame_bg1", INGAME_BG2 = "ingame_bg2";
} // namespace sounds

struct SoundOptions {
    std::optional<float> volume = {}; // without one, the volume that the sound before it had on the same channel
    int loops = 0;                    // how often it is repeated; -1 for ever
    std::optional<Millis> duration = {};
};

struct MusicOptions {
    float volume = 1;
    int loops = -1;
};

// Reads the preferences "sound", "music" and "voice" whenever something is to be played. Names that it doesn't know are silent,
// and reported as missing.
class AudioManager {
public:
    static constexpr float ROUND_MUSIC = 0.3; // the volume under the caller's voice

    AudioManager(); // loads all effects

    void playSound(std::string_view name, SoundOptions options = {});

    void playMusic(std::string_view name, MusicOptions options = {}); // one track at a time; an unknown name only stops it
    void muteGameMusic();                                             // it goes on silently
    void unMuteGameMusic();
    void stopMusic();
    void stopMusicWithFadeOut();

    void setVoicePath(std::optional<int> set = {});                   // 1 to 3, or one of them by chance
    void playVoice(int number);                                       // 1 to 75
    void playVoice(std::string_view word, SoundOptions options = {}); // "B", or a word with its take: "bingo2"

    // The caller has one mouth. Waits until it is free, then keeps it for as long as the words take that follow. False: he still
    // speaks, and it is too late for a ball.
    static constexpr Millis WORD = 900ms; // a number or "Bingo!"
    Async<bool> callerIsFree(Millis words = 0ms);
    void sayInTurn(std::string word); // when he is free, whoever asked may have gone by then

private:
    bool play(std::string_view name, const SoundOptions& options);
    Task speak(std::string word);
    std::map<std::string, std::shared_ptr<Sound>, std::less<>> loaded; // effects, and the clips of one voice
    std::map<std::string, Millis, std::less<>> begun;                  // the effects, when last
    Timer fadeEnd, stepForward;
    Millis speaksUntil{0};
    Scope speech;
};

// Shorthand for screens.
inline void playSound(std::string_view name, SoundOptions options = {}) { config.libs.audioManager->playSound(name, options); }

// The caller says a word, "ready", "go", "bingo" or "roundover", in one of its three takes.
void say(std::string_view word);
