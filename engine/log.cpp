/*
 * Passes lines to a listener or, without one, to stderr, and reports missing things and failed
 * writing only once until clearMissingThings().
 */
#include "engine/log.h"

#include <algorithm>
#include <cstdio>

namespace {
LogListener listener;
ErrorHandler errorHandler;
std::vector<std::string> missing;
bool toldOfDisk = false;
} // namespace

void logLine(std::string_view line) {
    if (listener) return listener(line);
    std::fprintf(stderr, "%.*s\n", static_cast<int>(line.size()), line.data());
}

// Returns the previous listener, so that a caller can put it back.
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
    // One flag serves for all files: after the first failure the others stay silent.
    if (!std::exchange(toldOfDisk, true)) log("Can't write {}: {}", file, why);
}

void setErrorHandler(ErrorHandler handler) { errorHandler = std::move(handler); }

// The error must not be null, as that can't be rethrown. What isn't a std::exception keeps the
// message "unknown error"; an exception from the handler is only logged.
void reportError(const std::exception_ptr& error) {
    std::string message = "unknown error";
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& e) {
        message = e.what();
    } catch (...) {
    }
    log("Error: {}", message);
    if (!errorHandler) return;
    try {
        errorHandler(message);
    } catch (...) {
        log("Error: the error handler failed as well");
    }
}
