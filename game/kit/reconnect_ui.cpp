/*
 * Shows the messages about a lost connection, a missed game or something refused, one popup at a
 * time. Each goes through open(), which clears the former one, dresses the new one and starts a
 * story that removes it when the player opens something else. The class holds its popup weakly:
 * the callbacks of the buttons own it, and it lives until closing removes them. clear() closes
 * what shows and also releases the picture sheet.
 */
#include "game/kit/reconnect_ui.h"

#include "engine/finger.h"
#include "game/kit/dialog.h"
#include "game/kit/new_button.h"
#include "game/kit/support_mail.h"
#include "game/kit/texture_manager.h"
#include "game/shell/firebase.h"
#include "game/shell/translations.h"

namespace {

void lines(Popup& popup, std::initializer_list<std::string_view> texts) {
    float y = -95;
    // Three texts stand at y -95, -29 and 37.
    for (const auto text : texts) {
        popup.view->text(text, {.y = y, .size = 50, .color = ink::brown, .maxWidth = 960});
        y += 66;
    }
}
} // namespace

ReconnectUIClass& reconnectUI() {
    // Callbacks may keep a pointer to this object, as it lasts until the program ends.
    static ReconnectUIClass shared;
    return shared;
}

std::shared_ptr<Popup> ReconnectUIClass::open(std::string_view panel, std::string_view title) {
    // Has to come before the panel is taken: clear() releases the sheet that the new popup draws
    // from.
    clear();
    auto next = Popup::open({.panel = art::reconnect[panel], .veil = 0}); // the screen around it stays live
    dressDialog(*next, title, Mood::worried);
    // The story runs in the popup's scope, so it ends with the popup and can't clear a later one.
    next->scope.start(makeWay());
    popup = next;
    return next;
}

// Who opens something beside it has read it, and wants to see what he has opened.
Task ReconnectUIClass::makeWay() {
    int windows, lifts;
    // Both counts are read anew for each frame, so a new window and a lifted finger must fall into
    // the same frame. A window that opens by itself, or a tap that opens none, leaves the popup
    // up.
    do {
        windows = windowsSoFar(), lifts = fingerLifts();
        co_await nextFrame();
    } while (windows == windowsSoFar() || lifts == fingerLifts());
    // This closes the popup whose scope runs this story, so it has to be the last step.
    clear();
}

void ReconnectUIClass::addContinue(const std::shared_ptr<Popup>& to, float y) {
    newButton(*to->view, {.up = art::reconnect["continueup"],
                          .down = art::reconnect["continuedown"],
                          .y = y,
                          .onRelease = [this, to] { clear(); },
                          .txt = {.text = "Continue", .size = 54}});
}

void ReconnectUIClass::create(bool lost, const std::string& message, std::function<void()> onContinue) {
    logEvent("reconnect_popup");
    const auto next = open("reconnectpopup", lost ? "Connection Interrupted" : "Are you still there?");
    const char* usual = lost ? "You have lost connection to the game." : "Takin a break?";
    next->view->text(message.empty() ? usual : message, {.y = -35, .size = 50, .color = ink::brown, .width = 800});
    newButton(*next->view, {.up = art::reconnect["contactdown"],
                            .down = art::reconnect["contactup"],
                            .x = -210,
                            .y = 160,
                            .onRelease =
                                [] {
                                    logEvent("reconnect_Support_button");
                                    openSupportMail(withGameName("{game} support"), supportReport());
                                },
                            .txt = {.text = "Contact Support", .size = 48}});
    newButton(*next->view, {.up = art::reconnect["continueup"],
                            .down = art::reconnect["continuedown"],
                            .x = 210,
                            .y = 160,
                            .onRelease =
                                [this, next, onContinue = std::move(onContinue)] {
                                    logEvent("reconnect_continue_button");
                                    // Closed before onContinue runs, so that a message opened from
                                    // there isn't cleared away.
                                    clear();
                                    if (onContinue) onContinue();
                                },
                            .txt = {.text = "Continue", .size = 54}});
}

void ReconnectUIClass::disconnectionEightCardUI(std::function<void()> onYes) {
    const auto next = open("cautionpopup", "CAUTION!");
    lines(*next, {"If you leave the game, you will miss the Premium", "8 cards Round and Rewards",
                  "Do you still want to go ahead and return to lobby?"});
    newButton(*next->view, {.up = art::reconnect["noup"],
                            .down = art::reconnect["nodown"],
                            .x = -190,
                            .y = 180,
                            .onRelease = [this, next] { clear(); },
                            .txt = {.text = "NO", .size = 54}});
    newButton(*next->view, {.up = art::reconnect["yesup"],
                            .down = art::reconnect["yesdown"],
                            .x = 190,
                            .y = 180,
                            .onRelease =
                                [this, next, onYes = std::move(onYes)] {
                                    // Runs with the question still open; a message shown from here
                                    // closes it through open().
                                    if (onYes) onYes();
                                    if (next->isOpen()) clear(); // else another one shows by now
                                },
                            .txt = {.text = "YES", .size = 54}});
}

void ReconnectUIClass::reconnectEightCardUI() {
    const auto next = open("cautionpopup", "You Missed the Game!");
    lines(*next, {"Looks like you had trouble while playing the game.", "Don't worry, your next 8 card Game will be on us and",
                  "FREE TO PLAY. Hope you have fun !"});
    addContinue(next, 180);
}

std::shared_ptr<Popup> ReconnectUIClass::apologise(std::string_view reason) {
    const auto next = open("reconnectpopup", "Something went wrong");
    next->view->text(reason, {.y = -35, .size = 50, .color = ink::brown, .width = 800});
    addContinue(next, 160);
    return next;
}

void ReconnectUIClass::cantSave() {
    // Keeps quiet while a message is open, where its siblings would replace it.
    if (!isOpen()) apologise("The game can't save its data: the disk is full or write-protected.");
}

// The popup is remembered so that entered() can take back this message and leave others alone.
void ReconnectUIClass::cantEnter() { shutOut = apologise("Your account can't be opened right now. Please try again later."); }

void ReconnectUIClass::cantSignIn() { apologise("You can't sign in this way on this server."); }
void ReconnectUIClass::cantBuy() { apologise("Purchases aren't possible on this server."); }

void ReconnectUIClass::entered() {
    // Once open() has replaced the refusal, its last owner goes and shutOut expires, so a newer
    // message stays.
    if (!shutOut.expired()) clear();
}

void ReconnectUIClass::clear() {
    // The lock keeps the popup alive while close() removes the buttons that own it.
    if (const auto shown = popup.lock()) shown->close();
    popup.reset();
    art::reconnect.release();
}
