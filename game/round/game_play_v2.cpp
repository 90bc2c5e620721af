/*
 * Runs one round from the first call to the results. create() breaks off an earlier round, then
 * builds the new one and listens; the view owns the round object. Pushes from the connection queue
 * up while intro() plays; then readPushes() hands them one by one to process(). The scope playing
 * holds what belongs to the running round, and closing it marks the end: roundOver() does so when
 * the server ends the round, breakOff() in the other cases, where it also gives back the seat. The
 * farewell runs in scope, which outlasts playing.
 */
#include "game/round/game_play_v2.h"

#include "base/files.h"
#include "base/preferences.h"
#include "engine/engine.h"
#include "game/connection/connection.h"
#include "game/connection/round_end.h"
#include "game/kit/audio_manager.h"
#include "game/kit/game_logs.h"
#include "game/kit/reconnect_ui.h"
#include "game/kit/texture_manager.h"
#include "game/kit/veil.h"
#include "game/offers/ads_manager.h"
#include "game/results/game_reward.h"
#include "game/results/round_result.h"
#include "game/round/eight_cards.h"
#include "game/round/lost_line.h"
#include "game/shell/firebase.h"
#include "game/shell/system_event_handler.h"
#include "game/state/player.h"
#include "game/top_bar/top_menu.h"
#include "game/tutorial/tutorial.h"

namespace {
constexpr Color dusk{0.55f, 0.53f, 0.72f}; // over the city, so that the cards stand out

std::weak_ptr<GamePlayV2> live; // its view owns it

Record day() { return {{"dayId", player().getNoOfGameDays()}}; }

void fadeMusic(Millis delay) {
    // The engine's timers are used, not those of the round, so the music also fades when the round
    // object has gone by then.
    engine().timers.after(delay, [] { config.libs.audioManager->stopMusicWithFadeOut(); });
}

PlayStep stepTo(AfterRound next) {
    // A new city goes before the other two answers, even for a player in his first round.
    if (next.newCity) return {PlayStep::newCity};
    const bool first = !player().getTutorial("gameplay"); // its player goes on from the lobby
    return {next.stay || first ? PlayStep::staysInCity : PlayStep::nextRound};
}

// Else the server would keep the seat. Who has no card left to win is paid at once, and his round counts; its good news is told
// in the lobby.
void sayGoodbye(const GameDetails& round, size_t cards) {
    if (!config.classes.gameNetworker) return; // the game has ended
    const auto count = [cards](const Record&) {
        const auto& results = player().getGameResults();
        // create() has emptied the results, so one that is found here does not come from an
        // earlier round. Without any, nothing is counted.
        if (!results.empty()) countRound(RoundResult(results.back()), static_cast<int>(cards));
    };
    connection().request(round.isTour ? "connector.entryHandler.leaveTournament" : "connector.entryHandler.leaveRoom",
                         {{"t", Record::object()}}, count);
}
} // namespace

void GamePlayV2::create(RoundOptions options) {
    // The earlier round must end first: breakOff() empties the connection's callbacks and would
    // otherwise cut off those that listen() sets for the new one.
    clear();
    player().setGameResults(); // those of earlier rounds are no news any more
    if (topMenu().isVisible() && !config.isSimulator() && !config.CLIENT_DEBUG_MODE) { // the lobby has not made room
        sayGoodbye(*options.gameDetails, options.cards.size());
        return connection().setCallbacks({}); // also drops what was kept for this round
    }
    topMenu().closeSlide();
    topMenu().closeProfile();
    const std::shared_ptr<GamePlayV2> round(new GamePlayV2(std::move(options)));
    live = round;
    // live is only a weak pointer, so without this reference the round would be destroyed at the
    // end of create().
    round->view->group()->data = round; // until the view has faded away
    round->build();
    round->listen();
    topMenu().toFront();
    engine().letPictureGo();
}

void GamePlayV2::clear() {
    if (const auto round = live.lock()) round->breakOff();
}

GamePlayV2::GamePlayV2(RoundOptions wishes)
    : options(std::move(wishes)), gameDetails(options.gameDetails), view((options.parent ? *options.parent : stage()).group()) {}

GamePlayV2::~GamePlayV2() {
    // An open playing means that neither breakOff() nor roundOver() has run, so the seat has not
    // been given back yet.
    if (!playing.closed()) sayGoodbye(*gameDetails, options.cards.size()); // its lobby has gone
}

void GamePlayV2::build() {
    player().turnTheDay(); // all that is done in the round counts for the day on which it begins
    player().setFirstTimeUI(1);
    player().setScreen("game");
    config.libs.audioManager->setVoicePath();
    engine().keepAwake(true);
    // Tied to the scope, this is undone however the round ends.
    playing.onClose([] { engine().keepAwake(false); });

    const auto city = fmt::format("images/allcities/city{0}/city{0}.jpg", player().getActiveCity());
    const auto middle = screen().middle();
    background = view->image(loadPicture(engine().files->packs / city), {.x = middle.x, .y = middle.y, .tint = dusk});
    background->shield = true;
    background->onTouch([](const Touch&) { return true; });

    for (const auto& sheet : {art::avatarNFlag, art::tutorial}) sheet.load(); // for the first bingos
    // The order is fixed by the references handed on: the meter needs the boosts, the cards need
    // both, and the bar and meter->create() need the cards.
    boosts = std::make_unique<GameBoostDetails>(*view, *gameDetails);
    meter = std::make_unique<Powerup>(gameDetails, *boosts);
    cards = std::make_unique<CardManagement>(*view, gameDetails, *boosts, *meter, options.cards);
    if (cards->_cardCount() == 8)
        for (const auto boost : {rules::autoBingo, rules::daubAlert}) boosts->activate(boost); // eight cards bring them
    bar = std::make_unique<CardDisplay>(*view, *cards);
    rankings = std::make_unique<Rankings>(*view);
    meter->create(*view, *cards);
    createPatternsHint();
    meter->toFront();
    // Messages of the cards go straight to process(), past the queue and without the guard of
    // playing; that is why process() checks for itself whether the round is still on.
    cards->setMessageProcess([this](const Record& push) { process(push); });
}

// How many play, and which patterns win.
void GamePlayV2::createPatternsHint() {
    const auto hint = view->group({.x = meter->x - 35, .y = meter->y + 232});
    hint->rect(
        {.x = 35, .width = 206, .height = 128, .color = rgb(0xFFF3D6), .corner = 24, .stroke = 5, .strokeColor = rgb(0x1E1450)});
    const auto patterns = Animation::create({.skeleton = "bingo_pattern", .parent = hint});
    patterns->count = 0.5f;
    patterns->play("animation", {.loop = true});
    hint->image(art::game["avatar_icon"], {.x = 95, .y = -24});
    // Without a number from the server 48 players are shown.
    hint->text(std::to_string(gameDetails->playerSize.value_or(48)),
               {.x = 95, .y = 28, .size = 40, .color = black, .maxWidth = 70, .translate = false});
    hint->shield = true;
    hint->onTouch([this](const Touch& touch) {
        if (touch.phase == Touch::ended) showPatterns();
        return true;
    });
}

void GamePlayV2::showPatterns() {
    const auto middle = screen().middle();
    const auto overlay = view->group();
    darken(*overlay, 0.7f)->clearListeners(); // the overlay takes the touches
    const auto card = overlay->group({.x = middle.x, .y = middle.y, .scale = 0.7f});
    drawPatterns(*card, art::game["bingopatterns"]);
    move(card, {.scale = 1, .time = 220ms, .ease = Ease::outBack});
    // The listener holds a bare pointer: a counted reference to the overlay inside its own
    // listener would keep it alive forever.
    overlay->onTouch([overlay = overlay.get()](const Touch& touch) {
        if (touch.phase != Touch::ended) return true;
        leaveDusk(Ref<>(overlay->shared_from_this()), 0.7f);
        overlay->remove();
        return true;
    });
}

void GamePlayV2::listen() {
    playing.start(intro());
    playing.every(1s, [this] { watch(); });
    config.classes.systemEventHandler->setResume(playing.guard([this] { resumed = true; }));
    config.classes.systemEventHandler->setPause(playing.guard([this] { resumed = false; }));
    topMenu().setReturnListener(playing.guard([this] { returnToCities(); }));
    connection().setCallbacks({
        .ON_MESSAGE = playing.guard([this](const Record& push) {
            silence = 0;
            pushes.push_back(push);
        }),
        .ON_ERROR = [] { config.classes.gameLog->logGameCrash("network_error"); },
        .ON_DISCONNECT = playing.guard([this] { lineLost("network_disconnect"); }),
    });

    logEvent("In_game_screen", day());
    // An ordinary round is logged here and leaves; what follows is for the tournament only.
    if (!gameDetails->isTour) return config.classes.gameLog->logGameStarted(false, gameDetails->active);
    auto event = day();
    event.update({{"tokens", player().getCredits().value_or(0)},
                  {"cash", player().getCash().value_or(0)},
                  {"powerUps", player().getPowerUpsCount()},
                  {"level", player().getCurrentLevel()},
                  {"paidOrFree", field(player().getDailyTourData(), "gameMode").size() > 1 ? "paid" : "free"}});
    logEvent("game_started_daily_tournament", event);
}

void GamePlayV2::openCurtain() {
    leaveDusk(curtain, 0.6f);
    curtain->remove();
}

// The caller's word drops into view over the dark screen and jumps up again.
Task GamePlayV2::shout(const char* word) {
    // The curtain of the word before goes first, so that two dark layers never lie on each other.
    openCurtain();
    curtain = view->group();
    darken(*curtain, 0.6f);
    const auto middle = screen().middle();
    const auto text = curtain->text(word, {.x = middle.x,
                                           .y = middle.y - 80,
                                           .size = 240,
                                           .color = {1, 0.913f, 0.003f},
                                           .maxWidth = screen().width - 200,
                                           .outline = 0.1f,
                                           .outlineColor = rgb(0x713004)});
    // From 80 above the middle the word falls 120, to 40 below it, and then jumps up 80, to rest
    // 40 above.
    co_await move(text, {.y = 120, .by = true, .time = 200ms});
    co_await move(text, {.y = -80, .by = true, .time = 200ms});
}

Task GamePlayV2::intro() {
    co_await config.callAtGoodFrame();
    say("ready");
    co_await shout("Ready!");
    co_await wait(250ms);
    say("go");
    co_await shout("Go!");
    co_await wait(250ms);
    openCurtain();
    cards->playStartAnimation();
    co_await wait(1s);
    config.libs.audioManager->playMusic(engine().random.chance(0.5) ? sounds::INGAME_BG1 : sounds::INGAME_BG2,
                                        {.volume = AudioManager::ROUND_MUSIC});
    // These balls must be on the bar before the queue is read, or newer ones would stand ahead of
    // them.
    for (const int ball : gameDetails->soFar) bar->add(ball); // called before the player came
    // One push every 50 ms, at most 20 a second: if 10 have gathered during the intro, they take
    // half a second, and the player sees them in turn.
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
    // A push without a gid counts as one for this round; only a different gid ends it.
    if (const auto gid = text(push, "gid", gameDetails->gid); gid != gameDetails->gid)
        return lose("game_crash_gid", "game_id", push);
    if (flag(push, "gameCrash")) return lose("game_crash", "server_game_crash", push);
    if (flag(push, "done")) {
        if (const auto left = wholeFrom(field(push, "left"))) {
            // With no bingo left the cards cannot claim any until the next ball, which enables
            // them again below.
            if (*left == 0) cards->disableBingo();
            bar->updateBingos(*left);
        }
        for (const auto& winner : field(push, "ranks"))
            rankings->add(std::clamp(whole(winner, "rank"), 1, 999), text(winner, "uid"), field(winner, "otherInfo"));
    }
    // Started in scope because roundOver() closes playing at once, which would end a task of its
    // own. A ball in the same push is no longer called.
    if (flag(push, "start")) return scope.start(roundOver(field(push, "reward")));
    if (const auto ball = ballFrom(field(push, "card"))) {
        cards->enableBingo();
        if (const auto left = wholeFrom(field(push, "bingoLeft"))) bar->updateBingos(*left);
        bar->add(*ball);
    }
}

void GamePlayV2::watch() {
    // The counter is compared before it grows. With a limit of 10, ten ticks in a row would pass
    // and the eleventh, which reads 10, would give up the line.
    if (silence++ < longestRoomSilence) return;
    // The callbacks go before the line does, so that giving it up does not report the same loss a
    // second time through ON_DISCONNECT.
    connection().setEmptyCallbacks(); // this one knows
    connection().giveUpLine();
    lineLost("auto_disconnect");
}

void GamePlayV2::lose(const std::string& event, const std::string& reason, const Record& push) {
    auto details = day();
    details["error"] = text(push, "errorMessage");
    logEvent(event, details);
    config.classes.gameLog->logGameCrash(reason);
    // Unlike giveUp(), this does not use up the cards. goesOn stays false, so leave() still calls
    // "Round Over" before the view goes.
    breakOff();
    reconnectUI().create(true);
}

void GamePlayV2::lineLost(const std::string& reason) {
    config.classes.gameLog->logGameCrash(reason);
    // Must be set before giveUp(), because leave() reads it to choose between fading at once and
    // calling "Round Over" first.
    goesOn = true;
    giveUp();
    reconnectUI().create(!resumed);
}

void GamePlayV2::returnToCities() {
    // A round that is already ending is left alone, or its cards would be used up twice.
    if (playing.closed()) return;
    goesOn = true;
    giveUp();
    offers().show("return_to_mainMenu");
}

// For the server these cards are played.
void GamePlayV2::giveUp() {
    gameDetails->useUp(options.cards.size());
    breakOff();
}

void GamePlayV2::breakOff() {
    if (playing.closed()) return;
    // Closing comes first: it stops the intro, the queue, the watch and the guarded callbacks, and
    // makes a second call return above. The destructor sees it too and does not give back the seat
    // again.
    playing.close();
    player().setScreen("mainmenu");
    connection().setEmptyCallbacks();
    sayGoodbye(*gameDetails, options.cards.size());
    scope.start(leave());
}

void GamePlayV2::clearAway() {
    // Fading suits a player who goes straight back to the lobby. After "Round Over" the view is
    // removed at once.
    if (goesOn) {
        fadeAway(view, view); // the lobby shows through it
        duskToFront();        // of the menu
    } else view->remove();
    Animation::clearAllAnimations(); // also those that stand above the round
    fadeMusic(200ms);
}

Task GamePlayV2::leave() {
    if (!goesOn) {
        background->remove();
        config.libs.audioManager->sayInTurn("roundover");
        co_await shout("Round Over");
    }
    clearAway();
    // The listener is told last, when the round has been cleared away, and never starts another
    // round from here.
    if (options.callback) options.callback({PlayStep::staysInCity});
}

// The reward is taken by value: the push it comes from is gone long before this task reaches the
// results.
Task GamePlayV2::roundOver(Record reward) {
    // From here on the menu's return, the watch and a lost line no longer act on this round. The
    // server has ended it itself, so no seat is given back.
    playing.close();
    cards->gameOver();
    EightCards::useUp(options.cards.size());
    co_await wait(3s);
    connection().setEmptyCallbacks();
    fadeMusic(1s);
    config.libs.audioManager->sayInTurn("roundover");
    co_await shout("Round Over");
    co_await wait(2s);
    engine().holdPicture();
    // The curtain was made inside the view and has to be handed over to its own fading before
    // clearAway() removes the view.
    fadeAway(curtain, view);
    clearAway();
    topMenu().closeProfile();
    GameReward::create({.parent = options.parent,
                        .reward = reward.is_object() ? std::move(reward) : takeRoundEnd(reward),
                        .isTour = gameDetails->isTour,
                        .cardCount = cards->_cardCount(),
                        .cost = gameDetails->cost,
                        .powerupUsed = meter->_count,
                        .cb = [listener = options.callback](AfterRound next) {
                            // The order counts: stepTo() reads the "gameplay" tutorial to
                            // recognise a first round, so it may be marked as done only
                            // afterwards.
                            if (listener) listener(stepTo(next));
                            player().setTutorial("gameplay");
                        }});
    curtain->toFront(); // the results come out of the dark
}
