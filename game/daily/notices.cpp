/*
 * Shows two separate announcements, each a popup that lives in its coroutine and holds up the
 * caller until the player is done with it. The avatar notice waits for its button, the event
 * notice for the popup to be left.
 */
#include "game/daily/notices.h"

#include "game/daily/reward_popup.h"
#include "game/kit/fitted_text.h"
#include "game/shell/firebase.h"
#include "game/state/player.h"

Task avatarMigrationPopup(Ref<Group> host) {
    // Logged when the notice is about to show, not when it is confirmed.
    logEvent("avatarMigrationPopup", player().commonEventParams());
    RewardPopup popup(host, art::dailyPayout["newupdate"], "New Update!");
    popup.line("We have upgraded your old avatars to new ones.", -200);
    popup.line("You get to keep all the", -140);
    popup.addButton({.up = art::dailyPayout["awesome_btnup"],
                     .down = art::dailyPayout["awesome_btndown"],
                     .txt = {.text = "Awesome!", .outlineColor = ink::gold}});
    co_await popup.pressed;
}

Task halloweenEvent(Ref<Group> host) {
    constexpr float x = 300;
    Popup popup(
        {.panel = art::halloween_event["halloweenpopup"], .veil = 0.7f, .parent = host, .sheets = {art::halloween_event}});
    // Both lines of the title sit in one group, so that they tilt together.
    const auto title = popup.view->group({.x = x, .y = -90, .rotation = -8});
    fitted(*title, "Halloween", {.y = -50, .size = 110, .color = rgb(0xFFA91E), .maxWidth = 540, .outline = ink::line});
    fitted(*title, "EVENT", {.y = 50, .size = 80, .maxWidth = 540, .outline = ink::line});
    fitted(*popup.view, "VISIT THE VUZIV'E DEDOVUV AND BREW COOL REWARDS",
           {.x = x, .y = 100, .size = 40, .width = 560, .outline = ink::line});
    newButton(*popup.view, {.up = art::halloween_event["letsgoup"],
                            .down = art::halloween_event["letsgodown"],
                            .x = x,
                            .y = 270,
                            .onRelease = [&] { popup.close(); },
                            .txt = {.text = "LET'S GO!", .size = 56}});
    // The popup must outlive its button, which refers to it; this wait keeps the coroutine, and so
    // the popup, alive.
    co_await popup.left();
}
