// A port of 127.0.0.1 on which a test's server may come and go. While that is away nobody answers there: the system doesn't
// deal the port to one of the tests that run beside it.
#pragma once

class ReservedPort {
public:
    ReservedPort();
    ~ReservedPort();
    ReservedPort(const ReservedPort&) = delete;
    ReservedPort& operator=(const ReservedPort&) = delete;
    int number = 0;

private:
    int holder; // a socket that is bound, and never listens
};
