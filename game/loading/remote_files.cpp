/*
 * Fetches the two storage files and spreads their values over the player's state. fetch() reduces
 * every kind of failure to an empty result, so callers need to tell only two cases apart.
 * takeKeyFile() also decides whether the game may start, and shares eventOf() with takeEvent(),
 * which follows the event while the game runs.
 */
#include "game/loading/remote_files.h"

#include "base/http.h"
#include "engine/engine.h"
#include "game/events/art_prefetch.h"
#include "game/shell/config.h"
#include "game/state/player.h"

static Later<std::optional<Record>> fetch(const std::string& path) {
    Later<std::optional<Record>> fetched;
    // Gives up after ten seconds of silence; 4 << 20 allows 4,194,304 bytes. A failed answer, an
    // unreadable body and a record that isn't an object, such as a bare list, all end as nothing.
    engine()
        .http->get(engine().settings.storage + path, {.silence = 10s, .bytes = 4 << 20})
        .then([fetched](const HttpAnswer& answer) {
            auto record = answer.ok() ? readRecord(answer.body) : std::nullopt;
            fetched.set(record && record->is_object() ? std::move(record) : std::nullopt);
        });
    return fetched;
}

Later<std::optional<Record>> fetchKeyFile() {
    // On iOS the debug mode makes no difference; only Android has a development file.
    if (config.isIOS()) return fetch("/production/key_ios.txt");
    return fetch(config.CLIENT_DEBUG_MODE ? "/development/key_android.txt" : "/production/key_android.txt");
}

Later<std::optional<Record>> fetchCityBuildingFile() { return fetch("/production/cityBuilding.json"); }

std::optional<RunningEvent> eventOf(const Record& keyFile) {
    RunningEvent event{text(keyFile, "eventId"), text(keyFile, "eventName")};
    // An id without a name, or a name without an id, counts as no event.
    if (event.id.empty() || event.name.empty()) return {};
    return event;
}

void takeEvent(const Record& keyFile) {
    const auto event = eventOf(keyFile);
    const std::string name = event ? event->name : "";
    // An unchanged name costs nothing. When the event has ended the name is empty, which differs
    // from the old one and so clears it.
    if (name == player().getEventName()) return;
    if (event) prefetchEventArt(event->id);
    player().setEventName(name);
}

StartGate takeKeyFile(const Record& keyFile) {
    // Stored before the maintenance check, so the event's id is taken over even when the tuning
    // values aren't.
    if (const auto event = eventOf(keyFile)) player().setEventId(event->id);
    if (field(keyFile, "test") == true) return StartGate::maintenance;

    using Setter = void (*)(const Record&);
    constexpr std::pair<std::string_view, Setter> tuning[]{
        {"dq", [](const Record& rows) { player().setIdsMaxValue(rows); }},
        {"gameEnd", [](const Record& rounds) { player().setTokenGapCount(rounds); }},
        {"eightCard", [](const Record& level) { player().setEightCardLevel(level); }},
        {"gameAftEnd", [](const Record& rounds) { player().setTokenGapCountPurch(rounds); }},
        {"adsPurchase", [](const Record& counts) { player().setAlterNativeData(counts); }},
        {"adsAftPurchase", [](const Record& counts) { player().setAlterNativeDataPurch(counts); }},
        {"offerAlternative", [](const Record& caps) { player().setOutOfOffer(caps); }},
        {"offerAftAlternative", [](const Record& caps) { player().setOutOfOfferPurch(caps); }},
        {"interAds",
         [](const Record& rule) {
             if (rule.is_object()) player().setIntersAdsData(rule);
         }},
        {"rateUs", [](const Record& rounds) { player().setRateUsInterval(rounds); }},
    };
    // A value that is missing, null or false leaves the player's state as it is.
    for (const auto& [name, set] : tuning)
        if (const Record& value = field(keyFile, name); !value.is_null() && value != false) set(value);

    const auto newer = [&](std::string_view name) {
        const Record& build = field(keyFile, name);
        // Only a number above the running version counts. With version 50, a build of 51 forces
        // the update; a build of 50 with an oBuild of 51 merely offers it. The forced one is asked
        // first and wins when both are newer.
        return build.is_number() && build > Config::VERSION_CODE;
    };
    return newer("build") ? StartGate::mandatoryUpdate : newer("oBuild") ? StartGate::optionalUpdate : StartGate::open;
}

void takeCityBuildingFile(const Record& file) {
    player().setBuildingReqs(field(file, "requirements"));
    player().setBuildingRewards(field(file, "buildingRewards"));
    player().setCityTreasureCount(field(file, "treasureCount"));
}
