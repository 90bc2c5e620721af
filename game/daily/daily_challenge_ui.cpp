/*
 * Shows the day's bingo challenge, either with its progress and the time left or, once the target
 * is reached, with a button that leads to the free wheel. createDailyChallengUI begins a challenge
 * if need be, builds the window and waits until it is left. The counts live in player(), so
 * showChallenge can redraw the texts from there at any time. countDown runs in the object's scope
 * and not in the window's coroutine; at the end of the day it asks the server for the new one and
 * starts the next challenge.
 */
#include "game/daily/daily_challenge_ui.h"

#include "game/connection/connection.h"
#include "game/daily/daily_wheel.h"
#include "game/kit/busy.h"
#include "game/kit/fitted_text.h"
#include "game/shell/config.h"
#include "game/shell/firebase.h"
#include "game/shell/regional.h"
#include "game/shell/translations.h"
#include "game/state/player.h"

namespace {
constexpr Art sheet{"dailyChallenge"};
constexpr float middleX = -130; // of what the presenter leaves free
constexpr Color yellow = rgb(0xFFE45C), darkOrange = rgb(0xB8500A);

void describeReward(Group& view) {
    const auto words = [&](std::string_view line, float x, float y, float size, Color color, bool translate = true) {
        fitted(view, line,
               {.x = middleX + x,
                .y = y,
                .size = size,
                .color = color,
                .maxWidth = 300,
                .translate = translate,
                .outline = ink::line});
    };
    // The real wheel's pictures at about a quarter of their size: the gold disc of radius 366
    // comes out at about 95, the one on top at about 92, which leaves a thin gold rim.
    const auto wheel = view.group({.x = middleX - 380, .y = 140, .scale = 0.26f});
    wheel->circle({.radius = 366, .color = ink::gold});
    wheel->circle({.radius = 352, .color = rgb(0xFFC933)});
    wheel->image(art::dailySpin["basicspinner"]);
    wheel->image(art::dailySpin["basicspinnerbutton_off"]);
    words("WONDER", -110, 76, 62, white);
    words("WHEEL", -110, 142, 62, white);
    words("GET UPTO", 270, 44, 34, yellow);
    words("$5", 270, 100, 72, yellow, false);
    words("WORTH", 270, 154, 34, yellow);
    words("REWARDS", 270, 192, 34, yellow);
}
} // namespace

void startDailyChallenge(int usualTarget) {
    player().setDailyChallengeDay();
    player().setUserBingoDC(0);
    // A target of zero or less from the remote configuration is ignored in favour of usualTarget;
    // a target of 0 would count as completed at once.
    const int target = whole(config.classes.firebase->getFetchedRecord("totalBingos"), "totalBingos");
    player().setTotalBingoDC(target > 0 ? target : usualTarget);
}

Task DailyChallengeUI::createDailyChallengUI(Ref<Group> host) {
    if (const int day = player().getDailyChallengeDay(); day == 0 || player().getUTCDayId() < day) startDailyChallenge(10);
    // Read after the possible restart above: a challenge just begun has 0 bingos and a target of
    // at least 1, so it opens with the progress bar.
    const bool completed = player().getUserBingoDC() >= player().getTotalBingoDC();
    // The window of an earlier call goes first, since the members for its texts are about to be
    // pointed at the new one.
    window->remove();
    Popup popup({.panel = sheet["popup"], .veil = 0.7f, .parent = host, .sheets = {sheet}});
    window = popup.layer;
    Group& view = *popup.view;
    fitted(view, "Daily Challenges", {.x = middleX, .y = -240, .size = 110, .maxWidth = 940, .outline = ink::line});
    challengeName = fitted(view, "", {.x = middleX, .y = -32, .size = 50, .color = black, .maxWidth = 1000, .translate = false});
    describeReward(view);
    view.image(sheet["girl"], {.x = 570, .y = 50});

    // The button writes to this local by reference, which holds because the coroutine stays here
    // until the popup has been left.
    bool collected = false;
    if (completed) {
        newButton(view, {.up = sheet["collectbuttonup"],
                         .down = sheet["collectbuttondown"],
                         .x = middleX,
                         .y = 280,
                         .onRelease = [&] { collected = true, popup.close(); },
                         .txt = {.text = "COLLECT", .size = 56, .outlineColor = ink::green}});
    } else {
        newButton(view,
                  {.up = sheet["closeup"], .down = sheet["closedown"], .x = 680, .y = -360, .onRelease = [&] { popup.close(); }});
        notCompletedChallengeUI(view);
    }
    // Comes after both branches, because it fills challengeName and, where the bar was built,
    // bingosText.
    showChallenge();
    co_await popup.left();
    if (!collected) co_return;
    logEvent("button_dailyChallengeCollect", {{"dayId", player().getNoOfGameDays()}});
    co_await DailyWheel::spinnerTab(host, DailyWheel::basic, DailyWheel::challenge);
}

void DailyChallengeUI::notCompletedChallengeUI(Group& view) {
    constexpr float barY = 270, timerY = 400;
    progressBarObj.addMaskToProgress({.group = view.group(),
                                      .X1 = middleX,
                                      .Y1 = barY,
                                      .X2 = middleX,
                                      .Y2 = barY,
                                      .texture = sheet,
                                      .backFrameName = "dailychallangesbarbase",
                                      .frameName = "dailychallangesprogress",
                                      .maskPath = "images/mask/dailychallangesbarmask.jpg"});
    bingosText = fitted(view, "", {.x = middleX, .y = barY - 2, .size = 42, .translate = false, .outline = ink::line});
    view.image(sheet["timer"], {.x = middleX, .y = timerY});
    timeText = fitted(view, "00:00", {.x = middleX - 46, .y = timerY - 4, .size = 48, .color = darkOrange, .translate = false});
    fitted(view, "left", {.x = middleX + 52, .y = timerY - 4, .size = 42, .color = darkOrange, .anchor = left, .maxWidth = 140});
    // One countdown serves every opening. It reads timeText anew at each tick, so after a
    // reopening it goes on in the new window's text; a second loop would ask the server twice at
    // the day's end.
    if (!counting) scope.start(countDown());
}

void DailyChallengeUI::showChallenge() {
    const int bingos = player().getUserBingoDC(), target = player().getTotalBingoDC();
    // The sentence is translated with its placeholder still in it, so the lookup is the same for
    // each target; the number goes in afterwards.
    challengeName->set(
        fmt::format(fmt::runtime(translated("Get {bingos} bingos in any city except London")), fmt::arg("bingos", target)));
    // A window opened on a completed challenge builds no bar and no count, so there may be nothing
    // more to update.
    if (!bingosText) return;
    progressBarObj.updateProgressTarvolt({.playerProgress = bingos, .maximumProgress = target, .text = BarText::none});
    bingosText->set(fmt::format("{} {}/{}", translated("BINGOS"), bingos, target));
}

Task DailyChallengeUI::countDown() {
    const auto left = [] { return static_cast<int>(player().getDailyTourTimer().value_or(0)); };
    // Each outer pass is one day: the inner loop writes the time once a second until it reaches 0,
    // then the new day is fetched. A missing timer reads as 0 and ends the loop.
    for (counting = true; left() > 0;) {
        for (; left() > 0; co_await wait(1s)) timeText->set(clockTime(left()));
        co_await wait(1s); // by then the server's day is over too
        std::optional<Busy> busy;
        if (window) busy.emplace(*window);
        const auto day = co_await connection().request("connector.entryHandler.fetchData", {{"uid", "ss"}});
        // Without an answer the countdown ends and counting turns false, so the next opening of an
        // unfinished challenge may start another.
        if (!day) break;
        // The answer is in milliseconds, the timer in seconds: 86400000 becomes 86400. If the
        // field is missing the timer is left alone, and the outer loop ends if it still reads 0.
        if (const Record& ms = field(*day, "remainTime"); !ms.is_null()) player().setDailyTourTimer(asNumber(ms) / 1000);
        // The day's number is set before the challenge starts, so that startDailyChallenge records
        // the new day and not the one just ended.
        player().setUTCDayId(field(*day, "timerId"));
        startDailyChallenge(5);
        showChallenge();
    }
    counting = false;
}
