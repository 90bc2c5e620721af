#include "game/scenes.h"

#include "engine/engine.h"
#include "game/lobby/main_menu_scene.h"

void addScenes() {
    engine().scenes.add(MainMenuScene::name, [] { return std::make_unique<MainMenuScene>(); });
}
