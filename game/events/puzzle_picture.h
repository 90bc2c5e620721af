// A puzzle's picture under its twenty covers, left of its group's origin. Which covers a found piece lifts is the device's
// choice, and is kept there.
#pragma once
#include "engine/display.h"
#include "rules/events.h"

#include <vector>

class PuzzlePicture {
public:
    static constexpr Point place{-170, -10}, size{989, 685};

    PuzzlePicture(Group& parent, int puzzleId); // shows as much of it as the player has found

    std::vector<Ref<Image>> lifted; // the covers of the current puzzle's pieces, in the order of their finding

private:
    void puzzulPiecesFunction(Group& view);
    std::array<Ref<Image>, rules::puzzlePieces> covers;
};
