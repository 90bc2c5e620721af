// Between two rounds of the daily tournament: what each round of the present five has earned, and how many are still to come.
#pragma once
#include "engine/display.h"

#include <functional>

class TournamentResultUI {
public:
    struct Options {
        Ref<Group> parent = {}; // none: above everything
        // 0: no rounds are left today; 2: the next cards can be taken.
        std::function<void(int next)> fiveGamesCB = {};
    };
    void create(const Options& options);
    void destroy() { view->remove(); }

private:
    Ref<Group> view;
};
