/*
 * Shows a row of avatars above the flags and lets the player pick one of each. A tap only changes
 * the record of choices and redraws; the close button is what sends it to the server. A purchase
 * goes its own way through the cosmetics and doesn't wait for the closing. Each cell hands its
 * pager a function that redraws it, and update() has both pagers refresh.
 */
#include "game/profile/avatar_and_flags.h"

#include "base/files.h"
#include "game/connection/connection.h"
#include "game/kit/avatar_migration.h"
#include "game/kit/name_resolver.h"
#include "game/kit/new_button.h"
#include "game/profile/cosmetics.h"
#include "game/profile/tab.h"
#include "game/state/player.h"
#include "game/top_bar/portrait.h"

namespace {
constexpr ChoiceCard::Look cardLook{.card = "avatar_frame1",
                                    .lockedCard = "avatar_frame1",
                                    .lockedPlate = "avatar_lockedbutton",
                                    .selectUp = "avatar_select_button_orange_up",
                                    .selectDown = "avatar_select_button_orange_down",
                                    .captions = 40};
constexpr PagerArrows arrows{"previous_active", "next_active", "previous_inactive", "next_inactive"};
constexpr float pageWidth = 1600, cellWidth = 225;

// What the player owns comes first, the events' last.
std::vector<int> avatarList() {
    std::vector<int> ids;
    const auto add = [&](int id) {
        // An id keeps its first place and is not repeated: an owned avatar 3 stands at the front
        // and is skipped when the city looks are counted through.
        if (std::ranges::find(ids, id) == ids.end()) ids.push_back(id);
    };
    for (const int id : numbersFrom(field(player().getProfileData(), "unlocked_avatar"))) add(id);
    for (const int id : AvatarMigration::getInstance().getAvatars()) add(id);
    for (int id = 1; id <= rules::lastCityLook; ++id) add(id);
    // Event items without an avatar id are left out.
    for (const auto& key : cosmetics::eventItems(rules::avatars))
        if (const auto id = NameResolver::getAvatarId(key)) add(*id);
    return ids;
}

Record wearing(const Record& profile) {
    return {{"currentAvatar", field(profile, "avatar")}, {"currentFlag", field(profile, "cflag")}};
}

void send(const Record& choice) {
    // What is logged is the profile in the server's reply, not the choice that was sent. A reply
    // without a profile logs nothing.
    connection().request(cosmetics::saveRoute, choice, [](const Record& reply) {
        if (const Record& profile = field(reply, "profile"); profile.is_object())
            logProfileEvent("avatar_flag_tab_closed", wearing(profile));
    });
}

// Choices go out in their order, so those with an avatar wait for the probe as well, though they go in any case.
void save(const Record& choice) {
    // An untouched picker sends nothing, and neither does one closed without a connection.
    if (choice.empty() || !connection().isConnected()) return;
    // The choice is copied, since the picker may be gone when the probe answers. {flagId: 12} is
    // sent only if the probe finds the network; {avatarId: 3, flagId: 12} is sent either way.
    connection().networkConnection().then([choice](bool online) {
        if (online || choice.contains("avatarId")) send(choice);
    });
}
} // namespace

Task AvatarAndFlags::show(Ref<Group> host) {
    // The picker lives in this coroutine until it is left, and its buttons hold a pointer to it.
    // It must not go before the wait is over.
    AvatarAndFlags picker(host);
    logProfileEvent("avatar_n_flag_tab", wearing(player().getProfileData()));
    co_await picker.left();
}

AvatarAndFlags::AvatarAndFlags(const Ref<Group>& host)
    : Popup({.panel = art::profile["avatar_flag_base"], .veil = 0.2f, .parent = host}),
      mask(loadPicture(engine().files->packs / "images/mask/avatar_tab_mask.png")) {
    addTitle(*view, "avatartitle", "Avatar & Flag");
    const auto ids = avatarList();
    // The ids are copied into the fill function, which outlives the local list. The count must
    // come from the same list, as the item is used as an index unchecked.
    avatars.emplace(*view, PagerOptions{.y = -205,
                                        .count = ids.size(),
                                        .columns = 7,
                                        .rows = 1,
                                        .step = {cellWidth, 340},
                                        .pageWidth = pageWidth,
                                        .arrows = arrows,
                                        .fill = [this, ids](Group& cell, size_t item) { return addAvatar(cell, ids[item]); }});
    // Items count from 0 and flags from 1, so item 0 is flag 1.
    flags.emplace(*view,
                  PagerOptions{.y = 232,
                               .count = rules::flagCount,
                               .columns = 7,
                               .step = {cellWidth, 176},
                               .pageWidth = pageWidth,
                               .arrows = arrows,
                               .fill = [this](Group& cell, size_t item) { return addFlag(cell, static_cast<int>(item) + 1); }});
    // Saving comes before closing, because the choice is a member of the picker.
    addCloseButton(*this, [this] {
        save(choice);
        close();
    });
    // Comes after both pagers are made: update() reaches into them without asking whether they
    // exist.
    whenProfileChanges(scope, [this] { update(); });
}

PagerOptions::Refresh AvatarAndFlags::addAvatar(Group& cell, int id) {
    const auto select = [this, id] {
        choose("avatarId", id);
        logProfileEvent("avatar_clicked", {{"avatarID", id}});
    };
    const ChoiceCard card(cell, cardLook, {.select = select, .buy = [this, id] { scope.start(buy(id)); }});
    // An avatar without an event key belongs to a city, and its number is one ahead: avatar 5 is
    // named after city 4.
    const auto key = rules::avatars.keyOf(id);
    card.labelLock(key.empty() ? player().getCityName(id - 1) : player().getOldEventName(key));

    auto& resolver = *config.classes.resolver;
    const auto face = key.empty() ? resolver.getAvatarImage(id, NameResolver::ownPhoto()) : resolver.getEventImage(key);
    // The picture may arrive late, so the callback is tied to the cell's scope. An empty picture
    // leaves the place bare. The size is taken from the mask, so that the two cover each other.
    face.then(cell.scope().guard([this, place = card.picture](const Frame& picture) {
        if (picture) place->image(picture, {.y = -42, .width = mask.width, .height = mask.height})->setMask(mask);
    }));
    return [this, card, id] { card.show(standing(id)); };
}

PagerOptions::Refresh AvatarAndFlags::addFlag(Group& cell, int flag) {
    pressable(cell, art::avatarNFlag["flag" + std::to_string(flag)], {}, [this, flag] {
        choose("flagId", flag);
        logProfileEvent("flag_clicked", {{"flagID", flag}});
    });
    cell.image(art::avatarNFlag["flag_stroke"]);
    const auto marker = cell.image(art::profile["flag selection_frame"], {.x = 10});
    // A fresh choice outweighs the profile: with flag 7 worn and 12 tapped, only 12 is marked.
    // Without either the value is 0, which matches no flag.
    return [this, marker, flag] { marker->visible = flag == whole(choice, "flagId", player().getCurrentFlag().value_or(0)); };
}

// The order decides. An avatar on offer shows its price before anything else is asked. The chosen
// one comes before the owned ones, so a tapped avatar takes the mark at once and the worn one
// loses it, though the server knows nothing yet. Without any known avatar, number 1 counts as
// worn.
Standing AvatarAndFlags::standing(int avatar) const {
    if (cosmetics::isOnOffer(rules::avatars, rules::avatars.itemOf(avatar))) return Standing::onOffer;
    if (avatar == whole(choice, "avatarId", player().getCurrentAvatar().value_or(1))) return Standing::chosen;
    return NameResolver::ownsAvatar(avatar) ? Standing::owned : Standing::locked;
}

void AvatarAndFlags::choose(const char* what, int id) {
    // A later tap overwrites the earlier one under the same key, so at most one avatar and one
    // flag are sent.
    choice[what] = id;
    update();
}

Task AvatarAndFlags::buy(int avatar) {
    logProfileEvent("avatar_clicked", {{"avatarID", avatar}});
    // Buying doesn't choose: the record of choices stays as it is, and the redraw only shows the
    // new standing.
    if (co_await cosmetics::buy(layer, rules::avatars, rules::avatars.itemOf(avatar))) update();
}

void AvatarAndFlags::update() {
    avatars->refresh();
    flags->refresh();
}
