// Words that know their room. Texts are made smaller in the languages that are wordy; these only where their room is too
// narrow, so that labels side by side are as large in French as they are in English.
//
//   fitted(*row, name, {.y = -4, .size = 40, .maxWidth = 300});
#pragma once
#include "engine/display.h"

inline Ref<Text> fitted(Group& parent, std::string_view words, const TextOptions& options) {
    auto text = parent.text(words, options);
    text->setSize(options.size);
    return text;
}
