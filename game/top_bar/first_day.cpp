/*
 * Puts an infinity sign over the number of a power-up counter and hangs a strip with the time left
 * below it. startCountdown takes the time from the player's state, at construction and again on
 * each resume; in between, countDown runs on its own second by second. When the time is up, end
 * removes sign and strip and gives the number back.
 */
#include "game/top_bar/first_day.h"

#include "base/files.h"
#include "engine/engine.h"
#include "game/kit/ink.h"
#include "game/kit/texture_manager.h"
#include "game/shell/config.h"
#include "game/shell/system_event_handler.h"
#include "game/state/player.h"

FirstDay::FirstDay(const BalanceCounter& counter, bool covered)
    : powerUps(counter), sign(counter.view->group({.x = counter.number->x, .y = counter.number->y})),
      strip(hiddenStrip(counter, "freepowerupbase")),
      timeLeft(strip->text(
          "23:00:00",
          {.y = 4, .font = fontFor("normal_font_num"), .translate = false, .outline = ink::line, .outlineColor = ink::violet})) {
    timeLeft->setSize(32);
    sign->image(art::mainmenu["infinityicon"]);
    auto shining = sign->group();
    shining->setMask(loadPicture(engine().files->packs / "images/mask/infinitymask.jpg"));
    scope.start(shine(shining->image(art::mainmenu["infinityshine"])));
    scope.start(peekOut(strip));
    startCountdown();
    config.classes.systemEventHandler->resumed.listen(scope, [this] { startCountdown(); });
    cover(covered);
}

void FirstDay::cover(bool covered) {
    sign->visible = covered;
    powerUps.number->visible = !covered || !sign;
}

void FirstDay::startCountdown() {
    // A resume can come while a timer still runs; without this, two would count at once.
    countdown.cancel();
    const auto time = player().getRemainingTimePowerUp();
    if (!time) return end();
    left = {time->hours, time->mins, 59};
    // 3 hours and 0 minutes start at 02:59:59, 0 hours and 0 minutes at 00:59:59.
    if (left.mins <= 0) left = {std::max(0, left.hours - 1), 59, 59};
    countdown = scope.every(1000ms, [this] { countDown(); });
}

// Leaves out second 00 of every minute, minute 00 of every hour, and with it the whole last hour.
void FirstDay::countDown() {
    if (--left.secs <= 0) {
        left.secs = 59;
        if (--left.mins < 0) return end();
        // After 02:01:01 comes 01:59:59. After 01:01:01 comes 00:00:59, as no full hour is left,
        // and end follows 59 seconds later.
        if (left.mins == 0) {
            left.hours = std::max(0, left.hours - 1);
            if (left.hours > 0) left.mins = 59;
        }
    }
    timeLeft->set(fmt::format("{:02}:{:02}:{:02}", left.hours, left.mins, left.secs));
}

void FirstDay::end() {
    countdown.cancel();
    sign->remove();
    strip->remove();
    cover(false);
}

Task FirstDay::shine(Ref<Image> light) {
    constexpr float way = 200;
    for (float side = way;; side = -side) co_await move(light, {.x = side, .time = 1600ms});
}

Ref<Group> hiddenStrip(const BalanceCounter& counter, std::string_view frame) {
    auto strip = counter.strips->group({.alpha = 0});
    strip->image(art::mainmenu[frame]);
    return strip;
}

Task peekOut(Ref<Group> strip, Millis first) {
    constexpr Millis slide = 600ms, pause = 4000ms;
    constexpr float out = 60;
    co_await wait(first);
    for (;;) {
        move(strip, {.y = out, .alpha = 1, .time = slide});
        // The slide out isn't awaited, so these 4 s include its 0.6 s. The slide back is awaited,
        // and the second pause starts after it: one round takes about 8.6 s.
        co_await wait(pause);
        co_await move(strip, {.y = 0, .alpha = 0, .time = slide});
        co_await wait(pause);
    }
}
