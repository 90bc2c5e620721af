/*
 * Asks for a name until the server accepts one, and supplies the text line that the progress
 * dialog uses too. Each edit runs through checkUsername, which decides whether OKAY or its grey
 * picture shows and which message stands there. A press sets pressed and wakes the loop in
 * chooseUsername; a timer sets it too when the player's id has changed, and then the dialog ends
 * with nothing.
 */
#include "game/sign_in/username_dialog.h"

#include "base/letters.h"
#include "game/kit/busy.h"
#include "game/kit/dialog.h"
#include "game/kit/new_button.h"
#include "game/shell/config.h"
#include "game/shell/translations.h"
#include "game/sign_in/auth_handler.h"
#include "game/state/player.h"

namespace {
constexpr size_t longestName = 16;
constexpr Color orangeRed = rgb(0xD8341C);

// Takes letter after letter and stops before the one that would pass the limit. With most = 16 and
// letters of three bytes, five letters make 15 bytes and a sixth would make 18, so 15 bytes come
// back. Text that fits comes back whole.
std::string firstBytes(std::string_view text, size_t most) { // whole letters only
    auto rest = text;
    for (auto before = rest; !rest.empty(); before = rest) {
        takeLetter(rest);
        if (text.size() - rest.size() > most) return std::string(text.substr(0, text.size() - before.size()));
    }
    return std::string(text);
}
} // namespace

Ref<TextField> nameField(Group& parent, const Frame& sleeve, float y, std::function<void(const std::string& text)> onEdit) {
    parent.image(sleeve, {.y = y});
    auto line = textField(parent, {.y = y,
                                   .width = sleeve.area.width() - 90,
                                   .height = 70,
                                   .size = 50,
                                   .color = rgb(0x1E1450),
                                   .font = fontFor("normal_font")});
    line->onEvent = [line, onEdit = std::move(onEdit)](TextField::Event event) {
        if (event == TextField::began) return;
        if (event == TextField::submitted) return line->leaveKeyboard(); // which tells of its end
        // The length is judged in letters but cut in bytes. onEdit comes after the cut, so it sees
        // what the line really holds.
        if (countLetters(line->text()) > longestName) line->setText(firstBytes(line->text(), longestName));
        if (onEdit) onEdit(line->text());
    };
    return line;
}

Async<std::optional<Record>> chooseUsername(UsernameDialogOptions options) {
    // A first name brings the bonus, and the answer to it may get lost.
    if (player().getUserName().empty()) player().activeLBReward("active");
    const auto popup = Popup::open({.panel = art::mainmenu["base"], .veil = 0.5f, .parent = options.parent});
    auto& view = *popup->view;
    dialogTitle(view, popup->panel, "Choose Your Username");
    addWexley(view, popup->panel, Mood::asking);
    const auto message = view.text(
        "", {.y = 65, .size = 40, .color = orangeRed, .font = fontFor("normal_font"), .width = 1000, .translate = false});

    // One of the two shows: the button once the name keeps the rules.
    Later<> pressed;
    const Frame up = art::mainmenu["okay_button_green_up"], down = art::mainmenu["okay_button_green_down"];
    const auto okay = newButton(
        view,
        {.up = up, .down = down, .y = 215, .onRelease = [&pressed] { pressed.set(); }, .txt = {.text = "OKAY", .size = 54}});
    const auto grey = view.group({.y = 215});
    grey->image(up, {.grey = 1});
    grey->text("OKAY", {.y = -6, .size = 54, .color = rgb(0xE4E4EA), .maxWidth = 250});
    okay->visible = false;

    // An empty rule means that the name is good; otherwise rule is the key of the message to show.
    // Until the first edit only the grey picture is there.
    const auto line = nameField(view, art::mainmenu["username_sleeve"], -65, [=](const std::string& name) {
        const std::string rule(AuthHandler::checkUsername(name));
        message->set(config.classes.translations->find(rule));
        okay->visible = rule.empty();
        grey->visible = !rule.empty();
    });
    line->takeKeyboard();

    const auto isLost = [account = player().getLocalID()] { return player().getLocalID() != account; };
    // The loop below sleeps on pressed, so a change of id has to set it as a press would, or the
    // dialog would go on waiting for a name.
    popup->scope.every(500ms, [&pressed, isLost] {
        if (isLost()) pressed.set();
    });
    for (;;) {
        co_await pressed;
        // Asked before anything is sent, so that the name does not go to another account than the
        // one the dialog opened for.
        if (isLost()) co_return std::nullopt;
        pressed = {};
        // The button is away while the request runs, so the same name cannot be sent twice.
        okay->visible = false;
        if (options.onSend) options.onSend();
        AuthHandler::NameReply answer;
        {
            Busy busy(view, {0, 215});
            answer = co_await config.classes.authHandler->updateUsername(line->text());
        }
        if (answer.account) co_return answer.account;
        // A refusal shows the server's reason and keeps OKAY away until an edit passes
        // checkUsername again. onRefused hears of both cases.
        const bool unanswered = answer.errMsg.empty(); // then the same name may go again
        message->set(unanswered ? translated("You have lost connection to the game.")
                                : config.classes.translations->findConfirm(answer.errMsg));
        okay->visible = unanswered;
        if (options.onRefused) options.onRefused();
    }
}
