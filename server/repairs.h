// Accounts outlive the versions of the server that made them. What an older one lacks is mended once, when its player enters.
#pragma once
#include "server/accounts.h"

namespace server {

// Runs the repairs that the account hasn't had, and writes with them into the account how far it has come: a request that fails
// keeps neither, and the next entry begins again.
void repair(Account& account);

} // namespace server
