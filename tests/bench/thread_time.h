#pragma once
#include <time.h>

// In milliseconds of this thread, whoever else works on the machine.
double threadTimeOf(const auto& work) {
    const auto spent = [] {
        timespec time{};
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
    };
    const double begun = spent();
    work();
    return spent() - begun;
}
