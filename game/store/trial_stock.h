// For whoever starts the game with the stand-in for the phone's store: it sells every product at the price that its button shows.
#pragma once

void stockTrialStore();
