/*
 * Keeps a player's cards in his account under "cards" from the payment to the end of their round,
 * and turns them into credit if they aren't played out. pay or takeForTournament writes the entry,
 * start stamps it with the day, and useUp or giveBack removes it. The cost of returned cards
 * becomes "unplayed" credit, which the next pay takes off the price or refund turns into tokens.
 * leave and makeGood choose the ending when a player goes early.
 */
#include "server/paid_cards.h"

#include "server/purchases.h"
#include "server/tournament.h"

namespace server::cards {
namespace {
const Record& held(Account& account) { return field(account.own(), "cards"); }
Record& giftOf(Account& account, int city) { return account.profile()["gifts"][static_cast<size_t>(city - 1)]; }

// Counts this time.
bool mayComeBackUnseen(Account& account, const Calendar& now) {
    constexpr int rounds = 3, tournamentRounds = 1;
    const bool tournament = flag(held(account), "tournament");
    auto& unseen = account.own()["unseen"];
    // A new day drops both counts. The fourth city round of a day is refused, and so is the second
    // tournament round.
    if (whole(unseen, "on") != now.day()) unseen = {{"on", now.day()}};
    auto& count = unseen[tournament ? "tournament" : "city"];
    count = asWhole(count) + 1;
    return count <= (tournament ? tournamentRounds : rounds);
}
} // namespace

std::optional<int> pay(Account& account, const Seat& seat, int city, const Calendar& now) {
    // With 50 in credit, cards for 80 take 30 tokens and leave no credit; cards for 30 take none
    // and leave 20.
    const int credit = whole(account.own(), "unplayed"), due = std::max(seat.cost - credit, 0);
    if (due > account.tokens()) return std::nullopt;
    account.own()["unplayed"] = std::max(credit - seat.cost, 0);
    account.own().erase("lost"); // he plays on with it
    if (seat.gift == Seat::vip) account.own()["vipCardsOn"] = now.day();
    if (seat.gift == Seat::newCity) giftOf(account, city) = 0;
    account.own()["cards"] = {
        {"count", seat.cards.size()}, {"tier", seat.tier}, {"cost", seat.cost}, {"gift", seat.gift}, {"city", city}};
    account.addTokens(-due);
    return due;
}

void takeForTournament(Account& account) { account.own()["cards"] = {{"tournament", true}}; }

void start(Account& account, const Calendar& now) {
    if (!held(account).is_object()) return;
    auto& cards = account.own()["cards"];
    cards["startedOn"] = now.day();
    if (whole(cards, "gift") == Seat::bought) account.data["specials"].erase("card");
    if (flag(cards, "tournament")) countTournamentRound(account);
}

void usePowerUp(Account& account, int kind) {
    account.addPowerUps(kind, -1);
    if (held(account).is_object()) account.own()["cards"]["powerUps"].push_back(kind);
}

bool countedInTournament(Account& account) {
    // Cards that haven't started give -1, so they match no day.
    return flag(held(account), "tournament") && whole(held(account), "startedOn", -1) == whole(account.tournament(), "timerId");
}

void useUp(Account& account) {
    // The entry goes first: forgetSpent does nothing while it is there.
    account.own().erase("cards");
    purchases::forgetSpent(account);
}

void giveBack(Account& account) {
    const auto& cards = held(account);
    if (!cards.is_object()) return;
    const auto credit = [&](const char* kind) { account.own()[kind] = whole(account.own(), kind) + whole(cards, "cost"); };
    credit("unplayed");
    // The cost then stands in both: "lost" marks the part of the credit that comes from begun
    // rounds.
    if (cards.contains("startedOn")) credit("lost");
    const int gift = whole(cards, "gift");
    if (gift == Seat::vip) account.own()["vipCardsOn"] = 0;
    if (gift == Seat::newCity) giftOf(account, whole(cards, "city")) = -1;
    if (gift == Seat::bought) account.data["specials"].emplace("card", whole(cards, "tier"));
    if (countedInTournament(account)) uncountTournamentRound(account);
    for (const auto& kind : field(cards, "powerUps")) account.addPowerUps(asWhole(kind), 1);
    useUp(account);
}

void refund(Account& account) {
    giveBack(account);
    // With 60 in credit, 40 of it lost, 20 tokens come at once and 40 wait in "refunds" for
    // payRefunds.
    const int credit = whole(account.own(), "unplayed"), lost = std::min(whole(account.own(), "lost"), credit);
    account.addTokens(credit - lost);
    if (lost > 0) account.data["refunds"].push_back(lost);
    for (const char* key : {"unplayed", "lost"}) account.own().erase(key);
}

void payRefunds(Account& account) {
    account.addTokens(sumOf(account.data["refunds"]));
    account.data["refunds"] = Record::array();
}

void leave(Account& account, const Farewell& farewell, const Calendar& now) {
    const bool walksOut = !farewell.unseen && !farewell.lineLost;
    // Walking out of a round in play costs the cards even before the first ball. With a dead line
    // or unseen cards they are at stake only after it, and then makeGood decides.
    if (!farewell.playing || (!farewell.ballsFell && !walksOut)) return giveBack(account);
    if (!makeGood(account, farewell, now)) useUp(account);
}

bool makeGood(Account& account, const Farewell& farewell, const Calendar& now) {
    if (farewell.unseen && mayComeBackUnseen(account, now)) return giveBack(account), true;
    // Unseen cards beyond the day's limit get here too, and can still be made good if the line was
    // lost.
    if (!farewell.lineLost || whole(held(account), "count") != 8 || madeUpToday(account, now)) return false;
    account.own()["madeUpOn"] = now.day();
    account.data["specials"].emplace("card", whole(held(account), "tier"));
    account.own()["missedGame"] = true;
    useUp(account);
    return true;
}

bool madeUpToday(Account& account, const Calendar& now) { return whole(account.own(), "madeUpOn") == now.day(); }

} // namespace server::cards
