/*
 * Turns text into JSON records and back, and reads single values out of them leniently. The as...
 * functions take a value of whatever kind and give the fallback when it can't be converted;
 * field() gives null for whatever is missing, so both can be chained on a record of unknown shape.
 * Whole numbers pass through asWhole(), which keeps them within farthest.
 */
#include "base/record.h"

#include <charconv>
#include <cmath>
#include <fmt/format.h>
#include <stdexcept>

namespace {
constexpr int deepest = 100; // nested further than any honest text; copying and writing a record descend into it

// Numbers without a fraction lose their ".0".
void shortenNumbers(Record& value) {
    if (value.is_structured()) {
        for (auto& child : value) shortenNumbers(child);
    } else if (value.is_number_float()) {
        const double number = value.get<double>();
        // Below 1e15 a double holds whole numbers exactly and the cast can't overflow. NaN and
        // infinity fail the first comparison.
        if (std::abs(number) < 1e15 && number == std::trunc(number)) value = static_cast<int64_t>(number);
    }
}

std::optional<double> numberIn(std::string_view text) {
    const auto first = text.find_first_not_of(" \t\r\n"), last = text.find_last_not_of(" \t\r\n");
    if (first == text.npos) return {};
    text = text.substr(first, last - first + 1);
    double number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The whole text has to be a number, so "12px" is refused. from_chars also accepts "inf" and
    // "nan", hence the last check.
    if (error != std::errc() || end != text.data() + text.size() || !std::isfinite(number)) return {};
    return number;
}
} // namespace

Record readWritten(std::string_view text) try { return Record::parse(text); } catch (const Record::parse_error& error) {
    // error.byte counts from 1, and the line breaks before that place give the line.
    const auto before = text.substr(0, error.byte ? error.byte - 1 : 0);
    throw std::invalid_argument(fmt::format("line {} is no JSON", 1 + std::ranges::count(before, '\n')));
}

std::optional<Record> readRecord(std::string_view text) {
    bool tooDeep = false;
    auto record = Record::parse(
        text,
        [&](int depth, Record::parse_event_t, Record&) {
            // Once set it stays set, and the rest is discarded while parsing. The caller then gets
            // nothing, not a record with holes.
            tooDeep |= depth > deepest;
            return !tooDeep;
        },
        false);
    if (tooDeep || record.is_discarded()) return {};
    return record;
}

std::string writeRecord(const Record& record) {
    Record shortened = record;
    shortenNumbers(shortened);
    return shortened.dump(-1, ' ', false, Record::error_handler_t::replace);
}

double asNumber(const Record& value, double fallback) {
    if (value.is_number()) return value.get<double>();
    if (value.is_string()) return numberIn(value.get_ref<const std::string&>()).value_or(fallback);
    return fallback;
}

int asWhole(const Record& value, int fallback) {
    const double number = asNumber(value, fallback);
    // Clamped before the cast, which is undefined for a double beyond int. Fractions are cut off:
    // "2.9" gives 2.
    return std::isnan(number) ? fallback : static_cast<int>(std::clamp<double>(number, -farthest, farthest));
}

bool asFlag(const Record& value, bool fallback) {
    if (value.is_boolean()) return value.get<bool>();
    if (value.is_number()) return value.get<double>() != 0;
    // Comparing a value of another kind with a text is simply false, so null falls through to the
    // fallback.
    if (value == "true" || value == "1") return true;
    if (value == "false" || value == "0") return false;
    return fallback;
}

std::string asText(const Record& value, std::string_view fallback) {
    if (value.is_string()) return value.get<std::string>();
    if (value.is_number()) return writeRecord(value);
    return std::string(fallback);
}

int sumOf(const Record& counts) {
    int64_t sum = 0; // counts that fit may not fit together
    // A negative count adds 0: [3, -2, "4"] makes 7. The sum is then held to farthest.
    for (const auto& count : counts) sum += std::max(0, asWhole(count));
    return asWhole(sum);
}

const Record& field(const Record& record, std::string_view key) {
    static const Record none;
    if (!record.is_object()) return none;
    const auto found = record.find(key);
    return found == record.end() ? none : *found;
}

// Once for the whole program; it spares every other file a second of compiling.
template class nlohmann::basic_json<>;
