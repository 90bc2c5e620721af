#include "game/results/game_reward.h"

#include "engine/engine.h"
#include "game/kit/audio_manager.h"
#include "game/kit/new_button.h"
#include "game/kit/texture_manager.h"
#include "game/shell/firebase.h"
#include "game/state/player.h"

void GameReward::create(RewardOptions options) {
    const std::shared_ptr<GameReward> screen(new GameReward(std::move(options)));
    screen->life->data = screen;
    screen->build();
}

GameReward::GameReward(RewardOptions wishes) : options(std::move(wishes)), result(options.reward), life(stage().group()) {
    takeIn(result, options.isTour, options.cardCount);
}

void GameReward::build() {
    playSound(sounds::INGAME_REWARDSCR_OPEN);
    view = life->group();
    const auto middle = screen().middle();
    blocker(*view, {.alpha = 1});
    view->image(art::game["ingamerewardbg"], {.x = middle.x, .y = middle.y, .scale = 1.5f});
    view->text("CONGRATULATIONS!", {.x = middle.x, .y = 140, .size = 110});
    newButton(*view, {.up = art::game["continue_off"], .down = art::game["continue_on"], .x = middle.x, .y = screen().bottom() - 160,
                      .onRelease = [this] { scope.start(chain()); }, .txt = {.text = "Continue"}, .sound = sounds::BUTTON_MISC});
    logEvent("Congratulations_screen", {{"dayId", player().getNoOfGameDays()}});
}

Task GameReward::chain() {
    view->remove();
    showAfterRound(result.present());
    player().setGameResults();
    const auto cb = options.cb;
    life->remove();
    if (cb) cb({});
    co_return;
}
