// Breaks a text into lines, and lines into runs of letters that one font can draw.
#pragma once
#include "engine/display.h"
#include "engine/inside/fonts.h"

struct TextRun {
    Face* face;
    std::string letters;
    const char* script = nullptr; // for those whose letters join or stack: "Thai", "Arab" ...
    float x = 0, width = 0;
};

struct TextLine {
    std::vector<TextRun> runs;
    float width = 0, baseline = 0;
};

struct TextLayout {
    std::vector<TextLine> lines; // in units; a line's runs count from its left end
    float size = 0;              // of the letters
    float width = 0, height = 0;
};

struct TextMeasure {
    std::string font;
    float size;
    float wrap = 0; // 0: only where the text breaks itself
};

TextLayout layOut(Fonts& fonts, std::string_view words, const TextMeasure& measure);
