/*
 * Shows one popup whose contents are swapped page by page. The first question leads either to the
 * store page or to a support mail, and each answer is logged with the parameters gathered at the
 * start. Pages are built by clearing the old one and adding buttons that share a one-press helper.
 * The panel and the close button belong to the popup and survive each change of page. The stored
 * flag "rated" keeps the popup from coming back.
 */
#include "game/results/rate_popup.h"

#include "base/preferences.h"
#include "engine/engine.h"
#include "engine/phone.h"
#include "game/kit/dialog.h"
#include "game/kit/support_mail.h"
#include "game/kit/texture_manager.h"
#include "game/shell/config.h"
#include "game/shell/translations.h"
#include "game/state/player.h"

namespace {
constexpr Color brown = rgb(0x873B21), grey = rgb(0x6F6F7E), green = rgb(0x0B4A20), darkRed = rgb(0x5E0820);
// Places are measured from the middle of the panel, so its lower edge is at 425 and lowerLine is
// 100 above that.
constexpr float width = 1460, height = 850, lowerLine = 325;
constexpr float lineWidth = width - 160;
} // namespace

Later<> RatePopUpClass::createRateUsPopup(const Ref<Group>& host) {
    // Set by RATE! and by NEVER ASK AGAIN. The caller gets an answer that is already fulfilled, so
    // it can wait the same way in both cases.
    if (asFlag(engine().preferences->get("rated"))) return atOnce();
    player().nowComes(Uninvited::rating);
    // Gathered before the first event, because log adds them to every one.
    parameters = player().commonEventParams();
    log("rateus_popup");
    popup = Popup::open({.panel = art::reconnect["popup_base"], .veil = 0.2f, .parent = host, .sheets = {art::reconnect}});
    createEnjoying();
    // Hangs on the popup's view and not on the page, so turnPage leaves it in place. Its handler
    // uses this object, which therefore has to live as long as the popup.
    newButton(*popup->view, {.up = art::reconnect["Close_up"],
                             .down = art::reconnect["Close_down"],
                             .x = width / 2 - 25,
                             .y = 25 - height / 2,
                             .scale = 1.5f,
                             .onRelease = [this] {
                                 log("rate_close_btn");
                                 popup->close();
                             }});
    return popup->closed;
}

void RatePopUpClass::turnPage() {
    page->remove();
    page = popup->view->group();
    // The order of these two calls matters: what is sent back last lies lowest. The panel ends up
    // under the page, and the page under the close button.
    page->toBack();
    popup->panel->toBack();
}

void RatePopUpClass::choice(Choice choice) {
    newButton(*page, {.up = art::reconnect[choice.up],
                      .down = art::reconnect[choice.down],
                      .x = choice.at.x,
                      .y = choice.at.y,
                      .onRelease =
                          [this, event = choice.event, act = std::move(choice.act), used = false]() mutable {
                              // The flag lives in the handler of this one button, so a second
                              // press neither logs nor acts again. Other buttons on the page are
                              // not blocked by it.
                              if (std::exchange(used, true)) return;
                              log(event);
                              act();
                          },
                      .txt = choice.label});
}

void RatePopUpClass::later(std::string_view up, std::string_view down, const char* label, Point at, const char* event,
                           bool forGood) {
    choice({up, down, at, {.text = label, .size = 44, .color = grey}, event, [this, forGood] {
                // Uses the same flag as a rating, so the popup stays away from then on. Without
                // forGood nothing is stored and the question can return.
                if (forGood) engine().preferences->set("rated", true);
                popup->close();
            }});
}

void RatePopUpClass::createEnjoying() {
    turnPage();
    dialogTitle(*page, popup->panel, "ARE YOU ENJOYING {GAME}?");
    addWexley(*page, popup->panel, Mood::asking);
    page->image(art::reconnect["smiley"], {.y = -110, .scale = 1.2f});
    // The bases lie two units lower than the buttons, which are added afterwards and so cover
    // them.
    for (const float x : {-250.0f, 250.0f}) page->image(art::reconnect["buttonbase"], {.x = x, .y = 140});
    choice({"nobuttonup",
            "nobuttondown",
            {-250, 138},
            {.text = "NO", .size = 90, .outline = 0.15f, .outlineColor = darkRed},
            "enjoying_no_btn",
            [this] { createReporting(); }});
    choice({"yesbuttonup",
            "yesbuttondown",
            {250, 138},
            {.text = "YES", .size = 90, .outline = 0.15f, .outlineColor = green},
            "enjoying_yes_btn",
            [this] { createRateUs(); }});
}

void RatePopUpClass::createRateUs() {
    turnPage();
    // Decides both the wording, which names the number 5 only off iOS, and whether NEVER ASK AGAIN
    // is offered.
    const bool ios = config.isIOS();
    page->image(art::reconnect["5starimg"], {.y = -160});
    dialogTitle(*page, popup->panel, "EXCELLENT!");
    addWexley(*page, popup->panel, Mood::cheer);
    page->text(ios ? "PLEASE SUPPORT US BY RATING THE GAME" : "PLEASE SUPPORT US BY RATING 5",
               {.y = -30, .size = 60, .color = brown, .maxWidth = lineWidth});
    page->image(art::reconnect["smiley"], {.x = width / 2 - 190, .y = 130});
    page->image(art::reconnect["buttonbase"], {.y = 150});
    choice({"ratebuttonup",
            "ratedown",
            {0, 148},
            {.text = "RATE!", .size = 85, .outline = 0.15f, .outlineColor = green},
            "rate_btn",
            [this] {
                // Stored on the press, before the store opens; whether a rating is really given
                // plays no part.
                engine().preferences->set("rated", true);
                engine().phone->sharing->openStorePage();
                // The popup stays for a second while the store page comes up, then closes itself.
                popup->scope.after(1s, [this] { popup->close(); });
            }});
    later("laterbuttonup", "laterbuttondown", "LATER", {width / 2 - 170, lowerLine}, "rate_later_btn");
    // Sits at x -350, opposite LATER at 560.
    if (ios)
        later("neveraskagainbuttonup", "neveraskagainbuttondown", "NEVER ASK AGAIN", {380 - width / 2, lowerLine},
              "rate_never_btn", true);
}

void RatePopUpClass::createReporting() {
    turnPage();
    dialogTitle(*page, popup->panel, "OUCH! WE ARE SORRY THAT YOU AREN'T ENJOYING THE GAME.");
    addWexley(*page, popup->panel, Mood::worried);
    float y = -170;
    // The two lines stand at -170 and -95.
    for (const char* line : {"PLEASE LET US KNOW WHAT WE CAN IMPROVE TO", "CREATE A BETTER EXPERIENCE FOR YOU!"}) {
        page->text(line, {.y = y, .size = 50, .color = brown, .maxWidth = lineWidth});
        y += 75;
    }
    // Opens the mail and leaves the popup standing. As the button works once, the player then
    // leaves by MAYBE LATER or the close button.
    choice({"sendfeedbackup",
            "sendfeedbackdown",
            {0, 110},
            {.text = "SEND\nFEEDBACK", .size = 60, .outline = 0.15f, .outlineColor = green},
            "send_feed_back_btn",
            [] { openSupportMail(withGameName("{game} Support"), supportReport()); }});
    later("meybelaterup", "meybelaterdown", "MAYBE LATER", {width / 2 - 230, lowerLine}, "reporting_maybelater_btn");
}
