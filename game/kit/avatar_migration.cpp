/*
 * Shifts the ids of owned avatars once and keeps them in the preferences, where the list under
 * "old_avatars" doubles as the mark that this has happened. migrate() writes the first list,
 * updateOldAvatars() can only extend it afterwards, and both write through keep().
 */
#include "game/kit/avatar_migration.h"

#include "game/connection/connection.h"
#include "game/state/player.h"
#include "rules/looks.h"

namespace {
// Saved twice, as a list that keeps the order and as an object keyed by id: 32 and 40 become [32,
// 40] and {"32": 1, "40": 1}.
void keep(const std::vector<int>& ids) {
    Record set = Record::object();
    for (const int id : ids) set[std::to_string(id)] = 1;
    engine().preferences->save({{"old_avatars", ids}, {"old_avatars_objs", set}});
}
} // namespace

void AvatarMigration::migrate(const Record& unlockedAvatars) {
    // Anything but an array leaves the mark unset, so that a later call can still migrate.
    if (isMigrated() || !unlockedAvatars.is_array()) return;
    std::vector<int> ids = numbersFrom(unlockedAvatars);
    for (int& id : ids) id += rules::renumbered;
    std::erase_if(ids, [](int id) { return !rules::isRenumbered(id); }); // the photo, and prizes of dice boards
    keep(ids);

    // The worn avatar changes only when its shifted number is in the list just kept. Otherwise the
    // player's setting stays and no request goes out.
    const int worn = player().getCurrentAvatar().value_or(1) + rules::renumbered;
    if (std::ranges::find(ids, worn) == ids.end()) return;
    player().setCurrentAvatar(worn);
    connection().request("connector.entryHandler.updateADFF", {{"avatarId", worn}});
}

void AvatarMigration::updateOldAvatars(int id) {
    auto ids = getAvatars();
    // Before the migration nothing may be saved here: the list would set the mark, and migrate()
    // would then return at once.
    if (!isMigrated() || !rules::isRenumbered(id) || std::ranges::find(ids, id) != ids.end()) return;
    ids.push_back(id);
    keep(ids);
}

bool AvatarMigration::isMigrated() const { return !engine().preferences->get("old_avatars").is_null(); }

std::vector<int> AvatarMigration::getAvatars() const {
    auto ids = numbersFrom(engine().preferences->get("old_avatars"));
    std::erase(ids, 1);
    return ids;
}
