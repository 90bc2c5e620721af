// The phone's services on a machine that is no phone, with what tests ask of them and choose for them:
//
//   auto& analytics = local<LocalAnalytics>(engine().phone->analytics);
//   EXPECT_EQ(analytics.events.back().name, "refund");
#pragma once
#include "engine/phone.h"

#include <deque>
#include <map>
#include <memory>
#include <string>
#include <vector>

template <class T, class Service> T& local(const std::unique_ptr<Service>& service) {
    return dynamic_cast<T&>(*service);
}

enum class Outcome { usual, failure, silence };

// Every event is a line in events.log in the game's home: its time, its name and its parameters.
class LocalAnalytics : public Analytics {
public:
    struct Event {
        std::string name;
        Record parameters;
    };
    std::deque<Event> events; // the last ten thousand
    void logEvent(const std::string& name, const Record& parameters) override;

private:
    std::shared_ptr<FILE> file;
    bool opened = false;
};

// One JSON file on the storage server. A value that isn't text is handed out as its JSON.
class LocalRemoteConfig : public RemoteConfig {
public:
    std::map<std::string, std::string> values;
    Outcome outcome = Outcome::usual;
    Later<> fetchData() override;
    std::optional<std::string> getFetchedData(const std::string& key) const override;
};

// The token is the setting "pushToken"; empty, and the phone refuses to register. Reminders go to reminders.log.
class LocalNotifications : public Notifications {
public:
    struct Reminder {
        std::string body;
        double due = 0; // seconds since 1970
    };
    std::map<std::string, Reminder> reminders; // by title
    void schedule(const std::string& title, const std::string& body, int hour, int minute) override;
    void listen() override;
};

// The setting "inviter" holds the id of the player whose link opened the game.
class LocalLinks : public Links {
public:
    Outcome outcome = Outcome::usual;
    Later<LinkAnswer> getLink(const std::string& uid) override;
    Later<std::string> fetchDynamicLink() override;
};
