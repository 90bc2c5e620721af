// What screens tell one another while the game runs: where the player is, what is new, which introductions were shown.
#pragma once
#include "game/state/badge.h"
#include "game/state/outside.h"
#include "rules/cities.h"

class Session {
public:
    explicit Session(const Outside& outside) : preferences(outside.preferences) {}

    const std::string& getScreen() const { return screen; } // "mainmenu", "card_selection", "game", "shop" ...
    void setScreen(std::string name = "") { screen = std::move(name); }
    bool getInGame() const { return inGame; } // the lobby is covered by a card selection or a round
    void setInGame(bool covered) { inGame = covered; }
    const std::string& getDesignName() const { return designName; } // of the offer shown last; events name it
    void setDesignName(std::string name = "") { designName = std::move(name); }

    // Badges. Above 0: one more is new; below 0: the player has seen them.
    int getDauberCounter() const { return daubers; }
    void setDauberCounter(int sign) { daubers.change(sign); }
    int getFrameCounter() const { return frames; }
    void setFrameCounter(int sign) { frames.change(sign); }
    int getAvatarCounter() const { return avatars; }
    void setAvatarCounter(int sign) { avatars.change(sign); }
    int getNewLooks() const { return daubers + frames + avatars; }
    int getCityCounter() const { return cities; }
    void setCityCounter(int sign) { cities.change(sign); }
    int getCollectionCounter(int city) const { return rules::isCity(city) ? int(collections[city - 1]) : 0; }
    void setCollectionCounter(int city, int sign) {
        if (rules::isCity(city)) collections[city - 1].change(sign);
    }

    // 1 once the introduction was shown on this device.
    int getSHOWDailyTour() const { return asWhole(preferences.get("show_dailyTour")); }
    void setSHOWDailyTour(int shown) { preferences.set("show_dailyTour", shown); }
    int getSHOWDailyChallenge() const { return asWhole(preferences.get("show_dailyChal")); }
    void setSHOWDailyChallenge(int shown) { preferences.set("show_dailyChal", shown); }
    int getSHOWAvatar() const { return asWhole(preferences.get("show_avatar")); }
    void setSHOWAvatar(int shown) { preferences.set("show_avatar", shown); }
    int getSHOWFortuneWheel() const { return asWhole(preferences.get("show_wheel")); }
    void setSHOWFortuneWheel(int shown) { preferences.set("show_wheel", shown); }
    int getSHOWweeklyChal() const { return asWhole(preferences.get("show_weeklyChal")); }
    void setSHOWweeklyChal(int shown) { preferences.set("show_weeklyChal", shown); }

    // Hints that the player needs no more: "gameplay", "menuButton", "navigate" ..., and of the cities: "firstOpen" ...
    bool getTutorial(std::string_view hint) const { return flag(preferences.get("tutorial"), hint); }
    void setTutorial(std::string_view hint) { mark("tutorial", hint); }
    bool getCityTutorial(std::string_view hint) const { return flag(preferences.get("cityTutorial"), hint); }
    void setCityTutorial(std::string_view hint) { mark("cityTutorial", hint); }

protected:
    void forgetAccount();

private:
    void mark(std::string_view tutorial, std::string_view hint) {
        Record hints = preferences.get(tutorial);
        if (!hints.is_object()) hints = Record::object();
        hints[std::string(hint)] = true;
        preferences.set(tutorial, std::move(hints));
    }

    Preferences& preferences;
    std::string screen, designName;
    bool inGame = false;
    Badge daubers, frames, avatars, cities;
    std::array<Badge, rules::cityCount> collections;
};
