// The display tree: places, order, bounds, removal, and what of it is seen.
#include "tests/support/picture.h"
#include "tests/support/quiet_engine.h"

#include <gtest/gtest.h>

namespace {
class Display : public testing::Test {
protected:
    QuietEngine engine;
    Group& root = engine.stage();

    Pixels look() {
        engine.savePicture(engine.path / "screen.png");
        return Pixels(engine.path / "screen.png");
    }
    Picture picture(int width, int height, const Paint& paint) {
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
    const Box seen = box->bounds();
    EXPECT_NEAR(seen.left, 480, 0.01);
    EXPECT_NEAR(seen.top, 450, 0.01);
    EXPECT_NEAR(seen.right, 520, 0.01);
    EXPECT_NEAR(seen.bottom, 550, 0.01);
    auto pixels = look();
    EXPECT_TRUE(pixels.near(500, 500, rgb(0x800000)));
    EXPECT_TRUE(pixels.near(500, 440, black));
    EXPECT_TRUE(pixels.near(470, 500, black));
}

TEST_F(Display, order_follows_the_last_wish) {
    auto a = root.rect({.x = 100, .y = 100, .width = 50, .height = 50, .color = red});
    auto b = root.rect({.x = 100, .y = 100, .width = 50, .height = 50, .color = green});
    auto group = root.group();
    auto c = group->rect({.x = 100, .y = 100, .width = 50, .height = 50, .color = blue});
    EXPECT_TRUE(look().near(100, 100, blue));
    a->toFront();
    EXPECT_TRUE(look().near(100, 100, red));
    a->toBack();
    group->toBack();
    EXPECT_TRUE(look().near(100, 100, green));
    a->placeBefore(c);
    EXPECT_TRUE(a->parent() == group);
    EXPECT_EQ(group->child(0), a);
    root.add(c);
    EXPECT_TRUE(look().near(100, 100, blue));
}

TEST_F(Display, handles_of_removed_objects_are_harmless) {
    auto group = root.group();
    auto text = group->text("gone", {.x = 20});
    auto late = group->group();
    group->remove();
    group->remove();
    EXPECT_FALSE(group);
    EXPECT_FALSE(text);
    text->set("still here?");
    text->toFront();
    text->remove();
    EXPECT_FALSE(late->rect({.width = 10, .height = 10}));
    auto other = root.rect({.width = 10, .height = 10});
    late->add(other);
    EXPECT_TRUE(other->parent() == Ref<Group>(other->parent()));
    EXPECT_TRUE(other);
    engine.step();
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
    EXPECT_TRUE(pixels.near(475, 400, rgb(0x008000)));
    group->clearMask();
    group->alpha = 1;
    EXPECT_TRUE(look().near(340, 400, green));
}

TEST_F(Display, grey_and_tint) {
    auto image = root.image(picture(20, 20, [](int, int) { return rgb(0x00ff00); }), {.x = 100, .y = 100, .grey = 1});
    EXPECT_TRUE(look().near(100, 100, rgb(0x969696)));
    image->grey = 0.5f;
    EXPECT_TRUE(look().near(100, 100, rgb(0x4bca4b)));
    image->grey = 0;
    image->tint = {1, 0.5f, 1};
    EXPECT_TRUE(look().near(100, 100, rgb(0x008000)));
}
