/*
 * Builds a framed panel on a veil above the game and gives it text lines and buttons. The
 * constructor cancels the current touches, draws the frame and registers a callback that lifts the
 * sheet to the front again and again. Button actions pass through the sheet's scope and run from a
 * timer after the touch has been handled. Destruction closes the scope before it takes the group
 * off the stage.
 */
#include "engine/phone/phone_sheet.h"

#include "engine/engine.h"
#include "engine/inside.h"

namespace {
constexpr Color ink = rgb(0x1E1450), gold = rgb(0xFFC933), brown = rgb(0x873B21);
constexpr float buttonHeight = 96;
} // namespace

PhoneSheet::PhoneSheet(std::string_view title, Options options) : width(options.width), height(options.height) {
    Engine::Inside::current()->touches.cancel(); // what the finger was doing in the game ends here
    whole = ::stage().group();
    blocker(*whole, {.color = ink, .alpha = options.veil});
    // The panel's origin is the screen's centre, so what lies on it counts from there: with a
    // height of 700 the title sits at -350 + 85 = -265.
    const auto middle = ::screen().middle();
    panel = whole->group({.x = middle.x, .y = middle.y});
    panel->rect({.y = 10, .width = width, .height = height, .color = ink, .corner = 52, .alpha = 0.35f});
    panel->rect({.width = width, .height = height, .color = gold, .corner = 52, .stroke = 5, .strokeColor = ink});
    panel->rect(
        {.width = width - 34, .height = height - 34, .color = options.panel, .corner = 40, .stroke = 3, .strokeColor = brown});
    if (!title.empty()) line(title, -height / 2 + 85, 64);

    // What the game puts on the stage meanwhile comes up behind the sheet.
    const auto frame = engine().frames.add([whole = whole](Millis) {
        whole->toFront();
        return bool(whole);
    });
    // The frame list belongs to the engine; when that has ended before the sheet, there is nothing
    // to take the callback from.
    scope.onClose([frame] {
        if (hasEngine()) engine().frames.remove(frame);
    });
}

PhoneSheet::~PhoneSheet() {
    // Closed by hand, because as a member the scope would outlive this body and the callback would
    // still be registered while the group is removed.
    scope.close();
    whole->remove();
}

Ref<Text> PhoneSheet::line(std::string_view text, float y, float size) {
    return panel->text(text, {.y = y, .size = size, .color = brown, .width = width - 120, .translate = false});
}

void PhoneSheet::button(std::string_view label, Point middle, Paint paint, std::function<void()> action, float buttonWidth) {
    // A tenth of 96 is 9.6: the face is drawn 4.8 above the middle, and pressing moves it down by
    // 4.8, over the lip.
    const float lip = buttonHeight / 10;
    auto whole = panel->group({.x = middle.x, .y = middle.y});
    auto plate = whole->rect({.width = buttonWidth,
                              .height = buttonHeight,
                              .color = paint.lip,
                              .corner = 34,
                              .stroke = 4,
                              .strokeColor = paint.outline});
    auto face = whole->group();
    face->rect({.y = -lip / 2, .width = buttonWidth - 8, .height = buttonHeight - 8 - lip, .color = paint.face, .corner = 30});
    face->text(label, {.y = -lip / 2, .size = 44, .color = white, .maxWidth = buttonWidth - 50, .translate = false});
    whole->onTouch([=, action = scope.guard(std::move(action))](const Touch& touch) {
        // With the focus the button also follows a finger that has left it: sliding off raises the
        // face, sliding back lowers it.
        if (touch.phase == Touch::began) touch.target->takeFocus();
        const bool inside = plate->bounds().contains({touch.x, touch.y});
        face->y = inside && touch.phase <= Touch::moved ? lip / 2 : 0;
        // Only a finger lifted over the plate counts; a cancelled touch or one that ends elsewhere
        // just raises the face.
        if (touch.phase == Touch::ended && inside) engine().timers.after(0ms, action); // it may close the sheet
        return true;
    });
}
