/*
 * Puts short notices on the screen and picks the words for a request that failed. The notice
 * removes itself after its time, so callers needn't keep it.
 */
#include "game/daily/flash_notice.h"

#include "game/connection/connection.h"
#include "game/connection/silence.h"
#include "game/kit/fitted_text.h"
#include "game/kit/ink.h"
#include "game/kit/reconnect_ui.h"

void flashNotice(const Ref<Group>& parent, std::string_view words, float y, Millis time) {
    const auto notice = (parent ? *parent : stage()).group({.x = screen().middle().x, .y = y});
    const auto text = fitted(*notice, words, {.size = 50, .maxWidth = 1400});
    notice->rect({.width = text->width + 80, .height = 90, .color = ink::panel, .corner = 45, .alpha = 0.92f})->toBack();
    notice->scope().after(time, [notice] { notice->remove(); });
}

std::string_view whyItFailed() {
    // A connection that is up but silent counts as no internet too.
    const bool online = connection().isConnected() && !isSilent();
    return online ? "Something went wrong" : noInternet;
}

Task tellWhyItFailed(Ref<Group> host) {
    // Taken before the wait, so that a reconnect within that frame can't change the words.
    const auto reason = whyItFailed();
    co_await nextFrame(); // the window comes when the screen has made room
    if (!reconnectUI().isOpen()) flashNotice(host, reason, nearTheTop, 2500ms);
}
