// Texts by key that can be changed without a new build.
#pragma once
#include "base/task.h"

#include <optional>
#include <string>

class RemoteConfig {
public:
    virtual ~RemoteConfig() = default;
    virtual Later<> fetchData() = 0;                                                     // told once, whatever the outcome
    virtual std::optional<std::string> getFetchedData(const std::string& key) const = 0; // nothing before the fetch
};
