// The daily tournament: sets of five rounds, of which a player's best counts. Everybody who played meets on the day's board,
// with the simulated players.
#pragma once
#include "server/ranking.h"

namespace server {

// Today's rounds of one player. A round counts when it starts, and gets its cash when it ends.
void countTournamentRound(Account& account);
void uncountTournamentRound(Account& account);
void scoreTournamentRound(Account& account, int cash);
int postTournament(Accounts& accounts, Account& account); // puts the best set on the board of its day, and answers it

int tournamentScore(Accounts& accounts, const std::string& uid, int day);
Ranking tournamentRanking(Accounts& accounts, int day); // of a day that is over
// These ranks, counted from 1, as the game shows them.
Record tournamentRows(Accounts& accounts, const Ranking& ranking, int from, int to, const Calendar& now);
Record tournamentPrize(int rank); // {token, cash}

} // namespace server
