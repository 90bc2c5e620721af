/*
 * Works out what a finished round has earned a player, writes it into his account and builds the
 * reply that tells him. settle runs the steps in a fixed order: reckon adds up the gains without
 * paying them, countRound books the round and uses up its cards, credit pays, and then raiseLevel
 * and completeCollection look at the new experience and items. Puzzle pieces are added while the
 * reply is built. The reply takes the round's share from Earnings and the seat, and the new
 * balances from the account.
 */
#include "server/results.h"

#include "rules/cities.h"
#include "rules/collections.h"
#include "rules/events.h"
#include "rules/levels.h"
#include "rules/looks.h"
#include "rules/power_ups.h"
#include "server/events.h"
#include "server/paid_cards.h"
#include "server/tournament.h"
#include "server/worth.h"

#include <cmath>
#include <fmt/format.h>

namespace server {
namespace {
void add(Record& count, int more) { count = asWhole(count) + more; }

int unlockedCities(int level) {
    static_assert(rules::cities.back().level <= rules::levelCount); // every city can be reached
    int count = 0;
    for (const auto& city : rules::cities) count += city.level <= level;
    // One city is open at any level.
    return std::max(count, 1);
}

// All that the player has ever found there: what is held, and what stands built.
int itemsFound(Account& account, int city) {
    // Cities and buildings count from 1, the lists from 0.
    const auto place = static_cast<size_t>(city - 1);
    int found = asWhole(account.profile()["collections"][place]);
    for (int building = 1; building <= rules::buildingCount; ++building)
        if (account.hasBuilt(city, building)) found += rules::cities[place].items[static_cast<size_t>(building - 1)];
    return found;
}

int itemsMissing(Account& account, int city) {
    // More can be found than is useful, since the stake multiplies the items of a chest. That must
    // not become a negative need.
    return std::max(0, rules::cities[static_cast<size_t>(city - 1)].usefulItems() - itemsFound(account, city));
}

// A full collection pays once.
Record completeCollection(Account& account, int city) {
    auto& done = account.own()["collections"];
    if (!done.is_array()) done = Record::array();
    // The null returned here tells settle to leave the collection out of the reply.
    if (itemsFound(account, city) < rules::cities[static_cast<size_t>(city - 1)].collection ||
        std::find(done.begin(), done.end(), city) != done.end())
        return {};
    done.push_back(city);
    const auto reward = rules::collectionReward(city);
    // The looks are those that cityLook has for the number after this city's. 0 means that the
    // reward brings none.
    const int look = rules::cityLook(city + 1), frame = reward.frame ? look : 0, style = reward.daubStyle ? look : 0;
    account.addTokens(reward.tokens);
    if (frame) {
        rules::addOnce(account.profile()["frames"], frame);
        rules::strike(account.extended()["reward_unlock"]["f"], frame); // the city's treasure may have put it on sale
    }
    if (style) {
        rules::addOnce(account.profile()["daubers"], style);
        rules::strike(account.extended()["reward_unlock"]["d"], style);
    }
    add(account.stats()["daily_credits"], reward.dailyTokens);
    return {{"token", reward.tokens}, {"daubers", style}, {"frames", frame}};
}

Record addPuzzlePieces(Account& account, int found) {
    PuzzleInfo info(account);
    int counted = 0;
    for (; counted < found; ++counted) {
        // A full picture stays the current one until another piece turns up. When the last picture
        // is full the loop stops, and the count returned is smaller than the number found.
        if (info.pieces >= rules::puzzlePieces) {
            if (info.picture >= rules::puzzleCount) break;
            ++info.picture;
            info.pieces = 0;
        }
        // If a picture had nine pieces, three found on top of eight would complete it and leave
        // two in the next.
        if (++info.pieces == rules::puzzlePieces) {
            ++info.unclaimed;
            account.own()["pictures"].push_back(info.picture);
        }
    }
    return {{"count", counted}, {"string", info.store(account)}};
}
} // namespace

bool doublesXp(const Account& account, const Calendar& now) {
    const double ends = number(field(account.data, "extraDetails"), "double_xp");
    // The end is in milliseconds, the clock in seconds. A boost still counts for boostGrace
    // seconds after its end, but an end of 0 means that there is none, whatever the grace.
    return (ends > 0 && ends / 1000 + rules::boostGrace > now.utc) || account.isVip(now);
}

Record raiseLevel(Account& account) {
    auto& profile = account.profile();
    const int before = account.level();
    // experience[level - 1] is where a level begins, experience[level] where the next one does.
    // With steps at 0, 100 and 250, a player of level 1 with 260 points reaches level 3 in one
    // call.
    int level = before;
    while (level < rules::levelCount && whole(profile, "experience") >= rules::experience[static_cast<size_t>(level)]) ++level;
    const int begins = rules::experience[static_cast<size_t>(level - 1)];
    profile["level"] = level;
    profile["minXp"] = begins;
    // The last level has no next one to look up, so its upper end is set a fixed distance from its
    // beginning.
    profile["maxXp"] = level < rules::levelCount ? rules::experience[static_cast<size_t>(level)] : begins + 200'000;

    // This comes before the return for an unchanged level, so a city that the last call had to
    // leave closed opens now.
    if (const int next = account.cities() + 1; next <= unlockedCities(level)) { // one a round: each is celebrated
        profile["gifts"][static_cast<size_t>(next - 1)] = -1;                   // the first cards in a new city are free
        profile["cities"] = next;
        account.stats()["daily_cash"] = worth::dailyCash(next);
    }
    if (level == before) return {};
    // Asked for after a new city may have been opened, and paid for each level climbed: from 4 to
    // 6 brings two prizes.
    const auto prize = worth::level(account.cities());
    const int tokens = (level - before) * prize.tokens, cash = (level - before) * prize.cash;
    account.addTokens(tokens);
    account.addCash(cash);
    return Record::array({{{"coins", cash}, {"credits", tokens}}});
}

int roundsPlayed(const Account& account) { return whole(field(account.data, "server"), "rounds"); }

namespace {
// The single sums go into the reply. credit pays the totals of the last line, the XP, and the
// potions among the chests.
struct Earnings {
    int xp = 0, bingoXp = 0, bingoTokens = 0, shadowItems = 0, shadowCash = 0;
    std::vector<std::string> chests;
    Record values = Record::array();                   // of the chests, before the stake multiplies them
    int tokens = 0, cash = 0, items = 0, powerUps = 0; // all together
};

Earnings reckon(Account& account, const Round& round, const Seat& seat, const Calendar& now, Random& random) {
    const int city = round.city;
    const auto multiplied = [&](int value) {
        // Rounds halves up: 5 at a factor of 1.5 is 7.5 and becomes 8. Tiers count from 1.
        return static_cast<int>(std::floor(value * worth::chestTier[seat.tier - 1] + 0.5));
    };
    // The tokens earned so far are read once, so the bingos and every chest of the round are
    // weighed against the same number. Only a tournament draws a random fraction, one for each
    // call.
    const auto paid = [&, earned = account.earnedTokens()](int tokens) {
        return round.tournament ? worth::tournamentTokens(tokens, earned, random.fraction()) : tokens;
    };
    // A seat's double XP and the account's don't add up to four times.
    const int times = seat.doubleXp || doublesXp(account, now) ? 2 : 1, payout = seat.doublePayOut ? 2 : 1;
    Earnings gain{.xp = seat.daubs * worth::daubXp(city) * times,
                  .bingoXp = static_cast<int>(seat.places.size()) * worth::bingoXp(city) * times,
                  .bingoTokens = paid(seat.bingoTokens),
                  .chests = seat.chests};

    // Where nobody needs an item any more, cash comes in its place.
    const int missing = itemsMissing(account, city);
    // With two items missing, three shadow cards give two items and one portion of cash.
    gain.items = gain.shadowItems = std::min(seat.shadowCards, missing);
    gain.shadowCash = (seat.shadowCards - gain.shadowItems) * multiplied(worth::chestCash(city));
    // If the shadow cards have met the need, or there was none, the item chests turn into cash
    // before they are valued below.
    if (gain.items >= missing) std::ranges::replace(gain.chests, "item", "cash");

    // The double payout covers bingos, daubed cash and shadow cash. Chests are added afterwards
    // and get only the factor of the stake.
    gain.tokens = gain.bingoTokens * payout;
    gain.cash = (seat.cashDaubed + seat.bingoCash + gain.shadowCash) * payout;
    for (const auto& kind : gain.chests) {
        const int value = kind == "cash"      ? worth::chestCash(city)
                          : kind == "token"   ? paid(worth::chestTokens)
                          : kind == "powerup" ? worth::chestPowerUps
                                              : 1;
        gain.values.push_back(value);
        if (kind == "cash") gain.cash += multiplied(value);
        if (kind == "token") gain.tokens += multiplied(value);
        if (kind == "powerup") gain.powerUps += multiplied(value);
        if (kind == "item") gain.items += multiplied(value);
    }
    return gain;
}

void credit(Account& account, const Earnings& gain, int city, Random& random) {
    account.addTokens(gain.tokens);
    account.addCash(gain.cash);
    // Each one draws its own kind, so three power-ups can be of three kinds.
    for (int i = 0; i < gain.powerUps; ++i) account.addPowerUps(random.whole(1, rules::powerUpCount), 1);
    add(account.profile()["experience"], gain.xp + gain.bingoXp);
    add(account.profile()["collections"][static_cast<size_t>(city - 1)], gain.items);
    // Potions are found by their names among the chests and count one each, without the factor of
    // the stake.
    for (size_t colour = 0; colour < rules::potions.size(); ++colour)
        if (const auto found = std::ranges::count(gain.chests, rules::potions[colour].name()))
            add(account.extended()["event_req"][colour], static_cast<int>(found));
}

void countRound(Account& account, const Round& round, const Seat& seat, int cash) {
    const int bingos = static_cast<int>(seat.places.size());
    auto& own = account.own();
    add(own["rounds"], 1);
    add(own["week"]["bingos"], bingos);
    add(account.stats()["total_bingos"], bingos);
    add(account.stats()["cards_played"], static_cast<int>(seat.cards.size()));
    if (round.tournament) {
        // This looks at the cards that are still held, so it has to come before useUp.
        if (!cards::countedInTournament(account)) countTournamentRound(account); // its start wasn't saved
        scoreTournamentRound(account, cash);
    } else {
        // Counts city rounds in a row without a bingo; one bingo sets it back to 0.
        own["dry"] = bingos ? 0 : whole(own, "dry") + 1;
        own["chestTurn"] = seat.chestTurn;
    }
    // It is back before useUp, whose forgetSpent could otherwise take it for spent.
    if (seat.idlePowerUp) account.addPowerUps(seat.idlePowerUp, 1); // its answer came too late, say
    cards::useUp(account);
}
} // namespace

Record settle(Account& account, const Round& round, const Seat& seat, const Calendar& now, Random& random) {
    const auto gain = reckon(account, round, seat, now, random);
    // Say 100 tokens were paid for and 80 are left, and the round wins 50. Using up the cards now
    // lowers the note to 80; after the win, 130 held would leave it at 100.
    countRound(account, round, seat, gain.cash); // its cards are spent before anything is won
    credit(account, gain, round.city, random);
    const auto levelRewards = raiseLevel(account);
    // Items won in a tournament still count as found, so a collection that they fill is paid after
    // the next ordinary round in that city.
    const auto collection = round.tournament ? Record() : completeCollection(account, round.city);

    auto &profile = account.profile(), &stats = account.stats();
    // Cash and bingo tokens are given before the double payout, with "double" beside them, while
    // the XP is already doubled.
    Record reward{
        {"xp", gain.xp},
        {"coins", seat.cashDaubed},
        {"bingoXp", gain.bingoXp},
        {"bingoCash", seat.bingoCash},
        {"bingoCoins", gain.bingoTokens},
        {"bingos", seat.places},
        {"double", seat.doublePayOut},
        {"shadow", gain.shadowItems},
        {"shadowCards", seat.shadowCards},
        {"shadowCash", gain.shadowCash},
        {"chests", {{"count", gain.chests.size()}, {"rewards", gain.chests}, {"value", gain.values}}},
        {"active", worth::chestTier[seat.tier - 1]},
        {"min", profile["minXp"]},
        {"max", profile["maxXp"]},
        {"cities", account.cities()},
    };
    if (!levelRewards.is_null()) reward["lr"] = levelRewards;
    if (!collection.is_null()) reward["cr"] = collection;
    if (seat.puzzlePieces) reward["puzzle"] = addPuzzlePieces(account, seat.puzzlePieces);
    if (round.tournament)
        reward.update({{"tour", true}, {"tourGames", account.tournament()["userGamePlayed"]}, {"totalTourCash", gain.cash}});
    reward["stats"] = {{"total_bingos", stats["total_bingos"]},
                       {"cards_played", stats["cards_played"]},
                       {"daily_credits", stats["daily_credits"]},
                       {"daily_cash", stats["daily_cash"]}};
    // Read after all prizes are paid, so these are whole balances, where the fields above tell
    // only what this round brought.
    reward["present"] = {{"exp", profile["experience"]},    {"level", profile["level"]},
                         {"gifts", profile["gifts"]},       {"col", profile["collections"][static_cast<size_t>(round.city - 1)]},
                         {"coins", profile["coins"]},       {"tokens", profile["credits"]},
                         {"powerUps", profile["power_ups"]}};
    return reward;
}

} // namespace server
