// The puzzles. They count from 1 to 40, and a picture has twenty pieces.
#pragma once
#include "game/state/given.h"
#include "game/state/outside.h"
#include "rules/events.h"

class Puzzles {
public:
    explicit Puzzles(const Outside& outside) : preferences(outside.preferences), temporary(outside.temporary) {}

    // Where the player stands, in one text: puzzle, pieces found in it, experience, rewards not yet claimed; and their puzzles,
    // unless these are the ones completed last.
    const std::string& getPuzzleStringCal() const { return state; }
    void setPuzzleStringCal(const Record& text);

    int getUnlockedPuzzle() const { return puzzle; }
    void setUnlockedPuzzle(const Record& number) { // 0 is no puzzle
        if (const int value = asWhole(number); value > 0) puzzle = std::min(value, rules::puzzleCount);
    }
    int getUnlockedPiecesCount() const { return pieces; }
    void setUnlockedPiecesCount(const Record& count) { pieces = asWhole(count, pieces); }
    bool allPuzzlesComplete() const { return puzzle == rules::puzzleCount && pieces >= rules::puzzlePieces; }
    int getPuzzleProgress() const { return xp; }
    void setPuzzleProgress(const Record& value) { xp = asWhole(value, xp); }
    int getNotClaimedReward() const { return unclaimed; }
    void setNotClaimedReward(const Record& count) { unclaimed = asWhole(count, unclaimed); }
    const std::vector<int>& getPuzzleXpReq() const { return steps; } // ends each level
    void setPuzzleXpReq(const Record& list) {
        if (auto read = numbersFrom(list); !read.empty()) steps = std::move(read);
    }
    static std::optional<rules::PuzzleReward> getPuzzleRewardInfo(int puzzle) { return rules::puzzleReward(puzzle); }
    static constexpr int getCurrentPuzzle() { return 1; } // as events name it

    std::optional<int> getPiecesFound() const { return found; } // in the last round
    void setPiecesFound(std::optional<int> count = {}) { found = count; }

    // Kept on the device. Lists are null while they are empty, but for the pieces.
    const Record& getPuzzleImageName() const { return filled("puzzleImgName"); } // a name for each puzzle
    void setPuzzleImageName(const Record& names);                                // deletes pictures of other names
    const Record& getUnLockedPuzzlePieces() const;                               // in the order of their turning
    void setUnLockedPuzzlePieces(const Record& list) { preferences.set("puzzlePieces", list); }
    const Record& getPuzzleNotClaimed() const { return filled("puzzleNotClaimed"); }
    void setPuzzleNotClaimed(const Record& idOrList); // an id joins the list once
    int getPuzzleInfoImg() const { return asWhole(preferences.get("pInfo"), 1); }
    void setPuzzleInfoImg(int page) { preferences.set("pInfo", page); }

protected:
    void forgetAccount();

private:
    const Record& filled(std::string_view key) const; // the list under a key

    Preferences& preferences;
    std::filesystem::path temporary;
    std::string state;
    int puzzle = 1, pieces = 0, xp = 0, unclaimed = 0;
    std::optional<int> found;
    std::vector<int> steps{rules::puzzleSteps.begin(), rules::puzzleSteps.end()};
};
