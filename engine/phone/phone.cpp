#include "base/files.h"
#include "engine/engine.h"
#include "engine/phone/local.h"

namespace {
// What reaches a phone from outside reaches the stand-ins as a file in the folder "inbox" of the game's home: "link" holds an
// address, "push", "local" and "inapp" a JSON record each. The file goes when it has been delivered.
void deliverInbox(Phone& phone, const std::filesystem::path& inbox) {
    const auto take = [&](const char* name) {
        auto content = readFile(inbox / name).value_or("");
        content.erase(content.find_last_not_of(" \r\n") + 1);
        if (!content.empty()) removeFile(inbox / name); // an empty one is still being written
        return content;
    };
    if (const auto link = take("link"); !link.empty() && phone.links->onLink) phone.links->onLink(link);
    auto& notifications = *phone.notifications;
    for (const auto& [name, listener] : {std::pair{"push", &notifications.onPush},
                                         {"local", &notifications.onLocal},
                                         {"inapp", &notifications.onInAppMessage}}) {
        const auto content = take(name);
        if (content.empty()) continue;
        const auto record = readRecord(content);
        if (!record) log("inbox/{} holds no JSON", name);
        else if (*listener) (*listener)(*record);
    }
}
} // namespace

Phone::Phone()
    : analytics(std::make_unique<LocalAnalytics>()), remoteConfig(std::make_unique<LocalRemoteConfig>()),
      notifications(std::make_unique<LocalNotifications>()), links(std::make_unique<LocalLinks>()),
      store(std::make_unique<LocalStore>()), ads(std::make_unique<LocalAds>()), signIn(std::make_unique<LocalSignIn>()),
      sharing(std::make_unique<LocalSharing>()), web(std::make_unique<LocalWeb>()) {
    std::error_code none;
    std::filesystem::create_directories(engine().settings.home / "inbox", none);
    const auto look = [this] { deliverInbox(*this, engine().settings.home / "inbox"); };
    engine().timers.after(0ms, look); // what waits there has opened the game
    engine().timers.every(500ms, look);
}

Phone::~Phone() = default;
