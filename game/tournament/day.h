// The tournament's day: the countdown to its end, and the day after it.
#pragma once
#include "base/task.h"
#include "engine/display.h"

#include <string>

namespace tournament {
bool endsWithin(std::chrono::seconds time); // or has ended; false while nobody knows
inline bool isClosing() { return endsWithin(180s); }
inline bool isOver() { return endsWithin(0s); }
inline bool fitsASet() { return !endsWithin(17min); } // a round takes three minutes with its wait, and the store two
bool nextSetWaits(); // for the next day, to which one goes over that is paid and not begun: it would break off at the end of this

std::string timeLeft();                   // "01:02:03"
void createTimer(const Ref<Text>& label); // keeps it in the label

// The server has the next day ready a minute after the end. Nothing once that minute has passed.
Millis untilNextDay();
Later<bool> fetchDay(); // the server's record replaces the player's; false: none came

// The server tells the seconds to the end of its day. That may be a new one, after a night in the background.
void takeTimeLeft(double seconds);
} // namespace tournament
