/*
 * Builds a card with all its looks at once and later only shows or hides them. The owner makes the
 * card, labels it once, puts its own image into the picture group, and calls show() whenever the
 * standing may have changed.
 */
#include "game/profile/choice_card.h"

#include "game/kit/by_language.h"
#include "game/kit/fitted_text.h"
#include "game/kit/new_button.h"
#include "game/kit/texture_manager.h"
#include "game/shell/translations.h"
#include "rules/looks.h"

namespace {
// Longer names are written smaller, as far as they stay readable. Thai letters take three bytes each.
void writeName(Group& parent, std::string_view name, float y, float size, float thaiSize, float room) {
    const auto words = translated(name);
    // The length in bytes is taken off the size: at 42, a name of 12 bytes gets 30, and one of 20
    // would get 22 but stops at 26. Thai starts from its own larger size to make up for its bytes:
    // 8 letters give 60 - 24 = 36.
    const float smaller = size * byLanguage({{"th", thaiSize / size}}) - static_cast<float>(words.size());
    fitted(parent, words, {.y = y, .size = std::max(smaller, 26.0f), .maxWidth = room, .translate = false, .outline = ink::line});
}
} // namespace

ChoiceCard::ChoiceCard(Group& cell, const Look& look, Actions actions) : view(cell.group()) {
    const Point size = art::profile.size(look.card);
    // Measured from the middle of the card: one 300 high has its foot at 104.
    foot = size.y / 2 - 46;
    glow = view->rect({.y = -2, .width = size.x + 14, .height = size.y + 8, .color = rgb(0x5BD13C), .corner = 35});
    card = view->image(art::profile[look.card]);
    lockedCard = view->image(art::profile[look.lockedCard]);
    // An empty group keeps the place between the card and the lock, however late the picture is
    // put in.
    picture = view->group();
    lock = view->group({.y = foot});
    lock->image(art::profile[look.lockedPlate]);
    select = newButton(*view, {.up = art::profile[look.selectUp],
                               .down = art::profile[look.selectDown],
                               .y = foot,
                               .onRelease = std::move(actions.select),
                               .txt = {.text = "Select", .size = look.captions, .y = -2, .outlineColor = ink::gold}});
    buy = newButton(
        *view,
        {.up = art::profile["buydaubup"],
         .down = art::profile["buydaubdown"],
         .y = foot,
         .onRelease = std::move(actions.buy),
         .txt = {.text = std::to_string(rules::lookPrice), .size = look.captions, .x = 10, .y = -2, .outlineColor = ink::green}});
    tick = view->image(art::profile["activedaub"], {.y = foot - 4});
    tick->scaleY = 0.9f;
}

// Each call adds new texts, so it is meant for once per card. The name stays visible in every
// standing, while the other two lines hang in the lock and show only with it.
void ChoiceCard::label(std::string_view name, std::string_view earnedBy) const {
    writeName(*view, name, 31 - card->height / 2, 42, 60, card->width - 28);
    lock->text("Locked", {.y = -6, .size = 35 * byLanguage({{"ru", 0.7f}}), .maxWidth = 160, .outline = ink::line});
    fitted(*lock, earnedBy, {.y = -47, .size = 30, .color = rgb(0xC4122E), .maxWidth = card->width - 24});
}

// Here the name itself is part of the lock and vanishes when the look is owned.
void ChoiceCard::labelLock(std::string_view name) const {
    writeName(*lock, name, -3, 34, 55, 170);
    lock->image(art::profile["collectionreward"], {.x = 66, .y = -56});
}

// BRIGHT picks the card's background and is independent of the standing. Of lock, price, select
// button and tick, just the one that fits the standing is visible; the glow goes with the tick.
void ChoiceCard::show(Standing standing, bool bright) const {
    card->visible = bright;
    lockedCard->visible = !bright;
    lock->visible = standing == Standing::locked;
    buy->visible = standing == Standing::onOffer;
    select->visible = standing == Standing::owned;
    tick->visible = glow->visible = standing == Standing::chosen;
}
