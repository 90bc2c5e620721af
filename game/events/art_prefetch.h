// Pictures that the game will want soon, fetched into the temporary folder while it loads. One that is there already stays.
// Nobody waits for them.
#pragma once
#include <string>

void prefetchPuzzleEventArt();
void prefetchEventArt(const std::string& eventId);
void prefetchPuzzles(int first, int last); // pictures count from 1; nothing when there are fewer than the last one
