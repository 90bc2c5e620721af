#include "game/shell/config.h"

#include "engine/device.h"
#include "engine/engine.h"
#include "engine/files.h"
#include "engine/network.h"
#include "engine/phone.h"
#include "engine/preferences.h"
#include "game/connection/connection.h"
#include "game/connection/message_compressor.h"
#include "game/kit/audio_manager.h"
#include "game/kit/texture_manager.h"
#include "game/loading/sign_in/apple_handler.h"
#include "game/loading/sign_in/auth_handler.h"
#include "game/loading/sign_in/facebook_handler.h"
#include "game/loading/sign_in/google_handler.h"
#include "game/lobby/top_menu.h"
#include "game/profile/name_resolver.h"
#include "game/shell/debugger.h"
#include "game/shell/firebase.h"
#include "game/shell/game_logs.h"
#include "game/shell/logger.h"
#include "game/shell/performance.h"
#include "game/shell/price_list.h"
#include "game/shell/stack.h"
#include "game/shell/system_event_handler.h"
#include "game/shell/translations.h"
#include "game/state/player.h"
#include "game/store/in_app_shopping_manager.h"

#include <charconv>
#include <cmath>

Config config;

namespace {
// Makes one service. What goes wrong is logged, and the game does without it.
template <class T, class Make> void load(const char* kind, const char* name, std::shared_ptr<T>& place, Make make) {
    try {
        place = make();
        logger.echo(fmt::format("Loaded {}:", kind), name);
    } catch (const std::exception& error) {
        logger.echo(fmt::format("WARNING : {} could not be loaded :", kind), name, error.what());
    }
}
} // namespace

void Config::init(Record launchArguments) {
    launchArgs = std::move(launchArguments);
    CLIENT_DEBUG_MODE = engine().settings.debug;
    PRODUCTION = !CLIENT_DEBUG_MODE;
    PROTOCOL_DEBUG = false;
    Logger::Settings channels{.channel = Logger::ID007};
    if (PRODUCTION) channels = {.channel = Logger::DEFAULT, .disableAll = true};
    logger.getLoggers(channels);
    if (CLIENT_DEBUG_MODE) {
        debugger = std::make_shared<Debugger>();
        debugger->create();
    }
    createLibraries();
    createServices();
    setErrorHandler([this](const std::string& message) { reportUnhandled(message); });

    auto& phone = *engine().phone;
    phone.notifications->onToken = [this](const std::string& told) {
        token = told;
        if (notifications.token) notifications.token(told);
    };
    phone.notifications->onPush = [this](const Record& event) {
        if (notifications.remote) notifications.remote(event);
    };
    phone.notifications->onLocal = [this](const Record& event) {
        if (notifications.local) notifications.local(event);
    };
    phone.notifications->listen();

    classes.translations->setNewLang(classes.translations->getCurrentLang());
    libs.textureManager->changeFontPerLang(classes.translations->newLang());
    installTextRules();
    if (CLIENT_DEBUG_MODE) libs.performance->newPerformanceMeter();

    phone.links->onLink = [](const std::string& message) { // "...=the inviter's id"
        if (const auto equals = message.find('='); equals != std::string::npos)
            player().setDynamicUid(message.substr(equals + 1));
    };
    player().setShopDetails(startPrices(isIOS()));
    player().setNoOfGameDays();
    player().setIsFirstDay();
    engine().scenes.go("loadingScene");
}

void Config::createLibraries() {
    load("lib", "textureManager", libs.textureManager,
         [] { return std::make_shared<TextureManager>(engine().device->platform); });
    load("lib", "AudioManager", libs.audioManager, [] { return std::make_shared<AudioManager>(); });
    load("lib", "performance", libs.performance, [] { return std::make_shared<Performance>(); });
    load("lib", "Stack", libs.stack, [] { return std::make_shared<Stack>(); });
}

// Each one may use those before it.
void Config::createServices() {
    load("class", "scripts.MessageCompressor", classes.messageCompressor,
         [] { return std::make_shared<MessageCompressor>(); });
    load("class", "scripts.network.GameNetworker", classes.gameNetworker, [] { return std::make_shared<GameNetworker>(); });
    load("class", "scripts.setget.SetGetClass", classes.setGetClass, [] {
        return std::make_shared<SetGetClass>(Outside{
            .clock = engine().clock,
            .timers = engine().timers,
            .preferences = *engine().preferences,
            .temporary = engine().files->temporary,
            .screen = engine().screen,
            .ios = engine().device->ios(),
            .logEvent = [](const std::string& event, const Record& parameters) { ::logEvent(event, parameters); },
            .request = [](const std::string& route, const Record& body, Outside::Reply reply) {
                connection().request(route, body, std::move(reply));
            },
            .download = [](const std::string& path, const std::string& name) {
                connection().download(engine().settings.storage + "/" + path, name);
            },
        });
    });
    load("class", "scripts.classes.translations", classes.translations,
         [] { return std::make_shared<Translations>(engine().files->packs / "data" / "texts"); });
    load("class", "scripts.firebase.firebaseClass", classes.firebase, [] { return std::make_shared<Firebase>(); });
    load("class", "scripts.Stack", classes.stack, [] { return std::make_shared<Stack>(); });
    load("class", "scripts.SystemEventHandler", classes.systemEventHandler,
         [] { return std::make_shared<SystemEventHandler>(); });
    load("class", "scripts.authentication.facebookManager", classes.facebookManager,
         [] { return std::make_shared<FacebookManager>(); });
    load("class", "scripts.authentication.GoogleManager", classes.googleManager, [] { return std::make_shared<GoogleManager>(); });
    load("class", "scripts.authentication.FacebookHandler", classes.facebookHandler,
         [] { return std::make_shared<FacebookHandler>(); });
    load("class", "scripts.authentication.GoogleHandler", classes.googleHandler, [] { return std::make_shared<GoogleHandler>(); });
    load("class", "scripts.authentication.AppleHandler", classes.appleHandler, [] { return std::make_shared<AppleHandler>(); });
    load("class", "scripts.authentication.AuthHandler", classes.authHandler, [] { return std::make_shared<AuthHandler>(); });
    load("class", "scripts.ui.topMenuUI", classes.topMenu, [] { return std::make_shared<TopMenu>(); });
    classes.runtime = &engine().frames;
    load("class", "scripts.ui.gameplay.GameLogs", classes.gameLog, [] { return std::make_shared<GameLogs>(); });
    load("class", "scripts.ui.gameplay.NameResolver", classes.resolver, [] { return std::make_shared<NameResolver>(); });
    load("lib", "inAppShoppingManager", libs.inAppPurchase, [] { return std::make_shared<InAppShoppingManager>(); });
}

void Config::close() {
    engine().scenes.clear(); // screens go before the services that they use
    setErrorHandler({});
    setTextRules({});
    notifications = {};
    onInAppMessage = nullptr;
    classes.runtime = nullptr;
    { auto ending = std::exchange(classes, {}); } // the last one made goes first
    { auto ending = std::exchange(libs, {}); }
    debugger = nullptr;
    token.clear();
}

void Config::installTextRules() {
    setTextRules({
        .translate = [this](std::string_view text) { return classes.translations->find(text); },
        .sizeFactor = [this] { return classes.translations->sizeFactor(); },
        .normalFont = [this] { return libs.textureManager->getFontFileName("normal_font"); },
    });
}

bool Config::isIOS() const { return engine().device->ios(); }
bool Config::isSimulator() const { return !PRODUCTION && engine().device->simulator; }
bool Config::isIphoneX() const { return !PRODUCTION || engine().device->notch; }

double Config::OSVersion() const {
    const auto& version = engine().device->version;
    double value = 0;
    const auto end = version.data() + version.size();
    const auto [stop, error] = std::from_chars(version.data(), end, value);
    return error == std::errc() && stop == end ? value : 0;
}

void Config::callAtGoodFrame(std::function<void()> callback) {
    struct Wait {
        int ticks = 0, looks = 0;
        Timer counter, check;
    };
    auto wait = std::make_shared<Wait>();
    wait->counter = engine().timers.every(30ms, [wait] { ++wait->ticks; });
    wait->check = engine().timers.every(1s, [wait, callback = std::move(callback)] {
        if (std::exchange(wait->ticks, 0) < 5 && ++wait->looks < 10) return;
        wait->counter.cancel();
        wait->check.cancel();
        callback();
    });
}

Later<> Config::callAtGoodFrame() {
    Later<> steady;
    callAtGoodFrame([steady] { steady.set(); });
    return steady;
}

int Config::getPing() const { return static_cast<int>(connection().ping().PING.count()); }

static int overdue(Millis last) { // a beat every five seconds is in time
    const auto late = engine().clock.now() - last;
    return late < 5s ? 0 : static_cast<int>((late - 5s).count());
}
int Config::getPingSentDelay() const { return overdue(connection().ping().LAST_PING_SENT); }
int Config::getPingReceivedDelay() const { return overdue(connection().ping().LAST_PING_RECEIVED); }

void Config::registerNotification(NotificationListeners listeners) {
    notifications = std::move(listeners);
    if (notifications.token && !token.empty()) notifications.token(token);
}

void Config::reportUnhandled(const std::string& message) {
    if (!classes.firebase || !classes.setGetClass) return;
    Record event{{"dayId", player().getNoOfGameDays()}, {"error", message}};
    // In pieces as well, for services that cut long texts. Each repeats the end of the one before.
    constexpr size_t longest = 100, step = 94;
    const auto startOfLetter = [&](size_t at) {
        while (at > 0 && at < message.size() && (message[at] & 0xC0) == 0x80) --at;
        return at;
    };
    for (size_t piece = 0; piece < 6 && piece * step < message.size(); ++piece) {
        const auto from = startOfLetter(piece * step);
        const auto to = startOfLetter(std::min(from + longest, message.size()));
        event["error" + std::to_string(piece + 1)] = message.substr(from, to - from);
        if (to == message.size()) break;
    }
    classes.firebase->logEvent("custom_error", event);
}

Later<bool> Config::pingTest() { return engine().network->probe(engine().settings.host, engine().settings.port); }

std::vector<std::string> splitString(std::string_view text, std::string_view separator) {
    std::vector<std::string> pieces;
    for (;;) {
        const auto at = separator.empty() ? std::string_view::npos : text.find(separator);
        pieces.emplace_back(text.substr(0, at));
        if (at == std::string_view::npos) return pieces;
        text.remove_prefix(at + separator.size());
    }
}
