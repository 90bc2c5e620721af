/*
 * Gives the tabs their shared group, title and event logging, and the popups their close button.
 */
#include "game/profile/tab.h"

#include "game/kit/audio_manager.h"
#include "game/kit/new_button.h"
#include "game/shell/firebase.h"
#include "game/state/player.h"

Tab::Tab(Popup& window, std::string_view ribbon, std::string_view title)
    : view(window.view->group({.x = 130})), layer(window.layer) {
    // The tab's group is shifted by 130, so the title goes back by the same amount to stand at 0.
    addTitle(*view->group({.x = -view->x}), ribbon, title); // in the middle of the window
}

void addTitle(Group& view, std::string_view ribbon, std::string_view title) {
    const auto band = view.image(art::profile[ribbon], {.y = -470});
    view.text(title,
              {.y = band->y - 15, .size = 60, .maxWidth = band->width - 200, .outline = ink::line, .outlineColor = ink::red});
}

// The picker's covers the window's.
void addCloseButton(Popup& popup, std::function<void()> onRelease) {
    // Measured on the window's sheet whichever popup is passed, so the button stands 50 in from
    // its right edge and 36 below its top.
    const Point window = art::profile.size("profilebase");
    newButton(*popup.view, {.up = art::profile["closeup"],
                            .down = art::profile["closedown"],
                            .x = window.x / 2 - 50,
                            .y = 36 - window.y / 2,
                            .onRelease = std::move(onRelease),
                            .sound = sounds::INGAME_DAUB});
}

void logProfileEvent(const std::string& name, const Record& more) {
    Record parameters = player().commonEventParams();
    // Where both have a key, the value from more replaces the common one.
    parameters.update(more);
    logEvent(name, parameters);
}
