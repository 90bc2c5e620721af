/*
 * Runs the lobby as a scene. `create` lays out a plain sheet and the clouds; `build` then puts
 * `MainMenuUI` in the sheet's place, called by the end of the clouds' clip or by a timer,
 * whichever is first. `isCalm` and `dailyTournament` find the lobby through the scene's name.
 */
#include "game/lobby/main_menu_scene.h"

#include "engine/engine.h"
#include "game/connection/connection.h"
#include "game/kit/name_resolver.h"
#include "game/state/player.h"
#include "game/tournament/daily_tour.h"

void MainMenuScene::create(const std::any&) {
    player().getIsPurchased(true);
    NameResolver::setCurrentFrame();
    NameResolver::setCurrentAvatar();
    const auto& screen = ::screen();
    // It stands around the screen's middle, so the 2 extra reach 1 beyond each edge.
    placeholder = view->rect({.x = screen.middle().x,
                              .y = screen.middle().y,
                              .width = screen.width + 2,
                              .height = screen.height + 2,
                              .color = {0.858f, 0.952f, 0.968f}});
    cloudAnimationObj = std::make_shared<AnimationClass>();
    cloudAnimationObj->createCloudAnimation({.parent = view,
                                             .x = screen.middle().x,
                                             .y = screen.middle().y,
                                             .skeleton = "clouds",
                                             .clip = "static",
                                             .completed = scope.guard([this] { build(); })},
                                            true);
    scope.after(15s, [this] { build(); });               // whatever keeps the clouds
    connection().setCallbacks({.ON_DISCONNECT = [] {}}); // between the rounds nobody is told
}

MainMenuScene::~MainMenuScene() {
    if (cloudAnimationObj) cloudAnimationObj->clear(); // also before there is a lobby behind them
}

void MainMenuScene::build() {
    // The clouds and the timer may both call this; the later call finds the lobby and must not
    // build a second one.
    if (mainMenuUI) return;
    placeholder->remove();
    mainMenuUI = std::make_unique<MainMenuUI>();
    mainMenuUI->createBackground(*view, cloudAnimationObj);
    mainMenuUI->createBottomArea();
    mainMenuUI->createTopArea();
}

void MainMenuScene::show() { player().setScreen("mainmenu"); }

bool MainMenuScene::isCalm() {
    if (engine().scenes.current() != name) return false;
    const auto& lobby = static_cast<MainMenuScene*>(engine().scenes.scene(name))->mainMenuUI;
    // Until `build` has run there is no lobby, and the answer is false.
    return lobby && lobby->isCalm();
}

Task MainMenuScene::dailyTournament(Ref<Group> host) {
    // Needs a lobby that `build` has already made. This is no coroutine: the list closes and the
    // flag is set at the call, before the returned task is awaited. The callbacks keep a reference
    // to the lobby, so it has to outlive the tournament.
    MainMenuUI& lobby = *static_cast<MainMenuScene*>(engine().scenes.scene(name))->mainMenuUI;
    lobby.closeCityList();
    player().setSHOWDailyTour(1); // the player has found it; the introduction would open behind its window
    return DailyTour::show(host, {.cover = [&lobby] { lobby.coverForCards(); },
                                  .hideForRound = [&lobby] { lobby.hideLobbyForRound(); },
                                  .restore = [&lobby] { lobby.restoreLobby(); },
                                  .enableRollBtn = [&lobby](bool on) { lobby.enableRollBtn(on); }});
}
