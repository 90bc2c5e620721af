/*
 * Sends the lobby's log event, fetches puzzle pictures ahead and tells the server the push token.
 * `tellPushToken` stores a new token, `sendPushToken` sends what is stored, and a good reply
 * replaces it with `confirmed`. After a failure the token stays stored and goes out again with the
 * next call.
 */
#include "game/lobby/errands.h"

#include "base/preferences.h"
#include "engine/engine.h"
#include "game/connection/connection.h"
#include "game/events/art_prefetch.h"
#include "game/shell/config.h"
#include "game/shell/firebase.h"
#include "game/state/player.h"

static constexpr int confirmed = 1; // in the place of the push token, once the server has it

void logLobby() {
    auto& state = player();
    Record event = state.commonEventParams();
    event.erase("cityname");
    if (const Record& stats = state.getStatsData(); stats.is_object()) {
        event["cadsPlayed"] = field(stats, "cards_played");
        event["bingos"] = field(stats, "total_bingos");
    }
    const bool tested = state.getABTesting() && !state.getUserType().empty();
    if (tested) event["userType"] = state.getUserType();
    if (state.getNewDayId() != state.getUTCDayId()) {
        state.setNewDayId();
        if (tested) event["activeUser"] = state.getUserType();
    }
    logEvent("scene_MainMenuScene", event);
}

void prefetchNextPuzzles() {
    constexpr int loaded = 6, ahead = 2, most = 50; // the start of the game has fetched the first ones
    const int unlocked = player().getUnlockedPuzzle();
    // At 6 nothing is fetched; at 7 the call gets 6 and 9, and from 48 on the second number stays
    // 50.
    if (unlocked > loaded) prefetchPuzzles(loaded, std::min(unlocked + ahead, most));
}

void registerPushToken() {
    config.registerNotification({.token = [](const std::string&) { tellPushToken(); }});
}

void tellPushToken() {
    auto& preferences = *engine().preferences;
    // `tokenPref` no longer holds the token once it is confirmed, so `confirmedToken` keeps it for
    // this comparison.
    const bool known = preferences.get("tokenPref") == confirmed && preferences.get("confirmedToken") == config.token;
    if (!config.token.empty() && !known) preferences.save({{"tokenPref", config.token}, {"tokenId", config.token}});
    sendPushToken("tokenPref");
}

void sendPushToken(const char* key) {
    const Record token = engine().preferences->get(key);
    if (token.is_null() || token == confirmed) return;
    // The callback keeps the pointer `key`, not a copy of its text, so the text must outlive the
    // request, as a string literal does.
    connection().request("connector.entryHandler.updateNotificationToken", {{"token", token}}, [=](const Record& reply) {
        auto& preferences = *engine().preferences;
        if (isFailure(reply) || preferences.get(key) != token) return; // the phone has another by now
        preferences.save({{key, confirmed}, {"confirmedToken", token}});
    });
}
