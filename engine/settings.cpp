/*
 * Reads the program's settings from one JSON object and fills in defaults for what it leaves out.
 * load() picks the file and hands its text to parse(), which checks the keys it knows, moves them
 * into their fields and leaves the others in other. A refused value or broken JSON ends in
 * BrokenSettings; load() catches that and throws it again with the file's name in front, so
 * parse() needs to know nothing of files.
 */
#include "engine/settings.h"

#include "engine/files.h"

#include <cstdlib>
#include <fmt/format.h>

namespace fs = std::filesystem;

namespace {
// The first variable that is set and not empty wins. An empty one counts as unset, or the folder
// would end up relative to the working directory.
fs::path defaultHome() {
    const auto set = [](const char* value) { return value && *value; };
    if (const char* data = std::getenv("XDG_DATA_HOME"); set(data)) return fs::path(data) / "pellory";
    if (const char* home = std::getenv("HOME"); set(home)) return fs::path(home) / ".local/share/pellory";
    return fs::temp_directory_path() / "pellory";
}

// As a shell reads it: "~" is the user's home.
fs::path folder(const std::string& path) {
    // With HOME=/home/me, "~/x" becomes /home/me/x, while "~other/x" stays as it is. Without HOME
    // the path isn't changed at all.
    const char* home = std::getenv("HOME");
    const bool below = path == "~" || path.starts_with("~/");
    return below && home && *home ? home + path.substr(1) : path;
}

fs::path defaultPacks() {
    std::error_code error;
    const auto program = fs::read_symlink("/proc/self/exe", error);
    return error ? fs::path("packs") : program.parent_path() / "packs";
}

[[noreturn]] void refuse(std::string_view key, std::string_view wanted) {
    throw BrokenSettings(fmt::format("\"{}\" has to be {}", key, wanted));
}

int lineOf(std::string_view text, size_t byte) {
    const auto before = text.substr(0, byte ? byte - 1 : 0);
    return 1 + static_cast<int>(std::count(before.begin(), before.end(), '\n'));
}
} // namespace

Settings Settings::parse(std::string_view json) {
    Settings settings;
    settings.home = defaultHome();
    settings.packs = defaultPacks();
    try {
        settings.other = Record::parse(json);
    } catch (const Record::parse_error& error) {
        throw BrokenSettings(fmt::format("line {} is no JSON", lineOf(json, error.byte)));
    }
    if (!settings.other.is_object()) throw BrokenSettings("it has to be one JSON object");

    // Takes a key out of what is left for the features to read.
    auto take = [&](const char* key, auto& target, auto fits, std::string_view wanted) {
        // A missing key leaves the target with its default. The check comes before get(), which
        // would throw the JSON library's own exception on a wrong type, and load() doesn't catch
        // that one.
        const auto found = settings.other.find(key);
        if (found == settings.other.end()) return;
        if (!fits(*found)) refuse(key, wanted);
        target = found->template get<std::remove_reference_t<decltype(target)>>();
        settings.other.erase(found);
    };
    auto text = [](const Record& value) { return value.is_string(); };
    auto name = [](const Record& value) { return value.is_string() && value != ""; };
    auto flag = [](const Record& value) { return value.is_boolean(); };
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
    // emplace() makes the optional hold a value, so it may only run when the key is there;
    // otherwise testMode stays unset and can be told from false.
    if (settings.other.contains("testMode")) take("testMode", settings.testMode.emplace(), flag, aFlag);
    take("debug", settings.debug, flag, aFlag);
    if (!home.empty()) settings.home = folder(home);
    if (!packs.empty()) settings.packs = folder(packs);
    while (settings.storage.ends_with('/')) settings.storage.pop_back(); // paths are added with theirs
    return settings;
}

Settings Settings::load() {
    const char* named = std::getenv("PELLORY_SETTINGS");
    const bool chosen = named && *named;
    const fs::path file = chosen ? named : "settings.json";
    const auto json = readFile(file);
    // Only the default file may be missing, and then {} gives plain defaults. A file named by the
    // variable, or one that exists but can't be read, is an error.
    if (!json && (chosen || fs::exists(file))) throw BrokenSettings(fmt::format("Can't read the settings in {}", file.string()));
    try {
        return parse(json.value_or("{}"));
    } catch (const BrokenSettings& error) {
        throw BrokenSettings(fmt::format("Can't use the settings in {}: {}", file.string(), error.what()));
    }
}
