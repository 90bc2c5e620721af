// Making the services at the start. Each is logged, also in production builds.
#pragma once
#include "base/log_channels.h"

#include <memory>
#include <stdexcept>

struct ServiceName {
    const char* kind; // "Lib" or "Class"
    const char *key, *module;
};
inline ServiceName lib(const char* name) { return {"Lib", name, name}; }
inline ServiceName service(const char* key, const char* module) { return {"Class", key, module}; }

// For one that stands on a plug-in of the phone. What goes wrong is logged, its place stays empty, and its users do without.
template <class T, class... Args> void tryToLoad(const ServiceName& name, std::shared_ptr<T>& place, Args&&... args) {
    try {
        place = std::make_shared<T>(std::forward<Args>(args)...);
        logger.echo(name.kind == std::string_view("Lib") ? "Loaded lib :" : "Loaded class:", name.module);
    } catch (const std::exception& error) {
        logger.echo("WARNING :", name.kind, "could not be loaded :", name.key, error.what());
    }
}

// Screens use these without asking, so the start ends here without one.
template <class T, class... Args> void load(const ServiceName& name, std::shared_ptr<T>& place, Args&&... args) {
    tryToLoad(name, place, std::forward<Args>(args)...);
    if (!place) throw std::runtime_error(fmt::format("{} could not be loaded", name.key));
}
