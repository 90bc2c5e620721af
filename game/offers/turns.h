// Lists whose entries take turns, from one start of the game to the next.
#pragma once
#include "base/preferences.h"
#include "engine/engine.h"

// The entry after the one that the preference remembers; the first one after the last. Empty for an empty list.
inline std::string nextInTurn(const std::string& preference, const std::vector<std::string>& list) {
    const int last = asWhole(engine().preferences->get(preference));
    const int place = last >= 0 && last < std::ssize(list) ? last + 1 : 1;
    engine().preferences->set(preference, place);
    return list.empty() ? "" : list[static_cast<size_t>(place - 1)];
}
