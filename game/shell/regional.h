// Numbers, dates and the forms of words as the player's language has them.
#pragma once
#include <cstdint>
#include <string>

std::string grouped(int64_t number);                 // "2,450", in German "2.450"
std::string shortDate(int year, int month, int day); // "23 Apr" over " 2018"
std::string formFor(int count);                      // "one", "few", "many" or "other"
