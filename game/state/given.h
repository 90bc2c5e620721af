// What a setter makes of a value from outside. Nothing, when it is absent or of the wrong kind.
#pragma once
#include "base/record.h"

#include <vector>

std::optional<int> wholeFrom(const Record& value);
std::optional<double> secondsFrom(const Record& value); // of a clock or a countdown, as far as calendars go

// Lists and records may come as their JSON text. Null, when it is neither.
Record listFrom(const Record& value);
Record recordFrom(const Record& value);

// A list of whole numbers. Counts keep their places, an unreadable one becomes 0; an unreadable id goes.
Record countsFrom(const Record& value);
Record kindsFrom(const Record& value); // a count for each kind of power-up, however long the list; an empty one says nothing
Record idsFrom(const Record& value);
std::vector<int> numbersFrom(const Record& list);

// The text itself, not a copy; empty when there is none.
const std::string& heldText(const Record& value);
