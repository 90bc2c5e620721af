// On a player's first day power-ups are free: an infinity sign covers their number, and a strip below it counts the time down.
#pragma once
#include "base/task.h"
#include "game/state/days.h"
#include "game/top_bar/balance_counter.h"

class FirstDay {
public:
    FirstDay(const BalanceCounter& powerUps, bool covered); // the number shows until the player knows the game a little
    void cover(bool covered);

private:
    void startCountdown();
    void countDown();
    void end();
    Task shine(Ref<Image> light);
    BalanceCounter powerUps;
    Ref<Group> sign, strip;
    Ref<Text> timeLeft;
    Days::TimeLeft left{};
    Timer countdown;
    Scope scope;
};

// A strip behind a counter that comes out below it now and then.
Ref<Group> hiddenStrip(const BalanceCounter& counter, std::string_view frame);
Task peekOut(Ref<Group> strip, Millis first = 4000ms);
