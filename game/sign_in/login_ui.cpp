/*
 * Runs a sign-in from the button to the account in force. start opens a fresh Scope and runs flow
 * in it; flow has the AuthHandler check the account, lets settle bring it into force, with a
 * dialog for a name or for the choice of progress where one is needed, and then tells the
 * listeners. These are the caller's callbacks and those of the screen, which createLoginUI keeps
 * in hosts. The bonus popup, the dialogs and the busy cover hang in tempGroup, which removeLoginUI
 * takes away and the next start or loginBonusPopup makes anew.
 */
#include "game/sign_in/login_ui.h"

#include "engine/engine.h"
#include "game/kit/by_language.h"
#include "game/kit/dialog.h"
#include "game/kit/new_button.h"
#include "game/kit/texture_manager.h"
#include "game/kit/veil.h"
#include "game/shell/config.h"
#include "game/shell/firebase.h"
#include "game/sign_in/progress_dialog.h"
#include "game/sign_in/username_dialog.h"
#include "game/state/player.h"

namespace {
struct Words {
    std::string_view frame, button, event, loginType;
};
// Whatever is neither Google nor Facebook gets the words for Apple. The table is static, so the
// reference stays good after the call.
const Words& wordsOf(AuthHandler::Provider provider) {
    static constexpr Words google{"logingoogle", "LOGIN WITH GOOGLE", "button_googleLogin", "google"},
        facebook{"loginfb", "LOGIN WITH FACEBOOK", "button_facebookLogin", "facebook"},
        apple{"loginapple", "Sign in with Apple", "button_appleLogin", "apple"};
    return provider == AuthHandler::googleAccount ? google : provider == AuthHandler::facebookAccount ? facebook : apple;
}

Record day() { return {{"dayId", player().getNoOfGameDays()}}; }
} // namespace

LoginUIClass::~LoginUIClass() { removeLoginUI(); }

void LoginUIClass::start(AuthHandler::Provider provider, LoginCallbacks callbacks) {
    // An open bonus popup hangs in tempGroup and has to stay while the sign-in runs; without one,
    // what an earlier sign-in left is cleared away first.
    if (!loginBonusGrp) removeLoginUI();
    if (!tempGroup) tempGroup = stage().group();
    // Assigning closes the scope of an earlier sign-in, which makes the handler forget that check,
    // before flow begins the new one. The other way round forgetCheck would hit the new check.
    scope = std::make_unique<Scope>();
    scope->onClose([] {
        if (const auto& handler = config.classes.authHandler) handler->forgetCheck();
    });
    scope->start(flow(provider, std::move(callbacks)));
}

Task LoginUIClass::flow(AuthHandler::Provider provider, LoginCallbacks callbacks) {
    // Handed to check as a switch for the busy cover. Switching it off also tells failure to the
    // screen and then to the caller, so both can take input again without waiting for the end of
    // flow.
    const auto cover = [this, callbacks](bool on) {
        busy = on ? std::make_unique<Busy>(*tempGroup) : nullptr;
        if (on) return;
        for (const auto& listener : {hosts.failure, callbacks.failure})
            if (listener) listener();
    };
    auto account = co_await config.classes.authHandler->check(provider, cover);
    // settle runs only with an account; having none counts as a failure, just like a false from
    // settle.
    const bool signedIn = account && co_await settle(provider, std::move(*account), callbacks.window);
    busy = nullptr;
    const auto screens = hosts; // the first that is told may end this object
    if (signedIn) removeLoginUI();
    // On success the caller is told before the screen, on failure the screen before the caller.
    // Empty listeners are passed over.
    for (const auto& listener : {signedIn ? callbacks.success : screens.failure, signedIn ? screens.success : callbacks.failure})
        if (listener) listener();
}

Async<bool> LoginUIClass::settle(AuthHandler::Provider provider, Record account, Ref<> window) {
    const std::string loginType(wordsOf(provider).loginType);
    // Called only on the paths that open a dialog. The quiet path keeps the window, which is
    // therefore still there when that sign-in fails.
    const auto makeWay = [&] {
        engine().holdPicture();
        busy = nullptr;
        window->visible = false; // for good: these dialogs end with a sign-in
    };
    if (!flag(account, "existingUser")) {
        makeWay();
        auto registration = day();
        registration["RegistrationType"] = loginType;
        // This comes before the dialog, because chooseUsername notes the player's id when it opens
        // and takes any later change of it for a lost account.
        AuthHandler::takeAccount(account);
        const auto named =
            co_await chooseUsername({.parent = tempGroup,
                                     .onSend = [registration] { logEvent("action_RegistrationSuccessful", registration); },
                                     .onRefused = [registration] { logEvent("action_RegistrationFailed", registration); }});
        if (!named) co_return true; // the start goes on as whoever is let in now
        AuthHandler::takeAccount(*named);
        logEvent("action_signUpSuccessful");
        co_return true;
    }
    // Only an account that is behind needs a question: level 12 against 15 on the device opens the
    // dialog, while 15 against 12, or 15 against 15, goes on with the account's own progress.
    const int accountLevel = whole(field(account, "profileData"), "level"), deviceLevel = player().getCurrentLevel();
    ChosenProgress chosen;
    if (accountLevel < deviceLevel) {
        makeWay();
        chosen = co_await chooseProgress(tempGroup, accountLevel, deviceLevel);
    } else {
        // False keeps the account's progress; true is passed only after the confirmation in the
        // progress dialog. When nothing comes back settle gives false, and flow tells failure.
        auto kept = co_await config.classes.authHandler->continueLogin(false);
        if (!kept) co_return false;
        chosen.account = std::move(*kept);
    }
    AuthHandler::takeAccount(chosen.account);
    auto login = day();
    login["LoginType"] = loginType;
    login["LoginProgress"] = chosen.replaced ? "ReplaceProgress" : "OldProgress";
    logEvent("action_LoginSuccessful", login);
    co_return true;
}

// These listeners are told along with the callbacks of each start, and the host is what clear
// removes. With no host nothing changes, and earlier callbacks stay.
void LoginUIClass::createLoginUI(const Ref<Group>& host, LoginCallbacks callbacks) {
    if (!host) return;
    removeLoginUI();
    loginGroup = host;
    hosts = std::move(callbacks);
}

void LoginUIClass::loginBonusPopup() {
    if (!tempGroup) tempGroup = stage().group();
    const Art& sheet = art::loginBonus;
    loginBonusGrp = Popup::open({.panel = sheet["loginbonus"], .veil = 0.7f, .parent = tempGroup});
    auto& view = *loginBonusGrp->view;
    dressDialog(*loginBonusGrp, "Brag with your friends", Mood::asking);
    view.text("Login to enjoy all these privileges", {.y = -230, .size = 44, .color = ink::brown, .maxWidth = 1100});
    struct Privilege {
        const char *icon, *words;
        float x;
    };
    constexpr Privilege privileges[]{{"shareicon", "Share with your Friends", -300},
                                     {"syncicon", "Sync Account on Different Devices", 300}};
    for (const auto& privilege : privileges) {
        view.image(sheet[privilege.icon], {.x = privilege.x, .y = -75, .width = 190, .height = 190});
        view.text(privilege.words, {.x = privilege.x, .y = 85, .size = 46, .color = ink::panel, .width = 490});
    }
    view.text("Free", {.y = -78,
                       .size = 90,
                       .color = rgb(0xFFE958),
                       .maxWidth = 160,
                       .outline = ink::line,
                       .outlineColor = ink::red,
                       .rotation = -14});
    newButton(view, {.up = sheet["closeup"], .down = sheet["closedown"], .x = 620, .y = -390, .onRelease = [this] {
                         // The running sign-in ends first, so that it cannot go on with a group
                         // that is gone.
                         scope = nullptr;
                         removeLoginUI();
                     }});
    // Three buttons stand at -415, 0 and 415 on iOS, two at -290 and 290 elsewhere.
    const float apart = config.isIOS() ? 415 : 290;
    bonusButton(AuthHandler::facebookAccount, -apart);
    bonusButton(AuthHandler::googleAccount, config.isIOS() ? 0 : apart);
    if (config.isIOS()) bonusButton(AuthHandler::appleAccount, apart);
}

void LoginUIClass::bonusButton(AuthHandler::Provider provider, float x) {
    const auto& words = wordsOf(provider);
    const std::string frame(words.frame);
    const auto& sheet = art::loginBonus;
    const float scale = config.isIOS() ? 1 : 1.4f; // three have to share the room of two
    newButton(*loginBonusGrp->view, {.up = sheet[frame + "up"],
                                     .down = sheet[frame + "down"],
                                     .x = x,
                                     .y = 265,
                                     .scale = scale,
                                     .onRelease =
                                         [this, provider] {
                                             logEvent(std::string(wordsOf(provider).event), day());
                                             busy = std::make_unique<Busy>(*tempGroup);
                                             // Only the window goes along, so the outcome reaches
                                             // just the screen's own listeners from createLoginUI.
                                             start(provider, {.window = loginBonusGrp->view});
                                         },
                                     .txt = {.text = std::string(words.button),
                                             .size = 30,
                                             .x = 45,
                                             .width = 240 * byLanguage({{"ja", 0}}), // its one word keeps to one line
                                             .maxWidth = 240},
                                     .sound = provider == AuthHandler::googleAccount ? "" : "button_sub"});
}

// Cover and popup hang in tempGroup and go before it. The emptied reference is what makes start
// and loginBonusPopup ask the stage for a new group.
void LoginUIClass::removeLoginUI() {
    busy = nullptr;
    loginBonusGrp = nullptr;
    carryFading(tempGroup);
    tempGroup->remove();
    tempGroup = {};
}

// Only here does the host's group go. removeLoginUI leaves it standing, because start and flow
// call that in the course of a sign-in.
void LoginUIClass::clear() {
    scope = nullptr;
    removeLoginUI();
    loginGroup->remove();
}
