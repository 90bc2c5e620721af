// Potions, puzzles, event items, and who the player is.
#include "base/files.h"
#include "tests/state/store.h"

#include <gtest/gtest.h>

using testing::ElementsAre;

// Each change of name sends a request, and an empty name travels as NoEvent though it reads back
// as empty. Replies come later, so the test answers them by hand.
TEST_F(Store, asks_the_server_about_the_event) {
    player().setEventName("halloween");
    EXPECT_EQ(player().getEventName(), "halloween");
    player().setEventName(""); // none runs any more
    ASSERT_EQ(requests.size(), 2u);
    EXPECT_EQ(requests[0].route, "connector.entryHandler.setEventName");
    EXPECT_EQ(requests[0].body, Record({{"eventName", "halloween"}}));
    EXPECT_EQ(requests[1].body, Record({{"eventName", "NoEvent"}}));
    EXPECT_EQ(player().getEventName(), "");

    player().setEventXp(30);
    // With isSame the 5 is ignored and the player's 30 stays. Without it even a 0 is taken.
    requests[0].answer({{"isSame", true}, {"newXp", 5}});
    EXPECT_EQ(player().getEventXp(), 30);
    // Potions come by position: yellow, red, green, pink, blue. The text "1" is read as a number,
    // absent places become 0, and the badge shows the sum, 2 + 0 + 1 = 3.
    requests[0].answer({{"newXp", 0}, {"potionsArr", {2, 0, "1"}}});
    EXPECT_EQ(player().getEventXp(), 0);
    EXPECT_EQ(player().getPotionsData(),
              Record({{"yellowCount", 2}, {"redCount", 0}, {"greenCount", 1}, {"pinkCount", 0}, {"blueCount", 0}}));
    EXPECT_EQ(player().getPotionsCounter(), 3);

    // The callback is copied out first, so that it can still be called when the state it would
    // change is gone. It must then do nothing.
    const auto late = requests[1].answer;
    state.reset();
    late({{"newXp", 9}}); // after the end of the game
}

TEST_F(Store, shows_a_badge_for_new_potions) {
    EXPECT_EQ(player().getPotionsCounter(), -1);
    player().setPotionsData({{"yellowCount", 0}});
    EXPECT_EQ(player().getPotionsCounter(), 0);
    player().setPotionsCounter(1);
    player().setPotionsCounter(-1);
    EXPECT_EQ(player().getPotionsCounter(), 0);
    start();
    // The counter starts at -1 for unknown, and the reward's 3 + 2 are added to that, which gives
    // 4. A null leaves its colour out of the record instead of storing 0.
    player().setPotionsDataArr({3, nullptr, 2}); // from a reward, before any were known
    EXPECT_EQ(player().getPotionsData(), Record({{"yellowCount", 3}, {"greenCount", 2}}));
    EXPECT_EQ(player().getPotionsCounter(), 4);
}

// One picture is fetched: e1_f1 already lies in the folder, and a path, a number and an empty name
// are passed over. The list itself is kept as sent, so it still has four entries after the broken
// text, which changes nothing.
TEST_F(Store, fetches_missing_pictures_with_plain_names_only) {
    writeFile(folder.path / "e1_f1", "a picture");
    player().setEventReward(R"({"a":["e1_a1","../x",7,""],"f":["e1_f1"],"d":"e1_d1"})");
    EXPECT_THAT(downloads, ElementsAre("event/e1_a1.png as e1_a1"));
    EXPECT_EQ(player().getFrameEReward(), Record({"e1_f1"}));
    player().setEventReward("{");
    EXPECT_EQ(player().getAvatarEReward().size(), 4u);
}

TEST_F(Store, removes_pictures_of_old_puzzles) {
    // A neighbour of the folder, reached from inside it by "../" and its name. It shows whether a
    // name in the list can delete something outside.
    const auto outside = folder.path.parent_path() / (folder.path.filename().string() + "-outside");
    for (const char* name : {"one", "two", "three"}) writeFile(folder.path / name, "a picture");
    writeFile(outside, "not ours");
    player().setPuzzleImageName({"one", "two", "../" + outside.filename().string(), "three"});
    // An empty list deletes nothing and doesn't replace the names held, so the next list is still
    // compared with the first: "one" stays, "two" and "three" go.
    player().setPuzzleImageName(Record::array());
    player().setPuzzleImageName({"one", "new", "other"});
    EXPECT_TRUE(std::filesystem::exists(folder.path / "one"));
    EXPECT_FALSE(std::filesystem::exists(folder.path / "two"));
    EXPECT_FALSE(std::filesystem::exists(folder.path / "three"));
    // Removing the file succeeds only if it is still there, so this is both the check and the
    // tidying up.
    EXPECT_TRUE(removeFile(outside) && player().getPuzzleImageName().size() == 3);
}

TEST_F(Store, reads_where_the_player_stands_in_the_puzzles) {
    struct Case {
        Record text;
        std::vector<int> state; // puzzle, pieces, experience, unclaimed
    };
    // Unusable parts leave the old value: in "1,2,x,4" the experience stays 9. A puzzle of 0 is
    // refused, 99 is cut to 40, and a lone "5" changes nothing at all.
    const Case cases[]{
        {"3,2,15,0", {3, 2, 15, 0}}, {"4,1", {4, 9, 9, 9}},     {"0,5,7,1", {8, 5, 7, 1}}, {"5", {8, 9, 9, 9}},
        {"x,,7", {8, 9, 9, 9}},      {"1,2,x,4", {1, 2, 9, 4}}, {nullptr, {8, 9, 9, 9}},   {"99,1,1,1", {40, 1, 1, 1}},
    };
    for (const auto& [text, expected] : cases) {
        SCOPED_TRACE(text.dump());
        // Sets a known state before each case, so a 9 or an 8 in the result means that the part
        // was not taken.
        player().setPuzzleStringCal("8,9,9,9");
        player().setPuzzleStringCal(text);
        const std::vector<int> read{player().getUnlockedPuzzle(), player().getUnlockedPiecesCount(), player().getPuzzleProgress(),
                                    player().getNotClaimedReward()};
        EXPECT_EQ(read, expected);
    }
}

TEST_F(Store, remembers_who_has_invited_the_player) {
    player().setDynamicUid("u7");
    EXPECT_EQ(player().getDynamicUid(), "u7");
    // Without an argument the name is cleared, and the event goes out with no parameters instead
    // of an empty referenceUID.
    player().setDynamicUid();
    EXPECT_EQ(player().getDynamicUid(), "");
    ASSERT_EQ(events.size(), 2u);
    EXPECT_EQ(events[0].parameters, Record({{"referenceUID", "u7"}}));
    EXPECT_EQ(events[1].parameters, Record::object());
}

TEST_F(Store, counts_what_is_new) {
    // Just the sign counts: 1 and 5 add one each and 0 adds nothing, which makes 2. A negative
    // sign clears the counter rather than taking one away, and 36 is outside the range and is
    // ignored.
    for (const int sign : {1, 5, 0}) player().setCollectionCounter(3, sign);
    player().setCollectionCounter(36, 1);
    EXPECT_EQ(player().getCollectionCounter(3), 2);
    EXPECT_EQ(player().getCollectionCounter(36), 0);
    player().setCollectionCounter(3, -1);
    EXPECT_EQ(player().getCollectionCounter(3), 0);
}
