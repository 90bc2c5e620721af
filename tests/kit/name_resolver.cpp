/*
 * Checks which picture stands for an avatar or a frame number, and whether it is there at once or
 * comes later. Numbers become picture names first; then avatars are asked for with and without a
 * photo, and each answer is awaited through a callback. A photo that can't be used ends in the
 * avatar's picture or in an empty frame.
 */
#include "game/kit/name_resolver.h"

#include "base/settings.h"
#include "tests/support/player.h"

#include <gtest/gtest.h>

TEST(NameResolver, finds_pictures_in_the_sheet_on_the_device_and_in_the_storage) {
    Player player({.start = false});
    player.start();
    auto& resolver = *config.classes.resolver;
    EXPECT_EQ(NameResolver::getAvatar(304), "e1_a5");
    EXPECT_EQ(NameResolver::getFrame(309), "p_f5");
    EXPECT_EQ(NameResolver::getFrame(310), "frame310");
    EXPECT_TRUE(resolver.getAvatarImage(31).ready());

    // The link points to a file in the device's own storage, so this photo needs no network.
    const auto link = player.engine->settings.storage + "/avatars/bot3.jpg",
               elsewhere = std::string("http://127.0.0.1:9/bot3.jpg");
    EXPECT_TRUE(resolver.getAvatarImage(31, {"botanistpic", link}).ready()) << "no bot, and not wearing the photo";
    struct Case {
        const char* what;
        int avatar;
        PlayerPhoto photo;
        bool comes;
    };
    for (const auto& [what, avatar, photo, comes] : {
             Case{"an event's reward", 305, {}, true},
             Case{"a bot's face, whatever its number", 7, {"bot7", ""}, true},
             Case{"the player's photo", 1, {"42pic", link}, true},
             Case{"a photo under a name that is none", 1, {"../42pic", link}, false},
             Case{"what nobody has", 310, {}, false},
             Case{"a photo at another address, which gives way to the avatar", 1, {"43pic", elsewhere}, true},
         }) {
        // The optional tells no answer yet from an answer with an empty frame, which is what the
        // cases with comes = false expect.
        std::optional<Frame> got;
        resolver.getAvatarImage(avatar, photo).then([&](Frame frame) { got = frame; });
        player.until([&] { return got.has_value(); });
        EXPECT_EQ(static_cast<bool>(*got), comes) << what;
        // What has come once must be ready without waiting when it is asked for again.
        if (comes) EXPECT_TRUE(resolver.getAvatarImage(avatar, photo).ready()) << what << ", the second time";
    }
}
