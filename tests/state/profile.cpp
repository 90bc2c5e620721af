// Balances and belongings, and a profile that arrives in any shape.
#include "tests/state/store.h"
#include <gtest/gtest.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {
// A player who has joined, with balances the tests count from: 50 credits, 1000 coins and 10 * 3 =
// 30 power-ups. There is no avatar and no unlocked_avatar on purpose, since tests check that
// setters don't create them.
class Profiles : public Store {
protected:
    Profiles() {
        player().setProfileData({{"credits", 50},
                                 {"coins", 1000},
                                 {"power_ups", {3, 3, 3, 3, 3, 3, 3, 3, 3, 3}},
                                 {"level", 4},
                                 {"daubers", {1}},
                                 {"frames", {1}},
                                 {"collections", {2, 0}},
                                 {"later", {{"kept", true}}}});
    }
};
} // namespace

// Before a profile arrives the setters change nothing and send no event. The balances are empty
// rather than 0, so that a screen can tell "unknown" from "nothing left"; the level reads 1 and
// the other getters 0.
TEST_F(Store, knows_no_balances_before_the_player_has_joined) {
    player().setCredits(5);
    player().setCash(5);
    player().addCreadits(5);
    player().setPowerUps({1, 2});
    player().setUnlockedDauber(7);
    player().setCollections(1, 2);
    EXPECT_TRUE(player().getProfileData().is_null());
    EXPECT_EQ(player().getCredits(), std::nullopt);
    EXPECT_EQ(player().getCash(), std::nullopt);
    EXPECT_EQ(player().getPowerUpsCount(), 0);
    EXPECT_EQ(player().getCurrentLevel(), 1);
    EXPECT_EQ(player().getCurrentFrame(), 0);
    EXPECT_EQ(player().getCollections(1), 0);
    EXPECT_THAT(events, IsEmpty());
}

TEST_F(Store, takes_a_profile_in_any_shape) {
    struct Case {
        const char *field, *sent;
        Record held; // null: dropped
    };
    // Lists may come packed in a text and are unpacked. Power-ups keep their places: what can't be
    // read becomes 0, short lists are filled up to ten and an eleventh entry is cut off. In frames
    // the unreadable entries are left out instead, so four become 5 and 7. Numbers may be texts,
    // but true isn't one, and 1e300 is held at the limit. Fields that aren't known pass through
    // unchanged.
    const Case cases[]{
        {"power_ups", R"("[1,2,3]")", {1, 2, 3, 0, 0, 0, 0, 0, 0, 0}},
        {"power_ups", R"([1,"2",null,{},5,6,7,8,9,10,11])", {1, 2, 0, 0, 5, 6, 7, 8, 9, 10}},
        {"power_ups", R"("[1,2")", nullptr},
        {"power_ups", R"({"a":1})", nullptr},
        {"power_ups", "null", nullptr},
        {"frames", R"(["5",null,7,"x"])", {5, 7}},
        {"unlocked_avatar", R"("[]")", Record::array()},
        {"achievements", R"("[{\"a\":1}]")", {{{"a", 1}}}},
        {"cities", R"("9")", 9},
        {"cities", R"("many")", nullptr},
        {"cities", "[3]", nullptr},
        {"credits", R"("12")", 12},
        {"coins", "true", nullptr},
        {"coins", "1e300", farthest},
        {"unknown", R"({"a":[null]})", {{"a", {nullptr}}}},
    };
    for (const auto& [name, sent, held] : cases) {
        SCOPED_TRACE(fmt::format("{}: {}", name, sent));
        // The level travels with each odd field, to show that one bad field doesn't cost the rest
        // of the profile.
        player().setProfileData({{"level", 3}, {name, *readRecord(sent)}});
        EXPECT_EQ(field(player().getProfileData(), name), held);
        // A dropped field must be absent; one stored as null would pass the line above.
        EXPECT_EQ(player().getProfileData().contains(name), !held.is_null());
        EXPECT_EQ(player().getCurrentLevel(), 3);
    }
    // Something that isn't an object is no profile, and the one already held stays.
    for (const Record& noProfile : {Record(), Record("x"), Record::array()}) player().setProfileData(noProfile);
    EXPECT_EQ(player().getCurrentLevel(), 3);
}

TEST_F(Profiles, are_one_record_for_all_screens) {
    // The getter hands out the held record itself, so writing through it reaches all the other
    // getters at once.
    player().getProfileData()["level"] = 9;
    EXPECT_EQ(player().getCurrentLevel(), 9);
    player().setCurrentLevel(10);
    player().setCurrentLevel(Record()); // a reply without a level
    player().setCurrentLevel("high");
    player().setCurrentAvatar(5); // this profile has no avatar
    EXPECT_EQ(player().getProfileData()["level"], 10);
    EXPECT_EQ(player().getCurrentAvatar(), std::nullopt);
    EXPECT_TRUE(player().getProfileData()["later"]["kept"]);
}

TEST_F(Profiles, collect_what_the_player_wins) {
    player().setDaubers(3);
    player().setDaubers(3);
    player().setUnlockedDauber(7);
    player().setUnlockedFrame(3);
    player().setUnlockedFrame(3); // doubles stay
    player().setUnlockedAvatar(3);
    // Places count from 1 here: the first holds 2 and becomes 5. Place 4 makes the list grow, with
    // zeros between, while 99 is out of range and is ignored.
    player().updateCollections(1, 3);
    player().updateCollections(4, 1); // the list grows
    player().setCollections(99, 1);
    // A reference, so the check at the end sees the frames that are replaced after this line.
    const Record& profile = player().getProfileData();
    EXPECT_EQ(profile["daubers"], Record({1, 3, 7}));
    EXPECT_EQ(profile["frames"], Record({1, 3, 3}));
    EXPECT_FALSE(profile.contains("unlocked_avatar"));
    EXPECT_EQ(profile["collections"], Record({5, 0, 0, 1}));
    // A list replaces all frames, whereas a single number is appended.
    player().setUnlockedFrame({4, 5});
    EXPECT_EQ(profile["frames"], Record({4, 5}));
}

// Two billion twice is more than an int holds. Each entry and the sum over all entries must stop
// at the limit instead of wrapping round to a negative number.
TEST_F(Profiles, hold_more_power_ups_than_a_number_can_tell) {
    const std::vector<int> many(rules::powerUpCount, 2'000'000'000);
    player().setPowerUps(many);
    player().addPowerUps(many);
    EXPECT_EQ(player().getPowerUps()[0], farthest);
    EXPECT_EQ(player().getPowerUpsCount(), farthest);
}

TEST_F(Profiles, tell_once_when_a_balance_runs_low) {
    struct Step {
        std::function<void()> change;
        std::vector<std::string> told;
    };
    // The steps build on each other. Credits fall from 50 to 4 without a word, and 3 is told; 2 is
    // silent because it was told already. Cash must rise, here to 500, before 50 can be told
    // again. The marks outlive the restart. With 25 power-ups, setOutOfLogs(true) tells on one
    // call and lifts the mark on the next, so the last three steps alternate.
    const Step steps[]{
        {[this] { player().addCreadits(-46); }, {}},
        {[this] { player().addCreadits(-1); }, {"outOfTokens"}},
        {[this] { player().addCreadits(-1); }, {}},
        {[this] { player().setCash(100); }, {"outOfCash"}},
        {[this] { player().setCash(40); }, {}},
        {[this] { player().setCash(500); }, {}},
        {[this] { player().setCash(50); }, {"outOfCash"}},
        {[this] { player().setPowerUps({1, 9}); }, {"outOfPowerUps"}},
        {[this] { start(); }, {}},
        {[this] { player().setProfileData({{"credits", 1}, {"coins", 1}}); }, {}}, // told before the restart
        {[this] { player().setProfileData({{"credits", 9}, {"power_ups", {25}}}); }, {}},
        {[this] { player().setOutOfLogs(true); }, {"outOfPowerUps"}},
        {[this] { player().setOutOfLogs(true); }, {}}, // enough again: may be told anew
        {[this] { player().setOutOfLogs(true); }, {"outOfPowerUps"}},
    };
    for (size_t i = 0; i < std::size(steps); ++i) {
        SCOPED_TRACE(i);
        steps[i].change();
        // Compares just what this step has sent: eventNames gives the names that are new since the
        // last call.
        EXPECT_EQ(eventNames(), steps[i].told);
    }
}

TEST_F(Profiles, describe_the_player_in_events) {
    player().setActiveCity(3);
    player().setCredits(2);
    // The balances are those after the change, so tokens is already 2, and the city is told by its
    // name instead of its number.
    const Record told{{"dayId", 1}, {"cityname", "Rio"}, {"level", 4}, {"tokens", 2}, {"cash", 1000}, {"powerUps", 30}};
    EXPECT_EQ(events.at(0).parameters, told);
}

TEST_F(Store, hands_avatars_to_their_renumbering) {
    // The hook runs while the profile is being taken in. By then the avatars are a list and no
    // longer a text, and the 32 it sets must win over the 2 that was sent; setting the sent avatar
    // after the hook would undo the renumbering.
    migration = [this](Record& profile) {
        EXPECT_EQ(profile["unlocked_avatar"], Record({1, 2}));
        player().setCurrentAvatar(32);
    };
    player().setProfileData({{"avatar", 2}, {"unlocked_avatar", "[1,2]"}});
    EXPECT_EQ(player().getCurrentAvatar(), 32);
}

TEST_F(Store, marks_payers_and_players_for_good) {
    EXPECT_FALSE(player().getFirstTimeUI());
    player().setProfileData({{"isPurchased", "true"}, {"experience", 5}});
    // A later profile that says otherwise must not take the marks back, so both stay true.
    player().setProfileData({{"isPurchased", false}, {"experience", 0}});
    EXPECT_TRUE(player().getIsPurchased());
    EXPECT_TRUE(player().getFirstTimeUI());
}

TEST_F(Store, hands_out_refunds_and_results_once) {
    player().addRefunds(5);
    player().addRefunds(7);
    EXPECT_EQ(player().getRefunds(), 12);
    // Reading the refunds also empties them, so they can't be paid out twice. Game results pile up
    // in order until setGameResults is called without an argument.
    EXPECT_EQ(player().getRefunds(), 0);
    player().setGameResults({{"xp", 1}});
    player().setGameResults({{"xp", 2}});
    EXPECT_THAT(player().getGameResults(), ElementsAre(Record({{"xp", 1}}), Record({{"xp", 2}})));
    player().setGameResults();
    EXPECT_THAT(player().getGameResults(), IsEmpty());
}
