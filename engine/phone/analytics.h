// Events for those who look at how the game is played. Never fails, never answers.
#pragma once
#include "base/record.h"

#include <string>
#include <vector>

class Analytics {
public:
    virtual ~Analytics() = default;
    virtual void logEvent(const std::string& name, const Record& parameters) = 0;
};
