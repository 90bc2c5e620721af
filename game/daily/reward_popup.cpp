/*
 * Builds a window from a title, lines, cards and one button, and lets a coroutine await first the
 * press and then the flight of the reward to the top bar. The button has to be added before
 * collect or payOut runs, since both use it, and the cards before payOut, which passes them on as
 * starting points.
 */
#include "game/daily/reward_popup.h"

#include "game/connection/connection.h"
#include "game/kit/busy.h"
#include "game/kit/dialog.h"
#include "game/kit/fitted_text.h"

RewardPopup::RewardPopup(const Ref<Group>& host, const Frame& base, std::string_view title)
    : Popup({.panel = base, .y = 36, .veil = veils::deep, .parent = host}) {
    fitted(*view, title,
           {.y = 76 - panel->height / 2, .size = 72, .maxWidth = 700, .outline = ink::line, .outlineColor = ink::red});
    addWexley(*view, panel, Mood::cheer);
    celebrate(*this);
}

Ref<Text> RewardPopup::line(std::string_view words, float y, float size) {
    return fitted(*view, words, {.y = y, .size = size, .color = ink::brown, .maxWidth = panel->width - 160});
}

void RewardPopup::addCard(Balance balance, int64_t amount, Point at) {
    const RewardCard card(*view, balance, amount);
    card.view->x = at.x, card.view->y = at.y;
    // Keyed by balance, so a second card for the same balance would replace the first as the
    // starting point.
    cards[balance] = card.picture;
}

void RewardPopup::addButton(NewButtonOptions options, float captionScale) {
    options.y = panel->height / 2 - 106;
    options.txt.size = 56 * captionScale;
    options.onRelease = [this] {
        button->setEnabled(false);
        pressed.set();
    };
    button = newButton(*view, options);
}

Async<Goods> RewardPopup::collect(std::string route, Record body, GameNetworker::Callback granted) {
    // Held in the coroutine's frame, so it lasts until the request has been answered.
    const Busy busy(*view, {button->x, button->y});
    co_return co_await connection().requestGoods(route, body, std::move(granted));
}

Task RewardPopup::payOut(Gain gain) {
    // An empty gain has nothing to fly, so the window closes without the wait.
    if (gain) {
        move(button, {.alpha = 0.4f, .time = 200ms});
        flyToTopBar(gain, {.parent = layer, .from = cards, .plus = PlusNote{}});
        co_await wait(3150ms);
    }
    close();
}
