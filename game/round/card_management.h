// All cards of the round: two a page, with a picker to turn the pages, or a swipe. It spreads called numbers and power-ups
// over the cards and knows the rules of eight of them.
#pragma once
#include "engine/widgets.h"
#include "game/round/card.h"
#include "game/round/page_scroller.h"

class CardManagement {
public:
    CardManagement(Group& parent, SharedDetails gameDetails, GameBoostDetails& boost, Powerup& powerUps,
                   const std::vector<CardNumbers>& cards);

    void setMessageProcess(const std::function<void(const Record&)>& process); // hears of a claim that ended the round
    void playStartAnimation();
    void activate(int number); // it was called
    void enableBingo();
    void disableBingo(); // none is left to win

    void activateNums(int count, const ChosenCells& chosen); // daubs so many on each card
    void activateChestOrCoins(CellReward kind);
    void instantWin(const ChosenCells& chosen);
    void activateWildDoub();
    void doublePayment();
    std::vector<int> puzzleNumbers() const; // a piece lies there: no power-up daubs them

    bool canWin() const;                        // a card hasn't had its claim
    void gameOver() { table._gameOver = true; } // from now on the cards are still
    bool isGameover() const { return table._gameOver; }
    int _cardCount() const { return table.cardCount; }

private:
    void activateSpecials(size_t place);
    Task start();
    void explainShadow(float pageTop);
    void activatePuzzle();
    void createPages();
    void scroll(int page);
    bool swiped(const Touch& touch);

    CardTable table;
    Ref<Group> _group;
    Ref<ScrollView> _scrollView;
    Ref<Button> _cardArrow;
    Ref<Group> firstShadow; // until the tutorial has heard of it
    std::vector<std::unique_ptr<Card>> _cards;
    std::unique_ptr<PageScroller> _pageScroller; // with more than two cards
    Scope scope;
};
