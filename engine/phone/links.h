// Invitation links: making one, and the one that opened the game.
#pragma once
#include "base/task.h"

#include <functional>
#include <string>

struct LinkAnswer {
    std::string link, error;
};

class Links {
public:
    virtual ~Links() = default;
    virtual Later<LinkAnswer> getLink(const std::string& uid) = 0;
    virtual Later<std::string> fetchDynamicLink() = 0;      // the inviter's id, empty without one
    std::function<void(const std::string& message)> onLink; // a link that arrives while the game runs
};
