/*
 * Gives a test an engine without a window whose folder, time and random numbers are the same kind
 * for each run.
 */
#include "tests/support/quiet_engine.h"

#include <cstdlib>
#include <unistd.h>

TemporaryFolder::TemporaryFolder()
    : path([] {
          std::string name = (std::filesystem::temp_directory_path() / "pellory-XXXXXX").string();
          // mkdtemp writes the final name into the string itself, hence the copy that can be
          // changed.
          if (!mkdtemp(name.data())) throw std::runtime_error("no temporary folder");
          return name;
      }()) {}

TemporaryFolder::~TemporaryFolder() {
    // With an error code the removal doesn't throw, which a destructor must not do.
    std::error_code ignored;
    std::filesystem::remove_all(path, ignored);
}

namespace {
Settings quiet(Settings settings, const std::filesystem::path& home) {
    settings.window = false;
    if (settings.home.empty()) settings.home = home;
    if (settings.language.empty()) settings.language = "en_US";
    if (settings.packs.empty()) settings.packs = "build/packs";
    return settings;
}

EngineOptions byHand(EngineOptions options) {
    options.ownClock = true;
    if (options.utc == 0) options.utc = QuietEngine::morning;
    return options;
}
} // namespace

// The folder is the first base: it exists before the engine takes its path, and is removed after
// the engine has gone.
QuietEngine::QuietEngine(Settings settings, EngineOptions options) : Engine(quiet(std::move(settings), path), byHand(options)) {
    clock.setZone(0);
    random.seed(1);
}
