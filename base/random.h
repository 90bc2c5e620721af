// The one source of chance. Tests seed it.
#pragma once
#include <algorithm>
#include <cstdint>
#include <random>

// Draws whole numbers, fractions, yes-or-no answers and shuffles from one generator, so the same
// seed and the same order of calls repeat the same run.
class Random {
public:
    explicit Random(uint64_t seed = std::random_device{}()) : generator(seed) {}
    void seed(uint64_t value) { generator.seed(value); }
    int whole(int from, int to) { // both included
        // The distribution needs its bounds in order; whole(6, 1) draws like whole(1, 6).
        return std::uniform_int_distribution<int>(std::min(from, to), std::max(from, to))(generator);
    }
    double fraction() { return std::uniform_real_distribution<double>(0, 1)(generator); } // 0 included, 1 not
    bool chance(double likelihood) { return fraction() < likelihood; }
    template <class T> void shuffle(T& list) { std::shuffle(list.begin(), list.end(), generator); }

private:
    std::mt19937_64 generator;
};
