/*
 * Makes picture buttons with a press sound and up to two captions. newButton() builds the Button
 * from translated options, then hangs the captions on its middle and hooks onFace, so that they
 * move as the button goes down and up. pressable() is the plain variant with one picture and no
 * captions.
 */
#include "game/kit/new_button.h"

#include "game/kit/audio_manager.h"
#include "game/kit/texture_manager.h"

namespace {
ButtonOptions plain(const NewButtonOptions& options) {
    return {.up = options.up,
            .down = options.down,
            .x = options.x,
            .y = options.y,
            .anchor = options.anchor,
            .scale = options.scale,
            .id = options.id,
            .onPress =
                [sound = options.sound, action = options.onPress] {
                    // The sound is a string_view, so its characters must outlive the button; those
                    // of a literal do.
                    if (!sound.empty()) playSound(sound);
                    if (action) action();
                },
            .onRelease = options.onRelease,
            .onEvent = options.onEvent};
}
} // namespace

NewButton::NewButton(const NewButtonOptions& options) : Button(plain(options)) {}

Ref<NewButton> newButton(Group& parent, const NewButtonOptions& options) {
    if (!options.up || !options.down) return {};
    auto button = parent.make<NewButton>(options);
    const float width = options.up.area.width(), height = options.up.area.height();
    const float drop = options.moveBtnOff ? 0 : height * 0.05f; // captions rest above their place and drop by this
    // The way from the anchor to the picture's middle: at 200 wide, anchor.x 0 gives 100 and 0.5
    // gives 0.
    const Point middle{width * (0.5f - options.anchor.x), height * (0.5f - options.anchor.y)};
    const auto caption = [&](const Caption& c, Point at) {
        const Point end = c.align == Align::left ? left : c.align == Align::right ? right : centre;
        return button->text(c.text, {.x = at.x + c.x,
                                     .y = at.y + c.y,
                                     .size = c.size,
                                     .color = c.color,
                                     .font = fontFor("normal_font"),
                                     .width = c.width,
                                     .height = c.height,
                                     .align = c.align,
                                     .anchor = c.width > 0 ? centre : end,
                                     .maxWidth = c.maxWidth > 0 ? c.maxWidth : width * 0.84f,
                                     .outline = c.outline.value_or(c.color == white ? ink::line : 0),
                                     .outlineColor = c.outlineColor});
    };
    // Without a first caption the second is left out too, and txt and txt2 stay empty.
    if (options.txt.text.empty()) return button;
    const Point rest{middle.x, middle.y - drop};
    button->txt = caption(options.txt, rest);
    // The second caption adds its offset to that of the first: with y -32 and 74 it stands 42 from
    // the resting point.
    if (!options.txt2.text.empty()) button->txt2 = caption(options.txt2, {rest.x + options.txt.x, rest.y + options.txt.y});
    // The resting heights are kept as absolute values, so repeated presses don't add up. At height
    // 120 the captions rest 6 higher than their place and come down by 6 when pressed.
    button->onFace = [txt = button->txt, txt2 = button->txt2, y1 = button->txt->y, y2 = button->txt2->y, drop](bool down) {
        txt->y = y1 + (down ? drop : 0);
        txt2->y = y2 + (down ? drop : 0);
    };
    return button;
}

Ref<Button> pressable(Group& parent, const Frame& picture, Point at, std::function<void()> onRelease) {
    return button(parent, {.up = picture,
                           .down = picture,
                           .x = at.x,
                           .y = at.y,
                           .onPress = [] { playSound(sounds::BUTTON_SUB); },
                           .onRelease = std::move(onRelease)});
}
