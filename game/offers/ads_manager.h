// Offers that show at certain places of the game, such as "game_end". The remote configuration says which, when and how often:
//
//   a placement has a start, an interval and categories, of which the first one counts whose conditions the player meets;
//   a category has bundles, which take turns;
//   a bundle has offers, for payers and for others, of which one shows, or all.
//
// How far each of these has got stays on the device. It goes on also when the ration of uninvited things is used up, and nothing
// shows.
#pragma once
#include "base/task.h"
#include "game/kit/veil.h"
#include "game/shell/config.h"

#include <string>
#include <vector>

class AdsManager {
public:
    void load(); // the remote values have come; until then no placement shows anything

    // Told once the offers have closed. False: there was none. True doesn't prove that the player saw one.
    Later<bool> show(const std::string& placement) { return ask(placement, true); }
    Later<bool> help(const std::string& placement) { return ask(placement, false); } // to who can't go on: it isn't rationed

    const std::optional<std::string>& getStaticAds() const { return staticAds; } // the gift icon's record
    const Record& getSettings() const { return settings; }

private:
    struct Bundle {
        std::string turn; // the preference that keeps the place of the last offer
        std::vector<std::string> offers;
        std::string mode;
        bool random = false;
        bool rationed = true;
        int windows = windowsSoFar(); // an offer doesn't cover what the player has opened since
        bool mayCome() const;
    };
    Later<bool> ask(const std::string& placement, bool rationed);
    static bool isDue(const std::string& placement, const Record& rule);
    std::optional<std::string> chooseCategory(const std::string& placement, const Record& rule) const;
    bool applies(const std::string& placement, const std::string& category) const;
    bool leavesFreeItem(const std::string& category) const;
    std::optional<Bundle> nextBundle(const std::string& placement, const std::string& category) const;
    Bundle bundleNamed(const std::string& name, const std::string& category) const;
    Task waterfall(std::string placement, Bundle bundle, Later<bool> closed);
    Task continuous(std::string placement, Bundle bundle, Later<bool> closed);
    Task showWithFollowUp(std::string offer, std::string placement);

    Record settings = Record::object();
    std::optional<std::string> staticAds;
    Record _categoryConditions, _categoryDetails, _bundles, _bundleCondition, _idsCondition; // each by name
    bool _showing = false;                                                                   // a row of offers is under way
    Scope scope;
};

inline AdsManager& offers() { return *config.classes.adsManager; }
