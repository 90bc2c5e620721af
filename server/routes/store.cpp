// What purchases add to an account. A receipt counts once; asked again, the answer is the same with today's balances.
#include "game/state/tables/combos.h"
#include "game/state/tables/events.h"
#include "game/state/tables/gifts.h"
#include "game/state/tables/power_ups.h"
#include "server/events.h"
#include "server/game_server.h"
#include "server/wheels.h"

#include <algorithm>
#include <array>
#include <map>

namespace server {
namespace {

using Kinds = std::array<int, 10>;

struct Goods {
    int tokens = 0, cash = 0;
    Kinds powerUps{};
    std::map<std::string, int> boostHours = {};
    int potions = 0; // while an event runs: one for each pumpkin on the pack's badge
};

// So many of all kinds that help in a round, always some of the strongest.
Kinds mixed(int count) {
    Kinds kinds{};
    constexpr std::array order{10, 1, 4, 7, 8, 9, 2, 3, 5, 6};
    for (int i = 0; i < count; ++i) ++kinds[static_cast<size_t>(order[static_cast<size_t>(i) % order.size()] - 1)];
    return kinds;
}
Kinds only(int kind, int count) {
    Kinds kinds{};
    kinds[static_cast<size_t>(kind - 1)] = count;
    return kinds;
}

// The kinds of a rarity take turns.
Kinds byRarity(const std::array<int, 4>& counts) {
    static const std::vector<size_t> rarities[]{{2, 3}, {1, 5, 8}, {4, 6, 7}, {9, 10}};
    Kinds kinds{};
    for (size_t rarity = 0; rarity < counts.size(); ++rarity)
        for (int i = 0; i < counts[rarity]; ++i) ++kinds[rarities[rarity][static_cast<size_t>(i) % rarities[rarity].size()] - 1];
    return kinds;
}

std::map<std::string, Goods> withCombos(std::map<std::string, Goods> all) {
    for (const auto& list : tables::combos)
        for (const auto& combo : list) {
            Goods& goods = all[std::string(combo.product)] = {combo.tokens, combo.cash, byRarity(combo.powerUps)};
            if (combo.daubAlert) goods.boostHours["daub_alert"] = combo.daubAlert;
            if (combo.autoDaub) goods.boostHours["auto_daub"] = combo.autoDaub;
        }
    return all;
}

const std::map<std::string, Goods>& products() {
    static const auto all = withCombos({
        {"tokens1", {.tokens = 10, .potions = 1}},
        {"tokens5", {.tokens = 55, .potions = 2}},
        {"tokens6", {.tokens = 130, .potions = 3}},
        {"tokens7", {.tokens = 750, .potions = 4}},
        {"cash5", {.cash = 1000, .potions = 1}},
        {"cash6", {.cash = 5500, .potions = 2}},
        {"cash7", {.cash = 13000, .potions = 3}},
        {"cash8", {.cash = 75000, .potions = 4}},
        {"pack11", {.powerUps = mixed(5), .potions = 1}},
        {"pack12", {.powerUps = mixed(13), .potions = 2}},
        {"pack13", {.powerUps = mixed(60), .boostHours = {{"daub_alert", 12}}, .potions = 3}},
        {"pack14", {.powerUps = mixed(120), .boostHours = {{"daub_alert", 24}}, .potions = 4}},
        {"boost_daub_alert1", {.boostHours = {{"daub_alert", 1}}}},
        {"boost_double_xp1", {.boostHours = {{"double_xp", 1}}}},
        {"boost_auto_bingo1", {.boostHours = {{"auto_bingo", 1}}}},
        {"boost_auto_daub1", {.boostHours = {{"auto_daub", 1}}}},
        {"remove_ads", {.tokens = 2200}},
        {"remove_ads_2021", {.tokens = 2200}},
        {"k_misc_1", {.powerUps = {3, 0, 0, 3, 0, 3, 3, 0, 0, 3}}},
        {"k_misc_2", {.powerUps = {30, 0, 0, 20, 0, 10, 10, 10, 10, 10}}},
        {"k_misc_3", {.powerUps = only(9, 10)}},
        {"k_misc_4", {.powerUps = only(6, 10)}},
        {"k_misc_5", {.tokens = 100}},
        {"k_misc_6", {.powerUps = only(10, 5)}},
        {"k_misc_7", {.powerUps = only(7, 10)}},
        {"k_misc_8", {.powerUps = only(4, 10)}},
        {"k_misc_9", {.powerUps = only(8, 10)}},
        {"k_powerup_1", {.powerUps = mixed(5)}},
        {"k_powerup_2", {.powerUps = mixed(15)}},
        {"k_powerup_3", {.powerUps = mixed(40)}},
        {"k_powerup_z1", {.powerUps = mixed(10)}},
        {"k_powerup_z2", {.powerUps = mixed(20)}},
        {"k_powerup_z3", {.powerUps = mixed(50)}},
        {"k_powerup_z4", {.powerUps = mixed(100)}},
        {"k_boost_1", {.boostHours = {{"daub_alert", 1}}}},
        {"k_boost_2", {.boostHours = {{"double_xp", 1}}}},
        {"k_boost_3", {.boostHours = {{"auto_bingo", 1}}}},
        {"k_boost_4", {.boostHours = {{"auto_daub", 1}}}},
        {"k_boost_5", {.boostHours = {{"daub_alert", 3}, {"auto_bingo", 3}}}},
        {"k_boost_6", {.boostHours = {{"daub_alert", 3}, {"double_xp", 3}, {"auto_bingo", 3}, {"auto_daub", 3}}}},
        {"k_boost_z1", {.boostHours = {{"daub_alert", 3}}}},
        {"k_boost_z2", {.boostHours = {{"double_xp", 3}}}},
        {"k_boost_z3", {.boostHours = {{"auto_bingo", 3}}}},
        {"k_boost_z4", {.boostHours = {{"auto_daub", 3}}}},
        {"k_boost_z5", {.boostHours = {{"daub_alert", 9}, {"auto_bingo", 9}}}},
        {"k_boost_z6", {.boostHours = {{"daub_alert", 9}, {"double_xp", 9}, {"auto_bingo", 9}, {"auto_daub", 9}}}},
        {"k_cash_1", {.cash = 2000}},
        {"k_cash_2", {.cash = 8000}},
        {"k_cash_3", {.cash = 20000}},
        {"k_cash_z1", {.cash = 5000}},
        {"k_cash_z2", {.cash = 15000}},
        {"k_cash_z3", {.cash = 50000}},
        {"k_bundle_1", {.tokens = 20, .cash = 2000, .powerUps = mixed(5)}},
        {"k_bundle_2", {.tokens = 60, .cash = 6000, .powerUps = mixed(15)}},
        {"k_bundle_z1", {.tokens = 50, .cash = 5000, .powerUps = mixed(10)}},
        {"k_bundle_z2", {.tokens = 100, .cash = 10000, .powerUps = mixed(25)}},
        {"k_bundle_z3", {.tokens = 200, .cash = 20000, .powerUps = mixed(50)}},
    });
    return all;
}

void addBoost(Account& account, const std::string& boost, int hours, const Calendar& now) {
    auto& ends = account.extra()[boost];
    const auto from = std::max<int64_t>(static_cast<int64_t>(asNumber(ends)), now.ms());
    ends = from + hours * int64_t{3'600'000};
}

// The present totals of everything that the goods belong to: only what a product adds gets its field.
Record totals(Account& account, const Goods& goods) {
    Record reply{{"success", true}};
    if (goods.tokens) reply["credits"] = account.tokens();
    if (goods.cash) reply["cash"] = account.cash();
    if (goods.powerUps != Kinds{}) {
        reply["mainPowerUps"] = goods.powerUps;
        reply["powerUps"] = account.profile()["power_ups"];
    }
    for (const auto& [boost, hours] : goods.boostHours)
        reply["bArr"][boost] = {{"timer", account.extra()[boost]}, {"maxTime", hours * int64_t{3'600'000}}};
    return reply;
}

Record grant(Account& account, const Goods& goods, const Calendar& now) {
    account.addTokens(goods.tokens);
    account.addCash(goods.cash);
    for (size_t kind = 0; kind < goods.powerUps.size(); ++kind)
        account.addPowerUps(static_cast<int>(kind) + 1, goods.powerUps[kind]);
    for (const auto& [boost, hours] : goods.boostHours) addBoost(account, boost, hours, now);
    return totals(account, goods);
}

// How many of each colour they turn out to be.
Record addPotions(Account& account, int count, Random& random) {
    std::array<int, tables::potions.size()> added{};
    while (count-- > 0) {
        const auto colour = static_cast<size_t>(random.whole(0, added.size() - 1));
        Record& held = account.extended()["event_req"][colour];
        held = asWhole(held) + 1;
        ++added[colour];
    }
    return added;
}

Record withPotions(Record reply, Account& account, const Record& added) {
    if (added.is_array()) reply.update({{"potionsArr", account.extended()["event_req"]}, {"tmpPotionsArr", added}});
    return reply;
}

constexpr std::string_view vipProduct = "vip_premium";

void subscribe(Account& account, const Calendar& now) {
    if (!account.isVip(now)) account.own().erase("vipCardsOn"); // a new membership begins with its free cards
    const auto from = std::max(static_cast<int64_t>(number(account.own(), "vipUntil")), now.ms());
    account.own()["vipUntil"] = from + 30 * Calendar::msADay;
    account.own()["vipPowers"] = Kinds{1, 0, 0, 1, 0, 0, 1, 0, 0, 0};
}

// Products that open something instead of adding goods.
bool openSpecial(Account& account, const std::string& product, Record& reply) {
    auto& specials = account.data["specials"];
    if (product == "unlock_8_cards") specials["newCard"] = true;
    else if (product == "card8_1" || product == "card8_2" || product == "card8_3") specials["card"] = product.back() - '0';
    else if (product == "daily_spin1") account.own()["goldenSpins"] = whole(account.own(), "goldenSpins") + 1;
    else if (product == "daily_tournament") {
        auto& sets = account.tournament()["gameMode"];
        sets.push_back(static_cast<int>(sets.size()) + 1);
        reply["gameMode"] = sets;
    } else return false;
    return true;
}

// Who has opened the purchase, whoever is connected by now. When that progress has moved to another account since, it follows.
std::shared_ptr<Account> buyerOf(Request& request) {
    auto& accounts = request.server.accounts;
    auto buyer = accounts.find(text(field(request.body, "receipt"), "buyer"));
    if (!buyer) return request.session.account;
    const bool abandoned = text(buyer->data, "hash").empty();
    const auto heir = abandoned ? accounts.find(text(buyer->own(), "movedTo")) : nullptr;
    return heir ? heir : buyer;
}

// The same answer again, with today's balances.
Record repeated(Account& account, const Receipt& receipt, const std::string& product, const Calendar& now) {
    if (product == "daily_tournament") return {{"success", true}, {"gameMode", account.tournament()["gameMode"]}};
    if (product == vipProduct) return {{"success", account.isVip(now)}}; // it may have run out
    const Record beside = receipt.uid == account.uid() ? receipt.beside : Record::object();
    if (const auto known = products().find(product); known != products().end())
        return withPotions(totals(account, known->second), account, field(beside, "tmpPotionsArr"));
    if (!beside.contains("rewards")) return {{"success", true}};
    return {{"success", true}, {"update", true}, {"rewards", beside["rewards"]}, {"profile", account.profile()}};
}

Record verify(Request& request, Account& account) {
    const auto proof = text(field(request.body, "receipt"), "receipt");
    const auto content = request.server.testMode ? readRecord(proof) : std::nullopt; // a real store would be asked here
    if (!content || text(*content, "orderId").empty()) return {{"success", false}};
    const auto product = text(*content, "productId"), order = text(*content, "orderId");
    if (const auto receipt = request.server.accounts.receipt(order))
        return repeated(account, *receipt, product, request.server.now());

    Record reply{{"success", true}};
    if (const auto known = products().find(product); known != products().end()) {
        reply = grant(account, known->second, request.server.now());
        if (const int potions = known->second.potions; potions > 0 && takesPartInEvent(request.server, account))
            reply = withPotions(reply, account, addPotions(account, potions, request.server.random));
        if (product.starts_with("k_") || product.starts_with("a_")) // every offer bought leaves a free Daub Alert
            account.own()["freeAlerts"] = whole(account.own(), "freeAlerts") + 1;
    } else if (product == vipProduct) {
        subscribe(account, request.server.now());
    } else if (product == "premium_spin") {
        reply.update(spinPowerUpWheel(request.server, account));
    } else if (!openSpecial(account, product, reply)) {
        return {{"success", false}};
    }
    account.profile()["isPurchased"] = true;
    account.own()["bought"][product] = whole(account.own()["bought"], product) + 1;
    if (reply.contains("profile")) reply["profile"] = account.profile();
    Receipt receipt{account.uid()};
    for (const char* key : {"rewards", "tmpPotionsArr"})
        if (reply.contains(key)) receipt.beside[key] = reply[key];
    request.server.accounts.keepReceipt(order, receipt);
    if (&account != &request.account())
        request.onceSaved = [&server = request.server, uid = account.uid()] { server.tellNews(uid); };
    return reply;
}

Record verifyPurchase(Request& request) {
    const auto buyer = buyerOf(request);
    Record reply = verify(request, *buyer);
    if (buyer == request.session.account || !flag(reply, "success")) return reply;
    auto& account = request.account();
    if (flag(buyer->data, "isGuest") && text(buyer->own(), "goesOnAs") == account.uid()) account.takeLastingPurchasesOf(*buyer);
    return {{"success", true}};
}

// What an offer has left in the shop: each kind once a day.
Record freePurchase(Request& request) {
    auto& account = request.account();
    const auto now = request.server.now();
    const auto kind = text(request.body, "purchaseName");
    const bool boost = std::count(tables::boosts.begin(), tables::boosts.end(), kind) > 0;
    Goods goods;
    if (boost) goods.boostHours[kind] = tables::freeBoostHours;
    else if (kind == "token") goods.tokens = tables::freeTokens;
    else if (kind == "cash") goods.cash = tables::freeCash;
    else if (kind == "powerup") goods.powerUps = mixed(tables::freePowerUps);
    else return {{"success", false}};

    auto& own = account.own();
    if (kind == "daub_alert" && whole(own, "freeAlerts") > 0) own["freeAlerts"] = whole(own, "freeAlerts") - 1;
    else if (whole(field(own, "freeOn"), kind) != now.day()) own["freeOn"][kind] = now.day();
    else return {{"success", false}};

    Record reply = grant(account, goods, now);
    if (boost) return {{"success", true}, {"timer", account.extra()[kind]}};
    if (kind == "cash") reply["credits"] = account.tokens();
    return reply;
}

Record getManualReward(Request& request) {
    auto& account = request.account();
    Record& gift = account.extended()["manual_reward"];
    const Goods goods{.tokens = whole(gift, "t"), .cash = whole(gift, "c"), .powerUps = mixed(whole(gift, "p"))};
    if (goods.tokens <= 0 && goods.cash <= 0 && goods.powerUps == Kinds{}) return Record::object();
    gift = {{"t", 0}, {"c", 0}, {"p", 0}};
    grant(account, goods, request.server.now());
    return {{"credits", account.tokens()}, {"cash", account.cash()}, {"powerUps", account.profile()["power_ups"]}};
}

Record premiumRewardPowerUp(Request& request) {
    auto& account = request.account();
    if (!account.isVip(request.server.now())) return Record::object();
    return {{"mainPowerUps", field(account.own(), "vipPowers")}};
}

Record updateConverterValues(Request& request) {
    auto& account = request.account();
    const int tokens = whole(request.body, "creditsValue");
    if (tokens < 1 || tokens > account.tokens()) return {{"update", false}};
    account.addTokens(-tokens);
    account.addCash(int64_t{tokens} * tables::cashPerToken);
    return {{"update", true}, {"profile", {{"cash", account.cash()}, {"token", account.tokens()}}}};
}

} // namespace

void addStoreRoutes(GameServer& server) {
    server.add("verifyPurchase", verifyPurchase);
    server.add("freePurchase", freePurchase, {{"success", false}});
    server.add("getManualReward", getManualReward, Record::object());
    server.add("premiumRewardPowerUp", premiumRewardPowerUp, Record::object());
    server.add("updateConverterValues", updateConverterValues);
}

} // namespace server
