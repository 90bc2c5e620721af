// Who stands where on a board: its people, however many they are, and the few that no board knows, simulated players above
// all. Nothing is read but the rows that somebody asks for.
#pragma once
#include "server/accounts.h"

#include <algorithm>
#include <span>

namespace server {

class Ranking {
public:
    Ranking(std::span<const Score> people, std::vector<Score> others) : people(people), others(std::move(others)) { // best first
        std::ranges::sort(this->others, Score::isBetter);
    }

    int size() const { return static_cast<int>(people.size() + others.size()); }

    const Score& at(int rank) const { // from 1
        size_t before = 0;
        for (; before < others.size(); ++before) {
            const int place = placeOf(before);
            if (place == rank) return others[before];
            if (place > rank) break;
        }
        return people[static_cast<size_t>(rank) - 1 - before];
    }

    int rankOf(const Score& person) const { return betterThan(person, people) + betterThan(person, others) + 1; }

private:
    static int betterThan(const Score& score, std::span<const Score> list) {
        return static_cast<int>(std::ranges::lower_bound(list, score, Score::isBetter) - list.begin());
    }
    int placeOf(size_t other) const { return betterThan(others[other], people) + static_cast<int>(other) + 1; }

    std::span<const Score> people;
    std::vector<Score> others;
};

} // namespace server
