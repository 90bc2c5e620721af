/*
 * Spoils one random field of a record. The walk starts at the root and gathers the path on its way
 * down, until it stops at a field, which is erased or swapped for a value from otherThan. An empty
 * or plain root is left as it is.
 */
#include "tests/support/bending.h"

#include <fmt/format.h>

namespace {
Record otherThan(const Record& value, Random& random) {
    const Record values[]{nullptr,          -1,         -2'000'000'000, 2'000'000'000, 1e99, "?", "", Record::array(),
                          Record::object(), {{"a", 1}}, {"?"}};
    // Draws until the value differs, so a reported change is a real one.
    for (;;)
        if (const Record& other = values[random.whole(0, std::ssize(values) - 1)]; other != value) return other;
}
} // namespace

std::string bendOneField(Record& record, Random& random) {
    Record* parent = &record;
    std::string place;
    while (parent->is_structured() && !parent->empty()) {
        auto child = std::next(parent->begin(), random.whole(0, static_cast<int>(parent->size()) - 1));
        place += "/" + (parent->is_object() ? child.key() : std::to_string(child - parent->begin()));
        if (child->is_structured() && !child->empty() && random.chance(0.6)) { // else large records would always stay whole
            parent = &*child;
            continue;
        }
        // Written down first, as the field is gone or overwritten afterwards.
        const auto before = writeRecord(*child).substr(0, 60);
        if (random.chance(0.2)) {
            parent->erase(child);
            return fmt::format("{}: {} is missing", place, before);
        }
        *child = otherThan(*child, random);
        return fmt::format("{}: {} -> {}", place, before, writeRecord(*child));
    }
    return "nothing";
}
