#include "game/store/free_claims.h"

#include "engine/engine.h"
#include "engine/preferences.h"
#include "game/shell/remote_values.h"

#include <algorithm>

namespace {
constexpr auto key = "freeclaims";

std::vector<std::string> waiting() {
    std::vector<std::string> ids;
    for (const auto& entry : engine().preferences->get(key))
        if (auto id = asText(entry); !id.empty()) ids.push_back(std::move(id));
    return ids;
}
} // namespace

void leaveFreeClaim(const std::string& offerId) {
    auto ids = waiting();
    if (std::find(ids.begin(), ids.end(), offerId) != ids.end()) return;
    ids.push_back(offerId);
    engine().preferences->set(key, ids);
}

std::optional<std::string> getFreePurchaseId(std::string_view kind) {
    const RemoteValues remote;
    const auto offered = offerIds(remote.record("ids"));
    for (const auto& id : waiting()) {
        const auto offer = textsOf(remote.record(id));
        if (!offer.empty() && offer.front() == kind && std::ranges::count(offered, id) > 0) return id;
    }
    return {};
}

void claimFreePurchase(std::string_view kind) {
    const auto id = getFreePurchaseId(kind);
    if (!id) return;
    auto ids = waiting();
    std::erase(ids, *id);
    engine().preferences->save({{*id + "_", 1}, {key, ids}});
}
