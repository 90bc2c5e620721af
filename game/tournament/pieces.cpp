/*
 * Supplies the parts that the tournament's windows are put together from, and the purchase of
 * another set of rounds. Texts go through styleOf into fitted(), and differ only in whether they
 * are translated. A Face lays out its layers at once and takes picture and frame whenever they
 * arrive. buyTour blocks the screen while the shop answers and reports the outcome as a bool.
 */
#include "game/tournament/pieces.h"

#include "base/files.h"
#include "game/kit/audio_manager.h"
#include "game/kit/busy.h"
#include "game/kit/fitted_text.h"
#include "game/shell/firebase.h"
#include "game/state/player.h"
#include "game/store/in_app_shopping_manager.h"

namespace tournament {
namespace {
TextOptions styleOf(const Words& how, bool translate) {
    return {.x = how.x,
            .y = how.y,
            .size = how.size,
            .color = how.color,
            .anchor = how.anchor,
            .maxWidth = how.room,
            .translate = translate,
            .outline = ink::line};
}
} // namespace

void addTitle(Popup& window, const char* words) {
    const float right = window.panel->width / 2, top = -window.panel->height / 2;
    // 2 * right is the whole width, so the title keeps 200 free on either side. The close button,
    // centred 88 from the right edge, stands in that margin.
    label(*window.view, words, {.y = top + 76, .size = 76, .room = 2 * right - 400});
    newButton(*window.view, {.up = art::dailyTour["closeup"],
                             .down = art::dailyTour["closedown"],
                             .x = right - 88,
                             .y = top + 80,
                             .onRelease = [&window] { window.close(); },
                             .sound = sounds::INGAME_DAUB});
}

// Corners grow with the height up to 36: a plate 66 high gets 23.76, one 240 high gets 36 instead
// of 86.4.
Ref<Shape> plate(Group& parent, Point at, float width, float height) {
    return parent.rect({.x = at.x,
                        .y = at.y,
                        .width = width,
                        .height = height,
                        .color = ink::violet,
                        .corner = std::min(36.0f, height * 0.36f),
                        .alpha = 0.5f});
}

Ref<Text> label(Group& parent, std::string_view english, const Words& how) { return fitted(parent, english, styleOf(how, true)); }

Ref<Text> value(Group& parent, std::string_view asItStands, const Words& how) {
    return fitted(parent, asItStands, styleOf(how, false));
}

// look names both pictures, so "play_green_button" needs "_up" and "_down" versions in the sheet.
// The outline is blue for names ending in "blue_button" and green for any other.
Ref<NewButton> wideButton(Group& parent, const std::string& look, Point at, const char* words, std::function<void()> action) {
    auto button =
        newButton(parent, {.up = art::dailyTour[look + "_up"],
                           .down = art::dailyTour[look + "_down"],
                           .x = at.x,
                           .y = at.y,
                           .onRelease = std::move(action),
                           .txt = {.text = words, .outlineColor = look.ends_with("blue_button") ? ink::blue : ink::green}});
    button->txt->setSize(50);
    return button;
}

Ref<NewButton> lockedButton(Group& parent, Point at, const char* words) {
    const auto grey = art::dailyTour["locked_button"];
    return newButton(parent, {.up = grey, .down = grey, .x = at.x, .y = at.y, .txt = {.text = words, .size = 50}});
}

Face::Face(Group& parent, Point at, float size, std::string_view mask, bool vip)
    : view(parent.group({.x = at.x, .y = at.y})), size(size) {
    // The layers are made in drawing order: base, picture, ring, badge. The two groups start
    // empty, so a picture that arrives after its frame still lies beneath it.
    view->image(art::dailyTour["avatar_base"], {.width = size, .height = size});
    masked = view->group();
    masked->setMask(loadPicture(engine().files->packs / "images/mask" / mask));
    ring = view->group();
    // The badge is at full scale on a face of 220. A face of 70 would give 0.32, so it gets the
    // minimum of 0.5.
    if (vip) view->image(art::avatarNFlag["vipbadge"], {.y = size * 0.41f, .scale = std::max(0.5f, size / 220)});
}

void Face::setPicture(const Frame& picture) const {
    const float inside = size * 180 / 220; // of the base's rim
    // An empty picture becomes avatar1, so callers may pass on a failed download as it is.
    masked->image(picture ? picture : art::avatarNFlag["avatar1"], {.width = inside, .height = inside});
}

void Face::setFrame(const Frame& frame) const {
    // An empty frame adds nothing; a caller that wants a substitute has to choose it first, as
    // putOn does in the ranking.
    if (frame) ring->image(frame, {.width = size, .height = size});
}

Record holdings() {
    Record event = player().commonEventParams();
    event.erase("cityname");
    return event;
}

Async<bool> buyTour(Ref<> button) {
    // The simulator gets a yes without asking the shop, and no payment event is logged.
    if (config.isSimulator()) co_return true;
    const Busy busy(*button->parent(), {button->x, button->y});
    const Goods goods =
        co_await shopping().purchase({.purchaseId = "daily_tournament", .purchaseType = "tournament", .type = "tournament"});
    if (goods) logEvent("daily_tournament_payment_successfull", holdings());
    co_return static_cast<bool>(goods);
}
} // namespace tournament
