/*
 * Sells power-up packs and shows how many of each kind the player holds. Purchases and free claims
 * both end in grantPowerUps(), which flies icons from the pack to the counters and then refreshes
 * them. Meanwhile countersWait holds the counters still, though the profile may change before the
 * icons land. Each path that sets it must therefore reach grantPowerUps(), also after a refusal.
 * The order of the kinds is shared by the table, the counters, the player's counts and the
 * server's reply.
 */
#include "game/store/power_shop.h"

#include "engine/engine.h"
#include "game/kit/audio_manager.h"
#include "game/kit/fitted_text.h"
#include "game/kit/shine.h"
#include "game/shell/firebase.h"
#include "game/shell/regional.h"
#include "game/shell/translations.h"
#include "game/state/player.h"
#include "game/store/free_claims.h"
#include "game/store/worthwhile.h"
#include "game/top_bar/top_menu.h"
#include "rules/products.h"

namespace {
constexpr float cardsY = -112, buttonY = 178, bottomY = 262;
constexpr std::string_view buttonFrames = "shop_powerup_button_green";
// Shared by the icons' move, the wait in grantPowerUps() and the delay of the success event, so
// that all three end together.
constexpr Millis flight = 1s;

struct Pack {
    const char *product, *frame, *ribbon, *startId, *successId; // the last two as events have always named the pack
};
// The ids don't follow from the position: the second pack is powerpack2 in its event names, starts
// as pack1 and succeeds as pack01.
constexpr Pack packs[]{{"pack11", "power-up_3_pack", nullptr, "pack00", "pack00"},
                       {"pack12", "power-up_4_pack", "POPULAR", "pack1", "pack01"},
                       {"pack13", "power-up_5_pack", nullptr, "pack2", "pack2"},
                       {"pack14", "power-up_20_pack", "MORE VALUE", "pack3", "pack3"}};

constexpr std::string_view rarities[]{"COMMON", "UNCOMMON", "RARE", "EPIC"};
struct Kind {
    std::string_view label, icon;
    // Index into rarities, and at the same time the column in the bottom area.
    size_t rarity;
    float row;
};
// The position is the index into the counts of player and server, so reordering the rows would put
// numbers beside the wrong names. The assertion below checks the number of rows, not their order.
constexpr Kind kinds[]{{"SINGLE DAUB", "Singledaub", 1, 0}, {"TREASURE", "TreasureSquare", 0, 0},
                       {"MONEY", "MoneySquare", 0, 1},      {"DOUBLE DAUB", "Doubledaub", 2, 0},
                       {"DOUBLE XP", "DoubleXP", 1, 1},     {"DOUBLE PAYOUT", "DoubleWinnings", 2, 2},
                       {"INSTANT WIN", "Instantwin", 2, 1}, {"SUPERCHARGER", "Supercharger", 1, 2},
                       {"WILD DAUB", "WildDaub", 3, 0},     {"TRIPLE DAUBS", "3Daub", 3, 1}};
static_assert(std::size(kinds) == rules::powerUpCount);

// A missing list, one that is too short or something that isn't a list counts as 0, so callers
// needn't check the reply first.
int countAt(const Record& counts, size_t kind) { return counts.is_array() && kind < counts.size() ? asWhole(counts[kind]) : 0; }
bool bringsPowerUps(const Goods& goods) { return goods && goods.reply.contains("mainPowerUps"); }
// A grant ends when the icon of the last kind lands; without one, at once.
Millis grantTime(const Goods& goods) {
    // There are ten kinds, so this looks at index 9, Triple Daubs. A reply that brings only Single
    // Daubs gives 0ms, even though its icon still flies.
    return countAt(field(goods.reply, "mainPowerUps"), rules::powerUpCount - 1) > 0 ? flight : 0ms;
}
std::string packName(size_t pack) { return fmt::format("powerpack{}", pack + 1); }

void tellGranted(const ShopItem& item, size_t pack, const Goods& goods) {
    item.named(packs[pack].successId).tellAfter(grantTime(goods), packName(pack) + "_success", true);
}
} // namespace

PowerShop::PowerShop(Popup& shop)
    : ShopTab(shop), special_shop(!config.isSimulator() && config.classes.firebase->getFetchedData("special_shop") == "true") {
    for (size_t pack = 0; pack < std::size(packs); ++pack) createPack(pack);
    createBottomArea();
    if (special_shop) shop.scope.start(startWeekTimer());
    // Looks for a changed profile ten times a second; seen lives in the closure from one call to
    // the next. A change during a purchase is used up here without effect, and grantPowerUps()
    // makes up for it with its own refresh. The counters must exist by now, so this comes after
    // createBottomArea().
    shop.scope.every(100ms, [this, seen = player().getProfileChanges()]() mutable {
        if (std::exchange(seen, player().getProfileChanges()) != player().getProfileChanges()) updateUIData();
    });
}

void PowerShop::createPack(size_t pack) {
    const Pack& look = packs[pack];
    const auto goods = rules::productNamed(look.product).value();
    const auto card = view->group({.x = columnX(pack), .y = cardsY});
    card->image(art::shop[std::string(look.frame) + (special_shop ? "_2" : "")]);
    // While power-ups can't be used yet, the heading is smaller and higher, to leave room for the
    // line below it.
    const bool later = !usesPowerUps();
    card->text(
        fmt::format("{} {}", sumOf(goods.powerUps), translated("Pack")),
        {.y = later ? -199.f : -180, .size = later ? 38.f : 50, .maxWidth = 340, .translate = false, .outline = ink::line});
    if (later) {
        const auto when = card->text("Yours from tomorrow",
                                     {.y = -166, .size = 24, .color = rgb(0xFFF08A), .maxWidth = 330, .outline = ink::line});
        when->scope().every(1s, [when] { when->visible = !usesPowerUps(); }); // the first day may end with the shop open
    }
    if (look.ribbon) {
        card->image(art::shop["popular"], {.y = -242});
        card->text(look.ribbon, {.y = -250, .size = 36, .maxWidth = 270, .outline = ink::line, .outlineColor = ink::red});
    }
    if (const int bellHours = goods.boosts.daubAlert) {
        if (special_shop)
            card->image(art::shop[pack == 2 ? "plusdaubalert" : "plusdaubalert2"], {.x = 122, .y = -72, .scale = 0.85f});
        fitted(*card, std::to_string(bellHours), {.x = 128, .y = 8, .size = 48, .translate = false, .outline = ink::line});
        fitted(*card, "hours", {.x = 128, .y = 50, .size = 34, .color = ink::panel, .maxWidth = 100});
    }
    if (pack == 3) { // Triple Daubs
        card->image(art::shop["3Daub"], {.x = -105, .y = 106, .scale = 0.36f});
        fitted(*card, "+ " + translated("Guaranteed"),
               {.x = -72, .y = 106, .size = 32, .color = ink::panel, .anchor = left, .maxWidth = 230, .translate = false});
    }

    const float buttonX = player().getEventName().empty() ? 0 : -46; // beside the event's badge
    const auto item = ShopItem::priced("powerUp", look.product, "₹ 8500.00");
    buyBtn[pack] = buyButton(*card, {buttonFrames, buttonX, buttonY, item.price, 48}, [=, this] { return buyPack(pack, item); });
    const auto badge = eventBadge(*card, pack, {142, buttonY});
    // Only the first card can carry the free offer, and by now its button and badge exist to be
    // covered.
    if (pack != 0 || !getFreePurchaseId("powerup")) return;
    const auto freeCard = card->group();
    // The claim gets the whole card as what was pressed, and the first pack's item, because a free
    // grant is also told as a success of that pack.
    freeButton(*freeCard, {buttonFrames, 0, buttonY, "Free", 48}, "powerup",
               [=, this] { return claimFree(freeCard, card, item); });
    standInFor(buyBtn[0], *freeCard);
    standInFor(badge, *freeCard); // which brings no potions
}

void PowerShop::createBottomArea() {
    const auto area = view->group({.y = bottomY});
    area->image(art::shop["power_category"]);
    for (size_t i = 0; i < std::size(rarities); ++i)
        fitted(*area, rarities[i], {.x = columnX(i), .y = -86, .size = 34, .maxWidth = 360});
    for (size_t i = 0; i < std::size(kinds); ++i) {
        // Rows are 48 apart: row 0 lies at -29, row 2 at 67.
        const auto row = area->group({.x = columnX(kinds[i].rarity), .y = -29 + 48 * kinds[i].row});
        row->image(art::shop[kinds[i].icon], {.x = -168, .scale = 0.33f});
        fitted(*row, kinds[i].label, {.x = -136, .size = 33, .anchor = left, .maxWidth = 235, .outline = ink::line});
        counters[i] = fitted(
            *row, "0", {.x = 150, .size = 36, .color = rgb(0xFFF08A), .maxWidth = 84, .translate = false, .outline = ink::line});
    }
    updateUIData();
}

void PowerShop::updateUIData() {
    // The old numbers stay until the icons have landed; grantPowerUps() lifts this.
    if (countersWait) return;
    for (size_t i = 0; i < counters.size(); ++i) counters[i]->set(grouped(countAt(player().getPowerUps(), i)));
}

// Its seconds run from 59 to 1.
Task PowerShop::startWeekTimer() {
    const auto strip = view->group({.y = bottomY + 130});
    strip->image(art::shop["shop_offer_strip"]);
    const auto clock =
        fitted(*strip, "", {.y = -3, .size = 34, .translate = false, .outline = ink::line, .outlineColor = ink::red});
    // True when the countdown is more than a minute behind the clock, as after the phone has
    // slept. If it stands at 100 minutes and 90 are left, 100 > 91 ends both inner loops, and the
    // outer one starts again from 90.
    const auto slept = [](int minutes) { return minutes > player().getMinutesToSunday() + 1; };
    for (;;) {
        // The minutes mustn't be negative at the start: the outer loop would then go round without
        // ever reaching the wait.
        for (int minutes = player().getMinutesToSunday(); minutes >= 0 && !slept(minutes); --minutes)
            for (int seconds = 59; seconds > 0 && !slept(minutes); --seconds) {
                // Hours, minutes and seconds: 100 minutes begin as 001:40:59.
                clock->set(fmt::format("{:03}:{:02}:{:02}", minutes / 60, minutes % 60, seconds));
                co_await wait(1s);
            }
    }
}

Task PowerShop::buyPack(size_t pack, ShopItem item) {
    const auto name = packName(pack);
    // The third and fourth pack tell their start when pressed, the first two only once the
    // purchase is granted. A refusal of those two therefore tells just the cancel.
    const bool toldAtOnce = pack >= 2;
    const ShopItem start = item.named(packs[pack].startId);
    if (toldAtOnce) start.tell(name);
    const auto report = [=](const Goods& answer) {
        if (answer && !toldAtOnce) start.tell(name);
        if (bringsPowerUps(answer)) tellGranted(item, pack, answer);
        else item.tell(name + "_cancel");
    };
    // Set before buying, as the profile can change before this coroutine goes on. The answer goes
    // to grantPowerUps() even when refused, or the counters would stay frozen.
    countersWait = true;
    // The flag becomes the number 1 or 0 in the wish.
    co_await grantPowerUps(
        co_await buy({.purchaseId = item.itemId, .purchaseType = name, .shop_offer = special_shop}, buyBtn[pack], report), pack);
}

Task PowerShop::claimFree(Ref<Group> freeCard, Ref<> pressed, ShopItem firstPack) {
    const ShopItem item{"powerUp", "freepowerup"};
    item.tell("free");
    const auto report = [=](const Goods& answer) {
        if (answer) item.tell("free_success");
        if (bringsPowerUps(answer)) tellGranted(firstPack, 0, answer);
        else item.tell("free_cancel");
    };
    countersWait = true;
    const Goods goods = co_await claim("powerup", freeCard, pressed, report);
    if (goods) playSound(sounds::BUTTON_PURCHASE); // nobody else does, as the store does for what is bought
    // A free grant flies from the first pack's card, hence pack 0.
    co_await grantPowerUps(goods, 0);
}

// An icon of each kind gained flies from the pack to its counter.
Task PowerShop::grantPowerUps(Goods goods, size_t pack) {
    if (goods && goods.reply.contains("bArr")) topMenu().celebrateBoost("daub_alert", shop.layer);
    if (bringsPowerUps(goods)) {
        const auto guard = blocker(*view);
        // Runs in the shop's scope, so the blocker goes without this coroutine's help. Without
        // Triple Daubs nothing below waits, and the tab stays blocked for five seconds.
        shop.scope.after(grantTime(goods) > 0ms ? flight : 5s, [guard] { guard->remove(); });
        for (size_t i = 0; i < counters.size(); ++i) {
            if (countAt(field(goods.reply, "mainPowerUps"), i) <= 0) continue;
            const auto icon = view->image(art::shop[kinds[i].icon], {.x = columnX(pack), .y = cardsY});
            // The counter sits in nested groups, so its place is taken on the stage and turned
            // into the view's coordinates, in which the icon moves.
            const Point to = view->fromStage(counters[i]->bounds().middle());
            // Not awaited, so all icons fly at once. The callback holds its own references to icon
            // and counter.
            move(icon, {.x = to.x, .y = to.y, .scale = 0.2f, .alpha = 0.2f, .time = flight}).then([icon, counter = counters[i]] {
                icon->remove();
                bump(counter, 1.4f);
            });
        }
        co_await wait(grantTime(goods));
    }
    // Must come before the refresh, which would otherwise return at once.
    countersWait = false;
    updateUIData();
}
