/*
 * Draws prizes for the wheels from a table and pays them into an account. A draw is kept as a
 * segment number under "dealt" in the account's own data, one for each wheel, until payDealt
 * erases it. The next call of dealt after that draws anew, so whoever wants to show a prize has to
 * fetch it before paying.
 */
#include "server/wheels.h"

#include "base/files.h"
#include "rules/gifts.h"
#include "rules/power_ups.h"
#include "server/purchases.h"
#include "server/worth.h"

#include <algorithm>
#include <sstream>

namespace server {
Record segmentOf(const GameServer& server, const std::string& wheel, int id) {
    std::istringstream table(readFile(server.packs / "data" / "wheels.tsv").value_or(""));
    std::string heading;
    std::getline(table, heading);
    for (int segment = 0; table >> segment;) {
        // The title above the segment numbers is skipped; the rest name one wheel for each pair of
        // value and name.
        std::istringstream columns(heading.substr(heading.find('\t')));
        for (std::string column, name; columns >> column;) {
            int value = 0;
            // Pairs of the other wheels are read too, to keep the table in step with the heading.
            table >> value >> name;
            if (segment == id && column == wheel) return {{"id", id}, {"value", value}, {"name", name}};
        }
    }
    throw std::runtime_error("wheels.tsv has no segment " + std::to_string(id) + " of the wheel " + wheel);
}

Record dealt(GameServer& server, Account& account, const std::string& wheel) {
    // A reference into the account, so that the assignment below stores the draw. A prize that
    // already waits isn't measured against smallestSpin again.
    Record& id = account.own()["dealt"][wheel];
    const auto isSmallChange = [&](const Record& prize) {
        return text(prize, "name") == "cash" && whole(prize, "value") < worth::smallestSpin(account.cities());
    };
    while (id.is_null()) {
        const int drawn = server.random.whole(1, rules::wheelSegments);
        if (!isSmallChange(segmentOf(server, wheel, drawn))) id = drawn;
    }
    return segmentOf(server, wheel, asWhole(id));
}

void payDealt(GameServer& server, Account& account, const std::string& wheel, int times) {
    const Record prize = dealt(server, account, wheel);
    account.own()["dealt"].erase(wheel);
    const int amount = whole(prize, "value") * times;
    const auto name = text(prize, "name");
    // Kinds of power-ups count from 1: the first name in rules::powerUps is kind 1.
    const auto kind = std::find(rules::powerUps.begin(), rules::powerUps.end(), name);
    if (name == "credits") account.addTokens(amount);
    else if (name == "cash") account.addCash(amount);
    else account.addPowerUps(static_cast<int>(kind - rules::powerUps.begin()) + 1, amount);
}

bool payGoldenSpin(GameServer& server, Account& account) {
    const int open = whole(account.own(), "goldenSpins");
    if (open <= 0) return false;
    account.own()["goldenSpins"] = open - 1;
    // note is given what was held before the payment, so this has to come before payDealt.
    const auto before = purchases::heldBy(account, server.now());
    payDealt(server, account, "golden");
    purchases::note(account, before, server.now());
    return true;
}

bool hasMetChallenge(const GameServer& server, Account& account) {
    // A target that isn't above 0 falls back to five bingos.
    const int target = whole(field(server.remoteConfig, "totalBingos"), "totalBingos");
    constexpr int usualTarget = 5;
    return whole(account.own(), "challengeBingos") >= (target > 0 ? target : usualTarget);
}

Record spinPowerUpWheel(GameServer& server, Account& account) {
    Record prize = dealt(server, account, "powerups");
    prize["mega"] = prize["id"] == rules::wheelSegments; // the last one
    payDealt(server, account, "powerups");
    return {{"rewards", prize}, {"update", true}, {"profile", account.profile()}};
}

} // namespace server
