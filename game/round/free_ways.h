// For who has run out of tokens: what goes without them just now, or with the few that he has left. Two short lines, in the
// player's language.
#pragma once
#include <array>
#include <string>

std::array<std::string, 2> freeWay();
