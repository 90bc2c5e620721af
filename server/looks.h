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
    const auto offer = [&](const tables::LookKind& kind, int id, const char* name) {
        if (tables::lists(account.profile()[kind.owned], id)) return;
        tables::addOnce(forSale[kind.letter], id);
        shown.emplace(name, id);
    };
    if (look <= tables::lastCityLook) {
        offer(tables::avatars, look, "avatarId");
        offer(tables::frames, look, "frameId");
        offer(tables::frames, look + tables::diceFrame, "frameId"); // the game shows one, and sells both
        offer(tables::daubers, look, "dauberId");
    }
    shown["reward_unlock"] = forSale;
    return shown;
}

} // namespace server
