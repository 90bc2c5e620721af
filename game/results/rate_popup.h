// Asks how the player likes the game. A happy one is led to the game's page in the store, an unhappy one to a mail.
#pragma once
#include "base/record.h"
#include "game/kit/new_button.h"
#include "game/kit/popup.h"
#include "game/shell/firebase.h"

class RatePopUpClass {
public:
    Later<> createRateUsPopup(const Ref<Group>& host); // told when the player has left it; at once for one who has rated already

private:
    void createEnjoying();
    void createRateUs();
    void createReporting();

    struct Choice {
        std::string_view up, down;
        Point at;
        Caption label;
        const char* event;
        std::function<void()> act;
    };
    void choice(Choice choice); // works once
    void later(std::string_view up, std::string_view down, const char* label, Point at, const char* event, bool forGood = false);
    void turnPage();
    void log(const char* event) const { logEvent(event, parameters); }

    std::shared_ptr<Popup> popup;
    Ref<Group> page;
    Record parameters;
};
