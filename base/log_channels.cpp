/*
 * Prints framed dumps, alerts and stack traces, and passes every line on to the plain log. Calls
 * that name a channel ask prints() and their own switch first; banner() then frames the text and
 * feeds it to line(), where onLine hears it too. The frame itself goes straight to the log.
 */
#include "base/log_channels.h"

#include <execinfo.h>
#include <sstream>

Logger logger = [] { // silent until a program chooses its channels
    Logger silent;
    silent.getLoggers({.disableAll = true});
    return silent;
}();

namespace {
std::string traceback() {
    void* frames[32];
    const int count = backtrace(frames, 32);
    std::string result;
    if (char** names = backtrace_symbols(frames, count)) {
        // The first two frames are, as a rule, this function and the Logger method that called it.
        // The names are one allocation, freed once.
        for (int i = 2; i < count; ++i) result += std::string(names[i]) + '\n';
        free(names);
    }
    return result;
}
} // namespace

void Logger::getLoggers(const Settings& next) { settings = next; }

std::optional<std::string> Logger::inspect(int channel, const Record& value, const std::string& title) {
    if (!prints(channel) || settings.disableInspect) return {};
    // Invalid UTF-8 is replaced, so one bad name doesn't make the dump fail.
    auto dump = value.dump(2, ' ', false, Record::error_handler_t::replace);
    banner(title, '-', dump);
    return dump;
}

void Logger::trace(int channel, const std::string& title) {
    if (prints(channel) && !settings.disableTrace) banner(title, ':', traceback());
}

void Logger::error(int channel, const std::string& message) {
    if (prints(channel) && !settings.disableTrace) banner("ERROR", '+', "Error : " + message + "\nTraceBack : " + traceback());
}

void Logger::print(const std::string& text) {
    if (text.find("Error") == std::string::npos) return;
    reportError(std::make_exception_ptr(std::runtime_error(text)));
}

void Logger::line(const std::string& text) {
    if (onLine) onLine(text);
    logLine(text);
}

void Logger::banner(const std::string& title, char sign, const std::string& text) {
    const std::string side(26, sign);
    logLine("B" + side + title + side + "B");
    // Split here because logLine() would turn each line break into '?'.
    std::istringstream lines(text); // a record has many, and so has a way through the code
    for (std::string one; std::getline(lines, one);) line(one);
    logLine("E" + std::string(side.size() * 2 + title.size(), sign) + "E");
}
