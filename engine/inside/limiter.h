// The last step of the mix: whatever sounds together stays below full scale. A peak turns the whole mix down at once, and it
// comes back over a quarter of a second; what is quiet enough passes untouched.
#pragma once
#include <algorithm>
#include <cmath>
#include <span>

class Limiter {
public:
    static constexpr float ceiling = 0.95f;

    void pass(std::span<float> samples) { // left and right in turn
        for (size_t i = 0; i + 1 < samples.size(); i += 2) {
            const float peak = std::max({std::abs(samples[i]), std::abs(samples[i + 1]), ceiling});
            gain = std::min(gain + recovery, ceiling / peak);
            samples[i] *= gain;
            samples[i + 1] *= gain;
        }
    }

private:
    static constexpr float recovery = 1.f / 22050; // for each pair of samples
    float gain = 1;
};
