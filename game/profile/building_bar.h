// How many of a city's five buildings stand.
#pragma once
#include "game/kit/progress_bar.h"

class BuildingBar {
public:
    struct Look {
        std::string_view back, fill, mask;
        std::string_view whenFull = {}; // in the place of "5/5"
    };
    BuildingBar(Group& parent, Point at, const Look& look, int city);
    void update();

    Ref<Group> view;

private:
    ProgressBarClass bar;
    Ref<Text> label;
    std::string_view whenFull;
    int city;
};
