/*
 * Turns the numbers of avatars and frames into names, tells which of them the player owns, and
 * finds their pictures. The rules' tables supply the keys, the player's state what is owned and
 * worn. Picture requests settle on a name and an address, then meet in getImage(), which tries the
 * sheet, the files kept on the device and at last a download.
 */
#include "game/kit/name_resolver.h"

#include "base/files.h"
#include "engine/engine.h"
#include "game/connection/connection.h"
#include "game/kit/avatar_migration.h"
#include "game/kit/texture_manager.h"
#include "game/state/player.h"
#include "rules/looks.h"

namespace {
std::string nameOf(const rules::LookKind& kind, int id) {
    const auto key = kind.keyOf(id);
    return key.empty() ? fmt::format("{}{}", kind.purchaseName, id) : key;
}

// The form of the item picks the list: a string key is looked up among the event rewards, a number
// in the profile field of this kind.
bool owns(const rules::LookKind& kind, const Record& fromEvents, int id) {
    const Record item = kind.itemOf(id);
    return rules::lists(item.is_string() ? listFrom(fromEvents) : field(player().getProfileData(), kind.owned), item);
}
} // namespace

Frame fetchedPicture(const std::string& name) {
    std::error_code none;
    // The error code keeps exists() from throwing, so a path that can't be checked counts as a
    // missing file.
    if (!Files::plainName(name) || !std::filesystem::exists(engine().files->temporary / name, none)) return {};
    const Picture picture = loadPicture(engine().files->temporary / name);
    return {picture.texture, {0, 0, picture.width, picture.height}};
}

std::string NameResolver::getAvatar(int id) { return nameOf(rules::avatars, id); }
std::string NameResolver::getFrame(int id) { return nameOf(rules::frames, id); }
std::optional<int> NameResolver::getAvatarId(std::string_view key) { return rules::avatars.idOf(key); }
std::optional<int> NameResolver::getFrameId(std::string_view key) { return rules::frames.idOf(key); }
Record NameResolver::getFrameName(int id) { return rules::frames.itemOf(id); }

bool NameResolver::ownsAvatar(int id) {
    const auto migrated = AvatarMigration::getInstance().getAvatars();
    return owns(rules::avatars, player().getAvatarEReward(), id) || std::ranges::find(migrated, id) != migrated.end();
}

bool NameResolver::ownsFrame(int id) { return owns(rules::frames, player().getFrameEReward(), id); }

void NameResolver::setCurrentAvatar() {
    // A player without an avatar counts as wearing 1, so nothing is set as long as 1 is owned.
    if (!ownsAvatar(player().getCurrentAvatar().value_or(1))) player().setCurrentAvatar(1);
}

void NameResolver::setCurrentFrame() {
    if (!ownsFrame(player().getCurrentFrame())) player().setCurrentFrame(1);
}

PlayerPhoto PlayerPhoto::at(const std::string& link) {
    return link.empty() ? PlayerPhoto{} : PlayerPhoto{fmt::format("photo{:x}", std::hash<std::string>()(link)), link};
}

PlayerPhoto NameResolver::ownPhoto() { return PlayerPhoto::at(player().getProfilePicLink()); }

Later<Frame> NameResolver::getAvatarImage(int avatar, const PlayerPhoto& photo) {
    const bool bot = photo.link.empty() && photo.name.starts_with("bot"); // a player may be called Abbot
    // Nobody leads the other players' games to an address of his own.
    const bool ours = photo.link.empty() || photo.link.starts_with(engine().settings.storage + "/");
    // An empty link passes as ours, so bots get through here. A bot shows its face whatever the
    // avatar number, while a player's photo needs avatar 1 or less: with 31 the picture of avatar
    // 31 is taken instead.
    const bool wearsPhoto = !photo.name.empty() && ours && (avatar <= 1 || bot);
    const auto name = wearsPhoto ? photo.name : getAvatar(avatar);
    if (wearsPhoto && !photo.link.empty()) return getImage(name, photo.link);
    return getImage(name, engine().settings.storage + "/avatars/" + name + (bot ? ".jpg" : ".png"));
}

Later<Frame> NameResolver::getFrameImage(int frame) { return getEventImage(getFrame(frame)); }

Later<Frame> NameResolver::getEventImage(const std::string& key) {
    return getImage(key, engine().settings.storage + "/event/" + key + ".png");
}

Later<Frame> NameResolver::getImage(const std::string& name, const std::string& url) {
    Later<Frame> found;
    if (!Files::plainName(name)) {
        found.set();
    } else if (const auto drawn = art::avatarNFlag.find(name)) {
        found.set(drawn);
    } else if (const auto kept = fetchedPicture(name)) {
        found.set(kept);
    } else {
        // The callback holds a copy of the Later that is returned below, and sets an empty Frame
        // when the download fails, so that waiting callers still get an answer.
        connection().download(url, name).then(
            [found, name](const Download& file) { found.set(file ? fetchedPicture(name) : Frame{}); });
    }
    return found;
}
