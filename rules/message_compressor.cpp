/*
 * Renames the top-level keys of a record to short codes and back, with one table for both
 * directions. encode and decode merely choose which half of a pair is searched and which is
 * written; translated does the copying. A key without a pair is logged by name and left out, while
 * a known key with a null value vanishes without a log entry.
 */
#include "rules/message_compressor.h"

#include "base/log_channels.h"

#include <array>

namespace {
struct Pair {
    std::string_view key, code;
};
// The first match wins, so keys and codes both have to be unique: with a code given twice, the
// second key would come back from decode as the first.
constexpr std::array<Pair, 40> table{{
    {"access_token", "a"},
    {"idToken", "b"},
    {"loginType", "c"},
    {"nToken", "d"},
    {"notification_token", "e"},
    {"email", "f"},
    {"username", "g"},
    {"uid", "h"},
    {"rid", "j"},
    {"secretID", "k"},
    {"platfor", "l"},
    {"hash", "m"},
    {"deviceId", "n"},
    {"fake", "o"},
    {"isGuest", "p"},
    {"canReplace", "q"},
    {"existingUser", "r"},
    {"replace", "s"},
    {"isError", "t"},
    {"errMsg", "u"},
    {"profileData", "pd"},
    {"statsData", "sd"},
    {"code", "cd"},
    {"platform", "pt"},
    {"secid", "si"},
    {"signup_date", "su"},
    {"remainTime", "rt"},
    {"tourCount", "tc"},
    {"userGamePlayed", "ugp"},
    {"usersCoins", "uc"},
    {"dailyTournament", "dt"},
    {"extraDetails", "ed"},
    {"refunds", "ref"},
    {"roomCompletionToken", "rct"},
    {"firstTime", "ft"},
    {"winningReward", "wr"},
    {"specials", "spe"},
    {"extdProfileDetails", "epd"},
    {"buildId", "bd"},
    {"userType", "ut"},
}};

// The values are secrets, most of them: only the names of keys are ever logged.
Record translated(const Record& record, std::string_view Pair::* from, std::string_view Pair::* to, const char* unknown) {
    // Anything but an object gives an empty object. Values are copied whole, so keys nested inside
    // them keep their long names: {"uid": 7, "email": null} becomes {"h": 7}.
    Record result = Record::object();
    if (!record.is_object()) return result;
    for (auto& [key, value] : record.items()) {
        const auto found = std::find_if(table.begin(), table.end(), [&](auto& pair) { return pair.*from == key; });
        if (found == table.end()) logger.inspect(2, key, unknown);
        else if (!value.is_null()) result[std::string((*found).*to)] = value;
    }
    return result;
}
} // namespace

// The names are logged before translation, so the list also shows the keys that are about to be
// dropped.
Record MessageCompressor::encode(const Record& record) {
    Record keys = Record::array();
    for (auto& [key, value] : record.items()) keys.push_back(key);
    logger.inspect(1, keys, "encode MessageCompressor");
    return translated(record, &Pair::key, &Pair::code, "which data cant encode");
}

Record MessageCompressor::decode(const Record& record) {
    return translated(record, &Pair::code, &Pair::key, "which data cant decode");
}
