/*
 * Gives the engine a maker for each scene, so registering them builds nothing yet.
 */
#include "game/scenes.h"

#include "engine/engine.h"
#include "game/loading/loading_scene.h"
#include "game/lobby/main_menu_scene.h"

void addScenes() {
    engine().scenes.add(LoadingScene::name, [] { return std::make_unique<LoadingScene>(); });
    engine().scenes.add(MainMenuScene::name, [] { return std::make_unique<MainMenuScene>(); });
}
