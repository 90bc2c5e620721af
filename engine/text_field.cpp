/*
 * Runs a one-line field for typing, with a blinking caret. One reference in the engine says which
 * field has the keyboard; takeKeyboard() and leaveKeyboard() move it and switch SDL's text input
 * along with it. Finished letters are in content, those still being composed in undecided: show()
 * puts both on the label, while text() gives only the first.
 */
#include "base/letters.h"
#include "engine/inside.h"
#include "engine/widgets.h"

#include <SDL_keyboard.h>

TextField::TextField(TextFieldOptions wanted) : options(std::move(wanted)) {
    x = options.x, y = options.y, width = options.width, height = options.height;
    label = Group::text("", {.size = options.size, .color = options.color, .font = options.font, .translate = false});
    caret = rect({.width = 3, .height = options.size, .color = options.color, .visible = false});
    shield = true;
    onTouch([this](const Touch& touch) {
        if (touch.phase == Touch::ended) takeKeyboard();
        return true;
    });
    onTap([](const Touch&) { return true; });
}

Ref<TextField> textField(Group& parent, TextFieldOptions options) { return parent.make<TextField>(std::move(options)); }

bool TextField::typing() const {
    auto* parts = Engine::Inside::current();
    return parts && parts->keyboard && parts->keyboard.get() == this;
}

void TextField::tell(Event event) {
    if (onEvent && !removed()) guarded([&] { onEvent(event); });
}

void TextField::takeKeyboard() {
    if (removed() || typing()) return;
    auto& keyboard = Engine::Inside::current()->keyboard;
    // The other field has to leave first: leaveKeyboard() does nothing once the reference points
    // elsewhere, and it stops the text input that is started below.
    if (auto other = keyboard.as<TextField>()) other->leaveKeyboard();
    keyboard = Ref<>(shared_from_this());
    SDL_StartTextInput();
    tell(began);
}

void TextField::leaveKeyboard() {
    if (!typing()) return;
    Engine::Inside::current()->keyboard = nullptr;
    SDL_StopTextInput();
    undecided.clear();
    show();
    tell(ended);
}

std::string TextField::text() const { return content; }

void TextField::setText(const std::string& text) {
    if (removed()) return;
    content = text;
    undecided.clear();
    show();
}

void TextField::typed(const std::string& letters) {
    undecided.clear();
    std::string_view rest = letters;
    // Takes whole letters from the front until the field is full: with longest 5 and 3 letters
    // there, "abcd" adds "ab". 0 means no limit.
    while (!rest.empty() && (options.longest == 0 || countLetters(content) < options.longest)) {
        const auto before = rest;
        takeLetter(rest);
        content += before.substr(0, before.size() - rest.size());
    }
    show();
    tell(editing);
}

void TextField::composing(const std::string& letters) {
    undecided = letters;
    show();
}

void TextField::erase() {
    if (content.empty()) return;
    // é has two bytes, c3 a9: from a9 the loop steps back to c3, and both go.
    size_t last = content.size() - 1;
    while (last > 0 && (static_cast<unsigned char>(content[last]) & 0xc0) == 0x80) --last; // to the letter's first byte
    content.resize(last);
    show();
    tell(editing);
}

void TextField::submit() { tell(submitted); }

// A text longer than the field shows its end.
void TextField::show() {
    label->set(content + undecided);
    // Stays at 0 while the text fits. In a field of 200, a label of 260 and a caret of 3 give -33,
    // so draw() puts the caret at -33 + 130 + 3 = 100, half of the field's width.
    label->x = std::min(0.0f, (width - label->width) / 2 - caret->width);
}

void TextField::draw(Painter& painter) {
    constexpr Millis blink = 500ms;
    // Shown in even half seconds: from 0 to 499 ms, then hidden from 500 to 999.
    caret->visible = typing() && engine().clock.now() / blink % 2 == 0;
    caret->x = label->x + label->width / 2 + caret->width;
    painter.clipped(ownBox(), [&] { Group::draw(painter); });
}

Box TextField::ownBox() const { return Object::ownBox(); }

bool TextField::findUnder(Point own, std::vector<std::shared_ptr<Object>>& found) {
    return Object::findUnder(own, found); // the whole field, written or not
}

void TextField::release() {
    Group::release();
    onEvent = nullptr;
}
