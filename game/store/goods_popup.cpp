/*
 * Sets up a window with a title and a line, lets it spring up, and lays out tiles that a derived
 * class hands to dataUI. The three static makers give tiles for the common goods, with a plus and
 * a grouped amount.
 */
#include "game/store/goods_popup.h"

#include "engine/engine.h"
#include "game/kit/dialog.h"
#include "game/kit/fitted_text.h"
#include "game/kit/ink.h"
#include "game/shell/regional.h"

namespace {
void drawTile(Group& view, const GoodsPopup::Tile& tile, float larger) {
    constexpr float wordsX = 72, room = 230;
    view.image(art::cityUnlock["pc_base2"]);
    view.image(art::cityUnlock[tile.icon], {.x = -122, .scale = 0.88f});
    const auto letters = static_cast<float>(tile.amount.size());
    // Longer amounts start smaller: four letters get 70, five 65 and six 44, before fitted limits
    // the width.
    const float size = letters < 5 ? 70 : letters == 5 ? 70 - letters : 50 - letters;
    fitted(view, tile.amount,
           {.x = wordsX,
            .y = -28,
            .size = size + larger,
            .maxWidth = room,
            .translate = false,
            .outline = ink::line,
            .outlineColor = ink::gold});
    fitted(view, tile.label, {.x = wordsX, .y = 40, .size = 30 + larger, .color = ink::brown, .maxWidth = room});
}
} // namespace

GoodsPopup::Tile GoodsPopup::tokensTile(int64_t amount) { return {"payOutToken", "+" + grouped(amount), "TOKEN"}; }
GoodsPopup::Tile GoodsPopup::cashTile(int64_t amount) { return {"payOutCash", "+" + grouped(amount), "CASH"}; }
GoodsPopup::Tile GoodsPopup::powerUpsTile(int64_t amount) { return {"pc_powerups", "+" + grouped(amount), "POWERUPS"}; }

GoodsPopup::GoodsPopup(const Ref<Group>& host, std::string_view words, std::string_view line)
    : Popup({.panel = art::cityUnlock["unlocklevelupbase"],
             .y = screen().height / 2.2f - screen().height / 2 + 30,
             .veil = veils::deep,
             .popIn = false,
             .parent = host}) {
    title = view->text(words, {.y = -384, .size = 70, .maxWidth = 700, .outline = ink::line, .outlineColor = ink::red});
    view->text(line, {.y = -238, .size = 44, .color = ink::brown, .maxWidth = 1350});
    celebrate(*this);
    // Stands in for the popup's own entrance, which popIn turns off above.
    view->setScale(0.2f);
    move(view, {.scale = 1, .time = 300ms, .ease = Ease::outBack});
}

void GoodsPopup::giveWayToCounters() { move(title, {.alpha = 0, .time = 200ms}); }

void GoodsPopup::dataUI(const std::vector<Tile>& tiles, float middleY) {
    const size_t count = tiles.size(), columns = count > 6 ? 4 : 3;
    const float scale = count <= 2 ? 1.3f : count > 6 ? 0.78f : 1;
    const Point step = Point{450, 176} * scale;
    for (size_t i = 0; i < count; ++i) {
        // The last row may be shorter and is centred by its own length. Seven tiles make a row of
        // four and one of three, the latter at x -351, 0 and 351, as the step is 450 * 0.78.
        const size_t row = i / columns, inRow = std::min(columns, count - row * columns);
        const float x = (static_cast<float>(i % columns) - static_cast<float>(inRow - 1) / 2) * step.x;
        // A single row lies on middleY; two rows lie half a step above and below it, which is 88
        // each way at full scale.
        const float y = count > columns ? (static_cast<float>(row) - 0.5f) * step.y : 0;
        drawTile(*view->group({.x = x, .y = middleY + y, .scale = scale}), tiles[i], count <= 2 ? 10 : 0);
    }
}
