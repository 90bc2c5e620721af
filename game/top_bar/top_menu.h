// The bar across the top of the screen that all screens share: the player's picture, level and league, three balances, four
// boosts, and MENU with the side menu behind it.
//
//   co_await topMenu().rewardCollection(goods.gain);   // counts up before the player's eyes; with flying icons: reward_flight.h
//
// Balances, level and looks follow the player's state by themselves.
// The lobby builds it at every visit. In between nothing shows, and all operations are harmless.
#pragma once
#include "base/task.h"
#include "game/shell/config.h"
#include "game/top_bar/balance_counter.h"

#include <memory>
#include <string>
#include <vector>

struct CountUpOptions {
    Ref<Group> parent = {}; // a popup that it belongs to; none: above everything
    Ref<> beside = {};      // a window that covers the counters: until it closes, the count-up stands to the left of them
    bool tellCash = true;   // the amount stands under the cash
};

// What the lobby brings along.
struct TopArea {
    Ref<Group> group;                                  // that the bar stands in, and all that it opens
    std::function<void()> openProfileCallback = {};    // something is about to open: close the list of cities
    std::function<void()> eventCallback = {};          // look at the badges of events and tasks again
    std::function<void()> callClear = {};              // leave the lobby and load everything anew
    std::function<void()> updateMainMenuCallback = {}; // the shop has closed: decide about the free bonus again
    std::function<void()> newLooksCallback = {};       // there are some: introduce them as soon as the player looks
};

class TopMenu {
public:
    TopMenu();
    ~TopMenu();

    // ---- for every screen
    void updateData(); // looks at league, VIP and new looks again
    BalanceCounter& counter(Balance balance);
    Point boostPlace(std::string_view boost = "") const; // of a light, such as "double_xp", or of the whole panel
    void hideBoostLight(std::string_view boost);         // until the panel looks at the times again
    void flashBoostLight(std::string_view boost);        // once; windows cover it as they cover the bar
    // Just granted: the whole panel flashes too, unless a window covers it.
    void celebrateBoost(std::string_view boost, Ref<Group> window = {});

    // Counts up, or down, over the counters, also while they are hidden or slid away; a newer one replaces it. The gain is the
    // count-up's from now on. All count-ups are told when they have gone, for whatever reason.
    Later<> rewardCollection(const Gain& gain, CountUpOptions how = {});
    // At the cash counter, why a purchase was refused.
    Later<> refusePurchase(std::string_view why, Ref<Group> parent = {});
    void closeRewardCollection(); // at once

    // Opens the shop on a tab: "token", "cash", "power", "boost" or a boost's name. When it closes the opener is told; without
    // an opener who listens, an offer may follow.
    void openParticularShop(const std::string& tab, std::function<void()> closed = {});
    void closeShop();    // a round is about to start
    void closeProfile(); // a round or its results would cover it
    bool showsProfile() const;

    // ---- its place among the screens
    bool isBuilt() const;
    void toFront();
    void placeBefore(const Ref<>& sibling); // just under it; its windows stay where they are
    void setVisible(bool visible);          // all but MENU, which stays above card selection and rounds
    bool isVisible() const;
    void slide(bool away);                                 // with MENU, up and back: build mode needs the room
    void closeSlide();                                     // the side menu goes at once
    void setReturnListener(std::function<void()> handler); // the way back to the cities that the side menu offers
    void coverPowerUps(bool covered);                      // on the first day an infinity sign stands over their number

    // ---- the cash counter of build mode
    BalanceCounter& cashPurchaseCityBuild(Group& buildMode);
    BalanceCounter& cityCash(); // shows nothing while there is none
    void removeCashCityBuildIcon();
    Later<> updateCashRewardsCity(const Gain& gain); // counts its cash up there

    // ---- for those who change more than balances
    void updateEventCallback(); // event items were granted
    void cbBtnVIPandMainMenu(); // the player has become a VIP

    // ---- for the lobby
    void createTopArea(TopArea area);
    bool introduceLooks();                     // false in build mode, where there is no picture to point at
    void onVip(std::function<void()> handler); // one at a time, also beyond clear()
    void clear();

private:
    std::function<void()> shopDoor(const std::string& tab);
    Task visitShop(std::string tab, bool mayOffer);
    Task openWindow(Task window);
    void openSideMenu();
    void openProfile();
    Task visitProfile();
    Task changeLanguage();
    void returnToCities();

    struct Bar;
    std::unique_ptr<Bar> bar;
    Ref<Group> rewardAnimGrp; // the count-up that shows
    std::function<void()> vipHandler, returnListener;
};

inline TopMenu& topMenu() { return *config.classes.topMenu; }
