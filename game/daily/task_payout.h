// Rewards of daily tasks and weekly chests that were earned, but never claimed.
#pragma once
#include "game/connection/goods.h"
#include "game/offers/offer_popup.h"
#include "game/store/goods_popup.h"

class TaskPayout : public GoodsPopup {
public:
    static bool isDue();
    static Task show(Ref<Group> host); // if there are any

private:
    explicit TaskPayout(const Ref<Group>& host);
    void claim();
    const Amounts due;
    Later<Goods> answered;
    std::optional<Spinner> ring;
};
