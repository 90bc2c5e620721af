/*
 * Adds a row with face, place and name for each winner to a scrolling list with room for three.
 * The place is only printed; where a row stands follows from the number of rows before it, so the
 * caller has to add winners in order. Faces and rings start as empty frames and are filled when
 * the resolver delivers their pictures.
 */
#include "game/round/rankings.h"

#include "base/files.h"
#include "engine/engine.h"
#include "game/kit/digits.h"
#include "game/kit/name_resolver.h"
#include "game/kit/shine.h"
#include "game/kit/texture_manager.h"
#include "game/shell/config.h"
#include "game/shell/translations.h"

namespace {
constexpr float rowScale = 0.85f, nameY = -86;
constexpr int shown = 3; // rows

// A number of a picture, as other players' games told it to the server.
int pictureNumber(const Record& info, std::string_view key) {
    // A missing number becomes 1, and so does one outside 1 to 999, such as 0 or 1000.
    const int number = whole(info, key, 1);
    return number >= 1 && number <= 999 ? number : 1;
}

// Behind the digits: 1st, 2nd. Elsewhere the number alone names a place.
std::string_view ordinal(int place) { return place == 1 ? "st" : place == 2 ? "nd" : place == 3 ? "rd" : "th"; }
bool hasOrdinals() { return config.classes.translations->newLang() == "en"; }
} // namespace

Rankings::Rankings(Group& parent) : round(loadPicture(engine().files->packs / "images/mask/ingameframemask.png")) {
    const Point row = art::game.size("frame");
    const Point window{row.x + 50, 3 * row.y - 40};
    _group = parent.group({.x = screen().right() - window.x / 2, .y = screen().height * 0.69f, .visible = false});
    _scrollView = scrollView(*_group, {.x = -window.x / 2,
                                       .y = -window.y / 2,
                                       .width = window.x,
                                       .height = window.y,
                                       .contentWidth = window.x,
                                       .contentHeight = window.y,
                                       .horizontal = false});
    for (const int side : {-1, 1})
        _group->image(art::game["winner_arrow"], {.y = side * (window.y / 2 + 20), .rotation = side < 0 ? 0.0f : 180.0f});
}

void Rankings::add(int place, const std::string& name, const Record& otherInfo) {
    _group->visible = true;
    const Point size = art::game.size("frame");
    const float step = size.y - 18;
    const auto row = _scrollView->content->group(
        {.x = size.x / 2 + 20, .y = size.y / 2 + step * static_cast<float>(rows++), .scale = rowScale});
    fadeIn(row); // the face may take a moment to come
    const auto ground = row->image(art::game["frame"]);

    auto& resolver = *config.classes.resolver;
    // The key "b" marks a bot by being there at all, and its value is the number of the picture: 7
    // gives "bot7". Other players bring a link to a photo as well as an avatar number.
    const bool bot = otherInfo.contains("b");
    const int avatar = pictureNumber(otherInfo, bot ? "b" : "avatar");
    const auto face = row->image(Frame{}, {.width = ground->width - 30, .height = ground->height - 30});
    face->setMask(round);
    const auto photo = bot ? PlayerPhoto{fmt::format("bot{}", avatar), ""} : PlayerPhoto::at(text(otherInfo, "picLink"));
    // The callback holds its own reference to face and nothing of this list, so a picture may come
    // after the list is gone.
    resolver.getAvatarImage(avatar, photo).then([face](const Frame& picture) { face->setFrame(picture); });
    // 0 or less means no ring, while a missing entry counts as ring 1.
    if (whole(otherInfo, "frame", 1) > 0) {
        const auto ring = row->image(Frame{}, {.width = face->width, .height = face->height});
        resolver.getFrameImage(pictureNumber(otherInfo, "frame")).then([ring](const Frame& picture) { ring->setFrame(picture); });
    }
    if (flag(otherInfo, "isVIP")) row->image(art::avatarNFlag["vipbadge"], {.x = 36, .y = 68, .scale = 0.95f});

    // Place and name stand on the rim, and leave the face free.
    const auto badge = row->group({.x = -68, .y = 62, .scale = 1.45f});
    // The digits grow to the left from a fixed right edge, so the ending can stay in one spot
    // however long the number is. Without an ending they move 14 to the right.
    digits(*badge, art::game, std::to_string(place), {.x = hasOrdinals() ? 0.f : 14, .gap = -7, .align = Align::right});
    if (hasOrdinals()) badge->image(art::game[ordinal(place)], {.x = -9, .anchor = left});
    // Made before the name so that it lies beneath it; its width can only follow once the text is
    // measured. A name 100 wide gets a plate of 124.
    const auto plate = row->rect({.y = nameY, .height = 36, .color = rgb(0xFFF3D6), .corner = 18});
    const auto words = row->text(name, {.y = nameY, .size = 30, .color = black, .maxWidth = 170, .translate = false});
    plate->width = words->width + 24;

    // rows already includes the new one. With a frame 200 high a step is 182, so five rows make
    // the content 2 * 182 = 364 higher than the window; up to three rows add nothing.
    _scrollView->setContentSize(_scrollView->width, _scrollView->height + step * static_cast<float>(std::max(rows - shown, 0)));
    _scrollView->scrollTo({0, step * static_cast<float>(rows - shown)}, 50ms);
}
