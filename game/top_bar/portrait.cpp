#include "game/top_bar/portrait.h"

#include "engine/engine.h"
#include "engine/files.h"
#include "game/kit/ink.h"
#include "game/kit/name_resolver.h"
#include "game/kit/new_button.h"
#include "game/shell/config.h"
#include "game/shell/firebase.h"
#include "game/state/player.h"

const Portrait::Look Portrait::topBar{.sheet = art::mainmenu,
                                      .tapped = "Profile_pic_btn_Main_menu",
                                      .back = "profilepic1",
                                      .mask = "images/mask/avatarmaskmainmenu.jpg",
                                      .level = "levelbase1",
                                      .frameWider = 2.5f,
                                      .experience = "profileprogress1",
                                      .experienceBase = "profileprogressbase1",
                                      .experienceMask = "images/mask/profileprogressmask.png",
                                      .experienceAt = {178, -18}};
const Portrait::Look Portrait::sideMenu{.sheet = art::slidemenu,
                                        .tapped = "sideMenu_Avatar_image_pressed",
                                        .back = "profilepic2",
                                        .mask = "images/mask/avatarmasksidemenu.jpg",
                                        .level = "levelbase2",
                                        .frameWider = 20,
                                        .experience = "profileprogress2",
                                        .experienceBase = "profileprogressbase2",
                                        .experienceMask = "images/mask/profileprogress1mask.png",
                                        .experienceAt = {298, 42}};

namespace {
constexpr float pictureSmaller = 20; // than the back
constexpr int usualFrame = 2;        // while the player's own can't be had

// From the beginning of the level to its end.
ProgressUpdate experienceOf(const Record& profile) {
    for (const auto part : {"experience", "minXp", "maxXp"})
        if (field(profile, part).is_null()) return {.playerProgress = 7, .maximumProgress = 10};
    const double begin = number(profile, "minXp"), end = number(profile, "maxXp");
    if (end <= begin) return {.playerProgress = 0, .maximumProgress = 100};
    return {.playerProgress = std::clamp(number(profile, "experience") - begin, 0.0, end - begin),
            .maximumProgress = end - begin};
}
} // namespace

Portrait::Portrait(Group& parent, Point at, const Look& look, std::function<void()> onTap)
    : view(parent.group({.x = at.x, .y = at.y})), look(look), size(look.sheet.size(look.back).x) {
    experience.addMaskToProgress({.group = view,
                                  .X1 = look.experienceAt.x,
                                  .Y1 = look.experienceAt.y,
                                  .X2 = look.experienceAt.x,
                                  .Y2 = look.experienceAt.y,
                                  .texture = look.sheet,
                                  .backFrameName = look.experienceBase,
                                  .frameName = look.experience,
                                  .maskPath = look.experienceMask,
                                  .xpProgressBar = true,
                                  .myListener = onTap});
    if (onTap)
        pressable(*view, look.sheet[look.back], {}, [&look, onTap] {
            logEvent(look.tapped, {{"dayId", player().getNoOfGameDays()}});
            onTap();
        })->onFace = [view = view](bool down) { view->setScale(down ? 0.95f : 1); };
    else view->image(look.sheet[look.back]);
    picture = view->group();
    picture->setMask(loadPicture(engine().files->packs / look.mask));
    frame = view->group();
    vip = view->image(art::avatarNFlag["vipbadge"], {.y = size / 2 - 10, .visible = false});
    const float corner = -size * 0.36f;
    view->image(look.sheet[look.level], {.x = corner, .y = corner});
    level = view->text("99", {.x = corner,
                              .y = corner - 2,
                              .font = fontFor("normal_font_num"),
                              .translate = false,
                              .outline = ink::line,
                              .outlineColor = ink::violet});
    level->setSize(25);
    wear(0, usualFrame);
    update();
}

void Portrait::update() {
    const auto& profile = player().getProfileData();
    const int ring = player().getCurrentFrame();
    wear(player().getCurrentAvatar().value_or(1), ring > 0 ? ring : usualFrame);
    vip->visible = player().getVIP();
    if (profile.contains("level")) level->set(text(profile, "level"));
    experience.updateProgress(experienceOf(profile));
}

// What can't be had is asked for again the next time.
void Portrait::wear(int avatar, int ring) {
    const auto put = [](const Ref<Group>& place, const Frame& art, float size) {
        place->removeChildren();
        place->image(art, {.width = size, .height = size});
    };
    if (avatar != shownAvatar)
        config.classes.resolver->getAvatarImage(avatar, NameResolver::ownPhoto()).then(scope.guard([=, this](Frame face) {
            if (!face) return;
            put(picture, face, size - pictureSmaller);
            shownAvatar = avatar;
        }));
    if (ring != shownFrame)
        config.classes.resolver->getFrameImage(ring).then(scope.guard([=, this](Frame art) {
            if (!art) return;
            put(frame, art, size + look.frameWider);
            shownFrame = ring;
        }));
}
