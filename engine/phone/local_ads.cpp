/*
 * Plays an advertisement made of rolling balls and a countdown, and tells the listener how it
 * went. load() puts a kind into loaded after a short while, show() takes it out again and opens
 * the sheet, and play() runs in the sheet's scope until end() drops it. The preferences keep the
 * minutes played and the time of the last disturbance, by which isLoaded() holds interstitials
 * back; rest() writes that time, for the store as well.
 */
#include "base/preferences.h"
#include "engine/engine.h"
#include "engine/phone/local.h"
#include "engine/phone/phone_sheet.h"

namespace {
constexpr auto memory = "ads"; // the group of preferences with the minutes played and the last disturbance
constexpr int quietMinutes = 10;
constexpr double secondsBetween = 300;

Ref<> ball(Group& parent, Point at, Color color) {
    auto whole = parent.group({.x = at.x, .y = at.y});
    whole->circle({.radius = 34, .color = rgb(0x1E1450)});
    whole->circle({.radius = 31, .color = color});
    whole->circle({.x = 10, .y = -12, .radius = 8, .color = white, .alpha = 0.7f});
    return whole;
}

// What there is to look at: balls that roll to and fro, each at its own speed.
Task roll(Ref<> ball) {
    const Millis time{engine().random.whole(900, 2200)};
    // A ball starts at -600, so the first way leads to 600. The loop has no end of its own; it
    // stops with the sheet's scope.
    for (float side = 1;; side = -side) co_await move(ball, {.x = 600 * side, .time = time, .ease = Ease::inOut});
}
} // namespace

void LocalAds::report(Event event) {
    engine().timers.after(0ms, [this, event] {
        // A copy is called, so a listener that sets another through init() doesn't replace the
        // function it is running in.
        if (auto call = listener) call(event);
    });
}

void LocalAds::init(std::function<void(Event)> newListener) {
    listener = std::move(newListener);
    if (answer != silence) report(ready);
    const auto played = [] { return asWhole(engine().preferences->get(memory, "played")); };
    // With 4 minutes kept, left is 6. From 10 on no timer is started, and the count stays as it
    // is.
    if (const int left = quietMinutes - played(); left > 0)
        engine().timers.every(1min, [played] { engine().preferences->save(memory, {{"played", played() + 1}}); }, left);
}

void LocalAds::rest() { engine().preferences->save(memory, {{"last", engine().clock.utc()}}); }

bool LocalAds::isLoaded(Kind kind) const {
    if (!loaded.contains(kind)) return false;
    if (kind == rewardedVideo || !sparing) return true;
    const auto& kept = *engine().preferences;
    // The distance counts in both directions: if the clock was set back, a last time far in the
    // future doesn't block advertisements until the clock has caught up.
    return asWhole(kept.get(memory, "played")) >= quietMinutes &&
           std::abs(engine().clock.utc() - asNumber(kept.get(memory, "last"))) >= secondsBetween;
}

void LocalAds::load(Kind kind) {
    if (!fills) return report(failure);
    engine().timers.after(300ms, [this, kind] { loaded.insert(kind); });
}

void LocalAds::show(Kind kind) {
    // The sheet is tested first, so a call while one is open fails without using up what is
    // loaded.
    if (sheet || !loaded.erase(kind)) return report(failure);
    if (answer == silence) return;
    if (answer == failed) return report(failure);
    // Only interstitials begin the five minutes; a rewarded video was the player's wish.
    if (kind == interstitial) rest();
    if (answer == closedEarly) return report(closed);
    if (answer == watched) {
        if (kind == rewardedVideo) report(rewardEarned);
        return report(closed);
    }
    sheet = std::make_shared<PhoneSheet>("Advertisement", PhoneSheet::Options{.width = 1500, .height = 900, .veil = 0.95f});
    sheet->panel->rect({.y = -10, .width = 1340, .height = 600, .color = rgb(0xBFE4FF), .corner = 36});
    sheet->line("Here is room for an advertisement", -255, 40);
    sheet->button("CLOSE", {540, -370}, redPaint, [this] { end(); }); // far from what the game sells after it
    sheet->scope.start(play(kind));
    // Raised before use, y gives the five balls the heights -188, -96, -4, 88 and 180.
    float y = -280;
    for (const Color color : {rgb(0x3591EE), rgb(0xF0505A), rgb(0xA566FF), rgb(0x4CC93B), rgb(0xFFA316)})
        sheet->scope.start(roll(ball(*sheet->panel, {-600, y += 92}, color)));
}

// Who closes a video before its end earns nothing.
Task LocalAds::play(Kind kind) {
    const bool video = kind == rewardedVideo;
    auto counter = sheet->line("", 350, 44);
    for (int left = video ? 10 : 5; left > 0; --left) {
        counter->set(fmt::format("{} in {} s", video ? "Your reward comes" : "The game goes on", left));
        // CLOSE drops the sheet and with it the scope this task runs in, so the task ends at this
        // wait and the reward below isn't reported.
        co_await wait(1s);
    }
    if (video) report(rewardEarned);
    end();
}

void LocalAds::end() {
    sheet = nullptr;
    report(closed);
}
