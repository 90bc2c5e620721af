/*
 * Keeps loaded sheets by key and font files by role, and lets an Art reach both the sheet and its
 * frames through the one manager in config. An Art holds just its key and asks the manager anew at
 * each call, so it stays usable after its sheet was dropped.
 */
#include "game/kit/texture_manager.h"

#include "base/files.h"
#include "base/log_channels.h"
#include "engine/engine.h"
#include "game/shell/config.h"

namespace {
constexpr auto latin = "data/fonts/Ranchers2";
}

TextureManager::TextureManager(std::string platform) {
    // One file serves all four roles until a language is chosen.
    const std::string file = platform == "ios" ? "data/fonts/Ranchers2.ttf" : latin;
    for (auto role : {"ExtraBold", "normal_font", "bold_font", "normal_font_num"}) fonts[role] = file;
}

std::shared_ptr<Sheet> TextureManager::getTexture(std::string_view key) {
    if (auto known = allTextures.find(key); known != allTextures.end()) return known->second;
    auto sheet = Sheet::load(engine().files->packs / "sheets" / key);
    // A failed load isn't remembered, so the next request for that key tries the files again.
    if (sheet) allTextures.emplace(key, sheet);
    return sheet;
}

void TextureManager::destroyTexture(std::string_view key) {
    const auto known = allTextures.find(key);
    if (known == allTextures.end()) return;
    logger.log(98, "Destryoing texture", key);
    // This gives up the map's share alone; the sheet lives on while somebody else holds it.
    allTextures.erase(known);
}

// Replaces all four roles at once. Digits keep the Latin face in every language: "ko" gives Jua
// for three roles and Ranchers2 for "normal_font_num". With "ja" the bold role is empty, which
// means the engine's default font.
void TextureManager::changeFontPerLang(std::string_view language) {
    struct Faces {
        std::string normal, bold;
    };
    static const std::map<std::string_view, Faces> special{
        {"ja", {"data/fonts/RocknRollOne-Regular.ttf", ""}},
        {"ru", {"data/fonts/RobotoCondensed-Bold.ttf", ""}},
        {"th", {"data/fonts/Pridi-Bold.ttf", ""}},
        {"ko", {"data/fonts/Jua-Regular.ttf", "data/fonts/Jua-Regular.ttf"}},
    };
    const auto entry = special.find(language);
    const Faces faces = entry == special.end() ? Faces{latin, latin} : entry->second;
    fonts = {{"ExtraBold", faces.normal}, {"normal_font", faces.normal}, {"bold_font", faces.bold}, {"normal_font_num", latin}};
}

// An unknown role and a role without a file look the same to the caller: both are empty.
std::string TextureManager::getFontFileName(std::string_view role) const {
    const auto font = fonts.find(role);
    return font == fonts.end() ? "" : font->second;
}

// Independent of the language in use, so a list can show several at once. Japanese has another
// face here than in changeFontPerLang.
std::string TextureManager::getFontLangFileName(std::string_view language) {
    if (language == "ja") return "data/fonts/MPLUS1p-ExtraBold.ttf";
    if (language == "ru") return "data/fonts/RobotoCondensed-Bold.ttf";
    if (language == "th") return "data/fonts/Pridi-Bold.ttf";
    if (language == "ko") return "data/fonts/Jua-Regular.ttf";
    return latin;
}

Frame Art::operator[](std::string_view frame) const {
    const auto sheet = config.libs.textureManager->getTexture(key);
    if (sheet) return sheet->frame(frame);
    // Reached when the whole sheet is missing; the log gets both names, as in "shop/title".
    reportMissing("frame", std::string(key) + "/" + std::string(frame));
    return {};
}

Frame Art::find(std::string_view frame) const {
    const auto sheet = config.libs.textureManager->getTexture(key);
    return sheet ? sheet->find(frame) : Frame{};
}

Point Art::size(std::string_view frame) const {
    const auto found = (*this)[frame];
    return {found.area.width(), found.area.height()};
}

// The result can be dropped because the manager's map keeps the sheet.
void Art::load() const { config.libs.textureManager->getTexture(key); }

void Art::release() const {
    // A screen may close after the manager is gone; then there is nothing to give back.
    if (config.libs.textureManager) config.libs.textureManager->destroyTexture(key);
}

std::string fontFor(std::string_view role) { return config.libs.textureManager->getFontFileName(role); }
