// Yesterday's ranking, eight players a page, beside the player's own picture and score.
#pragma once
#include "base/record.h"
#include "game/kit/new_button.h"
#include "game/kit/popup.h"

class TourResult : Popup {
public:
    static Task show(Ref<Group> host);

private:
    explicit TourResult(const Ref<Group>& host);
    void addHeads();
    void addOwnScore();
    Ref<Group> addPaging(const std::string& way, float x, const char* words, int step);

    Task turn(int step);
    Async<bool> fetch(int from);
    void drawPage(int from);
    void addRow(Group& line, int rank, const Record& row);
    int lastOfPage(int from) const;

    const int total;
    int first = 1;    // rank of the page that shows
    bool busy = true; // until the first page has come, and for a moment after each turn
    Ref<Group> rows, previous, next;
    Ref<Text> ownScore;
};
