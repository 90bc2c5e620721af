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

void usePowerUp(Account& account, int kind);       // a paid one: it goes and comes back with the cards
void start(Account& account, const Calendar& now); // from here on a tournament round or a bought game counts as played
void useUp(Account& account);                      // the round is over, or the player has walked out

void giveBack(Account& account); // the next cards cost so much less, and what made these free counts again
// The same, but all credit becomes tokens. Those of a round that had begun are lost to the player until the next entry tells him.
void refund(Account& account);
void payRefunds(Account& account); // now he knows

// How a player leaves a room while he could still win there.
struct Farewell {
    bool playing = false;   // else he waits for the next round, with cards or without
    bool ballsFell = false; // already
    bool unseen = false;    // the cards may never have reached him
    bool lineLost = false;  // else he walks out
};
// Cards that haven't played come back, also when the line goes before the first ball, or another device takes over. The others
// are used up, unless the line is to blame.
void leave(Account& account, const Farewell& farewell, const Calendar& now);
// What a dead line has taken: cards that the player may never have seen come back, and who has lost eight plays the next ones for
// free. Nobody can prove it, so that happens only a few times a day. False: he gets nothing for it.
bool makeGood(Account& account, const Farewell& farewell, const Calendar& now);
bool madeUpToday(Account& account, const Calendar& now); // for eight

bool countedInTournament(Account& account); // their round is the last of the account's day

} // namespace server::cards
