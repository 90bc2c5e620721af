// The two families of popups. A dialog tells or asks: its title stands on the band of its panel, and Wexley at its corner shows
// what kind of news it is. A celebration has light behind it and confetti before it, and its rewards lie on cards.
#pragma once
#include "game/kit/popup.h"
#include "game/state/gain.h"

enum class Mood { wave, cheer, worried, asking, busy };

Ref<Text> dialogTitle(Group& view, const Ref<Image>& panel, std::string_view title);
Ref<Image> addWexley(Group& view, const Ref<Image>& panel, Mood mood);
inline void dressDialog(Popup& popup, std::string_view title, Mood mood) {
    dialogTitle(*popup.view, popup.panel, title);
    addWexley(*popup.view, popup.panel, mood);
}

// Wexley says something across the screen, at this height. Nothing of it can be touched.
Ref<Group> announcement(Group& parent, std::string_view words, float y);

void celebrate(Popup& popup); // turning rays behind its view, and one shower of confetti

// A pale card, 230 by 290 around its origin, with a picture on its light and white words under it.
struct RewardCard {
    enum Colour { blue, green, violet, gold };
    RewardCard(Group& parent, Colour colour, const std::string& words = "");
    RewardCard(Group& parent, Balance balance, int64_t amount);
    Ref<Group> view, picture; // about 160 by 160 fit into the picture
    Ref<Text> amount;
};
