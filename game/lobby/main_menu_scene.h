// The scene between the rounds: clouds, and behind them the lobby.
#pragma once
#include "engine/scenes.h"
#include "game/lobby/main_menu_ui.h"

class MainMenuScene : public Scene {
public:
    static constexpr const char* name = "mainMenuScene";
    void create(const std::any& parameters) override;
    void show() override;
    std::shared_ptr<MainMenuUI> mainMenuUI;
};
