// What somebody does on another phone while the player plays: signs in to the same account, or remains a stranger, takes what
// waits for him, and buys for the player, as a receipt does that has been waiting there. No time passes meanwhile.
#pragma once
#include "base/random.h"
#include "tests/support/player.h"

void playElsewhere(Player& player, Random& random, const std::function<void(const std::string& what)>& note);
