// The server pays for each task once, whatever the client says and whatever gets lost.
#include "game/connection/connection.h"
#include "game/state/player.h"
#include "tests/support/player.h"

#include <gtest/gtest.h>

// Runs the whole client against the server and follows the quest rewards into a second week: tasks
// are reported, their pay is held in quest_info, and a claim moves it to the balance. The steps
// build on one another, since later checks count on the tasks and tokens left by earlier ones.
TEST(QuestRewards, are_held_until_they_are_claimed_and_paid_once) {
    Player player;
    player.toLobby();
    const auto ask = [&](const std::string& route, const Record& body) {
        Record answer;
        // The callback writes into a local of this lambda, so the wait for the reply has to end
        // before it returns.
        connection().request("connector.entryHandler." + route, body, [&](const Record& reply) { answer = reply; });
        player.until([&] { return !answer.is_null(); });
        return answer;
    };
    const auto held = [&] { return player.account().extended()["quest_info"]; };
    const int week = player.server().now().week(), tokens = player.account().tokens();
    const auto done = [&](int tasks, const char* type, Record more = Record::object()) {
        // emplace() keeps a weekId that is there already, which lets one call below name the wrong
        // week, while update() overwrites.
        more.emplace("weekId", week);
        more.update({{"compTask", tasks}, {"rType", type}});
        return ask("dailyQuestReward", more);
    };
    player.until([&] { return held()["weekId"] == week; }); // the lobby has begun the week

    const Record hard = done(1, "h", {{"allT", "at"}, {"chType", "c3"}}); // neither is true after one task
    EXPECT_EQ(hard, Record({{"dReward", {{"token", 10}, {"cash", 0}, {"powerup", {0, 3}}}}, {"qInfo", held()}}));
    for (const auto& refused : {done(1, "h"), done(22, "e"), done(2, "x"), done(2, "e", {{"weekId", week + 1}})})
        EXPECT_FALSE(refused.contains("dReward"));

    // Three claims bring the 10 held tokens once, whichever amount they name.
    for (const int named : {999, 10, 10})
        ask("clearQuestReward", {{"clear", true}, {"reward", {{"token", named}, {"powerup", 2}}}, {"pArr", {0, 3}}});
    EXPECT_EQ(player.account().tokens(), tokens + 10);
    EXPECT_EQ(held()["reward"], Record({0, 0, 0}));

    EXPECT_FALSE(done(4, "e").contains("wReward")); // two tasks and the first chest were never reported
    const Record unclaimed{5 + 10 + 20 + 2, 1 + 2 + 3, 0};
    EXPECT_EQ(held()["reward"], unclaimed);

    // Within the running week a reset changes nothing; after its end it sets compTask to 0 and
    // keeps what is unclaimed.
    ask("resetQuestData", {{"weekId", week}});
    EXPECT_EQ(held()["compTask"], 4);
    player.server().endWeek();
    ask("resetQuestData", {{"weekId", week + 1}});
    EXPECT_EQ(held(), Record({{"weekId", week + 1}, {"compTask", 0}, {"reward", unclaimed}}));

    for (int twice = 0; twice < 2; ++twice) ask("clearQuestReward", {{"clear", true}, {"reward", {{"token", 5000}}}});
    ask("clearQuestReward", {{"reward", {{"token", 10}}}, {"pArr", {0, 3}}}); // which was among them
    // 37 is the 5 + 10 + 20 + 2 held since the fourth task, paid once although 5000 was named
    // twice.
    EXPECT_EQ(player.account().tokens(), tokens + 10 + 37);
    EXPECT_EQ(::player().getCredits(), player.account().tokens());
    EXPECT_EQ(::player().getProfileData()["power_ups"], player.account().profile()["power_ups"]);
}
