/*
 * Checks how a progress bar turns a value and a maximum into a position, a text and a text size.
 * There are two ways to show progress: the fill slides under a fixed mask, or the mask slides over
 * a fixed fill. A bar is first built from a full set of parameters and then updated with smaller
 * ones, and the tests compare positions with the fill's own width. The fixture supplies the global
 * textures, sounds and translations that the bar looks up.
 */
#include "game/kit/progress_bar.h"

#include "game/kit/audio_manager.h"
#include "game/shell/config.h"
#include "game/shell/translations.h"
#include "tests/support/quiet_engine.h"

#include <gtest/gtest.h>

namespace {
class ProgressBars : public testing::Test {
protected:
    // German is chosen so that a translated text can be told from the English one.
    ProgressBars() {
        config.libs.textureManager = std::make_shared<TextureManager>("Android");
        config.libs.audioManager = std::make_shared<AudioManager>();
        config.classes.translations = std::make_shared<Translations>("data/texts");
        config.classes.translations->setNewLang("de");
    }
    // config is global and outlives the fixture, so what the constructor put there is taken out
    // again for the next test.
    ~ProgressBars() override {
        config.libs = {};
        config.classes.translations = nullptr;
    }
    QuietEngine engine;
    ProgressBarClass bar;

    // Both pairs of coordinates are the same point, so 300 is where a full bar rests and each
    // shift can be read off directly.
    ProgressBarParams row(double value, double maximum) {
        return {.group = engine.stage().group(),
                .X1 = 300,
                .Y1 = 80,
                .X2 = 300,
                .Y2 = 80,
                .playerProgress = value,
                .maximumProgress = maximum,
                .texture = art::profile,
                .backFrameName = "achievementprogressbase",
                .frameName = "achievementprogressbar",
                .maskPath = "images/mask/achievementprogressmask.jpg",
                .text = BarText::value};
    }
};

TEST_F(ProgressBars, slide_the_fill_under_the_mask) {
    bar.addMaskToProgress(row(3, 5));
    const float width = bar.progress->width;
    // 3 of 5 leaves two fifths empty, so the fill lies 2/5 of its width to the left of its place
    // at 300.
    EXPECT_FLOAT_EQ(bar.progress->x, 300 - width * 2 / 5);
    EXPECT_EQ(bar.progressText->content(), "3/5");
    bar.updateProgress({.playerProgress = 5, .maximumProgress = 5});
    EXPECT_FLOAT_EQ(bar.progress->x, 300);
    EXPECT_EQ(bar.progressText->content(), "5/5");
    bar.updateProgress({.playerProgress = 5});
    EXPECT_FLOAT_EQ(bar.progress->x, 300 - width) << "half an update shows 0 of 100";
    // A maximum of 0 must not lead to a division by zero; the fill goes a whole width to the left,
    // as with no progress.
    bar.updateProgress({.playerProgress = 0, .maximumProgress = 0});
    EXPECT_FLOAT_EQ(bar.progress->x, 300 - width) << "without a maximum the bar is empty";
}

TEST_F(ProgressBars, or_the_mask_over_the_fill) {
    auto params = row(25, 100);
    bar.oppAddMaskToProgress(params);
    // The mask hangs on the fill's parent and not on the fill, so it can move while the fill stays
    // at 300.
    const auto mask = bar.progress->parent()->mask.get();
    ASSERT_TRUE(mask);
    EXPECT_FLOAT_EQ(bar.progress->x, 300);
    // 25 of 100 leaves 75 empty, hence three quarters of the width to the left.
    EXPECT_FLOAT_EQ(mask->x, 300 - bar.progress->width * 0.75f);
    bar.updateProgressTarvoltOpp({.playerProgress = 100, .maximumProgress = 100});
    EXPECT_FLOAT_EQ(mask->x, 300);

    bar.clear();
    EXPECT_FALSE(bar.progress);
    EXPECT_TRUE(bar.progressBack);
    bool told = false;
    // The fill is gone by now, so this update has nothing to move. Its callback must stay silent,
    // and a second clear() must do no harm.
    bar.updateProgressTarvoltOpp({.cb = [&](auto&) { told = true; }});
    bar.clear();
    EXPECT_FALSE(told);
}

TEST_F(ProgressBars, say_when_they_are_full) {
    auto params = row(5, 5);
    bar.addMaskToProgress(params);
    EXPECT_EQ(bar.progressText->content(), "5/5");
    // The same full bar, 5 of 5, reads as numbers with BarText::value and as a word with
    // BarText::collec.
    params.text = BarText::collec;
    bar.addMaskToProgress(params);
    EXPECT_EQ(bar.progressText->content(), "Completed");
    // With collec the word appears only at the maximum; at 4 of 5 the numbers come back.
    bar.updateProgress({.playerProgress = 4, .maximumProgress = 5, .text = BarText::collec});
    EXPECT_EQ(bar.progressText->content(), "4/5");
    bar.updateProgress({.playerProgress = 5, .maximumProgress = 5, .text = BarText::collec});
    EXPECT_EQ(bar.progressText->content(), "Completed");

    params.text = BarText::value;
    // This way of building the bar writes the word even for BarText::value, and translates it.
    EXPECT_TRUE(bar.normalProgressBarWithMask(params));
    EXPECT_EQ(bar.progressText->content(), config.classes.translations->find("Completed"));
    EXPECT_NE(bar.progressText->content(), "Completed") << "in the player's language";
}

TEST_F(ProgressBars, write_longer_experience_smaller) {
    auto params = row(1250, 3000);
    params.fontSize = 54;
    params.xpProgressBar = true;
    bar.addMaskToProgress(params);
    EXPECT_EQ(bar.progressText->content(), "1.250/3.000");
    // The experience text "1.250/3.000" has eleven characters and is written at 51 instead of the
    // 54 asked for; the short "7/10" below gets 56.
    EXPECT_EQ(bar.progressText->size(), 51);
    bar.updateProgress({.playerProgress = 7, .maximumProgress = 10});
    EXPECT_EQ(bar.progressText->size(), 56);
}

TEST_F(ProgressBars, hear_touches_and_leave_them_to_others) {
    int touched = 0, behind = 0;
    auto params = row(1, 5);
    // The rectangle lies behind the bar at the same spot. It counts every touch event that gets
    // through, while myListener counts whole taps: one tap gives 1 there and 2 here.
    params.group->rect({.x = 300, .y = 80, .width = 600, .height = 200})->onTouch([&](const Touch&) { return ++behind, true; });
    params.myListener = [&] { ++touched; };
    bar.addMaskToProgress(params);
    engine.step();
    engine.tap({300, 80});
    EXPECT_EQ(touched, 1);
    EXPECT_EQ(behind, 2);
}
} // namespace
