/*
 * Starts and ends the shared services and answers questions about the device. init sets the mode
 * flags first, since the logger and the debugger depend on them, then has the services made, and
 * connects errors and notifications last. close undoes this while the engine still runs. In
 * between, phone events pass through the stored listeners, and unhandled errors become analytics
 * events.
 */
#include "game/shell/config.h"

#include "base/letters.h"
#include "base/log_channels.h"
#include "base/network.h"
#include "engine/device.h"
#include "engine/engine.h"
#include "engine/phone.h"
#include "game/shell/debugger.h"
#include "game/shell/firebase.h"

#include <charconv>

// The display may end the program in the middle of a frame: nothing of it is taken down then, for parts of it still run.
[[clang::no_destroy]] Config config;

void Config::init(Record launchArguments, const std::function<void()>& createServices) {
    launchArgs = std::move(launchArguments);
    CLIENT_DEBUG_MODE = engine().settings.debug;
    PRODUCTION = !CLIENT_DEBUG_MODE;
    PROTOCOL_DEBUG = CLIENT_DEBUG_MODE && flag(engine().settings.other, "PROTOCOL_DEBUG");
    Logger::Settings channels{.channel = Logger::ID007};
    if (PRODUCTION) channels = {.channel = Logger::DEFAULT, .disableAll = true};
    logger.getLoggers(channels);
    if (CLIENT_DEBUG_MODE) {
        debugger = std::make_shared<Debugger>();
        debugger->create();
        logger.onLine = [](const std::string& line) { config.debugger->log(line); };
        for (const auto& [key, value] : launchArgs.items()) logger.echo(key, writeRecord(value)); // they may be private
    }
    createServices();
    // Only after the services are made, because reportUnhandled needs the firebase service.
    setErrorHandler([this](const std::string& message) { reportUnhandled(message); });

    auto& phone = *engine().phone;
    phone.notifications->onToken = [this](const std::string& newToken) {
        // Kept even without a listener, so that registerNotification can hand it on later.
        token = newToken;
        if (notifications.token) notifications.token(token);
    };
    phone.notifications->onPush = [this](const Record& event) {
        if (notifications.remote) notifications.remote(event);
    };
    phone.notifications->onLocal = [this](const Record& event) {
        if (notifications.local) notifications.local(event);
    };
    // Comes last, when the three callbacks above are in place.
    phone.notifications->listen();
}

void Config::close() {
    setErrorHandler({});
    notifications = {};
    onInAppMessage = nullptr;
    // The exchange empties the member before the services are destroyed, so code that runs during
    // their destruction and looks here finds null pointers.
    static_cast<void>(std::exchange(classes, {})); // the last one made goes first
    static_cast<void>(std::exchange(libs, {}));
    ui = {};
    // Must go before the debugger, which this callback uses without a check.
    logger.onLine = nullptr;
    debugger = nullptr;
    token.clear();
}

bool Config::isIOS() const { return engine().device->ios(); }
bool Config::isSimulator() const { return !PRODUCTION && engine().device->simulator; }
// Debug mode answers yes on every device, so the layout for a notch shows there too.
bool Config::isIphoneX() const { return !PRODUCTION || engine().device->notch; }

// The whole text must be read as one number: "14.4" gives 14.4, but "14.4.1" stops at the second
// point and gives 0, as does an empty text.
double Config::OSVersion() const {
    const auto& version = engine().device->version;
    double value = 0;
    const auto end = version.data() + version.size();
    const auto [stop, error] = std::from_chars(version.data(), end, value);
    return error == std::errc() && stop == end ? value : 0;
}

// Steadiness is measured by a 30 ms timer, which can tick about 33 times in a second. A second
// with fewer than 5 ticks counts as a bad look, and the tenth bad look lets the callback through
// anyway. Both timers share one Wait, which their functions keep alive.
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

void Config::registerNotification(NotificationListeners listeners) {
    notifications = std::move(listeners);
    if (notifications.token && !token.empty()) notifications.token(token);
}

void Config::reportUnhandled(const std::string& message) {
    if (debugger) debugger->alert(message);
    Record event{{"dayId", classes.firebase->reporter.day()}, {"error", message}};
    // In pieces as well, for services that cut long texts. Each repeats the end of the one before.
    constexpr size_t longest = 100, step = 94;
    const auto startOfLetter = [&](size_t at) {
        while (at > 0 && at < message.size() && (message[at] & 0xC0) == 0x80) --at;
        return at;
    };
    // Positions are bytes, moved back to the start of a letter so that none is cut in two. A plain
    // message of 150 letters gives error1 from bytes 0 to 99 and error2 from 94 to 149. At most
    // six pieces are sent; "error" holds the whole text.
    for (size_t piece = 0; piece < 6 && piece * step < message.size(); ++piece) {
        const auto from = startOfLetter(piece * step);
        const auto rest = std::string_view(message).substr(from);
        const bool last = countLetters(rest) <= longest;
        event["error" + std::to_string(piece + 1)] = last ? rest : rest.substr(0, startOfLetter(from + longest) - from);
        // Without this, a message of 98 letters would get a second piece that only repeats its
        // last four.
        if (last) break;
    }
    classes.firebase->logEvent("custom_error", event);
}

Later<bool> Config::pingTest() { return engine().network->probe(engine().settings.host, engine().settings.port); }

// There is at least one piece, even for an empty text: "a,,b" cut at "," gives "a", "" and "b".
std::vector<std::string> splitString(std::string_view text, std::string_view separator) {
    std::vector<std::string> pieces;
    for (;;) {
        // An empty separator would be found at 0 again and again without shortening the text, so
        // the text then stays whole.
        const auto at = separator.empty() ? std::string_view::npos : text.find(separator);
        pieces.emplace_back(text.substr(0, at));
        if (at == std::string_view::npos) return pieces;
        text.remove_prefix(at + separator.size());
    }
}
