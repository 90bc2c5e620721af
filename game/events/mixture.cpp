/*
 * Keeps the chosen potions as a list of tokens and draws them as a row. Adding a potion rebuilds
 * the row, a touch takes one out and then calls takenBack, and pourOut empties the list while it
 * hands the row to the caller.
 */
#include "game/events/mixture.h"

#include "engine/move.h"
#include "game/kit/texture_manager.h"

Mixture::Mixture(Ref<Group> place, std::function<void()> takenBack) : place(std::move(place)), takenBack(std::move(takenBack)) {}

Record Mixture::checkCombinationValues() const {
    std::string digits;
    size_t sum = 0;
    Record selectedPotions;
    for (size_t kind = 0; kind < rules::potions.size(); ++kind) {
        const size_t count = this->count(kind);
        // The digits follow the order of the kinds, not of the choice: kind 2 and then kind 0 give
        // 13, with the sum 4.
        digits.append(count, static_cast<char>('1' + kind));
        sum += count * (kind + 1);
        selectedPotions[std::string(rules::potions[kind].colour)] = count;
    }
    return {{"cominationString", digits}, {"cominationVal", sum}, {"potionsArr", selectedPotions}};
}

// Call it only while full() is false, as full() tests for exactly two. The row is rebuilt because
// a second potion moves the first from the middle to the left.
void Mixture::addPotionsImgNearChar(size_t kind) {
    constexpr float aside = 130;
    imgGroup->remove();
    imgGroup = place->group();
    potionsArr.push_back({kind});
    if (full()) {
        draw(potionsArr.front(), -aside, "sel_pot2");
        draw(potionsArr.back(), aside, "sel_pot4");
    } else {
        draw(potionsArr.back(), 0, "sel_pot3");
    }
    newest()->scaleY = 0.1f;
    move(newest(), {.scaleY = 0.7f, .time = 100ms});
}

void Mixture::draw(Token& token, float x, std::string_view slot) {
    const Art& sheet = art::halloween_event;
    token.view = imgGroup->group({.x = x, .scale = 0.7f});
    token.view->image(sheet[slot], {.anchor = bottom, .scale = 2});
    token.view->image(sheet[rules::potions[token.kind].name() + "2"], {.y = -20, .anchor = bottom, .scale = 2});
    token.view->onTouch([this, token](const Touch& touch) {
        // Looked up by view, so of two equal potions only the touched one goes; after pourOut
        // nothing matches and the touch changes nothing.
        if (touch.phase == Touch::ended && std::erase_if(potionsArr, [&](const Token& in) { return in.view == token.view; })) {
            token.view->remove();
            takenBack();
        }
        return true;
    });
}

Ref<Group> Mixture::pourOut() {
    potionsArr.clear();
    return std::exchange(imgGroup, nullptr);
}
