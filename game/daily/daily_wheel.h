// The wheels of the day: the free one, the same with double prizes for a video, and the golden one for money. One follows the
// other until the player closes them. The server deals the prize before the wheel turns, and credits it when it has stopped.
#pragma once
#include "game/connection/goods.h"
#include "game/daily/prize_wheel.h"
#include "game/kit/popup.h"

class DailyWheel : Popup {
public:
    enum Kind { basic, doubled, golden };
    enum Occasion { daily, challenge }; // the challenge's spin leaves the day's own alone
    static Task spinnerTab(Ref<Group> host, Kind first, Occasion occasion = daily);

    // A golden spin that was paid for, but whose prize the server never heard of, is credited now. After every entry or late
    // verdict.
    static void settlePaidSpin();

private:
    enum class Wish { spin, toggle, close };
    DailyWheel(const Ref<Group>& host, Occasion occasion);
    Async<std::optional<Kind>> visit(Kind kind); // gives the next one
    Async<std::optional<Prize>> deal(Kind kind);
    Ref<Group> upgradePanel(PrizeWheel& wheel, Kind kind);
    Async<bool> watchVideo();
    Async<Goods::Outcome> pay(PrizeWheel& wheel);
    Async<Goods> credit(Kind kind, Prize prize);
    Kind after(Kind wanted) const;
    std::function<void()> choose(Wish chosen) {
        return [this, chosen] { wish.set(chosen); };
    }

    const Ref<Group> host;
    const Occasion occasion;
    Ref<Image> spinnerTabBase;
    Record spinRewards; // as the server has dealt them
    Later<Wish> wish;
};
