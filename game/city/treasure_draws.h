// What a city's treasure holds, and the draws in which the player gets to see it. The server has decided the amounts: chance
// decides only their order.
#pragma once
#include "base/record.h"
#include "game/state/gain.h"

struct Treasure { // 0: it holds none
    explicit Treasure(const Record& rewards);
    Amounts amounts;
    int dailyToken;          // more in every daily bonus
    int frame, avatar, daub; // ids of looks that are for sale now
};

class TreasureDraws {
public:
    TreasureDraws(const Amounts& amounts, int treasureSize);

    // Chance is from 1 to 100. Gives the kind of which more is revealed now; none, once everything is.
    Balance pickTreasureDraw(int chance);
    int64_t revealed(Balance kind) const { return kinds[index(kind)].revealed; }

private:
    struct Kind {
        int64_t cap = 0, step = 0, revealed = 0;
    };
    static size_t index(Balance kind) { return static_cast<size_t>(kind); }
    std::array<Kind, 4> kinds;
};
