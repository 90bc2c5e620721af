/*
 * Gives offer popups their common parts: a full-screen picture, buttons with a price or a camera,
 * a picture that flies to a counter, a number that runs down, and events that carry the game day.
 * A popup without a parent is tied to the current scene by goesWithScene, so it does not outlive
 * that scene. flyAway and countDown are coroutines that take their time, so the caller awaits them
 * or starts them in a scope.
 */
#include "game/offers/offer_popup.h"

#include "engine/engine.h"
#include "game/kit/fitted_text.h"
#include "game/kit/shine.h"
#include "game/shell/firebase.h"
#include "game/state/player.h"
#include "game/top_bar/top_menu.h"

Spinner::Spinner(const Ref<Group>& on, Point at)
    : ring(Animation::create({.skeleton = "progresscirlce", .parent = on, .x = at.x, .y = at.y})) {
    ring->playWithDelay("progress", 30ms, {.loop = true});
}

OfferPopup::OfferPopup(const PopupOptions& options) : Popup(options) {
    if (!options.parent) goesWithScene(layer);
}

void OfferPopup::fillScreen(const Frame& picture) {
    const auto middle = screen().middle();
    // Two units larger than the screen, so it reaches one unit past each edge.
    const auto backdrop =
        layer->image(picture, {.x = middle.x, .y = middle.y, .width = screen().width + 2, .height = screen().height + 2});
    backdrop->placeBefore(view);
    fadeIn(backdrop);
}

// On a screen of 1600 by 900 this gives 715, -365: 85 units in from the right edge and from the
// top.
Point OfferPopup::corner() { return {screen().width / 2 - 85, 85 - screen().height / 2}; }

void OfferPopup::closeButton(const Art& sheet, Point at, std::function<void()> action) {
    newButton(*view, {.up = sheet["closeup"], .down = sheet["closedown"], .x = at.x, .y = at.y, .onRelease = std::move(action)});
}

Ref<NewButton> OfferPopup::choice(Group& parent, const Choice& look, std::function<void()> action) {
    const Frame up = look.sheet[look.frames + "up"];
    // The camera takes 70 units, so the label moves 35 to the right and may be as wide as the
    // button less 120, instead of less 50.
    const float width = up.area.width(), camera = look.video ? 70 : 0;
    const auto button = newButton(
        parent,
        {.up = up,
         .down = look.sheet[look.frames + "down"],
         .x = look.x,
         .y = look.y,
         .onRelease = std::move(action),
         .txt = {
             .text = look.label, .size = look.size, .x = camera / 2, .maxWidth = width - camera - 50, .outlineColor = look.ink}});
    if (look.video) button->image(art::cityUnlock["videoicon"], {.x = -button->txt->width / 2 - 4, .y = -6});
    return button;
}

Ref<Text> OfferPopup::price(const Ref<NewButton>& button, const std::string& price, float size) {
    constexpr float drop = 5;
    const auto label =
        fitted(*button, price,
               {.y = -drop, .size = size, .maxWidth = 220, .translate = false, .outline = ink::line, .outlineColor = ink::green});
    // The label is no part of the button's own pictures, so it has to follow them: 5 units up at
    // rest, 0 while pressed.
    button->onFace = [label](bool down) { label->y = down ? 0 : -drop; };
    return label;
}

Task OfferPopup::flyAway(Frame picture, Ref<> from, Point to) {
    const Point start = layer->fromStage(from->bounds().middle()), end = layer->fromStage(to);
    const auto flying = layer->image(picture, {.x = start.x, .y = start.y});
    co_await move(flying, {.x = end.x, .y = end.y, .scale = 0.5f, .alpha = 0.4f, .time = 800ms});
    flying->remove();
}

Point besideCounter(Balance balance) { return topMenu().counter(balance).place() + Point{-100, 10}; }

void goesWithScene(const Ref<>& object) {
    const auto& scenes = engine().scenes;
    const Scene* scene = scenes.scene(scenes.current());
    if (!scene) return;
    // An empty group in the scene serves as the link. When the scene goes, the group's scope
    // closes and removes the object; when the object goes first, it takes the group along, so no
    // links pile up in a long-lived scene.
    const auto tie = scene->view->group();
    tie->scope().onClose([object] { object->remove(); });
    object->scope().onClose([tie] { tie->remove(); });
}

Task countDown(Ref<Text> text, CountDown how) {
    int left = how.from;
    // From 10 in steps of 3 the text shows 7, 4, 1 and 0. The step must be above 0, or the loop
    // would not end.
    do {
        co_await wait(how.every);
        left = std::max(0, left - how.step);
        text->set(how.words(left));
    } while (left > 0);
}

void logWithDay(const std::string& event, Record parameters) {
    parameters["dayId"] = player().getNoOfGameDays();
    logEvent(event, parameters);
}
