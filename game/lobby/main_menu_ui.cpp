#include "game/lobby/main_menu_ui.h"

#include "engine/engine.h"
#include "game/kit/audio_manager.h"
#include "game/kit/texture_manager.h"
#include "game/state/player.h"

void MainMenuUI::createBackground(Group& scene) {
    mainMenuGroup = scene.group();
    const auto& screen = ::screen();
    mainMenuGroup->rect({.x = screen.middle().x, .y = screen.middle().y, .width = screen.width + 2,
                         .height = screen.height + 2, .color = {0.858f, 0.952f, 0.968f}});
    scrollObj = std::make_shared<Scroll>();
    scrollObj->create(*mainMenuGroup, {});
    scrollObj->cityBtnListener(player().getActiveCity());
}

void MainMenuUI::createBottomArea() {
    bottomGrp = mainMenuGroup->group();
    const auto& screen = ::screen();
    bottomGrp->image(art::mainmenu["bottombar"], {.x = screen.middle().x, .y = screen.bottom(), .width = screen.width + 2,
                                                  .height = 130, .anchor = bottom});
    playBtn = newButton(*bottomGrp, {.up = art::mainmenu["playup"], .down = art::mainmenu["playdown"],
                                     .x = screen.middle().x, .y = screen.bottom() - 110,
                                     .txt = {.text = "PLAY_1", .size = 80, .y = -30}, .txt2 = {.text = "PLAY_2", .size = 50, .y = 60},
                                     .sound = sounds::BUTTON_MAIN});
}

void MainMenuUI::clear() {
    scope.close();
    if (scrollObj) scrollObj->clear();
    scrollObj = nullptr;
    mainMenuGroup->remove();
}
