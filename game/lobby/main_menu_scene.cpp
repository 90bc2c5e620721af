#include "game/lobby/main_menu_scene.h"

#include "game/connection/connection.h"
#include "game/state/player.h"

void MainMenuScene::create(const std::any&) {
    connection().setEmptyCallbacks();
    mainMenuUI = std::make_shared<MainMenuUI>();
    mainMenuUI->createBackground(*view);
    mainMenuUI->createBottomArea();
}

void MainMenuScene::show() { player().setScreen("mainmenu"); }
