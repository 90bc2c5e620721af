// The display tree: places, order, bounds, removal, and what of it is seen.
#include "base/task.h"
#include "engine/inside.h"
#include "engine/inside/texture.h"
#include "engine/inside/window.h"
#include "engine/still.h"
#include "engine/widgets.h"
#include "tests/support/picture.h"
#include "tests/support/quiet_engine.h"

#include <SDL.h>
#include <SDL_image.h>
#include <gtest/gtest.h>

namespace {
class Display : public testing::Test {
protected:
    // Declared before `root`, which refers to the stage inside it.
    QuietEngine engine;
    Group& root = engine.stage();

    // Goes through a PNG file, so the colours compared are those that a saved picture really
    // holds. Call it again after each change; the Pixels returned earlier do not follow the tree.
    Pixels look() {
        engine.savePicture(engine.path / "screen.png");
        return Pixels(engine.path / "screen.png");
    }
    Picture picture(int width, int height, const Paint& paint) {
        // The counter gives each picture a file name of its own, so a later one never overwrites
        // an earlier one within a test.
        const auto file = engine.path / fmt::format("{}.png", ++pictures);
        paintPicture(file, width, height, paint);
        return loadPicture(file);
    }
    int pictures = 0;
};

constexpr auto red = rgb(0xff0000), green = rgb(0x00ff00), blue = rgb(0x0000ff);
} // namespace

TEST_F(Display, groups_place_scale_turn_and_fade_their_children) {
    auto group = root.group({.x = 500, .y = 300, .scale = 2, .rotation = 90, .alpha = 0.5f});
    auto box = group->rect({.x = 100, .width = 50, .height = 20, .color = red});
    // The turn of 90 degrees sends the child's x of 100, doubled, downwards: its centre is at 500,
    // 500. Its 50 by 20 become 100 by 40 and lie turned, so it is 40 wide and 100 high.
    const Box seen = box->bounds();
    EXPECT_NEAR(seen.left, 480, 0.01);
    EXPECT_NEAR(seen.top, 450, 0.01);
    EXPECT_NEAR(seen.right, 520, 0.01);
    EXPECT_NEAR(seen.bottom, 550, 0.01);
    auto pixels = look();
    // Half of full red over black is 0x80. The two points after it lie 10 above and 10 left of the
    // box.
    EXPECT_TRUE(pixels.near(500, 500, rgb(0x800000)));
    EXPECT_TRUE(pixels.near(500, 440, black));
    EXPECT_TRUE(pixels.near(470, 500, black));
}

TEST_F(Display, what_has_been_removed_can_leave_its_picture) {
    auto group = root.group({.x = 100});
    auto box = group->rect({.y = 100, .width = 50, .height = 50, .color = red});
    bool ended = false;
    box->scope().onClose([&] { ended = true; });
    // Both handles are empty as soon as this returns, while the scope of the box need only have
    // closed by the next step. The picture left behind is an object of its own, with its own alpha
    // and its own removal.
    const auto picture = leavePicture(group);
    EXPECT_FALSE(group || box);
    engine.step();
    EXPECT_TRUE(ended);
    picture->alpha = 0.5f;
    EXPECT_TRUE(look().near(100, 100, rgb(0x800000)));
    picture->remove();
    EXPECT_TRUE(look().near(100, 100, black));
}

TEST_F(Display, screens_fade_into_each_other_also_when_they_hurry) {
    const auto show = [&](Color color) {
        // The old look must be held before the children are removed, or there would be nothing to
        // fade from.
        engine.holdPicture();
        root.removeChildren();
        root.rect({.x = 500, .y = 500, .width = 900, .height = 900, .color = color});
    };
    const auto sees = [&](Millis after, Color color) {
        engine.step(after);
        engine.draw();
        // Reads back what the window shows after a normal draw, since the fade between two screens
        // is what is being tested.
        const auto picture = Engine::Inside::current()->window.read();
        IMG_SavePNG(picture.get(), (engine.path / "frame.png").c_str());
        return Pixels(engine.path / "frame.png").near(500, 500, color);
    };
    show(red);
    EXPECT_TRUE(sees(300ms, red));
    show(green);
    EXPECT_TRUE(sees(0ms, red));
    // A fade takes 200 ms, so after 100 ms red and green are mixed by halves.
    EXPECT_TRUE(sees(100ms, rgb(0x808000)));
    show(blue);
    EXPECT_TRUE(sees(0ms, rgb(0x808000))) << "no flash of the green one";
    // The second fade starts from the mix that was visible, 0x808000. Half of that is 0x404000,
    // and half of blue adds 0x80.
    EXPECT_TRUE(sees(100ms, rgb(0x404080)));
    EXPECT_TRUE(sees(100ms, blue));
    show(red);
    show(green); // the same frame: nobody has seen the red one
    EXPECT_TRUE(sees(0ms, blue));
    // Three hours of suspension fall into the middle of the fade, which must still arrive at
    // green.
    engine.suspend();
    engine.step(3h);
    engine.resume(3h);
    EXPECT_TRUE(sees(200ms, green));
}

TEST_F(Display, order_follows_the_last_wish) {
    auto a = root.rect({.x = 100, .y = 100, .width = 50, .height = 50, .color = red});
    auto b = root.rect({.x = 100, .y = 100, .width = 50, .height = 50, .color = green});
    auto group = root.group();
    auto c = group->rect({.x = 100, .y = 100, .width = 50, .height = 50, .color = blue});
    EXPECT_TRUE(look().near(100, 100, blue));
    a->toFront();
    EXPECT_TRUE(look().near(100, 100, red));
    // After these two calls the order from the back is group, a, b, so green is on top.
    a->toBack();
    group->toBack();
    EXPECT_TRUE(look().near(100, 100, green));
    // Placing before an object in another group also changes the parent: `a` leaves the root and
    // becomes the first child of `group`, below `c`.
    a->placeBefore(c);
    EXPECT_TRUE(a->parent() == group);
    EXPECT_EQ(group->child(0), a);
    // Adding a child that has a parent moves it. `c` comes to the end of the root's children and
    // so covers `b`.
    root.add(c);
    EXPECT_TRUE(look().near(100, 100, blue));
}

TEST_F(Display, handles_of_removed_objects_are_harmless) {
    auto group = root.group();
    auto text = group->text("gone", {.x = 20});
    auto late = group->group();
    group->remove();
    // A second removal must do nothing, as must the calls on `text`, which went together with its
    // group.
    group->remove();
    EXPECT_FALSE(group);
    EXPECT_FALSE(text);
    text->set("still here?");
    text->toFront();
    text->remove();
    // A group that is gone makes no children and answers with an empty handle.
    EXPECT_FALSE(late->rect({.width = 10, .height = 10}));
    group->removeChildren();
    auto other = root.rect({.width = 10, .height = 10});
    // Adding to a removed group must not take `other` along: it stays alive in the root, which the
    // count of 1 at the end confirms.
    late->add(other);
    EXPECT_TRUE(other->parent() == Ref<Group>(other->parent()));
    EXPECT_TRUE(other);
    engine.step();
    // A handle that never had an object has to behave like one whose object was removed.
    Ref<Text> nobody;
    nobody->set("into the void");
    EXPECT_FALSE(nobody);
    EXPECT_EQ(root.count(), 1);
}

TEST_F(Display, masks_hide_what_is_black_and_all_around) {
    // White on the left half, half grey on the right.
    const auto mask = picture(100, 100, [](int x, int) { return x < 50 ? white : rgb(0x808080); });
    auto group = root.group({.x = 400, .y = 400});
    auto wide = group->rect({.width = 300, .height = 300, .color = green});
    // The mask is centred on the group and covers 350 to 450, its white half ending at 400. The
    // green reaches from 250 to 550, so 340 and 460 are dark only because of the mask.
    group->setMask(mask, 0, 0);
    auto pixels = look();
    EXPECT_TRUE(pixels.near(375, 400, green));
    EXPECT_TRUE(pixels.near(425, 400, rgb(0x008000)));
    EXPECT_TRUE(pixels.near(340, 400, black));
    EXPECT_TRUE(pixels.near(460, 400, black));

    group->mask->x = 100; // the mask moves, the content stays
    group->alpha = 0.5f;
    pixels = look();
    EXPECT_TRUE(pixels.near(375, 400, black));
    // The mask now covers 450 to 550, and 475 lies in its white half. The half strength here comes
    // from the alpha of the group, not from the grey.
    EXPECT_TRUE(pixels.near(475, 400, rgb(0x008000)));
    group->clearMask();
    group->alpha = 1;
    EXPECT_TRUE(look().near(340, 400, green));
}

TEST_F(Display, grey_and_tint) {
    auto image = root.image(picture(20, 20, [](int, int) { return rgb(0x00ff00); }), {.x = 100, .y = 100, .grey = 1});
    // Green counts for 0.587 of the brightness, and 0.587 times 255 is about 150, or 0x96. Half
    // grey lies midway: 75 for red and blue, 202 for green.
    EXPECT_TRUE(look().near(100, 100, rgb(0x969696)));
    image->grey = 0.5f;
    EXPECT_TRUE(look().near(100, 100, rgb(0x4bca4b)));
    image->grey = 0;
    // The tint multiplies each channel, so green falls to 0x80 while red and blue stay at zero.
    image->tint = {1, 0.5f, 1};
    EXPECT_TRUE(look().near(100, 100, rgb(0x008000)));
}

TEST_F(Display, masks_work_within_others_in_scrolled_and_fading_groups) {
    const auto mask = picture(100, 100, [](int, int) { return white; });
    auto fading = root.group({.alpha = 0.5f});
    auto list = scrollView(*fading, {.x = 100, .y = 100, .width = 300, .height = 300, .contentHeight = 1000});
    auto row = list->content->group({.x = 150, .y = 300});
    row->rect({.width = 300, .height = 300, .color = green});
    row->setMask(mask); // from 200 to 300 across, 350 to 450 down; the window ends at 400
    auto inner = row->rect({.x = 40, .width = 300, .height = 300, .color = red});
    inner->setMask(mask); // the same, 40 to the right
    auto pixels = look();
    EXPECT_TRUE(pixels.near(220, 380, rgb(0x008000)));
    // The alpha of the outer group reaches each object singly. Green is drawn first and gives
    // 0x80; red at half strength halves that to 0x40 and adds 0x80 of its own.
    EXPECT_TRUE(pixels.near(280, 380, rgb(0x804000))); // red at half strength over green
    // Within the inner mask, which reaches from 240 to 340, but outside the outer one, which ends
    // at 300. The content has to pass both.
    EXPECT_TRUE(pixels.near(320, 380, black));
    EXPECT_TRUE(pixels.near(250, 340, black));
    EXPECT_TRUE(pixels.near(250, 410, black));
    // Scrolling by 100 lifts the masks along with the row, to 250 to 350 down, so a point at 260
    // now shows green.
    list->scrollTo({0, 100}, 0ms);
    EXPECT_TRUE(look().near(220, 260, rgb(0x008000)));
}

TEST_F(Display, what_a_cover_hides_is_not_drawn) {
    const auto behind = picture(300, 300, [](int, int) { return green; });
    root.image(behind, {.x = 100, .y = 100});
    const auto middle = screen().middle();
    const auto cover =
        root.group()->rect({.x = middle.x, .y = middle.y, .width = screen().width, .height = screen().height, .color = blue});
    root.rect({.x = 100, .y = 100, .width = 50, .height = 50, .color = red});
    auto pixels = look();
    // Four bytes for each pixel of one full screen account for all texture memory, so the hidden
    // picture was not uploaded.
    EXPECT_EQ(textureBytes(), int64_t{pixels.width()} * pixels.height() * 4) << "the card never got the picture behind";
    EXPECT_TRUE(pixels.near(100, 100, red));
    EXPECT_TRUE(pixels.near(200, 200, blue));

    // Tells whether the point 200, 200 has stopped being blue after the change. The picture behind
    // reaches from -50 to 250, so it can show there.
    const auto shows = [&](const std::function<void()>& change) {
        change();
        return !look().near(200, 200, blue);
    };
    EXPECT_TRUE(shows([&] { cover->alpha = 0.5f; }));
    // The cover's left edge moves to 300, which frees the point. Alpha is back at 1, so the shift
    // alone has to make the difference.
    EXPECT_TRUE(shows([&] { cover->alpha = 1, cover->x += 300; }));
    // Back in the middle but only 100 by 100 and turned, the cover no longer reaches the point.
    EXPECT_TRUE(shows([&] { cover->x -= 300, cover->rotation = 45, cover->width = cover->height = 100; }));
    cover->remove();
    // The window spans 400 to 700 across. What hides others has to be judged by the part that the
    // window lets through, or the blue would wrongly count as a cover.
    const auto list = scrollView(root, {.x = 400, .y = 0, .width = 300, .height = 300, .contentHeight = 3000});
    list->content->rect({.width = 9000, .height = 9000, .color = blue}); // fills more than the screen, and shows in a window
    EXPECT_TRUE(look().near(200, 200, green));
}

TEST_F(Display, bounds_are_known_at_once) {
    auto list = scrollView(root, {.x = 100, .y = 50, .width = 300, .height = 300, .contentHeight = 1000});
    list->scrollTo({0, 200}, 0ms);
    auto group = list->content->group({.x = 10, .y = 400, .scale = 2});
    auto a = group->rect({.x = 0, .y = 0, .width = 10, .height = 10, .anchor = topLeft});
    auto b = group->rect({.x = 40, .y = 0, .width = 10, .height = 20, .anchor = bottomRight});
    group->rect({.width = 500, .height = 500, .visible = false});
    // The origin of the group is at 10 + 100 = 110 across and 400 + 50 - 200 = 250 down. Doubled,
    // the 10 by 10 become 20 by 20 from there.
    EXPECT_EQ(a->bounds(), (Box{110, 250, 130, 270}));
    // `b` hangs by its bottom right corner at 40, 0, so it spans 170 to 190 and 210 to 250. The
    // invisible rectangle of 500 does not count.
    EXPECT_EQ(group->bounds(), (Box{110, 210, 190, 270}));
    EXPECT_EQ(b->fromStage(b->toStage({3, 4})), (Point{3, 4}));
    group->centreOrigin();
    // The middle of the contents moves onto the group's own position; before, it was at 150, 240.
    EXPECT_EQ(group->bounds().middle(), (Point{110, 250}));
}

// Full-screen layers reach one unit past every edge, and nothing of the screen stays empty.
TEST(Screens, of_every_shape_are_filled) {
    // In each row the width is 1920 or the height 1080, and the other side is at least its own of
    // the two.
    const struct {
        int pixelsWide, pixelsHigh;
        float width, height;
    } phones[]{{1920, 1080, 1920, 1081.35f}, {2340, 1080, 2337.1f, 1080}, {1024, 768, 1920, 1441.8f}, {1280, 549, 2515, 1080}};
    for (const auto& phone : phones) {
        QuietEngine engine({}, {.width = phone.pixelsWide, .height = phone.pixelsHigh});
        const auto& area = engine.screen;
        EXPECT_NEAR(area.width, phone.width, 0.2);
        EXPECT_NEAR(area.height, phone.height, 0.2);
        engine.stage().rect({.x = area.width / 2, .y = area.height / 2, .width = area.width + 2, .height = area.height + 2});
        engine.savePicture(engine.path / "screen.png");
        const Pixels pixels(engine.path / "screen.png");
        ASSERT_EQ(pixels.width(), phone.pixelsWide);
        // The corners are where a gap at any edge would show first.
        for (int x : {0, phone.pixelsWide - 1})
            for (int y : {0, phone.pixelsHigh - 1}) EXPECT_TRUE(pixels.near(x, y, white));
    }
}

TEST(Screens, that_change_their_shape_get_bars) {
    Window window({"", 800, 400, false}); // a real one, on whatever display the tests have
    const Screen area = Screen::forPixels(800, 400);
    SDL_SetWindowSize(SDL_RenderGetWindow(window.renderer().get()), 800, 800);
    // The new size is read after the pending window events have been taken in.
    SDL_PumpEvents();
    ASSERT_EQ(window.size(), (Point{800, 800}));
    // The picture keeps its shape of 800 by 400 and is centred, which leaves bars of 200 above and
    // below.
    EXPECT_EQ(window.picture(), (Box{0, 200, 800, 600}));
    // 400 down the window is halfway down the picture, and half of the screen's height of 1080 is
    // 540.
    EXPECT_NEAR(window.fromMouse(400, 400, area).y, 540, 1);
    EXPECT_NEAR(window.fromMouse(0, 200, area).x, 0, 1);
}

TEST(Suspended, games_stand_still) {
    QuietEngine engine;
    std::string story;
    engine.onSuspend = [&] { story += "suspend "; };
    engine.onResume = [&] { story += "resume "; };
    engine.timers.after(50ms, [&] { story += "timer "; });
    engine.step(30ms);
    engine.suspend();
    engine.suspend();
    // Time stepped while suspended does not count: the timer of 50 ms has seen only 30 and stays
    // silent.
    engine.step(500ms);
    const auto steady = engine.clock.steady();
    engine.resume(1h);
    EXPECT_EQ(story, "suspend resume ");
    EXPECT_EQ(engine.clock.now(), 30ms);
    // The steady clock takes in the hour away, while the clock of the game stays where it was.
    EXPECT_EQ(engine.clock.steady(), steady + 1h);
    engine.step(30ms);
    EXPECT_EQ(story, "suspend resume timer ");
}

// A laptop that was closed tells nobody.
TEST(Suspended, games_are_while_the_machine_sleeps) {
    const TemporaryFolder home;
    Engine engine({.home = home.path, .window = false});
    std::string story;
    engine.onSuspend = [&] { story += "suspend "; };
    engine.onResume = [&] { story += "resume "; };
    engine.step(2s); // only slow
    EXPECT_EQ(story, "");
    const auto steady = engine.clock.steady();
    EXPECT_NE(engine.clock.local(0).hour, 9);
    setenv("TZ", "Asia/Tokyo", 1); // on a flight
    // A step this long is taken for sleep: both callbacks run, and game time grows by less than a
    // second. The time zone is read anew as well.
    engine.step(8h);
    EXPECT_EQ(story, "suspend resume ");
    EXPECT_EQ(engine.clock.steady(), steady + 8h);
    EXPECT_LT(engine.clock.now(), 1s);
    // Midnight UTC is 9 o'clock in Tokyo; the check before the change makes sure that the hour was
    // a different one.
    EXPECT_EQ(engine.clock.local(0).hour, 9);
    unsetenv("TZ");
    // Makes the C library drop the Tokyo zone, so later tests do not run in it.
    tzset();
}
