// A slow line takes longer for everything, and yet says something now and then: what counts is how long it has been silent.
#pragma once
#include "base/network.h"
#include "engine/engine.h"

inline constexpr Millis longestSilence = 10s; // of whoever owes an answer

inline bool isSilent() { return engine().network->silence() >= longestSilence; }
inline bool isSilentSince(Millis began) { return isSilent() && engine().clock.now() - began >= longestSilence; }
