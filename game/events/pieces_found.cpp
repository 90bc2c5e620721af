/*
 * Pops up the current puzzle with the newly found pieces still covered, blinks their covers away
 * and then reports to the player's data. PuzzlePicture has already lifted these covers, so show
 * puts the newest ones back before the popup grows into view. The popup is a local of the
 * coroutine and goes when it ends.
 */
#include "game/events/pieces_found.h"

#include "engine/engine.h"
#include "game/events/puzzle_picture.h"
#include "game/kit/ink.h"
#include "game/kit/popup.h"
#include "game/shell/translations.h"
#include "game/state/player.h"

#include <span>

namespace {
Task unlockeNewPiece(std::span<const Ref<Image>> covers) {
    // The covers start each move together and share one wait, so the blinking takes 1.4 seconds
    // whatever their number.
    for (const Move& blink : {Move{.alpha = 0, .time = 200ms}, Move{.alpha = 1, .time = 200ms}, Move{.alpha = 0, .time = 1s}}) {
        for (const auto& cover : covers) move(cover, blink);
        co_await wait(blink.time);
    }
    for (const auto& cover : covers) cover->visible = false;
}
} // namespace

Task PiecesFound::show(Ref<Group> host) {
    constexpr Point middle = PuzzlePicture::place, size = PuzzlePicture::size;
    const int found = player().getPiecesFound().value_or(0);
    if (found <= 0) co_return;

    Popup popup({.x = screen().width / 2 - size.x / 3.5f,
                 .y = -100,
                 .veil = 0,
                 .popIn = false,
                 .parent = host,
                 .sheets = {art::puzzle_event}});
    popup.view->rect({.x = middle.x,
                      .y = middle.y,
                      .width = size.x + 28,
                      .height = size.y + 28,
                      .color = rgb(0xFFC933),
                      .corner = 20,
                      .stroke = 6,
                      .strokeColor = ink::panel});
    const PuzzlePicture picture(*popup.view, player().getUnlockedPuzzle());
    // The newest covers are at the end of lifted. With 3 found and 7 lifted the last 3 blink; with
    // 3 found and 1 lifted, just that one.
    const size_t here = std::min<size_t>(found, picture.lifted.size()); // the others have completed the picture before
    const auto pieces = std::span(picture.lifted).last(here);
    for (const auto& cover : pieces) cover->visible = true; // until they are revealed
    const auto caption =
        popup.view->text("Puzzle piece found!",
                         {.x = middle.x, .y = middle.y + size.y / 2 + 150, .size = 90, .maxWidth = size.x, .outline = ink::line});
    popup.view->setScale(0.01f);
    popup.view->alpha = 0.01f;
    co_await move(popup.view, {.scale = 0.7f, .alpha = 1, .time = 450ms});

    co_await unlockeNewPiece(pieces);
    // Comes after the blinking, so a show that is cut short earlier does not reach it.
    player().setPiecesFound();
    if (player().getUnlockedPiecesCount() >= rules::puzzlePieces) caption->set(translated("Completed"));
    co_await wait(2s);
}
