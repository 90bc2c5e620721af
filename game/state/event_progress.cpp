/*
 * Keeps the player's progress in the running event in step with the server. Naming an event sends
 * a request, and its reply brings the experience and potion counts, which pass through the same
 * setters that take them from elsewhere. Rewards are lists of picture names, and storing them
 * starts the downloads of pictures not yet in the temporary folder.
 */
#include "game/state/event_progress.h"

#include "base/files.h"

void EventProgress::setEventName(const std::string& name) {
    eventName = name;
    const Record body{{"eventName", name.empty() ? "NoEvent" : name}};
    request("connector.entryHandler.setEventName", body, scope.guard([this](const Record& reply) {
        // The name is already set by now; this answer leaves experience and potions as they were.
        if (flag(reply, "isSame")) return;
        setEventXp(field(reply, "newXp"));
        const Record& counts = field(reply, "potionsArr");
        if (!counts.is_array()) return;
        Record fresh = Record::object();
        // A list shorter than the potions fills the rest with 0, so no count of an earlier event
        // survives.
        for (size_t i = 0; i < rules::potions.size(); ++i)
            fresh[std::string(rules::potions[i].count)] = i < counts.size() ? asWhole(counts[i]) : 0;
        setPotionsData(fresh);
    }));
}

void EventProgress::setPotionsData(const Record& record) {
    if (!record.is_object()) return;
    potions = record;
    int colours = 0;
    // Counts colours, not potions: 0, 3, 1, 0, 2 makes 3.
    for (const auto& potion : rules::potions) colours += whole(potions, potion.count) > 0;
    newPotions = Badge(colours);
    newPotions.change(colours);
}

void EventProgress::setPotionsDataArr(const Record& counts) {
    if (!counts.is_array() || counts.empty()) return;
    if (!potions.is_object()) potions = Record::object();
    for (size_t i = 0; i < std::min(counts.size(), rules::potions.size()); ++i) {
        const auto count = wholeFrom(counts[i]);
        if (!count) continue;
        potions[std::string(rules::potions[i].count)] = *count;
        newPotions.add(*count);
    }
}

void EventProgress::setEventReward(const Record& record) {
    Record read = recordFrom(record);
    if (read.is_null()) return;
    rewards = std::move(read);
    for (const char* kind : {"a", "f", "d"}) {
        const Record& names = field(rewards, kind);
        if (!names.is_array()) continue;
        for (const auto& entry : names) {
            const std::string& name = heldText(entry);
            // The name becomes part of a path, so only a plain one may go on to the lookup and the
            // download.
            if (Files::plainName(name) && !std::filesystem::exists(temporary / name)) download("event/" + name + ".png", name);
        }
    }
}
