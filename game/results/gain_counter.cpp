/*
 * Shows an icon above a number in a translucent box and counts the number up with each gain. The
 * sum holds the new total at once, while the text catches up over the given time.
 */
#include "game/results/gain_counter.h"

#include "game/kit/count_up.h"
#include "game/kit/shine.h"

namespace {
constexpr float iconSize = 120, iconY = -40, numberY = 74;
}

GainCounter::GainCounter(Group& parent, Point at, const Frame& picture) : view(parent.group({.x = at.x, .y = at.y})) {
    view->rect({.y = 5, .width = width, .height = height, .color = rgb(0x1E1450), .corner = 44, .alpha = 0.35f});
    view->rect({.width = width,
                .height = height,
                .color = rgb(0x7CC4FF),
                .corner = 44,
                .stroke = 5,
                .strokeColor = white,
                .alpha = 0.55f});
    icon = view->image(picture, {.y = iconY, .width = iconSize, .height = iconSize});
    number = view->text("0", {.y = numberY, .size = 62, .maxWidth = width - 40, .outline = 0.15f});
}

void GainCounter::add(int amount, Millis time) {
    const int before = sum;
    sum += amount;
    // Replacing the scope drops a count still running, so two never write the same number. The new
    // one starts from the full former sum: 10 plus 5 counts from 10 to 15, even if the text hadn't
    // reached 10.
    counting = std::make_unique<Scope>();
    counting->start(countUp(number, {.from = before, .to = sum, .time = time}));
    bump(icon, 1.3f);
    bump(number, 1.25f);
    burst(*view, {0, iconY}, 1.1f);
}

Point GainCounter::place() const { return view->toStage({0, iconY}); }
