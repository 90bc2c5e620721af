/*
 * Turns loosely typed values into numbers, lists and records, or into nothing when they don't fit.
 * Lists and records first pass through decoded, which reads JSON text; countsFrom builds on
 * listFrom, and kindsFrom and numbersFrom build on countsFrom.
 */
#include "game/state/given.h"
#include "rules/power_ups.h"

#include <cmath>

namespace {
Record decoded(const Record& value) {
    return value.is_string() ? readRecord(value.get_ref<const std::string&>()).value_or(Record()) : value;
}
} // namespace

std::optional<int> wholeFrom(const Record& value) {
    // NAN as the fallback tells an unreadable value from a real 0.
    return std::isnan(asNumber(value, NAN)) ? std::nullopt : std::optional(asWhole(value));
}

std::optional<double> secondsFrom(const Record& value) {
    constexpr double farthest = 4e9; // in the next century
    const double seconds = asNumber(value, NAN);
    // Comparisons with NAN are false, so an unreadable value fails here along with negative and
    // far-off ones.
    return seconds >= 0 && seconds < farthest ? std::optional(seconds) : std::nullopt;
}

Record listFrom(const Record& value) {
    Record list = decoded(value);
    return list.is_array() ? list : Record();
}

Record recordFrom(const Record& value) {
    Record record = decoded(value);
    return record.is_object() ? record : Record();
}

Record countsFrom(const Record& value) {
    Record list = listFrom(value);
    for (auto& entry : list) entry = asWhole(entry);
    return list;
}

Record kindsFrom(const Record& value) {
    Record counts = countsFrom(value);
    // Null counts as empty too, so the value below is certain to be an array when it is resized.
    if (counts.empty()) return {};
    counts.get_ref<Record::array_t&>().resize(rules::powerUpCount, 0);
    return counts;
}

Record idsFrom(const Record& value) {
    const Record list = listFrom(value);
    if (list.is_null()) return list;
    Record ids = Record::array();
    for (const auto& entry : list)
        if (const auto id = wholeFrom(entry)) ids.push_back(*id);
    return ids;
}

std::vector<int> numbersFrom(const Record& list) {
    std::vector<int> numbers;
    for (const auto& entry : countsFrom(list)) numbers.push_back(entry);
    return numbers;
}

const std::string& heldText(const Record& value) {
    // Static, so that the returned reference outlives the call.
    static const std::string none;
    return value.is_string() ? value.get_ref<const std::string&>() : none;
}
