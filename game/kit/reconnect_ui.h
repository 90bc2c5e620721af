// Tells the player that the connection or the round broke, or what the server can't do. The popups only inform and
// close: connecting again is the connection's work, and what follows is the caller's.
//
//   reconnectUI().create(true);           // "Connection Interrupted"
//   reconnectUI().reconnectEightCardUI(); // "You Missed the Game!"
//
// One of them shows at a time, above every screen; a new one takes the place of the last.
#pragma once
#include "game/kit/popup.h"

#include <functional>
#include <string>

class ReconnectUIClass {
public:
    // Not lost: the game came back from the background, "Are you still there?". A message takes the place of the usual words.
    void create(bool lost, const std::string& message = "", std::function<void()> onContinue = {});
    void disconnectionEightCardUI(std::function<void()> onYes = {}); // before leaving a round with eight cards
    void reconnectEightCardUI();                                     // such a round was lost
    void cantSave();                                                 // the disk is full or closed, here or at the server
    void cantEnter();                                                // the server can't open the account
    void entered();                                                  // now it can
    void cantSignIn();                                               // the server knows nobody who vouches for the player
    void cantBuy();                                                  // or no store
    void clear();
    bool isOpen() const { return !popup.expired(); }

private:
    std::shared_ptr<Popup> open(std::string_view panel, std::string_view title);
    std::shared_ptr<Popup> apologise(std::string_view reason);
    Task makeWay();
    void addContinue(const std::shared_ptr<Popup>& to, float y);
    std::weak_ptr<Popup> popup, shutOut; // owned by their buttons
};

ReconnectUIClass& reconnectUI();
