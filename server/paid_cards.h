// Cards from the payment to the end of their round. They are written into the account with the payment, so whatever happens to
// the round or to the server, the player either plays them or gets them back.
#pragma once
#include "server/accounts.h"
#include "server/round.h"

namespace server::cards {

// Takes the seat's cost, less the credit of cards that were never played, or the gift that makes them free. Answers the tokens
// taken; nothing when there are too few.
std::optional<int> pay(Account& account, const Seat& seat, int city, const Calendar& now);
void takeForTournament(Account& account);

void start(Account& account, const Calendar& now); // from here on a tournament round or a bought game counts as played
void useUp(Account& account);                      // the round is over, or the player has walked out

void giveBack(Account& account); // the next cards cost so much less, and what made these free counts again
void refund(Account& account);   // the same, but all credit comes back as tokens with the next entry

// Cards that a dead line kept from the player come back. Nobody can prove that he hasn't seen them and the first balls, so that
// happens only a few times a day. Counts this one.
bool comeBackUnseen(Account& account, const Calendar& now);

// Who loses a round of eight cards with the connection plays the next one for free, once a day.
bool makeUpForLostLine(Account& account, const Seat& seat, const Calendar& now);
bool madeUpToday(Account& account, const Calendar& now);

bool countedInTournament(Account& account); // their round is the last of the account's day

} // namespace server::cards
