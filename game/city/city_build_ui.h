// Build mode of one city. The player raises its five buildings with cash and the city's collection items; each pays a reward and
// lights a star, and all five together a treasure.
//
// What the page shows follows the player's state by itself, so an answer that comes late shows too. Only while a building rises
// or the treasure opens does the page hold back, and tell the news in its own time.
#pragma once
#include "game/city/city_build_hint.h"
#include "game/city/requirement_popup.h"
#include "game/connection/goods.h"
#include "game/kit/pulse.h"
#include "game/top_bar/reward_update_ui.h"
#include "rules/cities.h"

// The lobby makes way, or comes back. A plain return is one that neither a card selection nor a treasure follows.
using CityBuildCallback = std::function<void(bool open, bool plainReturn)>;

class CityBuildUI {
public:
    // The page's coordinates are the screen's while it shows. What has to cover the lobby's bars stands in the lobby.
    CityBuildUI(Group& page, int city, Ref<Group> lobby, CityBuildCallback cityBuildCallback);
    ~CityBuildUI();

    // As if Build were pressed. The callback runs when the player leaves; at once, where there is nothing to open.
    void cityBuildMainListner(std::function<void()> cardSelectionCallback = {});
    void enableAndDisableUI(bool greyed);
    void locNunLocCityBuildUI(bool locked);

private:
    struct Site { // of a building that doesn't stand yet
        Point place;
        Ref<Image> overlay;                        // dark, over the finished building of the city's picture
        Ref<Shape> build;                          // where it is touched
        std::shared_ptr<AnimationClass> animation; // its icon, while build mode is open
        std::string clip;                          // that the icon plays
    };
    Site& site(int building) { return sites.at(building - 1); }

    // ---- the page and its panel: city_build_ui.cpp
    void createBlackBuildings();
    void createStarsUI();
    void createBuildModeUI();
    void followState();
    void refresh();
    void refreshSite(int building);
    void refreshPanel();
    bool pressWasShort() const;
    void hint(BuildHint which, std::function<void()> followUp = {});
    void hintNextStep();
    void block();

    // ---- in and out
    Task openBuildMode();
    Task makeWay();
    void backToCities();
    Task returnToCitiesListener();
    Task explain();

    // ---- a building: construction.cpp
    void touchBuilding(int building);
    void checkHint(const BuildingCost& cost);
    void offerWhatLacks(const BuildingCost& cost);
    void removebuildBtnAndReward();
    Task build(int building);
    Task buildCityListener(int building);
    Task buildingRewardAnimation(Point from, Goods goods);
    void collect(Balance kind, int64_t amount, const Gain& gain, Ref<Image> picture);
    void lightStar();
    void praise();

    // ---- the treasure: claim.cpp
    void claimBtnUI();
    void pulseClaimAfter(Millis delay);
    Task claim();
    Task cityCompleteAnimation();
    Task updateTopMenuUI(Gain gain);

    const int cityNumber, treasureSize;
    const Ref<Group> lobby;
    const CityBuildCallback cityBuildCallback;
    std::function<void()> cardSelectionCallback;

    BuildState cityBuildingData; // as far as the page has told it
    bool open = false, greyed = false, locked = false;
    bool returnToMM = true;
    bool adsFlag = true; // what the player lacks may still be offered in this visit
    Millis pressedAt{0};

    Ref<Group> cityBuildGroup;
    Ref<Shape> cityImg;   // takes the touches beside the buildings while build mode is open
    Ref<Shape> buildBack; // takes all touches while something is being told
    std::array<Site, rules::buildingCount> sites;
    std::array<Ref<Image>, rules::buildingCount> starsArr;
    Ref<Group> buildModeGroup, counter, rewardsBase, buildModeImg, buildBtnGlow, cityCompleteImg;
    Ref<Image> hammerBackImg;
    Ref<Text> hammerCountTxt;
    Ref<NewButton> buildModeBtn, disBuildModeBtn, claimBtn, disClaimBtn, returnToCityBtn, buildInfoBtn;
    RequirementPopup popup;
    Pulse firstTrans, returnTrans; // on what to press next, and on the way to what is lacking
    Timer claimPulse;
    RewardUpdateUI countUps;
    Scope scope;
};
