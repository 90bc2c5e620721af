#include "game/round/game_play_v2.h"

#include "engine/engine.h"
#include "engine/files.h"
#include "engine/preferences.h"
#include "game/connection/connection.h"
#include "game/kit/audio_manager.h"
#include "game/kit/texture_manager.h"
#include "game/shell/firebase.h"
#include "game/shell/game_logs.h"
#include "game/shell/system_event_handler.h"
#include "game/state/player.h"

namespace {
constexpr int longestSilence = 15; // seconds

std::weak_ptr<GamePlayV2> live; // its view owns it

Record day() { return {{"dayId", player().getNoOfGameDays()}}; }

void fadeMusic(Millis delay) {
    engine().timers.after(delay, [] {
        if (config.libs.audioManager) config.libs.audioManager->stopMusicWithFadeOut();
    });
}

// The day's tournament: another round played, and its cash. Five rounds make a score.
void countTournament(const Record& reward) {
    Record today = player().getDailyTourData();
    auto& coins = today["coins"];
    if (!coins.is_array()) coins = Record::array();
    coins.push_back(whole(reward, "totalTourCash"));
    int score = 0;
    for (size_t round = (coins.size() - 1) / 5 * 5; round < coins.size(); ++round) score += asWhole(coins[round]);
    today["usersCoins"] = score;
    today["userGamePlayed"] = whole(reward, "tourGames");
    player().setDailyTourData(today);
}

void useUpSpecialCards(size_t cards) {
    if (cards == 8 && player().getVIP()) player().setLastFreeCards();
    Record specials = player().getSpecials();
    if (!specials.is_object()) return;
    specials.erase("card");
    player().setSpecials(specials);
}
} // namespace

void GamePlayV2::create(RoundOptions options) {
    if (const auto before = live.lock()) {
        before->breakOff();
        before->view->remove();
    }
    const std::shared_ptr<GamePlayV2> round(new GamePlayV2(std::move(options)));
    live = round;
    round->view->data = round;
    round->build();
    round->listen();
}

void GamePlayV2::clear() {
    if (const auto round = live.lock()) round->breakOff();
}

GamePlayV2::GamePlayV2(RoundOptions wishes)
    : options(std::move(wishes)), gameDetails(options.gameDetails),
      view((options.parent ? *options.parent : stage()).group()) {}

void GamePlayV2::build() {
    player().setFirstTimeUI(1);
    player().setScreen("game");
    if (config.libs.audioManager) config.libs.audioManager->setVoicePath();

    const auto city = fmt::format("images/allcities/city{0}/city{0}.jpg", player().getActiveCity());
    const auto middle = screen().middle();
    background = view->image(loadPicture(engine().files->packs / city), {.x = middle.x, .y = middle.y});
    background->shield = true;
    background->onTouch([](const Touch&) { return true; });
}

void GamePlayV2::listen() {
    playing.start(intro());
    playing.every(1s, [this] { watch(); });
    if (config.classes.systemEventHandler) {
        config.classes.systemEventHandler->setResume(playing.guard([this] { resumed = true; }));
        config.classes.systemEventHandler->setPause(playing.guard([this] { resumed = false; }));
    }
    connection().setCallbacks({
        .ON_MESSAGE = playing.guard([this](const Record& push) {
            silence = 0;
            pushes.push_back(push);
        }),
        .ON_ERROR = [] { config.classes.gameLog->logGameCrash("network_error"); },
        .ON_DISCONNECT = playing.guard([this] { disconnected(); }),
    });

    logEvent("In_game_screen", day());
    if (!gameDetails->isTour) return config.classes.gameLog->logGameStarted(false, gameDetails->active);
    auto event = day();
    event.update({{"tokens", player().getCredits().value_or(0)},
                  {"cash", player().getCash().value_or(0)},
                  {"powerUps", player().getPowerUpsCount()},
                  {"level", player().getCurrentLevel()},
                  {"paidOrFree", field(player().getDailyTourData(), "gameMode").size() > 1 ? "paid" : "free"}});
    logEvent("game_started_daily_tournament", event);
}

// A word drops into view over the dark screen and jumps up again.
Task GamePlayV2::shout(std::string_view word) {
    const auto middle = screen().middle();
    curtain->text(word, {.x = middle.x, .y = middle.y - 80, .size = 240, .color = {1, 0.913f, 0.003f}, .maxWidth = screen().width - 200});
    const auto text = curtain->child(curtain->count() - 1);
    co_await move(text, {.y = 120, .by = true, .time = 200ms});
    co_await move(text, {.y = -80, .by = true, .time = 200ms});
}

void GamePlayV2::drawCurtain() {
    curtain->remove();
    curtain = view->group();
    blocker(*curtain, {.alpha = 0.6f});
}

Task GamePlayV2::intro() {
    co_await config.callAtGoodFrame();
    for (const char* word : {"Ready!", "Go!"}) {
        drawCurtain();
        say(word == std::string_view("Go!") ? "go" : "ready");
        co_await shout(word);
        co_await wait(250ms);
    }
    curtain->remove();
    co_await wait(1s);
    if (config.libs.audioManager)
        config.libs.audioManager->playMusic(engine().random.chance(0.5) ? sounds::INGAME_BG1 : sounds::INGAME_BG2,
                                            {.volume = AudioManager::ROUND_MUSIC});
    playing.every(50ms, [this] { readPushes(); });
}

void GamePlayV2::readPushes() {
    if (pushes.empty()) return;
    const Record push = std::move(pushes.front());
    pushes.pop_front();
    process(push);
}

// One push may say several things.
void GamePlayV2::process(const Record& push) {
    if (playing.closed()) return;
    if (const auto gid = text(push, "gid", gameDetails->gid); gid != gameDetails->gid)
        return lose("game_crash_gid", "game_id", push);
    if (flag(push, "gameCrash")) return lose("game_crash", "server_game_crash", push);
    if (flag(push, "start")) return scope.start(roundOver(field(push, "reward")));
}

void GamePlayV2::watch() {
    if (silence++ < longestSilence) return;
    config.classes.gameLog->logGameCrash("auto_disconnect");
    breakOff();
}

void GamePlayV2::lose(const std::string& event, const std::string& reason, const Record& push) {
    auto details = day();
    details["error"] = text(push, "errorMessage");
    logEvent(event, details);
    config.classes.gameLog->logGameCrash(reason);
    breakOff();
}

void GamePlayV2::disconnected() {
    config.classes.gameLog->logGameCrash("network_disconnect");
    breakOff();
}

void GamePlayV2::returnToCities() {
    if (playing.closed()) return;
    useUpSpecialCards(options.cards.size());
    breakOff();
}

void GamePlayV2::breakOff() {
    if (playing.closed()) return;
    playing.close();
    player().setScreen("mainmenu");
    connection().setEmptyCallbacks();
    scope.start(leave());
}

Task GamePlayV2::leave() {
    background->remove();
    drawCurtain();
    say("roundover");
    co_await shout("Round Over");
    view->remove();
    fadeMusic(200ms);
    if (options.callback) options.callback({.dontCreate = true});
}

Task GamePlayV2::roundOver(Record reward) {
    playing.close();
    useUpSpecialCards(options.cards.size());
    co_await wait(3s);
    connection().setEmptyCallbacks();
    say("roundover");
    fadeMusic(1s);
    drawCurtain();
    co_await shout("Round Over");
    co_await wait(2s);
    if (flag(reward, "tour")) countTournament(reward);
    view->remove();
    if (options.callback) options.callback({.dontCreate = true});
}
