/*
 * Walks the stage's tree and sorts what shows into buttons, texts, fields and pictures, so that a
 * test can tap what a player could. targets() starts with an empty result, and collect() fills it
 * from back to front, going down into groups. A plain object that covers the whole screen empties
 * what was found behind it. The lookups by label or picture read the finished lists and hand back
 * an empty Ref where nothing fits.
 */
#include "tests/support/targets.h"

#include "engine/engine.h"
#include "game/kit/texture_manager.h"

namespace {
// Whether an object listens is no business of the game's, so only its heirs may ask.
struct Ears : Object {
    static bool on(const Object& object) { return object.*&Ears::listeners != nullptr; }
};

// A group is judged by its first child, anything else by its own picture.
bool looksLike(const Ref<>& object, const Frame& picture) {
    const auto group = object.as<Group>();
    const auto face = (group && group->count() > 0 ? group->child(0) : object).as<Image>();
    return face && face->frame.texture == picture.texture && face->frame.area == picture.area;
}

bool says(Group& group, std::string_view label) {
    for (size_t i = 0; i < group.count(); ++i)
        if (const auto text = group.child(i).as<Text>(); text && text->shown() && text->content() == label) return true;
    return false;
}
} // namespace

void Targets::collect(Group& group) {
    const Box whole{0, 0, screen().width, screen().height};
    for (size_t i = 0; i < group.count(); ++i) {
        const auto child = group.child(i);
        if (!child->visible || child->alpha <= 0) continue;
        const auto inner = child.as<Group>();
        const auto text = child.as<Text>();
        const auto field = child.as<TextField>();
        if (field) fields.push_back(field), naming = true;
        if (const auto picture = child.as<Image>()) pictures.push_back(picture);
        if (child->shield || Ears::on(*child) || text || field) {
            // Later children lie further in front, so whatever was gathered before a screen-wide
            // object is out of reach; play and naming outlive that.
            const Box box = child->bounds();
            if (!inner && box.shared(whole) == whole)
                *this = Targets{.veiled = veiled || child->shield, .play = play, .naming = naming};
            else if (whole.contains(box.middle())) (text ? texts : buttons).push_back(child);
            play = play || (whole.contains(box.middle()) && looksLike(child, art::mainmenu["playup"]));
        }
        // A button is one target, so its insides aren't searched.
        if (inner && !child.as<Button>()) collect(*inner);
    }
}

Ref<> Targets::button(std::string_view label) const {
    const auto found = std::ranges::find_if(buttons.rbegin(), buttons.rend(), [&](const Ref<>& button) {
        const auto group = button.as<Group>();
        return group && says(*group, label);
    });
    return found == buttons.rend() ? Ref<>() : *found;
}

Ref<> Targets::button(const Frame& picture) const {
    const auto found = std::ranges::find_if(buttons, [&](const Ref<>& button) { return looksLike(button, picture); });
    return found == buttons.end() ? Ref<>() : *found;
}

Targets targets() {
    Targets found;
    found.collect(stage());
    return found;
}

Point nearestToTheCorner(const std::vector<Ref<>>& buttons) {
    // Greatest at the top right: (1800, 100) gives 1700, (900, 800) only 100. The list must not be
    // empty, as max() needs an element.
    const auto nearness = [](const Ref<>& button) { return button->bounds().middle().x - button->bounds().middle().y; };
    return std::ranges::max(buttons, {}, nearness)->bounds().middle();
}
