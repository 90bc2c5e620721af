// The row of levels that both events show: a slot for each level, and before it a bar that fills towards it. The server decides
// the experience; the row only shows it.
#pragma once
#include "base/record.h"
#include "game/kit/progress_bar.h"

#include <optional>
#include <vector>

class LevelBar {
public:
    LevelBar(const LevelBar&) = delete;

    // Advances by one level at most. The reply's newXp is a total; startVal and endVal are the thresholds around it.
    void updateProgressBar(const Record& reply);

    int level = 0;          // how many slots are reached
    double currentProg = 0; // how much of the way from the last threshold to the next is done, in per cent

protected:
    struct Look {
        const Art& sheet;
        std::string_view maskPath;
        double newBar = 0;    // per cent of a bar that follows a full one
        Millis fullFor = 0ms; // a full bar shows so long before its slot is ticked
    };
    struct Slot {
        Ref<Image> bar;
        Ref<Group> ahead, reached; // one of the two shows
    };
    LevelBar(Look look, const std::vector<int>& thresholds, int xp);
    void createScrollView(Group& parent, const ScrollOptions& window);
    const Slot& addSlot(Point barBegins, Point gift); // the caller draws its two faces
    void showLevel();
    void glideToWhatFills(); // the row opens at its beginning

    Ref<ScrollView> scrollView;

private:
    bool filling() const { return level < static_cast<int>(slots.size()); }
    double wayDone() const;
    void addMaskToCurrentProgress();
    void moveToNextLevel();

    const Look look;
    Ref<Group> bars, gifts;
    std::vector<Slot> slots;
    ProgressBarClass progressMask;
    int actualXp, startVal = 0, endVal;
    Timer advance;
    Scope scope;
};

// Along the top of the potion event: five ranks, and one to come.
class PotionLevelBar : public LevelBar {
public:
    explicit PotionLevelBar(Group& parent);
};

// At the foot of the puzzles: five gifts.
class PuzzleLevelupUI : public LevelBar {
public:
    explicit PuzzleLevelupUI(Group& parent);
    void testingFunction(const Record& reply); // of a claim; only a whole one moves the row

private:
    void createLevelupUI(Group& parent);
};
