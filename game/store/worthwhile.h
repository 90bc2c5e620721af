// Who has use for what is sold. Nobody is sold what he has for good. Offers also pass over what would help him less today than it
// says; the shop sells it to who asks for it.
#pragma once
#include <string_view>

bool isWasted(std::string_view product); // some of it, for good
bool isWanted(std::string_view product); // or a boost, or a tab of the shop, today
bool usesPowerUps();                     // on the first day chance deals free ones, and the player's own wait

void countCards(int count); // that the player takes: eight bring boosts of their own
int usualCards();           // as many as he took last
