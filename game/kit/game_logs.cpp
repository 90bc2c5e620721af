/*
 * Turns moments of a round and of the offers into event records and hands them to logEvent(). Each
 * record built here starts with day() and is filled by the helpers with balances, city or user
 * type, mostly read from the player at the moment of the call. It therefore matters when a method
 * is called: once the player's state has moved on, the event tells the new state. Events that
 * exist for both kinds of round get their name from name(), and the three offer events share
 * offerEvent().
 */
#include "game/kit/game_logs.h"

#include "game/connection/connection.h"
#include "game/shell/config.h"
#include "game/shell/firebase.h"
#include "game/state/player.h"

#include <array>

namespace {
std::string name(bool isTour, const char* event) { return isTour ? std::string("tour_") + event : event; }

Record day() { return {{"dayId", player().getNoOfGameDays()}}; }

std::string cityName() { return std::string(player().getCityName(player().getActiveCity())); }

void addBalances(Record& event) {
    // An unknown balance is left out instead of being told as 0, so a missing key and an empty
    // purse stay apart.
    if (const auto tokens = player().getCredits()) event["tokens"] = *tokens;
    if (const auto cash = player().getCash()) event["cash"] = *cash;
    event["powerUps"] = player().getPowerUpsCount();
}

void addUserType(Record& event) {
    // Goes along only while the player is in A/B testing and has a type; otherwise the key is
    // missing.
    if (player().getABTesting() && !player().getUserType().empty()) event["userType"] = player().getUserType();
}

// The given fields may replace the day, but the city is set last and wins over one among them. It
// knows nothing of the tournament, so the events built with it carry the city there too, unlike
// the cards, start, daub and bingo events.
Record withFields(const Record& fields) {
    auto event = day();
    if (fields.is_object()) event.update(fields);
    event["cityname"] = cityName();
    return event;
}

Record offerEvent(const GameLogs::Offer& offer) {
    auto event = day();
    event["isPurchased"] = player().getIsPurchased();
    event["ids"] = offer.ids;
    event["file"] = offer.file;
    event["pid"] = offer.pid;
    if (!offer.screen.empty()) event["screen"] = offer.screen; // what follows a purchase has none
    // An empty file name gives no type at all, and the key is left out.
    if (const auto type = GameLogs::parseAdsLog(offer.file, offer.otherwise)) event["type"] = *type;
    return event;
}
} // namespace

void GameLogs::log(const std::string& name, const Record& parameters) { logEvent(name, parameters); }

void GameLogs::logGameCrash(const std::string& type) {
    auto event = day();
    event["type"] = type;
    event["ping"] = std::to_string(connection().getPing());
    event["sent_delay"] = std::to_string(connection().getPingSentDelay());
    event["received_delay"] = std::to_string(connection().getPingReceivedDelay());
    // The figures above are taken before the test and travel in a copy of the event, so they tell
    // of the moment of the crash however long the answer takes. The callback doesn't hold this
    // object, which may be gone by then.
    config.pingTest().then([event](bool reachable) mutable { // a lost network takes a while to show
        event["isReachable"] = reachable ? "reachable" : "unreachable";
        logEvent("game_abnormal_end", event);
    });
}

void GameLogs::logCardSelect(bool isTour, int cards, int boost) {
    auto event = day();
    event["level"] = player().getCurrentLevel();
    event["cards"] = cards;
    if (!isTour) event.update({{"cityname", cityName()}, {"boost", boost}});
    log(name(isTour, "cards_choosen"), event);
}

void GameLogs::logGameStarted(bool isTour, int boost) {
    auto event = day();
    event["level"] = player().getCurrentLevel();
    addBalances(event);
    if (isTour) {
        // Only a gameMode with two or more entries is marked as paid. For others the key is
        // missing; "free" is never sent.
        if (field(player().getDailyTourData(), "gameMode").size() > 1) event["paidOrFree"] = "paid";
    } else {
        addUserType(event);
        event.update({{"cityname", cityName()}, {"boost", boost}});
    }
    log(name(isTour, "game_started"), event);
}

void GameLogs::logDaub(bool isTour, const Record& gid, const LoggedDaub& daub) {
    auto event = day();
    event.update({{"gid", gid}, {"type", daub.type}, {"auto", daub.automatic}, {"instantWin", daub.instantWin}});
    if (!isTour) event["cityname"] = cityName();
    log(name(isTour, "daubbed"), event);
}

// Looks at the latest result only and replaces just the values that its "before" holds. Without
// results the event stays as it was.
void GameLogs::standBeforeRewards(Record& event) {
    const auto& results = player().getGameResults();
    if (results.empty()) return;
    const Record& before = field(results.back(), "before");
    for (const char* name : {"level", "tokens", "cash", "powerUps"})
        if (before.contains(name)) event[name] = before[name];
}

// An ordinary round sends two events, the caller's fields first and then a snapshot of the player;
// a tournament round sends only the first.
void GameLogs::logGameEnd(bool isTour, const Record& fields) {
    log(name(isTour, "game_end"), withFields(fields));
    if (isTour) return;
    auto event = day();
    addBalances(event);
    event.update({{"level", player().getCurrentLevel()}, {"cityname", cityName()}});
    // Has to come after the current values are set, since it overwrites them. With 150 tokens now
    // and 100 before the rewards, 100 is sent; a value without an earlier one stays current.
    standBeforeRewards(event);
    addUserType(event);
    log("game_end_testing", event);
}

void GameLogs::logTreasure(bool isTour, const Record& fields) { log(name(isTour, "game_end_treasure"), withFields(fields)); }

void GameLogs::logPowerUsed(const Record& type) {
    auto event = day();
    event.update({{"poweruptype", type}, {"cityname", cityName()}});
    log("power_up_used", event);
}

void GameLogs::logBingo(bool isTour, const Record& gid, int cardsPlayed) {
    auto event = day();
    event.update({{"gid", gid}, {"cards_played", cardsPlayed}});
    if (!isTour) event["cityname"] = cityName();
    log(name(isTour, "bingo"), event);
}

void GameLogs::logGameEndDetails(bool isTour, int cardsPlayed, int bingos, const Record& powerUpUsed) {
    auto event = day();
    event.update({{"cards_played", cardsPlayed},
                  {"level", player().getCurrentLevel()},
                  {"bingos", bingos},
                  {"power_up_used", powerUpUsed}});
    // The balances and the city go only with ordinary rounds; the level above goes with both.
    if (!isTour) {
        addBalances(event);
        event["cityname"] = cityName();
    }
    log(name(isTour, "game_end_details"), event);
}

void GameLogs::logRefund(int tokens) {
    auto event = day();
    event["tokens"] = tokens;
    log("refund", event);
}

std::optional<std::string> GameLogs::parseAdsLog(const std::string& file, const std::string& otherwise) {
    if (file.empty()) return {};
    // The order decides when a name holds several words: "cash_pack" counts as "cash", because
    // "pack" is looked for last. A plain "pack" is told as "power".
    constexpr std::array<std::pair<const char*, const char*>, 4> kinds{
        {{"token", "token"}, {"cash", "cash"}, {"bundle", "bundle"}, {"pack", "power"}}};
    for (auto [word, kind] : kinds)
        if (file.find(word) != std::string::npos) return kind;
    // Reached only by a name that holds none of the words; an empty one has returned nothing
    // before, even if there is an alternative.
    return otherwise;
}

void GameLogs::logAdsClick(const Offer& offer) {
    auto event = offerEvent(offer);
    // Of the offer events only the click tells the design, and only if there is one.
    if (!offer.design.empty()) event["design"] = offer.design;
    log("ads_click", event);
}

void GameLogs::logAdsShow(const Offer& offer) {
    auto event = offerEvent(offer);
    // Of the offer events only the showing tells the user type.
    addUserType(event);
    log("ads_show", event);
}

void GameLogs::logAdsClose(const Offer& offer) { log("ads_close", offerEvent(offer)); }
