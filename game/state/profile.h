// The player's profile as the server sends it: balances, power-ups, level, looks and collections.
//
// It is held whole, with the fields that this build doesn't know. Setters change a field only when the profile has it:
// before the player has joined they do nothing.
#pragma once
#include "game/state/city_progress.h"
#include "game/state/days.h"
#include "game/state/gain.h"
#include "game/state/identity.h"
#include "rules/levels.h"

class Profile {
public:
    Profile(const Outside& outside, Identity& identity, const Days& days, const CityProgress& cities);

    // The record itself: what one screen changes in it, all others see. Null before the player has joined.
    Record& getProfileData() { return profile; }
    void setProfileData(const Record& record);

    std::optional<int> getCredits() const { return held("credits"); } // tokens
    void setCredits(const Record& tokens) { setBalance("credits", tokens); }
    void addCreadits(int64_t tokens) { setCredits(getCredits().value_or(0) + tokens); } // below 0 to spend
    std::optional<int> getCash() const { return held("coins"); }
    void setCash(const Record& cash) { setBalance("coins", cash); }
    void addCash(int64_t cash) { setCash(getCash().value_or(0) + cash); }

    // A count for each of the ten kinds.
    const Record& getPowerUps() const { return field(profile, "power_ups"); }
    void setPowerUps(const Record& counts) { setBalance("power_ups", kindsFrom(counts)); }
    void addPowerUps(const Record& counts);
    int getPowerUpsCount() const; // all kinds together

    // Balances are written by the connection, in the order in which the server tells them: connection/goods.h.
    Amounts getBalances() const { return {getCredits().value_or(0), getCash().value_or(0), getPowerUpsCount()}; }
    Gain holdBack(const Amounts& amounts) { return gains.add(amounts); } // of what the player holds already
    int64_t getShown(Balance balance) const;                             // what counters show: all but that
    int getProfileChanges() const { return changes; }                    // goes up whenever a setter has changed something

    int getCurrentLevel() const { return held("level").value_or(1); }
    void setCurrentLevel(const Record& level) { set("level", level); }
    // Each round opens one city, however many levels it brings: so many until this one, whose level is reached. Else 0.
    int getRoundsToCity(int city) const;
    static const auto& getXpLevels() { return rules::experience; } // at which each level begins

    // Ids of what the player wears, and lists of what the player owns. An id joins a list, a list replaces it.
    int getCurrentFrame() const { return held("current_frame").value_or(0); }
    void setCurrentFrame(const Record& id) { set("current_frame", id); }
    std::optional<int> getCurrentAvatar() const { return held("avatar"); }
    void setCurrentAvatar(const Record& id) { set("avatar", id); }
    std::optional<int> getCurrentFlag() const { return held("cflag"); }
    void setCurrentFlag(const Record& id) { set("cflag", id); }
    void setCurrentDauber(const Record& id) { set("current_dauber", id); }
    void setDaubColour(const Record& colour) { set("daub_colour", colour); }
    void setUnlockedFrame(const Record& idOrList) { own("frames", idOrList); }
    void setUnlockedAvatar(const Record& idOrList) { own("unlocked_avatar", idOrList); }
    void setUnlockedDauber(const Record& idOrList) { own("daubers", idOrList); }
    void setDaubers(int id); // joins unless it is there already
    const std::string& getProfilePicLink() const { return heldText(field(profile, "profile_pic")); }

    // Items that the player holds of a city's collection.
    int getCollections(int city) const;
    void setCollections(int city, int count);
    void updateCollections(int city, int more) { setCollections(city, getCollections(city) + more); }
    bool needsItems(int city) const; // for its collection or its buildings

    bool isPayer() const { return payer; } // screens ask getIsPurchased()
    void setIsPurchased(bool value) { payer = value; }

    // What most events tell about the player.
    Record commonEventParams() const;
    // Tells once when a balance has run low. The round says when it is out of power-ups, whatever their number.
    void setOutOfLogs(bool outOfPowerUps = false);

protected:
    void forgetAccount();

private:
    std::optional<int> held(std::string_view name) const { return wholeFrom(field(profile, name)); }
    bool set(std::string_view name, const Record& value);
    void setBalance(std::string_view name, const Record& value) {
        if (set(name, value)) setOutOfLogs();
    }
    void own(std::string_view list, const Record& idOrList);

    Preferences& preferences;
    decltype(Outside::logEvent) logEvent;
    decltype(Outside::migrateAvatars) migrateAvatars;
    Identity& identity;
    const Days& days;
    const CityProgress& cities;
    Record profile;
    Gains gains;
    int changes = 0;
    bool payer = false;
};
