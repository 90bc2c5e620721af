// The forty puzzles, a page each, over their level bar. Only the page that shows and its neighbours are built.
#pragma once
#include "game/events/puzzle_game_ui.h"
#include "game/kit/popup.h"

#include <map>

class PuzzleScroll : Popup {
public:
    // After a round it opens on the picture just completed; else on the first that owes a reward, or on the next one.
    enum Opener { lobby, results };
    static Task show(Ref<Group> host, Opener opener = lobby);

private:
    PuzzleScroll(const Ref<Group>& host, Opener opener);
    ~PuzzleScroll() override { close(); }
    void create();
    Task load();
    Task buildFirstPages();
    Task showInfo();

    void scrollToNextOrPrevious(int direction) { scope.start(moveToSpecificImg(current + direction)); }
    Task moveToSpecificImg(int page);
    void moveToNext(); // after a claim: to a picture that owes a reward, while there is one
    void swiped(float way);
    Task swipe(int direction);
    void makeCurrent(int page);
    Later<> scrollToCurrent(Millis time = 500ms);
    void build(int page);
    void buildWindow();
    void takeDownOthers();

    Ref<Group> group, title;
    Ref<ScrollView> strip;
    Ref<Button> leftArrow, rightArrow, backBtn;
    std::optional<PuzzleLevelupUI> levelBar;
    std::map<int, std::shared_ptr<PuzzleGameUI>> pages;
    int current = 1;
    bool swiping = false;
};
