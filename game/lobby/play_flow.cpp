#include "game/lobby/play_flow.h"

#include "engine/engine.h"
#include "game/city/build_state.h"
#include "game/city/city_build_hint.h"
#include "game/connection/online.h"
#include "game/kit/reconnect_ui.h"
#include "game/kit/veil.h"
#include "game/lobby/main_menu_ui.h"
#include "game/offers/yodo1.h"
#include "game/round/card_selection.h"
#include "game/shell/config.h"
#include "game/shell/firebase.h"
#include "game/state/player.h"
#include "game/top_bar/top_menu.h"
#include "game/tutorial/tutorial.h"

namespace {
constexpr int RETRIES = 10;   // of one press, however many rounds follow from it
constexpr int BUILD_HINT = 5; // Wexley's first line after the first round
constexpr Millis soon{300};   // the cards come no later, unless the line is slow
} // namespace

PlayFlow::PlayFlow(MainMenuUI& lobby) : lobby(lobby) {}
PlayFlow::~PlayFlow() = default;

PlayFlow::Press::~Press() { unblock(); }

void PlayFlow::Press::unblock() {
    blocker->remove();
    if (auto ring = std::exchange(spinner, nullptr)) ring->destroy();
}

void PlayFlow::block(Press& press) const {
    if (press.blocker) return;
    press.blocker = blocker(*lobby.mainMenuGroup, {.alpha = 0.1f});
    press.spinner = spinner();
    windowComes();
}

std::shared_ptr<Animation> PlayFlow::spinner() const {
    const float playTop =
        lobby.playBtn->bounds().top - lobby.playBtn->parent()->y; // after building the bar is still on its way up
    const Point abovePlay{screen().middle().x, playTop - 52};     // clear of the city's signs
    auto ring = Animation::create(
        {.skeleton = "progresscirlce", .parent = lobby.mainMenuGroup, .x = abovePlay.x, .y = abovePlay.y, .scale = 0.8f});
    ring->playWithDelay("progress", 30ms, {.loop = true});
    return ring;
}

PlayLoop PlayFlow::handleButtonEvent(Ref<Button> pressed) {
    seating = nullptr;
    selection = nullptr; // the last one may still be about to lead on, after a break
    lobby.closeCityList();
    lobby.scrollObj->enableDisableCityBuild(false, player().getActiveCity());
    lobby.scrollObj->gotoUnLockedCity();
    logEvent("button_playBtn",
             {{"dayId", player().getNoOfGameDays()}, {"cityname", player().getCityName(player().getActiveCity())}});
    pressed->setEnabled(false);
    auto press = std::make_shared<Press>();
    press->button = pressed;
    block(*press);
    auto playLoop = loop(press);
    playLoop({PlayStep::wantsCards});
    return playLoop;
}

PlayLoop PlayFlow::loop(SharedPress press) {
    return scope.guard([this, press](PlayStep step) { scope.start(playLoop(press, step)); });
}

Task PlayFlow::playLoop(SharedPress press, PlayStep step) {
    // Shop and profile stay in front of a selection; the lobby's other windows would be buried.
    const auto unwanted = [&] {
        return step.reason == PlayStep::resumed && !topMenu().showsProfile() && !lobby.isInPlainView(*lobby.mainMenuGroup);
    };
    const auto firstBuilding = [&] { return step.afterRound() && tutorial().canReturn(); };
    if (unwanted()) co_return;
    if (!firstBuilding()) co_await interlude(step);
    if (unwanted()) co_return; // a video's reward has come up
    cityBuildHint().clear();
    if (firstBuilding()) {
        press->button->setEnabled(true);
        lobby.showLobby(); // Wexley has the word
        tutorial().afterFirstGameCityBuild(lobby.mainMenuGroup, BUILD_HINT,
                                           scope.guard([this] { lobby.scrollObj->buildBtnListner(); }));
        co_return;
    }
    if (step.toLobby()) {
        restoreLobby(press);
        if (step.reason == PlayStep::newCity) lobby.scrollObj->cityBtnListener(player().getUnLockedCities());
        co_return;
    }

    Timer slowly;
    if (player().getInGame()) { // the round has emptied the lobby
        engine().holdPicture(soon);
        slowly = scope.after(soon, [this, press] {
            lobby.showLobby();
            block(*press);
        });
    }
    while (!co_await isOnline()) {
        if (press->retries == RETRIES) {
            slowly.cancel();
            reconnectUI().create(true);
            press->unblock();
            restoreLobby(press);
            co_return;
        }
        ++press->retries;
        block(*press);
        co_await wait(1s);
    }
    slowly.cancel();
    co_await openCardSelection(press, step.autoBuy);
}

// A building that the player can pay for, or else an ad.
Task PlayFlow::interlude(PlayStep step) {
    if (step.reason == PlayStep::nextRound && calculateBuildReq()) {
        lobby.scrollObj->enableDisableCityBuild(true, player().getActiveCity());
        Later<> back;
        lobby.scrollObj->buildBtnListner([back] { back.set(); });
        co_await back;
    } else co_await ads().show();
}

// The lobby stays as it is until the cards show.
Task PlayFlow::openCardSelection(SharedPress press, CardChoice autoBuy) {
    press->button->setEnabled(false);
    block(*press);
    co_await wait(30ms);
    co_await lobby.scrollObj->settled(); // the round is in the city that comes, not in the one that goes
    engine().holdPicture();
    press->unblock();
    press->spinner = spinner();
    lobby.coverForCards();

    selection = CardSelection::create({.parent = lobby.mainMenuGroup,
                                       .listener = loop(press),
                                       .onClose = scope.guard([this, press](bool keepRoom) {
                                           seating = nullptr;
                                           press->unblock();
                                           if (keepRoom) lobby.hideLobbyForRound();
                                           else restoreLobby(press);
                                       }),
                                       .autoBuy = autoBuy,
                                       .enableRollBtn = scope.guard([this](bool on) { lobby.enableRollBtn(on); })});
    selection->show();
    const Point prices = selection->prices();
    press->spinner->setXY(prices.x, prices.y);
    press->spinner->getGroup()->toFront();
    seating = std::make_unique<Scope>();
    seating->start(takeSeat(press, autoBuy));
}

// Ends where it stands when the selection closes, as it does without a seat.
Task PlayFlow::takeSeat(SharedPress press, CardChoice autoBuy) {
    co_await selection->leaveRoom(autoBuy ? RoomLobby::Leaving::toBuyAgain : RoomLobby::Leaving::plainly);
    if (!co_await selection->joinRoom()) co_return;
    selection->showOffers();
    press->unblock();
    topMenu().toFront();
    co_await config.callAtGoodFrame();
    tutorial().removePlayBtn();
    tutorial().cardSelection(selection->background, selection->closeBtn);
}

void PlayFlow::restoreLobby(const SharedPress& press) {
    press->button->setEnabled(true);
    press->button->visible = true;
    lobby.restoreLobby();
}

bool PlayFlow::calculateBuildReq() {
    const int city = player().getActiveCity();
    const auto state = BuildState::of(city);
    for (int building = 1; building <= rules::buildingCount; ++building)
        if (!state.built(building) && BuildingCost(city, building).affordable) return true;
    return false;
}
