/*
 * Hands out the one player's state that config holds; the pointer isn't checked, so config must
 * have it first.
 */
#include "game/state/player.h"

#include "game/shell/config.h"

SetGetClass& player() { return *config.classes.setGetClass; }
