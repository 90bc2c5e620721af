/*
 * Turns a text into placed lines. layOut cuts it at line feeds, addWrapped breaks each piece where
 * it grows wider than the wrap, and measured splits a line into runs of one face and script and
 * adds up their widths. Faces measure for a size of 1, so widths and heights are multiplied by the
 * wanted size. Wrapping measures a line anew for each possible end, so long paragraphs cost the
 * most.
 */
#include "engine/inside/text_layout.h"

#include "base/letters.h"

#include <unicode/ubrk.h>
#include <unicode/utext.h>

namespace {
// Scripts whose letters change with their neighbours. All others need no help.
const char* scriptOf(char32_t letter) {
    struct Range {
        char32_t from, to;
        const char* script;
    };
    static constexpr Range ranges[]{{0x0590, 0x05ff, "Hebr"}, {0x0600, 0x06ff, "Arab"}, {0x0750, 0x077f, "Arab"},
                                    {0x0900, 0x097f, "Deva"}, {0x0980, 0x09ff, "Beng"}, {0x0b80, 0x0bff, "Taml"},
                                    {0x0e00, 0x0e7f, "Thai"}, {0xfb50, 0xfdff, "Arab"}, {0xfe70, 0xfeff, "Arab"}};
    for (const auto& range : ranges)
        if (letter >= range.from && letter <= range.to) return range.script;
    return nullptr;
}

bool silent(char32_t letter) { // joiners and picture selectors, which fonts draw as boxes
    return letter < 0x20 || letter == 0x200b || letter == 0x200d || letter == 0xfeff || (letter >= 0xfe00 && letter <= 0xfe0f);
}

bool isDigit(char letter) { return letter >= '0' && letter <= '9'; }

TextLine measured(Fonts& fonts, std::string_view words, Face* face, float size) {
    TextLine line;
    while (!words.empty()) {
        const auto before = words;
        const auto letter = takeLetter(words);
        if (silent(letter)) continue;
        // A blank joins the run before it, whatever face was asked for, so that blanks alone don't
        // split a run.
        const bool blank = letter == ' ' && !line.runs.empty();
        auto* holder = blank ? line.runs.back().face : fonts.holding(letter, face);
        const char* script = blank ? line.runs.back().script : scriptOf(letter);
        if (line.runs.empty() || line.runs.back().face != holder || line.runs.back().script != script)
            line.runs.push_back({holder, {}, script});
        // With narrowPoint, "4.99" gets a hair space on both sides of its point. "4." and ".5"
        // stay as they are, since a digit must stand before the point in the same run and another
        // right after it.
        auto& letters = line.runs.back().letters;
        if (letter == U'\ufffd') letters += "\ufffd";
        else if (letter == '.' && holder->narrowPoint && !letters.empty() && isDigit(letters.back()) && !words.empty() &&
                 isDigit(words[0]))
            letters += "\u200a.\u200a";
        else letters += before.substr(0, before.size() - words.size());
        if (letter == ' ' && holder->narrowBlank) letters += ' ';
    }
    // Runs stand side by side: widths of 30 and 20 give x = 0 and 30, and a line of 50.
    for (auto& run : line.runs) {
        run.x = line.width;
        run.width = run.face->width(run.letters) * size;
        line.width += run.width;
    }
    return line;
}

// Korean sets blanks, and its words stay whole.
bool insideKorean(std::string_view words, size_t at) {
    const auto korean = [](std::string_view text) {
        const auto letter = text.empty() ? 0 : takeLetter(text);
        return letter >= 0xac00 && letter <= 0xd7a3;
    };
    // A Korean syllable takes three bytes in UTF-8, so the letter before the break starts at at -
    // 3. At the text's end nothing follows, and that break stays.
    return at >= 3 && korean(words.substr(at - 3)) && korean(words.substr(at));
}

// Where a line may end, in bytes. Knows the words of scripts that set no blanks.
std::vector<size_t> breaks(std::string_view words) {
    struct Iterator {
        UErrorCode error = U_ZERO_ERROR;
        UBreakIterator* rules = ubrk_open(UBRK_LINE, "en", nullptr, 0, &error);
        ~Iterator() { ubrk_close(rules); }
    };
    // Opened once and given a new text by each call, so two threads must not be in here together.
    static const Iterator iterator;
    // Without rules the only break is the end, and the text stays on one line.
    if (!iterator.rules) return {words.size()};
    UErrorCode error = U_ZERO_ERROR;
    UText text = UTEXT_INITIALIZER;
    utext_openUTF8(&text, words.data(), static_cast<int64_t>(words.size()), &error);
    ubrk_setUText(iterator.rules, &text, &error);
    std::vector<size_t> ends;
    // The start of the text is not reported as a break, but its end is; addWrapped needs that one
    // to reach the last word.
    for (auto at = ubrk_first(iterator.rules); (at = ubrk_next(iterator.rules)) != UBRK_DONE;)
        if (!insideKorean(words, at)) ends.push_back(at);
    utext_close(&text);
    return ends;
}

// For a line of blanks alone the search gives npos, which wraps to 0 when 1 is added, and the
// result is empty.
std::string_view trimmed(std::string_view line) { return line.substr(0, line.find_last_not_of(' ') + 1); }

void addWrapped(Fonts& fonts, std::string_view words, Face* face, const TextMeasure& measure, std::vector<TextLine>& lines) {
    auto line = measured(fonts, words, face, measure.size);
    if (measure.wrap <= 0 || line.width <= measure.wrap) {
        lines.push_back(std::move(line));
        return;
    }
    // The current line begins at start, and best is that line up to fits, the last end taken. With
    // letters and blanks 10 wide and a wrap of 100, "aaa bbb ccc" has ends 4, 8 and 11: 30 and 70
    // fit, 110 doesn't, so "aaa bbb" goes out and "ccc" starts at 8.
    size_t start = 0, fits = 0;
    TextLine best;
    for (const size_t end : breaks(words)) {
        auto longer = measured(fonts, trimmed(words.substr(start, end - start)), face, measure.size);
        // A piece too wide by itself is still taken when nothing stands before it on the line;
        // otherwise an empty line would go out.
        if (longer.width > measure.wrap && fits > start) {
            lines.push_back(std::move(best));
            start = fits;
            longer = measured(fonts, trimmed(words.substr(start, end - start)), face, measure.size);
        }
        fits = end;
        best = std::move(longer);
    }
    lines.push_back(std::move(best));
}
} // namespace

// Without any face the layout has no lines. Otherwise it has at least one, even for an empty text,
// and the height below relies on that when it subtracts 1. A line feed at the end adds an empty
// line.
TextLayout layOut(Fonts& fonts, std::string_view words, const TextMeasure& measure) {
    TextLayout layout{.size = measure.size};
    auto* face = fonts.find(measure.font);
    if (!face) return layout;
    while (true) {
        const auto end = words.find('\n');
        addWrapped(fonts, words.substr(0, end), face, measure, layout.lines);
        if (end == words.npos) break;
        words.remove_prefix(end + 1);
    }
    // Baselines follow the requested face, even where other faces fill in. With ascent 0.8,
    // descent 0.2, lineHeight 1.2 and size 10, three lines stand at 8, 20 and 32, and the height
    // is 34.
    for (size_t i = 0; i < layout.lines.size(); ++i) {
        layout.lines[i].baseline = (face->ascent + face->lineHeight * i) * measure.size;
        layout.width = std::max(layout.width, layout.lines[i].width);
    }
    layout.height = (face->ascent + face->descent + face->lineHeight * (layout.lines.size() - 1)) * measure.size;
    return layout;
}
