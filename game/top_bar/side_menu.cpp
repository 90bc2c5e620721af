/*
 * Builds the menu that slides in from the left, and runs its buttons. The constructor makes a
 * veil, then the panel over it with header and rows, and starts the slide; leave() sends the panel
 * back and then tells closed, upon which the owner may destroy the menu. Apart from the sounds and
 * the support mail, the work is done by the callbacks in actions, and a row whose callback is
 * optional appears only when it is given.
 */
#include "game/top_bar/side_menu.h"

#include "base/preferences.h"
#include "engine/engine.h"
#include "game/kit/audio_manager.h"
#include "game/kit/ink.h"
#include "game/kit/news_badge.h"
#include "game/kit/support_mail.h"
#include "game/kit/veil.h"
#include "game/shell/firebase.h"
#include "game/shell/translations.h"
#include "game/state/player.h"

namespace {
constexpr Millis slideTime = 400ms;
constexpr float headerMiddle = 1 / 12.0f, returnRow = 0.225f, firstRow = 0.3f, rowStep = 0.1f; // parts of the screen's height
constexpr float iconWidth = 104, switchWidth = 130, margin = 20;                               // of a row

// What can be switched off, and what events call it.
struct Sound {
    const char *preference, *frame, *words;
    const char *on, *off, *offBySwitch; // the last one: by a tap on the switch itself
    const char *before, *after;         // around those, by a tap on the row
};
// The rows appear in this order, and the index is shared with the array switches in the class,
// whose size must keep up with this one.
constexpr std::array<Sound, 3> switchable{{
    {"sound", "sound", "Sound", "button_SoundON", "button_SoundOff", "button_SoundOff", nullptr, "button_sound"},
    {"music", "music", "Music", "button_MusicON", "button_MusicOff", "button_MusicOff", "button_music", nullptr},
    {"voice", "voicie", "Voice", "button_VoiceON", "button_VoiceOff", "button_VoiceOf", "button_voice", nullptr},
}};
Frame lever(bool on) { return art::slidemenu[on ? "onbutton" : "offbutton"]; }
// A sound without a stored preference counts as on.
bool isOn(const Sound& sound) { return asFlag(engine().preferences->get(sound.preference), true); }

Record today() { return {{"dayId", player().getNoOfGameDays()}}; }
} // namespace

SideMenu::SideMenu(const Ref<Group>& host, SideMenuActions wanted)
    : actions(std::move(wanted)), veil(darken(*host, 0.5f)), panel(host->group()), nextRow(firstRow) {
    // From here on the two listeners below answer for the veil: lifting the finger outside the
    // panel closes the menu.
    veil->clearListeners();
    veil->onTap([](const Touch&) { return true; });
    veil->onTouch([this](const Touch& touch) {
        if (touch.phase == Touch::ended) leave();
        return true;
    });
    const auto frame = art::slidemenu["menuframe"];
    const float width = frame.area.width();
    // One unit over at top and bottom, so no gap shows at the edges: on a screen 1080 high it
    // reaches from -1 to 1081.
    auto back = panel->image(frame, {.y = -1, .width = width, .height = screen().height + 2, .anchor = topLeft});
    back->shield = true;
    // Keeps touches beside the buttons from reaching the veil below, which would close the menu.
    back->onTouch([](const Touch&) { return true; });
    addHeader(width);
    addRows();
    panel->x = -width;
    move(panel, {.x = 0, .time = slideTime, .ease = Ease::out});
}

SideMenu::~SideMenu() {
    lighten(veil);
    fadeAway(panel, panel); // unless it has slid out already
}

// Only starts the way out; the menu has to stand until the slide has ended and closed is told.
void SideMenu::leave() {
    if (!veil) return;
    lighten(veil);
    // The handler holds its own copy of closed, because the call may destroy the menu and its
    // actions with it.
    move(panel, {.x = -panel->bounds().width(), .time = slideTime, .ease = Ease::in}).then(scope.guard([closed = actions.closed] {
        closed();
    }));
}

void SideMenu::addHeader(float width) {
    // The panel's dark top grows with the screen.
    auto header = panel->group({.y = headerMiddle * screen().height});
    newButton(*header, {.up = art::slidemenu["closemenuup"],
                        .down = art::slidemenu["closemenudown"],
                        .x = width - 58,
                        .y = -42,
                        .onRelease = [this] {
                            logEvent("button_backMenu");
                            // Told by this button alone, not by a tap on the veil. It must leave
                            // the menu alive, since leave() follows.
                            actions.closing();
                            leave();
                        }});
    portrait.emplace(*header, Point{96, 2}, Portrait::sideMenu, actions.openProfile);

    const auto holder = art::slidemenu["cuntryflag1"];
    auto flag = header->group({.x = 240, .y = -34});
    pressable(*flag, holder, {}, actions.openProfile);
    const auto cloth = flag->image(art::avatarNFlag["flag" + std::to_string(player().getCurrentFlag().value_or(0))],
                                   {.width = holder.area.width() - 10, .height = holder.area.height() - 10});
    whenProfileChanges(scope, [this, cloth] { // the server may confirm a choice late
        portrait->update();
        UpdatePFF::updateFlagImages(cloth, player().getCurrentFlag().value_or(0));
    });
    header->text(shownName(), {.x = 304, .y = -34, .anchor = left, .maxWidth = 280, .translate = false, .outline = ink::line});
}

// Actions may end the menu: its buttons have their own copies.
void SideMenu::addRows() {
    // Rows take their heights in the order they are added. With the way back the first stands at
    // 0.225 of the screen's height and the next at 0.325; without it they start at 0.3.
    if (actions.returnToCities) {
        nextRow = returnRow;
        addRow("return", "Return to cities", [this, go = actions.returnToCities] {
            logEvent("return_to_cities_btn", today());
            // Comes before go(), which may end the menu: nothing of it may be touched afterwards.
            leave();
            go();
        });
    }
    if (actions.openDailyTournament)
        addRow("dailytournament", "Daily Tournament", [go = actions.openDailyTournament] {
            logEvent("button_DailyTour");
            go();
        });
    const auto profile = addRow("profile", "Profile", [go = actions.openProfile] {
        logEvent("button_playerProfile");
        logEvent("sideMenu_profile_button", today());
        go();
    });
    NewsBadge(*profile, {280, -10}).set(player().getNewLooks());
    for (size_t sound = 0; sound < switchable.size(); ++sound) addSwitch(sound);
    // The report is made when the menu is built, not when the row is tapped.
    addRow("support", "Support", [report = supportReport()] {
        logEvent("button_support", today());
        openSupportMail(withGameName("{game} Support"), report);
    });
    if (actions.changeLanguage)
        addRow("changelang", "Change Language", [go = actions.changeLanguage] {
            logEvent("button_selectLang");
            go();
        });
}

// Words stand between the icon and what else stands on the row.
Ref<NewButton> SideMenu::addRow(const std::string& frame, const std::string& words, std::function<void()> action, float taken) {
    const auto up = art::slidemenu[frame + "up"];
    const auto down = art::slidemenu.find(frame + "down"); // rows with a switch have none
    const float width = up.area.width();
    // The words' x counts from the row's middle: on a row 600 wide they start at 104 - 300 = -196
    // and may take 600 - 104 - 20 = 476, or 346 beside a switch.
    auto row = newButton(*panel, {.up = up,
                                  .down = down ? down : up,
                                  .x = 345,
                                  .y = screen().height * nextRow,
                                  .onRelease = std::move(action),
                                  .txt = {.text = words,
                                          .size = 46,
                                          .x = iconWidth - width / 2,
                                          .maxWidth = width - iconWidth - margin - taken,
                                          .align = Align::left,
                                          .outline = ink::line,
                                          .outlineColor = ink::blue}});
    nextRow += rowStep;
    return row;
}

void SideMenu::addSwitch(size_t sound) {
    const auto& what = switchable[sound];
    const auto tell = [](const char* event) {
        if (event) logEvent(event);
    };
    auto row = addRow(
        what.frame, what.words,
        [=, this] {
            // Turning the music off by its row logs button_music, then button_MusicOff: isOn() is
            // asked again after turn() and so gives the new state.
            tell(what.before);
            turn(sound, !isOn(what));
            logEvent(isOn(what) ? what.on : what.off, today());
            if (what.after) logEvent(what.after, today());
        },
        switchWidth);
    // Lies on the row and turns the same sound, but logs offBySwitch and neither before nor after.
    // turn() redraws it through this array.
    switches[sound] = pressable(*row, lever(isOn(what)), {240, -6}, [=, this] {
        turn(sound, !isOn(what));
        logEvent(isOn(what) ? what.on : what.offBySwitch, today());
    });
}

// Stores the choice and redraws the lever, with the same frame for up and down. Music is also
// muted or unmuted here at once; for the other sounds nothing more is done.
void SideMenu::turn(size_t sound, bool on) {
    const auto& what = switchable[sound];
    engine().preferences->set(what.preference, on);
    switches[sound]->setFrames(lever(on), lever(on));
    if (std::string_view(what.preference) != "music") return;
    on ? config.libs.audioManager->unMuteGameMusic() : config.libs.audioManager->muteGameMusic();
}
