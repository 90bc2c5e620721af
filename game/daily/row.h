// A sentence of words and pictures.
#pragma once
#include "base/letters.h"
#include "engine/display.h"

// Sets the group's children side by side around its origin, and shrinks it where that is wider than its room.
inline void lineUp(Group& row, float room) {
    constexpr float gap = 14;
    float x = 0;
    for (size_t i = 0; i < row.count(); ++i) {
        const auto piece = row.child(i);
        if (const auto text = piece.as<Text>(); text && i > 0 && closesUp(text->content())) x -= gap;
        piece->x = x + piece->width * piece->scaleX / 2;
        x += piece->width * piece->scaleX + gap;
    }
    const float width = x - gap;
    for (size_t i = 0; i < row.count(); ++i) row.child(i)->x -= width / 2;
    if (width > room) row.setScale(room / width);
}
