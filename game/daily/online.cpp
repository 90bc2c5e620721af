/*
 * Tells whether play can go on over the network, and shows passing notices that remove themselves.
 */
#include "game/daily/online.h"

#include "engine/engine.h"
#include "game/connection/connection.h"
#include "game/kit/fitted_text.h"
#include "game/kit/ink.h"

Async<bool> isOnline() {
    // Without a connection the answer is no at once, and the network isn't asked.
    if (!connection().isConnected()) co_return false;
    co_return co_await connection().networkConnection();
}

void flashNotice(const Ref<Group>& parent, std::string_view words, float y, Millis time) {
    const auto notice = (parent ? *parent : stage()).group({.x = screen().middle().x, .y = y});
    const auto text = fitted(*notice, words, {.size = 50, .maxWidth = 1400});
    notice->rect({.width = text->width + 80, .height = 90, .color = ink::panel, .corner = 45, .alpha = 0.92f})->toBack();
    notice->scope().after(time, [notice] { notice->remove(); });
}
