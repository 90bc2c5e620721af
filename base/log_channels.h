// Log lines on numbered channels: every call names its channel first, and a build prints one channel, or all with 99.
//
//   logger.log(98, "joined", city);
//
// Production builds print nothing but echo().
#pragma once
#include "base/log.h"
#include "base/record.h"

#include <optional>
#include <string>

class Logger {
public:
    enum Channel { ID007 = 98, DEFAULT = 99 };

    struct Settings {
        int channel = 1;
        bool disableLog = false, disableInspect = false, disableAlert = false, disableTrace = false;
        bool disableAll = false;
    };
    void getLoggers(const Settings& settings);

    template <class... Args> void log(int channel, const Args&... args) {
        if (prints(channel) && !settings.disableLog) line(joined(args...));
    }
    template <class... Args> void alert(int channel, const Args&... args) {
        if (prints(channel) && !settings.disableAlert) banner("ALERT", '~', joined(args...));
    }
    // The value, readable, between banners; the text that was printed, if any.
    std::optional<std::string> inspect(int channel, const Record& value, const std::string& title = "INSPECT");
    void trace(int channel, const std::string& title = "TRACE");
    void error(int channel, const std::string& message);

    // Prints in every build.
    template <class... Args> void echo(const Args&... args) { line(joined(args...)); }

    void (*onLine)(const std::string& line) = nullptr; // hears of all that is printed

    // For texts that may hold an error: those that contain "Error" are printed and reported, all others are dropped.
    void print(const std::string& text);

private:
    bool prints(int channel) const {
        return !settings.disableAll && (channel == settings.channel || settings.channel == DEFAULT);
    }
    template <class... Args> static std::string joined(const Args&... args) {
        std::string result;
        ((result += fmt::format(" {}", args)), ...);
        return result;
    }
    void line(const std::string& text);
    void banner(const std::string& title, char sign, const std::string& text);
    Settings settings;
};

extern Logger logger;
