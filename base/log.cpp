/*
 * Strips control characters from each log line and hands it to the listener, or to the standard
 * error output without one. Missing things and the first disk failure are remembered, so repeats
 * stay out of the log. Errors become a log line and then a call to the handler. All of this state
 * is shared by the whole process and has no lock.
 */
#include "base/log.h"

#include <algorithm>
#include <cstdio>

namespace {
LogListener listener;
ErrorHandler errorHandler;
std::vector<std::string> missing;
bool toldOfDisk = false;
} // namespace

// Names from outside can't begin another line, nor command the terminal.
static std::string plain(std::string_view text) {
    std::string line(text);
    for (size_t i = 0; i < line.size(); ++i) {
        const auto byte = static_cast<unsigned char>(line[i]);
        // C2 9B is one such command, and both bytes become '?'. The 89 in C3 89, an É, follows
        // another byte and stays.
        const bool second =
            byte >= 0x80 && byte < 0xA0 && i > 0 && line[i - 1] == '\xC2'; // terminals take commands of two bytes too
        if (byte < 0x20 || byte == 0x7F || second) line[i] = '?';
        if (second) line[i - 1] = '?';
    }
    return line;
}

void logLine(std::string_view text) {
    const auto line = plain(text);
    if (listener) return listener(line);
    std::fprintf(stderr, "%s\n", line.c_str());
}

LogListener setLogListener(LogListener next) {
    std::swap(listener, next);
    return next;
}

void reportMissing(std::string_view kind, std::string_view name) {
    auto entry = fmt::format("{} {}", kind, name);
    if (std::find(missing.begin(), missing.end(), entry) != missing.end()) return;
    missing.push_back(entry);
    log("Missing {}", entry);
}

const std::vector<std::string>& missingThings() { return missing; }
void clearMissingThings() {
    missing.clear();
    toldOfDisk = false;
}

void reportUnwritten(std::string_view file, std::string_view why) {
    if (!std::exchange(toldOfDisk, true)) log("Can't write {}: {}", file, why);
}

void setErrorHandler(ErrorHandler handler) { errorHandler = std::move(handler); }

void reportError(const std::exception_ptr& error) {
    std::string message = "unknown error";
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& e) {
        // Whatever doesn't derive from std::exception keeps the text "unknown error".
        message = e.what();
    } catch (...) {
    }
    log("Error: {}", message);
    if (!errorHandler) return;
    try {
        // What the handler throws is only logged; reporting it again would call the same handler.
        errorHandler(message);
    } catch (...) {
        log("Error: the error handler failed as well");
    }
}
