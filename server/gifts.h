// Gifts from whoever runs the server. A player collects them in the lobby.
#pragma once
#include "server/accounts.h"

#include <filesystem>
#include <set>

namespace server {

// Gives out the gifts of a file, removes it once they are saved, and answers who has got one. One a line: the player's name or
// id, then tokens, cash and power-ups.
//
//   echo "Wexley 100 500 5" > gifts.txt
std::set<std::string> giveGifts(Accounts& accounts, const std::filesystem::path& file);

} // namespace server
