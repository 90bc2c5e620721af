// Everything known about the player. Screens read and change it here, and all others see the change:
//
//   if (city <= player().getUnLockedCities()) player().setActiveCity(city);
//
//   identity.h        who the player is, and who has invited them
//   profile.h         tokens, cash, power-ups, level, avatar, frame, flag, dauber, collections
//   records.h         statistics, daily reward, times of boosts, results of rounds, as the server sent them
//   days.h            clock, days and weeks, and who hears when they turn; games played
//   city_progress.h   open cities, their buildings, costs and rewards
//   boosts.h          which boosts work, VIP, power-up settings
//   offers.h          ads, offers, payers, prices
//   ration.h          how much may come that nobody has asked for
//   daily.h           tournament, power-up wheel, daily challenge, login bonus
//   quests.h          daily tasks and weekly chests
//   league.h          the weekly league
//   event_progress.h  the potion event and event items
//   puzzles.h         the puzzles
//   session.h         the screen's name, badges, introductions shown
//
// What never changes stands in rules/, where the server reads it too.
// Setters take a field as the server sent it; absent or of the wrong kind, it changes nothing. Getters give an empty
// optional, an empty text or a null record for what isn't known yet. Don't keep a reference across a co_await.
#pragma once
#include "game/state/boosts.h"
#include "game/state/city_progress.h"
#include "game/state/daily.h"
#include "game/state/days.h"
#include "game/state/dice_board.h"
#include "game/state/event_progress.h"
#include "game/state/identity.h"
#include "game/state/league.h"
#include "game/state/offers.h"
#include "game/state/profile.h"
#include "game/state/puzzles.h"
#include "game/state/quests.h"
#include "game/state/ration.h"
#include "game/state/records.h"
#include "game/state/session.h"

class SetGetClass : public Identity,
                    public Days,
                    public CityProgress,
                    public Profile,
                    public Records,
                    public Boosts,
                    public Offers,
                    public Ration,
                    public Daily,
                    public Quests,
                    public League,
                    public EventProgress,
                    public Puzzles,
                    public DiceBoard,
                    public Session {
public:
    explicit SetGetClass(const Outside& outside)
        : Identity(outside), Days(outside), CityProgress(outside), Profile(outside, *this, *this, *this), Records(outside),
          Boosts(outside, *this, *this), Offers(outside, *this, *this), Ration(outside, *this), Daily(outside, *this),
          Quests(outside, *this, *this, *this), League(outside, *this, *this), EventProgress(outside), Puzzles(outside),
          DiceBoard(outside), Session(outside), preferences(outside.preferences),
          calendar(outside.timers.every(1s, [this] { lookAtCalendar(); })) {}
    SetGetClass(const SetGetClass&) = delete;
    ~SetGetClass() { calendar.cancel(); }

    // Whose state this is from now on. Another progress than the device's last one finds nothing of it, but what it has left here
    // itself: accounts.cpp.
    void enterAccount(const std::string& uid, const Record& profile);

    // Is to be welcomed with the balances that an account begins with, and with its first day: an old account on a new phone has
    // had both.
    bool isNewcomer() {
        return !getCityTutorial("firstOpen") && getIsFirstDay() == firstDay && whole(getProfileData(), "experience") == 0;
    }

private:
    void changeAccount(const std::string& uid, const Record& began);
    void lookAtCalendar() {
        if (!isTodayCounted()) setNoOfGameDays();
        if (isServersDayOver() || isNewUTCDay() || isNewDay() || isNewWeek()) turned.tell();
    }
    Preferences& preferences;
    Timer calendar;
};

SetGetClass& player();
