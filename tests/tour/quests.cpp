// The tasks of the day, the chests of the week, and the daily tournament.
#include "tests/quests/tasks.h"
#include "tests/tour/tour.h"
#include "tests/tournament/entrant.h"

namespace {
// The first entry keeps the defaults, among them the language "en", which the tournament chapter
// compares with. The languages must differ, because they are the only part of the picture names
// that tells the looks apart.
const PlayerOptions looks[]{{}, {.language = "de", .width = 2400}, {.language = "ru", .width = 1600, .height = 1200}};
}

static Chapter tasksChapter(75, "tasks", [](Tour& tour) {
    for (const auto& look : looks) {
        WithTasks player(look);
        for (int day = 1; day < 4; ++day) player.server().endDay(); // nobody has done so many tasks on a Monday
        // The server and the game each count the week's tasks, so both are set to 10 in one go,
        // the game's first and then the server's.
        player.account().extended()["quest_info"]["compTask"] = ::player().getCurrentWeeklyCData()["compTask"] = 10;
        // The three tasks are left in different states for the first picture: the rounds are done,
        // 2 of 2, the power-ups are untouched, and the daubs stand at 48 of 75. doesAll() finishes
        // the rest before the chests are shown.
        giveTasks({{DailyQuest::round, 2}, {DailyQuest::particularPowerUp, 2}, {DailyQuest::daub, 75}});
        player.does(DailyQuest::round, 2);
        player.does(DailyQuest::daub, 48);
        player.openTasks();
        player.wait(1s);
        tour.picture(player, "tasks-" + look.language);
        player.closeTasks();
        player.doesAll();
        player.openTasks();
        player.tap(art::dailyQuest["sidebuttondown"]);
        tour.picture(player, "chests-" + look.language);
    }
});

static Chapter taskRewardChapter(76, "task_reward", [](Tour& tour) {
    for (const auto& look : {looks[0], looks[1]}) {
        WithTasks player(look);
        giveTasks({{DailyQuest::changeDaub, 1}, {DailyQuest::tournamentRound, 2}, {DailyQuest::shadowItem, 3}});
        // The tasks are finished before the window opens, so that there is something to claim in
        // it.
        player.doesAll();
        player.openTasks();
        player.openClaim(3);
        player.wait(200ms);
        tour.picture(player, "reward-" + look.language);
        player.takeReward();
        player.wait(1200ms);
        tour.picture(player, "counted-" + look.language);
    }
});

static Chapter tournamentChapter(77, "tournament", [](Tour& tour) {
    for (const auto& look : looks) {
        Entrant player(look, {350, 900});
        // The way through the menu is walked once, in English; the other languages open the
        // tournament directly.
        if (look.language == "en") {
            player.tap("MENU");
            player.wait(500ms);
            player.press("Daily Tournament");
        } else {
            player.open();
        }
        tour.picture(player, "lobby-" + look.language);
        player.tap(art::dailyTour["info_button"]);
        player.wait(300ms);
        tour.picture(player, "rules-" + look.language);
    }
});

static Chapter lastRoundChapter(78, "tournament_result", [](Tour& tour) {
    for (const auto& look : {looks[0], looks[1], looks[2]}) {
        // Four numbers stand for the rounds played before, and the round below adds 450 as the
        // fifth. The tournament chapter starts with only two, so it shows one that is still under
        // way.
        Entrant player(look, {350, 900, 150, 600});
        player.open();
        player.press("Play Game");
        player.wait(1s);
        tour.picture(player, "cards-" + look.language);
        player.startRound();
        player.endRound(450);
        player.wait(300ms);
        tour.picture(player, "rounds-" + look.language);
        player.press("CONTINUE");
        tour.picture(player, "result-" + look.language);
        player.tap(art::dailyTour["closeup"]);
        tour.picture(player, "buy-" + look.language);
    }
});

static Chapter rankingChapter(79, "tournament_ranking", [](Tour& tour) {
    for (const auto& look : {looks[0], looks[2]}) {
        Entrant player(look, {1350, 900, 650});
        player.nearMidnight(100s);
        player.open();
        tour.picture(player, "closed-" + look.language);
        // These 165 s are more than the 100 s given to nearMidnight(), so the day changes in
        // between, and at least 65 s of the new day have passed when the previous day's result is
        // asked for.
        player.pass(165s);
        player.press("Previous day result");
        player.wait(500ms);
        tour.picture(player, "ranking-" + look.language);
    }
});
