// What the running game has told analytics, oldest first.
#pragma once
#include "base/record.h"

#include <string>
#include <vector>

std::vector<Record> logged(const std::string& event);                                    // the parameters of each
std::vector<std::string> logged(const std::string& event, const std::string& parameter); // one of them; empty where it lacks
Record lastLogged(const std::string& event);                                             // null when there was none
std::vector<std::string> takeLogged();                                                   // the names of all; they are forgotten
