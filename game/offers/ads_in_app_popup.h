// The game's own popups around videos and purchases. Each has a file of its own.
#pragma once
#include "base/task.h"
#include "engine/display.h"

#include <functional>

// How an offer in the waiting room gives up the coming round.
struct LeavingTheRoom {
    std::function<void()> leave; // the player has taken it: the round starts without them; told once
    std::function<void()> gone;  // a video is about to cover everything: the screen underneath is no longer needed
};

class AdsInAppPopup {
public:
    // After every few rounds a player who has never paid may have three power-ups for a video. game_end_video.cpp
    static Task getAdsPowerupGameEnd(Ref<Group> host);
    static void getAdsTokenGameEndOld(); // counts the round, and offers nothing

    // The lobby's "Free Bonus": a power-up for each video. free_bonus.cpp
    static bool offersFreeBonus();
    static Task freeBonus(Ref<Group> host);

    // After an ad. A purchase may take longer than the offer is open: it goes on in the given scope. remove_ads.cpp
    static Task createRemoveAdsPopup(Scope& purchases);

    // In the waiting room: one kind of boost or power-up after the other, to buy or for a video. It has no way to say no; the
    // waiting room ends it. False at once when the player's level is too low for it, or enough has come. run_out_offer.cpp
    static Async<bool> createPopup(Ref<Group> host, LeavingTheRoom room);
    static bool hasUseForOne(); // of these kinds
};
