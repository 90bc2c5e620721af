// Words that know their room. Texts are made smaller in the languages that are wordy; these only where their room is too
// narrow, so that labels side by side are as large in French as they are in English.
//
//   fitted(*row, name, {.y = -4, .size = 40, .maxWidth = 300});
#pragma once
#include "engine/display.h"
#include "game/kit/ink.h"

inline Ref<Text> fitted(Group& parent, std::string_view words, const TextOptions& options) {
    auto text = parent.text(words, options);
    text->setSize(options.size);
    return text;
}

// The number that a caption speaks of, in gold behind it.
inline Ref<Text> goldBehind(const Ref<Text>& caption, float size, std::string_view number = {}) {
    return caption->parent()->text(number, {.x = caption->x + caption->width + 18,
                                            .y = caption->y,
                                            .size = size,
                                            .color = rgb(0xFFD94A),
                                            .anchor = left,
                                            .translate = false,
                                            .outline = ink::line});
}
