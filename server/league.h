// The weekly leagues: who wins how many bingos in a week. Every league has regulars of its own; a player meets them, and all
// other players, in the league that the week's bingos have led to.
#pragma once
#include "server/accounts.h"
#include "server/calendar.h"

namespace server {

int leagueOf(int bingos); // 1 to 5
// Puts the week's bingos where the others see them.
void postWeek(Accounts& accounts, Account& account, const Calendar& now);
std::string weekBoard(int week);
// Five places around the player: {leagueId, remainingTime, list}. The account remembers its league and rank.
Record weeklyRanking(Accounts& accounts, Account& account, const Calendar& now);

} // namespace server
