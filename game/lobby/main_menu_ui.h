// The lobby: the cities, the bar with PLAY and the games of the day around it, and the list of cities. Card selection and
// rounds open over it; meanwhile its parts are hidden.
//
// The scene makes one for each visit, and builds it behind the clouds in the order of the operations below.
#pragma once
#include "game/city/scroll.h"
#include "game/daily/collect_reward_dt.h"
#include "game/kit/animation_class.h"
#include "game/lobby/city_list.h"
#include "game/lobby/feature_icons.h"
#include "game/lobby/play_flow.h"
#include "game/sign_in/login_ui.h"

#include <memory>

class MainMenuUI {
public:
    MainMenuUI() = default;
    ~MainMenuUI() { clear(); }
    MainMenuUI(const MainMenuUI&) = delete;

    void createBackground(Group& scene, std::shared_ptr<AnimationClass> clouds);
    void createBottomArea(); // ends with the parting of the clouds
    void createTopArea();

    // ---- for card selection, rounds and the daily tournament, which cover the lobby
    void visibleBottomBtn(bool shown);
    void coverForCards();
    void enableRollBtn(bool on); // the dice board may be played while the cards wait
    void hideLobbyForRound();
    void restoreLobby(); // with the hint or introduction that is due
    void showLobby();    // without

    // PLAY is on the screen, and no window, hint or veil of these lies over it, but for the exception.
    bool isInPlainView(Group& among, const Ref<>& except = {}) const;
    bool isCalm() const; // nothing asks for the player's attention but a hint, which waits under whatever comes
    void closeCityList();
    void onResume();            // the game was in the background: the timers, as the server has them
    void cbBtnVIPandMainMenu(); // the player has become a VIP
    void callClear();           // load everything anew
    void clear();

    Ref<Group> mainMenuGroup;
    std::shared_ptr<Scroll> scrollObj;
    Ref<NewButton> playBtn;
    PlayFlow play{*this};

private:
    void introduceIfCalm();
    Task tellGoodNews();
    void loginArea();
    bool mayLogIn() const;
    void arrangeIcons();
    void citiesArea();
    void mainCityListener(int city);
    Task changeCity(int city);
    Task arrive();
    Task meetWexley();
    void lookAround();
    bool mayCollect() const { return collectDTRwdObj && isCalm(); }
    Task collectNews();
    void mainMenuDiffAreaTrans(bool hide, bool plainReturn);
    void updateCollection();
    void notifIcon();
    void listenToResume();
    void checkTutorail();

    std::shared_ptr<AnimationClass> cloudAnimationObj;
    Ref<Group> bottomGrp, rightSideGrp; // the bar, and the list of cities: they make way for build mode
    std::unique_ptr<CityList> cityList;
    NewsBadge cityNotifGroup;
    std::unique_ptr<FeatureIcons> icons;
    Ref<Group> partingLines;
    std::optional<CollectRewardDT> collectDTRwdObj;
    BarIcon loginIcon;
    LoginUIClass loginUI;
    bool cityTabFlag = true;
    bool tournamentWaits = false, challengeWaits = false, looksWait = false; // for a calm moment: they are introduced once
    Scope scope;
};
