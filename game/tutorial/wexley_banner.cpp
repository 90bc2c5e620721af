/*
 * Sets words and pictures in a row, shrinks the row if it is too long for the screen, and uncovers
 * it from left to right behind a moving mask. say() has layOut() build the row and collect its
 * stops, then starts uncover() with them in the line's own scope. The mask is the state they
 * share: typing() looks for it, and showAll() ends the uncovering by clearing it.
 */
#include "game/tutorial/wexley_banner.h"

#include "base/files.h"
#include "base/letters.h"
#include "engine/engine.h"
#include "game/kit/ink.h"
#include "game/kit/texture_manager.h"
#include "game/state/player.h"

namespace {
constexpr float lineLeft = 300, gap = 18;
constexpr float room = 1920 - lineLeft - gap; // of the narrowest screen

// Where each of its letters ends, from its left edge. Thai marks take no room, so they come with their letter.
std::vector<float> letterEnds(Text& text) {
    // A copy, because text.set() below changes the content that the views would otherwise point
    // into.
    const std::string whole = text.content();
    std::vector<float> ends;
    for (std::string_view rest = whole; !rest.empty();) {
        takeLetter(rest);
        text.set(std::string_view(whole).substr(0, whole.size() - rest.size()));
        ends.push_back(text.width);
    }
    return ends;
}

// Gives the places where the line may be cut: after each letter and each sign.
std::vector<float> layOut(Group& line, const std::vector<Phrase>& phrases) {
    const auto row = line.group({.x = lineLeft});
    std::vector<float> stops{0};
    float x = 0;
    for (const Phrase& phrase : phrases) {
        if (const auto* words = std::get_if<Words>(&phrase)) {
            const auto text = row->text(
                words->text, {.x = x, .size = words->size, .color = black, .anchor = left, .translate = words->translate});
            // Takes back the gap that the phrase before has left: after an end at 100, x goes from
            // 118 to 100.
            if (closesUp(text->content())) text->x = x -= gap;
            for (const float end : letterEnds(*text)) stops.push_back(x + end);
        } else {
            const auto place = row->group();
            const float width = std::get<Sign>(phrase)(place);
            place->x = x + width / 2;
            stops.push_back(x + width);
        }
        x = stops.back() + gap;
    }
    // Only ever shrinks. The room is 1920 - 300 - 18 = 1602, so a row of 3204 gets scale 0.5, and
    // its stop at 1000 becomes 300 + 500 = 800 in the line.
    row->setScale(std::min(1.0f, room / x));
    for (float& stop : stops) stop = lineLeft + stop * row->scaleX;
    return stops;
}

// From left to right, as if he were speaking.
Task uncover(Ref<Group> line, std::vector<float> stops) {
    const Picture window = loadPicture(engine().files->packs / "images/mask/tutorialtxtmask.jpg");
    line->setMask(window);
    auto shown = stops.begin();
    // Moves on by 30 every 50 ms, but the mask's edge jumps from stop to stop, so letters appear
    // whole. As reach stays below the last stop, the inner loop can't run past the end.
    for (float reach = lineLeft; line->mask && reach < stops.back(); reach += 30) {
        while (*std::next(shown) <= reach) ++shown;
        line->mask->x = *shown - window.width / 2;
        co_await wait(50ms);
    }
    line->clearMask();
}
} // namespace

Sign pictureSign(const Frame& picture, float scale) {
    return [=](const Ref<Group>& place) { return place->image(picture, {.scale = scale})->width * scale; };
}

// The sign keeps views of frame and label, not copies, so their text must live until the sign has
// been drawn.
Sign buttonSign(std::string_view frame, float scale, std::string_view label, Color outline) {
    return [=](const Ref<Group>& place) {
        const float width = pictureSign(art::cityBuild[frame], scale)(place);
        place->text(label, {.y = -4, .size = 40, .maxWidth = width * 0.84f, .outline = ink::line, .outlineColor = outline});
        return width;
    };
}

Sign itemSign() { return pictureSign(art::cityBuild[fmt::format("collectionicons/collection{}", player().getActiveCity())], 2); }

WexleyBanner::WexleyBanner(Group& parent, float y)
    : view(parent.group({.y = y})),
      plate(view->image(art::cityBuild["tipsframe"], {.x = screen().middle().x, .width = screen().width + 2})) {}

void WexleyBanner::say(const std::string& clip, const std::vector<Phrase>& phrases) {
    if (mascot) {
        mascot->playTut(clip);
    } else {
        mascot = std::make_shared<DailySpinAnimClass>();
        mascot->createAnimation(
            {.parent = view, .x = 140, .y = 50, .skeleton = "Character_animationfinal", .clip = clip, .loop = true});
    }
    line->remove();
    line = view->group();
    line->scope().start(uncover(line, layOut(*line, phrases)));
}
