/*
 * Stores the inviter's id, or null for an empty one, and logs the change, naming the id only when
 * there is one.
 */
#include "game/state/identity.h"

void Identity::setDynamicUid(const std::string& id) {
    const Record value = id.empty() ? Record() : Record(id);
    preferences.set("dynamicUID", value);
    Record parameters = Record::object();
    if (!id.empty()) parameters["referenceUID"] = value;
    logEvent("setting_dynamic_uid", parameters);
}
