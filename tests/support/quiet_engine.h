// An engine for tests: off screen, silent, a folder of its own, and a clock that only step() turns.
#pragma once
#include "engine/engine.h"

#include <filesystem>

// Removed with all its content.
class TemporaryFolder {
public:
    TemporaryFolder();
    ~TemporaryFolder();
    const std::filesystem::path path;
};

class QuietEngine : private TemporaryFolder, public Engine {
public:
    static constexpr double morning = 1'772'438'400; // Monday, 2 March 2026, 8 o'clock in Greenwich

    explicit QuietEngine(Settings settings = {}, EngineOptions options = {});
    using TemporaryFolder::path;
};
