/*
 * Opens a popup with two ways to sign in and a button to close it. The popup's view owns the
 * `SignIn` through `data`. A success goes on to the loading scene; a failure takes the waiting
 * sign away and leaves the popup open for another try. `closed` is told only by the close button.
 */
#include "game/lobby/login_popup.h"

#include "game/kit/busy.h"
#include "game/kit/new_button.h"
#include "game/kit/popup.h"
#include "game/kit/texture_manager.h"
#include "game/loading/loading_scene.h"
#include "game/loading/sign_in/login_ui.h"
#include "game/shell/firebase.h"
#include "game/state/player.h"

namespace {
struct SignIn { // lives as long as the popup
    LoginUIClass login;
    std::unique_ptr<Busy> busy;
};
} // namespace

void openLoginPopUp(const Ref<Group>& host, std::function<void()> closed) {
    auto popup = Popup::open({.panel = art::mainmenu["login"], .veil = 0.5f, .parent = host});
    auto& view = *popup->view;
    auto signIn = std::make_shared<SignIn>();
    view.data = signIn;
    const auto offer = [&, host](const std::string& frame, float y, const char* event, void (LoginUIClass::*start)(LoginCallbacks)) {
        // `signIn` goes in as a plain pointer, because the view that holds the button also owns
        // the object.
        newButton(view, {.up = art::mainmenu[frame + "up"], .down = art::mainmenu[frame + "down"], .y = y,
                         .onRelease = [=, signIn = signIn.get()] {
                             logEvent(event, {{"dayId", player().getNoOfGameDays()}});
                             // Made before the login starts, so that a failure reported at once
                             // already finds it to take away.
                             signIn->busy = std::make_unique<Busy>(*host);
                             (signIn->login.*start)({.success = [] { openLoadingScene(true); },
                                                     .failure = [signIn] { signIn->busy = nullptr; }});
                         }});
    };
    offer("loginfb", 70, "button_facebookLogin", &LoginUIClass::fbLogin);
    offer("logingoogle", 180, "button_googleLogin", &LoginUIClass::gLogin);
    newButton(view, {.up = art::mainmenu["closeup"], .down = art::mainmenu["closedown"], .x = 550, .y = -180,
                     .onRelease = [popup, closed = std::move(closed)] {
                         popup->close();
                         if (closed) closed();
                     }});
}
