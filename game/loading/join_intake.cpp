#include "game/loading/join_intake.h"

#include "engine/engine.h"
#include "engine/preferences.h"
#include "game/connection/connection.h"
#include "game/events/art_prefetch.h"
#include "game/shell/config.h"
#include "game/shell/firebase.h"
#include "game/state/player.h"
#include "game/store/in_app_shopping_manager.h"

#include <bit>

namespace {
constexpr int firstPuzzles = 6, allPuzzles = tables::puzzleCount;

Preferences& preferences() { return *engine().preferences; }

// ---- what nobody waits for: it may arrive when the lobby already shows

Record usualPuzzleNames() {
    Record names = Record::array();
    for (int number = 1; number <= allPuzzles; ++number) names.push_back("puzzle" + std::to_string(number));
    return names;
}

void fetchRemoteValues() {
    const auto fetched = [] {
        const auto& firebase = config.classes.firebase;
        if (config.CLIENT_DEBUG_MODE || !firebase || !firebase->getFetchedData("puzzleIds"))
            player().setPuzzleImageName(usualPuzzleNames());
        else player().setPuzzleImageName(firebase->getFetchedRecord("puzzleIds"));
        prefetchPuzzles(1, firstPuzzles);
    };
    if (config.CLIENT_DEBUG_MODE || !config.classes.firebase) fetched();
    else config.classes.firebase->fetchData().then(fetched);
}

// A copy of the phone's push token waits under each of two keys until the server has confirmed it.
constexpr int confirmed = 1;

void sendPushToken(const char* key) {
    const Record token = preferences().get(key);
    if (token.is_null() || token == confirmed) return;
    connection().request("connector.entryHandler.updateNotificationToken", {{"token", token}},
                         [key](const Record&) { preferences().set(key, confirmed); });
}

void claimInvitation(const std::string& inviter) {
    if (inviter.empty()) return;
    connection().request("connector.entryHandler.giveDynamicReward", {{"hostId", inviter}}, [](const Record& reply) {
        const Record& reward = field(reply, "reward");
        if (!flag(reply, "taken") || reward.is_null() || reward == false) return;
        Record& extra = player().getExtraData();
        extra["invite_reward"] = reward;
        extra["profile_details"] = field(reply, "powerUps");
        preferences().set("firstTime", nullptr);
        if (config.isIOS()) player().setDynamicUid();
    });
}

void makeInvitationLink() {
    const Record& link = field(player().getExtraData(), "invite_link");
    if (!config.classes.firebase || !link.is_string() || link.get_ref<const std::string&>().size() >= 10) return;
    const auto make = [] {
        config.classes.firebase->getLink(player().getLocalID()).then([](const LinkAnswer& answer) {
            if (!answer.error.empty() || answer.link.empty()) return;
            connection().request("connector.entryHandler.updateInviteLink", {{"link", answer.link}},
                                 [link = answer.link](const Record& reply) {
                                     if (flag(reply, "success")) player().getExtraData()["invite_link"] = link;
                                 });
        });
    };
    if (config.isIOS()) engine().timers.after(2s, make);
    else make();
}

// ---- the reply to the entry

void takeExtendedProfile(const Record& extended) {
    if (!config.token.empty() && preferences().get("tokenPref") != confirmed)
        preferences().save({{"tokenPref", config.token}, {"tokenId", config.token}});
    sendPushToken("tokenPref");

    player().setRewardUnlock(field(extended, "reward_unlock"));
    const Record gift = recordFrom(field(extended, "manual_reward"));
    if (number(gift, "t") > 0 || number(gift, "c") > 0 || number(gift, "p") > 0) player().setManualReward(gift);
    if (Record buildings = listFrom(field(extended, "city_building")); buildings.is_array()) {
        auto& cities = buildings.get_ref<Record::array_t&>();
        cities.resize(Cities::getCityCount(), 0);
        player().setCityBuildingData(buildings);
    }
    player().setUserEventName(field(extended, "event_name"));
    player().setPuzzleStringCal(field(extended, "puzzle_info"));
    if (const int puzzle = player().getUnlockedPuzzle(); puzzle > firstPuzzles)
        prefetchPuzzles(firstPuzzles, std::min(puzzle + 2, allPuzzles));

    player().setPuzzleXpReq(field(extended, "puzzle_xpReq"));
    if (const Record counts = countsFrom(field(extended, "event_req")); counts.is_array()) {
        Record potions = Record::object();
        for (size_t i = 0; i < tables::potions.size(); ++i)
            potions[std::string(tables::potions[i].count)] = i < counts.size() ? counts[i] : Record(0);
        player().setPotionsData(potions);
    }
    player().setEventXpReq(field(extended, "event_xpReq"));
    player().setEventReward(recordFrom(field(extended, "event_reward")));
    player().setEventXp(field(extended, "event_xp"));
}

// A set of three bits for each city; 8 stands for all three with their reward taken.
void takeCityKeys(const Record& diceKeys) {
    Record keys = countsFrom(diceKeys);
    if (!keys.is_array()) return;
    for (size_t i = 0; i < keys.size(); ++i) {
        const int city = static_cast<int>(i) + 1;
        if (keys[i] == 8) {
            player().setCollectKeyReward(city);
            keys[i] = 7;
        }
        const int held = std::popcount(keys[i].get<unsigned>() & 7);
        while (tables::isCity(city) && player().getCitiesTreaserKey(city) < held) player().setCitiesTreaserKey(city);
    }
    player().setCitiesKeyValues(keys);
}

// Which hints the player has seen on this device; some are never shown.
void createTutorialRecords() {
    const auto create = [](const char* key, Record record) {
        if (!preferences().has(key)) preferences().set(key, std::move(record));
    };
    create("tutorial", {{"finished", false},
                        {"gameplay", false},
                        {"shadowCard", false},
                        {"dailyReward", false},
                        {"roll", true},
                        {"menuButton", false},
                        {"unlockCity", false},
                        {"navigate", false},
                        {"collection", true},
                        {"booster", false},
                        {"dailyTour", false}});
    create("cityTutorial", {{"finished", false}, {"firstOpen", false}, {"afterFirstGame", false}});
}

void takeProfile(const Record& lobbyData) {
    const Record& profile = field(lobbyData, "profileData");
    if (!profile.is_object()) return;
    int refunds = 0;
    for (const auto& tokens : field(lobbyData, "refunds")) refunds += asWhole(tokens);
    player().addRefunds(refunds);
    player().setSpecials(field(lobbyData, "specials"));
    player().setProfileData(profile);
    if (const Record& cities = field(profile, "cities"); !cities.is_null()) player().setUnLockedCities(cities);
}

void takeWeek(const Record& otherInfo) {
    const Record& rewards = field(otherInfo, "rewardData");
    if (const Record& reward = field(rewards, "rewardArr"); !reward.is_null()) player().setWCRewards(reward);
    if (const Record& rank = field(rewards, "rankData"); rank.is_object()) {
        player().setLeagueId(field(rank, "leagueId"));
        player().setLeagueRank(field(rank, "rank"));
        player().setWeeklyBingo(field(rewards, "userBingos"));
    }
    if (const auto week = wholeFrom(field(otherInfo, "week_id"))) {
        if (*week != player().getWeekId()) {
            player().setWeeklyCards(0);
            player().setWeeklyGames(0);
        }
        player().setWeekID(*week);
    }
}
} // namespace

Async<Joined> takeJoin(Record lobbyData, std::string eventName) {
    if (!eventName.empty()) player().setEventName(eventName);
    fetchRemoteValues();
    const Record extended = field(lobbyData, "extdProfileDetails");
    if (extended.is_object()) takeExtendedProfile(extended);
    connection().request("connector.entryHandler.getUTCtime", {{"u", "fsa"}},
                         [](const Record& reply) { player().setUTCTime(field(reply, "seconds")); });
    const auto reply = co_await connection().request("connector.entryHandler.getOtherInfo", {{"isVIP", player().getVIP()}});
    if (!reply) co_return Joined::unanswered;
    const Record& otherInfo = *reply;

    player().setLoginBonusReward(field(otherInfo, "loginBounus"));
    player().setNewWeekId(field(field(otherInfo, "rewardData"), "week_id"));
    player().setCurrentWeeklyCData(field(extended, "quest_info"));
    if (player().getVIP()) player().setVIPPowerUps(field(otherInfo, "VIPPowers"));
    player().setWeeklyLeagueInfo(field(otherInfo, "weeklyChallengeInfo"));
    player().setExtraData(field(lobbyData, "extraDetails"));
    takeCityKeys(field(player().getExtraData(), "dice_keys"));
    player().setFirstTimeUser(field(lobbyData, "firstTime"));
    preferences().set("waitForFirestTime", true);
    createTutorialRecords();
    player().setDailyTourData(field(lobbyData, "dailyTournament"));
    takeProfile(lobbyData);
    player().setStatsData(field(lobbyData, "statsData"));
    player().setSignUpDate(field(lobbyData, "signup_date"));
    player().setLocalID(field(lobbyData, "uid"));
    const Record& userType = field(lobbyData, "userType");
    player().setUserType(userType);
    if (!userType.is_null()) player().setABTesting(1);
    player().setUserName(text(lobbyData, "username")); // another account may have none
    if (!player().getUserName().empty()) sendPushToken("tokenId");
    player().setActiveBoostTime(player().getExtraData());
    player().setPowerUps(field(field(lobbyData, "profileData"), "power_ups"));
    player().setOtherInfo(otherInfo);
    if (const Record& payout = field(lobbyData, "winningReward"); payout != 0) player().setDTRewards(payout);
    player().setWeeklyRemainingDays(player().getTodaysDayOfWeek());
    takeWeek(otherInfo);
    shopping().settlePurchases();

    if (connection().isGuest() != true && !connection().getUsername()) co_return Joined::nameless;

    if (player().getFirstTimeUser()) preferences().set("firstTime", true);
    if (asFlag(preferences().get("firstTime"))) {
        if (config.isIOS()) claimInvitation(player().getDynamicUid());
        else if (config.classes.firebase) config.classes.firebase->fetchDynamicLink().then(claimInvitation);
    }
    makeInvitationLink();
    co_return Joined::ready;
}
