// Between two rounds of the daily tournament: what each round of the present five has earned, and how many are still to come.
#pragma once
#include "game/kit/popup.h"

class TournamentResultUI : Popup {
public:
    static Task show(Ref<Group> host, bool hasNews = true); // the last round that it shows

private:
    TournamentResultUI(const Ref<Group>& host, bool hasNews);
};
