/*
 * Passes the game's calls on to the phone's services and brings in-app messages back to the
 * listener in config. Events are put into a uniform shape on the way; the other calls go through
 * nearly unchanged. The constructor needs an engine with its phone.
 */
#include "game/shell/firebase.h"

#include "engine/engine.h"
#include "engine/phone.h"
#include "game/shell/config.h"

Firebase::Firebase(Reporter reporter) : reporter(std::move(reporter)) {
    engine().phone->notifications->onInAppMessage = [](const Record& message) {
        // The listener is looked up with each message, so it may be set, replaced or cleared after
        // this object is made.
        if (config.onInAppMessage) config.onInAppMessage(text(message, "type"), text(message, "extra"));
    };
}

// Null values are left out, texts stay as they are and other values are written as JSON, so 5
// becomes "5". The player's id is added only when parameters is not null; an empty object is
// enough.
void Firebase::logEvent(const std::string& name, const Record& parameters) {
    if (name.empty()) return;
    Record sent = Record::object();
    for (const auto& [key, value] : parameters.items())
        if (!value.is_null()) sent[key] = value.is_string() ? value : Record(writeRecord(value));
    if (!parameters.is_null())
        if (const auto uid = reporter.uid(); !uid.empty()) sent["uid"] = uid;
    engine().phone->analytics->logEvent(name, sent);
}

Later<> Firebase::fetchData() { return engine().phone->remoteConfig->fetchData(); }

std::optional<std::string> Firebase::getFetchedData(const std::string& key) const {
    return engine().phone->remoteConfig->getFetchedData(key);
}

Record Firebase::getFetchedRecord(const std::string& key) const {
    const auto value = getFetchedData(key);
    return value ? readRecord(*value).value_or(Record()) : Record();
}

Later<LinkAnswer> Firebase::getLink(const std::string& uid) { return engine().phone->links->getLink(uid); }
Later<std::string> Firebase::fetchDynamicLink() { return engine().phone->links->fetchDynamicLink(); }

void Firebase::scheduleNotification(const std::string& title, const std::string& body, int hour, int minute) {
    engine().phone->notifications->schedule(title, body, hour, minute);
}

void logEvent(const std::string& name, const Record& parameters) {
    // Empty before the service exists and again once Config::close has cleared the classes.
    if (config.classes.firebase) config.classes.firebase->logEvent(name, parameters);
}
