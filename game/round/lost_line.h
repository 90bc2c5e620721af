// A line that breaks, or that falls silent, between the choice of cards and the end of their round.
#pragma once
#include <cstddef>

constexpr int longestSilence = 15; // seconds without a word of the room: then the line is lost

// Where a round has gone with it, it was played with so many cards. The server makes eight good, once a day, unless it has paid
// the round: that is told when the game has entered again.
void tellOfLostLine(size_t cards, bool wasAway);
void tellOfFreeGame();
