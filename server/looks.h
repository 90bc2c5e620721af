// What a complete city puts on sale: its avatar, its frame, its style of daubs, and the frame of its dice board.
#pragma once
#include "rules/looks.h"
#include "server/accounts.h"

namespace server {

// Gives the new items by the names under which the game shows them, and all that is for sale. What is owned isn't sold again.
inline Record putLooksOnSale(Account& account, int city) {
    const int look = city + 1;
    Record& forSale = account.extended()["reward_unlock"];
    Record shown = Record::object();
    const auto offer = [&](const rules::LookKind& kind, int id, const char* name) {
        if (rules::lists(account.profile()[kind.owned], id)) return;
        rules::addOnce(forSale[kind.letter], id);
        shown.emplace(name, id);
    };
    if (look <= rules::lastCityLook) {
        offer(rules::avatars, look, "avatarId");
        offer(rules::frames, look, "frameId");
        offer(rules::frames, look + rules::diceFrame, "frameId"); // the game shows one, and sells both
        offer(rules::daubers, look, "dauberId");
    }
    shown["reward_unlock"] = forSale;
    return shown;
}

} // namespace server
