// Gifts from whoever runs the server. A player finds them at the next start, and collects them in the lobby.
#pragma once
#include "server/accounts.h"

#include <filesystem>

namespace server {

// Gives out the gifts of a file and removes it. One a line: the player's name or id, then tokens, cash and power-ups.
//
//   echo "Wexley 100 500 5" > gifts.txt
void giveGifts(Accounts& accounts, const std::filesystem::path& file);

} // namespace server
