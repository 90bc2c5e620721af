// Where the player stands in this week's league. The ranking first shows as the player saw it last, then changes before the
// player's eyes: the new bingos are counted, the own row travels to its new place, and a new league is celebrated.
//
//   WeeklyChallenge ranking(view);
//   co_await ranking.create();   // told when everything has been shown; the ranking stays
#pragma once
#include "base/record.h"
#include "base/task.h"
#include "engine/display.h"

#include <string>
#include <vector>

class WeeklyChallenge {
public:
    explicit WeeklyChallenge(Ref<Group> parent) : parent(parent) {}
    ~WeeklyChallenge(); // the ranking stands still, and goes with the screen

    Later<> create(); // once; told at once when there is nothing to show

private:
    struct Row {
        Ref<Group> view;
        Ref<Text> rank, bingo;
        bool own = false;
    };

    Task show(Record before, int league);
    void drawLeague(int id);
    std::vector<Row> drawRows(const Record& list, float alpha);
    Task countGain(Row own, int bingos);
    Task travel(const Record ranking, Row own);
    void renewOthers(const Record& ranking);
    Task changeLeague(int id);
    Task congratulate();
    Task countDown(double seconds);

    const Ref<Group> parent;
    Ref<Group> view, league, list;
    std::vector<Row> rows;
    Later<> over;
    Scope scope;
};
