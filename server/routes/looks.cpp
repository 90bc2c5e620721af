// Avatars, frames, styles of daubs and flags: only what is for sale can be bought, only what is owned can be worn.
#include "rules/looks.h"
#include "rules/collections.h"
#include "server/routes/routes.h"

#include <algorithm>

namespace server {
namespace {
using rules::lists;
using rules::LookKind;

constexpr std::array kinds{rules::avatars, rules::frames, rules::daubers};

Record refusal() { return {{"success", false}}; }

// An item is the number of a built-in one, or the key of an event's.
Record& listFor(Account& account, const LookKind& kind, const Record& item) {
    return item.is_string() ? account.extended()["event_reward"][kind.letter] : account.profile()[kind.owned];
}

bool alwaysForSale(const LookKind& kind, const Record& item) { // the styles that no collection gives
    const int style = item.is_number() ? asWhole(item) : 0;
    return kind.letter == rules::daubers.letter && style > 1 && style <= rules::lastCityLook &&
           !rules::collectionReward(style - 1).daubStyle;
}

// Who asks again, because the answer was lost, doesn't pay again.
Record unlockRewardGenrator(Request& request) {
    auto& account = request.account();
    const auto kind = std::ranges::find(kinds, text(request.body, "purchaseName"), &LookKind::purchaseName);
    const Record& item = field(request.body, "purchaseId");
    if (kind == kinds.end() || !(item.is_string() || item.is_number_integer())) return refusal();

    Record& forSale = account.extended()["reward_unlock"][kind->letter];
    if (Record& owned = listFor(account, *kind, item); !lists(owned, item)) {
        if (!(lists(forSale, item) || alwaysForSale(*kind, item)) || account.cash() < rules::lookPrice) return refusal();
        account.addCash(-rules::lookPrice);
        owned.push_back(item);
    }
    rules::strike(forSale, item);
    return {{"success", true},
            {"cash", account.cash()},
            {kind->owned, account.profile()[kind->owned]},
            {"event_reward", account.extended()["event_reward"]},
            {"reward_unlock", account.extended()["reward_unlock"]}};
}

bool owns(Account& account, const LookKind& kind, int id) {
    const Record item = kind.itemOf(id);
    return lists(listFor(account, kind, item), item);
}

// What can't be worn stays as it was.
Record updateADFF(Request& request) {
    auto& account = request.account();
    Record& profile = account.profile();
    const int avatar = whole(request.body, "avatarId"), flag = whole(request.body, "flagId"),
              frame = whole(request.body, "frameId");
    if (owns(account, rules::avatars, avatar) ||
        (rules::isRenumbered(avatar) && owns(account, rules::avatars, avatar - rules::renumbered)))
        profile["avatar"] = avatar;
    if (flag >= 1 && flag <= rules::flagCount) profile["cflag"] = flag;
    if (owns(account, rules::frames, frame)) profile["current_frame"] = frame;
    return {
        {"profile", {{"avatar", profile["avatar"]}, {"cflag", profile["cflag"]}, {"current_frame", profile["current_frame"]}}}};
}

} // namespace

void addLookRoutes(GameServer& server) {
    server.add("unlockRewardGenrator", unlockRewardGenrator, refusal());
    server.add("updateADFF", updateADFF);
}

} // namespace server
