// The engine's own parts, for each other. The game has no business here.
#pragma once
#include "engine/engine.h"
#include "engine/inside/fonts.h"
#include "engine/inside/painter.h"
#include "engine/inside/preloader.h"
#include "engine/inside/stage.h"
#include "engine/inside/touch_router.h"

#include <optional>

struct Engine::Inside {
    Inside(const std::filesystem::path& packs, Window::Options window, const Screen& screen)
        : fonts(packs), window(std::move(window)), painter(this->window, screen) {}
    static Inside* current(); // null without an engine

    Fonts fonts;
    Stage stage;
    TouchRouter touches{stage.root()};
    Window window;
    Painter painter;
    std::optional<Preloader> preloader; // while somebody looks; tests and pictures fetch what they draw
    std::function<void()> onlooker;     // ends each frame in a window's place, for those who measure
    std::vector<std::function<bool()>> polls;
    Ref<> keyboard; // the text field that is being typed in
    Millis nextTidying{0};
    bool running = true, suspended = false;
    bool awake = false; // the screen is to stay so
};
