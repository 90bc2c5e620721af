/*
 * Draws what the daily and weekly pages share: the bar along the top, the card headings, and the
 * progress bars with their Claim buttons. addProgress() builds the bar with its text first, and
 * only if a reward waits does it hide the bar and put a pulsing button in its place. A press calls
 * the claim function that the page supplied, and its answer decides whether the bar returns or the
 * button stays.
 */
#include "game/quests/pages.h"

#include "game/kit/fitted_text.h"
#include "game/shell/config.h"
#include "game/shell/translations.h"

namespace quest_page {
namespace {
// Never finishes by itself, so it has to be started in a scope that ends with the object it moves.
Task zoomInOut(Ref<> object) {
    while (true) {
        co_await move(object, {.scale = 1.1f, .time = 300ms});
        co_await move(object, {.scale = 1, .time = 300ms});
    }
}
} // namespace

Ref<Group> timerBar(Group& page) {
    auto bar = page.group({.y = barY});
    bar->image(art::dailyQuest["weeklytimerbar"]);
    return bar;
}

void header(Group& card, const char* word, int number, const Header& look) {
    // The number is joined on directly, so any gap before it must come from the translated word.
    fitted(card, translated(word) + std::to_string(number),
           {.y = look.y,
            .size = look.size,
            .maxWidth = look.width,
            .translate = false,
            .outline = ink::line,
            .outlineColor = ink::red});
}

void addProgress(Group& card, const Progress& progress) {
    // The fill's name also leads to its mask: "dailyprogressbar" needs
    // "images/mask/dailyprogressbarmask.png".
    const auto bar = ProgressBarClass().normalProgressBarWithMask({.group = card.group({.y = progress.y}),
                                                                   .playerProgress = static_cast<double>(progress.count),
                                                                   .maximumProgress = static_cast<double>(progress.target),
                                                                   .texture = art::dailyQuest,
                                                                   .backFrameName = progress.base,
                                                                   .frameName = progress.fill,
                                                                   .maskPath = "images/mask/" + progress.fill + "mask.png"});
    // Only an exact match reads "Completed"; 2 of 3 reads "2/3".
    fitted(*bar,
           progress.count == progress.target ? translated("Completed") : fmt::format("{}/{}", progress.count, progress.target),
           {.size = progress.textSize, .maxWidth = 220, .translate = false, .outline = ink::line, .outlineColor = ink::green});
    if (!progress.waits) return;

    bar->visible = false;
    const auto offer = card.group({.y = progress.y});
    const auto button = newButton(*offer, {.up = art::dailyQuest[progress.button + "up"],
                                           .down = art::dailyQuest[progress.button + "down"],
                                           .onRelease =
                                               [bar, offer, claim = progress.claim] {
                                                   // The claim function is copied into the handler, as
                                                   // the Progress it came in may be a temporary of the
                                                   // caller.
                                                   if (!claim()) return;
                                                   bar->visible = true;
                                                   offer->remove();
                                               },
                                           .txt = {.text = "Claim", .outlineColor = ink::green}});
    button->txt->setSize(progress.claimSize); // the same in every language
    offer->scope().start(zoomInOut(offer));
}
} // namespace quest_page
