/*
 * Leads the player from the end of a round to the callback. Building the screen hands over to one
 * task that plays the reveal, logs the result and opens the results panel; pressing Continue there
 * starts a second task, which shares, clears the screen away and runs the popups one after
 * another. Both tasks live in the scope of the same object, which the group in life keeps alive.
 * The totals that are logged are read from the counters of the reveal, so logging has to come
 * before the second task drops it.
 */
#include "game/results/game_reward.h"

#include "engine/engine.h"
#include "game/connection/connection.h"
#include "game/daily/task_payout.h"
#include "game/events/pieces_found.h"
#include "game/events/puzzle_scroll.h"
#include "game/kit/audio_manager.h"
#include "game/kit/game_logs.h"
#include "game/kit/texture_manager.h"
#include "game/kit/veil.h"
#include "game/offers/ads_in_app_popup.h"
#include "game/offers/ads_manager.h"
#include "game/offers/yodo1.h"
#include "game/quests/quest_popup.h"
#include "game/results/result_sharing.h"
#include "game/shell/firebase.h"
#include "game/state/player.h"
#include "game/top_bar/top_menu.h"

void GameReward::create(RewardOptions options) {
    const std::shared_ptr<GameReward> screen(new GameReward(std::move(options)));
    // The group owns the object from here on, and the local pointer ends with create. Without this
    // line the tasks started below would lose their object.
    screen->life->data = screen;
    screen->build();
    screen->scope.start(screen->play());
}

// The argument has been moved from, so the other members read options, which is declared first.
// popups needs life and result, so it has to stay declared after both.
GameReward::GameReward(RewardOptions wishes)
    : options(std::move(wishes)), result(options.reward), life((options.parent ? *options.parent : stage()).group()),
      popups(life, result) {
    countRound(result, options.cardCount);
}

// The old string is also the fallback, so a record without a puzzle string counts as nothing
// found.
bool GameReward::foundPieces() const {
    return text(field(result.record, "puzzle"), "string", result.before.puzzles) != result.before.puzzles;
}

// Pieces that a picture has no more room for begin the next one.
bool GameReward::completedPuzzle() const {
    // Fewer pieces than the record counts means the picture was filled and the next one has begun:
    // with 1 unlocked piece and a count of 3 the second test holds.
    const int pieces = player().getUnlockedPiecesCount();
    return foundPieces() && (pieces >= rules::puzzlePieces || pieces < whole(field(result.record, "puzzle"), "count"));
}

void GameReward::build() {
    playSound(sounds::INGAME_REWARDSCR_OPEN);
    view = life->group();
    view->scope().onClose([] { art::game.release(); });
    const auto& area = screen();
    // left is the middle of the space beside the panel, so 2 * left is the panel's edge: with a
    // right border of 2000 and a panel of 800, left is 600 and the edge 1200.
    const float x = RewardReveal::panelX(), left = (area.right() - RewardReveal::panelWidth) / 2;
    blocker(*view, {.alpha = 1});
    view->image(art::game["ingamerewardbg"], {.x = left, .y = area.middle().y, .scale = 1.5f});
    view->image(art::game["ingamerewardsidebar"], {.x = x, .y = area.middle().y, .scale = 1.5f});
    const auto light = Animation::create({.skeleton = "star1", .parent = view, .x = x, .y = area.middle().y, .scale = 1.35f});
    light->getGroup()->alpha = 0.3f;
    light->play("staranimation1", {.loop = true});

    view->text(
        result.isEmpty() ? "Round Over" : "CONGRATULATIONS!",
        {.x = left, .y = area.height * 0.1f, .size = 110, .color = rgb(0xFFE45C), .maxWidth = 2 * left - 120, .outline = 0.15f});
    if (result.before.level >= rules::levelCount)
        for (int line = 0; line < 2; ++line)
            view->text(line ? "coming soon." : " New cities", {.x = 2 * left - 130,
                                                               .y = area.height * 0.27f - 22 + 44 * static_cast<float>(line),
                                                               .size = 36,
                                                               .maxWidth = 200});
    // The bar starts from the standing before the round, so that the reveal can let it climb.
    reveal = std::make_unique<RewardReveal>(view, result, options.cardCount,
                                            XpBar::Standing{result.before.level, result.before.experience});
    logEvent("Congratulations_screen", {{"dayId", player().getNoOfGameDays()}});
}

Task GameReward::play() {
    co_await reveal->play();
    if (!options.isTour && player().isNewUTCDay()) connection().enterAgain(); // the next rounds' tasks may belong to a new week
    if (foundPieces()) co_await PiecesFound::show(view);
    // A round without chests leaves the button showing, so it is hidden here in any case. After
    // that the speed is settled and can be handed to the panel.
    reveal->hideFastForward();
    logResult();
    panel = std::make_unique<ResultsPanel>(view, options.isTour, reveal->speed);
    // Hooked up before open, because Continue can be pressed while open is still waiting for the
    // ranking.
    panel->left.then(scope.guard([this] { scope.start(chain()); }));
    co_await panel->open();
}

void GameReward::logResult() const {
    auto& logs = *config.classes.gameLog;
    // The totals come from the counters and so include a doubled payout and the chests. Experience
    // is held at 0 or more: 300 before and 120 now logs 0.
    logs.logGameEnd(options.isTour, {{"tokens", reveal->tokens.total()},
                                     {"powerUps", reveal->powerUps.total()},
                                     {"boost", result.multiplier},
                                     {"powerup_used", options.powerupUsed},
                                     {"cost", options.cost},
                                     {"xp", std::max(0, whole(result.present(), "exp") - result.before.experience)},
                                     {"cash", reveal->cash.total()},
                                     {"cards_played", options.cardCount}});
    Record treasure{{"cards_played", options.cardCount}, {"treasure_count", result.chests.size()}};
    // Sums the value, not the amount, of one kind of chest: two token chests worth 50 and 100 give
    // tokens 150 and token_count 2. Other kinds only show up in treasure_count.
    const auto kind = [&](Chest::Kind kind, const char* sum, const char* count) {
        int worth = 0, chests = 0;
        for (const auto& chest : result.chests)
            if (chest.kind == kind) worth += chest.value, ++chests;
        treasure[sum] = worth;
        treasure[count] = chests;
    };
    kind(Chest::token, "tokens", "token_count");
    kind(Chest::cash, "cash", "cash_count");
    kind(Chest::powerup, "powerUps", "power_count");
    logs.logTreasure(options.isTour, treasure);
}

// ---- from Continue to the next round

Task GameReward::chain() {
    // The tick is part of the panel, so the text is fetched before the panel goes.
    if (const auto text = panel->sharedText(); !text.empty()) co_await shareResult(text);
    if (player().getIsAllowToShowAds()) co_await ads().showInterstitial();
    panel = nullptr;
    reveal = nullptr;
    fadeAway(view, view);

    if (completedPuzzle() && player().getNotClaimedReward() > 0) co_await PuzzleScroll::show(life, PuzzleScroll::results);
    co_await AdsInAppPopup::getAdsPowerupGameEnd(life);

    // The answer is kept until the very end, where the callback receives it.
    const AfterRound next = co_await popups.createUnlockUI();
    config.classes.gameLog->logGameEndDetails(options.isTour, options.cardCount, static_cast<int>(result.places.size()),
                                              options.powerupUsed);
    co_await tasksAndOffers();

    topMenu().updateData();
    // Copied, because options goes with this object once life lets it go.
    const auto cb = options.cb;
    carryFading(life);
    fadeAway(view, life);
    // Taken out of life before life is removed, otherwise the picture would vanish with it.
    stage().add(view); // what follows shows through it
    life->remove();
    if (cb) cb(next);
}

// Tasks whose reward waits, and the offers for the end of a round.
Task GameReward::tasksAndOffers() {
    player().turnTheDay(); // who plays on without a look at the lobby passes midnight here
    // Without a callback neither the payout nor the quests nor the offers below appear; only the
    // day is turned.
    if (options.cb && player().isPayoutLeft() && connection().isConnected()) { // as in the lobby
        co_await TaskPayout::show(life);
        player().resetDailyNWeeklyData();
    }
    // One flag of 1 or more is enough, and an empty list means nothing waits.
    const auto waits = [](const auto& claims) {
        return std::any_of(claims.begin(), claims.end(), [](int flag) { return flag >= 1; });
    };
    const bool daily = waits(player().getnotClaimedDailyChest()), weekly = waits(player().getNotClaimedWeeklyChest());
    // If both wait, a single popup opens on the daily page.
    if (options.cb && (daily || weekly)) co_await QuestPopup::show(life, daily ? QuestPage::daily : QuestPage::weekly);
    if (options.cb && !result.record.contains("lr")) co_await offers().show("game_end");
}
