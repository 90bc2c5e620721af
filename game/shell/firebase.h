// The one way to the outside services: events for analytics, remote values, invitation links, reminders and in-app messages.
#pragma once
#include "base/record.h"
#include "base/task.h"
#include "engine/phone/links.h"

#include <functional>
#include <optional>
#include <string>

class Firebase {
public:
    struct Reporter { // whose events they are
        std::function<std::string()> uid;
        std::function<int()> day;
    };
    explicit Firebase(Reporter reporter);
    const Reporter reporter;

    // A flat record; its values go out as texts, with the player's id once the game has joined.
    void logEvent(const std::string& name, const Record& parameters = {});

    Later<> fetchData(); // remote values; told once, whatever the outcome
    std::optional<std::string> getFetchedData(const std::string& key) const;
    Record getFetchedRecord(const std::string& key) const; // null when absent or no JSON

    Later<LinkAnswer> getLink(const std::string& uid);
    Later<std::string> fetchDynamicLink(); // the inviter's id, empty without one
    void scheduleNotification(const std::string& title, const std::string& body, int hour, int minute);
};

// Shorthand for screens; does nothing before the service is made and while the game ends.
void logEvent(const std::string& name, const Record& parameters = {});
