/*
 * Draws the tutorial's speech bubbles and the hand that asks for a touch. bubble() places the
 * picture and lets addLines() write on it, either as separate centred lines or as one flowing
 * text. The wiggling and knocking are endless tasks started in the scope of the thing they move,
 * so nobody has to stop them.
 */
#include "game/tutorial/bubble.h"

#include "engine/move.h"
#include "game/kit/texture_manager.h"
#include "game/shell/translations.h"

#include <cmath>

namespace {
constexpr Color orange = rgb(0xC8500A); // deep enough to be read on cream
constexpr float rim = 26;
constexpr float smallest = 30; // that can still be read on a phone

Task wiggling(Ref<> bubble, float rest) {
    while (true) {
        co_await move(bubble, {.scale = 1.1f, .time = 100ms});
        // rest is the scale to settle at, not a change. A bubble that stands at another scale than
        // 1 must pass it, or it would be resized at the first wiggle.
        co_await move(bubble, {.scale = rest, .time = 100ms});
        co_await move(bubble, {.rotation = 2, .time = 100ms});
        co_await move(bubble, {.rotation = -2, .time = 100ms});
        bubble->rotation = 0;
        co_await wait(1s);
    }
}

Task knocking(Ref<> hand) {
    while (true) {
        // The changes are relative and add up to 0: a hand at 0.7 goes to 0.9 and back twice, and
        // doesn't grow over time.
        for (const float change : {0.2f, -0.2f, 0.2f, -0.2f}) co_await move(hand, {.scale = change, .by = true, .time = 100ms});
        co_await wait(1s);
    }
}
} // namespace

Ref<Group> bubble(Group& parent, const BubbleOptions& options) {
    const auto view = parent.group({.x = options.at.x, .y = options.at.y, .alpha = 0.1f}); // at 0 it would take no touch yet
    // Not awaited: the caller gets the bubble while it is still fading in.
    move(view, {.alpha = 1, .time = 200ms});
    view->image(art::tutorial[options.frame]);
    addLines(*view, options);
    return view;
}

void addLines(Group& bubble, const BubbleOptions& options) {
    const float width = art::tutorial.size(options.frame).x;
    // A shift narrows both sides, as the lines are centred on it. A bubble 400 wide with words.x
    // at -20 leaves 400 - 2 * (20 + 26) = 308.
    const float room = options.room > 0 ? options.room : width - 2 * (std::abs(options.words.x) + rim);
    if (options.flowing) {
        std::string sentences;
        // Each sentence is translated by itself before joining, hence translate = false for the
        // whole below.
        for (const auto line : options.lines) sentences += (sentences.empty() ? "" : "\n") + translated(line);
        bubble.text(sentences, {.x = options.words.x,
                                .y = options.words.y,
                                .size = options.size,
                                .color = orange,
                                .width = room,
                                .translate = false});
        return;
    }
    float y = options.words.y - options.apart * (static_cast<float>(options.lines.size()) - 1) / 2;
    float factor = options.factors[0];
    for (const auto line : options.lines) {
        const auto text =
            bubble.text(line, {.x = options.words.x, .y = y, .size = options.size * factor, .color = orange, .maxWidth = room});
        // Fitting into maxWidth may have shrunk the line further than can be read, so the size is
        // raised to the minimum again.
        text->setSize(std::max(text->size(), smallest));
        factor = options.factors[1];
        y += options.apart;
    }
}

void wiggle(const Ref<>& bubble, float rest) { bubble->scope().start(wiggling(bubble, rest)); }

Ref<> pointingHand(Group& parent, Point at) {
    const auto hand = parent.image(art::tutorial["hinticon"], {.x = at.x, .y = at.y, .scale = 0.7f});
    hand->scope().start(knocking(hand));
    return hand;
}
