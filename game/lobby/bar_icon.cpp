/*
 * Makes an icon of the bar from a picture, a news badge and a name. name() only prepares the
 * label; place() turns it into text, since the size depends on the room, and spread() calls
 * place() for each visible icon. So names and tap handlers are set first and the icons spread
 * afterwards.
 */
#include "game/lobby/bar_icon.h"

#include "base/letters.h"
#include "engine/engine.h"
#include "game/kit/audio_manager.h"
#include "game/kit/fitted_text.h"
#include "game/kit/ink.h"
#include "game/kit/texture_manager.h"
#include "game/shell/regional.h"
#include "game/shell/translations.h"

namespace {
constexpr float HEIGHT = 190; // of picture and name
constexpr float ROOM = 76;    // of the name; Thai letters stand high
constexpr float PRESSED = 0.92f;
} // namespace

BarIcon::BarIcon(Group& bar) {
    view = bar.group({.y = screen().bottom()});
    picture = view->group({.y = pictureY});
    badge = NewsBadge(*view, {54, pictureY - 40});
}

void BarIcon::play(std::string_view skeleton, const std::string& clip, float scale) {
    if (animation) animation->clear();
    animation = std::make_shared<AnimationClass>();
    animation->createAnimation(
        {.parent = picture, .skeleton = std::string(skeleton), .clip = clip, .scale = scale, .loop = true});
}

void BarIcon::show(const Frame& frame) { picture->image(frame); }

void BarIcon::name(std::string_view line, std::string_view line2) {
    const auto& translations = *config.classes.translations;
    label = translations.find(line);
    if (!line2.empty()) label += "\n" + translations.find(line2);
    else if (const auto blank = label.find(' ', label.size() / 3); blank != label.npos && countLetters(label) > 8)
        label[blank] = '\n';
    label = capitals(label); // the bar is set in them; those of other alphabets come from the translations
}

void BarIcon::rename(std::string_view line, std::string_view line2) {
    name(line, line2);
    // Before the first place() there is no text to replace, and the new label simply waits for it.
    if (words) place(view->x, width);
}

void BarIcon::onTap(std::function<void()> action, std::string_view sound) {
    area->remove();
    // The width of 160 holds until place() sets the icon's real room.
    area = view->rect({.y = -HEIGHT / 2, .width = 160, .height = HEIGHT, .alpha = 0.01f});
    area->onTouch([area = area, picture = picture, sound, action = std::move(action)](const Touch& touch) {
        const bool inside = area->bounds().contains({touch.x, touch.y});
        // The picture's scale doubles as the memory of the press, so it is read before the next
        // line changes it. A finger that slides off lets the icon go, and one that slides back
        // presses it again; the action needs an end inside while pressed.
        const bool pressed = picture->scaleX != 1;
        picture->setScale(touch.phase == Touch::began || (touch.phase == Touch::moved && inside) ? PRESSED : 1);
        if (touch.phase == Touch::began) {
            area->takeFocus();
            playSound(sound);
        }
        if (touch.phase == Touch::ended && inside && pressed) action();
        return true;
    });
}

void BarIcon::place(float x, float room) {
    view->x = x;
    width = room;
    area->width = width;
    words->remove();
    const TextOptions look{.y = -42, .size = 29, .maxWidth = width - 16, .translate = false, .outline = ink::line};
    words = fitted(*view, label, look);
    if (words->height <= ROOM) return;
    // A name 95 high at size 29 shrinks to 23.2 to fit into 76.
    words->setSize(words->size() * ROOM / words->height);
    std::string line = label;
    if (const auto end = line.find('\n'); end != line.npos) line.replace(end, 1, betweenWords());
    const auto alone = fitted(*view, line, look);
    // Shrunk to 76, two lines have 38 each. The same words on one line win only if they come out
    // taller than that; at 30 the two lines stay. The loser is removed, and words keeps the one
    // that the next place() must take away.
    const bool larger = alone->height > words->height / 2;
    (larger ? words : alone)->remove();
    if (larger) words = alone;
}

void BarIcon::nameLike(const BarIcon& other) {
    label = other.label;
    // Takes over the other icon's position and width as well, so that one has to be placed before.
    place(other.view->x, other.width);
}

void spread(Group& lines, std::vector<BarIcon*> icons, float from, float to) {
    // Hidden icons give their room to the rest. From 0 to 900 with three visible, each has 300,
    // the middles are 150, 450 and 750, and lines part them at 300 and 600. The list is a copy, so
    // the caller's keeps the hidden ones.
    std::erase_if(icons, [](const BarIcon* icon) { return !icon->view->visible; });
    const float width = (to - from) / static_cast<float>(icons.size());
    for (size_t i = 0; i < icons.size(); ++i) {
        const float left = from + width * static_cast<float>(i);
        icons[i]->place(left + width / 2, width);
        if (i > 0) lines.image(art::mainmenu["partingline.png"], {.x = left, .y = screen().bottom() - 62});
    }
}
