/*
 * Shows a window onto a larger group and moves that group by finger, by code or by its own
 * momentum. Every way of scrolling places the content at the negative of an offset that is kept
 * between zero and furthest(). Touches measure a speed, which glide() uses up frame by frame after
 * the finger has left. A new touch or scrollTo() first calls stop(), so that two movements don't
 * work against each other.
 */
#include "engine/engine.h"
#include "engine/inside/painter.h"
#include "engine/widgets.h"

#include <cmath>

namespace {
constexpr float DRAG = 20;       // shorter touches stay taps on the rows
constexpr float SLOWEST = 0.01f; // units a millisecond; slower content stands
// About 33.3 ms: the shortest time used to measure speed, and the span for which friction is
// given.
constexpr auto FRAME = std::chrono::duration<float, std::milli>(1000.0f / 30);
} // namespace

ScrollView::ScrollView(ScrollOptions wanted) : options(std::move(wanted)) {
    x = options.x, y = options.y, width = options.width, height = options.height;
    content = group();
    onTouch([this](const Touch& touch) { return touched(touch); });
}

Ref<ScrollView> scrollView(Group& parent, ScrollOptions options) { return parent.make<ScrollView>(std::move(options)); }

Point ScrollView::offset() const { return {-content->x, -content->y}; }

Point ScrollView::furthest() const {
    Point end{options.contentWidth, options.contentHeight};
    // A size of zero or less means that this axis is measured from the children.
    if (end.x <= 0 || end.y <= 0) {
        const Point reach = contentEnd();
        if (end.x <= 0) end.x = reach.x;
        if (end.y <= 0) end.y = reach.y;
    }
    // Content 1000 wide with a margin of 50 in a window of 800 can move by 250. Smaller content
    // gives 0, never less, as std::clamp needs an upper bound that isn't below the lower.
    return {std::max(0.0f, end.x + options.rightMargin - width), std::max(0.0f, end.y - height)};
}

Point ScrollView::contentEnd() const {
    Point end;
    for (size_t i = 0; i < content->count(); ++i) {
        const Box box = content->child(i)->bounds();
        // Converted to the content's own coordinates, so the result doesn't depend on how far it
        // is scrolled.
        const Point corner = content->fromStage({box.right, box.bottom});
        end = {std::max(end.x, corner.x), std::max(end.y, corner.y)};
    }
    return end;
}

void ScrollView::scroll(Point offset) {
    const Point end = furthest();
    content->x = -std::clamp(offset.x, 0.0f, end.x);
    content->y = -std::clamp(offset.y, 0.0f, end.y);
}

void ScrollView::setContentSize(float width, float height) {
    options.contentWidth = width, options.contentHeight = height;
    // Scrolling to the same offset pulls the content back if it has become too short for it.
    scroll(offset());
}

// Whoever waits for a scroll by code is told in any case.
void ScrollView::stop() {
    way.cancel();
    speed = {};
    engine().frames.remove(std::exchange(gliding, 0));
    // A fresh one takes its place before the old is told, so a scrollTo() made in answer doesn't
    // get one that is already settled.
    std::exchange(arrival, {}).set();
}

Later<> ScrollView::scrollTo(Point offset, Millis time) {
    if (removed()) return {};
    stop();
    // Copied after stop() has settled the earlier scroll, so this stands for the new one alone.
    const Later<> arrived = arrival;
    const Point end = furthest(), target{std::clamp(offset.x, 0.0f, end.x), std::clamp(offset.y, 0.0f, end.y)};
    if (time <= 0ms || target == this->offset()) {
        scroll(target);
        std::exchange(arrival, {}).set();
        return arrived;
    }
    way = move(content, {.x = -target.x, .y = -target.y, .time = time});
    way.then([this, arrived] {
        if (!removed()) arrived.set();
    });
    return arrived;
}

// A drag counts only along an axis that is enabled and has room to move: 25 units down do on a
// long vertical list, 15 don't.
bool ScrollView::wantsDrag(Point way) const {
    if (options.locked) return false;
    const Point end = furthest();
    return (options.horizontal && end.x > 0 && std::abs(way.x) > DRAG) ||
           (options.vertical && end.y > 0 && std::abs(way.y) > DRAG);
}

bool ScrollView::touched(const Touch& touch) {
    const Point at = fromStage({touch.x, touch.y});
    const bool over = touch.phase == Touch::ended || touch.phase == Touch::cancelled;
    bool taken = options.onTouch ? options.onTouch(touch) : !options.locked;
    // The listener may have removed the view, and then nothing here may be moved or started any
    // more.
    if (removed()) return taken;
    if (touch.phase == Touch::began) {
        if (!taken) return false;
        takeFocus();
        if (options.locked) return true; // no finger holds up a scroll by code
        stop();
        held = true, finger = at, moved = engine().clock.now();
        return true;
    }
    if (options.locked) return taken;
    if (touch.phase == Touch::moved) {
        if (!held) { // taken over from a row
            stop();
            held = true, finger = at, moved = engine().clock.now();
            return true;
        }
        // A finger going from 300 to 290 gives a step of 10: the offset grows as the finger moves
        // left or up.
        const Point step{options.horizontal ? finger.x - at.x : 0, options.vertical ? finger.y - at.y : 0};
        const auto now = engine().clock.now();
        // In units a millisecond. Two events 1 ms apart and 10 units away from each other give 0.3
        // and not 10, because at least 33.3 ms are counted.
        speed = step * (1 / std::max(std::chrono::duration<float, std::milli>(now - moved).count(), FRAME.count()));
        finger = at, moved = now;
        scroll(offset() + step);
    }
    if (over && std::exchange(held, false)) {
        if (engine().clock.now() - moved > 100ms) speed = {}; // the finger rested before it left
        glide();
    }
    return true;
}

// After the finger has left, the content runs on and slows down.
void ScrollView::glide() {
    gliding = engine().frames.add([this, alive = weak_from_this(), last = engine().clock.now()](Millis now) mutable {
        // The weak pointer is asked first, since "this" may be used only while the view still
        // exists.
        if (alive.expired() || removed()) return false;
        const auto time = std::chrono::duration<float, std::milli>(now - std::exchange(last, now));
        const Point before = offset();
        scroll(before + speed * time.count());
        // The exponent makes the slowing independent of the frame rate: with a friction of 0.9,
        // two frames of 16.7 ms each multiply by about 0.95, together 0.9 again.
        speed = speed * std::pow(options.friction, time / FRAME);
        // Ends when the content is slow enough, or when an edge has kept it from moving.
        return std::hypot(speed.x, speed.y) > SLOWEST && offset() != before;
    });
}

Box ScrollView::ownBox() const { return {0, 0, width, height}; }

void ScrollView::draw(Painter& painter) {
    painter.clipped(ownBox(), [&] { Group::draw(painter); });
}

// The whole window can be touched, and nothing of the content outside of it.
bool ScrollView::findUnder(Point own, std::vector<std::shared_ptr<Object>>& found) {
    if (!ownBox().contains(own)) return false;
    // If no child is found, the view itself is, so a drag can begin in the gaps between rows.
    if (!Group::findUnder(own, found) && listeners) found.push_back(shared_from_this());
    return true;
}

void ScrollView::release() {
    Group::release();
    // Lets go of whatever the callback has captured, which could otherwise keep this view alive in
    // a circle.
    options.onTouch = nullptr;
}
