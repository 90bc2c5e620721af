/*
 * Follows one finger from press to lift and calls the listeners of the objects under it. press()
 * collects the tap listeners at once, while touch listeners are looked up anew for each event,
 * unless one object has the focus and hears alone. takeOver() hands a drag to a scroll view around
 * the object that took the beginning. Listeners can call back into the router, so they are called
 * from separate lists. A touch finishes in end(), and until then a further press is ignored.
 */
#include "engine/inside/touch_router.h"

#include "base/log.h"
#include "engine/finger.h"
#include "engine/inside.h"
#include "engine/inside/listeners.h"

#include <algorithm>
#include <cmath>

namespace {
int lifts = 0;

float distance(Point a, Point b) { return std::hypot(a.x - b.x, a.y - b.y); }
} // namespace

int fingerLifts() { return lifts; }

void Object::onTouch(TouchListener listener) {
    if (gone) return;
    if (!listeners) listeners = std::make_shared<Listeners>();
    listeners->touch.push_back(std::make_shared<Listener>(std::move(listener)));
}

void Object::onTap(TouchListener listener) {
    if (gone) return;
    if (!listeners) listeners = std::make_shared<Listeners>();
    listeners->tap.push_back(std::make_shared<Listener>(std::move(listener)));
}

void Object::clearListeners() { listeners = nullptr; }

void Object::takeFocus() {
    if (auto* parts = Engine::Inside::current(); parts && !gone) parts->touches.focus(*this);
}

bool Object::hit(Point own) const { return ownBox().contains(own); }

bool Object::findUnder(Point own, std::vector<std::shared_ptr<Object>>& found) {
    if (!hit(own)) return false;
    if (listeners || shield) found.push_back(shared_from_this());
    return true;
}

// A group is hit where one of its children is. They stand in front of it.
bool Group::findUnder(Point own, std::vector<std::shared_ptr<Object>>& found) {
    bool any = false;
    // The last child is in front, so it is asked first. One squeezed to no area is passed over, as
    // its transform has no inverse.
    for (auto child = children.rbegin(); child != children.rend(); ++child) {
        auto& object = **child;
        if (!object.visible || object.alpha <= 0) continue;
        const Transform place = object.place();
        if (place.area() == 0) continue;
        const Point there = place.inverse()(own);
        if (object.mask && !object.mask->covers(there)) continue;
        if (object.findUnder(there, found)) any = true;
    }
    if (any && (listeners || shield)) found.push_back(shared_from_this());
    return any;
}

std::vector<std::shared_ptr<Object>> TouchRouter::under(Point at) const {
    std::vector<std::shared_ptr<Object>> found;
    stage.findUnder(at, found);

    // In front may stand small buttons that the finger only just misses. It means the nearest of them, unless it is on a
    // neighbour: on something that doesn't lie under that button too.
    const auto hit = std::ranges::find_if(found, [&](auto& object) { return object->bounds().contains(at); });
    if (hit == found.begin()) return found;
    std::ranges::sort(found.begin(), hit, {}, [&](auto& object) { return distance(at, object->bounds().middle()); });
    // Say a missed button has its middle at 100 and the finger is at 130: on a panel from 0 to 300
    // the button comes first, on a neighbour from 120 to 160 it is dropped.
    if (hit != found.end() && !(*hit)->bounds().contains(found.front()->bounds().middle())) found.erase(found.begin(), hit);
    return found;
}

std::shared_ptr<Object> TouchRouter::deliver(const std::vector<Ear>& ears, Touch::Phase phase) {
    for (const auto& [object, listener] : ears) {
        if (object->gone || listener->dropped) continue;
        bool taken = false;
        guarded([&] { taken = listener->call({phase, finger.x, finger.y, start.x, start.y, object.get()}); });
        if (taken) return object;
    }
    return nullptr;
}

void TouchRouter::send(Touch::Phase phase) {
    // Collected before the first call, as a listener may remove objects or change their lists.
    std::vector<Ear> ears;
    const auto add = [&](const std::shared_ptr<Object>& object) {
        if (!object->listeners) return;
        for (auto& listener : object->listeners->touch) ears.push_back({object, listener});
    };
    if (focused) add(focused);
    else
        for (auto& object : under(finger)) add(object);
    auto who = deliver(ears, phase);
    if (phase == Touch::began) taker = who;
}

void TouchRouter::press(Point at) {
    if (down) return;
    down = true, moving = dragged = false;
    start = finger = at;
    // Done before began is sent, because a listener may call cancel(), which empties tapped. A
    // shield's own listeners still count, those behind it don't.
    for (auto& object : under(at)) {
        if (object->listeners)
            for (auto& listener : object->listeners->tap) tapped.push_back({object, listener});
        if (object->shield) break;
    }
    send(Touch::began);
}

void TouchRouter::move(Point to) {
    if (!down || to == finger) return;
    finger = to;
    // Stays true for the rest of the touch, so coming back to the start is still reported. A shift
    // by 6, 6 is 8.5 and held back; 8, 8 is 11.3 and sent.
    moving = moving || distance(finger, start) > TREMBLING;
    if (!moving) return;
    takeOver();
    send(Touch::moved);
}

// A drag that goes a scroll view's way leaves the row or button where it began, and is the view's from then on.
void TouchRouter::takeOver() {
    const auto from = focused ? focused : taker.lock();
    if (dragged || !from || from->gone) return;
    for (Object* view = from.get(); view; view = view->group) {
        if (!view->wantsDrag(finger - start)) continue;
        dragged = true;
        // A drag begins beyond 10 and a tap may slide by 20, so between the two the tap has to be
        // dropped here.
        tapped.clear();
        if (view == from.get()) return;
        const auto next = view->shared_from_this();
        // With the focus, the old object alone hears the cancel. next is held meanwhile, since
        // that listener may remove the view.
        focused = from;
        send(Touch::cancelled);
        focused = next;
        return;
    }
}

void TouchRouter::lift() {
    if (!down || lifting) return;
    lifting = true;
    ++lifts;
    const bool wentOut = focused && !focused->shown(); // under the finger: nobody presses what he doesn't see
    send(wentOut ? Touch::cancelled : Touch::ended);
    if (distance(finger, start) <= TAP && !(focused && focused->gone)) {
        std::erase_if(tapped, [](const Ear& ear) { return !ear.object->shown(); });
        // Taken out first, because a listener that calls cancel() would otherwise empty the list
        // being walked.
        const auto ears = std::exchange(tapped, {});
        deliver(ears, Touch::ended);
    }
    end();
}

void TouchRouter::cancel() {
    if (!down) return;
    tapped.clear();
    if (lifting) return; // the touch is over already: its end made this happen
    send(Touch::cancelled);
    end();
}

void TouchRouter::end() {
    down = lifting = false;
    focused = nullptr;
    taker.reset();
    tapped.clear();
}

void TouchRouter::focus(Object& object) {
    // Without a finger down, the focus would outlast end() and catch the next touch.
    if (down) focused = object.shared_from_this();
}
