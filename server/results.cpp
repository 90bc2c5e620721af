#include "server/results.h"

#include "game/state/tables/cities.h"
#include "game/state/tables/collections.h"
#include "game/state/tables/events.h"
#include "game/state/tables/levels.h"
#include "game/state/tables/looks.h"
#include "game/state/tables/power_ups.h"
#include "server/events.h"
#include "server/paid_cards.h"
#include "server/tournament.h"
#include "server/worth.h"

#include <cmath>
#include <fmt/format.h>

namespace server {
namespace {
int unlockedCities(int level) {
    static_assert(tables::cities.back().level <= tables::levelCount); // every city can be reached
    int count = 0;
    for (const auto& city : tables::cities) count += city.level <= level;
    return std::max(count, 1);
}

// All that the player has ever found there: what is held, and what stands built.
int itemsFound(Account& account, int city) {
    const auto place = static_cast<size_t>(city - 1);
    int found = asWhole(account.profile()["collections"][place]);
    for (int building = 1; building <= tables::buildingCount; ++building)
        if (account.hasBuilt(city, building)) found += tables::cities[place].items[static_cast<size_t>(building - 1)];
    return found;
}

int itemsMissing(Account& account, int city) {
    return std::max(0, tables::cities[static_cast<size_t>(city - 1)].usefulItems() - itemsFound(account, city));
}

// A full collection pays once.
Record completeCollection(Account& account, int city) {
    auto& done = account.own()["collections"];
    if (!done.is_array()) done = Record::array();
    if (itemsFound(account, city) < tables::cities[static_cast<size_t>(city - 1)].collection ||
        std::find(done.begin(), done.end(), city) != done.end())
        return {};
    done.push_back(city);
    const auto reward = tables::collectionReward(city);
    constexpr int lastPicture = 30; // there is a frame and a style for each of the first thirty cities
    const int frame = reward.frame && city <= lastPicture ? city + 1 : 0;
    const int style = reward.daubStyle && city <= lastPicture ? city + 1 : 0;
    account.addTokens(reward.tokens);
    if (frame) {
        tables::addOnce(account.profile()["frames"], frame);
        tables::strike(account.extended()["reward_unlock"]["f"], frame); // the city's treasure may have put it on sale
    }
    if (style) {
        tables::addOnce(account.profile()["daubers"], style);
        tables::strike(account.extended()["reward_unlock"]["d"], style);
    }
    auto& daily = account.stats()["daily_credits"];
    daily = asWhole(daily) + reward.dailyTokens;
    return {{"token", reward.tokens}, {"daubers", style}, {"frames", frame}};
}

Record addPuzzlePieces(Account& account, int found) {
    PuzzleInfo info(account);
    int counted = 0;
    for (; counted < found; ++counted) {
        if (info.pieces >= tables::puzzlePieces) {
            if (info.picture >= tables::puzzleCount) break;
            ++info.picture;
            info.pieces = 0;
        }
        if (++info.pieces == tables::puzzlePieces) {
            ++info.unclaimed;
            account.own()["pictures"].push_back(info.picture);
        }
    }
    return {{"count", counted}, {"string", info.store(account)}};
}
} // namespace

bool doublesXp(const Account& account, const Calendar& now) {
    constexpr double grace = 3'540'000;
    const double ends = number(field(account.data, "extraDetails"), "double_xp");
    return (ends > 0 && ends + grace > static_cast<double>(now.ms())) || account.isVip(now);
}

Record raiseLevel(Account& account) {
    auto& profile = account.profile();
    const int before = account.level();
    int level = before;
    while (level < tables::levelCount && whole(profile, "experience") >= tables::experience[static_cast<size_t>(level)]) ++level;
    const int begins = tables::experience[static_cast<size_t>(level - 1)];
    profile["level"] = level;
    profile["minXp"] = begins;
    profile["maxXp"] = level < tables::levelCount ? tables::experience[static_cast<size_t>(level)] : begins + 200'000;

    if (const int next = account.cities() + 1; next <= unlockedCities(level)) { // one a round: each is celebrated
        profile["gifts"][static_cast<size_t>(next - 1)] = -1;                   // the first cards in a new city are free
        profile["cities"] = next;
        account.stats()["daily_cash"] = worth::dailyCash(next);
    }
    if (level == before) return {};
    const auto prize = worth::level(account.cities());
    const int tokens = (level - before) * prize.tokens, cash = (level - before) * prize.cash;
    account.addTokens(tokens);
    account.addCash(cash);
    return Record::array({{{"coins", cash}, {"credits", tokens}}});
}

int roundsPlayed(const Account& account) { return whole(field(account.data, "server"), "rounds"); }

Record settle(Account& account, const Round& round, const Seat& seat, const Calendar& now, Random& random) {
    const int city = round.tournament ? 1 : round.city;
    const double multiplier = worth::chestTier[seat.tier - 1];
    const bool doubled = seat.doubleXp || doublesXp(account, now);
    const int bingos = static_cast<int>(seat.places.size());
    const int times = doubled ? 2 : 1, xp = seat.daubs * worth::daubXp(city) * times;
    const int bingoXp = bingos * worth::bingoXp(city) * times;
    const int payout = seat.doublePayOut ? 2 : 1;

    const auto multiplied = [&](double value) { return static_cast<int>(std::floor(value * multiplier + 0.5)); };

    // Where nobody needs an item any more, cash comes in its place.
    const int missing = itemsMissing(account, city);
    int items = std::min(seat.shadowCards, missing);
    const int shadowItems = items, shadowCash = (seat.shadowCards - items) * multiplied(worth::chestCash(city));
    auto chests = seat.chests;
    if (items >= missing) std::ranges::replace(chests, "item", "cash");

    const auto paid = [&, earned = account.earnedTokens()](int tokens) {
        return round.tournament ? worth::tournamentTokens(tokens, earned, random.fraction()) : tokens;
    };
    const int bingoTokens = paid(seat.bingoTokens);
    int tokens = bingoTokens * payout, cash = (seat.cashDaubed + seat.bingoCash + shadowCash) * payout;
    Record values = Record::array();
    for (const auto& kind : chests) {
        if (kind == "cash") {
            values.push_back(worth::chestCash(city));
            cash += multiplied(worth::chestCash(city));
        } else if (kind == "token") {
            const int held = paid(worth::chestTokens);
            values.push_back(held);
            tokens += multiplied(held);
        } else if (kind == "powerup") {
            values.push_back(worth::chestPowerUps);
            for (int i = 0; i < multiplied(worth::chestPowerUps); ++i)
                account.addPowerUps(random.whole(1, tables::powerUpCount), 1);
        } else {
            values.push_back(1);
            if (kind == "item") items += multiplied(1);
            else {
                constexpr const char* colours[] = {"potion_yellow", "potion_red", "potion_green", "potion_pink", "potion_blue"};
                for (size_t i = 0; i < std::size(colours); ++i)
                    if (kind == colours[i]) {
                        auto& held = account.extended()["event_req"][i];
                        held = asWhole(held) + 1;
                    }
            }
        }
    }

    account.addTokens(tokens);
    account.addCash(cash);
    account.own()["rounds"] = roundsPlayed(account) + 1;
    if (!round.tournament) {
        auto& dry = account.own()["dry"];
        dry = bingos ? 0 : asWhole(dry) + 1;
    }
    auto& profile = account.profile();
    profile["experience"] = whole(profile, "experience") + xp + bingoXp;
    auto& held = profile["collections"][static_cast<size_t>(city - 1)];
    held = asWhole(held) + items;
    auto& stats = account.stats();
    stats["total_bingos"] = whole(stats, "total_bingos") + bingos;
    stats["cards_played"] = whole(stats, "cards_played") + static_cast<int>(seat.cards.size());
    auto& week = account.own()["week"];
    week["bingos"] = whole(week, "bingos") + bingos;

    const auto levelRewards = raiseLevel(account);
    const auto collection = round.tournament ? Record() : completeCollection(account, city);
    Record reward{
        {"xp", xp},
        {"coins", seat.cashDaubed},
        {"bingoXp", bingoXp},
        {"bingoCash", seat.bingoCash},
        {"bingoCoins", bingoTokens},
        {"bingos", seat.places},
        {"double", seat.doublePayOut},
        {"shadow", shadowItems},
        {"shadowCards", seat.shadowCards},
        {"shadowCash", shadowCash},
        {"chests", {{"count", chests.size()}, {"rewards", chests}, {"value", values}}},
        {"active", multiplier},
        {"min", profile["minXp"]},
        {"max", profile["maxXp"]},
        {"cities", account.cities()},
    };
    if (!levelRewards.is_null()) reward["lr"] = levelRewards;
    if (!collection.is_null()) reward["cr"] = collection;
    if (seat.puzzlePieces) reward["puzzle"] = addPuzzlePieces(account, seat.puzzlePieces);
    if (round.tournament) {
        if (!cards::countedInTournament(account)) countTournamentRound(account); // its start wasn't saved
        scoreTournamentRound(account, cash);
        reward["tour"] = true;
        reward["tourGames"] = account.tournament()["userGamePlayed"];
        reward["totalTourCash"] = cash;
    }
    cards::useUp(account);
    if (!round.tournament) account.own()["chestTurn"] = seat.chestTurn;
    reward["stats"] = {{"total_bingos", stats["total_bingos"]},
                       {"cards_played", stats["cards_played"]},
                       {"daily_credits", stats["daily_credits"]},
                       {"daily_cash", stats["daily_cash"]}};
    reward["present"] = {{"exp", profile["experience"]},    {"level", profile["level"]},
                         {"gifts", profile["gifts"]},       {"col", profile["collections"][static_cast<size_t>(city - 1)]},
                         {"coins", profile["coins"]},       {"tokens", profile["credits"]},
                         {"powerUps", profile["power_ups"]}};
    return reward;
}

} // namespace server
