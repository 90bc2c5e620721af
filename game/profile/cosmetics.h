// Avatars, frames and styles of daubs: which of them the player owns or is offered, and buying one. An item is the number of a
// built-in one, or the key of an event's.
#pragma once
#include "base/record.h"
#include "base/task.h"
#include "engine/display.h"
#include "rules/looks.h"

#include <vector>

namespace cosmetics {
using Kind = rules::LookKind;

inline constexpr const char* saveRoute = "connector.entryHandler.updateADFF";

bool isOwned(const Kind& kind, const Record& item);
bool isOnOffer(const Kind& kind, const Record& item);
std::vector<std::string> eventItems(const Kind& kind); // those owned, then those on offer; each once

// The window waits meanwhile, and the top bar tells the outcome. What is bought is the player's also when the answer comes late.
Async<bool> buy(Ref<Group> window, Kind kind, Record item);
} // namespace cosmetics
