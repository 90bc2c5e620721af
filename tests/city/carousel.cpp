// The strip of cities: where it comes to rest, what it holds, and what its pages show.
#include "game/city/scroll.h"
#include "tests/city/builder.h"
#include "tests/support/picture.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace {
// Scaled with the screen's size, so the point moves with the layout instead of naming fixed
// pixels.
Point rightArrow() { return {screen().width - 120, screen().height * 0.7f}; }

// The band is as tall as the screen but two million units wide, so pictures beside the visible
// page count as well. Everything that is not as wide as a city picture is dropped, which leaves
// buttons and building shapes out.
std::vector<Ref<Image>> cityPictures() {
    auto pictures = Builder::onScreen(stage(), {-1e6, 0, 1e6, screen().height});
    std::erase_if(pictures, [](auto& image) { return image->width != rules::pictureSize.x; });
    return pictures;
}

// A strip that stopped between two cities has no picture whose middle is within one unit of the
// screen's middle.
bool restsOnACity() {
    return std::ranges::any_of(cityPictures(),
                               [](auto& picture) { return std::abs(picture->bounds().middle().x - screen().middle().x) < 1; });
}
} // namespace

TEST(Carousel, a_tap_while_the_page_turns_changes_nothing) {
    Builder player({.city = 2});
    // A swipe to the right turns back, from city 2 to city 1. The tap comes 250 ms later, before
    // the page has come to rest.
    player.swipe({600, 300}, 400);
    player.wait(250ms);
    player.tap(Point{960, 300});
    player.wait(1s);
    EXPECT_TRUE(restsOnACity());
    // The local player drives the test and hides the game's own function of that name, hence the
    // leading colons.
    EXPECT_EQ(::player().getActiveCity(), 1);

    player.swipe({600, 300}, -400);
    player.wait(100ms);
    player.tap(art::cityBuild["build_up"]); // of the page that goes
    player.wait(2s);
    EXPECT_TRUE(restsOnACity());
    EXPECT_FALSE(player.sees("Back to cities"));
}

TEST(Carousel, a_swipe_may_begin_on_an_arrow) {
    Builder player({.city = 3});
    player.swipe(rightArrow(), -500);
    player.wait(1s);
    EXPECT_EQ(::player().getActiveCity(), 4);
    // Starts 60 units left of the arrow's middle and ends 60 units right of it. Taken for a tap on
    // the arrow, it would lead onward instead of back to 3.
    player.swipe(rightArrow() - Point{60, 0}, 120); // and end on it
    player.wait(1s);
    EXPECT_EQ(::player().getActiveCity(), 3);
}

TEST(Carousel, a_city_that_has_opened_comes_in_its_colours) {
    Builder player;
    ::player().setUnLockedCities(2);
    player.tap(rightArrow());
    // Looks after each single step, as a lock that shows for one frame only would be missed by a
    // plain wait.
    for (int frames = 0; frames < 60; ++frames) {
        player.engine->step();
        ASSERT_FALSE(player.sees(art::city["map_lockicon"]));
    }
    EXPECT_EQ(::player().getActiveCity(), 2);
}

TEST(Carousel, all_cities_pass_with_three_pictures_at_a_time) {
    Builder player;
    // The first swipe leads from city 1 to 2, so the number of the loop is the city that should be
    // active afterwards.
    for (int city = 2; city <= rules::cityCount; ++city) {
        player.swipe({1400, 300}, -400);
        player.wait(600ms);
        ASSERT_EQ(::player().getActiveCity(), city);
        // Three pictures at the last city too: the strip moves them along rather than holding one
        // for every city.
        EXPECT_EQ(cityPictures().size(), 3) << city;
        EXPECT_THAT(player.dark(), testing::ElementsAre(1, 2, 3, 4, 5)) << city;
        EXPECT_TRUE(player.sees(art::city["map_lockicon"])) << city;
        EXPECT_FALSE(player.sees(art::cityBuild["build_up"])) << city;
    }
    EXPECT_EQ(player.all("115").size(), 2) << "in the list, and on the last page";
}

TEST(Carousel, play_greys_the_build_button_until_the_lobby_is_back) {
    Builder player;
    player.tap("PLAY");
    player.until("Card Selection");
    EXPECT_TRUE(player.sees(art::cityBuild["build_disabled"]));
    EXPECT_FALSE(player.sees(art::cityBuild["build_up"]));
    player.wait(2s);
    player.tap(art::cardSelection["Close_up"]);
    player.until([&] { return player.sees(art::cityBuild["build_up"]); }, 3s);
}

TEST(Carousel, slices_make_up_the_pictures_where_they_are_switched_on) {
    namespace fs = std::filesystem;
    // The real packs are only linked into a folder of the test's own, so the slices can be added
    // without writing to build/packs.
    const TemporaryFolder folder;
    const fs::path packs = folder.path;
    for (const auto& entry : fs::directory_iterator(fs::absolute("build/packs")))
        fs::create_symlink(entry, packs / entry.path().filename());
    // One blank slice is painted and then copied 36 times. Its width of 890 is what tells slices
    // from other images further down.
    paintPicture(packs / "slice.png", 890, 501, [](int, int) { return white; });
    for (int city = 1; city <= 4; ++city) {
        const fs::path split = packs / fmt::format("split{}", city);
        fs::create_directory(split);
        for (int slice = 1; slice <= 9; ++slice) fs::copy(packs / "slice.png", split / fmt::format("mapslice{}.png", slice));
    }
    Builder player({.city = 2});
    player.settings.packs = packs;
    // The switch is static and would outlive this test. It is set before the player comes back and
    // reset before the first ASSERT, which could leave the function early.
    Scroll::mapSlices = true;
    player.comeBack();
    player.swipe({1400, 300}, -400);
    player.wait(2s);
    Scroll::mapSlices = false;

    auto slices = Builder::onScreen(stage(), {-1e6, -1e6, 1e6, 1e6});
    std::erase_if(slices, [](auto& image) { return image->width != 890; });
    // Three cities of nine slices each. Index 13 is the middle one of the 27: nine slices of city
    // 2, then the fifth of city 3, which must lie in the middle of the screen.
    ASSERT_EQ(slices.size(), 27) << "of the cities 2 to 4";
    EXPECT_NEAR(slices[13]->bounds().middle().x, screen().middle().x, 1);
    EXPECT_NEAR(slices[13]->bounds().middle().y, screen().middle().y, 1);
    // Slices replace the whole picture, they do not lie on top of it.
    EXPECT_TRUE(cityPictures().empty());
}
