/*
 * Keeps track of how much of an account's holdings was paid for, and moves that part to another
 * account. goods lists the places of what is sold by number or time, and Amounts follow the same
 * order, so an index means the same good in both. note and announce compare the holdings before
 * and after a change: one adds the increase to "paid", the other to "cameAlong". forgetSpent
 * lowers the note to what is left. follow turns open credit into tokens first, then moves the
 * smaller of held and paid, and leaves to its helpers what goods doesn't list.
 */
#include "server/purchases.h"

#include "rules/events.h"
#include "rules/power_ups.h"
#include "rules/tournament.h"
#include "server/game_server.h"
#include "server/paid_cards.h"
#include "server/tournament.h"
#include "server/wheels.h"
#include "server/worth.h"

#include <algorithm>

namespace server::purchases {
namespace {
using Place = Record::json_pointer;

struct Good {
    Place held;        // in an account, and in its note of what was paid for
    Place told;        // as the answer to a purchase has it
    bool time = false; // it lasts until then, in ms since 1970
};

const std::vector<Good>& goods() {
    static const auto all = [] {
        // Tokens must stay first: heldBy adds the credit of cards to the front.
        std::vector<Good> all{{Place("/profileData/credits"), Place("/credits")}, {Place("/profileData/coins"), Place("/cash")}};
        for (size_t kind = 0; kind < rules::powerUps.size(); ++kind)
            all.push_back({Place("/profileData/power_ups") / kind, Place("/mainPowerUps") / kind});
        for (size_t colour = 0; colour < rules::potions.size(); ++colour)
            all.push_back({Place("/extdProfileDetails/event_req") / colour, Place("/tmpPotionsArr") / colour});
        for (const auto boost : rules::boosts)
            all.push_back({Place("/extraDetails") / std::string(boost), Place("/bArr") / std::string(boost) / "maxTime", true});
        return all;
    }();
    return all;
}

Amounts amountsIn(const Record& record, const Calendar& now) {
    Amounts amounts;
    for (const auto& good : goods()) {
        // A const record can't create a missing place, so it is asked for first.
        const auto value = record.contains(good.held) ? static_cast<int64_t>(asNumber(record[good.held])) : 0;
        amounts.push_back(std::max<int64_t>(0, good.time ? value - now.ms() : value));
    }
    return amounts;
}

// Time runs on from its end or from now, whichever is later: an hour added to a boost that ended
// yesterday lasts an hour from now. A negative amount takes away, as follow does.
void add(Record& record, const Good& good, int64_t amount, const Calendar& now) {
    const auto value = static_cast<int64_t>(asNumber(record[good.held]));
    record[good.held] = good.time ? std::max(value, now.ms()) + amount : std::min<int64_t>(value + amount, farthest);
}

void announceProduct(Account& account, const std::string& product) { account.own()["cameAlong"]["products"].push_back(product); }

void followMembership(Account& from, Account& to, const Calendar& now) {
    if (!from.isVip(now)) return;
    if (!to.isVip(now)) to.own()["vipCardsOn"] = from.own()["vipCardsOn"]; // today's free ones
    const auto left = static_cast<int64_t>(number(from.own(), "vipUntil")) - now.ms();
    // Five days left in the old account and three in the new one make eight.
    to.own()["vipUntil"] = std::max(static_cast<int64_t>(number(to.own(), "vipUntil")), now.ms()) + left;
    to.own()["vipPowers"] = from.own()["vipPowers"];
    from.own()["vipUntil"] = 0;
    announceProduct(to, "vip_premium");
}

// An account holds one game of eight. A second one becomes what its cards cost.
void followEightCards(Account& from, Account& to) {
    auto &there = from.data["specials"], &here = to.data["specials"];
    // The new account's flag is touched only if the old one had it, and announced only if it
    // wasn't set already.
    if (there.erase("newCard") > 0 && !asFlag(std::exchange(here["newCard"], true))) announceProduct(to, "unlock_8_cards");
    const int tier = whole(there, "card");
    there.erase("card");
    if (tier == 0) return;
    // These tokens get noted as paid for, since follow calls note after this.
    if (here.contains("card")) return to.addTokens(rules::priceOfCards(worth::card(to.cities()), tier, 8));
    here["card"] = tier;
    announceProduct(to, fmt::format("card8_{}", tier));
}

void followAlerts(Account& from, Account& to) { // free ones, which offers have left
    const int alerts = asWhole(std::exchange(from.own()["freeAlerts"], 0));
    if (alerts <= 0) return;
    to.own()["freeAlerts"] = whole(to.own(), "freeAlerts") + alerts;
    Record& told = to.own()["cameAlong"]["freeAlerts"];
    told = asWhole(told) + alerts;
}

void followSets(Account& from, Account& to) {
    auto &there = from.tournament()["gameMode"], &here = to.tournament()["gameMode"];
    // The first set stays, so of three sets two move, taken from the end.
    for (auto sets = setsOfNextDay(from).size(); sets > 1; --sets) {
        there.erase(there.size() - 1);
        here.push_back(here.size() + 1);
        announceProduct(to, "daily_tournament");
    }
}

// The free set stays. A paid one goes on, or begins anew where its rounds would come among those of another.
void followBegunSet(GameServer& server, Account& from, Account& to) {
    auto &there = from.tournament(), &here = to.tournament();
    // A copy, because the loop uncounts rounds in the account while it still needs their scores.
    const Record rounds = there["coins"];
    // If a set had five rounds, seven rounds would mean that two of the second set are played.
    const auto played = rounds.size() % rules::roundsASet;
    const bool isPaid = rounds.size() > rules::roundsASet, isToday = there["timerId"] == here["timerId"];
    if (played == 0 || !isPaid || !isToday) return;
    // The new account can take these rounds on only when it has no begun set itself. Otherwise the
    // set moves without them and all its rounds can be played again.
    const bool goesOn = here["coins"].size() % rules::roundsASet == 0;
    for (auto round = rounds.size() - played; round < rounds.size(); ++round) {
        uncountTournamentRound(from);
        if (!goesOn) continue;
        countTournamentRound(to);
        scoreTournamentRound(to, asWhole(rounds[round]));
    }
    there["gameMode"].erase(there["gameMode"].size() - 1);
    here["gameMode"].push_back(here["gameMode"].size() + 1);
    for (auto* account : {&from, &to}) postTournament(server.accounts, *account, server.now());
    announceProduct(to, "daily_tournament");
}
} // namespace

// Tokens that cards have cost count until the cards are played.
Amounts heldBy(Account& account, const Calendar& now) {
    auto amounts = amountsIn(account.data, now);
    amounts.front() += whole(account.own(), "unplayed") + sumOf(account.data["refunds"]);
    return amounts;
}

// Going from 100 to 350 tokens notes 250 as paid for. A good that has become less is left alone.
void note(Account& account, const Amounts& before, const Calendar& now) {
    const auto after = heldBy(account, now);
    for (size_t i = 0; i < after.size(); ++i)
        if (after[i] > before[i]) add(account.own()["paid"], goods()[i], after[i] - before[i], now);
}

void forgetSpent(Account& account) {
    // While cards are held, their cost is in neither the tokens nor the credit. Lowering the note
    // now would lose that part if giveBack returned them.
    const bool cardsMayComeBack = field(account.own(), "cards").is_object();
    if (!account.own().contains("paid") || cardsMayComeBack) return;
    Record& paid = account.own()["paid"];
    const auto held = heldBy(account, {});
    // With 100 paid for, the note stays at 100 while 120 are held, and falls to 70 when 70 are.
    // Time is left out, as heldBy got no real clock above.
    for (size_t i = 0; i < held.size(); ++i)
        if (const auto& good = goods()[i]; !good.time && paid.contains(good.held) && asNumber(paid[good.held]) > held[i])
            paid[good.held] = held[i];
}

int tokens(const Account& account) {
    return whole(field(field(field(account.data, "server"), "paid"), "profileData"), "credits");
}

void announce(Account& account, const Amounts& before, const Calendar& now, const std::string& product) {
    const auto after = heldBy(account, now);
    bool added = false;
    for (size_t i = 0; i < after.size(); ++i) {
        if (after[i] <= before[i]) continue;
        added = true;
        // The increase joins what already waits there, so two changes are told as one sum.
        Record& told = account.own()["cameAlong"][goods()[i].told];
        told = static_cast<int64_t>(asNumber(told)) + after[i] - before[i];
    }
    if (!added && !product.empty()) announceProduct(account, product);
}

void follow(GameServer& server, Account& from, Account& to) {
    const auto now = server.now();
    const auto before = heldBy(to, now);
    // Cards and refunds become tokens first, because the loop below takes from the profile's
    // balance and not from the credit that heldBy counts as well.
    cards::refund(from);
    cards::payRefunds(from);
    while (payGoldenSpin(server, from)) continue;
    const auto held = heldBy(from, now), paid = amountsIn(from.own()["paid"], now);
    // With 200 paid for and 150 held, 150 move, as the rest is spent. With 150 paid for and 200
    // held, 150 move too, and the 50 that were won stay.
    for (size_t i = 0; i < held.size(); ++i)
        if (const auto amount = std::min(held[i], paid[i]); amount > 0) {
            add(from.data, goods()[i], -amount, now);
            add(to.data, goods()[i], amount, now);
        }
    from.own().erase("paid");
    followEightCards(from, to);
    // The amounts in before are older than the move, so all that has arrived is noted as paid for
    // and can follow the player again.
    note(to, before, now);
    announce(to, before, now);
    // From here on each helper makes its own announcement where there is one, as goods has no
    // place for these things.
    followMembership(from, to, now);
    followSets(from, to);
    followBegunSet(server, from, to);
    followAlerts(from, to);
    if (asFlag(std::exchange(from.profile()["isPurchased"], false))) to.profile()["isPurchased"] = true;
}

} // namespace server::purchases
