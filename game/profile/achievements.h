// The tab of the achievements: one for each city, reached when the city is built and its treasure taken.
#pragma once
#include "game/profile/building_bar.h"
#include "game/profile/tab.h"

class Achievements : public Tab {
public:
    explicit Achievements(Popup& window);
    void opened() override;
    void update() override;

private:
    struct Row {
        int city;
        Ref<Group> open, completed; // its two looks
        BuildingBar bar;
    };
    void addRow(Group& list, int city);

    std::vector<Row> rows;
    Ref<Text> achievementCountText;
};
