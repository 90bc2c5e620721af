// Reminders that the phone shows later, and messages that reach it from outside.
#pragma once
#include "base/record.h"

#include <functional>
#include <string>

class Notifications {
public:
    virtual ~Notifications() = default;
    // At the next such moment of the phone's own day. There is one reminder: it replaces an earlier one, in whatever language.
    virtual void schedule(const std::string& title, const std::string& body, int hour, int minute) = 0;

    std::function<void(const std::string& token)> onToken; // a token that came earlier is told by listen()
    std::function<void(const Record&)> onPush, onLocal, onInAppMessage;
    virtual void listen() = 0;
};
