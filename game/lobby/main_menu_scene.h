// The scene between the rounds: a curtain of clouds, and behind it the lobby.
#pragma once
#include "engine/scenes.h"
#include "game/lobby/main_menu_ui.h"

class MainMenuScene : public Scene {
public:
    static constexpr const char* name = "mainMenuScene";
    ~MainMenuScene() override;
    void create(const std::any& parameters) override;
    void show() override;
    static bool isCalm();                         // the player looks at the lobby, and has nothing else in hand
    static Task dailyTournament(Ref<Group> host); // over the lobby that shows
    std::unique_ptr<MainMenuUI> mainMenuUI;

private:
    void build();
    std::shared_ptr<AnimationClass> cloudAnimationObj;
    Ref<Shape> placeholder;
    Scope scope;
};
