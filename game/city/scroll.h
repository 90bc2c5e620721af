// The cities of the lobby: a strip of pages, one fills the screen. The player swipes or taps the arrows; the lobby jumps to
// a city from its list. Only the page that shows and its neighbours are built. The strip never follows the finger: every
// move is a job of the carousels' queue, so that two moves never mix.
#pragma once
#include "base/task.h"
#include "engine/widgets.h"
#include "game/city/city_ui.h"
#include "game/shell/stack.h"

#include <functional>
#include <map>
#include <memory>

struct ScrollListeners {
    std::function<void()> callback = {};                 // a finger came down on the cities
    std::function<void()> updateCollectionCallback = {}; // another city shows
    CityBuildCallback cityBuildCallback = {};            // build mode opens, or is left
};

class Scroll : public std::enable_shared_from_this<Scroll> {
public:
    static inline bool mapSlices = false; // bare pictures in nine pieces, in place of the pages; no player gets them

    void create(Ref<Group> lobby, ScrollListeners listeners); // at city 1; arrows and strip go with the lobby

    void cityBtnListener(int city);  // jumps there; a number without a city is ignored
    void arrowBtnListener(int city); // the same, but only one at a time
    Later<> settled();               // once no page turns any more
    void gotoUnLockedCity();         // a player who looks at a locked city comes back to the last open one

    void isLockedFunction(bool locked);  // while a card selection covers the lobby
    void arrowDisableNEnable(bool show); // while build mode is open

    // Building the active city. The callback runs when the player comes back, or at once where there is nothing to build.
    void buildBtnListner(std::function<void()> callback = {});
    void enableDisableCityBuild(bool enabled, int city);

    // The dice board, where the pages have one.
    void enableRollBtn(bool enabled, int city);
    void startKeyTreasure(int city); // its keys and their chest, its price, and its look
    void replaceCashRollObj();       // the player has become a VIP
    void hideKeyTreasure() { cityAnimationClass->invisibleTreasureAnimation(); }

    void clear();
    int currentCity = 1;

private:
    struct Move {
        Stack::Done done;
        ~Move() { done(); } // also when the lobby closes in the middle of it
    };
    void execute(std::function<Task(Scroll&)> way);
    Task run(Stack::Done done, std::function<Task(Scroll&)> way);
    Task goTo(int city);
    Task swipe(bool next);
    bool touched(const Touch& touch);
    CityUI* page(int city); // null while it isn't built
    Task build(int city);
    void depart();
    void arrive();
    void tearDownOthers(int city);
    void chengeToLockedCity();
    void showArrows(int city);
    void changed();

    ScrollListeners listeners;
    Ref<Group> lobby, _mainGroup;
    Ref<ScrollView> _scrollView;
    Ref<Shape> turning; // over a page on its way, nothing of which can be pressed
    std::unique_ptr<CityAnimation> cityAnimationClass;
    std::map<int, std::unique_ptr<CityUI>> pages;
    std::map<int, Ref<Group>> sliced;
    bool isLocked = false, building = false, arrowBtnFlag = true;
    bool swiping = false; // a swipe waits or runs; another one is not taken
    Scope scope;
};
