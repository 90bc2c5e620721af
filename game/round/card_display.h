// The bar along the top: the balls called last, the newest at the left, and how many bingos are left to win. Each ball is
// called out and marked on the cards as it rolls in.
#pragma once
#include "engine/display.h"
#include "engine/widgets.h"
#include "game/kit/animation.h"
#include "game/shell/stack.h"

#include <deque>
#include <optional>

class CardManagement;

class CardDisplay {
public:
    CardDisplay(Group& parent, CardManagement& cardsUI);
    // Both wait for their turn: balls and counts show in the order in which they were told.
    void add(int number);
    void updateBingos(int count);

private:
    Task enter(int number, Stack::Done done);
    Task countDown(int count, Stack::Done done);
    void write(int count);
    Task callOut(int number);
    void makeRoom();

    CardManagement& _cardsUI;
    Ref<Group> _group;
    Ref<Text> _text, words;
    Ref<ScrollView> _scrollView;           // a window that hides what rolls past its ends
    std::shared_ptr<Animation> _animation; // the die that becomes the new ball
    std::deque<Ref<Group>> _arr;           // the balls, the oldest first
    std::optional<int> _currentBingoNumber;
    float _ballWidth = 0;
    Stack _stack;
    Scope scope;
};
