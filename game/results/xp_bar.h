// The way to the next level, at the top of the reward screen. It fills before the player's eyes, with every level-up on the
// way. Where the next level opens a city, the bar leads to the picture of the one that the player gets next and stops there.
//
//   bar.add(60);                                  // one addition after the other, however long a level-up takes
//   bar.settle({.level = 5, .experience = 600});  // in the end it stands where the server says
#pragma once
#include "base/task.h"
#include "engine/display.h"

#include <optional>
#include <vector>

class XpBar {
public:
    struct Standing {
        int level = 1, experience = 0;
    };
    // thresholds: the experience at which each level begins. nextCity: the one that this round may open.
    XpBar(Group& parent, Point at, Standing before, std::vector<int> thresholds, int nextCity);

    void add(int experience);
    void settle(Standing after); // when all additions have been shown
    Point place() const;         // where experience flies to, on the stage

    static constexpr float width = 1070;

private:
    struct Range {
        int from, to;
    };
    std::optional<Range> range() const; // of the level that is under way; none behind the last threshold
    bool opensCity() const;             // the next level does
    struct Bar {
        Ref<Group> view;
        Ref<Image> fill;
    };
    Bar bar(Group& parent, std::string_view base, std::string_view fill, std::string_view mask);
    Bar& active() { return opensCity() ? towardsCity : plain; }

    void build(Standing standing);
    void lookAhead();
    Task work();
    Task grow(int experience);
    Task fillTo(int value, Range range);
    Task levelUp();
    void cityOpens();

    const std::vector<int> thresholds;
    int nextCity;             // that the bar leads to
    Ref<Group> view, content; // the content is built anew when it settles
    Bar plain, towardsCity;
    Ref<Group> badge, next, city;
    Ref<Text> level, nextLevel, label;

    Standing shown;
    int coming = 0; // experience that waits for its turn
    std::optional<Standing> final;
    bool working = false, stopped = false, settled = false;
    Scope scope;
};
