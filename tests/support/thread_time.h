#pragma once
#include <time.h>

// In milliseconds of this thread, whoever else works on the machine.
inline double threadTime() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

double threadTimeOf(const auto& work) {
    const double begun = threadTime();
    work();
    return threadTime() - begun;
}
