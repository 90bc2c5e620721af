#include "game/round/card_selection_t.h"

#include "game/connection/connection.h"
#include "game/kit/audio_manager.h"
#include "game/kit/fitted_text.h"
#include "game/kit/game_logs.h"
#include "game/kit/ink.h"
#include "game/kit/texture_manager.h"
#include "game/shell/firebase.h"
#include "game/shell/regional.h"
#include "game/shell/translations.h"
#include "game/state/player.h"

namespace {
constexpr float titleY = -323, tilesY = 10;
} // namespace

std::shared_ptr<CardSelectionT> CardSelectionT::create(CardSelectionOptions options) {
    return std::shared_ptr<CardSelectionT>(new CardSelectionT(std::move(options)));
}

CardSelectionT::CardSelectionT(CardSelectionOptions wishes)
    : RoomLobby(std::move(wishes), {.name = "card_selection_t",
                                    .leave = "connector.entryHandler.leaveTournament",
                                    .panel = art::dailyTour["dt-card_selct_base"]}) {
    gameDetails->isTour = true;
    panel->text("CARD SELECTION", {.y = titleY, .size = 66, .maxWidth = 700, .outline = ink::line});
    const auto rounds = panel->text("ROUNDS REMAINING TODAY",
                                    {.x = -845, .y = titleY, .size = 36, .anchor = left, .maxWidth = 380, .outline = ink::line});
    buttons = panel->group();
    roundsLeft = buttons->add(goldBehind(rounds, 50));
    updateRounds(player().getDTRoundsLeft());
    const auto players =
        panel->text("Players", {.x = 450, .y = titleY, .size = 44, .anchor = left, .maxWidth = 260, .outline = ink::line});
    goldBehind(players, 44, grouped(whole(player().getDailyTourData(), "playerCount")));
    for (int count = 1; count <= 4; ++count) addCards(count);
    panel->text("More cards for more chances to win BINGOs", {.y = 290, .size = 50, .maxWidth = 1500, .outline = ink::line});
    _group->visible = _bingoGroup->visible = true;
}

void CardSelectionT::addCards(int count) {
    const float x = 400 * (static_cast<float>(count) - 2.5f);
    panel->text(count == 1 ? "1card" : fmt::format("{}cards", count),
                {.x = x, .y = -212, .size = 52, .maxWidth = 340, .outline = ink::line});
    auto& tile = tiles[static_cast<size_t>(count - 1)];
    tile = pressable(*buttons, art::dailyTour[fmt::format("dt_{}card", count)], {x, tilesY}, [this, count] { press(count); });
    tile->text("Free", {.y = 107, .size = 54, .maxWidth = 240, .outline = ink::line, .outlineColor = ink::green});
}

void CardSelectionT::press(int count) {
    if (!canPress || busy || !_canCallJoin) return;
    logEvent("card_selection_daily_tournament", {{"dayId", player().getNoOfGameDays()}, {"noOfCards", count}});
    _canCallJoin = false;
    busy = true;
    scope.start(take(count));
}

Task CardSelectionT::take(int count) {
    const auto tile = tiles[static_cast<size_t>(count - 1)];
    co_await move(tile, {.scale = 1.035f, .time = 100ms});
    co_await move(tile, {.scale = 1, .time = 100ms});
    coverScreen();
    const int request = ++requests;
    asked = true;
    connection()
        .request("connector.entryHandler.getTournamentCard",
                 {{"isVIP", player().getVIP()}, {"noOfCards", count}, {"tour", true}, {"price", 0}},
                 scope.guard([this, count, request](const Record& reply) {
                     if (request == requests) receive(count, reply);
                 }))
        .then(scope.guard([this, request](const std::optional<Record>& reply) {
            if (!reply && request == requests) giveBack();
        }));
}

void CardSelectionT::giveBack() {
    uncoverScreen();
    busy = false;
    _canCallJoin = true;
}

// The server takes back the round of a player who asks for another seat at once.
void CardSelectionT::missStart() {
    if (!asked) return;
    missedStart = true;
    ++requests;
    giveBack();
    joinAnew();
}

void CardSelectionT::receive(int count, const Record& reply) {
    lastTap = count;
    if (flag(reply, "noCard")) return giveBack();
    if (isFailure(reply) || cardsFrom(field(reply, "card")).empty()) return destroy();
    gameDetails->cards(reply);
    busy = true;
    _canCallJoin = false;
    move(buttons, {.alpha = 0, .time = 200ms});
    cards = cardsFrom(field(reply, "card"));
    config.classes.gameLog->logCardSelect(true, count, gameDetails->active);
    if (flag(reply, "gs")) startRound(gameDetails->playerSize);
    else scope.start(waitForStart(count));
}

// A seat in the tournament is always a new one.
Async<std::optional<Record>> CardSelectionT::askForSeat() {
    asked = false;
    if (!std::exchange(missedStart, false)) co_await leaveRoom();
    co_return co_await connection().request("connector.entryHandler.playTournament", {{"t", 1}});
}

void CardSelectionT::countdown(int seconds) {
    if (seconds >= 1 && seconds <= 4) playSound(sounds::INGAME_LASTBINGOS);
    if (hasCards()) enableRoll(seconds > 5);
    if (seconds == 0) status(translated("Starting"));
    else if (seconds == 1 && !hasCards()) joinAnew();
    else tellSeconds(seconds);
}
