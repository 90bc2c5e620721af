/*
 * Sets the pictures side by side from 0 and shifts them all afterwards, because the alignment
 * needs the full width, which is known only at the end.
 */
#include "game/kit/digits.h"

Ref<Group> digits(Group& parent, const Art& sheet, std::string_view characters, const DigitsOptions& options) {
    auto row = parent.group({.x = options.x, .y = options.y, .scale = options.scale});
    float width = 0;
    for (char c : characters) {
        const auto frame = sheet[std::string(1, c)];
        if (!frame) continue;
        if (width > 0) width += options.gap;
        row->image(frame, {.x = width, .anchor = left});
        width += frame.area.width();
    }
    // Widths 20 and 30 with a gap of -4 stand at 0 and 16 and make 46; centred, they move by 23 to
    // -23 and -7.
    const float shift = options.align == Align::left ? 0 : options.align == Align::right ? width : width / 2;
    for (size_t i = 0; i < row->count(); ++i) row->child(i)->x -= shift;
    return row;
}
