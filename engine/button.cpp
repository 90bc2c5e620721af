#include "engine/widgets.h"

namespace {
constexpr float ASTRAY = 20;            // so far off the button the press is dead
constexpr float FINGER = 116;           // so wide a finger wants a button: a smaller one is also hit beside its picture
constexpr Color DARKER = rgb(0xC8C8C8); // a picture that is its own pressed one

Box grown(const Box& box, float x, float y) { return {box.left - x, box.top - y, box.right + x, box.bottom + y}; }
} // namespace

Button::Button(ButtonOptions wanted) : id(wanted.id), options(std::move(wanted)) {
    x = options.x, y = options.y;
    setScale(options.scale);
    picture = image(options.up, {.anchor = options.anchor});
    shield = true;
    onTap([](const Touch&) { return true; });
    onTouch([this](const Touch& touch) { return touched(touch); });
}

Ref<Button> button(Group& parent, ButtonOptions options) {
    if (!options.up || !options.down) return nullptr;
    return parent.make<Button>(std::move(options));
}

void Button::setFrames(const Frame& up, const Frame& down) {
    options.up = up, options.down = down;
    picture->setFrame(pressed() ? down : up);
}

void Button::face(bool pressed) {
    if (pressed == down) return;
    down = pressed;
    picture->setFrame(down ? options.down : options.up);
    const bool alike = options.up.texture == options.down.texture && options.up.area == options.down.area;
    picture->tint = down && alike ? DARKER : white;
    if (onFace) onFace(down);
}

bool Button::findUnder(Point own, std::vector<std::shared_ptr<Object>>& found) {
    if (Group::findUnder(own, found)) return true;
    const Box box = picture->bounds();
    const auto beside = [](float side) { return std::clamp((FINGER - side) / 2, 0.0f, ASTRAY); };
    if (enabled && grown(box, beside(box.width()), beside(box.height())).contains(toStage(own)))
        found.push_back(shared_from_this());
    return false;
}

bool Button::touched(const Touch& touch) {
    if (!enabled && !holding) return true;
    Touch reported = touch;
    if (touch.phase == Touch::began) {
        holding = true, dead = false;
        takeFocus();
    } else if (!holding) {
        return true; // a finger that came down elsewhere
    }
    const bool near = grown(picture->bounds(), ASTRAY, ASTRAY).contains({touch.x, touch.y});
    if (!near || !enabled) dead = true;
    const bool over = touch.phase == Touch::ended || touch.phase == Touch::cancelled;
    if (over) holding = false;
    if (over && dead) reported.phase = Touch::cancelled;
    face(!over && !dead);

    // What the press does may remove the button; its callbacks live until the end of the frame.
    if (options.onEvent) options.onEvent(reported);
    else if (reported.phase == Touch::began && options.onPress) options.onPress();
    else if (reported.phase == Touch::ended && options.onRelease) options.onRelease();
    return true;
}

void Button::release() {
    Group::release();
    options = {};
    onFace = nullptr;
}
