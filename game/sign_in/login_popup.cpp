/*
 * Puts up a popup with a Facebook and a Google button and waits in one coroutine until it is
 * closed. A press logs its event, covers the popup and hands the sign-in to the LoginUIClass kept
 * here, which reports back through callbacks. Success opens the loading scene; failure only lifts
 * the cover, so the player can press again or close.
 */
#include "game/sign_in/login_popup.h"

#include "game/kit/busy.h"
#include "game/kit/dialog.h"
#include "game/kit/new_button.h"
#include "game/kit/popup.h"
#include "game/kit/texture_manager.h"
#include "game/shell/config.h"
#include "game/shell/firebase.h"
#include "game/sign_in/login_ui.h"
#include "game/state/player.h"

Task loginPopUp(Ref<Group> host) {
    Popup popup({.panel = art::mainmenu["login"], .veil = 0.5f, .parent = host});
    addWexley(*popup.view, popup.panel, Mood::wave);
    popup.view->text("LOG IN TO SAVE",
                     {.y = -165, .size = 72, .maxWidth = 960, .outline = ink::line, .outlineColor = ink::violet});
    popup.view->text(
        "YOUR PROGRESS",
        {.y = -75, .size = 72, .color = rgb(0xFFE45C), .maxWidth = 960, .outline = ink::line, .outlineColor = ink::violet});
    LoginUIClass login;
    std::optional<Busy> busy;
    // One lambda serves both buttons: frame is a prefix, so "loginfb" finds "loginfbup" and
    // "loginfbdown", and start points to the LoginUIClass method to run. The inner handler copies
    // event and start, because they end with this call, and refers to the rest, which lives in the
    // coroutine.
    const auto offer = [&](const std::string& frame, const char* words, float y, const char* event,
                           void (LoginUIClass::*start)(LoginCallbacks)) {
        newButton(*popup.view, {.up = art::mainmenu[frame + "up"],
                                .down = art::mainmenu[frame + "down"],
                                .y = y,
                                .onRelease =
                                    [&, event, start] {
                                        logEvent(event, {{"dayId", player().getNoOfGameDays()}});
                                        busy.emplace(*popup.layer);
                                        (login.*start)({.success = [] { config.ui.loadingScene(true); },
                                                        .failure = popup.scope.guard([&busy] { busy.reset(); }),
                                                        .window = popup.view});
                                    },
                                .txt = {.text = words, .size = 36, .x = 33, .maxWidth = 330}});
    };
    offer("loginfb", "LOGIN WITH FACEBOOK", 70, "button_facebookLogin", &LoginUIClass::fbLogin);
    offer("logingoogle", "LOGIN WITH GOOGLE", 180, "button_googleLogin", &LoginUIClass::gLogin);
    newButton(*popup.view,
              {.up = art::mainmenu["closeup"], .down = art::mainmenu["closedown"], .x = 550, .y = -180, .onRelease = [&] {
                   popup.close();
               }});
    // The handlers refer to popup, login and busy, which are locals of this coroutine, so it has
    // to stay here until the popup is left.
    co_await popup.left();
}
