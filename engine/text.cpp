// Text objects: laid out when they change, drawn once for the size that they have on the screen.
#include "engine/inside.h"
#include "engine/inside/coverage.h"
#include "engine/inside/text_layout.h"

#include <SDL_ttf.h>
#include <cmath>

namespace {
// Shared by all texts, but read only when Group::text() makes one: new rules don't change the
// texts that exist.
TextRules rules;
constexpr float SMALLEST = 12;
constexpr float READABLE = 32; // on a phone: no language makes its texts smaller than this

// Script and direction stay set on the font, which other runs may share, so they are set anew
// before each run is drawn. A run without a script counts as Latin.
void prepare(TTF_Font* font, const TextRun& run) {
    const std::string_view script = run.script ? run.script : "Latn";
    TTF_SetFontScriptName(font, script.data());
    TTF_SetFontDirection(font, script == "Arab" || script == "Hebr" ? TTF_DIRECTION_RTL : TTF_DIRECTION_LTR);
}

// A line of 40 in a room of 100 starts at 0, 60 or 30 for left, right or middle.
float start(Align align, float room, float width) {
    return align == Align::left ? 0 : align == Align::right ? room - width : (room - width) / 2;
}
} // namespace

void setTextRules(TextRules next) { rules = std::move(next); }

struct Text::Drawn {
    TextLayout layout;
    std::shared_ptr<Texture> picture;
    float margin = 0;  // around the letters, in units
    float scale = 0;   // pixels to a unit that they were drawn for
    bool plain = true; // white letters that take any colour; else with their edges, to fade as one
    Transform place;   // where they were seen last

    void draw(float pixelsPerUnit, const TextOptions& options);
};

namespace {
// The same letters one over another make edges and outlines. Lengths are pixels.
struct Layer {
    Color color;
    float alpha = 1;
    Point shift = {};
    float line = 0; // around the letters
};

// Back to front, as they are painted. A text without edges is one white layer, whose colour comes
// as a tint at drawing, so a new colour needs no new picture.
std::vector<Layer> layersOf(const TextOptions& options, float size) {
    if (options.embossed) {
        const float edge = std::max(1.0f, size * 0.03f);
        return {{white, 0.6f, {-edge, -edge}}, {black, 0.6f, {edge, edge}}, {options.color}};
    }
    if (options.outline <= 0) return {{white}};
    // Letters of 40 pixels with outline 0.1 get a line of 2 pixels; the first layer is the same
    // outline 2.8 pixels lower, as a shadow.
    const float line = size * options.outline / 2;
    return {{options.outlineColor, 1, {0, size * 0.07f}, line}, {options.outlineColor, 1, {}, line}, {options.color}};
}

uint32_t pixelOf(const Layer& layer) {
    const auto byte = [&](float part) {
        return static_cast<uint32_t>(std::lround(std::clamp(part, 0.0f, 1.0f) * layer.alpha * 255));
    };
    return byte(layer.color.r) | byte(layer.color.g) << 8 | byte(layer.color.b) << 16 | byte(1) << 24;
}

void addLetters(Coverage& letters, const TextLayout& layout, Align align, float scale, int room) {
    for (const auto& line : layout.lines)
        for (const auto& run : line.runs) {
            auto* font = run.face->at(layout.size * scale);
            prepare(font, run);
            const auto drawn = own(TTF_RenderUTF8_Shaded(font, run.letters.c_str(), {255, 255, 255, 255}, {0, 0, 0, 255}));
            const float x = (start(align, layout.width, line.width) + run.x) * scale;
            // The picture of a run begins at the font's ascent above the baseline, hence the
            // subtraction. A run that can't be drawn gives null and is left out.
            const float y = line.baseline * scale - static_cast<float>(TTF_FontAscent(font));
            if (drawn) letters.add(*drawn, static_cast<int>(std::lround(x)) + room, static_cast<int>(std::lround(y)) + room);
        }
}

void paintLayers(SDL_Surface& paper, const Coverage& letters, const std::vector<Layer>& layers) {
    const auto whole = [](float pixels) { return static_cast<int>(std::lround(pixels)); };
    static Coverage outlined;
    // Looks at the first layer alone, so in layersOf() a layer with a line has to come first, or
    // the loop below would paint what an earlier text left in outlined.
    if (layers[0].line > 0) outlined.widen(letters, whole(layers[0].line)); // all that have a line have the same
    SDL_FillRect(&paper, nullptr, 0);
    for (const auto& layer : layers)
        (layer.line > 0 ? outlined : letters).paint(paper, pixelOf(layer), whole(layer.shift.x), whole(layer.shift.y));
}
} // namespace

// All lines and layers as one picture. It is painted when it first shows on the screen.
void Text::Drawn::draw(float pixelsPerUnit, const TextOptions& options) {
    constexpr int LARGEST = 8192;
    scale = pixelsPerUnit;
    picture = nullptr;
    const auto layers = layersOf(options, layout.size * scale);
    plain = layers.size() == 1;
    int room = 1; // an empty pixel around makes smooth edges
    // Room for the layer that reaches farthest: a line of 2 shifted by 2.8 needs 1 + 5 = 6 pixels.
    for (const auto& layer : layers)
        room = std::max(room,
                        1 + static_cast<int>(std::ceil(layer.line + std::max(std::abs(layer.shift.x), std::abs(layer.shift.y)))));
    margin = static_cast<float>(room) / scale;
    const int width = static_cast<int>(std::ceil(layout.width * scale)) + 2 * room;
    const int height = static_cast<int>(std::ceil(layout.height * scale)) + 2 * room;
    // picture stays null then, and Text::draw() returns without drawing.
    if (width > LARGEST || height > LARGEST) return;
    picture =
        std::make_shared<Texture>("", Point(width, height), [this, layers, room, align = options.align](SDL_Surface& paper) {
            static Coverage letters;
            letters.clear(paper.w, paper.h);
            addLetters(letters, layout, align, scale, room);
            paintLayers(paper, letters, layers);
            return true;
        });
}

void Text::set(std::string_view content) {
    if (removed() || content == words) return;
    words = content;
    layOut();
}

void Text::setSize(float size) {
    if (removed() || size == options.size) return;
    options.size = size;
    layOut();
}

void Text::setColor(Color color) {
    if (removed() || color == options.color) return;
    options.color = color;
    if (drawn && !drawn->plain) drawn->picture = nullptr;
}

void Text::layOut() {
    auto* parts = Engine::Inside::current();
    if (!parts) return;
    if (!drawn) drawn = std::make_shared<Drawn>();
    TextMeasure measure{options.font, std::max(options.size, SMALLEST), options.width};
    drawn->layout = ::layOut(parts->fonts, words, measure);
    if (options.maxWidth > 0 && drawn->layout.width > options.maxWidth) {
        // A text of size 40 that comes out 400 wide with maxWidth 200 is laid out again at 20.
        // SMALLEST wins over maxWidth, so a long text can still be wider.
        measure.size = std::max(SMALLEST, measure.size * options.maxWidth / drawn->layout.width);
        drawn->layout = ::layOut(parts->fonts, words, measure);
    }
    drawn->picture = nullptr;
    width = options.width > 0 ? options.width : drawn->layout.width;
    height = options.height > 0 ? options.height : drawn->layout.height;
}

void Text::draw(Painter& painter) {
    if (!drawn || drawn->layout.lines.empty() || words.empty()) return;
    auto& place = painter.place();
    const float scale = painter.pixelsPerUnit();
    // At rest means the same transform as at the last drawing. A moving text keeps its picture
    // until it is stretched by more than half: one drawn at 2 pixels to a unit lasts up to 3. When
    // painted on the move it gets at least the stage's scale, so a text that starts tiny isn't
    // painted over and over.
    const bool still = place == drawn->place;
    drawn->place = place;
    if (scale <= 0) return;
    // While it grows or shrinks, a text is stretched; once at rest it is drawn anew, sharp.
    if (!drawn->picture || (still && scale != drawn->scale) || scale > 1.5f * drawn->scale)
        drawn->draw(still ? scale : std::max(scale, painter.pixelsPerStageUnit()), options);
    if (!drawn->picture) return;

    const Point size = drawn->picture->size();
    const Box box = ownBox();
    Point at{box.left + start(options.align, width, drawn->layout.width) - drawn->margin, box.top - drawn->margin};
    if (still && place.xy == 0 && drawn->scale == scale) { // pixel on pixel
        // The corner is rounded on the screen and brought back to units: 10.4 pixels become 10, so
        // a pixel of the picture falls on one of the screen and isn't smeared over two.
        const Point pixel = place(at);
        at = place.inverse()({std::round(pixel.x), std::round(pixel.y)});
    }
    painter.picture(drawn->picture, {0, 0, size.x, size.y},
                    {at.x, at.y, at.x + size.x / drawn->scale, at.y + size.y / drawn->scale},
                    {.tint = drawn->plain ? options.color : white});
}

void Text::release() { drawn = nullptr; }

Ref<Text> Group::text(std::string_view content, TextOptions options) {
    auto made = make<Text>();
    made->x = options.x, made->y = options.y;
    made->anchor = options.anchor;
    made->rotation = options.rotation, made->alpha = options.alpha, made->visible = options.visible;
    if (options.font.empty() && rules.normalFont) options.font = rules.normalFont();
    // A factor below 1 doesn't shrink a text under 32, or under its own size if that is smaller:
    // with 0.8, 60 becomes 48, 36 becomes 32 and 20 stays 20.
    if (!options.embossed && rules.sizeFactor)
        options.size = std::max(options.size * rules.sizeFactor(), std::min(options.size, READABLE));
    made->words = options.translate && !options.embossed && rules.translate ? rules.translate(content) : std::string(content);
    made->options = std::move(options);
    if (!made->removed()) made->layOut();
    return made;
}
