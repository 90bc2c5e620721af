// One page of the puzzles: the picture, how many of its pieces were found, its reward, and the claim of that reward.
#pragma once
#include "game/events/level_bar.h"
#include "game/kit/new_button.h"
#include "game/state/gain.h"

#include <memory>

// What a page has of its browser. A claim goes on there, also when the player leafs on and its page is taken down.
struct PuzzleBook {
    Ref<Group> layer;
    Scope& scope;
    PuzzleLevelupUI& levelUpObj;
    Ref<Button> backBtn; // locked during a claim
    Ref<> title;         // gives way to the count-ups
    std::function<void()> moveToNext;
};

class PuzzleGameUI : public std::enable_shared_from_this<PuzzleGameUI> {
public:
    PuzzleGameUI(Group& parent, Point at, int puzzleId, PuzzleBook book);
    void clear() { view->remove(); }

private:
    void createUI();
    void addRewards();
    void claimRewardFunction();
    void afterClaimUI();

    void claimBtnListener();
    Task claimRewardUInAnimation(std::shared_ptr<PuzzleGameUI> self);
    Task flyRewards(Ref<Group> overlay, Gain gain, Point token, Point cash);
    void goOn();

    const int puzzleId;
    const PuzzleBook book;
    Ref<Group> view, column, rewards;
    Ref<Text> piecesLabel;
    Ref<Image> tokenImg, cashImg;
    Ref<NewButton> claimBtn, greyClaimBtn;
};

int lastCompletedPuzzle();  // 0: none
int firstOwedPuzzle();      // whose reward waits; 0: none
Record puzzleEventParams(); // what the puzzles' events tell about the player
