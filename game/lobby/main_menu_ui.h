// The lobby: the cities, the bar with PLAY and the games of the day around it, and the list of cities.
#pragma once
#include "game/city/scroll.h"
#include "game/kit/new_button.h"
#include "game/lobby/play_loop.h"

#include <memory>

class MainMenuUI {
public:
    ~MainMenuUI() { clear(); }
    void createBackground(Group& scene);
    void createBottomArea();
    void clear();

    Ref<Group> mainMenuGroup, bottomGrp;
    Ref<NewButton> playBtn;
    std::shared_ptr<Scroll> scrollObj;

private:
    Scope scope;
};
