/*
 * Gathers the facts about the phone in layers, where a later one wins: the defaults of the class,
 * those for ios, the stored id, and last the "device" record of the settings.
 */
#include "engine/device.h"

#include "base/preferences.h"
#include "base/settings.h"

#include <cstdlib>
#include <random>

namespace {
// The process's language without its encoding: "de_DE.UTF-8" is "de_DE".
std::string localeOfProcess() {
    // The first variable that is set and not empty decides alone: with LC_ALL at "C.UTF-8" the
    // result is empty, even if LANG names a language.
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* value = std::getenv(variable);
        if (!value || !*value) continue;
        const std::string locale(value, std::strcspn(value, ".@"));
        return locale == "C" || locale == "POSIX" ? "" : locale;
    }
    return "";
}

std::string newId() {
    std::random_device random;
    // Each number is padded to eight hex digits, so the id keeps its length even when one of them
    // is small.
    return fmt::format("{:08x}{:08x}{:08x}{:08x}", random(), random(), random(), random());
}
} // namespace

Device::Device(const Settings& settings, Preferences& preferences)
    : platform(settings.platform), locale(settings.language.empty() ? localeOfProcess() : settings.language) {
    appName = settings.name;
    if (ios()) {
        version = "16.4";
        model = "iPhone 14";
        architecture = "arm64";
        targetStore = "apple";
    }
    preferences.keepTwice("deviceId");
    id = asText(preferences.get("deviceId"));
    // Stored before the settings are read, so an id given there counts for this run only and
    // leaves the stored one alone.
    if (id.empty()) preferences.set("deviceId", id = newId());

    const Record& facts = field(settings.other, "device");
    for (auto [key, fact] : {std::pair{"version", &version},
                             {"model", &model},
                             {"name", &name},
                             {"architecture", &architecture},
                             {"targetStore", &targetStore},
                             {"appName", &appName},
                             {"appVersion", &appVersion},
                             {"buildId", &buildId},
                             {"locale", &locale},
                             {"id", &id}})
        *fact = text(facts, key, *fact);
    largestTexture = whole(facts, "largestTexture", largestTexture);
    notch = flag(facts, "notch", notch);
    simulator = flag(facts, "simulator", simulator);
}
