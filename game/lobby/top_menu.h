// The bar across the top of the screen that all screens share: the player's picture, level and league, three balances, four
// boosts, and MENU with the side menu behind it.
//
//   auto& bar = *config.classes.topMenu;
//   player().addCreadits(won);
//   bar.updateData();                                         // it never looks by itself
//   move(coin, {.x = bar.counter(Balance::tokens).place().x}); // where rewards fly to
//   co_await bar.rewardCollection({{Balance::tokens, won}});  // counts up before the player's eyes
//
// The lobby builds it at every visit. In between nothing shows, and all operations are harmless.
#pragma once
#include "engine/task.h"
#include "game/lobby/balance_counter.h"

#include <memory>
#include <string>
#include <vector>

struct Reward {
    Balance balance = Balance::none;
    int64_t amount = 0; // below 0: spent
};

struct CountUpOptions {
    Ref<Group> parent = {}; // a popup that it belongs to; none: above everything
    bool shiftLeft = false; // beside the counters, for screens that cover them
};

// What the lobby brings along.
struct TopArea {
    Ref<Group> group;                                  // that the bar stands in, and all that it opens
    std::function<void()> openProfileCallback = {};    // something is about to open: close the list of cities
    std::function<void()> eventCallback = {};          // look at the badges of events and tasks again
    std::function<void()> callClear = {};              // leave the lobby and load everything anew
    std::function<void()> updateMainMenuCallback = {}; // the shop has closed: decide about the free bonus again
    Ref<Group> dailySpinGrp = {};                      // hidden while the bar introduces something
};

class TopMenu {
public:
    TopMenu();
    ~TopMenu();

    // ---- for every screen
    void updateData(); // shows what the player's state holds; to be called after every change of balances, level or looks
    BalanceCounter& counter(Balance balance);
    Point boostPlace(std::string_view boost = "") const; // of a light, such as "double_xp", or of the whole panel

    // Counts up, or down, over the counters; changes no balance. Told when it has closed by itself; a newer one replaces it.
    Later<> rewardCollection(std::vector<Reward> rewards, CountUpOptions how = {});
    Later<> outOfCash(Ref<Group> parent = {}); // a purchase was refused: says so at the cash counter
    void closeRewardCollection();              // at once, and nobody is told

    // Opens the shop on a tab: "token", "cash", "power", "boost" or a boost's name. Nothing happens while there is none.
    void openParticularShop(const std::string& tab, std::function<void()> closed = {});
    void loginPopUp(std::function<void()> closed = {}); // a guest may save the progress

    // ---- its place among the screens
    bool isBuilt() const;
    void toFront();
    void setVisible(bool visible); // all but MENU, which stays above card selection and rounds
    bool isVisible() const;
    void slide(bool away); // with MENU, up and back: build mode needs the room
    void closeSlide();     // the side menu goes at once
    void setReturnListener(std::function<void()> handler); // the way back to the cities that the side menu offers
    void coverPowerUps(bool covered); // on the first day an infinity sign stands over their number

    // ---- the cash counter of build mode
    BalanceCounter& cashPurchaseCityBuild(Group& buildMode);
    BalanceCounter& cityCash(); // shows nothing while there is none
    void removeCashCityBuildIcon();
    void updateCityBuildingCashText();
    Later<> updateCashRewardsCity(int64_t amount); // stores the cash and counts it up

    // ---- for those who change more than balances
    void updateEventCallback(); // event items were granted
    void activeBoosterTime();   // a boost was granted
    void cbBtnVIPandMainMenu(); // the player has become a VIP
    void onResume();

    // ---- for the lobby
    void createTopArea(TopArea area);
    void onVip(std::function<void()> handler); // one at a time, also beyond clear()
    void clear();

    // What lobby, bar and menu open. Its room puts it in; what is missing isn't offered to the player.
    struct Windows {
        std::function<void(const std::string& tab, std::function<void()> closed)> shop;
        std::function<void()> hideShop;   // a round is about to start
        std::function<void()> boostTimes; // the open boost tab counts anew
        std::function<void(std::function<void()> closed)> profile, dailyTournament;
        std::function<void()> quests, eventGame, puzzles; // daily tasks; the event; the pictures
    };
    Windows windows;

private:
    std::function<void()> shopDoor(const std::string& tab);
    void openWindow(const std::function<void(std::function<void()> closed)>& window);
    void openSideMenu();
    void openProfile();
    void returnToCities();

    struct Bar;
    std::unique_ptr<Bar> bar;
    Ref<Group> rewardAnimGrp; // the count-up that shows
    std::function<void()> vipHandler, returnListener;
};
