/*
 * Keeps a list of offer ids on the device, one entry for each free item that waits, and finds the
 * first that suits a kind. A claim goes through askForFreePurchase, which notes what is held, and
 * then claimFreePurchase or refuseFreePurchase, which drop the note. Notes that neither has
 * dropped are judged by settleFreePurchases from the data of the next entry. The daily limits and
 * the Daub Alerts left elsewhere are in the player's other info, not in the preferences.
 */
#include "game/store/free_claims.h"

#include "base/preferences.h"
#include "engine/engine.h"
#include "game/shell/remote_values.h"
#include "game/state/player.h"
#include "game/store/worthwhile.h"

#include <algorithm>

namespace {
constexpr auto key = "freeclaims", unanswered = "freeclaims_asked"; // the second by offer: the kind, and what was held of it

std::vector<std::string> waiting() {
    std::vector<std::string> ids;
    // Entries that give no text are passed over.
    for (const auto& entry : engine().preferences->get(key))
        if (auto id = asText(entry); !id.empty()) ids.push_back(std::move(id));
    return ids;
}

// Just has to grow when an item of the kind arrives. For a boost this is its end time, which a
// further hour moves on.
double heldOf(std::string_view kind, const Record& profile, const Record& boosts) {
    if (kind == "token") return number(profile, "credits");
    if (kind == "cash") return number(profile, "coins");
    if (kind == "powerup") return sumOf(field(profile, "power_ups"));
    return number(boosts, kind); // its end
}

constexpr auto alert = "daub_alert", leftElsewhere = "elsewhere"; // the second in place of an offer's id
int alertsLeft() { return whole(player().getOtherInfo(), "freeAlerts"); }
} // namespace

void leaveFreeClaim(const std::string& offerId) {
    auto ids = waiting();
    ids.push_back(offerId);
    engine().preferences->set(key, ids);
}

bool freeClaimWaits(const std::string& offerId) { return std::ranges::count(waiting(), offerId) > 0; }

bool canBeTaken(const std::string& offerId) {
    const auto offer = textsOf(RemoteValues().record(offerId));
    // An offer without a readable record names no kind to check, and counts as one that can be
    // taken.
    return offer.empty() || (isWanted(offer.front()) && !freeAgainIn(offer.front()));
}

std::optional<std::string> getFreePurchaseId(std::string_view kind) {
    const RemoteValues remote;
    const auto offered = offerIds(remote.record("ids"));
    for (const auto& id : waiting()) {
        const auto offer = textsOf(remote.record(id));
        // The id must wait, be of this kind and still be on offer; a withdrawn one is skipped but
        // stays on the list.
        if (!offer.empty() && offer.front() == kind && std::ranges::count(offered, id) > 0) return id;
    }
    return kind == alert && alertsLeft() > 0 ? std::optional(leftElsewhere) : std::nullopt;
}

void countFreeItem(std::string_view kind) {
    Record& info = player().getOtherInfo();
    // An alert left by an offer is used up first, and doesn't count as the one for today. With 2
    // left, 1 remains and no day is noted.
    if (kind == alert && alertsLeft() > 0) {
        info["freeAlerts"] = alertsLeft() - 1;
        return;
    }
    Record days = recordFrom(field(info, "freeOn"));
    days[std::string(kind)] = player().getServerDay();
    info["freeOn"] = days;
}

void countBoughtAlert() { player().getOtherInfo()["freeAlerts"] = alertsLeft() + 1; }

int freeAgainIn(std::string_view kind) {
    if (kind == alert && alertsLeft() > 0) return 0;
    const bool taken = whole(field(player().getOtherInfo(), "freeOn"), kind) == player().getServerDay();
    return taken ? player().getTimeToServersMidnight() : 0;
}

void askForFreePurchase(const std::string& offerId, std::string_view kind) {
    Record asked = engine().preferences->get(unanswered);
    // The amount has to be noted before the request goes out, or the item itself might already be
    // counted in.
    asked[offerId] = {{"kind", kind}, {"held", heldOf(kind, player().getProfileData(), player().getExtraData())}};
    engine().preferences->set(unanswered, asked);
}

void refuseFreePurchase(const std::string& offerId) {
    Record asked = engine().preferences->get(unanswered);
    if (asked.is_object() && asked.erase(offerId) > 0) engine().preferences->set(unanswered, asked);
}

void claimFreePurchase(const std::string& offerId) {
    refuseFreePurchase(offerId);
    auto ids = waiting();
    // Erases a single entry, since the same offer may have left several items. An id that isn't
    // there leaves the list as it is.
    if (const auto one = std::ranges::find(ids, offerId); one != ids.end()) ids.erase(one);
    engine().preferences->save({{offerId + "_", 1}, {key, ids}});
}

void settleFreePurchases(const Record& lobbyData) {
    // A copy, because claimFreePurchase changes the stored notes during the loop.
    const Record asked = engine().preferences->get(unanswered);
    // With 20 tokens noted and 25 in the entry's data the item has come; with 20 it hasn't, and it
    // goes on waiting.
    for (const auto& [offerId, before] : asked.items())
        if (heldOf(text(before, "kind"), field(lobbyData, "profileData"), field(lobbyData, "extraDetails")) >
            number(before, "held"))
            claimFreePurchase(offerId);
    engine().preferences->set(unanswered, nullptr);
}
