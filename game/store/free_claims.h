// Free shop items that offers have left for the player. They wait on the device until the shop has handed them out.
//
// An offer's remote record names the kind: "token", "cash", "powerup" or a boost. The item of an offer that has been
// withdrawn waits until the offer is back.
#pragma once
#include <optional>
#include <string>

void leaveFreeClaim(const std::string& offerId); // it waits once, however often it is left

std::optional<std::string> getFreePurchaseId(std::string_view kind); // the first offer of that kind that waits
void claimFreePurchase(std::string_view kind);                       // which is now claimed, for good
