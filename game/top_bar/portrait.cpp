/*
 * Draws the player's picture with ring, level, experience and VIP badge, in one of two looks.
 * Portrait::update() reads the player's state and passes it on to the parts; UpdatePFF fetches
 * picture and ring, whose art may arrive later, and keeps an id for each to know what it waits
 * for. whenProfileChanges() is how the owners of a portrait learn that update() is due.
 */
#include "game/top_bar/portrait.h"

#include "base/files.h"
#include "engine/engine.h"
#include "game/connection/connection.h"
#include "game/kit/audio_manager.h"
#include "game/kit/ink.h"
#include "game/kit/name_resolver.h"
#include "game/kit/new_button.h"
#include "game/shell/config.h"
#include "game/shell/firebase.h"
#include "game/shell/translations.h"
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
                                        .tellsEveryPhase = true,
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
} // namespace

// Starts with an empty picture and the usual frame. Both ids are still 0, so the first update()
// asks for the real ones.
UpdatePFF::UpdatePFF(Group& parent, std::string_view maskPath, float pictureSize, float frameSize)
    : picture{parent.image(Frame{}, {.width = pictureSize, .height = pictureSize})},
      ring{parent.image(art::avatarNFlag[NameResolver::getFrame(usualFrame)], {.width = frameSize, .height = frameSize})} {
    picture.image->setMask(loadPicture(engine().files->packs / maskPath));
}

void UpdatePFF::update() {
    // An unknown avatar counts as 1, the player's own photo; a frame of 0 or less becomes the
    // usual one.
    changeProfileFunction(player().getCurrentAvatar().value_or(1));
    updateFrameImages(player().getCurrentFrame() > 0 ? player().getCurrentFrame() : usualFrame);
}

void UpdatePFF::changeProfileFunction(int avatar) {
    // The id is compared, not the art on show, so what is still on its way isn't asked for twice.
    if (avatar == picture.id) return;
    if (avatar == 1) picture.image->frame = {}; // no other face stands in for the photo
    swap(picture, avatar, config.classes.resolver->getAvatarImage(avatar, NameResolver::ownPhoto()));
}

void UpdatePFF::updateFrameImages(int frame) {
    if (frame != ring.id) swap(ring, frame, config.classes.resolver->getFrameImage(frame));
}

void UpdatePFF::updateFlagImages(const Ref<Image>& shown, int flag) {
    // A flag that the sheet doesn't have leaves the old one standing.
    if (const auto next = art::avatarNFlag.find("flag" + std::to_string(flag))) shown->setFrame(next);
}

// The id is set before the art is there, which lets a late answer be told from the current one:
// after choosing 3 and then 5, the art of 3 finds id 5 and is dropped.
void UpdatePFF::swap(Worn& worn, int id, const Later<Frame>& coming) {
    worn.id = id;
    coming.then(scope.guard([&worn, id](const Frame& art) {
        if (worn.id != id) return;          // the player has chosen again meanwhile
        if (!art) return void(worn.id = 0); // it is asked for again the next time
        worn.image->frame = art;            // in the size of the old one
    }));
}

std::string shownName() {
    const auto& name = connection().isGuest().value_or(false) ? player().getLocalID() : player().getUserName();
    return name.empty() ? translated("Guest") : name;
}

// Counts from the start of the level: experience 250 with minXp 200 and maxXp 300 gives 50 of 100.
// Experience outside the level is clamped to its ends, and when one of the three numbers is null
// nothing is returned.
std::optional<ProgressUpdate> experienceInLevel() {
    const Record& profile = player().getProfileData();
    for (const auto part : {"experience", "minXp", "maxXp"})
        if (field(profile, part).is_null()) return {};
    const double begin = number(profile, "minXp"), end = number(profile, "maxXp");
    // Such a range would give a maximum of 0 or less, so the bar gets 0 of 100 instead.
    if (end <= begin) return ProgressUpdate{.playerProgress = 0, .maximumProgress = 100};
    return ProgressUpdate{.playerProgress = std::clamp(number(profile, "experience") - begin, 0.0, end - begin),
                          .maximumProgress = end - begin};
}

// Looks at a change count every 100 ms, so several changes between two looks bring one call. What
// changed before the registration isn't reported; callers have to show the current state
// themselves first.
void whenProfileChanges(Scope& scope, std::function<void()> action) {
    scope.every(100ms, [action = std::move(action), seen = player().getProfileChanges()]() mutable {
        if (std::exchange(seen, player().getProfileChanges()) != player().getProfileChanges()) action();
    });
}

Portrait::Portrait(Group& parent, Point at, const Look& look, std::function<void()> onTap)
    : view(parent.group({.x = at.x, .y = at.y})) {
    // The back's width sets the other sizes: a back of 140 gives a picture of 120 and, in the top
    // bar, a ring of 142.5.
    const float size = look.sheet.size(look.back).x;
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
    experience.grp->onTouch([](const Touch&) { return true; }); // the cities behind would keep the finger to themselves
    // look is held by reference and must outlive the portrait, as the two static looks do. onTap
    // runs when the touch ends, after the event is logged.
    const auto touched = [&look, onTap](const Touch& touch) {
        const bool released = touch.phase == Touch::ended;
        if (touch.phase == Touch::began) playSound(sounds::BUTTON_SUB);
        if (released || look.tellsEveryPhase) logEvent(look.tapped, {{"dayId", player().getNoOfGameDays()}});
        if (released) onTap();
        return true;
    };
    const auto back = newButton(*view, {.up = look.sheet[look.back], .down = look.sheet[look.back], .onEvent = touched});
    // Up and down use the same frame, so shrinking the whole view to 95% is what shows the press.
    back->onFace = [view = view](bool down) { view->setScale(down ? 0.95f : 1); };
    updatePFF.emplace(*view, look.mask, size - pictureSmaller, size + look.frameWider);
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
    update();
    view->scope().every(1s, [vip = vip] { vip->visible = player().getVIP(); }); // the membership may end
}

void Portrait::update() {
    const auto& profile = player().getProfileData();
    updatePFF->update();
    vip->visible = player().getVIP();
    // Without a level in the profile the old text stays, at first the 99 of the constructor.
    if (profile.contains("level")) level->set(text(profile, "level"));
    experience.updateProgress(experienceInLevel().value_or(ProgressUpdate{.playerProgress = 7, .maximumProgress = 10}));
}
