/*
 * Tells from the player's state what is owned or on offer, and changes that state by a purchase.
 * An item held as text is looked up among the event rewards, any other in the profile data. buy()
 * sends the order and hands store() to the request, so that isOwned() and isOnOffer() read the new
 * lists from then on.
 */
#include "game/profile/cosmetics.h"

#include "game/connection/connection.h"
#include "game/kit/audio_manager.h"
#include "game/kit/busy.h"
#include "game/state/player.h"
#include "game/top_bar/top_menu.h"

namespace cosmetics {
namespace {
// Any letter besides "a" and "f" gives the daubs' list.
Record fromEvents(const Kind& kind) {
    const auto& state = player();
    return listFrom(kind.letter == "a"   ? state.getAvatarEReward()
                    : kind.letter == "f" ? state.getFrameEReward()
                                         : state.getDaubEReward());
}
Record offered(const Kind& kind) { return listFrom(field(player().getRewardUnlock(), kind.letter)); }

void store(const Record& reply) {
    player().setEventReward(field(reply, "event_reward"));
    player().setRewardUnlock(field(reply, "reward_unlock"));
    player().setUnlockedAvatar(field(reply, "unlocked_avatar"));
    player().setUnlockedFrame(field(reply, "frames"));
    player().setUnlockedDauber(field(reply, "daubers"));
}
} // namespace

bool isOwned(const Kind& kind, const Record& item) {
    return rules::lists(item.is_string() ? fromEvents(kind) : field(player().getProfileData(), kind.owned), item);
}

bool isOnOffer(const Kind& kind, const Record& item) { return rules::lists(offered(kind), item); }

std::vector<std::string> eventItems(const Kind& kind) {
    std::vector<std::string> keys;
    // With x and y owned and y and z on offer the result is x, y, z. Items without text, such as
    // the numbers of built-in looks, are left out.
    for (const Record& list : {fromEvents(kind), offered(kind)})
        for (const Record& item : list)
            if (const auto& key = heldText(item); !key.empty() && std::ranges::find(keys, key) == keys.end()) keys.push_back(key);
    return keys;
}

// Kind and item are copies because the coroutine waits, and what the caller passed may be gone
// when it goes on.
Async<bool> buy(Ref<Group> window, Kind kind, Record item) {
    if (!connection().isConnected()) co_return false;
    const Busy busy(*window);
    if (kind.letter == rules::daubers.letter && !co_await connection().networkConnection()) co_return false;
    const Record order{{"purchaseName", kind.purchaseName}, {"purchaseId", item}, {"purchaseValue", rules::lookPrice}};
    const Goods goods = co_await connection().requestGoods("connector.entryHandler.unlockRewardGenrator", order, store);
    // Only a refusal gets a message here; the other failures just return false. Cash that isn't
    // known counts as 0.
    if (goods.outcome == Goods::refused)
        topMenu().refusePurchase(player().getCash().value_or(0) < rules::lookPrice ? "You are out of cash"
                                                                                   : "Something went wrong");
    if (!goods) co_return false;
    playSound(sounds::BUTTON_PURCHASE);
    topMenu().rewardCollection(goods.gain, {.beside = window});
    co_return true;
}
} // namespace cosmetics
