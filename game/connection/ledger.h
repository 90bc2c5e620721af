// Keeps the order in which the server has told of goods, and knows when what the player holds can't be trusted any more: an
// answer never came, or came after a newer one. The next entry ends the doubt.
#pragma once
#include "game/connection/goods.h"

#include <map>
#include <set>

class Ledger {
public:
    using Ticket = uint64_t; // the server works through requests in the order of their tickets
    Ticket draw() { return ++last; }
    Ticket drawFor(const Record& request); // answers to earlier ones don't change what the player now chooses to wear

    Goods answered(Ticket ticket, std::string_view route, const Record& asked, Record reply);
    void unanswered(Ticket ticket, std::string_view route);
    Record pushed(Record push); // as the screens get it
    void entered(Ticket ticket);
    void doubt() { doubted.insert(draw()); } // the server says that there is more than it has told

    bool overtaken(Ticket ticket) const { return newest > ticket; }
    bool inDoubt() const { return !doubted.empty(); }

private:
    void renew(Ticket ticket, Record& reply);

    Ticket last = 0, newest = 0; // drawn; whose goods were taken in
    Ticket entry = 0, potionsToldBy = 0;
    std::set<Ticket> doubted; // all of them after the entry
    std::map<Balance, Ticket> changedBy;
    std::map<std::string_view, Ticket> chosenBy; // of the looks, by their names in the profile
};
