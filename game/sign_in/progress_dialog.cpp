/*
 * Lets the player choose between the account's progress and that of the device, in two dialogs.
 * chooseProgress waits for one of its two buttons and has the AuthHandler carry out the choice;
 * replacing goes through confirmReplacing, where a word must be typed. Each dialog waits on a
 * Later that its buttons set and that is renewed for every round. An empty reply settles nothing:
 * from confirmReplacing it leads back to the first dialog, from the server to another try.
 */
#include "game/sign_in/progress_dialog.h"

#include "base/letters.h"
#include "game/kit/busy.h"
#include "game/kit/dialog.h"
#include "game/kit/new_button.h"
#include "game/kit/popup.h"
#include "game/kit/texture_manager.h"
#include "game/shell/config.h"
#include "game/shell/firebase.h"
#include "game/shell/translations.h"
#include "game/sign_in/auth_handler.h"
#include "game/sign_in/username_dialog.h"

namespace {
constexpr Color brown = rgb(0x873B21), red = rgb(0xE62A40);
constexpr float widest = 1040;

struct Piece {
    std::string text;
    Color color = brown;
};
Piece level(int number) { return {std::to_string(number), red}; }

// Words of different colours in one line, which shrinks when it gets too long.
void line(Group& view, float y, const std::vector<Piece>& pieces) {
    // The pieces are laid to the right from x = 0, each after the measured width of those before
    // it, and the finished row is then scaled and centred.
    constexpr float size = 44, blank = 12;
    auto row = view.group({.y = y});
    float x = 0;
    for (const auto& piece : pieces) {
        const auto text = row->text(piece.text, {.size = size, .color = piece.color, .anchor = left});
        // The first piece gets no blank, nor does one that closes up to its neighbour. The test
        // reads content(), the text as placed, and not piece.text.
        if (x > 0 && !closesUp(text->content())) x += blank;
        text->x = x;
        x += text->width;
    }
    // Pieces 1300 wide in all get the scale 1040 / 1300 = 0.8 and start at -520; pieces 800 wide
    // keep the scale 1 and start at -400.
    const float scale = std::min(1.0f, widest / x);
    row->setScale(scale);
    row->x = -x * scale / 2;
}

// Gives the account with the present progress; nothing when the player thinks better of it.
Async<AuthHandler::Reply> confirmReplacing(Ref<Group> parent, int accountLevel, int deviceLevel) {
    const auto popup = Popup::open({.panel = art::mainmenu["base"], .veil = 0, .parent = parent});
    auto& view = *popup->view;
    dressDialog(*popup, "Your Progress", Mood::worried);
    line(view, -160, {{"Are you absolutely sure you want to delete your progress"}});
    line(view, -100, {{"upto"}, level(accountLevel), {"and replace with current progress ("}, level(deviceLevel), {")?"}});
    const auto word = nameField(view, art::mainmenu["confirm_sleeve"], 5);
    view.text("Please type 'confirm' and press", {.y = 105, .size = 40, .color = brown, .maxWidth = widest});

    Later<bool> answer;
    newButton(view, {.up = art::mainmenu["cancel_button_red_up"],
                     .down = art::mainmenu["cancel_button_red_down"],
                     .x = -190,
                     .y = 225,
                     .onRelease = [&answer] { answer.set(false); },
                     .txt = {.text = "cancel", .size = 54},
                     .sound = "ingame_daub"});
    newButton(view, {.up = art::mainmenu["okay_button_green_up"],
                     .down = art::mainmenu["okay_button_green_down"],
                     .x = 190,
                     .y = 225,
                     .onRelease = [&answer] { answer.set(true); },
                     .txt = {.text = "OKAY", .size = 54}});
    word->takeKeyboard();
    // The step renews answer after a wrong word and after a request that came to nothing;
    // otherwise the next wait would end at once with the old press.
    for (;; answer = {}) {
        // Cancelling gives nothing, and chooseProgress then shows its question again.
        if (!co_await answer) {
            logEvent("button_replaceProgressCancel");
            co_return std::nullopt;
        }
        const auto& texts = *config.classes.translations;
        // A word that does not match is passed over without a message, and the dialog waits for
        // the next press.
        if (texts.findConfirm(word->text()) != texts.find("confirm")) continue;
        // Covers the dialog for this one request. If no account comes back, the cover goes at the
        // end of the round, and the typed word is still there for another OKAY.
        Busy busy(view, {0, 225});
        if (auto account = co_await config.classes.authHandler->continueLogin(true)) co_return account;
    }
}
} // namespace

Async<ChosenProgress> chooseProgress(Ref<Group> parent, int accountLevel, int deviceLevel) {
    constexpr float clear = 0.01f; // it takes the touches: one of the two has to be chosen
    const auto popup = Popup::open({.panel = art::mainmenu["base"], .veil = clear, .parent = parent});
    auto& view = *popup->view;
    dressDialog(*popup, "Your Progress", Mood::asking);
    line(view, -150, {{"You have progressed upto"}, level(accountLevel), {"in your previous login."}});
    line(view, -85, {{"Do you want to replace it with the current"}});
    line(view, -20, {{"progress("}, level(deviceLevel), {")?"}});
    line(view, 65, {{"Warning Replace with current progress", red}});

    Later<bool> replace;
    newButton(view, {.up = art::mainmenu["Load old progress_button_up"],
                     .down = art::mainmenu["Load old progress_button_down"],
                     .x = -250,
                     .y = 215,
                     .onRelease = [&replace] { replace.set(false); },
                     .txt = {.text = "LOAD OLD", .size = 42, .y = -22},
                     .txt2 = {.text = "PROGRESS", .size = 42, .y = 44}});
    newButton(view, {.up = art::mainmenu["replace button_orange_up"],
                     .down = art::mainmenu["replace button_orange_down"],
                     .x = 235,
                     .y = 215,
                     .onRelease = [&replace] { replace.set(true); },
                     .txt = {.text = "REPLACE WITH", .size = 42, .y = -22},
                     .txt2 = {.text = "CURRENT PROGRESS", .size = 42, .y = 44}});
    // Left only with an account. A cancelled confirmation or an empty reply comes round to here,
    // with replace renewed so that a fresh press is needed.
    for (;; replace = {}) {
        AuthHandler::Reply account;
        const bool replaced = co_await replace;
        if (replaced) {
            logEvent("button_replaceProgress");
            // Hidden and not closed while the second dialog asks, because the question has to come
            // back when that one is cancelled.
            view.visible = false;
            account = co_await confirmReplacing(parent, accountLevel, deviceLevel);
            view.visible = true;
        } else {
            Busy busy(view, {0, 215});
            account = co_await config.classes.authHandler->continueLogin(false);
        }
        // replaced goes along because settle logs from it whether the old progress stayed.
        if (account) co_return ChosenProgress{*account, replaced};
    }
}
