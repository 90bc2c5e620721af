// What the shops show before the store has answered, and in its place when it has nothing to offer.
#pragma once
#include "base/record.h"

// Entries of the player's price list: {id, price} and, from the store, value (millionths of the currency).
Record startPrices(bool ios);
// From the store's products. Android players see the fixed prices for every product known here.
Record pricesFromStore(const Record& products, bool ios);
