/*
 * Answers for analytics, remote settings, reminders and invitation links on a machine that is no
 * phone. Results come by way of a timer or the HTTP request, so the caller has gone on before it
 * hears of them. Where silence is chosen, the Later handed out is one that nobody sets. Both logs
 * go through openLog() and writeLine(), which does nothing if no file could be opened.
 */
#include "engine/phone/local.h"

#include "base/files.h"
#include "base/http.h"
#include "engine/device.h"
#include "engine/engine.h"

#include <cstring>
#include <fcntl.h>
#include <unistd.h>

namespace {
// As on a phone, no answer comes before the next frame.
template <class T> Later<T> soon(T value) {
    Later<T> later;
    engine().timers.after(0ms, [later, value = std::move(value)] { later.set(value); });
    return later;
}

std::string timeText(double utc) {
    const auto t = engine().clock.local(utc);
    return fmt::format("{}-{:02}-{:02} {:02}:{:02}:{:02}", t.year, t.month, t.day, t.hour, t.minute, t.second);
}

constexpr int LARGE = 4 << 20; // bytes of a log

// A log in the game's home that only its owner reads. One that has grown large is begun anew.
std::shared_ptr<FILE> openLog(const char* name) {
    const auto path = engine().settings.home / name;
    std::error_code error;
    const auto size = std::filesystem::file_size(path, error);
    // A missing file sets error, so nothing is truncated and O_CREAT makes it; a log past 4194304
    // bytes is emptied.
    const int keep = !error && size > LARGE ? O_TRUNC : 0;
    const int file = open(path.c_str(), O_WRONLY | O_CREAT | O_APPEND | O_CLOEXEC | keep, 0600);
    if (file < 0) {
        reportUnwritten(path.string(), std::strerror(errno));
        return nullptr;
    }
    // The deleter runs for a null stream too, as when fdopen fails, and fclose must not get one.
    return {fdopen(file, "a"), [](FILE* stream) {
                if (stream) fclose(stream);
            }};
}

void writeLine(const std::shared_ptr<FILE>& file, const std::string& line) {
    if (!file) return;
    std::fputs((line + "\n").c_str(), file.get());
    std::fflush(file.get());
}
} // namespace

void LocalAnalytics::logEvent(const std::string& name, const Record& parameters) {
    // Opens at the first event and again once the log has grown large; after a failed opening file
    // stays null and no further attempt is made. Since writeLine() flushes, openLog() finds the
    // full size on disk.
    if (!std::exchange(opened, true) || (file && ftell(file.get()) > LARGE)) file = openLog("events.log");
    writeLine(file, fmt::format("{} {} {}", timeText(engine().clock.utc()), name, writeRecord(parameters)));
    events.push_back({name, parameters});
    if (events.size() > 10'000) events.pop_front();
}

Later<> LocalRemoteConfig::fetchData() {
    Later<> over;
    if (outcome == Outcome::silence) return over;
    const auto address = outcome == Outcome::failure ? "" : engine().settings.storage + "/production/remote_config.json";
    engine().http->get(address, {.silence = 10s, .bytes = 4 << 20}).then([this, over](const HttpAnswer& answer) {
        const auto fetched = answer.ok() ? readRecord(answer.body) : std::nullopt;
        if (fetched && fetched->is_object()) {
            // Only a JSON object replaces the values, and then as a whole, so keys gone from the
            // server go here too. After a failed fetch the former values stay, and over is set all
            // the same.
            values.clear();
            for (auto& [key, value] : fetched->items())
                values[key] = value.is_string() ? value.get<std::string>() : writeRecord(value);
        }
        over.set();
    });
    return over;
}

std::optional<std::string> LocalRemoteConfig::getFetchedData(const std::string& key) const {
    const auto found = values.find(key);
    return found == values.end() ? std::nullopt : std::optional(found->second);
}

void LocalNotifications::schedule(const std::string& title, const std::string& body, int hour, int minute) {
    const auto now = engine().clock.local();
    // At 20:15:30 a reminder for 9:00 gives -675 minutes, and a day more makes 765; less the 30
    // seconds, it is due at 9:00:00. Zero counts as past, so the present minute means tomorrow.
    int minutes = (hour - now.hour) * 60 + minute - now.minute;
    if (minutes <= 0) minutes += 24 * 60;
    const double due = engine().clock.utc() + minutes * 60 - now.second;
    reminder = {title, body, due};
    writeLine(openLog("reminders.log"), fmt::format("{} {}: {}", timeText(due), title, body));
}

void LocalNotifications::listen() {
    const auto token = text(engine().settings.other, "pushToken", "local-" + engine().device->id);
    if (token.empty()) return;
    // onToken is looked up when the timer fires, so it may still be set right after listen().
    engine().timers.after(0ms, [this, token] {
        if (onToken) onToken(token);
    });
}

Later<LinkAnswer> LocalLinks::getLink(const std::string& uid) {
    if (outcome == Outcome::silence) return {};
    if (outcome == Outcome::failure) return soon(LinkAnswer{.error = "no link could be made"});
    return soon(LinkAnswer{.link = "https://pellory.example/invite?by=" + uid});
}

Later<std::string> LocalLinks::fetchDynamicLink() {
    if (outcome == Outcome::silence) return {};
    return soon(text(engine().settings.other, "inviter"));
}
