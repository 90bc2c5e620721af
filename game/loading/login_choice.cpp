/*
 * Puts the sign-in buttons, the guest button and a note over the lower part of the loading
 * picture. A tap on an account carries a pointer to its login method into signIn(), which locks
 * the buttons and waits for one of two callbacks: success opens the loading scene anew, failure
 * unlocks them for another try. The guest button goes straight to the caller's handler.
 */
#include "game/loading/login_choice.h"

#include "game/kit/by_language.h"
#include "game/kit/shine.h"
#include "game/kit/texture_manager.h"
#include "game/kit/veil.h"
#include "game/loading/loading_scene.h"
#include "game/shell/config.h"

namespace {
// Taken off the screen's height, so a larger value stands higher. At a height of 1080 the accounts
// are at y 818, the guest button at 942, the note at 1025 and the explanation at 655.
constexpr float row = 262, guestRow = 138, noteRow = 55, whyRow = 425; // above the bottom edge
} // namespace

LoginChoice::LoginChoice(Group& parent, Ref<> mascot, std::function<void()> onGuest)
    : view(parent.group()), wexley(std::move(mascot)) {
    fadeIn(view);
    const auto& area = screen();
    const float middle = area.width / 2;
    // The last number scales the usual text size of 40 in button(): Italian with 1.2 gets 48, Thai
    // with 0.9 gets 36.
    const Account facebook{"loginfb", "LOGIN WITH FACEBOOK",
                           byLanguage({{"th", 0.9f}, {"it", 1.2f}, {"ru", 1.3f}, {"de", 0.95f}, {"fr", 1.2f}}),
                           &LoginUIClass::fbLogin};
    const Account google{"logingoogle", "LOGIN WITH GOOGLE",
                         byLanguage({{"th", 0.9f}, {"it", 1.2f}, {"ru", 1.2f}, {"de", 0.95f}, {"fr", 1.2f}}),
                         &LoginUIClass::gLogin};
    const Account apple{"loginapple", "Sign in with Apple",
                        byLanguage({{"th", 0.9f}, {"it", 1.2f}, {"es", 1.2f}, {"es_latin", 1.2f}}), &LoginUIClass::aLogin};
    // Three buttons stand 600 apart, two stand 680 apart, in both cases evenly around the middle.
    if (config.isIOS()) {
        button(facebook, middle - 600);
        button(google, middle);
        button(apple, middle + 600);
    } else {
        button(facebook, middle - 340);
        button(google, middle + 340);
    }
    newButton(*view, {.up = art::loading["continueasguestup"],
                      .down = art::loading["continueasguestdown"],
                      .x = middle,
                      .y = area.height - guestRow,
                      .onRelease = std::move(onGuest),
                      .txt = {.text = "Continue as guest", .size = 44},
                      .sound = "ingame_daub"});
    view->text("(Your progress will not be saved)", {.x = middle, .y = area.height - noteRow, .size = 34});
}

void LoginChoice::explain(std::string_view why) {
    const auto note = view->group({.x = screen().width / 2, .y = screen().height - whyRow});
    // The plate is made before the text so that it lies beneath, and gets its width only when the
    // text has been measured: 45 free on either side, at most 1390 in all.
    const auto plate = note->rect({.height = 84, .color = rgb(0xFFF3D6), .corner = 30, .stroke = 5, .strokeColor = ink::brown});
    plate->width = note->text(why, {.size = 46, .color = ink::brown, .maxWidth = 1300})->width + 90;
}

void LoginChoice::button(const Account& account, float x) {
    const float y = screen().height - row;
    const std::string frame = account.frame;
    const Point size = art::loading.size(frame + "up");
    // The handler copies the login pointer, because the account is a local of the constructor and
    // gone by the time of a tap. The list is what signIn() locks and unlocks.
    buttons.push_back(newButton(
        *view, {.up = art::loading[frame + "up"],
                .down = art::loading[frame + "down"],
                .x = x,
                .y = y,
                .onRelease = [this, login = account.login] { signIn(login); },
                .txt = {.text = account.words, .size = 40 * account.size, .x = size.x * 0.1f, .maxWidth = size.x * 0.68f}}));
    // The tag is 190 wide and centred 105 from the button's right edge, so before its slight turn
    // it ends 10 inside.
    const auto tag = view->group({.x = x + size.x / 2 - 105, .y = y - size.y / 2 - 4, .rotation = 4}); // hangs on the button
    tag->rect({.width = 190, .height = 54, .color = rgb(0xFFE958), .corner = 27, .stroke = 4, .strokeColor = ink::gold});
    tag->image(art::loading["loginbonusicon"], {.x = -72, .y = -12, .scale = 0.9f});
    tag->text("Bonus", {.x = 26, .size = 32, .color = ink::brown, .maxWidth = 116});
}

void LoginChoice::signIn(Login login) {
    const auto enable = [this](bool on) {
        for (auto& button : buttons) button->setEnabled(on);
    };
    // Veil, busy sign and locked buttons are all taken back on failure. Success leaves them, since
    // the whole scene is replaced.
    veil = darken(*view, 0.5f);
    busy = std::make_unique<Busy>(*view);
    enable(false);
    // Held in a field because the callbacks come after this method has returned.
    loginUI = std::make_unique<LoginUIClass>();
    (loginUI.get()->*login)({.success = [] { openLoadingScene(true); },
                             .failure =
                                 [this, enable] {
                                     busy = nullptr;
                                     lighten(veil);
                                     enable(true);
                                 },
                             .window = wexley}); // he stands at the dialogs that follow
}
