/*
 * Shows the quest window with its two tabs and keeps the pages up to date while it is open. show()
 * holds the popup as a local of the coroutine, so it exists until left() is answered. The
 * constructor makes both pages with empty content, fill() draws the cards into them from the
 * player's state, and turnTo() merely switches what is visible. A turn of the day while the window
 * is open leads back to fill().
 */
#include "game/quests/quest_popup.h"

#include "game/kit/fitted_text.h"
#include "game/kit/new_button.h"
#include "game/quests/pages.h"
#include "game/shell/firebase.h"
#include "game/shell/translations.h"
#include "game/state/player.h"

Task QuestPopup::show(Ref<Group> host, QuestPage page) {
    QuestPopup popup(host, page);
    co_await popup.left();
}

QuestPopup::QuestPopup(const Ref<Group>& host, QuestPage page)
    : Popup(
          {.panel = art::dailyQuest["dailyframe"], .x = 80, .y = 50, .veil = 0.5f, .parent = host, .sheets = {art::dailyQuest}}) {
    logEvent("dailyQuest", {{"dayId", player().getNoOfGameDays()}});
    player().setSHOWDailyChallenge(1); // who has found the tasks needs no introduction to them
    daily = addPage(QuestPage::daily, -200, "DAILY_1", "TASK_1");
    weekly = addPage(QuestPage::weekly, 10, "WEEKLY", "QUEST");
    // Comes before fill(), so that the first cards are drawn after any change of day.
    player().turnTheDay();
    fill();

    const auto plate = view->image(art::dailyQuest["dailytitle"], {.y = -452});
    title = fitted(*view, "DAILY TASK",
                   {.y = plate->y - 10, .size = 62, .maxWidth = 440, .outline = ink::line, .outlineColor = ink::red});
    newButton(*view, {.up = art::dailyQuest["closeup"],
                      .down = art::dailyQuest["closedown"],
                      .x = panel->width / 2 - 20,
                      .y = -panel->height / 2 + 10,
                      .onRelease = [this] { close(); }});
    // Needs both pages and the title, so it comes after all of them are made.
    turnTo(page);
    player().turned.listen(scope, [this] { // with the window open
        // The day is turned on each signal; the second test also redraws when only the number of
        // remaining days differs from the one last drawn.
        if (player().turnTheDay() || daysLeft != player().getWeeklyRemainingDays()) fill();
    });
}

void QuestPopup::fill() {
    daysLeft = player().getWeeklyRemainingDays();
    // Without this, every redraw would lay new cards over the old ones. The tabs are outside the
    // content groups and survive.
    for (const auto& page : {daily, weekly}) page.content->removeChildren();
    createDailyQuestUI(*daily.content, layer);
    createWeeklyQuestUI(*weekly.content, layer);
}

QuestPopup::Page QuestPopup::addPage(QuestPage page, float tabY, const char* firstLine, const char* secondLine) {
    const Frame active = art::dailyQuest["sidebuttonup"];
    // Puts the tab at the panel's left edge with an overlap of 4. For a panel 1600 wide and a tab
    // 200 wide, x is -896, so the tab ends at -796 where the panel begins at -800.
    const Point at{-(panel->width + active.area.width()) / 2 + 4, tabY};
    // Only the inactive look takes presses; the active one is a plain group, as its page is
    // already open.
    Page added{.content = view->group(),
               .activeTab = view->group({.x = at.x, .y = at.y}),
               .inactiveTab = pressable(*view, art::dailyQuest["sidebuttondown"], at, [this, page] { turnTo(page); })};
    added.activeTab->image(active);
    for (const auto& [words, y] : {std::pair{firstLine, -36.0f}, {secondLine, 26.0f}}) {
        fitted(*added.activeTab, words,
               {.x = 6, .y = y, .size = 60, .maxWidth = 168, .outline = ink::line, .outlineColor = ink::red});
        fitted(*added.inactiveTab, words, {.x = 6, .y = y, .size = 50, .color = rgb(0x8E0F2C), .maxWidth = 168});
    }
    return added;
}

void QuestPopup::turnTo(QuestPage page) {
    // The pairs hold copies of the Page structs, but their references lead to the same groups, so
    // the changes reach the screen.
    for (const auto& [one, shown] : {std::pair{daily, page == QuestPage::daily}, {weekly, page == QuestPage::weekly}}) {
        one.content->visible = one.activeTab->visible = shown;
        one.inactiveTab->visible = !shown;
    }
    title->set(translated(page == QuestPage::daily ? "DAILY TASK" : "WEEKLY QUEST"));
}
