/*
 * Lets the player pick a language in a popup and switches the game to it. The coroutine builds one
 * row for each entry of codes, and one Choice shared by the rows keeps which of them is ticked.
 * The two buttons only close the popup; once it has left, the language is switched if Select was
 * pressed with a choice other than the one at the start, and the caller hears whether it was.
 */
#include "game/top_bar/language_popup.h"

#include "engine/engine.h"
#include "game/kit/ink.h"
#include "game/kit/new_button.h"
#include "game/kit/popup.h"
#include "game/kit/texture_manager.h"
#include "game/shell/config.h"
#include "game/shell/firebase.h"
#include "game/shell/translations.h"
#include "game/state/player.h"

namespace {
constexpr std::array<std::string_view, 11> codes{"en", "th", "ja", "de", "it", "es_latin", "ru", "es", "ko", "fr", "pt"};
constexpr int perColumn = 6;
constexpr float columnWidth = 610, rowHeight = 104;

void speak(const std::string& language) {
    config.classes.translations->setCurrentLang(language);
    logEvent("button_langChange", {{"dayId", player().getNoOfGameDays()}, {"langName", language}});
    config.libs.textureManager->changeFontPerLang(language);
}

// A tap on a row changes only this choice and its ticks; the game's language stays as it is until
// speak().
struct Choice {
    std::string code;
    std::map<std::string_view, Ref<Image>> ticks;
    void choose(std::string_view language) {
        code = language;
        // Every tick is set anew, so at most one shows; for a language without a row none does.
        for (auto& [other, tick] : ticks) tick->visible = other == language;
    }
};
} // namespace

Async<bool> chooseLanguage(Ref<Group> host) {
    const auto& art = art::maintenancePopup;
    Popup popup({.panel = art["languagepanel"], .y = 14, .veil = 0.6f, .parent = host, .sheets = {art, art::city}});
    auto& view = *popup.view;
    const Point edge{popup.panel->width / 2, popup.panel->height / 2};
    view.image(art::city["tittlebase"], {.y = -edge.y - 26});
    view.text("Change Language",
              {.y = -edge.y - 42, .size = 60, .maxWidth = 540, .outline = ink::line, .outlineColor = ink::red});

    Choice choice;
    for (size_t i = 0; i < codes.size(); ++i) {
        // The columns fill one after the other around the middle: entry 7 is row 1 of column 1, so
        // x is 0.5 * 610 = 305 and y is (1 - 2.5) * 104 = -156.
        const Point at{(static_cast<float>(i / perColumn) - 0.5f) * columnWidth,
                       (static_cast<float>(i % perColumn) - (perColumn - 1) / 2.0f) * rowHeight};
        const auto code = codes[i];
        auto row = pressable(view, art["languagebase"], at, [&choice, code] { choice.choose(code); });
        const auto name = config.classes.translations->getLanguageNames(code);
        row->text(name, {.x = -250,
                         .font = TextureManager::getFontLangFileName(code),
                         .anchor = left,
                         .maxWidth = 400,
                         .translate = false,
                         .outline = ink::line,
                         .outlineColor = ink::violet});
        row->image(art["checkbox"], {.x = 240});
        choice.ticks[code] = row->image(art["selecttick"], {.x = 244, .y = -4});
    }
    const auto before = config.classes.translations->newLang();
    choice.choose(before);

    bool changed = false;
    newButton(view, {.up = art["selectup"],
                     .down = art["selectdown"],
                     .y = edge.y + 66,
                     .onRelease =
                         [&] {
                             // Compared with the start, so ticking another row and coming back
                             // counts as no change. The close button leaves changed false,
                             // whatever is ticked.
                             changed = choice.code != before;
                             popup.close();
                         },
                     .txt = {.text = "Select", .size = 50, .outline = ink::line, .outlineColor = ink::green}});
    newButton(
        view,
        {.up = art::city["Close_up"], .down = art::city["Close_down"], .x = edge.x - 10, .y = -edge.y + 10, .onRelease = [&] {
             popup.close();
         }});
    co_await popup.left();
    if (changed) speak(choice.code);
    co_return changed;
}
