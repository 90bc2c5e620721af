// Free shop items that offers have left for the player. They wait on the device until the shop has handed them out.
//
// An offer's remote record names the kind: "token", "cash", "powerup" or a boost. The item of an offer that has been
// withdrawn waits until the offer is back.
//
// The server can't tell one offer's item from another's. So the device notes what the player holds before it asks: when the
// answer is lost, the next entry shows whether the item has come.
//
// The account may be played on several devices. So the server tells at the entry which kinds were taken today, each of which
// comes once a day, and how many Daub Alerts offers have left for it anywhere.
#pragma once
#include "base/record.h"

#include <optional>
#include <string>

void leaveFreeClaim(const std::string& offerId); // one more: each offer that was bought brings an item of its own
bool freeClaimWaits(const std::string& offerId);
// Now, and to some purpose: not while the player has such a boost anyway, nor again on the day that one was taken.
bool canBeTaken(const std::string& offerId);

std::optional<std::string> getFreePurchaseId(std::string_view kind); // the first offer of that kind that waits
void askForFreePurchase(const std::string& offerId, std::string_view kind);
void refuseFreePurchase(const std::string& offerId);
void claimFreePurchase(const std::string& offerId); // it has come, for good
void countFreeItem(std::string_view kind);          // one has been taken
void countBoughtAlert();                            // an offer was bought, for which the server keeps one more
int freeAgainIn(std::string_view kind);             // seconds until it can be taken; 0: now
void settleFreePurchases(const Record& lobbyData);  // after an entry
