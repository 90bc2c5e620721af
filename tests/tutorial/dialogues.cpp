// What Wexley says, how it appears, and the panels that explain.
#include "base/letters.h"
#include "base/preferences.h"
#include "game/tutorial/tutorial.h"
#include "tests/tutorial/newcomer.h"

#include <gtest/gtest.h>

#include <set>

namespace {
// Up to where on the screen the line with these words is uncovered.
float uncovered(const Ref<Text>& words) {
    // The mask hangs two levels above the words, and its x is taken as its middle: at x = 300 with
    // a picture 400 wide the line is open up to 500. Without a mask nothing is covered, which
    // counts as the full width of the screen.
    const auto& mask = words->parent()->parent()->mask;
    return mask ? mask->x + mask->picture.width / 2 : screen().width;
}
} // namespace

TEST(Dialogue, a_touch_completes_a_line_or_passes_one_that_had_its_time) {
    Newcomer player;
    player.goOnTo(Newcomer::greeting);
    const auto first = player.all("Hey there! I am Wexley. Welcome to Pellory").at(0);
    player.wait(2050ms);
    // Were the line already complete here, the touch below would pass it instead of completing it,
    // and the test would check something else.
    ASSERT_LT(uncovered(first), first->bounds().right);
    player.tapAnywhere();
    // The reference turns false when its text leaves the screen, so this asks whether the line is
    // still there.
    EXPECT_TRUE(first) << "the first line can't be passed unread";
    EXPECT_GE(uncovered(first), first->bounds().right);

    player.tapAnywhere();
    player.tapAnywhere();
    EXPECT_TRUE(player.sees("Together we are going to build Big Cities"));
    player.tapAnywhere();
    EXPECT_TRUE(player.sees("To begin with we need"));
    EXPECT_TRUE(player.sees(art::cityBuild["collectionicons/collection1"]));
    player.wait(3s);
    player.tapAnywhere();

    const auto last = player.all("by playing Bingo in London").at(0);
    player.wait(2s);
    // Still partly covered, like the first line above, but here a single touch ends the line and
    // brings the panel.
    ASSERT_LT(uncovered(last), last->bounds().right);
    player.tapAnywhere();
    EXPECT_FALSE(last);
    EXPECT_TRUE(player.sees("Go Play"));
}

// Collects where each whole letter of the line ends, then watches the edge of the mask while the
// line appears. An edge anywhere else would mean a letter cut in two.
TEST(Dialogue, lines_grow_by_whole_letters) {
    for (const char* language : {"th", "ja", "ko"}) {
        SCOPED_TRACE(language);
        Newcomer player({.language = language});
        player.goOnTo(Newcomer::greeting);
        const auto line = player.all(translated("Hey there! I am Wexley. Welcome to {game}")).at(0);
        const std::string_view whole = line->content();
        EXPECT_LE(line->bounds().right, screen().width);

        // The left edge belongs to the allowed places because at first nothing may be uncovered.
        // Rounding to whole pixels keeps small float differences from counting, and the sets give
        // the sorted order that std::ranges::includes needs.
        std::set<long> letterEnds{std::lround(line->bounds().left)}, cuts;
        // Measured in the same parent, style and size as the line itself, so that both give
        // comparable screen positions.
        const auto part = line->parent()->text("", line->style());
        part->setSize(line->size());
        // takeLetter() shortens rest from the front, so whole without rest is the text up to that
        // letter. If the first letter has 3 of 30 bytes, rest keeps 27 and the part measured is
        // the first 3.
        for (auto rest = whole; !rest.empty();) {
            takeLetter(rest);
            part->set(whole.substr(0, whole.size() - rest.size()));
            letterEnds.insert(std::lround(part->bounds().right));
        }
        for (; uncovered(line) < screen().width; player.wait(50ms)) cuts.insert(std::lround(uncovered(line)));
        // An empty set of cuts, or one with a few big jumps, would pass the next check without
        // showing anything.
        EXPECT_GT(cuts.size(), 15u);
        EXPECT_TRUE(std::ranges::includes(letterEnds, cuts));
    }
}

TEST(Dialogue, the_first_building_is_due_when_it_can_be_paid) {
    Player player;
    player.toLobby();
    auto& state = ::player();
    const int cash = *state.getBuildingReqsCash(1, 1), items = *state.getBuildingReqsCollection(1, 1);
    struct Case {
        int cash, items;
        Record progress, seen;
        bool due;
    };
    const Record begun = Record::array({0}), nothing = nullptr;
    // The first row meets every condition. Each of the others spoils one: a coin short, an item
    // short, progress at -1, no progress at all, the tutorial finished, or this dialogue already
    // seen.
    for (const auto& row :
         {Case{cash, items, begun, nothing, true}, Case{cash - 1, items, begun, nothing, false},
          Case{cash, items - 1, begun, nothing, false}, Case{cash, items, Record::array({-1}), nothing, false},
          Case{cash, items, Record::array(), nothing, false}, Case{cash, items, begun, {{"finished", true}}, false},
          Case{cash, items, begun, {{"afterFirstGame", true}}, false}}) {
        // Cash, items, progress and seen hints are all set anew for each row, so no row depends on
        // the one before.
        state.setCash(row.cash);
        state.setCollections(1, row.items);
        state.getCityBuildingData() = row.progress;
        engine().preferences->set("cityTutorial", row.seen);
        EXPECT_EQ(tutorial().canReturn(), row.due) << row.cash << " " << row.items << " " << row.progress << row.seen;
    }
}

TEST(Dialogue, a_simulator_beyond_the_last_city_counts_as_in_it) {
    // Started by hand, because the settings below have to be in place before the start.
    Player player({.start = false});
    player.settings.debug = true;
    player.settings.other["device"]["simulator"] = true;
    player.start();
    player.toLobby();
    auto& state = ::player();
    constexpr int last = rules::cityCount;
    state.setCash(*state.getBuildingReqsCash(last, 1));
    state.setCollections(last, *state.getBuildingReqsCollection(last, 1));
    // Cities before the last stand at -1, the last one at 0, and cash and items are those it asks
    // for.
    state.getCityBuildingData() = std::vector<int>(last, -1); // complete
    state.getCityBuildingData()[last - 1] = 0;
    engine().preferences->set("cityTutorial", nullptr);
    // One past the last city. The return can be due only if this is taken as the last city, since
    // nothing was set up for another.
    engine().preferences->set("activeCity", last + 1);
    EXPECT_TRUE(tutorial().canReturn());
}

TEST(Dialogue, the_second_one_goes_by_the_clock_and_ends_with_build) {
    Player player;
    player.toLobby();
    player.wait(4s);
    int built = 0;
    tutorial().afterFirstGameCityBuild({}, 5, [&] { ++built; });
    // This touch must not pass the line: it is still there 3.8 seconds later and gone only after
    // 4.1.
    player.tap(Point{200, 200});
    player.wait(3800ms);
    EXPECT_TRUE(player.sees("Cool! You have enough"));
    player.wait(300ms);
    EXPECT_FALSE(player.sees("Cool! You have enough"));
    player.wait(5s);
    EXPECT_TRUE(player.sees("button to start building"));
    // The first press ends the dialogue, so the second finds nothing to press and the callback
    // runs once.
    for (int press = 0; press < 2; ++press) player.tap(screen().middle() + Point{0, 75});
    EXPECT_EQ(built, 1);
    EXPECT_FALSE(player.sees("button to start building"));
}

TEST(InfoPanel, it_ends_with_go_play_or_with_its_screen) {
    Player player;
    player.toLobby();
    player.wait(4s);
    const auto host = stage().group();
    int done = 0;
    // Host and counter come in as parameters, not captures: a coroutine keeps its parameters in
    // its own frame, while captures stay in the lambda object.
    const auto open = [](Ref<Group> host, int& done) -> Task {
        co_await tutorial().eventCityInfo(host);
        ++done;
    };
    host->scope().start(open(host, done));
    // A touch on the panel's own words must not close it.
    player.tap("become the top Wizard");
    EXPECT_EQ(done, 0);
    player.tap("Go Play");
    player.wait(100ms);
    EXPECT_EQ(done, 1);

    host->scope().start(open(host, done));
    // The task runs in the scope of the host, so the panel has to go along with it while still
    // waiting for Go Play.
    host->remove();
    player.wait(100ms);
    EXPECT_FALSE(player.sees("Go Play"));
}
