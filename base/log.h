// Log lines, unhandled errors, and the list of things the game asked for and didn't find.
#pragma once
#include <exception>
#include <fmt/format.h>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

void logLine(std::string_view line);

template <class... Args> void log(fmt::format_string<Args...> text, Args&&... args) {
    logLine(fmt::format(text, std::forward<Args>(args)...));
}

// Where log lines go; tests listen here. Without a listener they go to the standard error output.
using LogListener = std::function<void(std::string_view)>;
LogListener setLogListener(LogListener listener); // returns the one before

// A picture, frame, clip, sound, font or text that the packs don't hold: logged once for each name.
void reportMissing(std::string_view kind, std::string_view name);
const std::vector<std::string>& missingThings(); // "frame mainmenu/playup" and so on, since the start or the last clear
void clearMissingThings();

// A file that the disk doesn't take. The log hears of the first one only, since the start or the last clear: what is full or
// closed is so for all of them.
void reportUnwritten(std::string_view file, std::string_view why);

// What escaped from a callback or a task. One handler for the whole game; it reports and the game goes on.
using ErrorHandler = std::function<void(const std::string& message)>;
void setErrorHandler(ErrorHandler handler);
void reportError(const std::exception_ptr& error);

// Runs a callback of somebody else; what it throws is reported, never passed on.
template <class F> void guarded(F&& callback) {
    try {
        callback();
    } catch (...) {
        reportError(std::current_exception());
    }
}
