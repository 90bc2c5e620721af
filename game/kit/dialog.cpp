/*
 * Builds the parts that popups are put together from: titles, Wexley and his speech bubble, light
 * and confetti, and reward cards. Their pictures come from one sheet, and several are chosen by
 * using an enum's value as an index into an array of names, so enum and array must keep the same
 * order. celebrate() leaves the turning of the rays to the popup's scope and hands rays and
 * confetti to its light.
 */
#include "game/kit/dialog.h"

#include "engine/engine.h"
#include "game/kit/fitted_text.h"
#include "game/kit/ink.h"
#include "game/shell/regional.h"

#include <array>

namespace {
constexpr Art sheet{"dialogs"};
constexpr float titleBelowEdge = 74;

// The names stand in the order of Mood: asking is 3 and gives "wexley_asking". A mood added
// without a name makes at() throw.
Frame wexley(Mood mood) {
    constexpr std::array names{"wave", "cheer", "worried", "asking", "busy"};
    return sheet[std::string("wexley_") + names.at(static_cast<size_t>(mood))];
}

// Has no end of its own, so it needs a scope to run in. Each lap is relative; with an absolute 360
// the second lap would have nothing left to turn.
Task turn(Ref<> rays) {
    for (;;) co_await move(rays, {.rotation = 360, .by = true, .time = 40s});
}

// Where each bit falls follows from its number: the game's chance is not spent on it.
Ref<Group> shower(Group& parent) {
    const auto layer = parent.group();
    constexpr std::array colours{0xFFD23A, 0xFF6FB4, 0x62D6FF, 0xA5EE3E, 0xFFFFFF, 0xD49BFF};
    // The fraction of number times seed, from 0 up to but not including 1: bit 2 with 0.618 gives
    // 1.236, thus 0.236. Each property has its own seed, so that place, size and speed don't
    // change in step.
    const auto scatter = [](int bit, float seed) { return std::fmod(static_cast<float>(bit) * seed, 1.f); };
    for (int bit = 0; bit < 70; ++bit) {
        // Bits 0, 9, 18 and so on up to 63 are sparkles, the others confetti.
        const auto paper = layer->image(sheet[bit % 9 ? "confetti" : "sparkle"], {.x = screen().width * scatter(bit, 0.618f),
                                                                                  .y = -40,
                                                                                  .scale = 0.7f + 0.6f * scatter(bit, 0.377f),
                                                                                  .tint = rgb(colours[bit % colours.size()])});
        // From 40 above the screen to 40 below it, drifting at most 150 sideways. The last bit
        // starts after 2070 ms and a fall takes less than 4400 ms, so the shower is over within
        // 6.5 seconds.
        const Move fall{.x = 300 * (scatter(bit, 0.733f) - 0.5f),
                        .y = screen().height + 80,
                        .rotation = 1400 * (scatter(bit, 0.291f) - 0.5f),
                        .by = true,
                        .time = 2600ms + Millis(static_cast<int>(1800 * scatter(bit, 0.853f))),
                        .delay = Millis(30 * bit),
                        .ease = Ease::linear};
        // Each bit goes when it has landed; the layer itself stays, empty.
        move(paper, fall).then([paper] { paper->remove(); });
    }
    return layer;
}
} // namespace

Ref<Text> dialogTitle(Group& view, const Ref<Image>& panel, std::string_view title) {
    // The panel's origin is its middle: on one 800 high the title stands at 74 - 400 = -326. The
    // width leaves 90 free on either side.
    return fitted(view, title,
                  {.y = titleBelowEdge - panel->height / 2,
                   .size = 72,
                   .maxWidth = panel->width - 180,
                   .outline = ink::line,
                   .outlineColor = ink::blue});
}

Ref<Image> addWexley(Group& view, const Ref<Image>& panel, Mood mood) {
    const Frame picture = wexley(mood);
    const float half = picture.area.width() / 2;
    // A quarter of the picture overlaps the panel's left edge, unless that would push it off a
    // screen with the view in its middle. With a panel of 1000, a picture of 300 and a screen of
    // 1280, the choice is between -575 and -490; the larger wins, and the picture ends exactly at
    // the screen's edge.
    const float x = std::max(-panel->width / 2 - half / 2, half - screen().width / 2);
    return view.image(picture, {.x = x, .y = panel->height / 2 + 24, .anchor = bottom});
}

Ref<Group> announcement(Group& parent, std::string_view words, float y) {
    const auto view = parent.group({.x = screen().middle().x, .y = y, .scale = 0.8f});
    view->image(wexley(Mood::cheer), {.x = -640, .y = -20});
    const auto bubble = view->image(sheet["speech"], {.x = 150});
    fitted(*view, words, {.x = 172, .y = -4, .size = 45, .color = ink::brown, .width = bubble->width - 150});
    move(view, {.scale = 1, .time = 220ms, .ease = Ease::outBack});
    return view;
}

void celebrate(Popup& popup) {
    const auto rays = popup.layer->image(sheet["rays"], {.x = popup.view->x, .y = popup.view->y, .scale = 4.4f, .alpha = 0});
    // Puts the rays behind the view, while the shower is added to the layer afterwards and falls
    // in front.
    rays->placeBefore(popup.view);
    move(rays, {.alpha = 1, .time = 400ms});
    popup.scope.start(turn(rays));
    popup.light = {rays, shower(*popup.layer)};
}

RewardCard::RewardCard(Group& parent, Colour colour, const std::string& words) : view(parent.group()) {
    constexpr std::array names{"blue", "green", "violet", "gold"};
    // In the order of Colour, like the names above; a new colour needs an entry in both.
    constexpr std::array lines{ink::blue, ink::green, ink::violet, ink::gold};
    view->image(sheet[std::string("card_") + names.at(colour)]);
    // With words the picture moves up to make room for them at 88.
    picture = view->group({.y = words.empty() ? -4.f : -36});
    amount = fitted(*view, words, {.y = 88, .size = 64, .maxWidth = 190, .outline = ink::line, .outlineColor = lines.at(colour)});
}

// Every balance other than tokens and cash becomes a violet card with the power-ups' picture. Gold
// is reached only through the other constructor.
RewardCard::RewardCard(Group& parent, Balance balance, int64_t amount)
    : RewardCard(parent,
                 balance == Balance::tokens ? blue
                 : balance == Balance::cash ? green
                                            : violet,
                 grouped(amount)) {
    picture->image(sheet[balance == Balance::tokens ? "tokens" : balance == Balance::cash ? "cash" : "powerUps"]);
}
