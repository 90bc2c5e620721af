// The list of all cities, behind a tab at the right edge: the open ones by name, the others with what opens them.
#pragma once
#include "engine/widgets.h"
#include "game/kit/new_button.h"

#include <array>
#include <functional>

struct CityListOptions {
    Ref<Group> parent;
    std::function<void(int city)> onCity; // a tap on one that the player isn't in
    std::function<void()> onTab;          // the list was opened or closed by hand
};

class CityList {
public:
    explicit CityList(CityListOptions options);

    void open();
    void close();
    void choose(int city);        // its row lights up
    void changeLockTOunLockTab(); // looks again at what is open, and what opens soon

    Ref<Group> cityGroup;
    Ref<NewButton> levelsImg; // the tab

private:
    struct Row {
        Ref<Group> view;
        Ref<Button> picture;
        bool locked = false;
        int rounds = 0; // until it opens; 0: the player's level is too low
    };
    void widenTab();
    void toggle();
    Row makeRow(int city);
    void light(int city, bool on);
    void scrollBy(int rows);

    CityListOptions options;
    Ref<ScrollView> cityScrollView;
    std::vector<Row> rows;
    float width = 0;
    int chosen = 0;
    bool openCitiesSlide = false;
};
