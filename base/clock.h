// Time as the game knows it. The engine turns the clock once a frame; tests turn it by hand.
#pragma once
#include <chrono>
#include <cstdint>

using Millis = std::chrono::milliseconds;
using namespace std::chrono_literals;

struct LocalTime {
    int year = 1970, month = 1, day = 1; // month and day count from 1
    int hour = 0, minute = 0, second = 0;
    int weekday = 4;   // 0 is Sunday
    int dayOfYear = 1; // counts from 1
};

class Clock {
public:
    // Since the start of the game; stands still while the app is suspended. The same for a whole frame.
    Millis now() const { return game; }
    // Runs on while the device sleeps.
    Millis steady() const { return awake; }
    // Seconds since 1970 with their fraction.
    double utc() const { return wall; }
    LocalTime local() const { return local(wall); }
    LocalTime local(double utc) const;

    void advance(Millis passed) { advance(passed, passed); }
    void advance(Millis gamePassed, Millis realPassed);

    // A calendar of one's own, for tests and pictures. Until set, both follow the machine.
    void setUtc(double seconds);
    void setZone(int minutesEastOfGreenwich);
    void followMachine(); // takes the machine's wall clock again, once a frame

private:
    Millis game{0}, awake{0};
    double wall = 0;
    bool ownCalendar = false;
    bool ownZone = false;
    int zone = 0;
};
