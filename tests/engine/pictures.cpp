// Sheets and picture files, whole and broken.
#include "base/files.h"
#include "base/log.h"
#include "engine/inside.h"
#include "tests/support/frames_file.h"
#include "tests/support/picture.h"
#include "tests/support/quiet_engine.h"

#include <SDL_image.h>
#include <gmock/gmock.h>

namespace {
// The list of missing things is shared by the whole program, so it is emptied before and after
// each test; otherwise the counts below would include what others left. The name `file` has no
// ending, so nothing but the content can tell PNG from JPEG.
class Pictures : public testing::Test {
protected:
    Pictures() { clearMissingThings(); }
    ~Pictures() override { clearMissingThings(); }
    QuietEngine engine;
    const std::filesystem::path file = engine.path / "a";
    // Writes a picture of 40 by 30, its left half red and its right half green, and returns the
    // bytes so that a test can damage them.
    std::string content() {
        paintPicture(file, 40, 30, [](int x, int) { return x < 20 ? rgb(0xff0000) : rgb(0x00ff00); });
        return *readFile(file);
    }
    // Draws the stage into a file and reads the one pixel at (100, 100). The tests place their
    // pictures so that this point falls on the part they ask about.
    Color seen() {
        engine.savePicture(engine.path / "screen.png");
        return Pixels(engine.path / "screen.png").at(100, 100);
    }
};
} // namespace

TEST_F(Pictures, are_told_apart_by_their_content) {
    const auto png = content();
    const auto picture = loadPicture(file);
    EXPECT_EQ(Point(picture.width, picture.height), Point(40, 30));
    auto pixels = std::shared_ptr<SDL_Surface>(IMG_Load(file.c_str()), SDL_FreeSurface);
    ASSERT_EQ(IMG_SaveJPG(pixels.get(), file.c_str(), 90), 0);
    const auto jpeg = loadPicture(file);
    EXPECT_EQ(Point(jpeg.width, jpeg.height), Point(40, 30));
    // The picture is 40 wide around x = 90, so it reaches from 70 to 110, and the pixel at 100
    // lies in its green half. JPEG is lossy, hence the bound below instead of an exact colour.
    engine.stage().image(jpeg, {.x = 90, .y = 100});
    EXPECT_GT(seen().g, 0.9f);
}

TEST_F(Pictures, that_are_broken_give_none_and_one_line) {
    const auto png = content();
    // The cuts fall in different parts of a PNG: nothing at all, inside the 8 bytes of the
    // signature, inside the header, and further on. The end chunk has 12 bytes, so taking off 13
    // also breaks the chunk before it.
    for (size_t length : {size_t{0}, size_t{7}, size_t{20}, size_t{50}, png.size() / 2, png.size() - 13}) {
        writeFile(file, png.substr(0, length));
        EXPECT_FALSE(loadPicture(file)) << length;
    }
    removeFile(file);
    EXPECT_FALSE(loadPicture(file));
    // Six cut files and one that is gone, all under the same name, leave one line and not seven.
    EXPECT_EQ(missingThings().size(), 1);
    EXPECT_FALSE(engine.stage().image(loadPicture(file))->frame);
}

TEST_F(Pictures, whose_pixels_are_noise_draw_nothing) {
    auto png = content();
    // Past the four letters of "IDAT" and four bytes of its data. The header before it stays
    // whole, so the damage shows when the pixels are unpacked.
    const auto pixels = png.find("IDAT") + 8;
    std::fill(png.begin() + pixels, png.begin() + pixels + 20, 'x');
    writeFile(file, png);
    engine.stage().image(loadPicture(file), {.x = 100, .y = 100});
    EXPECT_EQ(seen(), black);
    auto masked = engine.stage().rect({.x = 100, .y = 100, .width = 50, .height = 50});
    masked->setMask(loadPicture(file));
    // A mask that can't be read hides nothing: the square is drawn as if it had none.
    EXPECT_EQ(seen(), white);
    EXPECT_EQ(missingThings().size(), 1);
}

TEST_F(Pictures, of_a_sheet_have_names) {
    writeFrames(engine.path / "s.frames", {{{0, 0, 20, 30}, 0xff0000ff}, {{20, 0, 40, 30}, 0xff00ff00}});
    // The first line is the size of the sheet, the others are name, x, y, width and height.
    // "beyond" would end at 30 + 20 = 50 in a sheet 40 wide and is left out, as is the line
    // without numbers. Names stay as written, with the space at the end.
    writeFile(engine.path / "s.tsv",
              "40\t30\nleft side \t0\t0\t20\t30\nM&amp;M/1\t20\t0\t20\t30\nbeyond\t30\t0\t20\t30\nnoise\n\n");
    auto sheet = Sheet::load(engine.path / "s");
    ASSERT_TRUE(sheet);
    EXPECT_THAT(sheet->names(), testing::ElementsAre("M&amp;M/1", "left side "));
    // find asks without a trace, while frame, below, notes a name that the sheet lacks.
    EXPECT_FALSE(sheet->find("left side"));
    EXPECT_TRUE(missingThings().empty());
    EXPECT_FALSE(sheet->frame("left side"));
    EXPECT_THAT(missingThings(), testing::ElementsAre("frame s/left side"));

    auto image = engine.stage().image(sheet->frame("M&amp;M/1"), {.x = 100, .y = 100});
    sheet = nullptr; // what is on the screen keeps its pixels
    EXPECT_EQ(seen(), rgb(0x00ff00));
    EXPECT_FALSE(Sheet::load(engine.path / "absent"));
}

TEST_F(Pictures, of_a_sheet_are_held_only_while_they_show) {
    writeFrames(engine.path / "s.frames", {{{0, 0, 98, 98}, 0xff0000ff}, {{100, 0, 598, 498}, 0xff00ff00}});
    writeFile(engine.path / "s.tsv", "598\t498\nred\t0\t0\t98\t98\ngreen\t100\t0\t498\t498\n");
    const auto sheet = Sheet::load(engine.path / "s");
    // Lets enough time pass, with drawing in between, for textures that no longer show to be
    // dropped, and then counts the bytes that are left.
    const auto later = [&] {
        for (int i = 0; i < 3; ++i) engine.step(SheetTexture::PATIENCE), engine.draw();
        return textureBytes();
    };
    const auto without = later();
    engine.stage().image(sheet->frame("red"), {.x = 100, .y = 100});
    const auto green = engine.stage().image(sheet->frame("green"), {.x = 100, .y = 100});
    // A frame of 98 takes 100 pixels each way and one of 498 takes 500, at 4 bytes a pixel.
    // `without` is subtracted because the engine has textures of its own.
    EXPECT_EQ(later() - without, 4 * (100 * 100 + 500 * 500));
    green->visible = false;
    EXPECT_EQ(later() - without, 4 * 100 * 100);
    EXPECT_EQ(seen(), rgb(0xff0000));
    green->visible = true;
    EXPECT_EQ(seen(), rgb(0x00ff00));

    green->visible = false;
    // Green must have lost its texture before the file is cut; if it still had one, it would be
    // drawn without reading the file again.
    later();
    std::filesystem::resize_file(engine.path / "s.frames", std::filesystem::file_size(engine.path / "s.frames") - 1);
    green->visible = true;
    // The green frame can't be read any more and isn't drawn, so the red one behind it shows.
    EXPECT_EQ(seen(), rgb(0xff0000));
    EXPECT_EQ(missingThings().size(), 1);
}

TEST_F(Pictures, of_an_open_sheet_stay_when_the_art_is_made_anew) {
    writeFrames(engine.path / "s.frames", {{{0, 0, 98, 98}, 0xff0000ff}});
    writeFile(engine.path / "s.tsv", "598\t498\nred\t0\t0\t98\t98\n");
    const auto sheet = Sheet::load(engine.path / "s");
    // Where red was, the new file has green. Reading it with the table of the open sheet would
    // show the wrong colour, and the image below is made after the change.
    writeFrames(engine.path / "s.frames", {{{0, 0, 498, 498}, 0xff00ff00}, {{500, 0, 598, 98}, 0xff0000ff}});
    engine.stage().image(sheet->frame("red"), {.x = 100, .y = 100});
    EXPECT_EQ(seen(), rgb(0xff0000));
}

TEST_F(Pictures, that_are_large_keep_no_frame_waiting) {
    auto& preloader = Engine::Inside::current()->preloader.emplace(0);
    content();
    engine.stage().image(loadPicture(file), {.x = 110, .y = 100});
    paintPicture(engine.path / "large", 1100, 1000, [](int, int) { return rgb(0x0000ff); });
    const auto large = engine.stage().image(loadPicture(engine.path / "large"), {.grey = 1});
    // Gives the colour at once and the colour after the preloader has decoded all that was
    // waiting. The test calls decodeNext itself, so the moment of decoding is certain.
    const auto seenNowAndLater = [&] {
        const Color now = seen();
        preloader.frame(Engine::Inside::current()->window.renderer());
        while (preloader.decodeNext()) {
        }
        return std::pair(now, seen());
    };
    // Until the large picture is decoded, the red one behind it shows. In grey, blue weighs about
    // 0.11, and 0.11 of 255 is 28, or 0x1c.
    EXPECT_EQ(seenNowAndLater(), std::pair(rgb(0xff0000), rgb(0x1c1c1c)));
    large->grey = 0;
    // A change of `grey` needs decoding again; meanwhile the grey picture stays instead of leaving
    // a gap.
    EXPECT_EQ(seenNowAndLater(), std::pair(rgb(0x1c1c1c), rgb(0x0000ff)));
}
