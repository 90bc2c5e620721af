// Whose life is told: SEED in the environment, as tools/first-hours and tools/fortnight name it.
#pragma once
#include <cstdint>
#include <cstdlib>

inline int64_t chosenSeed() {
    const char* seed = std::getenv("SEED");
    return seed ? std::atoll(seed) : 1;
}
