// Numbers, dates and the forms of words as the player's language has them.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>

std::string grouped(int64_t number);                 // "2,450", in German "2.450"
std::string clockTime(int64_t seconds);              // "01:24:10", to the moment when something changes
std::string shortDate(int year, int month, int day); // "23 Apr" over " 2018"; Japan and Korea begin with the year
std::string formFor(int count);                      // "one", "few", "many" or "other"
std::string_view betweenWords();                     // a blank; Japanese and Thai set none
