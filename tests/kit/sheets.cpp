// Sheets are shared while they are needed and given back afterwards; fonts follow the language.
#include "game/kit/texture_manager.h"
#include "tests/support/player.h"

#include <gtest/gtest.h>

TEST(Sheets, are_loaded_once_and_again_after_they_were_given_back) {
    Player player;
    auto& textures = *config.libs.textureManager;
    // Only a weak pointer is kept, so the test doesn't hold the sheet itself. That the next line
    // finds the same sheet shows that somebody else keeps it.
    const std::weak_ptr<Sheet> first = textures.getTexture("converter");
    EXPECT_EQ(textures.getTexture("converter"), first.lock());
    const auto picture = stage().image(art::converter["base_converter"]);
    art::converter.release();
    EXPECT_TRUE(first.expired());
    // The image holds its frame on its own, so giving the sheet back must not blank a picture that
    // is on the screen.
    EXPECT_TRUE(picture->frame) << "what shows keeps its pixels";
    // Asking after release() works as before, and names are told apart by upper and lower case.
    EXPECT_TRUE(art::converter.has("base_converter"));
    EXPECT_FALSE(art::converter.has("Base_converter"));
}

TEST(Sheets, go_with_the_scene_that_needed_them) {
    Player player({.start = false});
    player.start();
    // Weak again: a shared pointer here would keep the sheet alive, and the check after the change
    // of scene could not succeed.
    const std::weak_ptr<Sheet> loading = config.libs.textureManager->getTexture(art::loading.key);
    player.toLobby();
    EXPECT_TRUE(loading.expired());
    const std::weak_ptr<Sheet> city = config.libs.textureManager->getTexture(art::city.key);
    config.ui.loadingScene(true);
    // The old scene is given a few frames to go before its sheet is looked for.
    player.wait(100ms);
    EXPECT_TRUE(city.expired());
}

TEST(Sheets, name_fonts_that_hold_the_letters_of_the_language) {
    TextureManager textures("Android");
    const struct {
        const char *language, *normal, *bold, *ownName;
    } cases[]{{"ja", "RocknRollOne-Regular.ttf", "", "MPLUS1p-ExtraBold.ttf"},
              {"ko", "Jua-Regular.ttf", "Jua-Regular.ttf", "Jua-Regular.ttf"},
              {"de", "Ranchers2", "Ranchers2", "Ranchers2"}};
    // Only the file's name is compared, so the folder the fonts lie in doesn't matter.
    const auto file = [](const std::string& path) { return std::filesystem::path(path).filename().string(); };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.language);
        textures.changeFontPerLang(c.language);
        EXPECT_EQ(file(textures.getFontFileName("normal_font")), c.normal);
        EXPECT_EQ(file(textures.getFontFileName("bold_font")), c.bold);
        // Numbers keep the same font in all three languages, whatever the letters need.
        EXPECT_EQ(file(textures.getFontFileName("normal_font_num")), "Ranchers2");
        EXPECT_EQ(file(TextureManager::getFontLangFileName(c.language)), c.ownName);
    }
}
