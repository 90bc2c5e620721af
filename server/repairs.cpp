#include "server/repairs.h"

#include "server/looks.h"

namespace server {
namespace {

// Treasures didn't always bring all of their city's looks.
void putLooksOfTakenTreasuresOnSale(Account& account) {
    for (int city = 1; const Record& buildings : account.extended()["city_building"]) {
        if (asWhole(buildings) < 0) putLooksOnSale(account, city);
        ++city;
    }
}

// Cards were counted before rounds were.
void countRounds(Account& account) {
    if (!account.own().contains("rounds")) account.own()["rounds"] = whole(account.stats(), "cards_played");
}

// In the order in which they were written. New ones come last, and none is ever taken out: accounts count them.
constexpr void (*repairs[])(Account&){putLooksOfTakenTreasuresOnSale, countRounds};
static_assert(std::size(repairs) == Account::newest, "a new account needs no repair");

} // namespace

void repair(Account& account) {
    const int version = whole(account.own(), "version");
    if (version >= Account::newest) return;
    for (int done = version; done < Account::newest; ++done) repairs[done](account);
    account.own()["version"] = Account::newest;
}

} // namespace server
