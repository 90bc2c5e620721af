// The record that ends a round goes the way of all goods: into the player's state when it arrives, whatever screen shows.
#pragma once
#include "base/record.h"

// Takes in balances, level, experience, city, frame, dauber, collection, puzzle, statistics and the tournament's score, once.
// Gives the record for the screens that present it, with where the player stood: "before": {level, tokens, cash,
// powerUps, exp, cities, puzzle}.
// Nothing else is in it when the server has ended the round without a record: the player keeps everything.
Record takeRoundEnd(const Record& reward);

int cityOfItems(const Record& reward); // those that the round has brought: the tournament's are always the first city's
