/*
 * Keeps the tree of objects: which group holds whom, in what order, and where each comes out on
 * the stage. Groups own their children through shared pointers; insert() and leave() keep a
 * child's plain pointer to its group in step with that. Places are worked out on demand by
 * climbing these pointers. Removal has two steps: remove() marks and detaches at once, and
 * Stage::sweep() later calls letGo() to give back what the object held.
 */
#include "engine/display.h"

#include "base/task.h"
#include "engine/inside.h"
#include "engine/inside/listeners.h"
#include "engine/inside/painter.h"

#include <algorithm>
#include <cmath>
#include <numbers>

Object::~Object() = default;

// Taken out of its group, without further ado.
void Object::leave() {
    // Erasing may drop the last owner of this object, so a caller that goes on using it must hold
    // a shared pointer, as remove() and insert() do.
    if (auto* from = std::exchange(group, nullptr))
        std::erase_if(from->children, [&](auto& child) { return child.get() == this; });
}

void Object::remove() {
    if (gone) return;
    const auto self = weak_from_this().lock(); // its group may be the last one to hold it
    forget();
    leave();
    if (auto* parts = Engine::Inside::current(); parts && self) parts->stage.bury(self);
    else release();
}

// Marks the whole subtree at once, so handles to children test false right away, though the
// children stay listed until release().
void Object::forget() {
    gone = true;
    listeners = nullptr;
    if (auto* self = dynamic_cast<Group*>(this))
        for (auto& child : self->children) child->forget();
}

void Object::letGo() {
    if (ownScope) ownScope->close();
    release();
    data.reset();
}

Scope& Object::scope() {
    if (!ownScope) {
        ownScope = std::make_shared<Scope>();
        // letGo() may have run already and would not come back to close it.
        if (gone) ownScope->close();
    }
    return *ownScope;
}

Ref<Group> Object::parent() const {
    return group ? Ref<Group>(std::static_pointer_cast<Group>(group->shared_from_this())) : nullptr;
}

namespace {
auto find(std::vector<std::shared_ptr<Object>>& children, const Object* wanted) {
    return std::find_if(children.begin(), children.end(), [&](auto& child) { return child.get() == wanted; });
}
} // namespace

void Object::toFront() {
    if (!group) return;
    auto& all = group->children;
    const auto at = find(all, this);
    std::rotate(at, at + 1, all.end());
}

void Object::toBack() {
    if (!group) return;
    auto& all = group->children;
    const auto at = find(all, this);
    std::rotate(all.begin(), at, at + 1);
}

void Object::placeBefore(const Ref<>& sibling) {
    if (gone || !sibling || sibling.get() == this || !sibling->group) return;
    auto* target = sibling->group;
    const auto self = shared_from_this();
    if (group != target) target->insert(self);
    // insert() refuses when the target has gone or lies inside this object.
    if (group != target) return;
    auto& all = target->children;
    // Erased before the sibling is looked up, since erasing shifts positions: A before C turns A B
    // C into B A C.
    all.erase(find(all, this));
    all.insert(find(all, sibling.get()), self);
}

Transform Object::place() const {
    if (rotation == 0) return {.xx = scaleX, .yy = scaleY, .x = x, .y = y};
    const float angle = rotation * std::numbers::pi_v<float> / 180, c = std::cos(angle), s = std::sin(angle);
    return {.xx = c * scaleX, .xy = -s * scaleY, .yx = s * scaleX, .yy = c * scaleY, .x = x, .y = y};
}

Transform Object::onStage() const { return group ? group->onStage() * place() : place(); }

Point Object::toStage(Point own) const { return onStage()(own); }

Point Object::fromStage(Point onStagePoint) const {
    const Transform way = onStage();
    // Something scaled to 0 has no inverse, so every point on the stage then maps to (0, 0).
    return way.area() == 0 ? Point{} : way.inverse()(onStagePoint);
}

Box Object::ownBox() const { return {-anchor.x * width, -anchor.y * height, (1 - anchor.x) * width, (1 - anchor.y) * height}; }
Box Object::boxUnder(const Transform& place) const { return place.around(ownBox()); }
Box Object::bounds() const { return boxUnder(onStage()); }

bool Object::shown() const {
    if (gone || !visible || alpha <= 0) return false;
    return !group || group->shown();
}

void Object::setMask(const Picture& picture, float x, float y) {
    mask = picture && !gone ? std::make_unique<Mask>(Mask{picture, x, y}) : nullptr;
    if (mask) picture.texture->mask().prepare();
}

bool Mask::covers(Point own) const {
    return std::abs(own.x - x) <= picture.width / 2 * std::abs(scaleX) &&
           std::abs(own.y - y) <= picture.height / 2 * std::abs(scaleY);
}

void Object::clearMask() { mask = nullptr; }

Group::~Group() {
    // Handles may keep children alive longer than the group, and their pointer to it would dangle.
    for (auto& child : children) child->group = nullptr;
}

void Group::insert(const std::shared_ptr<Object>& child) {
    if (!child || child->gone || child.get() == this) return;
    if (gone) {
        if (!child->group) child->remove(); // made for a group that has gone
        return;
    }
    // A ring would make onStage() and shown() climb without end.
    for (const Group* above = Object::group; above; above = above->Object::group)
        if (above == child.get()) return; // nobody stands in his own child
    // The parameter is only a reference, perhaps to the very entry that leave() erases, so a copy
    // must hold the child meanwhile.
    const auto keep = child;
    child->leave();
    child->group = this;
    children.push_back(keep);
}

Ref<> Group::child(size_t index) const { return index < children.size() ? Ref<>(children[index]) : nullptr; }

// The test for gone also ends the loop: in a removed group the children are marked too, so their
// remove() returns early and the list would never shrink.
void Group::removeChildren() {
    while (!gone && !children.empty()) children.back()->remove(); // those of a removed group go with it
}

void Group::draw(Painter& painter) {
    for (auto& child : children) painter.draw(*child);
}

Transform Group::place() const {
    const Transform own = Object::place();
    return origin == Point{} ? own : own * Transform{.x = -origin.x, .y = -origin.y};
}

// Hands the full transformation down to each child instead of turning a finished box, which would
// grow too large under rotation. Without any extent the result is a single point, where the origin
// comes out.
Box Group::boxUnder(const Transform& place) const {
    Box all{};
    for (auto& child : children)
        if (child->visible) all = all.joined(child->boxUnder(place * child->place()));
    if (!all.empty()) return all;
    const Point nothing = place(origin);
    return {nothing.x, nothing.y, nothing.x, nothing.y};
}

Box Group::ownBox() const { return boxUnder({}); }

// An empty group keeps its origin, since boxUnder() then returns that very point.
void Group::centreOrigin() { origin = ownBox().middle(); }

void Group::release() {
    for (auto& child : std::exchange(children, {})) {
        child->group = nullptr;
        child->letGo();
    }
}

Ref<Group> Group::group(GroupOptions options) {
    auto made = make<Group>();
    made->x = options.x, made->y = options.y;
    made->setScale(options.scale);
    made->rotation = options.rotation, made->alpha = options.alpha, made->visible = options.visible;
    return made;
}

Stage::Stage() : top(std::make_shared<Group>()) {}

Stage::~Stage() {
    top->remove();
    sweep();
}

void Stage::sweep() {
    while (!buried.empty() || !stills.empty()) { // giving back may remove more
        // The list is swapped out first, because letGo() may bury more and upset a running loop;
        // the outer loop picks those up.
        for (auto& object : std::exchange(buried, {})) object->letGo();
        for (auto& object : std::exchange(stills, {})) end(*object);
    }
}

Ref<Shape> blocker(Group& parent, BlockerOptions options) {
    const auto& area = screen();
    // One unit beyond each edge, in the parent's coordinates: directly on an unmoved stage, an
    // unscaled parent at x 960 gives from.x = -961. Worked out once, so the veil moves along with
    // the parent afterwards.
    const Point from = parent.fromStage({-1, -1}), to = parent.fromStage({area.width + 1, area.height + 1});
    auto veil = parent.rect({.x = from.x,
                             .y = from.y,
                             .width = to.x - from.x,
                             .height = to.y - from.y,
                             .color = options.color,
                             .anchor = topLeft,
                             .alpha = options.alpha});
    veil->shield = true;
    veil->onTouch([](const Touch&) { return true; });
    veil->onTap([](const Touch&) { return true; });
    return veil;
}
