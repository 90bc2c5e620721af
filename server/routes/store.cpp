// What purchases add to an account. A receipt counts once; asked again, the answer is the same with today's balances.
#include "rules/events.h"
#include "rules/gifts.h"
#include "rules/products.h"
#include "server/events.h"
#include "server/game_server.h"
#include "server/purchases.h"
#include "server/wheels.h"

#include <algorithm>
#include <array>
#include <map>

namespace server {
namespace {

using Kinds = rules::PowerUpCounts;

struct Goods {
    int tokens = 0, cash = 0;
    Kinds powerUps{};
    std::map<std::string, int> boostHours = {};
    int potions = 0;
};

// Built on the first call and kept for the life of the program. Combos pass through asProduct, so
// verify and repeated look up both sorts in the same way.
const std::map<std::string, Goods>& products() {
    static const auto all = [] {
        std::map<std::string, Goods> all;
        const auto add = [&all](const rules::Product& product) {
            Goods& goods = all[std::string(product.id)] = {
                .tokens = product.tokens, .cash = product.cash, .powerUps = product.powerUps, .potions = product.potions};
            // inOrder() gives the hours in the order of rules::boosts, so one index serves both. A
            // boost with no hours gets no entry, because totals writes a timer for each entry it
            // finds.
            for (size_t boost = 0; boost < rules::boosts.size(); ++boost)
                if (const int hours = product.boosts.inOrder()[boost])
                    goods.boostHours[std::string(rules::boosts[boost])] = hours;
        };
        for (const auto& product : rules::products) add(product);
        for (const auto& list : rules::combos)
            for (const auto& combo : list) add(rules::asProduct(combo));
        return all;
    }();
    return all;
}

// New hours are added to whatever is still running. A boost with two hours left and three bought
// ends five hours from now; one that ended yesterday ends three hours from now.
void addBoost(Account& account, const std::string& boost, int hours, const Calendar& now) {
    auto& ends = account.extra()[boost];
    const auto from = std::max<int64_t>(static_cast<int64_t>(asNumber(ends)), now.ms());
    // The factor is 64 bits wide because an int of milliseconds would overflow from 597 hours on.
    ends = from + hours * int64_t{3'600'000};
}

// The present totals of everything that the goods belong to: only what a product adds gets its field.
Record totals(Account& account, const Goods& goods) {
    Record reply{{"success", true}};
    if (goods.tokens) reply["credits"] = account.tokens();
    if (goods.cash) reply["cash"] = account.cash();
    if (goods.powerUps != Kinds{}) {
        // What the product holds, beside what the account now has of every kind.
        reply["mainPowerUps"] = goods.powerUps;
        reply["powerUps"] = account.profile()["power_ups"];
    }
    // The timer is the moment when the boost ends, while maxTime is only the length of this
    // product's share, so the time left can be longer than maxTime.
    for (const auto& [boost, hours] : goods.boostHours)
        reply["bArr"][boost] = {{"timer", account.extra()[boost]}, {"maxTime", hours * int64_t{3'600'000}}};
    return reply;
}

// Changes the balances first and reads them afterwards, so the reply already contains the
// addition. To answer without adding anything, repeated calls totals alone.
Record grant(Account& account, const Goods& goods, const Calendar& now) {
    account.addTokens(goods.tokens);
    account.addCash(goods.cash);
    // The array counts from 0 but addPowerUps takes kinds from 1: index 0 goes to kind 1.
    for (size_t kind = 0; kind < goods.powerUps.size(); ++kind)
        account.addPowerUps(static_cast<int>(kind) + 1, goods.powerUps[kind]);
    for (const auto& [boost, hours] : goods.boostHours) addBoost(account, boost, hours, now);
    return totals(account, goods);
}

// How many of each colour they turn out to be.
Record addPotions(Account& account, int count, Random& random) {
    std::array<int, rules::potions.size()> added{};
    // A count of zero or less adds nothing and returns an array of zeros.
    while (count-- > 0) {
        const auto colour = static_cast<size_t>(random.whole(0, added.size() - 1));
        // A reference into the account, so the new number is stored there and not in a copy.
        Record& held = account.extended()["event_req"][colour];
        held = asWhole(held) + 1;
        ++added[colour];
    }
    return added;
}

// A game that stays open shows them on its packs until the day after the event's end; they wait for the next season.
bool seesPotionsOnPacks(const GameServer& server, Account& account) {
    // With eventSeen on day 100 this still holds on day 101 and no longer on day 102, unless he
    // takes part by then.
    return takesPartInEvent(server, account) || whole(account.own(), "eventSeen") >= server.now().day() - 1;
}

// Anything but an array in added means that this purchase brought no potions, and the reply stays
// as it was. Otherwise the first field has the account's present numbers and the second those of
// this purchase alone.
Record withPotions(Record reply, Account& account, const Record& added) {
    if (added.is_array()) reply.update({{"potionsArr", account.extended()["event_req"]}, {"tmpPotionsArr", added}});
    return reply;
}

constexpr std::string_view vipProduct = "vip_premium";

// Renewing early loses nothing: with five days left, the membership then runs for 35. After it has
// run out, the 30 days count from now.
void subscribe(Account& account, const Calendar& now) {
    // Has to be asked before vipUntil moves, since it is the state before the purchase that
    // counts.
    if (!account.isVip(now)) account.own().erase("vipCardsOn"); // a new membership begins with its free cards
    const auto from = std::max(static_cast<int64_t>(number(account.own(), "vipUntil")), now.ms());
    account.own()["vipUntil"] = from + 30 * Calendar::msADay;
    // One each of kinds 1, 4 and 7. Each purchase writes them afresh, and premiumRewardPowerUp
    // hands them out.
    account.own()["vipPowers"] = Kinds{1, 0, 0, 1, 0, 0, 1, 0, 0, 0};
}

// Products that open something instead of adding goods.
bool openSpecial(Account& account, const std::string& product, Record& reply) {
    // False means that the product is unknown here too, and verify then refuses it. The number of
    // a card comes from the last character of its id: "card8_2" stores 2.
    auto& specials = account.data["specials"];
    if (product == "unlock_8_cards") specials["newCard"] = true;
    else if (product == "card8_1" || product == "card8_2" || product == "card8_3") specials["card"] = product.back() - '0';
    else if (product == "daily_spin1") account.own()["goldenSpins"] = whole(account.own(), "goldenSpins") + 1;
    else if (product == "daily_tournament") {
        // Sets are numbered from 1 without gaps: when there are three, the next one is 4. The
        // reply carries the whole list, as it does in repeated.
        auto& sets = account.tournament()["gameMode"];
        sets.push_back(static_cast<int>(sets.size()) + 1);
        reply["gameMode"] = sets;
    } else return false;
    return true;
}

struct Buyer {
    std::shared_ptr<Account> account;
    bool hasMoved = false; // since he went to the till: the purchase follows him
};

// Who has opened the purchase, whoever is connected by now. His progress may have moved to another account since, or as a guest
// he has signed in to one.
Buyer buyerOf(Request& request) {
    auto& accounts = request.server.accounts;
    const auto buyer = accounts.find(text(field(request.body, "receipt"), "buyer"));
    // Without a known buyer the purchase goes to the account of this session.
    if (!buyer) return {request.session.account};
    // An empty hash marks an account whose progress has left it, so movedTo says where it went.
    // One that still has its hash is followed through goesOnAs instead. Only one step is taken,
    // and if it leads nowhere the buyer himself stays.
    const bool moved = text(buyer->data, "hash").empty();
    const auto heir = accounts.find(text(buyer->own(), moved ? "movedTo" : "goesOnAs"));
    return heir ? Buyer{heir, true} : Buyer{buyer};
}

// The same answer again, with today's balances.
Record repeated(Account& account, const Receipt& receipt, const std::string& product, const Calendar& now) {
    if (product == "daily_tournament") return {{"success", true}, {"gameMode", account.tournament()["gameMode"]}};
    if (product == vipProduct) return {{"success", account.isVip(now)}}; // it may have run out
    // What was kept beside the receipt belongs to the account that was paid. Another one that asks
    // gets the balances but neither rewards nor potions of that purchase.
    const Record beside = receipt.uid == account.uid() ? receipt.beside : Record::object();
    // totals only reads, so asking again adds nothing.
    if (const auto known = products().find(product); known != products().end())
        return withPotions(totals(account, known->second), account, field(beside, "tmpPotionsArr"));
    // Rewards are kept only when the first reply had some, as a spin of the wheel may. Everything
    // else gets a plain success.
    if (!beside.contains("rewards")) return {{"success", true}};
    return {{"success", true}, {"update", true}, {"rewards", beside["rewards"]}, {"profile", account.profile()}};
}

// The order of steps matters: all checks come first, then the goods, then the receipt. A refusal
// returns before any goods are added and keeps no receipt, so the same order can be sent again
// later.
Record verify(Request& request, const Buyer& buyer) {
    Account& account = *buyer.account;
    // A receipt that can't be read becomes an empty record, and its empty order id is refused
    // below.
    const auto content = readRecord(text(field(request.body, "receipt"), "receipt")).value_or(Record());
    const auto product = text(content, "productId"), order = text(content, "orderId");
    // Sets the request's note for each way out of this method, with the ids cut to 64 characters.
    // The sender is named only when he isn't the one who gets the goods.
    const auto note = [&](std::string_view verdict) {
        constexpr size_t longest = 64;          // who makes up receipts doesn't fill the disk
        const auto& sender = request.account(); // anybody can name a buyer
        request.note =
            fmt::format("Purchase: {} bought {}, order {}: {}{}", account.uid(), product.substr(0, longest),
                        order.substr(0, longest), verdict, &account == &sender ? "" : fmt::format(" (sent by {})", sender.uid()));
    };
    if (!request.server.testMode) { // a real store would be asked here
        note("refused, since test mode is off");
        return {{"success", false}, {"notAccepted", true}};
    }
    if (order.empty()) {
        note("refused, since this is no receipt");
        return {{"success", false}};
    }
    // Together with keepReceipt below this makes an order count once, so it has to stand before
    // the first addition. The answer is still a success if the product was paid.
    if (const auto receipt = request.server.accounts.receipt(order)) {
        note("paid already, to " + (receipt->uid.empty() ? "a deleted account" : receipt->uid));
        return repeated(account, *receipt, product, request.server.now());
    }

    Record reply{{"success", true}};
    // Taken before anything is added: the calls below need the old holdings to tell what the
    // purchase has changed.
    const auto before = purchases::heldBy(account, request.server.now());
    if (const auto known = products().find(product); known != products().end()) {
        // Replaces the plain success with the totals of what was added.
        reply = grant(account, known->second, request.server.now());
        if (const int potions = known->second.potions; potions > 0 && seesPotionsOnPacks(request.server, account))
            reply = withPotions(reply, account, addPotions(account, potions, request.server.random));
        if (product.starts_with("k_") || product.starts_with("a_")) // every offer bought leaves a free Daub Alert
            account.own()["freeAlerts"] = whole(account.own(), "freeAlerts") + 1;
    } else if (product == vipProduct) {
        subscribe(account, request.server.now());
    } else if (product == "premium_spin") {
        // The wheel's own fields join the reply; the rewards among them go into the receipt
        // further down.
        reply.update(spinPowerUpWheel(request.server, account));
    } else if (!openSpecial(account, product, reply)) {
        note("refused, since there is no such product");
        return {{"success", false}};
    }
    note("paid");
    purchases::note(account, before, request.server.now());
    // Pays spins until none is left. This comes before announce, so that what they bring is part
    // of the difference from the holdings before.
    if (buyer.hasMoved) {
        while (payGoldenSpin(request.server, account)) continue; // he sees no wheel for it any more
        purchases::announce(account, before, request.server.now(), product);
    }
    account.profile()["isPurchased"] = true;
    account.own()["bought"][product] = whole(account.own()["bought"], product) + 1;
    // A profile already in the reply was taken before isPurchased was set, so it is fetched again.
    if (reply.contains("profile")) reply["profile"] = account.profile();
    // Balances can be read anew at any time, but what chance has decided can't. So the rewards and
    // the potions' colours are kept for repeated to show once more.
    Receipt receipt{account.uid()};
    for (const char* key : {"rewards", "tmpPotionsArr"})
        if (reply.contains(key)) receipt.beside[key] = reply[key];
    request.server.accounts.keepReceipt(order, receipt);
    // Somebody else's session sent the receipt, so the owner has to hear of it separately, and
    // only when it is saved. The callback runs later and therefore holds the uid by value, not a
    // reference to the account.
    if (&account != &request.account())
        request.server.accounts.onceSaved([&server = request.server, uid = account.uid()] { server.tellNews(uid); });
    return reply;
}

// A purchase that went to another account, or followed the buyer to one, is answered with a bare
// success: the balances in the full reply aren't those that this game shows. Refusals are passed
// on whole.
Record verifyPurchase(Request& request) {
    const auto buyer = buyerOf(request);
    const bool shows = buyer.account == request.session.account && !buyer.hasMoved; // else the next entry tells of it
    Record reply = verify(request, buyer);
    return shows || !flag(reply, "success") ? reply : Record{{"success", true}};
}

// What an offer has left in the shop: each kind once a day.
Record freePurchase(Request& request) {
    auto& account = request.account();
    const auto now = request.server.now();
    const auto kind = text(request.body, "purchaseName");
    // The names of boosts are kinds of their own beside the three below. Any other name is refused
    // before a day is marked as used.
    const bool boost = std::count(rules::boosts.begin(), rules::boosts.end(), kind) > 0;
    Goods goods;
    if (boost) goods.boostHours[kind] = rules::freeBoostHours;
    else if (kind == "token") goods.tokens = rules::freeTokens;
    else if (kind == "cash") goods.cash = rules::freeCash;
    else if (kind == "powerup") goods.powerUps = rules::mixedPowerUps(rules::freePowerUps);
    else return {{"success", false}};

    auto& own = account.own();
    // Free alerts left by offers go first and don't touch the daily one: with two of them, the
    // first request leaves one and freeOn stays as it is. Otherwise the kind is marked with
    // today's number, and a second request on the same day fails.
    if (kind == "daub_alert" && whole(own, "freeAlerts") > 0) own["freeAlerts"] = whole(own, "freeAlerts") - 1;
    else if (whole(field(own, "freeOn"), kind) != now.day()) own["freeOn"][kind] = now.day();
    else return {{"success", false}};

    Record reply = grant(account, goods, now);
    // A single boost is answered with a flat timer instead of the bArr that grant returns.
    if (boost) return {{"success", true}, {"timer", account.extra()[kind]}};
    if (kind == "cash") reply["credits"] = account.tokens();
    return reply;
}

Record getManualReward(Request& request) {
    auto& account = request.account();
    // A reference, so that emptying the gift below reaches the account.
    Record& gift = account.extended()["manual_reward"];
    const Goods goods{.tokens = whole(gift, "t"), .cash = whole(gift, "c"), .powerUps = rules::mixedPowerUps(whole(gift, "p"))};
    if (goods.tokens <= 0 && goods.cash <= 0 && goods.powerUps == Kinds{}) return Record::object();
    // The amounts were copied into goods above, so the gift can be emptied before it is paid. The
    // next request finds nothing and gets an empty object.
    gift = {{"t", 0}, {"c", 0}, {"p", 0}};
    grant(account, goods, request.server.now());
    return {{"credits", account.tokens()}, {"cash", account.cash()}, {"powerUps", account.profile()["power_ups"]}};
}

// Only tells what subscribe has stored and adds nothing to the account. Without a running
// membership the answer is empty.
Record premiumRewardPowerUp(Request& request) {
    auto& account = request.account();
    if (!account.isVip(request.server.now())) return Record::object();
    return {{"mainPowerUps", field(account.own(), "vipPowers")}};
}

Record updateConverterValues(Request& request) {
    auto& account = request.account();
    const int tokens = whole(request.body, "creditsValue");
    // The lower bound matters as much as the upper: a negative amount would add tokens and take
    // cash. Exactly the whole balance is allowed and leaves zero.
    if (tokens < 1 || tokens > account.tokens()) return {{"update", false}};
    account.addTokens(-tokens);
    // Multiplied in 64 bits, since the product may not fit an int.
    account.addCash(int64_t{tokens} * rules::cashPerToken);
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
