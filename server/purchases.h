// What was paid for follows its player into the account that he signs in to, as far as he still holds it.
//
// Each purchase notes what it has added to the account, so none needs a rule of its own. What was won is spent first.
#pragma once
#include "server/accounts.h"

namespace server {
class GameServer;
}

namespace server::purchases {

// Of everything that is sold by number or by time and can also be won: how much of it an account holds, always in one order.
using Amounts = std::vector<int64_t>;
Amounts heldBy(Account& account, const Calendar& now);

void note(Account& account, const Amounts& before, const Calendar& now); // what it holds beyond that has just been paid for
void forgetSpent(Account& account);
int tokens(const Account& account); // that were paid for, at most

// His next entry tells him of all that he holds beyond what he held before, and of a product that adds to none of it.
void announce(Account& account, const Amounts& before, const Calendar& now, const std::string& product = "");
void follow(GameServer& server, Account& from, Account& to); // and are announced there

} // namespace server::purchases
