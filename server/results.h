// What a round was worth to a player: credited to the account, and told in the record that ends the round.
#pragma once
#include "server/accounts.h"
#include "server/calendar.h"
#include "server/round.h"

namespace server {

Record settle(Account& account, const Round& round, const Seat& seat, const Calendar& now, Random& random);

int roundsPlayed(const Account& account); // to their end

// For VIPs always, else as long as the boost serves rounds.
bool doublesXp(const Account& account, const Calendar& now);

// Level, bounds of the level, level rewards and new cities after experience was added. The rewards are credited;
// empty without a level-up.
Record raiseLevel(Account& account);

} // namespace server
