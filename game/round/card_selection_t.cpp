/*
 * Lets the player take one to four free cards for a tournament round. The constructor draws the
 * panel with its four tiles; a pressed tile leads through press() and take() to the request for
 * cards, and receive() acts on the answer. Meanwhile countdown() follows the seconds left, and a
 * player who still has no cards at the last one is sent for a new seat, which askForSeat()
 * requests.
 */
#include "game/round/card_selection_t.h"

#include "game/connection/connection.h"
#include "game/kit/audio_manager.h"
#include "game/kit/fitted_text.h"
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
    // The four columns stand 400 apart around the middle of the panel: 1 to 4 cards get x = -600,
    // -200, 200 and 600.
    const float x = 400 * (static_cast<float>(count) - 2.5f);
    panel->text(count == 1 ? "1card" : fmt::format("{}cards", count),
                {.x = x, .y = -212, .size = 52, .maxWidth = 340, .outline = ink::line});
    auto& tile = tiles[static_cast<size_t>(count - 1)];
    tile = pressable(*buttons, art::dailyTour[fmt::format("dt_{}card", count)], {x, tilesY}, [this, count] { press(count); });
    tile->text("Free", {.y = 107, .size = 54, .maxWidth = 240, .outline = ink::line, .outlineColor = ink::green});
}

void CardSelectionT::press(int count) {
    if (!canPress()) return;
    logEvent("card_selection_daily_tournament", {{"dayId", player().getNoOfGameDays()}, {"noOfCards", count}});
    // The phase changes before the animation, not with the request: take() first spends 200 ms on
    // the tile, and the selection already counts as asking during that time.
    phase = Phase::asking;
    scope.start(take(count));
}

Task CardSelectionT::take(int count) {
    const auto tile = tiles[static_cast<size_t>(count - 1)];
    co_await move(tile, {.scale = 1.035f, .time = 100ms});
    co_await move(tile, {.scale = 1, .time = 100ms});
    askForCards(count, "connector.entryHandler.getTournamentCard", {{"tour", true}, {"price", 0}});
}

// The server takes back the round of a player who asks for another seat at once.
void CardSelectionT::missStart() {
    ++requests;
    chooseAgain();
    joinAnew();
}

void CardSelectionT::receive(int count, const Record& reply) {
    // Without a card to give, the server lets the player choose again; a reply from which no cards
    // can be taken closes the selection. The buttons fade only once the cards are there.
    if (flag(reply, "noCard")) return chooseAgain();
    if (!takeCards(count, reply)) return destroy();
    move(buttons, {.alpha = 0, .time = 200ms});
}

// A seat in the tournament is always a new one.
Async<std::optional<Record>> CardSelectionT::askForSeat() {
    asked = 0;
    // A set tooLate spares one call of leaveRoom(). It is reset in the same step, so the next
    // request leaves the room first again.
    if (std::exchange(tooLate, 0) == 0) co_await leaveRoom();
    co_return co_await connection().request("connector.entryHandler.playTournament", {{"t", 1}});
}

void CardSelectionT::countdown(int seconds) {
    if (seconds >= 1 && seconds <= 4) playSound(sounds::INGAME_LASTBINGOS);
    // With cards in hand the player can roll down to second 6, and from second 5 on no more.
    if (hasCards()) enableRoll(seconds > 5);
    // The order matters at the end: 0 is announced with or without cards, and at 1 a player
    // without cards goes for another seat instead of reading the time.
    if (seconds == 0) status(translated("Starting"));
    else if (seconds == 1 && !hasCards()) joinAnew();
    else if (!barIsTaken()) tellSeconds(seconds);
}
