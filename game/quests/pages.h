// The two pages of the window of the tasks, and what they have in common. A page's origin is the middle of the window; rewards
// open in the layer that covers the screen.
#pragma once
#include "game/kit/new_button.h"
#include "game/kit/progress_bar.h"

void createDailyQuestUI(Group& page, const Ref<Group>& layer);
void createWeeklyQuestUI(Group& page, const Ref<Group>& layer);

namespace quest_page {
inline constexpr float barY = -326, cardsY = 62;

Ref<Group> timerBar(Group& page);
struct Header {
    float y, size, width = 280;
};
void header(Group& card, const char* word, int number, const Header& look); // "TASK 2"

// How far a task or chest has come. While its reward waits, a pulsing Claim stands in the place of the bar.
struct Progress {
    float y;
    int count, target;
    std::string base, fill; // the mask is named after the fill
    float textSize;
    std::string button; // without "up" and "down"
    float claimSize;
    bool waits;
    std::function<bool()> claim; // false: there was nothing to claim
};
void addProgress(Group& card, const Progress& progress);
} // namespace quest_page
