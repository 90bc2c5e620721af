/*
 * Builds one of three popups on the same sheet, chosen by the mode, and logs that it was shown.
 * The buttons go through button(), which logs a tap, blocks the button for a second and then runs
 * the action it was given. Only the later button takes the popup down, through clear(); updating
 * leaves it standing, so that the player finds it again on return.
 */
#include "game/loading/key_store_popup.h"

#include "engine/engine.h"
#include "engine/phone.h"
#include "game/kit/dialog.h"
#include "game/kit/texture_manager.h"
#include "game/shell/firebase.h"
#include "game/state/player.h"

namespace {
const Art& sheet = art::maintenancePopup;
} // namespace

void KeyStorePopupClass::createPopup(Mode mode, std::function<void()> later) {
    // Kept in a field because the button handlers log it too, long after this method has returned.
    dayId = player().getNoOfGameDays();
    popup = Popup::open({.panel = sheet["base"], .veil = 0});
    const auto title = [&](std::string_view text) { dressDialog(*popup, text, mode == maintenance ? Mood::busy : Mood::wave); };
    const auto line = [&](std::string_view text, float y) {
        popup->view->text(text, {.y = y, .size = 50, .color = ink::brown, .width = 1080});
    };
    const auto update = [] { engine().phone->sharing->openStorePage(); };

    if (mode == mandatoryUpdate) {
        title("Please update the game!");
        line("The game has been upgraded._1", -95);
        line("The game has been upgraded._2", -15);
        line("The game has been upgraded._3", 65);
        button("greenupdatebutton_", "Update", 0, "upgrade_button", update);
        logEvent("mandatory_update_popup", {{"dayId", dayId}});
    } else if (mode == maintenance) {
        title("Under Maintenance");
        line("The game is under maintenance at the moment.", -25);
        button("greenokaybutton_", "Okay", 0, "mandatory_update_ok_button", [] { engine().quit(); });
        logEvent("undermaintenance_popup", {{"dayId", dayId}});
    } else {
        title("New update available!");
        line("A new version of the game is available.\n              Please update the game.", -25);
        button("greenupdatebutton_", "Update", -190, "upgrade_button", update);
        // The order matters: clear() drops the popup that holds this very button, so the waiting
        // caller is told first.
        button("later", "Later", 190, "update_later_button", [this, later = std::move(later)] {
            if (later) later();
            clear();
        });
        logEvent("update_app_popup", {{"dayId", dayId}});
    }
}

void KeyStorePopupClass::button(std::string_view frames, std::string caption, float x, std::string event,
                                std::function<void()> action) {
    // The handler needs the button, which exists only once newButton() has returned. So it
    // captures an empty shared holder, which the assignment fills before a tap can come.
    auto made = std::make_shared<Ref<NewButton>>();
    *made = newButton(*popup->view, {.up = sheet[std::string(frames) + "up"],
                                     .down = sheet[std::string(frames) + "down"],
                                     .x = x,
                                     .y = 205,
                                     .onRelease =
                                         [this, made, event = std::move(event), action = std::move(action)] {
                                             // Logged ahead of the action, which may quit the game
                                             // or close the popup.
                                             logEvent(event, {{"dayId", dayId}});
                                             (*made)->setEnabled(false);
                                             (*made)->scope().after(1s, [made] { (*made)->setEnabled(true); });
                                             action();
                                         },
                                     .txt = {.text = std::move(caption), .size = 52}});
}

void KeyStorePopupClass::clear() {
    popup = nullptr; // closes it
    sheet.release();
}
