// The daily tournament: sets of five rounds, of which a player's best counts. Everybody who played meets on the day's board,
// with the simulated players.
#pragma once
#include "server/ranking.h"

namespace server {

class GameServer;

// Today's rounds of one player. A round counts when it starts, and gets its cash when it ends.
void countTournamentRound(Account& account);
void uncountTournamentRound(Account& account);
void scoreTournamentRound(Account& account, int cash);
// Puts the best set on the board of its day, and answers it as it stands there.
Score postTournament(Accounts& accounts, Account& account, const Calendar& now);
Record setsOfNextDay(Account& account); // a free one, and those that were paid for and not begun
std::string dayBoard(int day);

int tournamentScore(Accounts& accounts, const std::string& uid, int day);
Ranking tournamentRanking(Accounts& accounts, int day); // of a day that is over
// These ranks, counted from 1, as the game shows them, with their prizes for a player of so many cities.
Record tournamentRows(GameServer& server, const Ranking& ranking, int from, int to, int cities);
// {token, cash} for this score on a day that is over, however long ago.
Record tournamentPrize(Accounts& accounts, int day, const Score& score, int cities);

} // namespace server
