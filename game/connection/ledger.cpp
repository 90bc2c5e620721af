#include "game/connection/ledger.h"

#include "game/connection/round_end.h"
#include "game/state/player.h"

namespace {
const char* fieldOf(Balance balance) {
    return balance == Balance::tokens ? "credits" : balance == Balance::cash ? "coins" : "power_ups";
}

struct Look { // as a request names it, and as the profile does
    std::string_view chosen, worn;
};
constexpr Look looks[]{{"avatarId", "avatar"}, {"flagId", "cflag"}, {"frameId", "current_frame"}};

// What shows before the server has agreed: its route, and the field that only an agreement holds.
constexpr std::pair<std::string_view, std::string_view> shownAhead[]{
    {".updateADFF", "profile"}, {".dailyQuestReward", "qInfo"}, {".resetQuestData", "success"}};

bool isSettledByEntry(std::string_view route) { // which tells how it has ended
    return changesGoods(route) || std::ranges::any_of(shownAhead, [&](auto& one) { return route.ends_with(one.first); });
}
bool isAgreed(std::string_view route, const Record& reply) {
    return std::ranges::none_of(shownAhead, [&](auto& one) {
        return route.ends_with(one.first) && (isFailure(reply) || field(reply, one.second).is_null());
    });
}
} // namespace

Ledger::Ticket Ledger::drawFor(const Record& request) {
    const Ticket ticket = draw();
    for (const auto& [chosen, worn] : looks)
        if (request.contains(chosen)) chosenBy[worn] = ticket;
    return ticket;
}

// A newer word stands, also against answers that give nothing but tell of goods.
void Ledger::renew(Ticket ticket, Record& reply) {
    if (overtaken(ticket) && reply.is_object()) reply.erase("extraDetails"); // daily reward and boosts, as they were then
    if (!field(reply, "potionsArr").is_array()) return;
    if (std::max(potionsToldBy, entry) < ticket) {
        potionsToldBy = ticket;
        return;
    }
    Record& counts = reply["potionsArr"] = Record::array();
    for (const auto& potion : rules::potions) counts.push_back(whole(player().getPotionsData(), potion.count));
}

Goods Ledger::answered(Ticket ticket, std::string_view route, const Record& asked, Record reply) {
    renew(ticket, reply);
    if (!reply.is_structured() || !isAgreed(route, reply)) unanswered(ticket, route); // who knows what holds now
    else if (isSettledByEntry(route)) doubted.erase(ticket);
    if (!changesGoods(route)) {
        Goods goods = takeGoods(route, asked, reply);
        if (route.ends_with(".checkBingo") && flag(reply, "isEnd")) goods.reply["reward"] = takeRoundEnd(field(reply, "reward"));
        return goods;
    }
    if (isFailure(reply)) return {Goods::refused, reply};
    const Record before = player().getProfileData();
    Goods goods = takeGoods(route, asked, reply);
    if (goods.outcome == Goods::unanswered) unanswered(ticket, route);
    if (!goods) return goods;

    for (const Balance balance : balances) {
        const Record& earlier = field(before, fieldOf(balance));
        if (earlier == field(player().getProfileData(), fieldOf(balance))) continue;
        if (std::max(changedBy[balance], entry) < ticket) {
            changedBy[balance] = ticket;
        } else { // a newer word stands
            player().getProfileData()[fieldOf(balance)] = earlier;
            goods.gain.take(balance);
        }
    }
    for (const auto& [worn, choice] : chosenBy)
        if (choice > ticket) player().getProfileData()[worn] = field(before, worn);
    if (overtaken(ticket)) doubted.insert(draw());
    else newest = ticket;
    return goods;
}

void Ledger::unanswered(Ticket ticket, std::string_view route) {
    const bool signIn = route.ends_with(".auth"); // the server may have gone over to another account
    if (ticket > entry && (signIn || isSettledByEntry(route))) doubted.insert(ticket);
}

Record Ledger::pushed(Record push) {
    if (!flag(push, "start") || !field(push, "reward").is_object()) return push;
    push["reward"] = takeRoundEnd(push["reward"]);
    newest = draw(); // nobody knows whether a request that is still under way came before it
    return push;
}

void Ledger::entered(Ticket ticket) {
    entry = newest = ticket;
    doubted.erase(doubted.begin(), doubted.lower_bound(ticket));
}
