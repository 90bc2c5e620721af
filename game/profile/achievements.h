// The tab of the achievements: one for each city, reached when the city is built and its treasure taken.
#pragma once
#include "engine/widgets.h"
#include "game/profile/building_bar.h"
#include "game/profile/tab.h"

class Achievements : public Tab {
public:
    Achievements(Popup& window, Bookmarks& bookmarks);
    ~Achievements() override { bookmarks.achievements = list->offset(); }
    void opened() override;
    void update() override;

private:
    struct Row {
        int city;
        Ref<Group> open, completed; // its two looks
        BuildingBar bar;
    };
    void addRow(int city);

    Bookmarks& bookmarks;
    Ref<ScrollView> list;
    std::vector<Row> rows;
    Ref<Text> achievementCountText;
};
