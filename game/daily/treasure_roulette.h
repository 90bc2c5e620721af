// A chest is opened, and a strip of cards rolls until it stops at the prize. Its prizes belong to nothing that the game keeps
// yet, so no screen opens it; whoever does brings the place where they go.
#pragma once
#include "base/record.h"
#include "engine/widgets.h"
#include "game/kit/animation.h"
#include "game/kit/popup.h"

enum class TreasureKind { addfree, avatar, coins, drawtool, life, titles };

class TreasureKeeper {
public:
    virtual ~TreasureKeeper() = default;
    virtual void increaseTreasureOpenedCount() = 0; // of those that weren't bought
    virtual void setRewards(const Record& rewards) = 0;
    virtual void setCoinsCount(int balance) = 0;
    virtual void setOwned(TreasureKind kind, const Record& all) = 0; // avatars, tools or titles, with one that is new
    virtual void profileNewCount() = 0;                              // the profile has one more new item to look at
    virtual void setRemoveAdd() = 0;                                 // a week without ads
    virtual void showAddedCoins(int amount) = 0;                     // once the roulette has closed
    virtual void tell(std::string_view message) = 0;                 // in a dialog

    virtual bool isColourPack(const Record& tool) const = 0;
    virtual Frame picture(TreasureKind kind, const Record& id) const = 0; // of an avatar, a tool or a title
    virtual std::string getTitleText(const Record& id) const = 0;
};

struct TreasureOptions {
    bool isPurchase = false, isReward = false, usePurchasedTres = false;
    Point at = {}; // of the chest, from the middle of the screen
    float scale = 1.5f;
    std::function<void()> showBanner = {}; // told first when the roulette closes
};

class TreasureRoulette : Popup {
public:
    // Without an answer that it understands it closes again.
    static Task show(Ref<Group> host, std::shared_ptr<TreasureKeeper> keeper, TreasureOptions options = {});

private:
    TreasureRoulette(const Ref<Group>& host, std::shared_ptr<TreasureKeeper> keeper, const TreasureOptions& options);
    Async<Record> openTreasure();
    Task scroll(std::string_view card);
    Task popupAnim(TreasureKind kind, std::string_view card, Record gift);

    std::shared_ptr<TreasureKeeper> keeper;
    const TreasureOptions options;
    std::shared_ptr<Animation> chest;
};
