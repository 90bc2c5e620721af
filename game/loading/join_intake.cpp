#include "game/loading/join_intake.h"

#include "base/preferences.h"
#include "engine/engine.h"
#include "game/city/build_state.h"
#include "game/connection/connection.h"
#include "game/daily/bonus_popups.h"
#include "game/events/art_prefetch.h"
#include "game/loading/loading_scene.h"
#include "game/loading/remote_files.h"
#include "game/lobby/errands.h"
#include "game/offers/ads_manager.h"
#include "game/offers/custom_ads.h"
#include "game/offers/icon_ads.h"
#include "game/shell/config.h"
#include "game/shell/firebase.h"
#include "game/state/player.h"
#include "game/store/vip.h"
#include "game/top_bar/top_menu.h"

#include <bit>

namespace {
constexpr int firstPuzzles = 6, allPuzzles = rules::puzzleCount;

Preferences& preferences() { return *engine().preferences; }

// ---- what nobody waits for: it may arrive when the lobby already shows

Record usualPuzzleNames() {
    Record names = Record::array();
    for (int number = 1; number <= allPuzzles; ++number) names.push_back("puzzle" + std::to_string(number));
    return names;
}

int valuesOf = 0; // which of the server's days

void fetchRemoteValues() {
    valuesOf = player().getServerDay();
    const auto fetched = [] {
        const auto& firebase = config.classes.firebase;
        if (config.CLIENT_DEBUG_MODE || !firebase->getFetchedData("puzzleIds")) player().setPuzzleImageName(usualPuzzleNames());
        else player().setPuzzleImageName(firebase->getFetchedRecord("puzzleIds"));
        prefetchPuzzles(1, firstPuzzles);
        if (!config.CLIENT_DEBUG_MODE || config.isSimulator()) {
            customAds().load();
            offers().load();
            iconAds().load();
        }
        config.classes.vipIcon->load();
        topMenu().updateData(); // its special offer
    };
    if (config.CLIENT_DEBUG_MODE) fetched();
    else config.classes.firebase->fetchData().then(fetched);
}

void claimInvitationOf(const std::string& inviter) {
    if (inviter.empty()) return;
    connection().settleGoods("connector.entryHandler.giveDynamicReward", {{"hostId", inviter}}, [](const Record& reply) {
        player().addInviteReward(whole(reply, "reward"));
        preferences().set("firstTime", nullptr);
        if (!player().getDynamicUid().empty()) player().setDynamicUid();
    });
}

// The server grants it on a player's first day alone. So it is asked for as soon as a link has come, and after each entry until
// then.
void claimInvitation() {
    if (!asFlag(preferences().get("firstTime"))) return;
    const auto& inviter = player().getDynamicUid();
    if (config.isIOS() || !inviter.empty()) claimInvitationOf(inviter);
    else config.classes.firebase->fetchDynamicLink().then(claimInvitationOf);
}

void makeInvitationLink() {
    const Record& link = field(player().getExtraData(), "invite_link");
    if (!link.is_string() || link.get_ref<const std::string&>().size() >= 10) return;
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
    tellPushToken();
    player().setRewardUnlock(field(extended, "reward_unlock"));
    const Record gift = recordFrom(field(extended, "manual_reward"));
    const bool waits = number(gift, "t") > 0 || number(gift, "c") > 0 || number(gift, "p") > 0;
    player().setManualReward(waits ? gift : Record());
    if (Record buildings = listFrom(field(extended, "city_building")); buildings.is_array()) {
        auto& cities = buildings.get_ref<Record::array_t&>();
        cities.resize(CityProgress::getCityCount(), 0);
        player().setCityBuildingData(buildings);
    }
    player().setUserEventName(field(extended, "event_name"));
    player().setPuzzleStringCal(field(extended, "puzzle_info"));
    player().setPuzzleXpReq(field(extended, "puzzle_xpReq"));
    if (const Record counts = countsFrom(field(extended, "event_req")); counts.is_array()) {
        Record potions = Record::object();
        for (size_t i = 0; i < rules::potions.size(); ++i)
            potions[std::string(rules::potions[i].count)] = i < counts.size() ? counts[i] : Record(0);
        if (potions != player().getPotionsData()) player().setPotionsData(potions); // their badge begins anew
    }
    player().setEventXpReq(field(extended, "event_xpReq"));
    player().setEventReward(recordFrom(field(extended, "event_reward")));
    player().setEventXp(field(extended, "event_xp"));
    player().enterWeek(field(extended, "quest_info"));
    countOrderedBuildings();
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
        while (rules::isCity(city) && player().getCitiesTreaserKey(city) < held) player().setCitiesTreaserKey(city);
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

// Who has played on another device knows the way into a round, and who has built the one into build mode. What is open there
// isn't unlocked here.
void skipFirstSteps() {
    if (whole(player().getProfileData(), "experience") <= 0 || player().getGamesPlayed() > 0) return;
    player().setTutorial("gameplay");
    player().setCityTutorial("firstOpen");
    player().setSHOWDailyChallenge(1);
    if (player().getCurrentLevel() > 1) player().setSHOWDailyTour(1);
    if (player().getCollectionCountArray(1) != 0) player().setCityTutorial("afterFirstGame");
}

void takeProfile(const Record& lobbyData) {
    const Record& profile = field(lobbyData, "profileData");
    if (!profile.is_object()) return;
    player().setSpecials(field(lobbyData, "specials"));
    player().setProfileData(profile);
    if (const Record& cities = field(profile, "cities"); !cities.is_null()) player().setUnLockedCities(cities);
}

// Until the server knows that they were heard, it tells the same news again.
bool isHeardBefore(const Record& toldAt) {
    if (asNumber(toldAt) <= asNumber(preferences().get("newsHeard"))) return !toldAt.is_null();
    preferences().set("newsHeard", toldAt);
    return false;
}

// Their popups come at the next chance. Answers the refunded tokens.
int announceBonuses(const Record& lobbyData) {
    const Record& extra = field(lobbyData, "extraDetails");
    for (const auto& earlier : field(extra, "unheard")) announceBonuses(earlier); // its answer may have got lost
    int refunds = 0;
    for (const auto& tokens : field(lobbyData, "refunds")) refunds += std::max(0, asWhole(tokens));
    if (isHeardBefore(field(extra, "toldAt"))) return refunds;
    player().addRefunds(refunds);
    player().addInviteGiven(whole(extra, "invite_given"));
    player().addInviteReward(whole(extra, "invite_reward"));
    player().addPurchases(field(extra, "cameAlong"));
    if (flag(extra, "missedGame")) player().setMissedGame();
    return refunds;
}

// Refunds and the bonuses of invitations aren't in the profile yet: the server adds them after this reply. When it tells of them
// again, they are.
void takeBonuses(const Record& lobbyData) {
    for (const auto& earlier : field(lobbyData, "overtaken")) // these are in the balances by now
        if (text(earlier, "uid") == text(lobbyData, "uid")) announceBonuses(earlier);
    player().addCreadits(announceBonuses(lobbyData));

    Record& extra = player().getExtraData();
    if (!extra.is_object()) return;
    player().setPowerUps(field(extra, "profile_details"));
    for (const char* name : {"profile_details", "invite_given", "invite_reward", "cameAlong", "missedGame", "unheard", "toldAt"})
        extra.erase(name);
}

void takeLobbyData(const Record& lobbyData) {
    auto& who = player();
    who.enterAccount(text(lobbyData, "uid"), field(lobbyData, "profileData"));
    who.setUserName(text(lobbyData, "username"));
    who.setSignUpDate(field(lobbyData, "signup_date"));
    const Record& userType = field(lobbyData, "userType");
    who.setUserType(userType);
    if (!userType.is_null()) who.setABTesting(1);

    takeProfile(lobbyData);
    who.setStatsData(field(lobbyData, "statsData"));
    who.setExtraData(field(lobbyData, "extraDetails"));
    who.setActiveBoostTime(who.getExtraData());
    takeBonuses(lobbyData);
    takeCityKeys(field(who.getExtraData(), "dice_keys"));
    if (const Record& extended = field(lobbyData, "extdProfileDetails"); extended.is_object()) takeExtendedProfile(extended);
    who.setDailyTourData(field(lobbyData, "dailyTournament"));
    const Record& payout = field(lobbyData, "winningReward");
    who.setDTRewards(payout != 0 ? payout : Record());
    who.timersChanged.tell();
}

// ---- what is asked after every entry

void takeWeek(const Record& otherInfo) {
    const Record& rewards = field(otherInfo, "rewardData");
    player().setWCRewards(field(rewards, "rewardArr")); // or none: it may have been paid without an answer
    player().leaveLeague();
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

void takeMembership(const Record& otherInfo) {
    auto& who = player();
    if (const Record& vip = field(otherInfo, "isVIP"); !vip.is_null()) {
        const double until = number(otherInfo, "vipUntil");
        who.setVIP(asFlag(vip, who.getVIP()), until > 0 ? until : Boosts::endless);
    }
    if (!who.getVIP()) return;
    who.setVIPPowerUps(field(otherInfo, "VIPPowers"));
    if (const Record& played = field(otherInfo, "vipCardsPlayed"); !played.is_null()) {
        if (asFlag(played)) who.setLastFreeCards(); // perhaps on another device
        else who.resetLastFreeCards();              // or given back, with a round that broke off
    }
}

void takeOtherInfo(const Record& otherInfo, Millis age) {
    if (isFailure(otherInfo)) return;
    player().setLoginBonusReward(field(otherInfo, "loginBounus"));
    player().setNewWeekId(field(field(otherInfo, "rewardData"), "week_id"), age);
    player().setFirstDayLeft(field(otherInfo, "firstDayLeft"));
    takeMembership(otherInfo);
    player().setWeeklyLeagueInfo(field(otherInfo, "weeklyChallengeInfo"));
    player().setOtherInfo(otherInfo);
    player().setVideosLeft(field(otherInfo, "videosLeft"));
    takeWeek(otherInfo);
    settleLoginBonus(field(otherInfo, "loginBonusDue"));
    topMenu().updateData(); // the league
}

GameNetworker::Reply askOtherInfo() {
    // An answer may have waited while the device slept.
    const auto age = [asked = engine().clock.steady()]() -> Millis { return engine().clock.steady() - asked; };
    connection().request("connector.entryHandler.getUTCtime", {{"u", "fsa"}}, [age](const Record& reply) {
        if (age() < 30s) player().setUTCTime(field(reply, "seconds"));
    });
    return connection().request("connector.entryHandler.getOtherInfo", {{"isVIP", player().getVIP()}},
                                [age](const Record& reply) { takeOtherInfo(reply, age()); });
}
} // namespace

// A game that stays open hears of another event at every entry, and of all else that the operator changes with the server's next
// day.
static Task followOperator() {
    if (valuesOf != player().getServerDay()) {
        fetchRemoteValues();
        co_await takeLateFiles();
    } else if (const auto keyFile = co_await fetchKeyFile()) {
        takeEvent(*keyFile);
    }
}

void takeEntry(const Record& lobbyData) {
    const std::string before = player().getLocalID();
    takeLobbyData(lobbyData);
    if (engine().scenes.current() == LoadingScene::name) return; // which goes on with takeJoin()
    if (before.empty() || before == player().getLocalID()) {
        askOtherInfo();
        claimInvitation();
        return stage().scope().start(followOperator());
    }
    // The account has moved to another device and the server takes this one for somebody else: all that shows is wrong.
    openLoadingScene(true);
}

void takeInvitation(const std::string& link) {
    const auto equals = link.find('=');
    if (equals == std::string::npos) return;
    player().setDynamicUid(link.substr(equals + 1));
    claimInvitation();
}

Async<Joined> takeJoin(bool firstTime, std::optional<std::string> eventName) {
    if (eventName) player().setEventName(*eventName);
    fetchRemoteValues();
    if (const int puzzle = player().getUnlockedPuzzle(); puzzle > firstPuzzles)
        prefetchPuzzles(firstPuzzles, std::min(puzzle + 2, allPuzzles));
    const auto otherInfo = co_await askOtherInfo();
    if (!otherInfo || isFailure(*otherInfo)) co_return Joined::unanswered;

    player().setFirstTimeUser(firstTime);
    preferences().set("waitForFirestTime", true);
    createTutorialRecords();
    skipFirstSteps();
    if (!player().getUserName().empty()) sendPushToken("tokenId");

    if (connection().isGuest() != true && !connection().getUsername()) co_return Joined::nameless;

    if (player().getFirstTimeUser()) preferences().set("firstTime", true);
    claimInvitation();
    makeInvitationLink();
    co_return Joined::ready;
}
