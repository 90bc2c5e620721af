#include "server/repairs.h"

#include "rules/products.h"
#include "server/looks.h"
#include "server/purchases.h"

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

// Only tokens were noted as paid for. Of all else nobody can tell what was spent first: its buyer still has it.
void notePurchases(Account& account) {
    const Record& bought = field(account.own(), "bought");
    if (!bought.is_object() && !account.own().contains("paidTokens")) return; // some came along with a guest
    Record& paid = account.own()["paid"]["profileData"];
    const int tokens = whole(paid, "credits") + whole(account.own(), "paidTokens");
    int64_t cash = 0;
    std::array<int64_t, rules::powerUpCount> powerUps{};
    for (const auto& [id, times] : bought.items())
        if (const auto product = rules::productNamed(id)) {
            cash += int64_t{product->cash} * asWhole(times);
            for (size_t kind = 0; kind < powerUps.size(); ++kind)
                powerUps[kind] += int64_t{product->powerUps[kind]} * asWhole(times);
            for (size_t boost = 0; boost < rules::boosts.size(); ++boost)
                if (const std::string name(rules::boosts[boost]); product->boosts.inOrder()[boost] > 0)
                    account.own()["paid"]["extraDetails"][name] = account.extra()[name];
        }
    paid = {{"credits", tokens}, {"coins", cash}, {"power_ups", powerUps}};
    account.own().erase("paidTokens");
    purchases::forgetSpent(account);
}

// In the order in which they were written. New ones come last, and none is ever taken out: accounts count them.
constexpr void (*repairs[])(Account&){putLooksOfTakenTreasuresOnSale, countRounds, notePurchases};
static_assert(std::size(repairs) == Account::newest, "a new account needs no repair");

} // namespace

void repair(Account& account) {
    const int version = whole(account.own(), "version");
    if (version >= Account::newest) return;
    for (int done = version; done < Account::newest; ++done) repairs[done](account);
    account.own()["version"] = Account::newest;
}

} // namespace server
