/*
 * Turns the operator's JSON into the key file that the server holds. look() compares the words
 * with those last seen; when they differ, they are checked value by value against the standard key
 * file, merged into a fresh copy of it and, once the event has passed too, put into
 * server.keyFile. A refusal travels as std::invalid_argument up to look(), which logs it before
 * anything was replaced.
 */
#include "server/key_file.h"

#include "server/game_server.h"
#include "server/operators_word.h"

#include <stdexcept>

namespace server {
namespace {

template <class... Args> [[noreturn]] void refuse(fmt::format_string<Args...> why, Args&&... args) {
    throw std::invalid_argument(fmt::format(why, std::forward<Args>(args)...));
}

// Each value has to be of the kind that usually stands in its place.
void check(const std::string& name, const Record& value, const Record& usual) {
    // Goes by the innermost key, so "gameEnd" among the offers needs at least 1 as well. The rows
    // of "dq" are named like "dq, row 3" and keep the prefix that forbids a 0.
    const bool never = !name.starts_with("dq") && name != "gameEnd" && name != "gameAftEnd"; // may be said with a 0
    if (usual.is_object()) {
        if (!value.is_object()) refuse("\"{}\" has to be an object", name);
        for (const auto& [key, inner] : value.items()) {
            // Has to come before usual[key]: looking up a missing key in a const Record is
            // undefined.
            if (!usual.contains(key)) refuse("there is no \"{}\"", key);
            check(key, inner, usual[key]);
        }
    } else if (usual.is_array()) {
        // The merge replaces a list as a whole, so whoever changes one number of "dq" has to write
        // all 11 rows of 3.
        if (!value.is_array() || value.size() != usual.size()) refuse("\"{}\" has to be a list of {}", name, usual.size());
        for (size_t i = 0; i < usual.size(); ++i)
            check(usual[i].is_array() ? fmt::format("{}, row {}", name, i + 1) : name, value[i], usual[i]);
    } else if (usual.is_number()) {
        const int least = never ? 0 : 1;
        if (!value.is_number_integer() || value < least || value > farthest)
            refuse("\"{}\" has to be a whole number from {} on", name, least);
    } else if (usual.is_boolean() ? !value.is_boolean() : !value.is_string()) {
        refuse("\"{}\" has to be {}", name, usual.is_boolean() ? "true or false" : "a text");
    }
}
} // namespace

// Also the pattern for check(): the operator can set no key that is missing here, and each value
// has to be of the kind it has here.
Record standardKeyFile() {
    const Record offers{{"da", 1}, {"ad", 1}, {"dd", 1},   {"td", 1},      {"pw", 1},
                        {"iw", 1}, {"sc", 1}, {"card", 5}, {"gameEnd", 1}, {"offerI", 8}};
    // After 27 rounds the waiting room has an offer. Those at the end of a round come three rounds before and after it.
    const Record turns{{"spin", 26}, {"invite", 1}};
    return {
        {"test", false},
        {"build", 1177},
        {"oBuild", 1177},
        {"eventId", "e1"},
        {"eventName", "halloween"},
        {"dq",
         {{1, 1, 1},
          {1, 2, 3},
          {1, 2, 3},
          {2, 3, 5},
          {5, 10, 15},
          {1, 2, 3},
          {2, 5, 10},
          {4, 6, 10},
          {3, 5, 8},
          {1, 2, 3},
          {25, 50, 75}}},
        {"gameEnd", 12},
        {"gameAftEnd", 4},
        {"eightCard", 10},
        {"rateUs", 4},
        {"adsPurchase", {{"alternative", turns}}},
        {"adsAftPurchase", {{"alternative", turns}}},
        {"offerAlternative", offers},
        {"offerAftAlternative", offers}, // for payers
        {"interAds", {{"level", 1}, {"gp", 15}, {"btc", 6}, {"btcLvl", 20}}},
    };
}

// A season needs its looks' pictures, and a name that tells it from none.
static void checkEvent(const Record& keyFile, const std::filesystem::path& packs) {
    const auto id = text(keyFile, "eventId"), name = text(keyFile, "eventName");
    if (name.empty()) return;
    std::error_code none;
    // For "e1" this looks for storage/event/e1_a1.png in the packs; an error while looking counts
    // as no pictures.
    const bool hasPictures = Files::plainName(id) && std::filesystem::exists(packs / "storage/event" / (id + "_a1.png"), none);
    if (!hasPictures) refuse("there are no pictures for the \"eventId\" \"{}\"", id);
    if (name == "NoEvent") refuse("no event is an \"eventName\" of \"\"");
}

Record keyFileWith(std::string_view words, const std::filesystem::path& packs) {
    Record keyFile = standardKeyFile();
    const Record changes = readWritten(words);
    if (!changes.is_object()) refuse("it has to be one JSON object");
    check("", changes, keyFile);
    // Objects merge key by key. A null would delete its key, but check() lets none through, so
    // every standard key remains.
    keyFile.merge_patch(changes);
    checkEvent(keyFile, packs);
    return keyFile;
}

void OperatorsKeyFile::look(GameServer& server) {
    const auto words = operatorsWord(file);
    if (!words || *words == seen) return;
    // Remembered before it is tried, so a mistake is logged once and not at every look; the key
    // file that held before stays until the words change again.
    seen = *words;
    try {
        server.keyFile = seen.empty() ? standardKeyFile() : keyFileWith(seen, server.packs);
        if (seen.empty()) log("The standard key file holds again");
        else log("The key file holds as {} says", file.string());
    } catch (const std::invalid_argument& mistake) {
        log("Nothing is taken from {}: {}", file.string(), mistake.what());
    }
}

} // namespace server
