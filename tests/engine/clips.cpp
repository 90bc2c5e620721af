/*
 * Checks the playing of clips on a tiny hand-written pack, a dot hanging on a carrier, whose
 * numbers are simple enough to work out where the dot must be. The fixture writes the pack before
 * the engine starts; its tests then play clips, advance the skeleton by seconds and look at the
 * box drawn or count the ends told. The last test uses an engine of its own and compares real
 * clips with a table read from the working directory.
 */
#include "engine/clips.h"

#include "base/files.h"
#include "base/log.h"
#include "tests/support/frames_file.h"
#include "tests/support/quiet_engine.h"

#include <fstream>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace {
using testing::ElementsAre;

// A dot of 10 by 10 that several clips move.
constexpr std::string_view DOT = R"(atlas dot
picture dot -5 -5 1
picture wide -10 -5 2
part carrier 0 0 0 1 - -
part dot 0 0 0 1 carrier dot
skin large dot wide
clip run 1000 -50 -50 50 50
dot alpha 0 1
dot x 0 0 1000 100 linear
carrier alpha 0 1
clip drop 1000 -50 -50 50 50
dot alpha 0 1
dot x 0 0 1000 100 bounce
carrier alpha 0 1
clip stand 400 -5 -5 5 5
dot alpha 0 1
carrier alpha 0 1
clip raised 400 -5 -5 5 5
dot alpha 0 1
dot y 0 -20
clip carried 400 -5 -5 5 5
carrier alpha 0 1
carrier turn 0 90
carrier wide 0 2
dot alpha 0 1
dot x 0 10
clip change 100 -5 -5 5 5
carrier alpha 0 1
dot alpha 0 1
dot picture 0 dot 50 wide
clip gone 100 -5 -5 5 5
dot alpha 0 1 50 0 jump
carrier alpha 0 1
)";

class Clips : public testing::Test {
protected:
    TemporaryFolder packs;
    // The lambda runs while the engine is being built, so the pack is on disk before the settings
    // that point to it are used. `packs` must stay declared before the engine, and `dot` after it.
    QuietEngine engine{[&] {
        std::filesystem::create_directories(packs.path / "clips");
        writeFile(packs.path / "clips/dot.clips", DOT);
        writeFile(packs.path / "clips/dot.tsv", "20\t10\ndot/dot\t0\t0\t10\t10\t0\t0\ndot/wide\t10\t0\t10\t10\t0\t0\n");
        writeFrames(packs.path / "clips/dot.frames", {{{0, 0, 10, 10}, ~0u}, {{10, 0, 20, 10}, ~0u}});
        return Settings{.packs = packs.path};
    }()};
    Ref<Skeleton> dot = engine.stage().make<Skeleton>("dot");
    float x() const { return dot->drawn().middle().x; }
};

TEST_F(Clips, move_parts_and_rest_on_their_last_picture) {
    EXPECT_TRUE(dot->drawn().empty()) << "nothing shows before the first clip";
    dot->play("run");
    dot->advance(0.25f);
    EXPECT_FLOAT_EQ(x(), 25);
    dot->advance(5);
    EXPECT_FLOAT_EQ(x(), 100);

    dot->clear();
    // The dot sits 10 along its carrier; twice as wide makes that 20, and the turn of 90 degrees
    // points it along y. The dot's own width of 10 becomes a height of 20.
    dot->play("carried");
    dot->advance(0.01f);
    EXPECT_NEAR(dot->drawn().middle().y, 20, 1e-3) << "its carrier is turned and twice as wide";
    EXPECT_NEAR(dot->drawn().height(), 20, 1e-3);

    dot->clear();
    dot->play("change");
    dot->advance(0.06f);
    EXPECT_FLOAT_EQ(dot->drawn().width(), 20) << "the other picture";
    dot->clear();
    dot->play("gone");
    dot->advance(0.06f);
    EXPECT_TRUE(dot->drawn().empty());
}

TEST_F(Clips, bounce_ever_lower) {
    // The dot lands on 100 at 4/11 and 8/11 of the second. The low points between are 25, 6.25 and
    // about 1.56 short of it, each a quarter of the one before.
    const std::pair<float, float> way[]{{0.3636f, 100}, {0.5455f, 75}, {0.7273f, 100}, {0.8182f, 93.75f}, {0.9545f, 98.44f}};
    for (const auto& [time, place] : way) {
        dot->clear();
        dot->play("drop");
        dot->advance(time);
        EXPECT_NEAR(x(), place, 0.1) << time;
    }
}

TEST_F(Clips, are_read_at_a_scale_and_in_a_skin) {
    auto large = engine.stage().make<Skeleton>("dot", SkeletonOptions{.scale = 3, .skin = "large"});
    large->play("run");
    large->advance(0.5f);
    // Half of the way is 50, times 3 is 150. The skin's picture starts at -10 and is 20 wide, so
    // it spans 120 to 180; downwards -5 to 15 becomes -15 to 45.
    EXPECT_EQ(large->drawn(), (Box{120, -15, 180, 45}));
    EXPECT_EQ(large->area("run"), (Box{-150, -150, 150, 150}));
}

TEST_F(Clips, take_over_from_each_other) {
    dot->play("run");
    dot->advance(1);
    // `stand` sets no x, so the dot returns to its rest at 0, blended from the 100 where `run`
    // left it.
    dot->play("stand");
    dot->advance(0.1f);
    EXPECT_FLOAT_EQ(x(), 50) << "half of the 0.2 s";
    dot->advance(0.1f);
    EXPECT_FLOAT_EQ(x(), 0);

    dot->play("run");
    dot->advance(1);
    dot->clear(0);
    EXPECT_FLOAT_EQ(x(), 100) << "holds until the next clip";
    dot->play("stand");
    dot->advance(0.01f);
    EXPECT_FLOAT_EQ(x(), 0) << "nothing to take over from";
}

TEST_F(Clips, run_on_several_tracks) {
    dot->play("run", {.loop = true, .track = 1});
    dot->play("raised", {.loop = true, .track = 2});
    dot->advance(0.3f);
    // `raised` sets no x, yet x is 0 and not the 30 that `run` has reached: the higher track also
    // decides what its clip leaves out.
    EXPECT_EQ(dot->drawn().middle(), (Point{0, -20}));
    dot->clear(2);
    dot->advance(0.1f);
    EXPECT_NEAR(x(), 40, 1e-3) << "the lower track had gone on";
}

TEST_F(Clips, tell_the_end_of_every_pass) {
    int ends = 0;
    dot->onComplete = [&] { ++ends; };
    dot->play("stand");
    for (int i = 0; i < 20; ++i) dot->advance(0.1f);
    EXPECT_EQ(ends, 1);
    dot->play("stand", {.loop = true});
    // Passes of 0.4 s end five times in 2.1 s, which makes 1 + 5. The 21st step keeps the fifth
    // end clear of rounding at 2.0 s.
    for (int i = 0; i < 21; ++i) dot->advance(0.1f);
    EXPECT_EQ(ends, 6);
}

TEST_F(Clips, whose_end_plays_on_or_removes_them) {
    std::vector<std::string> story;
    dot->onComplete = [&] {
        story.push_back("stood");
        dot->onComplete = [&] {
            story.push_back("ran");
            dot->remove();
        };
        dot->play("run");
    };
    dot->play("stand");
    for (int i = 0; i < 30; ++i) {
        dot->advance(0.1f);
        engine.step();
    }
    EXPECT_THAT(story, ElementsAre("stood", "ran"));
    EXPECT_FALSE(dot);
    dot->play("run");
    dot->advance(2);
}

TEST_F(Clips, that_are_missing_are_told_once_and_over_at_once) {
    setLogListener([](std::string_view) {});
    clearMissingThings();
    for (const char* name : {"dot", "nobody"}) {
        auto skeleton = engine.stage().make<Skeleton>(name);
        int ends = 0;
        skeleton->onComplete = [&] { ++ends; };
        skeleton->play("nothing", {.loop = true});
        for (int i = 0; i < 3; ++i) skeleton->advance(0.1f);
        // The end comes once even though a loop was asked for, so code that waits for it is not
        // left hanging.
        EXPECT_EQ(ends, 1) << name;
        EXPECT_TRUE(skeleton->drawn().empty());
    }
    EXPECT_THAT(missingThings(), ElementsAre("clip nothing", "skeleton nobody"));
    clearMissingThings();
    setLogListener(nullptr);
}

// What the screens ask for, and how long it takes.
TEST(ClipsOfTheGame, are_all_there) {
    QuietEngine engine;
    std::ifstream table("art/clips.tsv");
    std::string line;
    std::getline(table, line);
    int count = 0;
    while (std::getline(table, line)) {
        std::istringstream row(line);
        std::string name, clip, loop;
        int ms = 0;
        float width = 0, height = 0;
        std::getline(row, name, '\t');
        std::getline(row, clip, '\t');
        std::getline(row, loop, '\t');
        row >> ms >> width >> height;
        auto skeleton = engine.stage().make<Skeleton>(name);
        ++count;
        // A row with "-" for its clip only needs its skeleton to be found, which the check of
        // missing things at the end covers.
        if (clip == "-") continue;
        ASSERT_TRUE(skeleton->has(clip)) << line;
        EXPECT_EQ(skeleton->length(clip).count(), ms) << line;
        EXPECT_EQ(skeleton->area(clip).width(), width) << line;
        EXPECT_EQ(skeleton->area(clip).height(), height) << line;
        skeleton->play(clip);
        Box shown{};
        for (int i = 0; i < 20; ++i) {
            // A twentieth of the clip, in seconds: 1000 ms gives steps of 0.05.
            skeleton->advance(ms / 20'000.0f);
            shown = shown.joined(skeleton->drawn());
        }
        EXPECT_GT(shown.width(), width * 0.3f) << line;
        EXPECT_GT(shown.height(), height * 0.3f) << line;
        skeleton->remove();
    }
    // An absent or empty table would skip the loop and pass without this.
    EXPECT_GT(count, 300);
    EXPECT_TRUE(missingThings().empty()) << testing::PrintToString(missingThings());
}
} // namespace
