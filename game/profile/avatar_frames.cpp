/*
 * Offers the frames in a pager, where a tap on an owned one takes effect at once: it is sent, set
 * on the player and redrawn. The number of a frame tells its kind: city frames come first, the
 * dice frames are shifted by a fixed offset, and event frames are known by their key. Standing is
 * worked out anew from the player's state at each refresh, so that state must change before
 * update() is called.
 */
#include "game/profile/avatar_frames.h"

#include "base/preferences.h"
#include "engine/engine.h"
#include "game/connection/connection.h"
#include "game/kit/name_resolver.h"
#include "game/profile/choice_card.h"
#include "game/profile/cosmetics.h"
#include "game/shell/config.h"
#include "game/state/player.h"

namespace {
constexpr ChoiceCard::Look cardLook{.card = "frameslot", .lockedCard = "lockedframeslot", .lockedPlate = "frames_lockedbutton"};
constexpr float frameSize = 160 * 0.84f;

// Each city's frame, and beside it the one of its dice board.
std::vector<int> frameList() {
    std::vector<int> ids{1};
    // Frame 1 has no dice partner. The list runs 1, 2, 2 + diceFrame, 3, 3 + diceFrame and so on.
    for (int id = 2; id <= rules::lastCityLook; ++id) ids.insert(ids.end(), {id, id + rules::diceFrame});
    for (const auto& key : cosmetics::eventItems(rules::frames))
        if (const auto id = NameResolver::getFrameId(key)) ids.push_back(*id);
    return ids;
}

void label(const ChoiceCard& card, int id) {
    // The key is asked first, so an event frame never reaches the tests on its number. Otherwise
    // frame 4 and frame 4 + diceFrame both bear the name of city 3, and only the second line tells
    // them apart.
    const auto key = rules::frames.keyOf(id);
    if (!key.empty()) card.label(key.starts_with("p_") ? "Christmas" : player().getOldEventName(key), "");
    else if (id > rules::diceFrame) card.label(player().getCityName(id - rules::diceFrame - 1), "Dice Completion");
    else card.label(id == 1 ? "Default" : player().getCityName(id - 1), "City Completion");
}

Standing standing(int id) {
    if (cosmetics::isOnOffer(rules::frames, NameResolver::getFrameName(id))) return Standing::onOffer;
    // Ownership comes before wearing: a worn frame that the player doesn't own shows as locked,
    // not as chosen.
    if (!NameResolver::ownsFrame(id)) return Standing::locked;
    return id == player().getCurrentFrame() ? Standing::chosen : Standing::owned;
}
} // namespace

AvatarFrames::AvatarFrames(Popup& window) : Tab(window, "frametitle", "Custom Frames") {
    const auto ids = frameList();
    pager.emplace(*view,
                  PagerOptions{.y = 22, .count = ids.size(), .step = {250, 370}, .fill = [this, ids](Group& cell, size_t item) {
                                   return addFrame(cell, ids[item]);
                               }});
}

PagerOptions::Refresh AvatarFrames::addFrame(Group& cell, int id) {
    const ChoiceCard card(cell, cardLook, {.select = [this, id] { select(id); }, .buy = [this, id] { scope.start(buy(id)); }});
    label(card, id);
    // The ring starts empty, so the refresh has something to grey before the picture has arrived.
    const auto ring = card.picture->image(Frame{}, {.y = -17, .width = frameSize, .height = frameSize});
    config.classes.resolver->getFrameImage(id).then([ring](const Frame& picture) { ring->setFrame(picture); });
    return [card, ring, id] {
        card.show(standing(id));
        ring->grey = standing(id) == Standing::locked ? 1 : 0;
    };
}

void AvatarFrames::opened() { logProfileEvent("Frames_tab", {{"currentFrame", player().getCurrentFrame()}}); }

void AvatarFrames::update() {
    // Only a frame that is owned and not on offer is remembered; in other cases the preference
    // keeps its former value.
    if (const int worn = player().getCurrentFrame(); standing(worn) == Standing::chosen)
        engine().preferences->set("currentFrame", worn);
    pager->refresh();
}

// The choice stands at once. The server has the last word.
void AvatarFrames::select(int id) {
    connection().request(cosmetics::saveRoute, {{"frameId", id}});
    logProfileEvent("frame_selected", {{"frameId", id}});
    // Must precede update(), which reads the worn frame from the player.
    player().setCurrentFrame(id);
    update();
}

Task AvatarFrames::buy(int id) {
    logProfileEvent("frame_selected", {{"frameId", id}});
    // A bought frame is not put on; the redraw only lets it be selected.
    if (co_await cosmetics::buy(layer, rules::frames, NameResolver::getFrameName(id))) update();
}
