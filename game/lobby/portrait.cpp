/*
 * Draws the player's picture, frame, level and VIP badge in one of two looks, and brings them up
 * to date on request. The constructor lays out the layers once; update then redraws the picture or
 * the frame if its number has changed, and sets badge and level on each call.
 */
#include "game/lobby/portrait.h"

#include "engine/engine.h"
#include "engine/files.h"
#include "game/kit/new_button.h"
#include "game/state/player.h"

const Portrait::Look Portrait::topBar{.sheet = art::mainmenu, .back = "profilepic1", .level = "levelbase1",
                                      .mask = "images/mask/avatarmaskmainmenu.jpg", .frameWider = 2.5f};
const Portrait::Look Portrait::sideMenu{.sheet = art::slidemenu, .back = "profilepic2", .level = "levelbase2",
                                        .mask = "images/mask/avatarmasksidemenu.jpg", .frameWider = 20};

// Keeps the address of the look, which must therefore outlive the portrait, as the two static ones
// do.
Portrait::Portrait(Group& parent, Point at, const Look& wanted, std::function<void()> onTap)
    : view(parent.group({.x = at.x, .y = at.y})), look(&wanted) {
    const auto back = look->sheet[look->back];
    if (onTap) pressable(*view, back, {}, std::move(onTap));
    else view->image(back);
    // Empty groups hold the places of picture and frame, so a later redraw stays beneath the badge
    // and the level.
    picture = view->group();
    frame = view->group();
    const float edge = back.area.width() / 2;
    vip = view->image(art::avatarNFlag["vipbadge"], {.y = edge - 10, .visible = false});
    const Point corner{-edge * 0.72f, -edge * 0.72f};
    view->image(look->sheet[look->level], {.x = corner.x, .y = corner.y});
    level = view->text("99", {.x = corner.x, .y = corner.y, .size = 25, .font = fontFor("normal_font"), .translate = false});
    update();
}

void Portrait::update() {
    // A portrait made by the default constructor has no view yet.
    if (!view) return;
    const float size = look->sheet.size(look->back).x;
    const int avatar = player().getCurrentAvatar().value_or(1), ring = player().getCurrentFrame();
    // The optional starts empty and so differs from any number, which makes the first call draw.
    if (avatar != shownAvatar) {
        shownAvatar = avatar;
        picture->removeChildren();
        picture->image(art::avatarNFlag.find("avatar" + std::to_string(avatar)), {.width = size - 20, .height = size - 20});
        picture->setMask(loadPicture(engine().files->packs / look->mask));
    }
    if (ring != shownFrame) {
        shownFrame = ring;
        frame->removeChildren();
        auto art = art::avatarNFlag.find("frame" + std::to_string(ring));
        // Stands in for a frame number that the sheet doesn't have.
        if (!art) art = art::avatarNFlag["frame2"];
        // With a back 100 wide, the frame is 102.5 in the top bar and 120 in the side menu.
        frame->image(art, {.width = size + look->frameWider, .height = size + look->frameWider});
    }
    vip->visible = player().getVIP();
    const auto& profile = player().getProfileData();
    if (profile.contains("level")) level->set(text(profile, "level"));
}
