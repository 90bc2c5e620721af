// Who the player is. Texts are empty when there is none.
#pragma once
#include "game/state/given.h"
#include "game/state/outside.h"

class Identity {
public:
    explicit Identity(const Outside& outside) : preferences(outside.preferences), logEvent(outside.logEvent) {}

    const std::string& getLocalID() const { return localId; } // the player's id on the server
    void setLocalID(const Record& uid) { localId = asText(uid, localId); }
    // The account that the device's records of tasks, weeks and puzzles are about.
    const std::string& getLastAccount() const { return heldText(preferences.get("lastAccount")); }
    const std::string& getUserName() const { return userName; }
    void setUserName(const Record& name) { userName = asText(name, userName); }
    const std::string& getSignupDate() const { return signupDate; }
    void setSignUpDate(const Record& date) { signupDate = asText(date, signupDate); }

    // The device's own id, for the session with the server.
    const std::string& getuserId() const { return heldText(preferences.get("userId")); }
    void setuserId(const std::string& id) { preferences.set("userId", id); }

    // Who has invited the player. Without an id: forgotten.
    const std::string& getDynamicUid() const { return heldText(preferences.get("dynamicUID")); }
    void setDynamicUid(const std::string& id = "");

    bool getFirstTimeUser() const { return firstTime; } // as the server says at this start
    void setFirstTimeUser(const Record& value) { firstTime = asFlag(value); }
    bool getFirstTimeUI() const { return asWhole(preferences.get("firstTimeUI")) > 0; } // has played a round
    void setFirstTimeUI(int value) { preferences.set("firstTimeUI", value); }

    // The group of players in which something is tried out. Events name the type when both are set.
    const std::string& getUserType() const { return userType; }
    void setUserType(const Record& type = {}) { userType = asText(type); }
    bool getABTesting() const { return testing; }
    void setABTesting(const Record& marker) { testing = asFlag(marker, testing); }

protected:
    void forgetAccount();

private:
    Preferences& preferences;
    decltype(Outside::logEvent) logEvent;
    std::string localId, userName, signupDate, userType;
    bool firstTime = false, testing = false;
};
