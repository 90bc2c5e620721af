// The players who have won a bingo in this round, in the order of their places. The list appears with the first one and
// keeps the newest in view.
#pragma once
#include "base/record.h"
#include "engine/widgets.h"

class Rankings {
public:
    explicit Rankings(Group& parent);
    void add(int place, const std::string& name, const Record& otherInfo);

private:
    const Picture round; // the mask of a player's picture
    Ref<Group> _group;
    Ref<ScrollView> _scrollView;
    int rows = 0;
};
