/*
 * Puts a puzzle's picture into a group and lays the covers over it, as far as the puzzle is still
 * unsolved. Earlier puzzles show the bare picture, later ones keep all covers, and the current one
 * has as many lifted as pieces were found. Which covers are lifted is stored with the player, so
 * that the same ones are open the next time.
 */
#include "game/events/puzzle_picture.h"

#include "base/files.h"
#include "engine/engine.h"
#include "game/connection/connection.h"
#include "game/kit/name_resolver.h"
#include "game/kit/texture_manager.h"
#include "game/state/player.h"

namespace {
constexpr ImageOptions whereItLies{
    .x = PuzzlePicture::place.x, .y = PuzzlePicture::place.y, .width = PuzzlePicture::size.x, .height = PuzzlePicture::size.y};

Task replaceObjWithImg(Ref<Group> view, std::string name) {
    // view and name are held by value, as the download outlasts the call. The covers may be in
    // place by then, so the picture is sent behind them.
    if (co_await connection().download(engine().settings.storage + "/puzzle/" + name + ".jpg", name))
        view->image(fetchedPicture(name), whereItLies)->toBack();
}

void addPicture(const Ref<Group>& view, int puzzleId) {
    const Record& names = player().getPuzzleImageName();
    // Puzzles count from 1 and the names from 0. With a short list or an empty name, puzzle 7 is
    // looked up as puzzle7.
    const auto listed = static_cast<size_t>(puzzleId) <= names.size() ? asText(names[puzzleId - 1]) : "";
    if (const Frame fetched = fetchedPicture(listed.empty() ? fmt::format("puzzle{}", puzzleId) : listed))
        view->image(fetched, whereItLies);
    else if (Files::plainName(listed)) view->scope().start(replaceObjWithImg(view, listed));
    else view->image(loadPicture(engine().files->packs / "images/puzzle1.jpg"), whereItLies);
}

// The numbers of the lifted covers, as many as pieces were found. A new puzzle begins with those that the last one began with.
std::vector<int> unlockedPuzzle() {
    const size_t found = std::clamp(player().getUnlockedPiecesCount(), 0, rules::puzzlePieces);
    std::vector<int> lifted, closed;
    for (int cover = 1; cover <= rules::puzzlePieces; ++cover) closed.push_back(cover);
    // A stored number that repeats or is out of range is not in closed, so it is dropped; the
    // others keep their order.
    for (const int cover : numbersFrom(player().getUnLockedPuzzlePieces()))
        if (std::erase(closed, cover)) lifted.push_back(cover);
    if (lifted.size() < found) {
        // New covers are drawn at random and go to the end, where PiecesFound looks for the
        // latest. With 4 and 9 stored and 3 found, these two stay in front and one more follows.
        engine().random.shuffle(closed);
        lifted.insert(lifted.end(), closed.begin(), closed.end());
    }
    lifted.resize(found);
    if (player().getUnLockedPuzzlePieces() != Record(lifted)) player().setUnLockedPuzzlePieces(lifted);
    return lifted;
}
} // namespace

PuzzlePicture::PuzzlePicture(Group& parent, int puzzleId) {
    const auto view = parent.group();
    addPicture(view, puzzleId);
    if (puzzleId < player().getUnlockedPuzzle()) return;
    puzzulPiecesFunction(*view);
    if (puzzleId > player().getUnlockedPuzzle()) return;
    // Cover numbers start at 1, the array at 0. For other puzzles lifted stays empty.
    for (const int cover : unlockedPuzzle()) lifted.emplace_back(covers[cover - 1])->visible = false;
}

// Four rows of five. Wide and narrow pieces take turns, and each is laid against the one before it or above it.
void PuzzlePicture::puzzulPiecesFunction(Group& view) {
    for (size_t i = 0; i < covers.size(); ++i) {
        const size_t row = i / 5, column = i % 5;
        // Index 7 is row 1, column 2, and so the frame B3.
        const auto cover = covers[i] = view.image(art::puzzle_event[fmt::format("{}{}", "ABCI"[row], column + 1)]);
        const bool wide = (row + column) % 2 == 0;
        if (i == 0) {
            cover->x = place.x - size.x / 2 + cover->width / 2;
            cover->y = place.y - size.y / 2 + cover->height / 2;
        } else if (row == 0) {
            const auto& before = covers[i - 1];
            // Of two neighbours one is wide, and half of its width sets the distance, whichever of
            // them comes first. This reads the piece before, so the pieces must be laid in order.
            cover->x = before->x + (wide ? cover : before)->width / 2 + 27;
            cover->y = before->y + (wide ? -30.f : 30);
        } else {
            const auto& above = covers[i - 5];
            // The shift changes its sign from row to row, so in column 0 a step of -35 is followed
            // by one of 35. Downwards it is the narrow piece's height that sets the distance.
            const float inwards = column == 0 ? 35.f : column == 4 ? -35 : 0;
            cover->x = above->x + (wide ? inwards : -inwards);
            cover->y = above->y + (wide ? above : cover)->height / 2 + 23;
        }
    }
}
