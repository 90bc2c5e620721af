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
    std::shared_ptr<Texture> letters; // white
    std::shared_ptr<Texture> line;    // white as well; the letters with a line around them
    int margin = 1;                   // empty pixels around, and room for that line
    float scale = 0;                  // pixels to a unit that they were drawn for
    Transform place;                  // where they were seen last

    void draw(float pixelsPerUnit, const TextOptions& options);
    std::shared_ptr<Texture> picture(Align align, int thickness) const;
};

void Text::Drawn::draw(float pixelsPerUnit, const TextOptions& options) {
    scale = pixelsPerUnit;
    const int thickness = static_cast<int>(std::lround(options.outline * layout.size * scale / 2));
    margin = 1 + thickness;
    letters = picture(options.align, 0);
    line = thickness > 0 ? picture(options.align, thickness) : nullptr;
}

// All lines as one picture.
std::shared_ptr<Texture> Text::Drawn::picture(Align align, int thickness) const {
    const int width = static_cast<int>(std::ceil(layout.width * scale)) + 2 * margin;
    const int height = static_cast<int>(std::ceil(layout.height * scale)) + 2 * margin;
    if (width > 8192 || height > 8192) return nullptr;
    auto picture = own(SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_RGBA32));
    if (!picture) return nullptr;
    for (const auto& line : layout.lines)
        for (const auto& run : line.runs) {
            auto* font = run.face->at(layout.size * scale);
            prepare(font, run);
            const int ascent = TTF_FontAscent(font);
            if (thickness) TTF_SetFontOutline(font, thickness);
            auto drawn = own(TTF_RenderUTF8_Blended(font, run.letters.c_str(), {255, 255, 255, 255}));
            if (thickness) TTF_SetFontOutline(font, 0);
            if (!drawn) continue;
            const float x = (start(align, layout.width, line.width) + run.x) * scale;
            SDL_Rect at{static_cast<int>(std::lround(x)) + margin - thickness,
                        static_cast<int>(std::lround(line.baseline * scale - static_cast<float>(ascent))) + margin - thickness,
                        0, 0};
            SDL_BlitSurface(drawn.get(), nullptr, picture.get(), &at);
        }
    return std::make_shared<Texture>(picture); // blended onto nothing: white times alpha already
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

void Text::setColor(Color color) { options.color = color; }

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
    drawn->letters = nullptr;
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
    const float stretched = drawn->scale > 0 ? scale / drawn->scale : 0;
    if (!drawn->letters || (still && stretched != 1) || stretched > 1.5f || stretched < 0.5f) drawn->draw(scale, options);
    if (!drawn->letters) return;

    const Box box = ownBox();
    const Point size = drawn->letters->size();
    const float margin = static_cast<float>(drawn->margin) / drawn->scale;
    Point at{box.left + start(options.align, width, drawn->layout.width) - margin, box.top - margin};
    if (still && rotation == 0 && place.xy == 0 && drawn->scale == scale) { // pixel on pixel
        const Point pixel = place(at);
        at = place.inverse()({std::round(pixel.x), std::round(pixel.y)});
    }
    const auto print = [&](Point shift, Color color, float alpha, bool line = false) {
        const Point corner = at + shift;
        painter.picture(line ? drawn->line : drawn->letters, {0, 0, size.x, size.y},
                        {corner.x, corner.y, corner.x + size.x / drawn->scale, corner.y + size.y / drawn->scale},
                        {.tint = color, .alpha = alpha});
    };
    if (options.embossed) {
        const float edge = std::max(1 / scale, options.size * 0.03f);
        print({-edge, -edge}, white, 0.6f);
        print({edge, edge}, black, 0.6f);
    }
    if (drawn->line) {
        print({0, drawn->layout.size * 0.07f}, options.outlineColor, 1, true);
        print({0, 0}, options.outlineColor, 1, true);
    }
    print({0, 0}, options.color, 1);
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
