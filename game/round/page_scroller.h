// Chooses the page of cards that shows, two cards a page. With eight cards it is a drum of labels that rolls on without end,
// with three or four a button that changes between both pages.
#pragma once
#include "engine/display.h"
#include "engine/widgets.h"

#include <functional>

class PageScroller {
public:
    using Listener = std::function<void(int page)>; // from 1; told after every change
    PageScroller(Group& parent, int cards, Point at, Listener listener);

    void increment() { turn(1); }
    void decrement() { turn(-1); }

private:
    void create();
    void createOld(int cards);
    void turn(int way);

    Ref<Group> _group;
    Listener listener;
    int page = 1, pages = 0;
    Ref<Group> drum;       // three copies of the labels, one above the other
    Ref<Image> buttons[2]; // one for each page
    bool busy = false;
    Scope scope;
};
