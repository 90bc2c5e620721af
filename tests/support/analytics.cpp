/*
 * Reads the events that the running engine's local analytics has collected, and can filter them by
 * name, take out one parameter or empty the list.
 */
#include "tests/support/analytics.h"

#include "engine/engine.h"
#include "engine/phone/local.h"

// A reference to the live list, so that takeLogged can clear it.
static auto& events() { return local<LocalAnalytics>(engine().phone->analytics).events; }

std::vector<Record> logged(const std::string& event) {
    std::vector<Record> found;
    for (const auto& [name, parameters] : events())
        if (name == event) found.push_back(parameters);
    return found;
}

std::vector<std::string> logged(const std::string& event, const std::string& parameter) {
    std::vector<std::string> values;
    for (const auto& parameters : logged(event)) values.push_back(text(parameters, parameter));
    return values;
}

Record lastLogged(const std::string& event) {
    const auto all = logged(event);
    return all.empty() ? Record() : all.back();
}

std::vector<std::string> takeLogged() {
    std::vector<std::string> names;
    // Swaps in an empty list first, so each event is handed out by one call only.
    for (const auto& event : std::exchange(events(), {})) names.push_back(event.name);
    return names;
}
