// A returning guest may sign in before the game goes on: buttons in the lower part of the loading picture.
#pragma once
#include "game/kit/new_button.h"
#include "game/sign_in/login_ui.h"

class LoginChoice {
public:
    LoginChoice(Group& view, Ref<> mascot, std::function<void()> onGuest);
    void explain(std::string_view why); // over the buttons

private:
    using Login = void (LoginUIClass::*)(LoginCallbacks);
    struct Account {
        const char *frame, *words;
        float size;
        Login login;
    };
    void button(const Account& account, float x);
    void signIn(Login login);

    Ref<Group> view;
    Ref<> wexley;
    std::vector<Ref<NewButton>> buttons;
    std::unique_ptr<LoginUIClass> loginUI;
    std::unique_ptr<Busy> busy;
    Ref<Shape> veil;
};
