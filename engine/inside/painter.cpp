#include "engine/inside/painter.h"

#include "engine/inside/blending.h"

#include <SDL.h>
#include <cmath>
#include <ranges>

namespace {
SDL_Color multiplied(Color color, float alpha) {
    const auto byte = [](float part) { return static_cast<uint8_t>(std::clamp(part, 0.0f, 1.0f) * 255 + 0.5f); };
    return {byte(color.r * alpha), byte(color.g * alpha), byte(color.b * alpha), byte(alpha)};
}

SDL_Rect wholePixels(const Box& box) {
    return {static_cast<int>(box.left), static_cast<int>(box.top), static_cast<int>(box.width()), static_cast<int>(box.height())};
}
} // namespace

void Painter::frame(Group& stage) {
    window.clear();
    whole(stage);
}

void Painter::keep(Group& stage) {
    const auto& renderer = window.renderer();
    const Point size = window.size();
    const auto now = canvas(renderer, size.x, size.y);
    if (now) {
        auto* before = SDL_GetRenderTarget(renderer.get());
        window.clear(now.get());
        whole(stage);
        drawKept(keptAlpha); // the one before may still be fading
        SDL_SetRenderTarget(renderer.get(), before);
    }
    kept = now;
}

void Painter::drawKept(float alpha) {
    const Point size = window.size();
    if (alpha <= 0 || (kept && keptSize() != size)) kept = nullptr; // it has faded, or the window has taken another shape
    if (!kept) return;
    keptAlpha = alpha;
    const Box all{0, 0, size.x, size.y};
    state = {{}, 1, all};
    quad(kept.get(), size, all, all, multiplied(white, alpha));
    submit();
}

Point Painter::keptSize() const {
    int width = 0, height = 0;
    SDL_QueryTexture(kept.get(), nullptr, nullptr, &width, &height);
    return {static_cast<float>(width), static_cast<float>(height)};
}

void Painter::whole(Group& stage) {
    const Point size = window.size();
    state = {window.scaling(screen), 1, {0, 0, size.x, size.y}};
    setClip(window.picture());
    cover = coverIn(stage, state.at);
    draw(stage);
    submit();
}

// The frontmost object that fills the screen and lets nothing through. Every frame asks all objects, so most are passed over
// without a look at their place, and a plain group is told by the address of its type: "==" would compare names.
const Object* Painter::coverIn(const Group& group, const Transform& outside) const {
    const Transform at = outside * group.place();
    for (const auto& child : std::views::reverse(group.children)) {
        const Object& object = *child;
        if (!object.visible || object.alpha < 1 || object.mask) continue;
        if (&typeid(object) == &typeid(Group)) { // other kinds may show a part of what they hold
            if (const auto* found = coverIn(static_cast<const Group&>(object), at)) return found;
        } else if (object.isOpaque() && fillsScreen(object, at * object.place())) {
            return &object;
        }
    }
    return nullptr;
}

bool Painter::fillsScreen(const Object& object, const Transform& at) const {
    return at.xy == 0 && at.yx == 0 && at.around(object.ownBox()).shared(state.clip) == state.clip;
}

void Painter::draw(Object& object) {
    if (!object.visible || object.alpha <= 0) return;
    if (cover == &object) cover = nullptr;
    inside(object.place(), std::min(object.alpha, 1.0f), [&] {
        if (object.mask) masked(object);
        else object.draw(*this);
    });
}

float Painter::pixelsPerUnit() const { return std::sqrt(std::abs(state.at.area())); }

void Painter::setClip(const Box& pixels) {
    state.clip =
        state.clip.shared({std::round(pixels.left), std::round(pixels.top), std::round(pixels.right), std::round(pixels.bottom)});
}

void Painter::picture(const std::shared_ptr<Texture>& picture, const Box& area, const Box& target, const Look& look) {
    if (!picture) return;
    const bool outside = state.at.around(target).shared(state.clip).empty();
    if (outside || cover) { // it may slide in, or the cover go
        if (picture->isSlow()) (look.grey < 1 ? *picture : picture->grey()).prepare();
        if (cover) picture->part(area); // a sheet keeps what is asked for
        return;
    }
    const auto part = picture->part(area);
    if (!part.texture) return;
    const bool staysGrey = look.grey < 1 && picture->hasGrey() && picture->comesLater(); // until its colours are there
    const float grey = staysGrey ? 1 : std::clamp(look.grey, 0.0f, 1.0f), alpha = look.alpha * state.alpha;
    const auto add = [&](Texture& shown, const SDL_Color& color) {
        if (shown.comesLater()) return;
        if (auto* pixels = shown.on(window.renderer())) quad(pixels, shown.size(), part.area, target, color);
    };
    auto color = multiplied(look.tint, alpha * (1 - grey));
    color.a = multiplied(white, alpha).a; // the coloured part covers, the grey part is added to it like light
    if (grey < 1) add(*part.texture, color);
    if (grey <= 0) return;
    auto greyColor = multiplied(look.tint, alpha * grey);
    greyColor.a = grey < 1 ? 0 : color.a;
    add(part.texture->grey(), greyColor);
}

void Painter::quad(SDL_Texture* pixels, Point size, const Box& area, const Box& target, const SDL_Color& color) {
    use(pixels);
    const int first = static_cast<int>(corners.size());
    const auto add = [&](float x, float y, float u, float v) {
        const Point at = state.at({x, y});
        corners.push_back({{at.x, at.y}, color, {u / size.x, v / size.y}});
    };
    add(target.left, target.top, area.left, area.top);
    add(target.right, target.top, area.right, area.top);
    add(target.right, target.bottom, area.right, area.bottom);
    add(target.left, target.bottom, area.left, area.bottom);
    for (int corner : {0, 1, 2, 0, 2, 3}) order.push_back(first + corner);
}

void Painter::triangles(std::span<const Corner> shape, std::span<const int> triangles) {
    if (cover) return;
    use(nullptr);
    const int first = static_cast<int>(corners.size());
    for (const auto& corner : shape) {
        const Point at = state.at(corner.at);
        corners.push_back({{at.x, at.y}, multiplied(corner.color, corner.alpha * state.alpha), {}});
    }
    for (int corner : triangles) order.push_back(first + corner);
}

// The object goes onto a layer of its own first. There the mask takes away what it hides; the rest joins the picture.
void Painter::masked(Object& object) {
    if (cover) return object.draw(*this);
    const auto& mask = *object.mask;
    const auto& renderer = window.renderer();
    auto& grey = mask.picture.texture->mask();
    if (grey.comesLater()) return;
    auto* greyPixels = grey.on(renderer);
    if (!greyPixels) return object.draw(*this); // a broken picture hides nothing

    const State before = state;
    const float right = mask.picture.width / 2, bottom = mask.picture.height / 2;
    const Transform maskAt = state.at * Transform{.xx = mask.scaleX, .yy = mask.scaleY, .x = mask.x, .y = mask.y};
    const Box reach = maskAt.around(Box{-right, -bottom, right, bottom});
    state.clip =
        state.clip.shared({std::floor(reach.left), std::floor(reach.top), std::ceil(reach.right), std::ceil(reach.bottom)});
    if (state.clip.empty()) {
        state = before;
        return;
    }
    submit();
    auto* below = SDL_GetRenderTarget(renderer.get());
    const Point size = window.size();
    if (layers.size() <= depth) layers.emplace_back();
    auto& layer = layers[depth];
    int width = 0, height = 0;
    if (layer) SDL_QueryTexture(layer.get(), nullptr, nullptr, &width, &height);
    // It grows in large steps and never shrinks: the renderer keeps the memory of the last canvas of each size until it ends.
    const auto enough = [](int has, float needs) { return std::max(has, (static_cast<int>(needs) + 511) / 512 * 512); };
    if (width < size.x || height < size.y) {
        width = enough(width, size.x), height = enough(height, size.y);
        layer = canvas(renderer, width, height);
    }
    const auto kept = layer; // layers may move when the object holds masks of its own
    if (!kept) return;
    SDL_SetRenderTarget(renderer.get(), kept.get());
    SDL_RenderSetClipRect(renderer.get(), nullptr);
    const SDL_Rect area = wholePixels(state.clip);
    SDL_SetRenderDrawBlendMode(renderer.get(), SDL_BLENDMODE_NONE);
    SDL_SetRenderDrawColor(renderer.get(), 0, 0, 0, 0);
    SDL_RenderFillRect(renderer.get(), &area);
    ++depth;
    object.draw(*this);
    --depth;
    submit();

    // The mask's picture, and its empty border stretched over all that lies around it.
    SDL_SetTextureBlendMode(greyPixels, blending::masking());
    state.at = maskAt;
    const float far = 1e5f, u = grey.size().x, v = grey.size().y;
    const float x[]{-far, -right, right, far}, y[]{-far, -bottom, bottom, far};
    const float atX[]{0, 1, u - 1, u}, atY[]{0, 1, v - 1, v};
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column) {
            const bool outside = row != 1 || column != 1;
            quad(greyPixels, grey.size(), outside ? Box{0, 0, 0, 0} : Box{atX[column], atY[row], atX[column + 1], atY[row + 1]},
                 {x[column], y[row], x[column + 1], y[row + 1]}, {255, 255, 255, 255});
        }
    submit();

    SDL_SetRenderTarget(renderer.get(), below);
    state = before;
    state.clip = before.clip.shared({float(area.x), float(area.y), float(area.x + area.w), float(area.y + area.h)});
    state.at = {};
    quad(kept.get(), Point(width, height), state.clip, state.clip, {255, 255, 255, 255});
    submit();
    state = before;
}

// What waits goes out first when the next piece has another texture or clip.
void Painter::use(SDL_Texture* next) {
    if (next == texture && state.clip == clip) return;
    submit();
    texture = next;
    clip = state.clip;
}

void Painter::submit() {
    if (corners.empty()) return;
    auto* renderer = window.renderer().get();
    const SDL_Rect area = wholePixels(clip);
    SDL_RenderSetClipRect(renderer, &area);
    if (!texture) SDL_SetRenderDrawBlendMode(renderer, blending::over());
    SDL_RenderGeometry(renderer, texture, corners.data(), static_cast<int>(corners.size()), order.data(),
                       static_cast<int>(order.size()));
    corners.clear();
    order.clear();
}
