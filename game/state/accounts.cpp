// One account leaves nothing to the next, and finds its own again when it comes back to this device, unless another device has
// put its progress over it meanwhile. What belongs to the device stays: settings, hints and introductions that were shown, game
// days and rounds, whose turn it is among the offers, who has invited the player, and all that the remote files have tuned.
#include "game/state/player.h"

#include <algorithm>

namespace {
constexpr auto leftHere = "accounts";           // the group of preferences with what each account has left here
constexpr auto progressBegan = "progressBegan"; // tells one progress from another: it may move to another account

// What the preferences hold of an account.
constexpr std::string_view itsOwn[]{progressBegan, "firstTime", "firstTimeUI", "gameStartedOn_day1", "activeCity",
                                    "orderedBuildings", "puzzlePieces", "lastCards", "currentDaub", "currentDaubImage",
                                    "currentDaubColor", "currentFrame", "old_avatars", "old_avatars_objs",
                                    // of the day and the week
                                    "currentQuest", "currentDQuest", "currentDQ", "prevDQ", "partQuest", "reportedTasks",
                                    "playedDays", "dailyChallengeDay", "dailyChallengeCollect", "totalBingosDC", "usersBingosDC",
                                    "tierValues", "weekId", "weeklyCards", "weeklyGames", "OldWeeklyChallengeData",
                                    // what it has still to get, and what it has had
                                    "activeLBReward", "spinReward", "doubledSpin", "unpaidVideos", "freeclaims", "freeCards",
                                    "tokenOutLogged", "cashOutLogged", "powerUpsOutLogged", "newsHeard"};

// Of this visit only: when it comes back, the server knows better.
constexpr std::string_view passing[]{"tokenPref", "tokenId", "freeclaims_asked", "puzzleNotClaimed"};

bool isItsOwn(std::string_view key) {
    const bool offersMark = key.ends_with('_'), dicePlace = key.starts_with("currentPos");
    return offersMark || dicePlace || std::ranges::count(itsOwn, key) > 0 || std::ranges::count(Records::untold, key) > 0;
}

// Of an account that was never here.
Record beginning(bool migrated) {
    Record values{{"currentDaub", 1}, {"currentDaubImage", ""}, {"currentDaubColor", rules::usualDaubColour}};
    if (migrated)
        values.update({{"old_avatars", Record::array()}, {"old_avatars_objs", Record::object()}}); // the device stays so
    return values;
}
} // namespace

void SetGetClass::enterAccount(const std::string& uid, const Record& profile) {
    if (uid.empty()) return;
    const Record &began = field(profile, "began"), &lastBegan = preferences.get(progressBegan);
    const bool areNamed = !began.is_null() && !lastBegan.is_null();
    const bool isAnother = areNamed ? began != lastBegan : !getLastAccount().empty() && getLastAccount() != uid;
    if (isAnother) changeAccount(uid, began);
    else preferences.save({{"lastAccount", uid}, {progressBegan, began}}); // the device's progress may have moved there
    setLocalID(uid);
}

void SetGetClass::changeAccount(const std::string& uid, const Record& began) {
    Record before = Record::object(), changes = Record::object();
    for (const auto& key : preferences.keys())
        if (isItsOwn(key)) before[key] = preferences.get(key), changes[key] = nullptr;
    for (const auto key : passing) changes[std::string(key)] = nullptr;
    const Record& itsLast = preferences.get(leftHere, uid);
    const Record& leftIn = field(itsLast, progressBegan);
    const bool known = itsLast.is_object() && (leftIn.is_null() || leftIn == began);
    changes.update(known ? itsLast : beginning(before.contains("old_avatars")));
    changes.update({{"lastAccount", uid}, {progressBegan, began}});

    Identity::forgetAccount();
    CityProgress::forgetAccount();
    Profile::forgetAccount();
    Records::forgetAccount();
    Boosts::forgetAccount();
    Offers::forgetAccount();
    Daily::forgetAccount();
    Quests::forgetAccount();
    League::forgetAccount();
    EventProgress::forgetAccount();
    Puzzles::forgetAccount();
    DiceBoard::forgetAccount();
    Session::forgetAccount();
    preferences.save(leftHere, {{getLastAccount(), before}});
    preferences.save(changes);
    if (!known) setIsFirstDay(true); // unless the server says otherwise
}

void Identity::forgetAccount() {
    userName = signupDate = userType = "";
    firstTime = testing = false;
}

void CityProgress::forgetAccount() {
    unlocked = 1;
    buildings = nullptr;
}

void Profile::forgetAccount() {
    profile = nullptr;
    gains = {};
    payer = false;
    ++changes;
}

void Records::forgetAccount() {
    extra = std::make_shared<Record>();
    boosts = std::make_shared<Record>();
    stats = specials = otherInfo = loginBonus = nullptr;
    results.clear();
}

void Boosts::forgetAccount() {
    vip = false;
    vipPowerUps = std::vector<int>(rules::powerUpCount, 0);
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
}

void Quests::forgetAccount() {
    week = {{"weekId", 10}, {"compTask", 0}, {"reward", {0, 0, 0}}};
    raw = lately = {};
    dailyClaims = {};
    weeklyClaims = {};
    dailyRewards = {};
    weeklyReward = nullptr;
    allTasksOwed = payoutLeft = false;
}

void League::forgetAccount() {
    ranking = Record::object();
    reward = nullptr;
    leaveLeague();
    before = {};
}

void EventProgress::forgetAccount() {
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
}

void DiceBoard::forgetAccount() {
    keyValues = nullptr;
    keys = {};
    collected.clear();
}

void Session::forgetAccount() {
    daubers = frames = avatars = cities = Badge();
    collections.fill(Badge());
}
