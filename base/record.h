// What comes from or goes to the server, a file or the preferences. Records keep the fields that this build doesn't know.
#pragma once
#include <nlohmann/json.hpp>
#include <optional>
#include <string>
#include <string_view>

using Record = nlohmann::json;

// Nothing when the text isn't JSON.
std::optional<Record> readRecord(std::string_view text);
Record readWritten(std::string_view text);     // by somebody who wants to know: throws std::invalid_argument with the line
std::string writeRecord(const Record& record); // 3 stays 3, never 3.0; broken letters are replaced, never thrown

// Whole numbers from outside go no further than this, so that something can still be added to them.
inline constexpr int farthest = 2'100'000'000;

// Values from outside: absent or of another kind, and the fallback counts.
// Numbers may come as text ("12"), texts as numbers, flags as 0, 1, "true" and "false".
double asNumber(const Record& value, double fallback = 0);
int asWhole(const Record& value, int fallback = 0);
bool asFlag(const Record& value, bool fallback = false);
std::string asText(const Record& value, std::string_view fallback = "");
int sumOf(const Record& counts); // of a list; none of them takes anything away

// The same for a field of a record. The record itself may be anything.
const Record& field(const Record& record, std::string_view key); // null when absent
inline double number(const Record& record, std::string_view key, double fallback = 0) {
    return asNumber(field(record, key), fallback);
}
inline int whole(const Record& record, std::string_view key, int fallback = 0) { return asWhole(field(record, key), fallback); }
inline bool flag(const Record& record, std::string_view key, bool fallback = false) {
    return asFlag(field(record, key), fallback);
}
inline std::string text(const Record& record, std::string_view key, std::string_view fallback = "") {
    return asText(field(record, key), fallback);
}
