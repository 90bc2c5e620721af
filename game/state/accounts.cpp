// One account leaves nothing to the next. What belongs to the device stays: settings, hints that were shown, game days, and all
// that the remote files have tuned.
#include "game/state/player.h"

namespace {
void erase(Preferences& preferences, std::initializer_list<const char*> keys) {
    for (const char* key : keys) preferences.set(key, nullptr);
}
} // namespace

void SetGetClass::enterAccount(const std::string& uid) {
    if (uid.empty()) return;
    if (!getLastAccount().empty() && getLastAccount() != uid) {
        Identity::forgetAccount();
        Days::forgetAccount();
        Cities::forgetAccount();
        Profile::forgetAccount();
        Records::forgetAccount();
        Boosts::forgetAccount();
        Offers::forgetAccount();
        Daily::forgetAccount();
        Quests::forgetAccount();
        League::forgetAccount();
        Events::forgetAccount();
        Puzzles::forgetAccount();
        DiceBoard::forgetAccount();
        Session::forgetAccount();
    }
    if (getLastAccount() != uid) setLastAccount(uid);
    setLocalID(uid);
}

void Identity::forgetAccount() {
    userName = signupDate = userType = "";
    firstTime = testing = false;
    erase(preferences, {"tokenPref", "tokenId"}); // the next account has to be told the push token too
}

void Days::forgetAccount() { erase(preferences, {"weeklyCards", "weeklyGames"}); }

void Cities::forgetAccount() {
    unlocked = 1;
    buildings = nullptr;
    erase(preferences, {"activeCity", "orderedBuildings"});
}

void Profile::forgetAccount() {
    profile = nullptr;
    gains = {};
    payer = false;
    ++changes;
    erase(preferences, {"freeclaims_asked"}); // held against its balances
    preferences.save({{"currentDaub", 1}, {"currentDaubImage", ""}, {"currentDaubColor", tables::usualDaubColour}});
    if (!preferences.get("old_avatars").is_null()) // the device stays migrated
        preferences.save({{"old_avatars", Record::array()}, {"old_avatars_objs", Record::object()}});
}

void Records::forgetAccount() {
    extra = std::make_shared<Record>();
    boosts = std::make_shared<Record>();
    stats = otherInfo = loginBonus = nullptr;
    specials = Record::object();
    results.clear();
    refunds = inviteGiven = inviteReward = 0;
}

void Boosts::forgetAccount() {
    setVIP(false);
    erase(preferences, {"madeGoodOn"});
    vipPowerUps = std::vector<int>(tables::powerUpCount, 0);
    wheelRewards = nullptr;
}

void Offers::forgetAccount() {
    asPayer = false;
    gift.reset();
    videosLeft.reset();
}

void Daily::forgetAccount() {
    tournament = payout = yesterday = nullptr;
    bingosBefore = 0;
    erase(preferences, {"tierValues", "usersBingosDC", "dailyChallengeCollect", "activeLBReward", "spinReward"});
}

void Quests::forgetAccount() {
    week = {{"weekId", 10}, {"compTask", 0}, {"reward", {0, 0, 0}}};
    dailyClaims = {};
    weeklyClaims = {};
    dailyRewards = {};
    weeklyReward = nullptr;
    erase(preferences, {"currentQuest", "currentDQuest", "reportedTasks"});
}

void League::forgetAccount() {
    ranking = Record::object();
    reward = nullptr;
    leaveLeague();
    before = {};
    erase(preferences, {"OldWeeklyChallengeData"});
}

void Events::forgetAccount() {
    userEventName.clear();
    xp = 0;
    potions = rewards = onOffer = nullptr;
    newPotions = Badge(-1);
}

void Puzzles::forgetAccount() {
    state.clear();
    puzzle = 1;
    pieces = xp = unclaimed = 0;
    found.reset();
    erase(preferences, {"puzzlePieces", "puzzleNotClaimed"});
}

void DiceBoard::forgetAccount() {
    keyValues = nullptr;
    keys = {};
    collected.clear();
    for (int city = 1; city <= tables::cityCount; ++city) preferences.set(position(city), nullptr);
}

void Session::forgetAccount() {
    daubers = frames = avatars = cities = Badge();
    collections.fill(Badge());
}
