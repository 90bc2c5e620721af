// Text objects: laid out when they change, drawn once for the size that they have on the screen.
#include "engine/inside.h"
#include "engine/text_layout.h"

#include <SDL_ttf.h>
#include <cmath>

namespace {
TextRules rules;
constexpr float SMALLEST = 12;

void prepare(TTF_Font* font, const TextRun& run) {
    const std::string_view script = run.script ? run.script : "Latn";
    TTF_SetFontScriptName(font, script.data());
    TTF_SetFontDirection(font, script == "Arab" || script == "Hebr" ? TTF_DIRECTION_RTL : TTF_DIRECTION_LTR);
}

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

std::vector<Layer> layersOf(const TextOptions& options, float size) {
    if (options.embossed) {
        const float edge = std::max(1.0f, size * 0.03f);
        return {{white, 0.6f, {-edge, -edge}}, {black, 0.6f, {edge, edge}}, {options.color}};
    }
    if (options.outline <= 0) return {{white}};
    const float line = size * options.outline / 2;
    return {{options.outlineColor, 1, {0, size * 0.07f}, line}, {options.outlineColor, 1, {}, line}, {options.color}};
}

SDL_Color bytes(const Layer& layer) {
    const auto byte = [](float part) { return static_cast<uint8_t>(std::lround(std::clamp(part, 0.0f, 1.0f) * 255)); };
    return {byte(layer.color.r), byte(layer.color.g), byte(layer.color.b), byte(layer.alpha)};
}
} // namespace

// All lines and layers as one picture.
void Text::Drawn::draw(float pixelsPerUnit, const TextOptions& options) {
    constexpr int LARGEST = 8192;
    scale = pixelsPerUnit;
    picture = nullptr;
    const auto layers = layersOf(options, layout.size * scale);
    plain = layers.size() == 1;
    int room = 1; // an empty pixel around makes smooth edges
    for (const auto& layer : layers)
        room = std::max(room,
                        1 + static_cast<int>(std::ceil(layer.line + std::max(std::abs(layer.shift.x), std::abs(layer.shift.y)))));
    margin = static_cast<float>(room) / scale;
    const int width = static_cast<int>(std::ceil(layout.width * scale)) + 2 * room;
    const int height = static_cast<int>(std::ceil(layout.height * scale)) + 2 * room;
    if (width > LARGEST || height > LARGEST) return;
    auto paper = own(SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_RGBA32));
    if (!paper) return;
    for (const auto& layer : layers)
        for (const auto& line : layout.lines)
            for (const auto& run : line.runs) {
                const float size = layout.size * scale;
                const int around = static_cast<int>(std::lround(layer.line)), ascent = TTF_FontAscent(run.face->at(size));
                auto* font = run.face->at(size, around);
                prepare(font, run);
                auto drawn = own(TTF_RenderUTF8_Blended(font, run.letters.c_str(), bytes(layer)));
                if (!drawn) continue;
                const float x = (start(options.align, layout.width, line.width) + run.x) * scale + layer.shift.x;
                const float y = line.baseline * scale - static_cast<float>(ascent) + layer.shift.y;
                SDL_Rect at{static_cast<int>(std::lround(x)) + room - around, static_cast<int>(std::lround(y)) + room - around, 0,
                            0};
                SDL_BlitSurface(drawn.get(), nullptr, paper.get(), &at);
            }
    picture = std::make_shared<Texture>(paper); // blended onto nothing: colours times alpha already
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
    if (!options.embossed && rules.sizeFactor) options.size *= rules.sizeFactor();
    made->words = options.translate && !options.embossed && rules.translate ? rules.translate(content) : std::string(content);
    made->options = std::move(options);
    if (!made->removed()) made->layOut();
    return made;
}
