// What the game sees to whenever the player comes into the lobby. Nobody waits for it.
#pragma once

void logLobby();            // who has arrived, with what
void prefetchNextPuzzles(); // their pictures, so that the puzzle browser opens with them
void registerPushToken();   // a phone may get another one at any time

// A copy of the phone's push token waits under each of two keys until the server has confirmed it.
void tellPushToken(); // makes both, and sends the first
void sendPushToken(const char* key);
