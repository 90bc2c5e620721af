// Texts: sizes, lines, languages and letters that a font lacks.
#include "base/files.h"
#include "base/letters.h"
#include "engine/inside/fonts.h"
#include "engine/inside/text_layout.h"
#include "tests/support/picture.h"
#include "tests/support/quiet_engine.h"

#include <fstream>
#include <gmock/gmock.h>

namespace {
// The text rules belong to the whole program, so they are reset after each test. `fonts` is a set
// apart from the engine's, for the tests that lay out text without drawing it.
class Texts : public testing::Test {
protected:
    ~Texts() override { setTextRules({}); }
    QuietEngine engine;
    Group& root = engine.stage();
    Fonts fonts{"build/packs"};
    // Gives the letters of each line as one string. A line consists of runs, since letters that
    // the font lacks come from another one, and the runs are joined again here.
    std::vector<std::string> lines(std::string_view words, const TextMeasure& measure) {
        std::vector<std::string> all;
        for (auto& line : layOut(fonts, words, measure).lines) {
            all.emplace_back();
            for (auto& run : line.runs) all.back() += run.letters;
        }
        return all;
    }
};
} // namespace

TEST_F(Texts, are_as_large_as_their_letters) {
    auto text = root.text("Bingo", {.x = 500, .y = 500, .size = 50, .font = "Pridi-Bold.ttf"});
    const float width = text->width;
    EXPECT_GT(width, 80);
    EXPECT_LT(width, 200);
    EXPECT_NEAR(text->bounds().middle().x, 500, 0.01);
    text->setSize(100);
    EXPECT_NEAR(text->width, 2 * width, 0.01);
    text->set("Bingo!");
    EXPECT_GT(text->width, 2 * width);
    auto tight = root.text("Bingo Bingo Bingo", {.size = 50, .font = "Pridi-Bold.ttf", .maxWidth = 200});
    // The words are shrunk to fit maxWidth, but size() goes on giving the size that was asked for.
    EXPECT_NEAR(tight->width, 200, 2);
    EXPECT_EQ(tight->size(), 50);
}

TEST_F(Texts, show_the_point_of_a_price) {
    const auto width = [&](const char* words) { return layOut(fonts, words, {"Pridi-Bold.ttf", 100}).width; };
    // Laid out alone, the parts give the bare widths of their letters. The whole price must be
    // wider than their sum, which means that the point has been given extra room.
    EXPECT_GT(width("$4.99"), width("$4") + width(".") + width("99")) << "the letters of Thai close over it";
}

TEST_F(Texts, break_where_their_language_allows) {
    const auto wrap = [&](const char* font, const char* words, float width) { return lines(words, {font, 40, width}); };
    using testing::ElementsAre;
    EXPECT_THAT(wrap("RobotoCondensed-Bold.ttf", "one two three\nfour", 150), ElementsAre("one two", "three", "four"));
    // A word wider than the line stays whole and sticks out; it is not cut between letters.
    EXPECT_THAT(wrap("RobotoCondensed-Bold.ttf", "Unbreakable", 50), ElementsAre("Unbreakable"));
    EXPECT_THAT(wrap("Jua-Regular.ttf", "안녕하세요 환영합니다", 300), ElementsAre("안녕하세요", "환영합니다"));
    // Japanese has no spaces to break at, and the full stop may not begin a line, so the letter
    // before it moves down with it.
    EXPECT_THAT(wrap("RocknRollOne-Regular.ttf", "ようこそビンゴへ。", 320), ElementsAre("ようこそビンゴ", "へ。"));
    // Thai writes its words without spaces, so the break has to be found between the words
    // themselves.
    EXPECT_THAT(wrap("Pridi-Bold.ttf", "ยินดีต้อนรับ", 130), ElementsAre("ยินดี", "ต้อนรับ"));
}

TEST_F(Texts, find_letters_that_their_font_lacks) {
    const auto layout = layOut(fonts, "Ana Ελένη 민준 สมชาย", {"Ranchers2", 40});
    ASSERT_EQ(layout.lines.size(), 1);
    // Latin, Greek, Korean and Thai need at least one run each.
    EXPECT_GE(layout.lines[0].runs.size(), 4);
    for (auto& run : layout.lines[0].runs)
        for (std::string_view rest = run.letters; !rest.empty();) {
            // takeLetter cuts the letter off the front of `rest`; that is what brings the loop to
            // its end.
            const auto letter = takeLetter(rest);
            EXPECT_TRUE(run.face->has(letter)) << static_cast<uint32_t>(letter);
        }
    // Neither byte is valid UTF-8: 0xff can't occur in it, and 0xc3 lacks its second byte. Each
    // becomes one replacement letter.
    EXPECT_EQ(lines("a\xff\xc3", {"Pridi-Bold.ttf", 40}), std::vector<std::string>{"a\ufffd\ufffd"});
}

TEST_F(Texts, follow_the_language_when_they_are_made) {
    setTextRules({.translate = [](std::string_view text) { return text == "Play" ? std::string("Spielen") : std::string(text); },
                  .sizeFactor = [] { return 0.8f; },
                  .normalFont = [] { return "data/fonts/Pridi-Bold.ttf"; }});
    auto text = root.text("Play", {.size = 50});
    EXPECT_EQ(text->content(), "Spielen");
    // The factor is applied when the text is made: 50 * 0.8 = 40. Later calls of set and setSize
    // are taken literally, so the same word stays "Play" and 50 stays 50.
    EXPECT_EQ(text->size(), 40);
    text->set("Play");
    text->setSize(50);
    EXPECT_EQ(text->content(), "Play");
    EXPECT_EQ(text->size(), 50);
    // Forbidding translation doesn't forbid the factor, so this is still 40. An embossed text,
    // below, is spared both.
    EXPECT_EQ(root.text("Play", {.size = 50, .translate = false})->size(), 40);
    auto price = root.text("Play", {.size = 50, .embossed = true});
    EXPECT_EQ(price->content(), "Play");
    EXPECT_EQ(price->size(), 50);
}

TEST_F(Texts, look_the_same_after_more_sizes_than_a_font_keeps_ready) {
    const auto picture = [&](float size) {
        const auto text = root.text("Bingo", {.x = 500, .y = 500, .size = size});
        engine.savePicture(engine.path / "text.png");
        text->remove();
        return readFile(engine.path / "text.png");
    };
    const auto first = picture(100);
    // Forty further sizes, whose texts stay on the stage. So the next picture has to differ from
    // the first, which also shows that they were really there.
    for (int size = 20; size < 60; ++size) root.text("Bingo", {.x = 500, .y = 500, .size = static_cast<float>(size)});
    EXPECT_TRUE(picture(100) != first);
    root.removeChildren();
    // Compared inside EXPECT_TRUE, because EXPECT_EQ would print both files on a failure.
    EXPECT_TRUE(picture(100) == first);
}

TEST_F(Texts, fade_as_one_with_their_outline) {
    // The full block is a letter without gaps, so its middle is certainly covered. At half alpha
    // over black, white becomes 0x80 and so does the red of the outline.
    root.text(
        "\u2588",
        {.x = 500, .y = 500, .size = 200, .font = "default.ttf", .outline = 0.3f, .outlineColor = rgb(0xff0000), .alpha = 0.5f});
    engine.savePicture(engine.path / "screen.png");
    const Pixels pixels(engine.path / "screen.png");
    EXPECT_TRUE(pixels.near(500, 500, rgb(0x808080))); // no red shines through the letter
    // Walks left from the middle until the green of the white letter ends. Ten pixels further on
    // lies the outline, wherever the font puts the edge; the bound of 300 stops the search if
    // there is none.
    int x = 500;
    while (x > 300 && pixels.at(x, 500).g > 0.4f) --x;
    EXPECT_TRUE(pixels.near(x - 10, 500, rgb(0x800000)));
}

TEST_F(Texts, survive_broken_fonts) {
    clearMissingThings();
    Settings settings;
    TemporaryFolder packs;
    std::filesystem::create_directories(packs.path / "data/fonts");
    std::filesystem::copy("build/packs/data/fonts/default.ttf", packs.path / "data/fonts");
    std::ofstream(packs.path / "data/fonts/noise.ttf") << "no font at all";
    Fonts few{packs.path};
    // The unreadable font and the absent one are both replaced by the default font, so the words
    // still have a width. Each is asked for twice but noted once.
    for (const char* name : {"noise", "absent", "noise", "absent"}) EXPECT_GT(layOut(few, "Hello", {name, 40}).width, 50);
    EXPECT_THAT(missingThings(), testing::ElementsAre("font noise", "font absent"));
    Fonts none{packs.path / "nowhere"};
    // With no font at all there is nothing to fall back on: the layout is empty, and nothing
    // fails.
    EXPECT_EQ(layOut(none, "Hello", {"absent", 40}).width, 0);
    clearMissingThings();
}
