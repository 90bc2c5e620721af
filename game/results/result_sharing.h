// What the player tells friends after a round.
#pragma once
#include "base/task.h"

#include <string>

std::string inviteText();
std::string leagueText(int bingos, int rank, int leagueId); // in the player's language

// With the player's invitation link. Told when the sheet has closed, or when it has kept silent for a minute.
Later<> shareResult(const std::string& text);
