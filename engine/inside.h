// The engine's own parts, for each other. The game has no business here.
#pragma once
#include "engine/engine.h"
#include "engine/fonts.h"
#include "engine/painter.h"
#include "engine/preloader.h"
#include "engine/stage.h"
#include "engine/touch_router.h"

#include <optional>

struct Engine::Inside {
    explicit Inside(const std::filesystem::path& packs) : fonts(packs) {}
    static Inside* current(); // null without an engine

    Fonts fonts;
    Stage stage;
    TouchRouter touches{stage.root()};
    std::optional<Window> window; // opened when something is to be seen
    std::optional<Painter> painter;
    std::optional<Preloader> preloader; // while somebody looks; tests and pictures fetch what they draw
    std::vector<std::function<bool()>> polls;
    Ref<> keyboard; // the text field that is being typed in
    bool running = true, suspended = false;
};
