// The server's days and weeks. A day ends at midnight in Greenwich, a week with its Sunday.
#pragma once
#include <chrono>
#include <cstdint>
#include <string>

namespace server {

struct Calendar {
    double utc = 0; // seconds since 1970

    int64_t ms() const { return static_cast<int64_t>(utc * 1000); }
    int day() const { return static_cast<int>(ms() / msADay); }
    int64_t msToEndOfDay() const { return msADay - ms() % msADay; }

    // 1 January 1970 was a Thursday.
    int64_t msToEndOfWeek() const { return msAWeek - (ms() + 3 * msADay) % msAWeek; }
    int dayOfWeek() const { return 7 - static_cast<int>((msToEndOfWeek() - 1) / msADay); } // from 1, Monday
    double partOfWeek() const { return 1 - static_cast<double>(msToEndOfWeek()) / msAWeek; }
    // Year and number of the week, as in 202609: the week belongs to the year of its Thursday.
    int week() const {
        using namespace std::chrono;
        const sys_days today{days{day()}};
        const auto thursday = today - (weekday{today} - Monday) + days{3};
        const auto year = year_month_day{thursday}.year();
        const auto sinceNewYear = thursday - sys_days{year / January / 1};
        return static_cast<int>(year) * 100 + static_cast<int>(sinceNewYear.count()) / 7 + 1;
    }
    std::string date() const {
        using namespace std::chrono;
        const year_month_day date{sys_days{days{day()}}};
        const auto two = [](unsigned number) { return (number < 10 ? "0" : "") + std::to_string(number); };
        return std::to_string(static_cast<int>(date.year())) + "-" + two(static_cast<unsigned>(date.month())) + "-" +
               two(static_cast<unsigned>(date.day()));
    }

    static constexpr int64_t msADay = 86'400'000, msAWeek = 7 * msADay;
};

} // namespace server
