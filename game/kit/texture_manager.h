// The sheets and fonts of the game. A screen names its sheet once and draws frames by name:
//
//   panel->image(art::mainmenu["playup"], {.x = 960});
//
// A sheet is loaded when its first frame is asked for. Releasing it only forgets it here: pictures on the screen keep
// their pixels, and the next frame that somebody asks for loads the sheet again.
#pragma once
#include "engine/picture.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>

class TextureManager {
public:
    explicit TextureManager(std::string platform);

    std::shared_ptr<Sheet> getTexture(std::string_view key); // null for a sheet that the packs don't hold
    void destroyTexture(std::string_view key);

    // Files by role: "normal_font", "normal_font_num" (digits of cards and balls), "ExtraBold", "bold_font".
    // Empty: the engine's default font.
    void changeFontPerLang(std::string_view language);
    std::string getFontFileName(std::string_view role) const;
    static std::string getFontLangFileName(std::string_view language); // for a language's own name

private:
    std::map<std::string, std::shared_ptr<Sheet>, std::less<>> allTextures;
    std::map<std::string, std::string, std::less<>> fonts;
};

class Art {
public:
    constexpr explicit Art(std::string_view key) : key(key) {}
    Frame operator[](std::string_view frame) const; // a missing name is logged and draws nothing
    Frame find(std::string_view frame) const;       // empty and silent when there is none
    bool has(std::string_view frame) const { return static_cast<bool>(find(frame)); }
    Point size(std::string_view frame) const;
    void load() const;    // ahead of its first frame, so that nobody has to wait for it then
    void release() const; // a closing screen gives its sheet back
    std::string_view key;
};

namespace art {
inline constexpr Art avatarNFlag{"avatarNFlag"}, cardSelection{"cardSelection"}, city{"city"}, cityBuild{"cityBuild"},
    cityUnlock{"cityUnlock"}, converter{"converter"}, dailyPayout{"dailyPayout"}, dailyQuest{"dailyQuest"},
    dailySpin{"dailySpin"}, dailyTour{"dailyTour"}, daubs{"daubs"}, game{"game"}, game_items{"game_items"},
    halloween_event{"halloween_event"}, loading{"loading"}, loginBonus{"loginBonus"}, mainmenu{"mainmenu"},
    maintenancePopup{"maintenancePopup"}, profile{"profile"}, purchase_popups{"purchase_popups"}, puzzle_event{"puzzle_event"},
    reconnect{"reconnect"}, shop{"shop"}, slidemenu{"slidemenu"}, tutorial{"tutorial"}, vip{"vip"},
    weeklyChallenge{"weeklyChallenge"};
}

// The font for a role in the player's language, for TextOptions::font.
std::string fontFor(std::string_view role);
