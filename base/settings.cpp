/*
 * Reads the settings from a JSON file, checks each known key and fills in defaults. load() finds
 * the file and hands its text to parse(), which moves the known keys into typed fields and leaves
 * the rest in other. Whatever doesn't fit ends in BrokenSettings, to which load() adds the file's
 * path. Some defaults depend on keys read earlier, so the order in parse() matters.
 */
#include "base/settings.h"

#include "base/files.h"

#include <cstdlib>
#include <fmt/format.h>

namespace fs = std::filesystem;

namespace {
// What is kept there has to last, so no other folder takes the place of a home that nobody has named.
std::string usersHome() {
    const char* home = std::getenv("HOME");
    if (!home || !*home) throw BrokenSettings("There is no home folder: \"home\" has to name one, or HOME");
    return home;
}

fs::path defaultHome() {
    if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data) return fs::path(data) / "pellory";
    return fs::path(usersHome()) / ".local/share/pellory";
}

// As a shell reads it: "~" is the user's home.
fs::path folder(const std::string& path) {
    // "~/games" becomes the home folder plus "/games"; "~bob/games" is left as it is.
    const bool below = path == "~" || path.starts_with("~/");
    return below ? usersHome() + path.substr(1) : path;
}

fs::path programsFolder() { // build/ in the project's folder
    std::error_code error;
    // When the link can't be read, the result is an empty path and no exception.
    return fs::read_symlink("/proc/self/exe", error).parent_path();
}

[[noreturn]] void refuse(std::string_view key, std::string_view wanted) {
    throw BrokenSettings(fmt::format("\"{}\" has to be {}", key, wanted));
}
} // namespace

Settings Settings::parse(std::string_view json) {
    Settings settings;
    settings.packs = programsFolder() / "packs";
    try {
        settings.other = readWritten(json);
    } catch (const std::invalid_argument& error) {
        throw BrokenSettings(error.what());
    }
    if (!settings.other.is_object()) throw BrokenSettings("it has to be one JSON object");

    // Takes a key out of what is left for the features to read.
    auto take = [&](const char* key, auto& target, auto fits, std::string_view wanted) {
        // An absent key leaves the target's default alone. One that is present has to pass its
        // check before it is converted, so get() meets no kind it can't turn into the target's
        // type.
        const auto found = settings.other.find(key);
        if (found == settings.other.end()) return;
        if (!fits(*found)) refuse(key, wanted);
        target = found->template get<std::remove_reference_t<decltype(target)>>();
        settings.other.erase(found);
    };
    auto text = [](const Record& value) { return value.is_string(); };
    auto name = [](const Record& value) { return value.is_string() && value != ""; };
    auto flag = [](const Record& value) { return value.is_boolean(); };
    // Neither "7700" in quotes nor 7700.0 passes: it has to be written as a whole number.
    auto port = [](const Record& value) { return value.is_number_integer() && value >= 1 && value <= 65535; };
    auto address = [](const Record& value) {
        return value.is_string() &&
               (value.get<std::string>().starts_with("http://") || value.get<std::string>().starts_with("https://"));
    };
    auto system = [](const Record& value) { return value == "Android" || value == "ios"; };
    auto factor = [](const Record& value) { return value.is_number() && value > 0 && value <= 1000; };
    constexpr std::string_view aName = "a text that isn't empty", aPort = "a number from 1 to 65535", aFlag = "true or false",
                               aPath = "the path of a folder";

    std::string home, packs;
    take("name", settings.name, name, aName);
    take("host", settings.host, name, aName);
    take("port", settings.port, port, aPort);
    take("secure", settings.secure, flag, aFlag);
    take("storage", settings.storage, address, "an address that starts with http:// or https://");
    // Stands after host, port and secure are read and before the probe's own keys, which may still
    // override it. With secure and port 443 the probe goes to that host at 443; without secure,
    // probePort keeps its own default.
    settings.probeHost = settings.host;
    if (settings.secure) settings.probePort = settings.port;
    take("probeHost", settings.probeHost, name, aName);
    take("probePort", settings.probePort, port, aPort);
    take("platform", settings.platform, system, "\"Android\" or \"ios\"");
    take("home", home, name, aPath);
    take("packs", packs, name, aPath);
    take("window", settings.window, flag, aFlag);
    take("fullScreen", settings.fullScreen, flag, aFlag);
    take("language", settings.language, text, "a text such as \"pt_BR\"");
    take("support", settings.support, text, "a mail address");
    take("pace", settings.pace, factor, "a number above 0, at most 1000");
    // emplace() runs only when the key is there, so an absent one stays unset and differs from
    // false.
    if (settings.other.contains("testMode")) take("testMode", settings.testMode.emplace(), flag, aFlag);
    take("debug", settings.debug, flag, aFlag);
    // The default is worked out only when needed: with an absolute "home", a missing HOME is no
    // error.
    settings.home = home.empty() ? defaultHome() : folder(home);
    if (!packs.empty()) settings.packs = folder(packs);
    while (settings.storage.ends_with('/')) settings.storage.pop_back(); // paths are added with theirs
    return settings;
}

Settings Settings::load() {
    const char* named = std::getenv("PELLORY_SETTINGS");
    const bool chosen = named && *named;
    // The program lies in build/, so the file is looked for one folder above it.
    const fs::path file = chosen ? fs::path(named) : programsFolder().parent_path() / "settings.json";
    const auto json = readFile(file);
    // A file that was named has to be readable. The usual one may be absent, but not there and
    // unreadable, or its settings would be silently ignored.
    if (!json && (chosen || fs::exists(file))) throw BrokenSettings(fmt::format("Can't read the settings in {}", file.string()));
    // All defaults, and file stays empty.
    if (!json) return parse("{}");
    try {
        auto settings = parse(*json);
        settings.file = file;
        return settings;
    } catch (const BrokenSettings& error) {
        throw BrokenSettings(fmt::format("Can't use the settings in {}: {}", file.string(), error.what()));
    }
}
