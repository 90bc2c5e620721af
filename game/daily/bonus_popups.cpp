/*
 * Shows a bonus as a row of tiles with a Collect button, then flies icons to the counters of the
 * top bar and has the gain counted there. Both popups wait for the press and then hand over. The
 * welcome bonus is given its gain, while the login bonus first asks the server for it. The
 * player's state holds how far the login bonus has come, so that a claim without an answer can be
 * settled later.
 */
#include "game/daily/bonus_popups.h"

#include "game/connection/connection.h"
#include "game/kit/audio_manager.h"
#include "game/kit/busy.h"
#include "game/kit/dialog.h"
#include "game/kit/fitted_text.h"
#include "game/kit/new_button.h"
#include "game/state/player.h"
#include "game/top_bar/top_menu.h"

namespace {
struct Tile {
    std::string_view picture, label;
    // With none, the tile is only shown: handOver() sends no icon from it.
    Balance goesTo = Balance::none;
    Frame flying = {};
};

class BonusPopup : public Popup {
public:
    static constexpr float tilesY = 40, buttonY = 390;

    BonusPopup(const Ref<Group>& host, std::string_view title, std::vector<Tile> shown, std::string_view sound)
        : Popup({.veil = 0.85f, .parent = host, .sheets = {art::loginBonus, art::dailyPayout}}), tiles(std::move(shown)) {
        topMenu().coverPowerUps(false); // their number is about to be counted
        celebrate(*this);
        view->image(art::loginBonus["shine"], {.y = tilesY});
        view->image(art::loginBonus["welcomebanner"], {.y = -320});
        fitted(*view, title, {.y = -340, .size = 92, .maxWidth = 800, .outline = ink::line, .outlineColor = ink::red});
        fitted(*view, "Collect your Huge Bonus", {.y = -186, .size = 54, .maxWidth = 1100, .outline = ink::line});
        for (size_t i = 0; i < tiles.size(); ++i) {
            const auto tile = view->group({.x = tileX(i), .y = tilesY, .scale = 0});
            const auto picture = tile->image(art::loginBonus[tiles[i].picture]);
            fitted(*tile, tiles[i].label,
                   {.y = picture->height / 2 + 38, .size = 48, .maxWidth = picture->width - 20, .outline = ink::line});
            // The tiles pop up one after another: four of them start at 100, 200, 300 and 400 ms,
            // and the last is done at 700 ms.
            move(tile, {.scale = 1, .time = 300ms, .delay = 100ms * (static_cast<int>(i) + 1), .ease = Ease::outBack});
        }
        view->image(Art("dialogs")["wexley_wave"], {.x = -760, .y = 510, .anchor = bottom});
        // The button disables itself before it sets pressed, so one popup can't be collected
        // twice.
        button = newButton(*view, {.up = art::loginBonus["collectup"],
                                   .down = art::loginBonus["collectdown"],
                                   .y = buttonY,
                                   .onRelease = [this] { button->setEnabled(false), pressed.set(); },
                                   .txt = {.text = "Collect", .size = 64, .outlineColor = ink::green},
                                   .sound = sound});
    }
    // The popup is a local of its coroutine, so the cover is set back however that ends.
    ~BonusPopup() override { topMenu().coverPowerUps(true); }

    Task handOver(Gain gain) {
        move(button, {.alpha = 0, .time = 200ms});
        for (size_t i = 0; i < tiles.size(); ++i) {
            if (tiles[i].goesTo == Balance::none) continue;
            // The counter's place is in stage coordinates, while the icon moves within the view.
            const Point to = view->fromStage(topMenu().counter(tiles[i].goesTo).place());
            const auto icon = view->image(tiles[i].flying, {.x = tileX(i), .y = tilesY});
            move(icon, {.x = to.x - 80, .y = to.y, .scale = 0.5f, .alpha = 0.4f, .time = 800ms, .ease = Ease::in}).then([icon] {
                icon->remove();
            });
        }
        // Just longer than the flight of 800 ms, so the icons have landed before the counting
        // starts.
        co_await wait(810ms);
        co_await topMenu().rewardCollection(gain, {.parent = layer});
    }

    Later<> pressed;

private:
    float tileX(size_t i) const {
        // Centres the row on 0: three tiles stand at -380, 0 and 380, four at -450, -150, 150 and
        // 450. The cast comes before the halving, or four tiles would lose their half step.
        return (static_cast<float>(i) - static_cast<float>(tiles.size() - 1) / 2) * (tiles.size() > 3 ? 300 : 380);
    }
    std::vector<Tile> tiles;
    Ref<NewButton> button;
};
} // namespace

// host and start are taken by value because the coroutine outlives the call that starts it.
Task welcomeBonusPopup(Ref<Group> host, Gain start) {
    BonusPopup popup(host, "Welcome Bonus",
                     {{"tokenbonus", "Tokens", Balance::tokens, art::dailyPayout["payOutToken"]},
                      {"boxpowerups", "Powerups", Balance::powerUps, art::dailyPayout["payOutPowerUp"]},
                      {"24hourpowerups", "+24 Hours"}},
                     "");
    co_await popup.pressed;
    co_await popup.handOver(start);
}

namespace {
// Stands between "active" and "inactive", from the press until the server's answer is known.
constexpr const char* claimed = "claimed"; // and nobody knows yet whether it was paid

constexpr const char* route = "connector.entryHandler.loginBonusReward";
const Record whoever{{"username", "asd"}};
void paid(const Record&) { player().activeLBReward("inactive"); }
} // namespace

// A claim that isn't settled doesn't count as due, so the bonus isn't offered again meanwhile.
bool isLoginBonusDue() { return player().isActiveLBReward() == "active"; }

Task loginBonusPopup(Ref<Group> host) {
    if (!isLoginBonusDue()) co_return;
    BonusPopup popup(host, "Login Bonus",
                     {{"tokenbonus2", "Tokens", Balance::tokens, art::game_items["token"]},
                      {"singledaube", "Single Daub", Balance::powerUps, art::game_items["singledaub"]},
                      {"doubledaub", "Double Daub", Balance::powerUps, art::game_items["doubledaub"]},
                      {"instantwin", "Instant Win", Balance::powerUps, art::game_items["Instantwin"]}},
                     sounds::BUTTON_SUB);
    co_await popup.pressed;
    Goods goods;
    {
        // Lives in a block of its own, so that it ends before the icons fly; goods is declared
        // outside to outlast it.
        const Busy busy(*popup.view, {0, BonusPopup::buttonY});
        // Set before waiting: if no answer comes, the state stays claimed and settleLoginBonus()
        // takes it up. A refusal makes the bonus due again.
        player().activeLBReward(claimed);
        goods = co_await connection().requestGoods(route, whoever, paid);
        if (goods.outcome == Goods::refused) player().activeLBReward("active");
    }
    if (goods.gain) co_await popup.handOver(goods.gain);
}

void settleLoginBonus(const Record& due) {
    // While a claim is open, the server's word on what is due is left aside and the claim settled
    // instead. Otherwise true makes the bonus active and false inactive; anything but a boolean
    // changes nothing.
    if (player().isActiveLBReward() != claimed && due.is_boolean()) player().activeLBReward(due == true ? "active" : "inactive");
    if (player().isActiveLBReward() == claimed) connection().settleGoods(route, whoever, paid);
}
