/*
 * Opens a panel small and faint, grows it to a size that fits the screen, and then offers Share
 * and Continue. The constructor works out that size, and zoomIn() uses it as its goal, so the
 * panel stays tiny until zoomIn() has run. offerToGoOn() puts two share buttons in one place, of
 * which one is visible at a time, and that visibility is the stored choice. leave() reads it after
 * Continue and sets left at the very end.
 */
#include "game/results/celebration.h"

#include "engine/engine.h"
#include "game/kit/by_language.h"
#include "game/kit/dialog.h"
#include "game/kit/shine.h"
#include "game/kit/texture_manager.h"
#include "game/results/result_sharing.h"
#include "game/shell/firebase.h"
#include "game/state/player.h"

namespace {
constexpr float topBar = 135, margin = 20;
constexpr float buttonsY = Celebration::height / 2 - 102;
} // namespace

Celebration::Celebration(const Ref<Group>& host, std::string_view title) {
    // Fits the panel between the top bar and the margin, but never enlarges it. On a screen 900
    // high the scale is 745 / 920, about 0.81.
    scale = std::min(1.0f, (screen().height - topBar - margin) / height);
    // Moves the panel down just enough to clear the top bar. At height 900 that is 57.5, which
    // puts its top edge at 135. At 1200 the result would be -5, so it stays centred.
    const float lower = std::max(0.0f, topBar + height * scale / 2 - screen().middle().y);
    popup =
        Popup::open({.panel = art::cityUnlock["unlocklevelupbase"], .y = lower, .veil = 0.5f, .popIn = false, .parent = host});
    view = popup->view;
    view->text(title, {.y = -height / 2 + 76, .size = 72, .maxWidth = 760, .outline = ink::line, .outlineColor = ink::red});
    addWexley(*view, popup->panel, Mood::cheer);
    // Starts at a tenth of the final size, not of the full one. The popup's own entrance is
    // switched off in favour of this zoom.
    view->setScale(0.1f * scale);
    view->alpha = 0.2f;
}

Task Celebration::zoomIn() {
    // Not awaited, so the fade runs alongside the scaling below.
    move(view, {.alpha = 1, .time = 300ms});
    co_await move(view, {.scale = scale, .time = 300ms, .ease = Ease::outBack});
    co_await wait(100ms);
    celebrate(*popup);
}

void Celebration::offerToGoOn(News news) {
    // Makes one of the two buttons. Each hides itself and shows the other when tapped; by then
    // both members are set, although the first is made before the second exists.
    const auto share = [&](std::string_view frame, bool on) {
        const auto made = newButton(*view, {.up = art::cityUnlock[frame],
                                            .down = art::cityUnlock[frame],
                                            .x = -370,
                                            .y = buttonsY,
                                            .onRelease =
                                                [this, on] {
                                                    sharing->visible = !on;
                                                    notSharing->visible = on;
                                                },
                                            .txt = {.text = "Share", .size = 46, .x = 32, .maxWidth = 140, .color = brown}});
        made->visible = on;
        return made;
    };
    sharing = share("unlockshareoff", true); // the names say what a tap does
    notSharing = share("unlockshareon", false);
    // The label is 70 high, but 49 in Thai and 56 in Russian.
    goOn = newButton(*view, {.up = art::cityUnlock["continue_button_up"],
                             .down = art::cityUnlock["continue_button_down"],
                             .y = buttonsY,
                             .onRelease =
                                 [this, news = std::move(news)] {
                                     // Disabled before leave() starts, so a second press can't
                                     // share or log twice.
                                     goOn->setEnabled(false);
                                     popup->scope.start(leave(news));
                                 },
                             .txt = {.text = "Continue",
                                     .size = 70 * byLanguage({{"th", 0.7f}, {"ru", 0.8f}}),
                                     .outline = ink::line,
                                     .outlineColor = ink::green}});
    for (const auto& button : {sharing, notSharing, goOn}) fadeIn(button);
}

Task Celebration::leave(News news) {
    // Sharing is the default: this button is visible from the start and disappears only when the
    // player taps it.
    if (sharing->visible) {
        co_await shareResult(news.message());
        logEvent("shareBtn", {{"dayId", player().getNoOfGameDays()}, {"shareBtnType", news.kind}});
    }
    // Comes last because the owner may destroy this object, and close the popup with it, as soon
    // as left is set.
    left.set();
}
