/*
 * Turns a placement into a list of discounted products and draws each as a strip with contents,
 * price and tag. listFor finds the list; tabsOf takes its remote version or puts the built-in one
 * into the same form, so that the drawing knows just one kind of record. itemsOf reads a tab's
 * code and include into pictures with amounts, and draw spreads them over the strip. A press on a
 * price runs buy, after which the popup stays open.
 */
#include "game/offers/custom_popup.h"

#include "game/kit/fitted_text.h"
#include "game/shell/plural.h"
#include "game/shell/regional.h"
#include "game/shell/translations.h"
#include "game/state/player.h"
#include "game/store/in_app_shopping_manager.h"
#include "game/top_bar/top_menu.h"
#include "rules/combos.h"

namespace art {
constexpr Art multipleOffers{"multipleOffers"};
}

namespace {
// ---- which list

struct List {
    const char* name; // in the remote record
    const rules::Combos& builtIn;
    std::array<std::string_view, 3> placements;
};
// The names are keys of the remote record and have to match it letter by letter, rerturnToMM too.
// afterRank has a key of its own there, but shares its built-in products with beforeDSpin.
constexpr List lists[]{
    {"rerturnToMM", rules::rerturnToMM, {"return_to_mainMenu_shop", "return_to_mainMenu", "return_to_mainMenuElse"}},
    {"beforeDSpin", rules::beforeDSpin, {"after_level_up", "before_daily_spin"}},
    {"gameEnd", rules::gameEnd, {"after_weekly_reward", "game_end"}},
    {"cityBuild", rules::cityBuild, {"city_building_nocash", "city_building_nocol", "city_building_noboth"}},
    {"afterRank", rules::beforeDSpin, {"after_rank", "after_daily_tour_reward"}},
};

// Lists with two placements have an empty third one. Without the test for an empty placement, such
// a call would find beforeDSpin.
const List* listFor(std::string_view placement) {
    for (const List& list : lists)
        if (!placement.empty() && std::ranges::find(list.placements, placement) != list.placements.end()) return &list;
    return nullptr;
}

// In the form of the remote record's tabs.
Record asTab(const rules::Combo& combo) {
    const Record hours{{"time", combo.daubAlert + combo.autoDaub}, {"name", "Hrs"}};
    const Record all{{"powerup", combo.powerUps}, {"token", combo.tokens}, {"cash", combo.cash}, {"DA", hours}};
    const bool boost = combo.code == "autoDaub" || combo.code == "daubAlert";
    // A code that is a key of all, such as cash, gets just that value. PT isn't one and gets the
    // whole record, from which itemsOf picks the members by letter. The two boosts aren't keys
    // either, but need just the hours.
    return {
        {"backName", combo.backName},    {"name", combo.code},         {"include", boost ? hours : all.value(combo.code, all)},
        {"oldValue", combo.oldValue},    {"newValue", combo.newValue}, {"perValue", combo.perValue},
        {"purAndroidId", combo.product}, {"purIosId", combo.product}};
}

Record tabsOf(const List& list) {
    const Record& remote = field(player().getCustomAdsData(), list.name);
    // An empty array counts as a list too, and gives a popup without tabs. The simulator keeps to
    // the built-in products.
    if (remote.is_array() && !config.isSimulator()) return remote;
    Record tabs = Record::array();
    for (const auto& combo : list.builtIn) tabs.push_back(asTab(combo));
    return tabs;
}

// ---- what a tab holds

struct Item {
    const char *picture, *label;
    std::string amount;
};

// A thing that a tab can hold. No picture means power-ups, which addPowerUps splits by rarity;
// letter 0 means that it comes in no combination.
struct Content {
    std::string_view code;
    char letter;        // in the codes of combinations
    const char* member; // of their record
    const char *picture, *label;
};
constexpr Content contents[]{
    // from left to right
    {"powerup", 'P', "powerup"},
    {"token", 'T', "token", "tokenbig", "Token"},
    {"cash", 'C', "cash", "cashbig", "Cash"},
    {"autoBingo", 'A', "AB", "autobingo", "Auto Bingo"},
    {"daubAlert", 'D', "DA", "daubalertbig", "Daub Alert"},
    {"autoDaub", 0, "", "autodaubbig", "Auto Daub"},
    {"doubleXp", 0, "", "doublexpbig", "Double XP"},
};

// A code missing here is compared as a whole with those of the contents. CP, for one, finds none
// of them and leaves its strip without pictures, so a new combination needs an entry here.
bool isCombination(std::string_view code) {
    constexpr std::string_view codes[]{"PT",  "PC",  "PD", "PA", "PTD", "PTA", "PCD", "PCA",
                                       "PDA", "PTC", "DA", "DT", "DC",  "AC",  "AT",  "TC"};
    return std::ranges::find(codes, code) != std::end(codes);
}

void addPowerUps(std::vector<Item>& items, const Record& list) {
    std::array<int, 4> counts{};
    // A shorter list leaves zeros at its end, and anything but an array leaves four of them. Zeros
    // get no item: [2, 0, 0, 1] becomes Common x2 and Epic x1.
    for (size_t i = 0; list.is_array() && i < std::min(list.size(), counts.size()); ++i) counts[i] = asWhole(list[i]);
    if (counts[1] > 0 && counts[2] > 0) std::swap(counts[1], counts[2]);
    const Item rarities[]{{"common", "Common"}, {"rare", "Rare"}, {"uncommon", "Uncommon"}, {"epic", "Epic"}};
    for (size_t i = 0; i < counts.size(); ++i)
        if (counts[i] > 0) items.push_back({rarities[i].picture, rarities[i].label, fmt::format("x{}", counts[i])});
}

std::vector<Item> itemsOf(const std::string& code, const Record& include) {
    const bool several = isCombination(code);
    std::vector<Item> items;
    for (const Content& content : contents) {
        // The order comes from contents, not from the letters of the code: DT shows the tokens
        // first and the daub alert after them.
        if (several ? code.find(content.letter) == code.npos : code != content.code) continue;
        // A single content has its value in include itself; a combination has one value under each
        // member.
        const Record& value = several ? field(include, content.member) : include;
        // A value has three forms: a list of power-ups, a plain amount, or an object with a time
        // and the name of its unit.
        if (!content.picture) addPowerUps(items, value);
        else if (!value.is_object()) items.push_back({content.picture, content.label, "x" + grouped(asWhole(value))});
        else
            items.push_back(
                {content.picture, content.label, text(value, "time") + " " + counted(text(value, "name"), whole(value, "time"))});
    }
    return items;
}

// Side by side, from the left of a tab.
void draw(Group& tab, const std::vector<Item>& items, float scale) {
    constexpr float from = -650, room = 860;
    // Items stand at most 280 apart, and closer when the room is short. Three get 280 and stand at
    // -500, -220 and 60; four get 215 and start at -542.5. A single one stands at -220, the middle
    // of the room.
    const float each = std::min(room / static_cast<float>(items.size()), 280.f), reach = 64 * scale + 26;
    float x = from + (room - each * static_cast<float>(items.size() - 1)) / 2;
    for (const Item& item : items) {
        tab.image(art::multipleOffers[item.picture], {.x = x, .y = -4, .scale = scale});
        fitted(tab, item.label, {.x = x, .y = -reach, .size = 32, .maxWidth = each - 12, .outline = ink::line});
        fitted(tab, item.amount,
               {.x = x, .y = reach - 10, .color = offerGold, .maxWidth = each - 12, .translate = false, .outline = ink::line});
        x += each;
    }
}
} // namespace

Task CustomPopup::show(Ref<Group> host, std::string placement) {
    if (placement == "card_selection" || placement == "card_selection_no_token") co_return;
    // Any other unknown place gets the main menu's list, so listFor can't return null below. The
    // log then has the name that was put in, not the one asked for.
    if (!listFor(placement)) placement = "return_to_mainMenuElse";
    logWithDay("custom_popup", {{"screenName", placement}});
    CustomPopup popup(host, tabsOf(*listFor(placement)));
    co_await popup.left();
}

CustomPopup::CustomPopup(Ref<Group> host, const Record& tabs)
    : OfferPopup({.panel = art::multipleOffers["multiofferframe"], .parent = host, .sheets = {art::multipleOffers}}) {
    fillScreen(art::multipleOffers["offerbg"]);
    view->text("Ultra Combo", {.y = -415, .size = 84, .color = offerGold, .maxWidth = 1200, .outline = ink::line});
    const float width = panel->width * 0.87f, height = panel->height * 0.78f;
    const auto scroll =
        scrollView(*view, {.x = -width / 2, .y = 50 - height / 2, .width = width, .height = height, .horizontal = false});
    constexpr float gap = 30;
    // A tab starts where the last one ended, plus the gap. What isn't an object is passed over
    // without leaving a hole.
    float top = 0;
    for (const Record& tab : tabs)
        if (tab.is_object()) top = createCustomPurchaseTab(*scroll->content, tab, top) + gap;
    closeButton(art::multipleOffers, {panel->width / 2 - 30, 30 - panel->height / 2}, [this] { close(); });
}

float CustomPopup::createCustomPurchaseTab(Group& list, const Record& tab, float top) {
    const Art& sheet = art::multipleOffers;
    const auto named = text(tab, "backName"), code = text(tab, "name");
    // A back that the sheet doesn't have is replaced, since the strip takes its size from it.
    const Frame back = sheet[sheet.has(named) ? named : "offerbundle1"];
    // The strip's origin is its middle, so that its left edge lies at 0 and its upper edge at top.
    // If backs were 200 high, the first would be centred at 100 and return 200, and the next would
    // start at 230.
    const auto strip = list.group({.x = back.area.width() / 2, .y = top + back.area.height() / 2});
    strip->image(back);
    if (const auto items = itemsOf(code, field(tab, "include")); !items.empty())
        draw(*strip, items, isCombination(code) ? 0.7f : 1);

    constexpr float priceX = 370;
    fitted(*strip, text(tab, "oldValue", "$5.88"),
           {.x = priceX, .y = -62, .size = 48, .maxWidth = 240, .translate = false, .outline = ink::line});
    strip->image(sheet["multislash"], {.x = priceX, .y = -62});
    const auto product = text(tab, config.isIOS() ? "purIosId" : "purAndroidId");
    // A group around the button, so that buy has something to put its spinner on.
    const auto place = strip->group({.x = priceX, .y = 38});
    const auto button = choice(*place, {.frames = "buy", .sheet = sheet}, [this, place, product] {
        // Without a product for this platform a press does nothing.
        if (!product.empty()) scope.start(buy(place, product));
    });
    price(button, text(tab, "newValue", "$8.99"), 50);

    const auto tag = strip->group({.x = 590, .y = -4, .rotation = 10});
    tag->image(sheet["offertag"]);
    const TextOptions onTag{
        .y = -18, .size = 46, .maxWidth = 104, .translate = false, .outline = ink::line, .outlineColor = ink::red};
    fitted(*tag, text(tab, "perValue", "75%"), onTag);
    // The usual OFF has a translation key of its own; any other text serves as its own key. It
    // starts with the options of the figure above, then moves below it and gets smaller.
    const auto off = fitted(*tag, translated(text(tab, "offTxt", "OFF") == "OFF" ? "OFF_discount" : text(tab, "offTxt")), onTag);
    off->y = 24;
    off->setSize(32);
    return top + back.area.height();
}

Task CustomPopup::buy(Ref<Group> button, std::string product) {
    const Record event{{"purchaseId", product}};
    logWithDay("buyCustomAds", event);
    const Spinner spinner(button);
    const Goods goods = co_await shopping().purchase({.purchaseId = product, .purchaseType = "customPurchase"});
    // A purchase without an answer is logged as neither, since its outcome isn't known.
    if (goods.outcome != Goods::unanswered) logWithDay(goods ? "succes_custmAd" : "unsucces_custmAd", event);
    if (!goods) co_return;
    player().getIsPurchased(); // from now on the payers' numbers hold
    topMenu().updateData();
}
