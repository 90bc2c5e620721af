// The one configuration and service object of the game. Everybody reaches the shared services through it:
//
//   config.classes.gameNetworker->request(...)
//
// All are there from the start to the end of the game, but for those marked optional: start.cpp.
#pragma once
#include "base/record.h"
#include "base/task.h"
#include "game/shell/doors.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class Admob;
class AdsManager;
class AppleHandler;
class AudioManager;
class AuthHandler;
class AvatarMigration;
class CityBuildHint;
class CustomAds;
class Debugger;
class FacebookHandler;
class FacebookManager;
class Firebase;
class GameLogs;
class GameNetworker;
class GoogleHandler;
class GoogleManager;
class IconAds;
class InAppShoppingManager;
class InappMessageHandler;
class NameResolver;
class Performance;
class SetGetClass;
class Stack;
class SystemEventHandler;
class TextureManager;
class TopMenu;
class Translations;
class Tutorial;
class VipIcon;
class Yodo1;

struct Libs {
    std::shared_ptr<TextureManager> textureManager;
    std::shared_ptr<AudioManager> audioManager;
    std::shared_ptr<InAppShoppingManager> inAppPurchase;
    std::shared_ptr<Performance> performance;
};

// In the order in which they are made: a service may use those before it.
struct Classes {
    std::shared_ptr<GameNetworker> gameNetworker;
    std::shared_ptr<SetGetClass> setGetClass;
    std::shared_ptr<InappMessageHandler> inappMessaging;
    std::shared_ptr<AdsManager> adsManager;
    std::shared_ptr<Translations> translations;
    std::shared_ptr<Firebase> firebase;
    std::shared_ptr<Admob> admob; // optional
    std::shared_ptr<Yodo1> yodo;
    std::shared_ptr<Stack> stack; // the carousels' queue
    std::shared_ptr<AvatarMigration> avatarMigration;
    std::shared_ptr<CustomAds> customAd;
    std::shared_ptr<IconAds> iconAds;
    std::shared_ptr<SystemEventHandler> systemEventHandler;
    std::shared_ptr<FacebookManager> facebookManager; // optional
    std::shared_ptr<GoogleManager> googleManager;     // optional
    std::shared_ptr<FacebookHandler> facebookHandler; // optional
    std::shared_ptr<GoogleHandler> googleHandler;     // optional
    std::shared_ptr<AppleHandler> appleHandler;       // optional
    std::shared_ptr<AuthHandler> authHandler;
    std::shared_ptr<Tutorial> tutorial;
    std::shared_ptr<CityBuildHint> cityBuildHint;
    std::shared_ptr<TopMenu> topMenu;
    std::shared_ptr<GameLogs> gameLog;
    std::shared_ptr<VipIcon> vipIcon;
    std::shared_ptr<NameResolver> resolver;
};

class Config {
public:
    static constexpr int VERSION_CODE = 1177; // the build number that the server and the key file know
    bool PRODUCTION = true;
    bool CLIENT_DEBUG_MODE = false; // developers' aids, by the setting "debug"
    bool PROTOCOL_DEBUG = false;    // with it, by the setting of this name

    // For start.cpp, which knows the services. Needs a running engine.
    void init(Record launchArguments, const std::function<void()>& createServices);
    void close(); // the other way round; the engine still runs

    Libs libs;
    Classes classes;
    Doors ui;
    std::shared_ptr<Debugger> debugger; // in debug mode only
    Record launchArgs;
    std::string token; // of push notifications, once the phone has told it

    bool isIOS() const;
    bool isSimulator() const;
    bool isIphoneX() const;   // the screen has a notch
    double OSVersion() const; // 0 unless the whole version is one number

    // Calls once, when frames come steadily again after heavy work: after one second at the earliest, ten at the latest.
    void callAtGoodFrame(std::function<void()> callback);
    Later<> callAtGoodFrame(); // for stories: co_await config.callAtGoodFrame();

    Later<bool> pingTest(); // can the game server be reached?

    struct NotificationListeners {
        std::function<void(const std::string& token)> token;
        std::function<void(const Record&)> remote, local;
    };
    void registerNotification(NotificationListeners listeners); // replaces all three; a known token is told at once

    std::function<void(const std::string& type, const std::string& extra)> onInAppMessage;

    void reportUnhandled(const std::string& message); // what escaped from a callback: one "custom_error" event

private:
    NotificationListeners notifications;
};

extern Config config;

// The text cut at every separator; pieces may be empty.
std::vector<std::string> splitString(std::string_view text, std::string_view separator);
