// The list of all cities, behind a tab at the right edge: the open ones by name, the others with the level that opens them.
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
    void changeLockTOunLockTab(); // the city that was opened since; there is one at a time

    Ref<Group> cityGroup;
    Ref<NewButton> levelsImg; // the tab

private:
    struct Row {
        Ref<Group> view;
        Ref<Button> picture;
        bool locked = false;
    };
    Row makeRow(int city);
    void light(int city, bool on);
    void scrollBy(int rows);

    CityListOptions options;
    Ref<ScrollView> cityScrollView;
    std::vector<Row> rows;
    float width = 0;
    int chosen = 0;
    int unLockedCititesLen; // as the rows show it
    bool openCitiesSlide = false;
};
