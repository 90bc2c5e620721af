// The pictures and frames that players wear. Most are frames of a sheet; photos, rewards of events and the faces of bots are
// fetched once and then kept on the device.
//
//   config.classes.resolver->getAvatarImage(31).then(scope.guard([this](Frame face) { if (face) ...; }));
#pragma once
#include "base/record.h"
#include "base/task.h"
#include "engine/picture.h"

#include <string>

Frame fetchedPicture(const std::string& name); // empty while the device lacks it, or when it is broken

struct PlayerPhoto {
    std::string name, link; // of the file on the device, and where it comes from

    // It is kept under its address: names may be those of other files, and a player's photo changes.
    static PlayerPhoto at(const std::string& link);
};

class NameResolver {
public:
    // Ready at once when the picture is at hand; empty when it can't be had. Avatar 1 is the player's photo, if there is one.
    Later<Frame> getAvatarImage(int avatar, const PlayerPhoto& photo = {});
    Later<Frame> getFrameImage(int frame);
    Later<Frame> getEventImage(const std::string& key); // of any reward of an event
    static PlayerPhoto ownPhoto();                      // of the player on this device

    // Rewards of events have ids from 300 on, and names of their own.
    static std::string getAvatar(int id); // "avatar31", "e1_a1"
    static std::string getFrame(int id);  // "frame22", "p_f5"
    static std::optional<int> getAvatarId(std::string_view key);
    static std::optional<int> getFrameId(std::string_view key);
    static Record getFrameName(int id); // as it is bought: its key, or else its number

    static bool ownsAvatar(int id);
    static bool ownsFrame(int id);
    // What the player wears without owning it gives way to number 1, on this device only.
    static void setCurrentAvatar();
    static void setCurrentFrame();

private:
    Later<Frame> getImage(const std::string& name, const std::string& url);
};
