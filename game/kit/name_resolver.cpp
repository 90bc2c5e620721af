#include "game/kit/name_resolver.h"

#include "engine/engine.h"
#include "engine/files.h"
#include "game/connection/connection.h"
#include "game/kit/texture_manager.h"
#include "game/state/player.h"

namespace {
// Five rewards of the first event, then five of the puzzles: "e1_a1" ... "e1_a5", "p_a1" ... "p_a5".
std::string nameOf(int id, std::string_view kind, char letter) {
    constexpr int first = 300, each = 5;
    const int place = id - first;
    if (place < 0 || place >= 2 * each) return fmt::format("{}{}", kind, id);
    return fmt::format("{}_{}{}", place < each ? "e1" : "p", letter, place % each + 1);
}

Frame wholePicture(const std::string& name) {
    const auto file = engine().files->temporary / name;
    if (!exists(file)) return {};
    const auto picture = loadPicture(file);
    return {picture.texture, {0, 0, picture.width, picture.height}};
}
} // namespace

std::string NameResolver::getAvatar(int id) { return nameOf(id, "avatar", 'a'); }
std::string NameResolver::getFrame(int id) { return nameOf(id, "frame", 'f'); }

PlayerPhoto NameResolver::ownPhoto() {
    const auto& link = player().getProfilePicLink();
    return link.empty() ? PlayerPhoto{} : PlayerPhoto{player().getLocalID() + "pic", link};
}

Later<Frame> NameResolver::getAvatarImage(int avatar, const PlayerPhoto& photo) {
    const bool bot = photo.name.find("bot") != std::string::npos;
    const bool wearsPhoto = !photo.name.empty() && (avatar <= 1 || bot);
    const auto name = wearsPhoto ? photo.name : getAvatar(avatar);
    if (wearsPhoto && !photo.link.empty()) return getImage(name, photo.link);
    return getImage(name, engine().settings.storage + "/avatars/" + name + (bot ? ".jpg" : ".png"));
}

Later<Frame> NameResolver::getFrameImage(int frame) {
    const auto name = getFrame(frame);
    return getImage(name, engine().settings.storage + "/event/" + name + ".png");
}

Later<Frame> NameResolver::getImage(const std::string& name, const std::string& url) {
    Later<Frame> found;
    if (!Files::plainName(name)) {
        found.set();
    } else if (const auto drawn = art::avatarNFlag.find(name)) {
        found.set(drawn);
    } else if (const auto kept = wholePicture(name)) {
        found.set(kept);
    } else {
        connection().download(url, name).then(
            [found, name](const Download& file) { found.set(file ? wholePicture(name) : Frame{}); });
    }
    return found;
}
