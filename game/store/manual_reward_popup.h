// A gift from whoever runs the game, if one waits.
#pragma once
#include "engine/widgets.h"
#include "game/store/goods_popup.h"

class ManualRewardPopup : public GoodsPopup {
public:
    static Task show(Ref<Group> host); // a gift that the server doesn't hand out waits for the next time

private:
    explicit ManualRewardPopup(const Ref<Group>& host);
    Task collect();
    Ref<Button> continueBtn;
};
